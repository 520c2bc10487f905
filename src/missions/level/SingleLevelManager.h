#pragma once

#include "missions/level/LevelManager.h"

class CanvasGroupFader;
class LevelInfoSO;
class SceneLoaderController;
class Stopwatch;

// The manager of a story level. It hides the scene until the level starts, makes the bots harder where the level asks
// for it, collects the rewards at the end, and writes the player's progress.
class SingleLevelManager : public LevelManager {
 public:
  Ref<Humanoid> Player;
  Ref<Stopwatch> LevelTimer;
  std::string MenuSceneName = "MainMenu";
  std::vector<Ref<Object>> InitialRewardModules;  // every IDynamicRewardModule on them is registered
  Ref<CanvasGroupFader> Fader;                    // covers the screen until StartLevel
  Ref<SceneLoaderController> Loader;

  static inline Event<int> ApplyCompleteLevelEvent;  // with the global number of the level that was won

  static SingleLevelManager* Instance();  // null outside story levels
  LevelInfoSO* CurrentLevel() const;      // null in a scene that belongs to no mission

  Humanoid* PlayerActor() const override { return Player.Get(); }
  float LevelTime() const override;

  void StartLevel() override;                       // nothing once it has started
  void EndLevel(LevelEndContext context) override;  // nothing unless it runs
  void LevelEnd(bool isWon);                        // for scene events: completed, or the player is dead
  void RestartLevel() override;
  void ApplyLevelCompletion() override;  // once
  void ExitCompletedLevel() override;    // to the menu, or to the next level while the menu is still locked
  void LeaveLevel() override;
  std::function<void()> LateCompletion() override;  // never too late; once, together with ApplyLevelCompletion
  void ExitToMenu();

  void StopLevelTimer() override;  // the time stays
  void StartLevelTimer() override;

  static void Describe(Type<SingleLevelManager>& type);

 protected:
  void OnAwake() override;
  void OnStart() override;

 private:
  void ApplyLevelDifficulty(bool isLevelFirstStart);

  static Ref<SingleLevelManager> _levelManager;
  bool _endCalled = false;
  std::shared_ptr<bool> _completeLevelApplied = std::make_shared<bool>();
};
