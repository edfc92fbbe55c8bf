// What a screen consists of, without a word on where it stands: the logic says what there is to see, the front end
// knows where. Each view is a struct of named elements:
//
//   struct LastMergeView : View {
//     Text level{this, "level"};
//     Button again{this, "again"};
//   };
//   view.level = "12";                                     // an equal value is no change
//   listens_ += view.again.OnClick([this] { Again(); });
//
// Changes are noted and handed over once a frame (see front_end.h). A view is painted by the .qml of its type's name
// that lies beside its feature, and by a plain list of its elements until there is one.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/signal/listening.h"

struct Color {
  std::uint8_t r = 255, g = 255, b = 255, a = 255;
  bool operator==(const Color&) const = default;
};

enum class ElementKind : std::uint8_t { View, Text, Image, Button, Toggle, Slider, Input, List, Number };

// All that a front end can be told of one element. Which of it has a meaning depends on the kind.
struct Look {
  bool active = true;        // shown, with all that it contains
  bool interactable = true;  // can be pressed, written in, scrolled
  bool on = false;           // Toggle
  bool masked = false;       // Input: a password
  int limit = 0;             // Input: the most characters; 0: any number
  float value = 0;           // Number. Slider: 0 to 1
  float opacity = 1;
  float scale = 1;
  std::optional<Color> color;  // none: as the style has it
  int on_element = 0;          // stands there and not at its own place: an element's id, or kFinger
  int toward = 0;              // wanders from on_element to this one, again and again
  int rows = 0;                // List: how many there are
  int row = -1;                // a list's view: the row that it shows
  std::string text;            // Text, Input; a Button's own caption
  std::string picture;         // Image, Button: the name of a picture
};

class ElementTree;
class Element;

// Something to paint that passes, and leaves everything as it was.
struct Cue {
  enum Kind : std::uint8_t { Play, Fly, ScrollTo } kind = Play;
  int element = 0;
  int to = 0;             // Fly: an element's id. ScrollTo: the row
  std::string name = {};  // Play: the animation
  float seconds = 0;
  std::shared_ptr<const struct Flight> flight = {};  // see effects.h
};

class Element {
 public:
  Element(Element* parent, std::string_view name, ElementKind kind);
  Element(const Element&) = delete;
  virtual ~Element();

  int Id() const { return id_; }  // unique for the run
  const std::string& Name() const { return name_; }
  ElementKind Kind() const { return kind_; }
  // The name of a view's class: which .qml paints it. Empty for single elements.
  std::string_view Type() const;
  Element* Parent() const { return parent_; }
  ElementTree* Tree() const { return tree_; }                          // nullptr until it has a place there
  const std::vector<Element*>& Children() const { return children_; }  // the last one is in front
  const Look& Seen() const { return look_; }
  // What data calls it by: the steps of a tutorial point at "BuyButton".
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  const std::string& Tag() const { return tag_; }

  void SetActive(bool active) { Set(&Look::active, active); }
  bool IsActive() const { return look_.active; }
  bool InSight() const;  // active, with everything that contains it
  // A view or a list that is closed closes all that it contains.
  void SetInteractable(bool on);
  bool IsOpen() const;  // interactable, with everything that contains it, and nothing lies over it
  // A window lies over it. It looks as before, but a touch that was on its way when the window opened is too late.
  void SetCovered(bool covered);
  void SetColor(std::optional<Color> color) { Set(&Look::color, color); }
  void SetOpacity(float opacity) { Set(&Look::opacity, opacity); }
  void SetScale(float scale) { Set(&Look::scale, scale); }

  void MoveTo(Element* parent);  // as its last child
  void SetPlace(std::size_t place);
  // Painted over another element wherever that is, or under the finger, until StandAtHome().
  void StandOn(const Element& other, const Element* toward = nullptr);
  void FollowFinger();
  void StandAtHome();
  static constexpr int kFinger = -1;
  // Plays an animation that the element's .qml knows by this name. `seconds` is how long the rules wait for it.
  void Play(std::string_view animation, float seconds = 0);

