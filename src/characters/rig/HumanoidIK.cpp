/*
 * Blends a humanoid's aim, hands and feet between the animation and their goals. Callers flip
 * switches and place the hand goals; OnFrame then moves the weights towards what the switches ask
 * for, and OnAnimatorIk writes hands and feet into the animator's limb goals with them. The aim
 * goes another way: its weight sits in the Aim solver itself. The fingers follow the hands'
 * weights through the two FingerPosers. Init must run before the look-at point is used, since it
 * detaches it, and OnDestroy cleans that up.
 */
#include "characters/rig/HumanoidIK.h"

#include "characters/rig/FingerPoser.h"
#include "characters/rig/HumanoidBody.h"
#include "engine/animation/AimSolver.h"
#include "engine/physics/Physics.h"
#include "items/carried/Item.h"

using engine::Limb;
using engine::MoveTowards;

namespace {

// With either one missing nothing moves, which is how a null target keeps a hand's goal in place.
void CopyPose(const Object* from, Object* to) {
  if (from && to) to->SetPose(from->Position(), from->Rotation());
}

// The fingers close on the second half of the hand's way.
float FingerWeight(float handWeight) { return engine::Clamp01((handWeight - 0.5f) * 2); }

}  // namespace

void HumanoidIK::OnValidate() {
  if (!_animator) _animator = Get<engine::Animator>();
}

void HumanoidIK::Init(Object* leftItemSocket, Object* rightItemSocket) {
  LeftItemSocket = leftItemSocket;
  RightItemSocket = rightItemSocket;
  // From here on the point no longer follows the body's own turns, and no parent takes it along
  // when the body is destroyed, hence OnDestroy.
  LookAtPoint->SetParent(nullptr);
  ResetAimReference();
}

void HumanoidIK::OnDestroy() {
  // A point that has been given a parent again is left to that parent.
  if (LookAtPoint && !LookAtPoint->Parent()) Object::Destroy(LookAtPoint.Get());
}

// --- switches --------------------------------------------------------------------------------------------------------

void HumanoidIK::DisableLeftHand(bool force) {
  IsLeftHandEnabled = false;
  // Without force the weight is left to OnFrame, which lowers it at LeftHandOutSpeed: at 5 a
  // second, a full grip is gone in 0.2 seconds.
  if (force) _leftHandWeight = 0;
}

void HumanoidIK::DisableRightHand(bool force) {
  IsRightHandEnabled = false;
  if (force) _rightHandWeight = 0;
}

// Feet have no blended weight to run down, so their goals are released on the spot; from now on
// OnAnimatorIk returns before it reaches them.
void HumanoidIK::DisableFootIK() {
  FootIKEnabled = false;
  for (Limb foot : {Limb::LeftFoot, Limb::RightFoot})
    _animator->Goal(foot).PositionWeight = _animator->Goal(foot).RotationWeight = 0;
}

void HumanoidIK::EnableSolving() { Aim->SetEnabled(true); }
void HumanoidIK::DisableSolving() { Aim->SetEnabled(false); }
// The exact comparison can hold because MoveTowards stops on its target instead of passing it. The
// blend rests there only with a TargetAimValue of 1.
bool HumanoidIK::IsAimed() const { return Aim->Weight == 1; }
void HumanoidIK::SetAimReference(Object* aimReference) { Aim->Aimed = aimReference; }

void HumanoidIK::SetSpineWeights(float weight1, float weight2, float weight3) {
  const float weights[] = {weight1, weight2, weight3};
  // With fewer than three bones the surplus weights are dropped; bones past the third keep theirs.
  for (size_t i = 0; i < std::min(std::size(weights), Aim->Bones.size()); ++i) Aim->Bones[i].Weight = weights[i];
}

// --- hands -----------------------------------------------------------------------------------------------------------

// The goal is used in the next frame, and must go along with the weapon until then: with the right hand where the
// animation leads that, and with the right hand's goal where it is pulled there.
void HumanoidIK::SetLeftHandPosition(const Object* target) {
  if (LeftHandTarget && RightHandTarget && RightItemSocket) {
    Object *led = RightItemSocket.Get(), *pulled = RightHandTarget->Parent();
    // After this, led is what the left goal should hang on and pulled is the other candidate. At a
    // right hand weight of 0.3 led is the right hand's socket; at 0.7 it is the parent of the
    // right hand's goal.
    if (_rightHandWeight > 0.5f) std::swap(led, pulled);
    // Only a goal that hangs on the other candidate changes over; one that hangs elsewhere keeps
    // its parent. This happens even when the target is null.
    if (LeftHandTarget->Parent() == pulled) LeftHandTarget->SetParent(led);
  }
  // Must follow the change of parent, so that the pose is set under the parent that will carry it
  // to the next frame.
  CopyPose(target, LeftHandTarget.Get());
}

void HumanoidIK::SetRightHandPosition(const Object* target) { CopyPose(target, RightHandTarget.Get()); }

void HumanoidIK::SetLeftFingerPose(FingerPose* pose) {
  if (FingerPoserLeft) FingerPoserLeft->SetPose(pose);
}

