// The purse: what the player owns in the game and in the wallet, and what the airdrop will bring. Features that add to the
// airdrop show how, below it:
//
//   class RankLadder : public Panel<EPursePage, RankLadderView> {
//    public:
//     RankLadder() : Panel(EPursePage::Airdrop) {}
//   };
//   BindPanel<RankLadder>(game);
#pragma once
#include "game/core/windows/panels.h"

enum class EPursePage { Airdrop };
