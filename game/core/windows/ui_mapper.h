// The elements of the window in front, by the names that data has for them. A lesson points at them, and lets the player
// touch nothing else.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/element/front_end.h"
#include "engine/scope/scope.h"
#include "game/core/windows/signals.h"

enum class ElementState { Highlight = 0, Reset = 1 };
struct SignalTutorialSelect {  // tap here
  std::string Name;
  ElementState State = ElementState::Highlight;
  bool Flippable = false;
};
struct SignalTutorialDrag {  // drag this one there
  ElementState State = ElementState::Highlight;
  std::string Start, End;
};

class CustomUiMapperManager {
 public:
  void OnScopeStart();
  Element* Find(const std::string& name) const;  // nullptr when it is not in sight
  Element& GetElement(const std::string& name) const;
  int GetElementId(const std::string& name) const { return GetElement(name).Id(); }
  // Until Reset, or until another window comes. With a start and an end the player is shown a drag.
  void Highlight(const std::string& name, const std::string& start = {}, const std::string& end = {});
  void Reset(const std::string& name);

 private:
  void ResetAll();
  SignalBus& signals_ = use;
  const WindowBase* window_ = nullptr;
  std::map<std::string, bool> highlighted_;  // whether a drag was shown
  Listenings listens_;
};

// No lesson outlives its session: whatever comes after can be touched.
class UiFilterService {
 public:
  void SetFilter(const std::vector<int>& ids) { elements_.LetOnly(ids); }  // adds to those that can be touched already
  void DropFilter() { elements_.LetAll(); }
  void OnScopeEnd() { DropFilter(); }

 private:
  ElementTree& elements_ = use;
};
