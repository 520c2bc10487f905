#pragma once

#include "Common.h"

class FinalScreenController;
class GameplayScreen;
class LevelManager;
class PlayerControllsUI;
class PlayerHealthUI;
class PlayerHumanoid;
struct DamageData;
namespace Vask::UISystem {
class UIScreenView;
}

// The canvas of a level. It binds the HUD to the player once the level manager is ready, shows it from the level's
// start, takes it away while he lies dead, and hands the level's result to the final screens. Scripted moments reach
// the HUD through it.
class GameCanvas : public Component {
 public:
  bool IsInitialized() const { return _isInitialized; }
  PlayerHealthUI* PlayerStats() const;  // both are there before it is bound
  PlayerControllsUI* Controls() const;

  // None does anything before it is bound.
  void ShowControls();
  void HideControls();
  void ShowPlayerStats();
  void HidePlayerStats();
  void ShowGameplayUI();  // both
  void HideGameplayUI();

  static void Describe(Type<GameCanvas>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnLevelManagerInitialized(LevelManager* levelManager);
  void OnLevelStarted();
  void OnLevelEnded();
  void OnPlayerDead(DamageData damage);
  void OnPlayerRevived();

  Ref<GameplayScreen> _gameplayScreen;             // authored, as the next two
  Ref<Vask::UISystem::UIScreenView> _emptyScreen;  // of the same controller: showing it hides the other
  Ref<FinalScreenController> _finalScreenController;
  Ref<LevelManager> _levelManager;
  Ref<PlayerHumanoid> _player;
  bool _isInitialized = false;
};
