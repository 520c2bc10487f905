#pragma once

#include "core/time/GameTime.h"

namespace engine {
class VirtualCamera;
}
class PlayerHumanoid;

// Takes the view when the player dies: from where the picture was it looks at his head and draws back, while time slows
// and the world loses its colour. When he is revived, or a level has something else to show, all that is undone.
class PlayerDeathCameraController : public Component {
 public:
  static void Describe(Type<PlayerDeathCameraController>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void OnDead();
  void OnRevived();

  // Authored.
  Ref<PlayerHumanoid> _player;
  Ref<engine::VirtualCamera> _deathCamera;  // leaves its parent, and ends with this
  float _blendTime = 0.25f, _duration = 2;  // seconds of game time
  Curve _animationCurve = Curve::EaseInOut();
  bool _animatePosition = true, _animateFieldOfView = true;
  float _distance = 2.5f;        // metres that it draws back
  float _fieldOfViewOffset = 5;  // degrees that it widens
  GameTimeScaleData _slowmotion = GameTimeScaleData::CreateDefault();

  Vec3 _startPosition, _pullBackDirection;
  float _startFieldOfView = 0, _elapsed = 0;
  bool _isPlaying = false;
  std::shared_ptr<GameTimeScaleRequest> _slowmotionRequest;
};