void HumanoidIK::SetRightFingerPose(FingerPose* pose) {
  if (FingerPoserRight) FingerPoserRight->SetPose(pose);
}

void HumanoidIK::PlaceInToHand(Object* item, Object* connector, Ref<Object> socket) {
  if (!item) return Log::Error("Item is null", this);
  if (!connector)
    if (const auto* point = item->GetInChildren<ItemConnectPoint>(true)) connector = point->Self();
  // Passing the item as its own connector tells PlaceInToParent to use the item's origin.
  PlaceInToParent(item, connector ? connector : item, &*socket, {});
}

void HumanoidIK::PlaceInToParent(Object* item, const Object* itemConnectorPoint, Object* handTransform,
                                 Vec3 offsetAngles) {
  // The connector's local pose is taken as its pose within the item, so it has to be a direct
  // child.
  engine::Pose connector = itemConnectorPoint == item ? engine::Pose() : itemConnectorPoint->Local();
  // Undoing the connector's own rotation makes it line up with the hand when the offset is zero.
  Quat rotation = connector.Rotation.Inverse() * Quat::Euler(offsetAngles);
  item->SetParent(handTransform, false);
  // The item is pushed back by the connector's scaled place in it. With an unturned connector at z
  // 0.2 and a scale of 2 the item lands at z -0.4, which puts the connector at 0. Only the x scale
  // is read, so the scale must be even.
  item->SetLocal({rotation * (connector.Position * -item->LocalScale().x), rotation, item->LocalScale()});
}

// --- every frame -----------------------------------------------------------------------------------------------------

void HumanoidIK::OnFrame() {
  float step = Clock::GameStep();
  auto blend = [step](float& weight, bool on, float target, float inSpeed, float outSpeed) {
    // Speeds are weight per second, so the time depends on the distance: at the default 2.5 the
    // aim rises from 0 to 1 in 0.4 seconds, and at 5 it falls back in 0.2.
    weight = MoveTowards(weight, on ? target : 0, step * (on ? inSpeed : outSpeed));
  };
  // Written anew every frame, so SetAimPose needs no call of its own to take effect, and a local
  // pose given to AimReference elsewhere is overwritten.
  AimReference->SetLocal({CurrentAimPose.PositionOffset, Quat::Euler(CurrentAimPose.RotationOffset)});
  blend(Aim->Weight, IsLookAtEnabled, TargetAimValue, BlendInSpeed, BlendOutSpeed);
  blend(_leftHandWeight, IsLeftHandEnabled, 1, LeftHandTakeSpeed, LeftHandOutSpeed);
  blend(_rightHandWeight, IsRightHandEnabled, 1, RightHandTakeSpeed, RightHandOutSpeed);
  UpdateFingers(step);
}

void HumanoidIK::UpdateFingers(float step) {
  // While the animator is off both weights are 0, at which FingerPoser leaves the fingers alone.
  bool animated = _animator->Enabled();
  // A hand weight of 0.5 or less leaves the fingers to the animation; 0.75 closes them halfway.
  if (FingerPoserLeft) FingerPoserLeft->Weight = animated ? FingerWeight(_leftHandWeight) : 0;
  if (FingerPoser* right = FingerPoserRight.Get()) {
    // Unlike the left hand, a released right hand keeps its finger pose: the weight climbs to 1
    // instead of falling with the hand's.
    if (!animated) right->Weight = 0;
    else if (IsRightHandEnabled) right->Weight = FingerWeight(_rightHandWeight);
    else right->Weight = MoveTowards(right->Weight, 1, step * RightHandTakeSpeed);  // it carries the weapon
  }
}

void HumanoidIK::OnAnimatorIk(int) {
  PullHand(Limb::LeftHand, LeftHandTarget.Get(), _leftHandWeight);
  PullHand(Limb::RightHand, RightHandTarget.Get(), _rightHandWeight);
  // Stands after the hands, which are pulled whether or not the feet are placed.
  if (!FootIKEnabled || !FootCastPoint) return;
  // On the move or while stopping, each foot takes its weight from its own animator parameter, so
  // one can be free while the other is planted.
  bool moves = _animator->GetBool("IsMove") || _animator->GetBool("IsStopping");
  PlaceFoot(Limb::LeftFoot, moves ? _animator->GetFloat("LeftFootIK") : FootWeight, LeftFootUpOffset);
  PlaceFoot(Limb::RightFoot, moves ? _animator->GetFloat("RightFootIK") : FootWeight, RightFootUpOffset);
}

void HumanoidIK::PullHand(Limb hand, const Object* target, float weight) {
  if (!target || weight <= 0) return;  // a goal starts every pass without weight
  // The hands mirror each other, so the target's sideways axis is reversed for the right one. The
  // goal's forward is the target's up.
  Vec3 up = hand == Limb::LeftHand ? target->Right() : -target->Right();
  _animator->Goal(hand) = {target->Position(), Quat::Look(target->Up(), up), weight, weight};
}

