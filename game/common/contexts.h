// How a feature brings its contexts into a scope.
#pragma once
#include "engine/entity/systems.h"
#include "engine/scope/scope.h"

// The context lives and is cleaned up with the scope. `events`: where in the order its changes are told to those who listen
// to its entities; without it, nobody can.
template <class C>
void BindContext(Scope& scope, std::string_view events = {}) {
  scope.Bind<C>().template As<ContextCore>();
  C& context = scope.Get<C>();
  Systems& systems = scope.Get<Systems>();
  systems.Own(context);
  if (!events.empty()) systems.Deliver(events, context);
}
