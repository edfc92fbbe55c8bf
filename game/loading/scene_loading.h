// Leads into the game.
#pragma once
#include "game/app/app.h"

class SceneLoadingService {
 public:
  // Begins anew, so that every screen is made again.
  void Restart() { app_.OpenGame(); }

 private:
  App& app_ = use;
};
