#pragma once

#include "player/cameras/CameraComposition.h"

// Keeps the composition that the player's camera is to take.
class PlayerCameraController : public Component {
 public:
  // force: at once, without blending.
  void SetCameraComposition(const CameraComposition& composition, bool /*force*/) { _targetComposition = composition; }
  const CameraComposition& TargetComposition() const { return _targetComposition; }

 private:
  CameraComposition _targetComposition;
};
