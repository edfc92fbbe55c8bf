// A connection over which two sides send each other texts. `qt/` has the real one.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/record/json.h"
#include "engine/signal/listening.h"

class WebSocket {
 public:
  struct Event {
    enum Kind : std::uint8_t { Opened, Closed, Text, Error } kind;
    int code = 0;           // Closed: why. 1005: we closed it, 1006: it was lost or never came about
    std::string text = {};  // the text, or what is wrong
    Json json = {};         // Text: already read, away from the game's own time. Absent when it is no JSON
  };
  virtual ~WebSocket() = default;
  // Returns at once; the end comes as an event. Addresses outside this machine must be secure ones.
  virtual void Open(const std::string& address) = 0;
  virtual void Close() = 0;
  virtual bool IsOpen() const = 0;
  virtual void Send(std::string text) = 0;
  // What has happened since the last call, in order.
  virtual std::vector<Event> Take() = 0;

  static constexpr std::size_t kLargestText = 16 << 20;  // more than that is not read to its end
};

// Makes connections. This one has no network: nothing ever opens.
class Sockets {
 public:
  virtual ~Sockets() = default;
  virtual std::unique_ptr<WebSocket> New();
};

// Plain web requests. This one has no network either.
class Http {
 public:
  struct Answer {
    int code = 0;  // 0: there was none
    std::string text;
  };
  virtual ~Http() = default;
  // `answered` is called once, on a later frame, unless the Listening has ended by then.
  Listening Get(const std::string& address, std::function<void(Answer)> answered) {
    return Ask(address, nullptr, std::move(answered));
  }
  struct Body {
    std::string text;
    std::string type = "application/json";
  };
  Listening Post(const std::string& address, const Body& body, std::function<void(Answer)> answered) {
    return Ask(address, &body, std::move(answered));
  }
  // Hands out what has come. Part of every frame.
  void Run();

 protected:
  using Asker = std::shared_ptr<listening::Node>;
  // `body`: nullptr for a page to read. It ends with Answered.
  virtual void Start(const std::string& /*address*/, const Body* /*body*/, Asker asker) {
    Answered(std::move(asker), {});
  }
  void Answered(Asker asker, Answer answer) { answers_.emplace_back(std::move(asker), std::move(answer)); }

 private:
  Listening Ask(const std::string& address, const Body* body, std::function<void(Answer)> answered);
  std::vector<std::pair<Asker, Answer>> answers_;
};

// Whether an address may be used: secure ones anywhere, others only on this machine.
bool IsSafeAddress(std::string_view address);
