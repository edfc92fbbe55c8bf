// Entities with a Timer count down to it, once for each second of the server.
#pragma once
#include "engine/entity/systems.h"
#include "game/common/components.h"
#include "game/time/time_provider.h"

// Sets what is left of the entity's time. When it is up, both components go.
template <class Ctx>
void CountDown(Entity<Ctx>& entity, std::int64_t now_s) {
  const std::int64_t left = std::max<std::int64_t>(entity.template Get<Timer>() - now_s, -1);
  entity.template Replace<TimerTimeLeft>(left);
  if (left >= 0) return;
  entity.template Remove<Timer>();
  entity.template Remove<TimerTimeLeft>();
}

template <class Ctx>
void AddTimerSystems(Systems& systems, Ctx& context, TimeProvider& time, std::string_view initialize, std::string_view replaced) {
  systems.Changed<Timer>(context, initialize, [&time](Entity<Ctx>& entity) {
    if (entity.template Has<Timer>()) CountDown(entity, time.NetworkTimeS.Get());
  });
  systems.Frame(replaced, [&context, &time, seen = std::int64_t{-1}]() mutable {
    if (std::exchange(seen, time.NetworkTimeS.Get()) == time.NetworkTimeS.Get()) return;
    for (Entity<Ctx>* entity : context.template With<Timer>().Copy()) CountDown(*entity, time.NetworkTimeS.Get());
  });
}
