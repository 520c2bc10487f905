#pragma once

#include "core/screens/UIScreenView.h"

class PlayerControllsUI;
class PlayerHealthUI;
class PlayerHumanoid;
class ScreenDamageEffect;

// The view that holds the HUD: the controls, the health bar and the red of the screen's edge.
class GameplayScreen : public Vask::UISystem::UIScreenView {
 public:
  void Initialize(PlayerHumanoid* player);  // only the first call counts
  bool IsInitialized() const { return _isInitialized; }
  PlayerHealthUI* PlayerStats() const { return _playerStats.Get(); }
  PlayerControllsUI* Controls() const { return _playerControls.Get(); }

  void ShowControls();
  void HideControls();
  void ShowPlayerStats();
  void HidePlayerStats();
  void ShowGameplayUI();  // both
  void HideGameplayUI();

  static void Describe(Type<GameplayScreen>& type);

 private:
  Ref<PlayerHealthUI> _playerStats;  // all three authored
  Ref<PlayerControllsUI> _playerControls;
  Ref<ScreenDamageEffect> _screenDamageEffect;
  bool _isInitialized = false;
};
