// The rules of one scope, run every frame in the order of one table of names.
//
//   systems.Each<MergeUnit>("MergeUnitSystem", [&moves](const MergeUnit& m) { moves.MergeUnit(m.Origin, m.Target); });
//   systems.Changed<ItemLevel>(items, "ItemLevelSystem", [](ItemEntity& item) { ... });
//   systems.Start("HangarInitializeSystem", [&] { ... });
//   systems.Frame("WorkingUnitsProgressSystem", [&] { ... });
//
// A name that is not in the table is an error, so that the order stays readable in one place. Several rows may share a
// name (a system that starts and reacts). An error in one system is logged, and the next one runs.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/entity/context.h"
#include "engine/entity/requests.h"

class Systems {
 public:
  // `order`: the names of all systems that this scope may ever have, first to last. It must outlive the loop.
  Systems(std::span<const std::string_view> order, Requests& requests);

  // Called for each request of this type that was sent since the last frame. `act` takes the request, or `Sent<T>&` to
  // refuse it.
  template <class T, class F>
  void Each(std::string_view name, F act) {
    auto reader = std::make_shared<Requests::Reader<T>>(requests_);
    AddRow(name, &reader->Waiting(), [name, reader, act = std::move(act)]() mutable { reader->Each(name, act); });
  }
  // Called once for all requests that came: `act(std::vector<Sent<T>*>&)`, or `act()`.
  template <class T, class F>
  void Batch(std::string_view name, F act) {
    auto reader = std::make_shared<Requests::Reader<T>>(requests_);
    AddRow(name, &reader->Waiting(), [name, reader, act = std::move(act)]() mutable {
      auto all = reader->Take();
      if (all.empty()) return;
      Guarded(name, [&] {
        if constexpr (std::is_invocable_v<F&>) {
          act();
        } else {
          act(all);
        }
      });
    });
  }
  // Called for each living entity whose X changed since the last frame, in the order of the first change. `act` takes the
  // entity; or a std::vector of entities, to act once; or nothing, to act once even when the changed entity has ended.
  template <class X, class Ctx, class F>
  void Changed(Ctx& context, Change change, std::string_view name, F act) {
    CollectorCore& collector = context.Collect(Ctx::template Index<X>(), change);
    AddCollector(context, collector);
    AddRow(name, &CountOf(collector), [this, name, &collector, act = std::move(act)]() mutable {
      using E = Entity<Ctx>;
      std::vector<CollectorCore::Noted> noted = TakeNoted(collector);
      if constexpr (std::is_invocable_v<F&>) {
        Guarded(name, [&] { act(); });
      } else if constexpr (std::is_invocable_v<F&, std::vector<E*>&>) {
        std::vector<E*> living;
        for (auto& n : noted) {
          if (n.entity->generation == n.generation) living.push_back(static_cast<E*>(n.entity));
        }
        if (!living.empty()) Guarded(name, [&] { act(living); });
      } else {
        for (auto& n : noted) {
          if (n.entity->generation == n.generation) Guarded(name, [&] { act(static_cast<E&>(*n.entity)); });
        }
      }
      GiveBack(std::move(noted));
    });
  }
  template <class X, class Ctx, class F>
  void Changed(Ctx& context, std::string_view name, F act) {
    Changed<X>(context, Change::Added, name, std::move(act));
  }
  // Called when the scope begins, and again after a reset.
  void Start(std::string_view name, std::function<void()> act);
  // Called every frame.
  void Frame(std::string_view name, std::function<void()> act);

  // The contexts that begin and end with this scope. Reset empties them; the cleanup removes what is flagged Destroyed
  // (`sweep` off: it stays until the reset).
  void Own(ContextCore& context, bool sweep = true);
  // At this place of the order (a name in the table), the context tells its changes to those who listen to entities.
  void Deliver(std::string_view name, ContextCore& context);

  void Initialize();  // runs the Start rows
  void Update();      // one frame
  void Cleanup();     // at its end
  // Empties the contexts, unseen by any system, and starts anew.
  void Reset();
  void OnScopeEnd();

 private:
  struct Row {
    std::size_t place;
    const std::uint32_t* waiting;  // nothing to do while this is zero; nullptr: always something to do
    std::function<void()> run;
  };
  void AddRow(std::string_view name, const std::uint32_t* waiting, std::function<void()> run);
  std::size_t PlaceOf(std::string_view name) const;
  void AddCollector(ContextCore& context, CollectorCore& collector);
  const std::uint32_t& CountOf(CollectorCore& collector);
  std::vector<CollectorCore::Noted> TakeNoted(CollectorCore& collector);
  void GiveBack(std::vector<CollectorCore::Noted> noted);

  struct Watched {
    ContextCore* context;
    CollectorCore* collector;
    std::unique_ptr<std::uint32_t> count;
  };
  std::span<const std::string_view> order_;
  Requests& requests_;
  std::vector<Row> frame_, start_;
  std::vector<Watched> watched_;
  std::vector<ContextCore*> owned_, swept_;
  std::vector<std::vector<CollectorCore::Noted>> spare_;
};
