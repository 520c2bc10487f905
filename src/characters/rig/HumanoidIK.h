#pragma once

#include "engine/animation/Animator.h"
#include "weapons/base/AimPoseOffsetData.h"

namespace engine {
class AimSolver;
}
class FingerPose;
class FingerPoser;
class HumanoidThrowPoints;

// Bends a humanoid's animated pose: his spine to the point that he looks at, his hands to their grips, his feet to the
// ground. The switches act at once, the weights follow them at their speeds (a second). Stands beside the animator.
class HumanoidIK : public Component {
 public:
  bool IsLookAtEnabled = false, IsLeftHandEnabled = false, IsRightHandEnabled = false;
  // Where the hands' sockets go. They are set a frame before they are used, so each hangs on what its grip moves with.
  Ref<Object> LeftHandTarget, RightHandTarget;
  Ref<Object> LookAtPoint;                // Aim's target. Leaves its parent at Init: whoever controls him moves it
  Vec3 HandAxisCorrection{-90, 0, -180};  // degrees; see AimPoseOffsetUtility
  Ref<HumanoidThrowPoints> ThrowPoints;
  Ref<engine::AimSolver> Aim;  // with three bones of the spine
  Ref<Object> AimReference;    // what is pointed at the target; its local pose is CurrentAimPose
  float TargetAimValue = 0;    // Aim's weight while he looks
  float BlendInSpeed = 2.5f, BlendOutSpeed = 5;
  AimPoseOffsetData CurrentAimPose;
  float LeftHandTakeSpeed = 2, LeftHandOutSpeed = 5, RightHandTakeSpeed = 2, RightHandOutSpeed = 5;
  Ref<FingerPoser> FingerPoserLeft, FingerPoserRight;  // may be none
  Ref<Object> LeftItemSocket, RightItemSocket;         // set by Init

  bool FootIKEnabled = false;
  float FootWeight = 1;       // while he stands; on the move his clips say it
  Ref<Object> FootCastPoint;  // the ground is looked for from its height down
  LayerMask FootGroundMask;
  float FootCastLenght = 2;                                   // metres, as the next ones
  float FootMaxUpOffset = 0.5f, FootMinDownOffset = -0.15f;   // how far a foot rises, and sinks
  float LeftFootUpOffset = 0.03f, RightFootUpOffset = 0.03f;  // above the ground that it was set on
  float FootIKLerpSpeed = 20;                                 // unused

  void Init(Object* leftItemSocket, Object* rightItemSocket);

  void EnableLookAt() { IsLookAtEnabled = true; }
  void DisableLookAt() { IsLookAtEnabled = false; }
  void EnableLeftHand() { IsLeftHandEnabled = true; }
  void EnableRightHand() { IsRightHandEnabled = true; }
  void DisableLeftHand(bool force);  // force: lets go at once
  void DisableRightHand(bool force);
  void DisableAll() { IsLookAtEnabled = IsLeftHandEnabled = IsRightHandEnabled = false; }
  void EnableFootIK() { FootIKEnabled = true; }
  void DisableFootIK();
  void EnableSolving();  // of the aim
  void DisableSolving();

  bool IsAimed() const;  // the aim's weight is exactly 1
  float LeftHandWeight() const { return _leftHandWeight; }
  void SetAimReference(Object* aimReference);
  void ResetAimReference() { SetAimReference(AimReference.Get()); }
  void SetAimPose(const AimPoseOffsetData& aimPoseOffset) { CurrentAimPose = aimPoseOffset; }
  void SetSpineWeights(float weight1, float weight2, float weight3);
  void SetSpineAimFull() { SetSpineWeights(0.5f, 0.5f, 0.5f); }
  void SetSpineAimDown() { SetSpineWeights(0, 0, 0.5f); }

  void SetLeftHandPosition(const Object* target);  // null leaves the hand's goal where it is
  void SetRightHandPosition(const Object* target);
  void SetLeftFingerPose(FingerPose* pose);  // null: the default pose
  void SetRightFingerPose(FingerPose* pose);

  // Hangs an item on a hand so that its connector, a child of it, lies on the socket. Without one, the item's first
  // ItemConnectPoint serves, or its origin.
  void PlaceInToLeftHand(Object* item, Object* itemConnectorPoint) {
    PlaceInToHand(item, itemConnectorPoint, LeftItemSocket);
  }
  void PlaceInToRightHand(Object* item, Object* itemConnectorPoint) {
    PlaceInToHand(item, itemConnectorPoint, RightItemSocket);
  }
  static void PlaceInToParent(Object* item, const Object* itemConnectorPoint, Object* handTransform, Vec3 offsetAngles);

  static void Describe(Type<HumanoidIK>& type);

 protected:
  void OnValidate() override;
  void OnFrame() override;
  void OnAnimatorIk(int layer) override;
  void OnDestroy() override;

 private:
  void PlaceInToHand(Object* item, Object* connector, Ref<Object> socket);
  void UpdateFingers(float step);
  void PullHand(engine::Limb hand, const Object* target, float weight);
  void PlaceFoot(engine::Limb foot, float weight, float upOffset);

  Ref<engine::Animator> _animator;  // authored; none: the one beside it
  float _leftHandWeight = 0, _rightHandWeight = 0;
};
