#pragma once

#include "characters/humanoid/Humanoid.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"

// A level that only knows its player. His Humanoid is added when it is first asked for.
class PlayersLevel : public LevelManager {
 public:
  Humanoid* PlayerActor() const override {
    Object* player = Scenes::FindFirst<PlayerHumanoid>()->Self();
    return player->Get<Humanoid>() ? player->Get<Humanoid>() : player->Add<Humanoid>();
  }
  void StartLevel() override {}
  void EndLevel(LevelEndContext) override {}
  void RestartLevel() override {}
  void ApplyLevelCompletion() override {}
  void ExitCompletedLevel() override {}
  void LeaveLevel() override {}

  static void Describe(Type<PlayersLevel>& type) { type.Base<LevelManager>(); }
};
