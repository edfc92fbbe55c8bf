#include "engine/signal/listening.h"

#include "engine/log.h"

Listening ListenerList::Join(std::function<void(const void*)> call) {
  std::erase_if(nodes_, [](const auto& node) { return node->left; });
  return Listening(nodes_.emplace_back(std::make_shared<listening::Node>(listening::Node{std::move(call)})));
}

void ListenerList::Tell(const void* what) {
  if (nodes_.empty()) return;
  const std::string_view name = name_;
  const auto now = nodes_;  // a copy: a listener may end this list
  for (const auto& node : now) {
    if (!node->left) Guarded(name, [&] { node->call(what); });
  }
}

bool ListenerList::Empty() const {
  return std::all_of(nodes_.begin(), nodes_.end(), [](const auto& node) { return node->left; });
}
