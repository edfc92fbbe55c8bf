// What works for a while and then ends by itself: a boost, a coach's shift. Timers end it while one plays; when time leaps,
// because the player was away or a skill travels in it, whoever reckons with that time ends it on the way.
//
//   project.Bind<TimedSkills>().As<IPassingEffects>();
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

struct IPassingEffects {
  virtual ~IPassingEffects() = default;
  // When the first of them ends, by the server's clock in seconds; nothing when none works.
  virtual std::optional<std::int64_t> NextEnd() const = 0;
  // Ends that one at once, with all that it did to the parameters.
  virtual void EndNext() = 0;
};

// When such a thing ends, as saves have it: at a moment of the server's clock, in seconds, and after so many more seconds. The
// clock may have been wrong then, or be wrong now, so the shorter of the two counts. The saved end stays what it was, for a
// start under the right clock.
//
//   const LastingEnd end = LastingEnd::Of(state, now);
//   boost.Replace<Timer>(end.at).Replace<EndsLater>(end.later);
struct LastingEnd {
  std::int64_t at = 0, later = 0;  // by how much the saved end lies behind the one that counts

  template <class State>
  static LastingEnd Of(const State& saved, std::int64_t now) {
    const std::int64_t at = saved.TimeLeft > 0 ? std::min(saved.EndTime, now + saved.TimeLeft) : saved.EndTime;
    return {at, saved.EndTime - at};
  }
  template <class State>
  void Keep(State& saved, std::int64_t now) const {
    saved.EndTime = at + later;
    saved.TimeLeft = std::max<std::int64_t>(at - now, 1);
  }
};
