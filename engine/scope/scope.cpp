#include "engine/scope/scope.h"

#include <algorithm>

#include "engine/log.h"

namespace {
Scope* current = nullptr;
std::vector<std::string_view> chain;  // what is being made, outermost first

std::string Chain(std::string_view last) {
  std::string text;
  for (auto name : chain) text.append(name).append(" > ");
  return text.append(last);
}
}  // namespace

Scope::Making::Making(Scope& scope, Entry* entry) : before(std::exchange(current, &scope)), entry(entry) {
  if (!entry) return;
  entry->making = true;
  chain.push_back(entry->name);
}

Scope::Making::~Making() {
  current = before;
  if (!entry) return;
  entry->making = false;
  chain.pop_back();
}

Scope& Scope::Current() {
  if (!current) throw ScopeError("`use` works only in an object that a scope makes");
  return *current;
}

// Last started, first ended; last made, first destroyed: what an object uses outlives it.
Scope::~Scope() {
  for (auto it = started_.rbegin(); it != started_.rend(); ++it) {
    if ((*it)->end) Guarded((*it)->name, [&] { (*it)->end((*it)->object); });
  }
  while (!made_.empty()) {
    Entry* entry = made_.back();
    made_.pop_back();
    entry->destroy(entry->object);
  }
}

void Scope::Adopt(Entry& entry, void* object) {
  entry.object = object;
  made_.push_back(&entry);
}

void* Scope::Object(Entry& entry) {
  if (entry.object) return entry.object;
  if (entry.making) throw ScopeError("these need each other (one of them needs a Later<>): " + Chain(entry.name));
  const Making making(*this, &entry);
  Adopt(entry, entry.make(*this));
  return entry.object;
}

void* Scope::Find(TypeId id, std::string_view name, int with_id) {
  for (Scope* scope = this; scope; scope = scope->parent_) {
    const auto roles = scope->roles_.find(id);
    if (roles == scope->roles_.end()) continue;
    Role* found = nullptr;
    for (Role& role : roles->second) {
      if (role.entry->id != with_id) continue;
      if (found) throw ScopeError("several objects can be " + Chain(name));
      found = &role;
    }
    if (found) return found->cast(scope->Object(*found->entry));
  }
  throw ScopeError("nothing is bound for the last of: " + Chain(name));
}

bool Scope::Knows(TypeId id) const { return roles_.contains(id) || (parent_ && parent_->Knows(id)); }

void Scope::Collect(TypeId id, Reach reach, std::vector<void*>& into) {
  if (reach == Reach::WithParents && parent_) parent_->Collect(id, reach, into);
  if (const auto roles = roles_.find(id); roles != roles_.end()) {
    for (Role& role : roles->second) into.push_back(role.cast(Object(*role.entry)));
  }
}

void Scope::Start() {
  for (std::size_t i = 0; i < entries_.size(); ++i) Object(*entries_[i]);
  for (auto& entry : entries_) started_.push_back(entry.get());
  std::stable_sort(started_.begin(), started_.end(), [](Entry* a, Entry* b) { return a->order < b->order; });
  for (Entry* entry : started_) {
    if (entry->tick) ticked_.push_back(entry);
  }
  for (Entry* entry : started_) {
    if (!entry->start) continue;
    const Making making(*this, nullptr);  // what is made while it starts may say `use`
    Guarded(entry->name, [&] { entry->start(entry->object); });
  }
}

void Scope::Tick() {
  for (Entry* entry : ticked_) Guarded(entry->name, [&] { entry->tick(entry->object); });
}
