// The purse: what the player owns in the game and in the wallet, and what the airdrop will bring. Features that add to
// the airdrop show how, in a panel below it:
//
//   class CoachesLadder : public Panel<EPursePage, CoachesLadderView> {
//    public:
//     CoachesLadder() : Panel(EPursePage::Airdrop) {}
//   };
//   BindPanel<CoachesLadder>(game);
#pragma once
#include "game/core/windows/panels.h"

enum class EPursePage { Airdrop };
