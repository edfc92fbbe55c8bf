// What the phone reports to the developers. As in device.h, these classes do nothing until a device overrides them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// Describes the device, so that developers can find errors that only some devices have.
struct DeviceDetail {
  std::string os, osVersion, deviceName, deviceModel, cpu, gpuName, gpuVersion, resolution;
};
class Machine {
 public:
  virtual ~Machine() = default;
  virtual DeviceDetail Detail() const { return {}; }
  virtual float Battery() const { return -1; }  // 0 to 1; -1: it has none
};

// Two services that count how the game is used, and one that records sessions for the developers.
class DeviceAnalytics {
 public:
  virtual ~DeviceAnalytics() = default;
  virtual void Start(std::string_view /*key*/) {}
  virtual bool IsStarted() const { return false; }
  virtual void Event(std::string_view /*name*/) {}
  virtual void Error(std::string_view /*id*/, std::string_view /*message*/) {}
  struct Revenue {
    std::int64_t micros = 0;  // millionths of the currency
    std::string currency;
    std::string data = {}, signature = {};  // of the store's receipt
  };
  virtual void Earned(const Revenue&) {}
};
class MobileAnalytics {
 public:
  using Parameters = std::vector<std::pair<std::string, std::variant<std::string, std::int64_t, double>>>;
  virtual ~MobileAnalytics() = default;
  virtual void Event(std::string_view /*name*/, const Parameters&) {}
};
class SessionRecording {
 public:
  virtual ~SessionRecording() = default;
  virtual void Start(std::string_view /*key*/) {}
};
