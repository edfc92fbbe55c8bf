#include "engine/element/element.h"

#include "engine/element/front_end.h"
#include "engine/type_name.h"

namespace {
int made = 0;
}  // namespace

Element::Element(Element* parent, std::string_view name, ElementKind kind) : name_(name), kind_(kind), id_(++made) {
  if (!parent) return;
  parent_ = parent;
  parent->children_.push_back(this);
  parent->ChildrenChanged();
  Join(parent->tree_);
}

Element::~Element() {
  for (Element* child : children_) {
    child->parent_ = nullptr;
    child->Join(nullptr);
  }
  children_.clear();
  MoveTo(nullptr);
  Join(nullptr);
}

std::string_view Element::Type() const {
  if (type_.empty() && kind_ == ElementKind::View) type_ = TypeNameOf(typeid(*this));
  return type_;
}

bool Element::InSight() const {
  for (const Element* e = this; e; e = e->parent_) {
    if (!e->look_.active) return false;
  }
  return true;
}

void Element::SetCovered(bool covered) {
  if (std::exchange(covered_, covered) != covered && tree_) tree_->ChangeGates();
}

bool Element::IsOpen() const {
  for (const Element* e = this; e; e = e->parent_) {
    if (!e->look_.interactable || e->covered_) return false;
  }
  return true;
}

void Element::SetInteractable(bool on) {
  if (on == look_.interactable) return;
  Set(&Look::interactable, on);
  if (tree_ && !children_.empty()) tree_->ChangeGates();
}

void Element::MoveTo(Element* parent) {
  if (parent_) {
    auto& siblings = parent_->children_;  // from the end, as children mostly end in reverse order
    siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
    parent_->ChildrenChanged();
  }
  parent_ = parent;
  if (!parent) return Join(nullptr);
  if (name_.empty()) name_ = Type();
  parent->children_.push_back(this);
  parent->ChildrenChanged();
  Join(parent->tree_);
}

void Element::SetPlace(std::size_t place) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  const auto from = std::find(siblings.begin(), siblings.end(), this);
  const auto to = siblings.begin() + static_cast<std::ptrdiff_t>(std::min(place, siblings.size() - 1));
  if (from == to) return;
  from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
  parent_->ChildrenChanged();
}

void Element::StandOn(const Element& other, const Element* toward) {
  Set(&Look::on_element, other.id_);
  Set(&Look::toward, toward ? toward->id_ : 0);
}

void Element::FollowFinger() {
  Set(&Look::on_element, kFinger);
  Set(&Look::toward, 0);
}

void Element::StandAtHome() {
  Set(&Look::on_element, 0);
  Set(&Look::toward, 0);
}

void Element::Play(std::string_view animation, float seconds) {
  Give({.kind = Cue::Play, .name = std::string(animation), .seconds = seconds});
}

Element::EventLists& Element::Events() {
  if (!events_) events_ = std::make_unique<EventLists>();
  return *events_;
}

void Element::Touch() {
  if (tree_) tree_->Note(*this).look = true;
}

void Element::ChildrenChanged() {
  if (tree_) tree_->Note(*this).children = true;
}

void Element::Give(Cue cue) {
  if (!tree_) return;
  cue.element = id_;
  tree_->Paint(std::move(cue));
}

void Element::Join(ElementTree* tree) {
  if (tree == tree_) return;
  if (tree_) tree_->Leave(*this);
  tree_ = tree;
  if (tree_) tree_->Enter(*this);
  for (Element* child : children_) child->Join(tree);
}

void Toggle::SetOn(bool on) {
  if (on == IsOn()) return;
  Set(&Look::on, on);
  Events().toggled.Tell(on);
}

void Input::SetText(std::string text) {
  if (text == Get()) return;
  Set(&Look::text, text);
  Events().text.Tell(text);
}
