// Fresh identities. Those that a save brings back are reserved, so that they are never given out twice in a run.
#pragma once
#include <limits>
#include <unordered_set>

#include "engine/entity/uid.h"

enum class EUidGenerator { Skill = 0, Hangar = 1, Item = 2 };

class UidGenerator {
 public:
  Uid Next() {
    while (reserved_.erase(next_)) Step();
    const Uid uid(next_);
    Step();
    return uid;
  }
  void Reserve(Uid uid) {
    if (uid._value >= next_) reserved_.insert(uid._value);
  }

 private:
  void Step() { next_ = next_ == std::numeric_limits<std::int32_t>::max() - 1 ? 0 : next_ + 1; }
  std::int32_t next_ = 0;
  std::unordered_set<std::int32_t> reserved_;  // only those still ahead: the others can't come again
};
