/*
 * Chooses the screen for each phase of a level: gameplay at the start and after a revival, the
 * empty one at a death or at the end, where the final screen joins it if there is one. Nothing can
 * be shown until the LevelManager is initialized and has given its player, so _isInitialized turns
 * earlier requests away. Start, win and fail are heard only while this is enabled; the player's
 * events are not tied to that.
 */
#include "menus/gameplay/GameCanvas.h"

#include "core/events/GameEvents.h"
#include "menus/gameplay/GameplayScreen.h"
#include "menus/results/FinalScreenController.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"

// These two ask the gameplay screen directly, without waiting for the level to be initialized.
PlayerHealthUI* GameCanvas::PlayerStats() const { return _gameplayScreen->PlayerStats(); }
PlayerControllsUI* GameCanvas::Controls() const { return _gameplayScreen->Controls(); }

void GameCanvas::ShowControls() {
  if (_isInitialized) _gameplayScreen->ShowControls();
}

void GameCanvas::HideControls() {
  if (_isInitialized) _gameplayScreen->HideControls();
}

void GameCanvas::ShowPlayerStats() {
  if (_isInitialized) _gameplayScreen->ShowPlayerStats();
}

void GameCanvas::HidePlayerStats() {
  if (_isInitialized) _gameplayScreen->HidePlayerStats();
}

void GameCanvas::ShowGameplayUI() {
  if (_isInitialized) _gameplayScreen->ShowGameplayUI();
}

void GameCanvas::HideGameplayUI() {
  if (_isInitialized) _gameplayScreen->HideGameplayUI();
}

void GameCanvas::OnCreate() {
  LevelManager::InitializedEvent.Add(this, &GameCanvas::OnLevelManagerInitialized);
  // The level may have been initialized before this was created, in which case its event has
  // already passed.
  if (LevelManager* level = LevelManager::Current.Get(); level && level->IsInitialized())
    OnLevelManagerInitialized(level);
}

void GameCanvas::OnLevelManagerInitialized(LevelManager* levelManager) {
  // Once is enough: another call would add the player's handlers a second time.
  LevelManager::InitializedEvent.Remove(this, &GameCanvas::OnLevelManagerInitialized);
  _levelManager = levelManager;
  // The level's player has to exist by now and be a PlayerHumanoid, as the next lines use it.
  _player = levelManager->GetPlayer<PlayerHumanoid>();
  _player->DeadEvent.Add(this, &GameCanvas::OnPlayerDead);
  _player->RevivedEvent.Add(this, &GameCanvas::OnPlayerRevived);
  _gameplayScreen->Initialize(_player.Get());
  // Set last, so that requests get through only once the gameplay screen has its player.
  _isInitialized = true;
}

void GameCanvas::OnEnable() {
  GameEvents::StartLevel.Add(this, &GameCanvas::OnLevelStarted);
  GameEvents::WinLevel.Add(this, &GameCanvas::OnLevelEnded);
  GameEvents::FailLevel.Add(this, &GameCanvas::OnLevelEnded);
}

void GameCanvas::OnDisable() {
  GameEvents::StartLevel.Remove(this, &GameCanvas::OnLevelStarted);
  GameEvents::WinLevel.Remove(this, &GameCanvas::OnLevelEnded);
  GameEvents::FailLevel.Remove(this, &GameCanvas::OnLevelEnded);
}

void GameCanvas::OnLevelStarted() {
  if (!_isInitialized) return;
  _gameplayScreen->Show();
  // The gameplay UI may have been hidden by HideGameplayUI, so showing the screen alone isn't
  // enough.
  _gameplayScreen->ShowGameplayUI();
}

void GameCanvas::OnLevelEnded() {
  if (!_isInitialized) return;
  const LevelResult* result = _levelManager->LastResult();
  // Only the final screen needs a result. Without one the gameplay screen is left standing, as the
  // level still runs; with no final screen set, the empty one comes either way.
  if (_finalScreenController && !result) return Log::Warning("The level is said to be over, but it still runs", this);
  _emptyScreen->Show();
  if (_finalScreenController) _finalScreenController->Show(result);
}

void GameCanvas::OnPlayerDead(DamageData) {
  // Once the level has ended, OnLevelEnded decides what is shown, and a late death must not change
  // it.
  if (_levelManager->State() != LevelManager::States::End) _emptyScreen->Show();
}

void GameCanvas::OnPlayerRevived() {
  // Likewise, a revival after the end must not bring the gameplay screen back over the results.
  if (_levelManager->State() != LevelManager::States::End) _gameplayScreen->Show();
}

void GameCanvas::Describe(Type<GameCanvas>& type) {
  type.Field("_gameplayScreen", &GameCanvas::_gameplayScreen);
  type.Field("_emptyScreen", &GameCanvas::_emptyScreen);
  type.Field("_finalScreenController", &GameCanvas::_finalScreenController);
  type.Operation("ShowControls", &GameCanvas::ShowControls);
  type.Operation("HideControls", &GameCanvas::HideControls);
  type.Operation("ShowPlayerStats", &GameCanvas::ShowPlayerStats);
  type.Operation("HidePlayerStats", &GameCanvas::HidePlayerStats);
  type.Operation("ShowGameplayUI", &GameCanvas::ShowGameplayUI);
  type.Operation("HideGameplayUI", &GameCanvas::HideGameplayUI);
}
