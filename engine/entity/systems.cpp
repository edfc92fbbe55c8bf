#include "engine/entity/systems.h"

#include <algorithm>

Systems::Systems(std::span<const std::string_view> order, Requests& requests) : order_(order), requests_(requests) {}

void Systems::OnScopeEnd() {
  frame_.clear();
  start_.clear();
  for (auto& watched : watched_) watched.context->Release(*watched.collector);
  watched_.clear();
  for (auto* context : owned_) context->Reset();
}

std::size_t Systems::PlaceOf(std::string_view name) const {
  const auto at = std::find(order_.begin(), order_.end(), name);
  if (at == order_.end()) throw std::logic_error("[Systems] not in the order table: " + std::string(name));
  return static_cast<std::size_t>(at - order_.begin());
}

void Systems::AddRow(std::string_view name, const std::uint32_t* waiting, std::function<void()> run) {
  Row row{PlaceOf(name), waiting, std::move(run)};
  const auto at = std::upper_bound(frame_.begin(), frame_.end(), row,
                                   [](const Row& a, const Row& b) { return a.place < b.place; });
  frame_.insert(at, std::move(row));
}

void Systems::Start(std::string_view name, std::function<void()> act) {
  Row row{PlaceOf(name), nullptr, [name, act = std::move(act)] { Guarded(name, act); }};
  const auto at = std::upper_bound(start_.begin(), start_.end(), row,
                                   [](const Row& a, const Row& b) { return a.place < b.place; });
  start_.insert(at, std::move(row));
}

void Systems::Frame(std::string_view name, std::function<void()> act) {
  AddRow(name, nullptr, [name, act = std::move(act)] { Guarded(name, act); });
}

void Systems::Own(ContextCore& context, bool sweep) {
  owned_.push_back(&context);
  if (sweep) swept_.push_back(&context);
}

void Systems::Deliver(std::string_view name, ContextCore& context) {
  AddRow(name, nullptr, [&context] { context.DeliverChanges(); });
}

void Systems::AddCollector(ContextCore& context, CollectorCore& collector) {
  watched_.push_back({&context, &collector, std::make_unique<std::uint32_t>(0)});
  collector.total = watched_.back().count.get();
}

const std::uint32_t& Systems::CountOf(CollectorCore& collector) { return *collector.total; }

std::vector<CollectorCore::Noted> Systems::TakeNoted(CollectorCore& collector) {
  std::vector<CollectorCore::Noted> noted;
  if (!spare_.empty()) {
    noted = std::move(spare_.back());
    spare_.pop_back();
  }
  collector.Take(noted);
  *collector.total = 0;
  return noted;
}

void Systems::GiveBack(std::vector<CollectorCore::Noted> noted) { spare_.push_back(std::move(noted)); }

void Systems::Initialize() {
  for (std::size_t i = 0; i < start_.size(); ++i) start_[i].run();
}

void Systems::Update() {
  for (std::size_t i = 0; i < frame_.size(); ++i) {
    if (const Row& row = frame_[i]; !row.waiting || *row.waiting) row.run();
  }
}

void Systems::Cleanup() {
  for (auto* context : swept_) context->Sweep();
  requests_.Sweep();
}

void Systems::Reset() {
  for (auto* context : owned_) context->Reset();
  for (auto& watched : watched_) {
    watched.collector->Forget();
    *watched.count = 0;
  }
  requests_.Clear();
  Initialize();
}
