#pragma once

#include "Common.h"

// Moves and turns an aiming pose, so that a weapon sits well in the hands.
struct AimPoseOffsetData {
  Vec3 PositionOffset;  // metres
  Vec3 RotationOffset;  // degrees

  static float NormalizeAngle(float angle) { return engine::Repeat(angle + 180, 360) - 180; }  // from -180 to 180
  void NormalizeRotation() {
    RotationOffset = {NormalizeAngle(RotationOffset.x), NormalizeAngle(RotationOffset.y),
                      NormalizeAngle(RotationOffset.z)};
  }
  friend AimPoseOffsetData operator+(const AimPoseOffsetData& a, const AimPoseOffsetData& b) {
    return {a.PositionOffset + b.PositionOffset, a.RotationOffset + b.RotationOffset};
  }

  static void Describe(Type<AimPoseOffsetData>& type) {
    type.Field("PositionOffset", &AimPoseOffsetData::PositionOffset);
    type.Field("RotationOffset", &AimPoseOffsetData::RotationOffset);
  }
};
