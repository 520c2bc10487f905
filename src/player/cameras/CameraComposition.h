#pragma once

#include "Common.h"

// Where the camera stands against the player and how it is turned, along the world's axes: at rest, and while he
// shoots.
struct CameraComposition {
  Vec3 NormalOffset;
  Quat NormalRotation;
  Vec3 CombatOffset;
  Quat CombatRotation;

  // Between the two: 0 at rest, 1 leant out.
  engine::Pose Evaluate(float combatBlend) const {
    combatBlend = engine::Clamp01(combatBlend);
    return {engine::Lerp(NormalOffset, CombatOffset, combatBlend),
            engine::Slerp(NormalRotation, CombatRotation, combatBlend)};
  }
};
