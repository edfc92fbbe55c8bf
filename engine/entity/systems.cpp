#include "engine/entity/systems.h"

#include <algorithm>

Systems::Systems(std::span<const std::string_view> order, Requests& requests) : order_(order), requests_(requests) {}

Systems::Watch::Watch(ContextCore& context, Mask components, Change change)
    : components(components),
      unwanted(context.DestroyedBit() & ~components),
      change(change),
      collector(context.Collect(components, change)) {}

bool Systems::Watch::Fits(const Collector::Noted& noted) const {
  if (!noted.Alive() || (noted.entity->has & unwanted)) return false;
  const Mask carried = noted.entity->has & components;
  return change == Change::Any || carried == (change == Change::Added ? components : 0);
}

bool Systems::Watch::AnyCounts() const {
  return std::any_of(noted.begin(), noted.end(), [this](const auto& n) {
    if (change == Change::Added) return Fits(n);
    return change == Change::Any || !n.Alive() || !(n.entity->has & components);
  });
}

void Systems::Add(std::vector<Row>& rows, std::string_view name, const std::uint32_t* waiting,
                  std::function<void()> run) {
  const auto found = std::find(order_.begin(), order_.end(), name);
  if (found == order_.end()) throw std::logic_error("[Systems] not in the order table: " + std::string(name));
  if (running_) throw std::logic_error("[Systems] comes too late, while the systems run: " + std::string(name));
  const auto place = static_cast<std::size_t>(found - order_.begin());
  const auto at =
      std::upper_bound(rows.begin(), rows.end(), place, [](std::size_t p, const Row& row) { return p < row.place; });
  rows.insert(at, Row{place, waiting, std::move(run)});
}

void Systems::AddWatch(std::string_view name, std::shared_ptr<Watch> watch, std::function<void()> act) {
  const std::uint32_t* waiting = &watch->collector->Waiting();
  AddRow(name, waiting, [name, watch = std::move(watch), act = std::move(act)] {
    watch->collector->Take(watch->noted);
    Guarded(name, act);
  });
}

void Systems::Start(std::string_view name, std::function<void()> act) {
  Add(start_, name, nullptr, [name, act = std::move(act)] { Guarded(name, act); });
}

void Systems::Frame(std::string_view name, std::function<void()> act) {
  AddRow(name, nullptr, [name, act = std::move(act)] { Guarded(name, act); });
}

void Systems::Own(ContextCore& context, bool sweep) { owned_.push_back({&context, sweep}); }

void Systems::Deliver(std::string_view name, ContextCore& context) {
  AddRow(name, &context.Waiting(), [&context] { context.DeliverChanges(); });
}

void Systems::Run(std::vector<Row>& rows) {
  if (paused_) return;
  if (running_) throw std::logic_error("[Systems] they run already");
  running_ = true;
  for (const Row& row : rows) {
    if (!row.waiting || *row.waiting) row.run();  // never throws: each row logs its own errors
  }
  running_ = false;
}

void Systems::Initialize() { Run(start_); }
void Systems::Update() { Run(frame_); }

void Systems::Cleanup() {
  if (paused_) return;
  for (const auto& [context, sweep] : owned_) sweep ? context->Sweep() : context->Recycle();
  requests_.Sweep();
}

void Systems::Reset() {
  for (const auto& [context, sweep] : owned_) context->Reset();
  requests_.Clear();
  paused_ = false;
  Initialize();
}

// The rows go first, so that no system hears what ends with the scope.
void Systems::OnScopeEnd() {
  frame_.clear();
  start_.clear();
  for (const auto& [context, sweep] : owned_) context->Reset();
}
