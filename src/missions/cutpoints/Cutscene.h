#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

class GameCanvasAction;
class Humanoid;
class MainCameraAction;
class PlayerControllsUI;
class PlayerHealthUI;
class PlayerHumanoid;

// A scripted moment that is started with the player, wherever he is. It counts as playing until somebody ends it.
class Cutscene : public Component {
 public:
  bool IsPlaying() const { return _isPlaying; }
  void Play(PlayerHumanoid* player);  // nothing while it plays
  void PlayWithPlayer();              // the level's
  void End();                         // nothing unless it plays

  static void Describe(Type<Cutscene>& type);

 protected:
  virtual void OnPlay() = 0;
  virtual void OnEnd() = 0;

  void Perform(Routine moment) { _moment.Start(this, std::move(moment)); }
  Humanoid& Actor() const;

  Ref<PlayerHumanoid> _player;
  Ref<PlayerControllsUI> _playerControlls;
  Ref<PlayerHealthUI> _playerStatsView;
  RoutineSlot _moment;

 private:
  bool _isPlaying = false, _isEnding = false;
};

// Shows the player something: the HUD goes, his camera turns to a point and goes over to a shot of it.
class Cutscene_FocusPoint : public Component {
 public:
  Ref<Object> FocusCamera, FocusPoint;  // the shot's virtual camera, and what it shows
  Ref<MainCameraAction> CameraAction;
  Ref<GameCanvasAction> CanvasAction;
  SceneEvent<> ShowEvent, HideEvent;

  void Show();
  void Hide();

  static void Describe(Type<Cutscene_FocusPoint>& type);
};