  // What the front end reports. All of it arrives at the start of a frame, at most one of it for each finger.
  template <class F>
  Listening OnClick(F act) {
    return Events().click.Join(std::move(act));
  }
  // The finger took this element along; it was let go over another one (nullptr: over none).
  template <class F>
  Listening OnDragBegin(F act) {
    return Events().drag_begin.Join(std::move(act));
  }
  template <class F>
  Listening OnDrop(F act) {
    return Events().drop.Join(std::move(act));
  }
  // A dragging finger came over this element, or left it.
  template <class F>
  Listening OnEnter(F act) {
    return Events().enter.Join(std::move(act));
  }
  template <class F>
  Listening OnLeave(F act) {
    return Events().leave.Join(std::move(act));
  }
  void SetDraggable(bool on) { draggable_ = on; }
  bool IsDraggable() const { return draggable_; }
  void SetDropTarget(bool on) { drop_target_ = on; }

  struct EventLists {
    Listeners<> click{"click"}, drag_begin{"drag"}, enter{"enter"}, leave{"leave"};
    Listeners<Element*> drop{"drop"};
    Listeners<const std::string&> text{"text"}, text_done{"text done"};
    Listeners<bool> toggled{"toggle"};
    Listeners<float> moved{"slider"};
  };
  EventLists& Events();

 protected:
  template <class T>
  void Set(T Look::*field, T value) {
    if (look_.*field == value) return;
    look_.*field = std::move(value);
    Touch();
  }
  void Touch();
  void Give(Cue cue);

 private:
  friend class ElementTree;
  friend class ListElement;
  void Join(ElementTree* tree);
  void ChildrenChanged();

  std::string name_, tag_;
  mutable std::string_view type_;
  ElementKind kind_;
  bool draggable_ = false, drop_target_ = false, covered_ = false;
  int id_;
  int noted_ = -1;  // where the tree has noted this element's changes
  Element* parent_ = nullptr;
  ElementTree* tree_ = nullptr;
  std::vector<Element*> children_;
  Look look_;
  std::unique_ptr<EventLists> events_;
};

class Text : public Element {
 public:
  Text(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Text) {}
  Text& operator=(std::string text) {
    Set(&Look::text, std::move(text));
    return *this;
  }
  const std::string& Get() const { return Seen().text; }
};

class Image : public Element {
 public:
  Image(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Image) {}
  Image& operator=(std::string picture) {
    Set(&Look::picture, std::move(picture));
    return *this;
  }
};

// What a .qml computes with: how far something has turned, or a phase of an animation (engine/motion/phase.h).
class Number : public Element {
 public:
  Number(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Number) {}
  Number& operator=(float value) {
    Set(&Look::value, value);
    return *this;
  }
  template <class T>  // a count, an id, a value of an enumeration
    requires(std::is_integral_v<T> || std::is_enum_v<T>)
  Number& operator=(T value) { return *this = static_cast<float>(value); }
  float Get() const { return Seen().value; }
};

class Button : public Element {
 public:
  Button(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Button) {}
  Button& operator=(std::string caption) {
    Set(&Look::text, std::move(caption));
    return *this;
  }
  void SetPicture(std::string picture) { Set(&Look::picture, std::move(picture)); }
};

class Toggle : public Element {
 public:
  Toggle(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Toggle) {}
  void SetOn(bool on);  // tells who listens when it is a change
  bool IsOn() const { return Seen().on; }
  template <class F>
  Listening OnChange(F act) {
    return Events().toggled.Join(std::move(act));
  }
};

class Slider : public Element {
 public:
  Slider(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Slider) {}
  Slider& operator=(float value) {
    Set(&Look::value, value);
    return *this;
  }
  float Get() const { return Seen().value; }
  template <class F>
  Listening OnMove(F act) {
    return Events().moved.Join(std::move(act));
  }
};

class Input : public Element {
 public:
  Input(Element* parent, std::string_view name) : Element(parent, name, ElementKind::Input) {}
  void SetText(std::string text);  // tells who listens when it is a change
  const std::string& Get() const { return Seen().text; }
  void SetMasked(bool on) { Set(&Look::masked, on); }
  void SetLimit(int characters) { Set(&Look::limit, characters); }
  template <class F>
  Listening OnChange(F act) {
    return Events().text.Join(std::move(act));
  }
  // Enter was pressed. To leave the field says nothing.
  template <class F>
  Listening OnDone(F act) {
    return Events().text_done.Join(std::move(act));
  }
};

// A group of elements with a .qml of its own. One view inside another:
//
//   struct GameItemView : View {
//     using View::View;
//     Image unit{this, "unit"};
//   };
//   struct HangarItemView : View {
//     GameItemView item{this, "item"};
//   };
class View : public Element {
 public:
  View() : Element(nullptr, "", ElementKind::View) {}  // gets the name of its type when it comes into the tree
  View(Element* parent, std::string_view name) : Element(parent, name, ElementKind::View) {}
};
