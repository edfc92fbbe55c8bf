#include "game/core/time/uid_generator.h"

#include <limits>

Uid UidGenerator::Next() {
  while (reserved_.erase(next_)) Step();
  const Uid uid(next_);
  Step();
  return uid;
}
void UidGenerator::Reserve(Uid uid) {
  if (uid._value >= next_) reserved_.insert(uid._value);
}
void UidGenerator::Step() { next_ = next_ == std::numeric_limits<std::int32_t>::max() - 1 ? 0 : next_ + 1; }
