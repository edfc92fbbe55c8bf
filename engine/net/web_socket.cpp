#include "engine/net/web_socket.h"

#include <algorithm>
#include <array>

#include "engine/log.h"

namespace {
class NoSocket : public WebSocket {
 public:
  void Open(const std::string&) override { lost_ = true; }
  void Close() override {}
  bool IsOpen() const override { return false; }
  void Send(std::string) override {}
  std::vector<Event> Take() override {
    if (!std::exchange(lost_, false)) return {};
    return {{Event::Closed, 1006}};
  }

 private:
  bool lost_ = false;
};
}  // namespace

std::unique_ptr<WebSocket> Sockets::New() { return std::make_unique<NoSocket>(); }

void Http::Get(const std::string&, std::function<void(Answer)> answered) { Answered(std::move(answered), {}); }
void Http::Post(const std::string&, std::string, std::function<void(Answer)> answered) { Answered(std::move(answered), {}); }

void Http::Run() {
  for (Waiting& one : std::exchange(waiting_, {})) {
    Guarded("Http", [&] { one.whom(std::move(one.answer)); });
  }
}

bool IsSafeAddress(std::string_view address) {
  if (address.starts_with("wss://") || address.starts_with("https://")) return true;
  for (const std::string_view scheme : {"ws://", "http://"}) {
    if (!address.starts_with(scheme)) continue;
    std::string_view host = address.substr(scheme.size());
    host = host.substr(0, host.find_first_of("/?#"));
    if (host.find('@') != host.npos) return false;
    host = host.starts_with('[') ? host.substr(0, host.find(']') + 1) : host.substr(0, host.find(':'));
    return host == "127.0.0.1" || host == "localhost" || host == "[::1]";
  }
  return false;
}
