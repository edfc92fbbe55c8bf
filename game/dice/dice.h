// Unit gamble, or Moth's dice: a tobb is staked against one like it. The higher total wins, and a tie is thrown again. The
// device throws for both sides; without bonuses each of them wins half of the duels.
#pragma once
#include <array>
#include <numeric>
#include <string>
#include <vector>

#include "engine/element/element.h"
#include "engine/entity/context.h"
#include "engine/random.h"
#include "engine/record/table.h"
#include "engine/scope/scope.h"

struct AdditionalDice : Value<bool> {};  // the player has a third die, worth 1 or 2
struct AdditionalRoll : Value<bool> {};  // a lost duel is not lost before one more throw
struct GambleContext : Context<GambleContext, AdditionalDice, AdditionalRoll> {};

struct SignalUnitGamblePlay {};
struct SignalUnitGambleWin {};
// The player has seen how it ended, and goes on: with the same unit after a win, else with the next one.
struct SignalUnitGambleClaimResult {
  bool IsWin = false;
};

// Who sits down opposite. "cat" is painted by opponent_cat.svg, is called "Dice.Opponent.cat", and Moth says
// "Dice.Opponent.cat.Says" of it.
struct GambleOpponentNamesVo {
  std::vector<std::string> Names;
};
struct UnitGambleAnimationVo {
  Color WinGlowColor, LoseGlowColor, DrawGlowColor;
  float FieldGlowOnDurationSec = 0, FieldGlowOffDurationSec = 0, FieldGlowStartFade = 0, FieldGlowEndFade = 0;
  float FinishSequenceDelay = 0;  // before the outcome is told
  float TextFadeDurationSec = 0, TextStartScale = 1, TextEndScale = 1;
  std::vector<float> DiceDurations;  // of the roll; then of how each face comes to rest
  float NextDieSec = 0;              // a die rolls so much longer than the one before it
  float SuspenseSec = 0;             // the last one stands on its corner, when everything depends on it
};

struct DiceTurn {
  std::array<int, 3> Player{};  // the third is 0 when there is none
  std::array<int, 2> Opponent{};
  bool OpponentThrows = true;  // else their dice still lie there
  int PlayerTotal() const { return std::accumulate(Player.begin(), Player.end(), 0); }
  int OpponentTotal() const { return Opponent[0] + Opponent[1]; }
  bool IsTie() const { return PlayerTotal() == OpponentTotal(); }
  bool IsWon() const { return PlayerTotal() > OpponentTotal(); }
  // Whether the player's last die can still turn it.
  bool HangsOnLastDie() const {
    const int last = Player[2] ? Player[2] : Player[1], sides = Player[2] ? 2 : 6, rest = PlayerTotal() - last;
    return rest + 1 <= OpponentTotal() && rest + sides >= OpponentTotal();
  }
};

class UnitGambleService {
 public:
  // A whole duel. Its last turn decides it.
  std::vector<DiceTurn> Throw();

 private:
  std::array<int, 3> PlayerDice();
  const GambleContext& bonuses_ = use;
  Random& random_ = use;
};
