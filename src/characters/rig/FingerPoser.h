#pragma once

#include "characters/rig/FingerPose.h"

// Stands on a character's hand and bends its fingers towards a pose, after the animation. Bones that either of the two
// lacks are left as they are.
class FingerPoser : public FingerBones {
 public:
  bool UsePosition = false;  // moves the bones too
  float Weight = 1;          // 0 leaves the animation's fingers
  Ref<FingerPose> DefaultPose, TargetPose;

  void SetPose(FingerPose* pose) { TargetPose = pose ? pose : DefaultPose.Get(); }
  void SetDefaultPose() { TargetPose = DefaultPose; }

  static void Describe(Type<FingerPoser>& type);

 protected:
  void OnLateFrame() override;
};
