// Plays as somebody patient would: opens boxes, merges, sends the best to the runway, buys when there is money. For trials of
// the whole game, which move the finger as this says.
#pragma once
#include <string>

class Scope;

// Elements by their paths. Without `to` it is a tap, without `from` there is nothing to do but wait.
struct FingerMove {
  std::string from, to;
};
FingerMove NextPatientMove(Scope& game);
