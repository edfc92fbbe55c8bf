// The rules of one scope, run every frame in the order of one table of names.
//
//   systems.Each<MergeUnit>("MergeUnitSystem", [&moves](const MergeUnit& m) { moves.MergeUnit(m.Origin, m.Target); });
//   systems.Changed<ItemLevel>(items, "ItemLevelSystem", [](ItemEntity& item) { ... });
//   systems.Start("HangarInitializeSystem", [&] { ... });
//   systems.Frame("WorkingUnitsProgressSystem", [&] { ... });
//
// A name that is not in the table is an error, so that the order stays readable in one place. Several rows may share a
// name (a system that starts and reacts). Objects register their systems while they are made, and live as long as the
// scope. An error in one system is logged, and the next one runs.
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
    AddRow(name, &reader->Waiting(), [name, reader, act = std::move(act)]() mutable { reader->Batch(name, act); });
  }

  // Called for each entity that came to carry X, or was given another, since the last frame, in the order of the first
  // change; several X are watched together. Whoever has lost it again or is flagged Destroyed is left out. With
  // Change::Removed it is for those that lost X and still lack it, with Change::Any for both.
  // `act` takes the entity; or a std::vector of pointers to all of them; or nothing, to act once, whatever has become of
  // an entity that lost X.
  template <class... X, class Ctx, class F>
  void Changed(Ctx& context, Change change, std::string_view name, F act) {
    using E = Entity<Ctx>;
    const auto watch = std::make_shared<Watch>(context, Ctx::template kMask<X...>, change);
    if constexpr (std::is_invocable_v<F&>) {
      AddWatch(name, watch, [watch, act = std::move(act)]() mutable {
        if (watch->AnyCounts()) act();
      });
    } else if constexpr (std::is_invocable_v<F&, std::vector<E*>&>) {
      AddWatch(name, watch, [watch, all = std::vector<E*>(), act = std::move(act)]() mutable {
        all.clear();
        for (const auto& noted : watch->noted) {
          if (watch->Fits(noted)) all.push_back(static_cast<E*>(noted.entity));
        }
        if (!all.empty()) act(all);
      });
    } else {
      AddWatch(name, watch, [watch, name, act = std::move(act)]() mutable {
        for (const auto& noted : watch->noted) {
          if (watch->Fits(noted)) Guarded(name, [&] { act(static_cast<E&>(*noted.entity)); });
        }
      });
    }
  }
  template <class... X, class Ctx, class F>
  void Changed(Ctx& context, std::string_view name, F act) {
    Changed<X...>(context, Change::Added, name, std::move(act));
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

  // While paused, nothing of all this happens. Changes and requests wait.
  void Pause(bool paused) { paused_ = paused; }

  void Initialize();  // runs the Start rows
  void Update();      // one frame
  void Cleanup();     // at its end
  // Empties the contexts, unseen by any system, and starts anew. Only between two frames.
  void Reset();
  void OnScopeEnd();

 private:
  // What one system waits for in a context.
  struct Watch {
    Watch(ContextCore& context, Mask components, Change change);
    bool Fits(const Collector::Noted& noted) const;
    bool AnyCounts() const;
    Mask components, unwanted;
    Change change;
    std::shared_ptr<Collector> collector;
    std::vector<Collector::Noted> noted;  // what this run is about
  };
  struct Row {
    std::size_t place;
    const std::uint32_t* waiting;  // nothing to do while this is zero; nullptr: always something to do
    std::function<void()> run;
  };
  void AddWatch(std::string_view name, std::shared_ptr<Watch> watch, std::function<void()> act);
  void AddRow(std::string_view name, const std::uint32_t* waiting, std::function<void()> run) {
    Add(frame_, name, waiting, std::move(run));
  }
  void Add(std::vector<Row>& rows, std::string_view name, const std::uint32_t* waiting, std::function<void()> run);
  void Run(std::vector<Row>& rows);

  std::span<const std::string_view> order_;
  Requests& requests_;
  std::vector<Row> frame_, start_;
  struct Owned {
    ContextCore* context;
    bool sweep;
  };
  std::vector<Owned> owned_;
  bool running_ = false, paused_ = false;
};
