// Saves: what a feature keeps of the player's progress. Write is called before each save, Restore as a session begins.
//
//   struct ShopSave {
//     std::vector<BoughtItemState> BuyedItems;            // RECORD(ShopSave, BuyedItems) in the .cpp
//   };
//   class ShopKeeper : public SavePart<ShopSave> {
//     ShopSave Write() const override { ... }
//     void Restore(const ShopSave& save) override { ... }
//   };
//   game.Bind<ShopKeeper>().As<ISavePart>();
//
// The members of all parts stand side by side in one JSON object, so each needs a name of its own. Parts are restored in the
// order in which their features install: the player, the board, then the others.
#pragma once
#include "engine/log.h"
#include "engine/record/json.h"
#include "engine/type_name.h"

struct ISavePart {
  virtual ~ISavePart() = default;
  virtual std::string ToText() const = 0;
  virtual void FromSave(const Json& save) = 0;
};

// Each throws a JsonError for a save that its part could not read. They find damaged copies before the session begins.
using SaveCheck = void (*)(const Json& save);
std::vector<SaveCheck>& SaveChecks();

template <class State>
class SavePart : public ISavePart {
 public:
  SavePart() { static_cast<void>(kChecked); }
  virtual State Write() const = 0;
  virtual void Restore(const State& save) = 0;

 protected:
  // Calls `act` for each row. If that throws, only this row is lost.
  template <class Rows, class F>
  static void Each(const Rows& rows, F act) {
    for (const auto& row : rows) Guarded(NameOf<State>(), [&] { act(row); });
  }

 private:
  std::string ToText() const final { return ToJson(Write()); }
  void FromSave(const Json& save) final {
    State state;
    // If a member can't be read, only that member is lost.
    if (!Guarded(NameOf<State>(), [&] { state = save.As<State>(); })) {
      for (const Json& member : save) {
        Guarded(NameOf<State>(),
                [&] { ReadJson('{' + ToJson(std::string(member.Name())) + ':' + member.ToText() + '}', state); });
      }
    }
    Restore(state);
  }
  static inline const bool kChecked =
      (SaveChecks().push_back([](const Json& save) { static_cast<void>(save.As<State>()); }), true);
};
