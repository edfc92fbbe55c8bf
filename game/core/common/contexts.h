// How a feature brings its contexts into a scope.
#pragma once
#include "engine/entity/systems.h"
#include "engine/scope/scope.h"

// The context lives and is cleaned up with the scope. `events`: where in the order its changes are told to those who listen
// to its entities; without it, nobody can. `sweep` off: what is flagged Destroyed stays until the scope begins anew.
template <class C>
void BindContext(Scope& scope, std::string_view events = {}, bool sweep = true) {
  scope.Bind<C>().template As<ContextCore>();
  C& context = scope.Get<C>();
  Systems& systems = scope.Get<Systems>();
  systems.Own(context, sweep);
  if (!events.empty()) systems.Deliver(events, context);
}
