// Whether there is a person behind an account.
#pragma once
#include "server/server.h"

// Somebody opens a parcel. Refuses when there were too many within an hour, until they have solved a puzzle.
void CountOpening(Player& player);

struct Puzzle {
  std::string picture, piece;  // as the game gets them, see GetCaptcha
  float answer = 0;
};
Puzzle DrawPuzzle(Random& chance);
