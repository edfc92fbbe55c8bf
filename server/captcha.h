// Finds out whether a person opens the parcels, or a robot.
#pragma once
#include "server/server.h"

// Counts an opened parcel. Refuses it after too many within an hour, until the player has solved a puzzle.
void CountOpening(Player& player);

struct Puzzle {
  std::string picture, piece;  // as the game gets them, see GetCaptcha
  float answer = 0;
};
Puzzle DrawPuzzle(Random& chance);
