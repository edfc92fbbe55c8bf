// The unique id of this device.
#pragma once
#include <string>

// A guest signs in with this id alone, so it is secret: it is random, never logged, and kept in two files that only the
// player can read. It is not in the preferences, as these are emptied when the account changes.
class UniqueDeviceIdentifierWrapper {
 public:
  // Without a file, the id is kept for this run only.
  explicit UniqueDeviceIdentifierWrapper(std::string file = {}) : file_(std::move(file)) {}
  // The first call makes the id; all later calls return the same one.
  const std::string& UDI();

 private:
  std::string file_, id_;
};
