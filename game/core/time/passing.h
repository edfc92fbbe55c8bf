// What works for a while and then ends by itself: a boost, a coach's shift. Timers end it while one plays; when time leaps,
// because the player was away or a skill travels in it, whoever reckons with that time ends it on the way.
//
//   project.Bind<TimedSkills>().As<IPassingEffects>();
#pragma once
#include <cstdint>
#include <optional>

struct IPassingEffects {
  virtual ~IPassingEffects() = default;
  // When the first of them ends, by the server's clock in seconds; nothing when none works.
  virtual std::optional<std::int64_t> NextEnd() const = 0;
  // Ends that one at once, with all that it did to the parameters.
  virtual void EndNext() = 0;
};
