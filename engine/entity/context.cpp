#include "engine/entity/context.h"

#include <algorithm>

#include "engine/log.h"

namespace {
// What an entity's listener waits for, as one number.
std::uint16_t EventId(int component, Change change) {
  return static_cast<std::uint16_t>(component * 2 + static_cast<int>(change));
}
constexpr int kEnded = -1;
}  // namespace

ContextCore::ContextCore(std::string_view name, int components, int destroyed)
    : name_(name.ends_with("Context") ? name.substr(0, name.size() - 7) : name),
      destroyed_(destroyed),
      only_(components),
      groups_of_(components),
      on_added_(components),
      on_removed_(components) {}

ContextCore::~ContextCore() = default;

EntityCore* ContextCore::Begin() {
  if (free_.empty()) return nullptr;
  EntityCore* e = free_.back();
  free_.pop_back();
  return e;
}

void ContextCore::Enter(EntityCore& e) {
  if (e.slot == EntityCore::kNoSlot) {
    e.slot = static_cast<std::uint32_t>(made_.size());
    made_.push_back(&e);
  }
  e.alive = true;
  e.created = ++created_;
  ++count_;
}

void ContextCore::Leave(EntityCore& e) {
  e.alive = false;
  ++e.generation;
  --count_;
  auto listeners = std::exchange(e.listeners, {});
  e.listened[0] = e.listened[1] = 0;
  ended_.push_back(&e);
  for (auto& [id, node] : listeners) {
    if (id == EventId(kEnded, Change::Removed) && !node->left) Guarded(name_, [&] { node->call(&e); });
  }
}

GroupCore& ContextCore::Group(Mask all) {
  const Mask destroyed = destroyed_ < 0 ? 0 : Mask(1) << destroyed_;
  const Mask none = all & destroyed ? 0 : destroyed;
  for (auto& group : groups_) {
    if (group->all == all && group->none == none) return *group;
  }
  GroupCore& group = *groups_.emplace_back(std::make_unique<GroupCore>(GroupCore{all, none, {}, 0}));
  for (std::size_t i = 0; i < groups_of_.size(); ++i) {
    if ((all | none) >> i & 1) groups_of_[i].push_back(&group);
  }
  for (EntityCore* e : made_) {
    if (e->alive && group.Fits(e->has)) group.members.push_back(e);
  }
  std::sort(group.members.begin(), group.members.end(), [](auto* a, auto* b) { return a->created < b->created; });
  return group;
}

EntityCore* ContextCore::Only(int component) const {
  GroupCore*& group = const_cast<ContextCore*>(this)->only_[component];
  if (!group) {
    // Unlike With<>, a flagged entity still counts: the value that only it carries stays readable until it is removed.
    auto& self = const_cast<ContextCore&>(*this);
    auto fresh = std::make_unique<GroupCore>(GroupCore{Mask(1) << component, 0, {}, 0});
    for (EntityCore* e : made_) {
      if (e->alive && fresh->Fits(e->has)) fresh->members.push_back(e);
    }
    group = self.groups_.emplace_back(std::move(fresh)).get();
    self.groups_of_[component].push_back(group);
  }
  if (group->members.size() > 1) Fail(group->members[1], "also carries", ComponentName(component));
  return group->members.empty() ? nullptr : group->members.front();
}

CollectorCore& ContextCore::Collect(int component, Change change) {
  CollectorCore& collector = *collectors_.emplace_back(std::make_unique<CollectorCore>());
  if (change != Change::Removed) on_added_[component].push_back(&collector);
  if (change != Change::Added) on_removed_[component].push_back(&collector);
  return collector;
}

void ContextCore::Release(CollectorCore& collector) {
  for (auto* lists : {&on_added_, &on_removed_}) {
    for (auto& list : *lists) std::erase(list, &collector);
  }
  std::erase_if(collectors_, [&](auto& c) { return c.get() == &collector; });
}

void ContextCore::Changed(EntityCore& e, int component, Change change, Mask before) {
  if (before != e.has) {
    for (GroupCore* group : groups_of_[component]) {
      const bool was = group->Fits(before), is = group->Fits(e.has);
      if (was == is) continue;
      ++group->version;
      if (is) {
        group->members.push_back(&e);
      } else {
        group->members.erase(std::find(group->members.begin(), group->members.end(), &e));
      }
    }
  }
  for (CollectorCore* c : change == Change::Added ? on_added_[component] : on_removed_[component]) c->Note(e);
}

Listening ContextCore::Listen(EntityCore& e, int component, Change change, std::function<void(const void*)> call) {
  if (component != kEnded) {
    const auto same = [&](auto& event) { return event->component == component && event->change == change; };
    if (std::none_of(events_.begin(), events_.end(), same)) {
      auto event = std::make_unique<Event>(Event{component, change, &Collect(component, change), {}});
      event->collector->total = &changes_;
      const auto at = std::find_if(events_.begin(), events_.end(), [&](auto& other) {
        return EventId(other->component, other->change) > EventId(component, change);
      });
      events_.insert(at, std::move(event));
    }
    e.listened[static_cast<int>(change)] |= Mask(1) << component;
  }
  std::erase_if(e.listeners, [](auto& listener) { return listener.second->left; });
  auto node = std::make_shared<listening::Node>(listening::Node{std::move(call)});
  e.listeners.emplace_back(EventId(component, change), node);
  return Listening(std::move(node));
}

void ContextCore::DeliverChanges() {
  if (!changes_) return;
  changes_ = 0;
  for (std::size_t n = 0; n < events_.size(); ++n) {
    Event& event = *events_[n];  // stays where it is when a listener adds another event
    if (event.collector->noted.empty()) continue;
    event.collector->Take(event.taken);
    const Mask bit = Mask(1) << event.component;
    const int change = static_cast<int>(event.change);
    const auto still = [&](const CollectorCore::Noted& noted) {
      return noted.entity->generation == noted.generation &&
             bool(noted.entity->has & bit) == (event.change == Change::Added);
    };
    for (const CollectorCore::Noted noted : event.taken) {
      EntityCore& e = *noted.entity;
      if (!(e.listened[change] & bit) || !still(noted)) continue;
      calls_.clear();
      for (auto& [id, node] : e.listeners) {
        if (id == EventId(event.component, event.change) && !node->left) calls_.push_back(node);
      }
      for (auto& node : calls_) {
        if (!node->left && still(noted)) Guarded(name_, [&] { node->call(&e); });
      }
    }
  }
  calls_.clear();
}

void ContextCore::Sweep() {
  free_.insert(free_.end(), ended_.begin(), ended_.end());
  ended_.clear();
  if (destroyed_ < 0) return;
  GroupCore& flagged = Group(Mask(1) << destroyed_);
  while (!flagged.members.empty()) End(*flagged.members.front());
}

void ContextCore::Reset() {
  std::vector<bool> active;
  for (auto& c : collectors_) {
    active.push_back(c->active);
    c->active = false;
  }
  for (std::size_t i = 0; i < made_.size(); ++i) {
    if (made_[i]->alive) End(*made_[i]);
  }
  for (std::size_t i = 0; i < active.size(); ++i) {
    collectors_[i]->Forget();
    collectors_[i]->active = active[i];
  }
  changes_ = 0;
  created_ = 0;
}

void ContextCore::Fail(const EntityCore* e, std::string_view what, std::string_view component) const {
  std::string text = "[" + std::string(name_) + "] ";
  if (e) text += "entity " + std::to_string(e->created) + " ";
  throw std::logic_error(text.append(what).append(" ").append(component));
}
