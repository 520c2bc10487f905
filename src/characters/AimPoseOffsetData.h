#pragma once

#include "Common.h"

// Moves and turns an aiming pose, so that a weapon sits well in the hands.
struct AimPoseOffsetData {
  Vec3 PositionOffset;  // metres
  Vec3 RotationOffset;  // degrees

  static void Describe(Type<AimPoseOffsetData>& type) {
    type.Field("PositionOffset", &AimPoseOffsetData::PositionOffset);
    type.Field("RotationOffset", &AimPoseOffsetData::RotationOffset);
  }
};
