/*
 * Keeps the playing state of a scene and lends it the player. Play stores the player and the HUD
 * parts and then calls OnPlay; End calls OnEnd and lets the player go. The focus point below
 * shares none of that state: its Show and Hide are a plain pair that the caller has to balance.
 */
#include "missions/cutpoints/Cutscene.h"

#include "menus/gameplay/GameCanvas.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/hud/PlayerHealthUI.h"
#include "player/shots/GameCanvasAction.h"
#include "player/shots/MainCameraAction.h"

// --- Cutscene ---
void Cutscene::Play(PlayerHumanoid* player) {
  if (!player) return Log::Error("Player is null", this);
  if (_isPlaying) return;
  const Ref<GameCanvas> canvas = Scenes::FindFirst<GameCanvas>(true);
  _playerControlls = canvas->Controls();
  _playerStatsView = canvas->PlayerStats();
  _player = player;
  // Set before OnPlay, so that a scene which ends itself in there gets through End's check.
  _isPlaying = true;
  OnPlay();
}

void Cutscene::PlayWithPlayer() {
  // Without a level this passes null, which Play logs before it changes anything.
  Play(LevelManager::Current ? LevelManager::Current->GetPlayer<PlayerHumanoid>() : nullptr);
}

void Cutscene::End() {
  if (!_isPlaying || std::exchange(_isEnding, true)) return;  // a listener may lead back here
  OnEnd();
  // Cleared after OnEnd, which may therefore still use Actor().
  _player = nullptr;
  _isPlaying = _isEnding = false;
}

// Valid between Play and End; outside them _player is null.
Humanoid& Cutscene::Actor() const { return *_player->Controlled; }

void Cutscene::Describe(Type<Cutscene>& type) {
  type.Operation("Play", &Cutscene::Play);
  type.Operation("PlayWithPlayer", &Cutscene::PlayWithPlayer);
  type.Operation("End", &Cutscene::End);
}

// --- Cutscene_FocusPoint ---
void Cutscene_FocusPoint::Show() {
  Ref(CanvasAction->Canvas())->HideGameplayUI();
  CameraAction->SetTargetWithTracking(FocusCamera.Get(), FocusPoint.Get());
  ShowEvent.Raise();
}

// Undoes Show: the camera is released first, then the HUD comes back, and listeners hear of it
// last.
void Cutscene_FocusPoint::Hide() {
  CameraAction->ClearTracking();
  CameraAction->ClearLayer();
  Ref(CanvasAction->Canvas())->ShowGameplayUI();
  HideEvent.Raise();
}

void Cutscene_FocusPoint::Describe(Type<Cutscene_FocusPoint>& type) {
  using Me = Cutscene_FocusPoint;
  type.Field("FocusCamera", &Me::FocusCamera);
  type.Field("FocusPoint", &Me::FocusPoint);
  type.Field("CameraAction", &Me::CameraAction);
  type.Field("CanvasAction", &Me::CanvasAction);
  type.Field("ShowEvent", &Me::ShowEvent);
  type.Field("HideEvent", &Me::HideEvent);
  type.Operation("Show", &Me::Show);
  type.Operation("Hide", &Me::Hide);
}
