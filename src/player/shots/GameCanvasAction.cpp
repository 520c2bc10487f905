/*
 * Passes each call straight on to the level's GameCanvas, which OnCreate looks up once and the
 * component keeps. A GameCanvas therefore has to exist by the time this is created, and the calls
 * may come only after that.
 */
#include "player/shots/GameCanvasAction.h"

#include "menus/gameplay/GameCanvas.h"

void GameCanvasAction::OnCreate() { _gameCanvas = Scenes::FindFirst<GameCanvas>(); }

GameCanvas* GameCanvasAction::Canvas() const { return _gameCanvas.Get(); }

void GameCanvasAction::Show() { _gameCanvas->ShowGameplayUI(); }
void GameCanvasAction::Hide() { _gameCanvas->HideGameplayUI(); }
void GameCanvasAction::ShowControls() { _gameCanvas->ShowControls(); }
void GameCanvasAction::HideControls() { _gameCanvas->HideControls(); }
void GameCanvasAction::ShowPlayerStats() { _gameCanvas->ShowPlayerStats(); }
void GameCanvasAction::HidePlayerStats() { _gameCanvas->HidePlayerStats(); }

// The names under which events can call these; Canvas is left out, being for code that needs the
// canvas itself.
void GameCanvasAction::Describe(Type<GameCanvasAction>& type) {
  type.Operation("Show", &GameCanvasAction::Show);
  type.Operation("Hide", &GameCanvasAction::Hide);
  type.Operation("ShowControls", &GameCanvasAction::ShowControls);
  type.Operation("HideControls", &GameCanvasAction::HideControls);
  type.Operation("ShowPlayerStats", &GameCanvasAction::ShowPlayerStats);
  type.Operation("HidePlayerStats", &GameCanvasAction::HidePlayerStats);
}
