// How a feature brings its contexts into a scope.
#pragma once
#include "engine/entity/systems.h"
#include "engine/scope/scope.h"

// The context lives and is cleaned up with the scope. `events` names the system that tells listeners of changes to the
// entities; without it, they hear nothing. Without `sweep`, entities flagged Destroyed stay until the next session.
template <class C>
void BindContext(Scope& scope, std::string_view events = {}, bool sweep = true) {
  scope.Bind<C>().template As<ContextCore>();
  C& context = scope.Get<C>();
  Systems& systems = scope.Get<Systems>();
  systems.Own(context, sweep);
  if (!events.empty()) systems.Deliver(events, context);
}
