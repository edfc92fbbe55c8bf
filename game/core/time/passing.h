// Effects that end by themselves after a while: a boost, a coach's shift. While the game runs, their Timers end them.
// When time leaps, because the player was away or a skill travels in time, the code that adds up the earnings ends them
// in between.
//
//   project.Bind<TimedSkills>().As<IPassingEffects>();
#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

struct IPassingEffects {
  virtual ~IPassingEffects() = default;
  // When the first of these effects ends, in seconds of the server's clock; nothing when none works.
  virtual std::optional<std::int64_t> NextEnd() const = 0;
  // Ends that effect at once, and takes back its changes of parameters.
  virtual void EndNext() = 0;
};

// The end of an effect in a save: a moment of the server's clock, in seconds, and the seconds left. The clock may have
// been wrong then, or be wrong now, so the earlier of the two counts. The saved end is kept as it was, in case the
// clock is right at the next start.
//
//   const LastingEnd end = LastingEnd::Of(state, now);
//   boost.Replace<Timer>(end.at).Replace<EndsLater>(end.later);
struct LastingEnd {
  std::int64_t at = 0, later = 0;  // `later`: how much later the saved end is than `at`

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
