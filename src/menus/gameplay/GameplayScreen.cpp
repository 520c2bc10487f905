/*
 * Binds the authored parts of the HUD to one player and then passes show and hide calls on to the
 * controls and the health display. The damage effect gets the player's health too, but no call
 * here shows or hides it.
 */
#include "menus/gameplay/GameplayScreen.h"

#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/hud/PlayerHealthUI.h"
#include "player/hud/ScreenDamageEffect.h"

void GameplayScreen::Initialize(PlayerHumanoid* player) {
  // A later call is ignored even with another player, so the HUD stays with the first one.
  if (_isInitialized) return;
  _playerControls->Initialize(player);
  _playerStats->Initialize(player->HealthController.Get());
  _screenDamageEffect->Initialize(player->HealthController.Get());
  _isInitialized = true;
}

void GameplayScreen::ShowControls() { _playerControls->Activate(); }
void GameplayScreen::HideControls() { _playerControls->Deactivate(); }
void GameplayScreen::ShowPlayerStats() { _playerStats->Show(); }
void GameplayScreen::HidePlayerStats() { _playerStats->Hide(); }

void GameplayScreen::ShowGameplayUI() {
  ShowControls();
  ShowPlayerStats();
}

void GameplayScreen::HideGameplayUI() {
  HideControls();
  HidePlayerStats();
}

void GameplayScreen::Describe(Type<GameplayScreen>& type) {
  type.Base<UIScreenView>();
  type.Field("_playerStats", &GameplayScreen::_playerStats);
  type.Field("_playerControls", &GameplayScreen::_playerControls);
  type.Field("_screenDamageEffect", &GameplayScreen::_screenDamageEffect);
}