void HumanoidIK::PlaceFoot(Limb foot, float weight, float upOffset) {
  engine::Animator::LimbGoal& goal = _animator->Goal(foot);
  goal.PositionWeight = goal.RotationWeight = weight;
  // Straight above or below the foot, at the cast point's height, so that ground higher than the
  // foot can still be found.
  Vec3 from{goal.Position.x, FootCastPoint->Position().y, goal.Position.z};
  engine::RayHit ground;
  // On a miss the goal keeps the pose it came with, though its weights are already set.
  if (!engine::Physics::Raycast(from, -Vec3::Up, ground, goal.Position.y - from.y + FootCastLenght, FootGroundMask))
    return;
  // With the defaults, ground 0.2 above the foot raises it by 0.23, and ground 0.9 above is capped
  // at 0.5 and raises it by 0.53. Ground 0.1 below lowers it by 0.07; at 0.15 below or deeper the
  // foot is left to the animation.
  float lift = std::min(ground.Point.y - goal.Position.y, FootMaxUpOffset);
  if (lift <= FootMinDownOffset) return;
  goal.Position.y += lift + upOffset;
  // A foot tilts to the ground only where it is raised; one that sinks keeps its rotation.
  if (lift > 0) goal.Rotation = Quat::Look(FootCastPoint->Forward(), ground.Normal);
}

void HumanoidIK::Describe(Type<HumanoidIK>& type) {
  type.Field("_animator", &HumanoidIK::_animator);
  type.Field("IsLookAtEnabled", &HumanoidIK::IsLookAtEnabled);
  type.Field("IsLeftHandEnabled", &HumanoidIK::IsLeftHandEnabled);
  type.Field("IsRightHandEnabled", &HumanoidIK::IsRightHandEnabled);
  type.Field("LeftHandTarget", &HumanoidIK::LeftHandTarget);
  type.Field("RightHandTarget", &HumanoidIK::RightHandTarget);
  type.Field("LookAtPoint", &HumanoidIK::LookAtPoint);
  type.Field("HandAxisCorrection", &HumanoidIK::HandAxisCorrection);
  type.Field("ThrowPoints", &HumanoidIK::ThrowPoints);
  type.Field("Aim", &HumanoidIK::Aim);
  type.Field("AimReference", &HumanoidIK::AimReference);
  type.Field("TargetAimValue", &HumanoidIK::TargetAimValue);
  type.Field("BlendInSpeed", &HumanoidIK::BlendInSpeed);
  type.Field("BlendOutSpeed", &HumanoidIK::BlendOutSpeed);
  type.Field("CurrentAimPose", &HumanoidIK::CurrentAimPose);
  type.Field("LeftHandTakeSpeed", &HumanoidIK::LeftHandTakeSpeed);
  type.Field("LeftHandOutSpeed", &HumanoidIK::LeftHandOutSpeed);
  type.Field("RightHandTakeSpeed", &HumanoidIK::RightHandTakeSpeed);
  type.Field("RightHandOutSpeed", &HumanoidIK::RightHandOutSpeed);
  type.Field("FingerPoserLeft", &HumanoidIK::FingerPoserLeft);
  type.Field("FingerPoserRight", &HumanoidIK::FingerPoserRight);
  type.Field("FootIKEnabled", &HumanoidIK::FootIKEnabled);
  type.Field("FootWeight", &HumanoidIK::FootWeight);
  type.Field("FootCastPoint", &HumanoidIK::FootCastPoint);
  type.Field("FootGroundMask", &HumanoidIK::FootGroundMask);
  type.Field("FootCastLenght", &HumanoidIK::FootCastLenght);
  type.Field("FootMaxUpOffset", &HumanoidIK::FootMaxUpOffset);
  type.Field("FootMinDownOffset", &HumanoidIK::FootMinDownOffset);
  type.Field("LeftFootUpOffset", &HumanoidIK::LeftFootUpOffset);
  type.Field("RightFootUpOffset", &HumanoidIK::RightFootUpOffset);
  type.Field("FootIKLerpSpeed", &HumanoidIK::FootIKLerpSpeed);
  type.Operation("EnableLookAt", &HumanoidIK::EnableLookAt);
  type.Operation("DisableLookAt", &HumanoidIK::DisableLookAt);
  type.Operation("EnableLeftHand", &HumanoidIK::EnableLeftHand);
  type.Operation("EnableRightHand", &HumanoidIK::EnableRightHand);
  type.Operation("DisableLeftHand", &HumanoidIK::DisableLeftHand);
  type.Operation("DisableRightHand", &HumanoidIK::DisableRightHand);
  type.Operation("DisableAll", &HumanoidIK::DisableAll);
  type.Operation("EnableFootIK", &HumanoidIK::EnableFootIK);
  type.Operation("DisableFootIK", &HumanoidIK::DisableFootIK);
  type.Operation("EnableSolving", &HumanoidIK::EnableSolving);
  type.Operation("DisableSolving", &HumanoidIK::DisableSolving);
  type.Operation("PlaceInToLeftHand", &HumanoidIK::PlaceInToLeftHand);
  type.Operation("PlaceInToRightHand", &HumanoidIK::PlaceInToRightHand);
}
