// What the session is doing: playing the board, or fighting a boss.
#pragma once
#include "engine/entity/context.h"

enum class EGameState { Default = 0, Game = 1, BossFight = 2 };

struct Active : Flag {};  // the game has begun: runners earn
struct GameState : Value<EGameState> {};
struct GameContext : Context<GameContext, Destroyed, Active, GameState> {
  bool Is(EGameState state) const { return GetOr<GameState>(EGameState::Default) == state; }
};

// Told in the frame after each setting of the state.
struct IGameStateListener {
  virtual ~IGameStateListener() = default;
  virtual void OnGameState(EGameState state) = 0;
};

// A request to keep the player's progress on this device. All of one frame lead to one signal, and so to one save.
struct SaveGame {};
struct SignalUseSkill {};  // told for each of them, not only after a skill
