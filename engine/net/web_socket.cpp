#include "engine/net/web_socket.h"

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
