#include "engine/signal/listening.h"

#include <algorithm>

#include "engine/log.h"

void listening::Node::Call(std::string_view place, const void* what) {
  if (left_) return;
  ++running_;
  Guarded(place, [&] { call_(what); });
  if (--running_ == 0 && left_) Release();
}

void listening::Node::Leave() {
  left_ = true;
  if (running_ == 0) Release();
}

ListenerList::~ListenerList() {
  if (!nodes_) return;
  for (const auto& node : nodes_->all) node->Leave();
}

Listening ListenerList::Join(std::function<void(const void*)> call) {
  if (!nodes_) nodes_ = std::make_shared<Nodes>();
  if (nodes_->telling == 0) std::erase_if(nodes_->all, [](const auto& node) { return node->Left(); });
  return Listening(nodes_->all.emplace_back(std::make_shared<listening::Node>(std::move(call))));
}

void ListenerList::Tell(const void* what) {
  if (!nodes_) return;
  const auto nodes = nodes_;  // keeps the nodes, as a listener may destroy this list
  const std::string_view name = name_;
  ++nodes->telling;
  for (std::size_t i = 0, now = nodes->all.size(); i < now; ++i) nodes->all[i]->Call(name, what);
  --nodes->telling;
}

bool ListenerList::Empty() const {
  return !nodes_ || std::all_of(nodes_->all.begin(), nodes_->all.end(), [](const auto& node) { return node->Left(); });
}
