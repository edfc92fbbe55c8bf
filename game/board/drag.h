// A finger takes a unit along and lets it go somewhere. What that means is decided here; where the finger is, only the front
// end knows.
#pragma once
#include <unordered_map>

#include "game/board/rules.h"

enum class EDragTargetType { Empty = 0, Hangar = 1, Item = 2, TrashBin = 3, Runway = 4 };
struct DragTarget {
  EDragTargetType Type = EDragTargetType::Empty;
  Uid Of;  // the slot or the item
};

struct BeginDrag {
  Uid Origin;
};
struct EndDrag {
  Uid Origin;
  DragTarget Target;
};
struct SignalTrashBinUse {};

// Told when a drag begins and ends while the board is played: the bar at the bottom makes room.
struct IGameUnitDraggingListener {
  virtual ~IGameUnitDraggingListener() = default;
  virtual void OnDragging(bool dragging) = 0;
};
// Shows the unit under the finger.
struct IDragProcessor {
  virtual ~IDragProcessor() = default;
  virtual void OnBeginDrag(ItemEntity& item) = 0;
  virtual void OnEndDrag(Uid item, const DragTarget& target) = 0;
};

class DragAndDropService {
 public:
  DragAndDropService();
  // Units can be dropped there. The place is forgotten with the element.
  void AddTarget(Element& element, DragTarget target);
  void RemoveTarget(const Element& element);
  // The element shows an item, which can be taken from it. `item_of`: which one it shows now, Uid::Empty for none.
  [[nodiscard]] Listenings AddDragableView(Element& element, std::function<Uid()> item_of);
  // A slot lights up while a unit is held over it.
  [[nodiscard]] Listenings AddHoverView(Element& element, Uid hangar);

 private:
  void Begin(Uid origin);
  void End(Uid origin, const DragTarget& target);
  void Resolve(Uid origin, const DragTarget& target);
  void Hover(const DragTarget& target, bool on);
  void DropOnItem(Uid origin, Uid target);
  DragTarget TargetOf(const Element* element) const;

  ItemContext& items_ = use;
  HangarContext& hangars_ = use;
  const GameContext& game_ = use;
  ItemService& item_service_ = use;
  UpgradeItemService& upgrade_ = use;
  ItemInteractService& moves_ = use;
  Systems& systems_ = use;
  Requests& requests_ = use;
  SignalBus& signals_ = use;
  std::vector<IDragProcessor*> processors_ = use;
  std::vector<IGameUnitDraggingListener*> listeners_ = use;
  Uid dragged_;                                  // it may go while the finger holds it
  std::unordered_map<int, DragTarget> targets_;  // by the element's id
};
