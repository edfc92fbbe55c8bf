// The line between the elements and whoever paints them. Once a frame the elements hand over what changed, and hear
// what players did. `qt/` paints; PlainFrontEnd (plain_front_end.h) plays without a window.
#pragma once
#include <deque>
#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/element/element.h"

struct ElementChange {
  Element* element;
  bool look = false;      // something of Seen()
  bool children = false;  // some came, went or changed places
};

class FrontEnd {
 public:
  virtual ~FrontEnd() = default;
  // Called at the end of a frame in which something changed. An element that is new is told by its parent's change
  // only; one that ended is in no change and is found by its id no more.
  virtual void Show(const std::vector<ElementChange>& changes, const std::vector<Cue>& cues) = 0;
};

// What a player did, named by the id of the element that it was done to.
struct Act {
  enum Kind : std::uint8_t {
    Press,     // a finger came down on the element (0: on none)
    Drag,      // the finger moved so far that this is no tap
    Over,      // a dragging finger came over the element
    Release,   // the finger left the screen there
    Lose,      // something else took the finger: a scrolling list, another window
    Slide,     // `value`
    Write,     // `text`
    WriteEnd,  // Enter, or the input lost the cursor
    ShowRows,  // rows `first` to `last` of a list are in sight
  } kind;
  int element = 0;
  int finger = 0;
  float value = 0;
  std::string text = {};
  int first = 0, last = 0;

  bool IsTouch() const { return kind <= Lose; }
};

class ElementTree {
 public:
  ElementTree();
  ElementTree(const ElementTree&) = delete;
  ~ElementTree();

  View& Root() { return root_; }
  const View& Root() const { return root_; }
  // nullptr when it has ended, or is not in the tree.
  Element* Find(int id) const;
  // Takes over with a change of the root; whoever was there before hears no more. nullptr: nobody paints.
  void SetFrontEnd(FrontEnd* front_end);

  // The front end may call this at any time; it is heard at the start of the next frame. Each finger does one thing a
  // frame, so that rules which act on the beginning of a drag have acted before its end.
  void Report(Act act);
  // First part of a frame.
  void TakeInput();
  bool HasTouches() const;  // some wait for the next frame
  // Last part of a frame.
  void HandOver();

  // What everything looks like; the front end knows which styles there are.
  void SetStyle(std::string name) { root_.Set(&Look::text, std::move(name)); }
  // What a painter writes by itself it asks for by key.
  void SetTexts(std::function<std::string(const std::string& key)> texts) { texts_ = std::move(texts); }
  std::string TextOf(const std::string& key) const { return texts_ ? texts_(key) : key; }
  // Something that passes: it goes to the front end with this frame's changes.
  void Paint(Cue cue) { cues_.push_back(std::move(cue)); }

  // Only these elements can be pressed, dragged or dropped on; what they contain is not meant. Further calls add to
  // them.
  void LetOnly(const std::vector<int>& ids);
  void LetAll();
  // While it is closed nothing can be touched, whatever else is let.
  void SetClosed(bool closed);
  bool Lets(const Element& element) const;
  // Grows when views open or close, or other elements are let: what a player can scroll and write in may have changed.
  int Gates() const { return gates_; }
  int Fingers() const { return static_cast<int>(fingers_.size()); }  // on the screen now
  // Each new touch, also one that meets no element (nullptr).
  template <class F>
  Listening OnPress(F act) {
    return pressed_.Join(std::move(act));
  }

 private:
  friend class Element;
  void Enter(Element& element);
  void Leave(Element& element);
  ElementChange& Note(Element& element);
  void ChangeGates();
  void Hear(const Act& act);
  bool HearFinger(const Act& act);
  Element* Open(int id) const;
  Element* OpenAround(int id, bool Element::*role) const;
  bool DragOver(Element* target);
  void EndDrag(Element* target);

  View root_;
  FrontEnd* front_end_ = nullptr;
  std::unordered_map<int, Element*> elements_;
  std::vector<ElementChange> changes_, shown_;  // in turn, so that a frame asks for no memory
  std::vector<Cue> cues_;
  std::deque<Act> acts_;
  std::unordered_map<int, int> fingers_;  // on the screen, and the element that each pressed
  struct {
    int finger = -1, element = 0, over = 0;
  } drag_;
  std::function<std::string(const std::string&)> texts_;
  std::vector<int> let_;  // empty: all
  int gates_ = 0;
  bool closed_ = false;
  Listeners<Element*> pressed_{"press"};
};
