// Tells this device from all others.
#pragma once
#include <string>

// The id opens a guest's account: whoever has it plays as that guest. So it is drawn at random, lies in two files that
// only the player can read, apart from the preferences (which are emptied when the account changes), and is never
// logged.
class UniqueDeviceIdentifierWrapper {
 public:
  // Without a file it is kept for this run only.
  explicit UniqueDeviceIdentifierWrapper(std::string file = {}) : file_(std::move(file)) {}
  // Made when first asked for; the same ever after.
  const std::string& UDI();

 private:
  std::string file_, id_;
};
