// Sends what the game logs to a service that collects it, one record for each line. It is off until assets/tables/
// LogglySetting.json names an address. What went over the line to the server stays here, and so does all that the sending
// itself has to say.
#pragma once
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/device/device.h"
#include "engine/device/device_id.h"
#include "engine/device/makers.h"
#include "engine/log.h"
#include "engine/net/web_socket.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"

struct LogglySetting {
  std::string address, token;  // "https://logs.example", and by what it knows the game
  bool blockLog = false, blockWarnings = false, blockErrors = false, blockException = false;
  bool IsLogTypeBlocked(std::string_view type) const;  // "Log", "Warning", "Error" or "Exception"
};

// While it lives, what this thread logs is for this machine only.
class StaysHere {
 public:
  StaysHere();
  ~StaysHere();
  StaysHere(const StaysHere&) = delete;

 private:
  bool before_;
};

class LogglyService {
 public:
  void OnScopeStart();
  void OnTick();
  void OnScopeEnd();

 private:
  struct Line {
    std::string_view type;
    std::string text;
  };
  // Any thread logs, and the game's own sends, a frame later. A thread may still be here when the service has gone.
  struct Waiting {
    std::mutex mutex;
    std::vector<Line> lines;
  };
  void Send(const Line& line);

  const Table<LogglySetting>& settings_ = use;
  Http& http_ = use;
  const Phone& phone_ = use;
  const Machine& machine_ = use;
  UniqueDeviceIdentifierWrapper& device_ = use;
  std::string address_, device_uid_;
  DeviceDetail detail_;
  std::shared_ptr<Waiting> waiting_;
  LogSink before_;
};
