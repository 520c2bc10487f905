#pragma once

#include "player/cameras/CameraComposition.h"

// Marks a CameraComposition in a scene with two children.
class CameraOffsetContainer : public Component {
 public:
  Ref<Object> DefaultOffset, ShootOffset;  // the camera at rest, and while the player shoots

  // As it would be if the frame that it was authored in looked along that yaw.
  CameraComposition GetComposition(Quat resetFrameWorldRotation, float worldYawDegrees) const;
  void SetToPlayer(const CameraComposition& composition) const;  // blended in; nothing outside a level

  static void Describe(Type<CameraOffsetContainer>& type);
};
