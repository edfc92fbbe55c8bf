// Lessons: which ones the player has been through, and whether one runs now.
#pragma once
#include "engine/entity/context.h"
#include "game/core/net/web_sockets.h"

struct CompletedTutorials : Value<std::vector<std::string>> {};  // by name, in the order of completion
struct TutorialActive : Flag {};  // nothing happens by itself while the player is being shown something
struct TutorialContext : Context<TutorialContext, Destroyed, CompletedTutorials, TutorialActive> {};

struct StartTutorial {
  std::string Name;
};

// What the server keeps of it. The save has the names too (game/core/lessons/save.cpp).
struct TutorialSaveVo {
  std::vector<std::string> Name;
};

class TutorialSaveService {
 public:
  // What the server sent as the game loads; empty for a new player.
  void Load(const std::string& progress, std::int64_t turn = 0);
  void Save(const std::string& tutorial);
  // Those that the server has forgotten, or never heard of.
  void Add(const std::vector<std::string>& learnt);
  // Off for whoever only tries something: no lesson begins by itself.
  bool teaches = true;

 private:
  std::int64_t turn_ = 0;  // of the progress that these lessons belong to
  WebSockets& server_ = use;
  TutorialContext& tutorials_ = use;
};
