// What the session is doing: playing the board, or fighting a boss.
#pragma once
#include "engine/entity/context.h"

enum class EGameState { Default = 0, Game = 1, BossFight = 2 };

struct Active : Flag {};  // the game has begun: runners earn
struct GameState : Value<EGameState> {};
struct GameContext : Context<GameContext, Destroyed, Active, GameState> {
  bool Is(EGameState state) const { return GetOr<GameState>(EGameState::Default) == state; }
};

// Hears the state in the frame after it was set, also when it is the same.
struct IGameStateListener {
  virtual ~IGameStateListener() = default;
  virtual void OnGameState(EGameState state) = 0;
};

// Asks for the player's progress to be kept on this device. All requests of one frame lead to one signal and one save.
struct SaveGame {};
struct SignalUseSkill {};  // fired once for all SaveGame of a frame, not only after a skill
