#pragma once

#include "Common.h"

class GameCanvas;

// Lets a scripted moment take the HUD away and bring it back, without a path to the level's canvas.
class GameCanvasAction : public Component {
 public:
  GameCanvas* Canvas() const;  // found when this is created

  void Show();  // controls and health together
  void Hide();
  void ShowControls();
  void HideControls();
  void ShowPlayerStats();
  void HidePlayerStats();

  static void Describe(Type<GameCanvasAction>& type);

 protected:
  void OnCreate() override;

 private:
  Ref<GameCanvas> _gameCanvas;
};
