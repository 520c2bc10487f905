/*
 * Works out an aim offset from where the hand is now and either logs it as text or stores it in a
 * profile. CalculateOffset does the sums for both ways; SetSweetAimPoseOffset picks the profile by
 * the current aim pose and the entry by the selected weapon. The converter turns an offset, or
 * JSON that holds one, into the text for a profile.
 */
#include "characters/rig/AimPoseOffsetUtility.h"

#include "characters/humanoid/HumanoidParts.h"

AimPoseOffsetData AimPoseOffsetUtility::CalculateOffset(const Object* aimReference, const Object* handBone,
                                                        Vec3 correction) {
  // Without a parent the default pose stands in, so the offset is then the hand's place in the
  // world.
  engine::Pose parent = aimReference->Parent() ? aimReference->Parent()->World() : engine::Pose();
  // The order matters: the correction turns about the hand's own axes, and the parent's inverse
  // then brings the result into the parent's space.
  Quat rotation = parent.Rotation.Inverse() * handBone->Rotation() * Quat::Euler(correction);
  return {parent.PointInverse(handBone->Position()), rotation.EulerAngles()};
}

AimPoseOffsetData AimPoseOffsetUtility::GetSweetAimPoseOffset(const HumanoidBody* body) {
  return CalculateOffset(&*body->IKController->AimReference, &*body->RightItemSocket,
                         body->IKController->HandAxisCorrection);
}

void AimPoseOffsetUtility::PrintSweetAimPoseOffset(const Object* aimReference, const Object* handBone,
                                                   Vec3 correction) {
  Log::Info(AimPoseOffsetConverter::Convert(CalculateOffset(aimReference, handBone, correction)));
}

void AimPoseOffsetUtility::SetSweetAimPoseOffset(const HumanoidBody* body) {
  if (!body) return Log::Error("HumanoidConfig is null");
  const Weapon* weapon = body->Owner->EquipController->SelectedWeapon();
  if (!weapon) return Log::Error("SelectedWeapon is null", body);
  const HumanoidCombatController& combat = *body->Owner->CombatController;
  // The profile is a shared asset, so the new offset counts for whoever else refers to it.
  AimPoseProfileSO* profile = combat.AimPoses.Get(combat.ResolveAimPoseType());
  if (!profile) return Log::Error("AimPoses names no profile for his pose", body);
  profile->SetOffset(weapon->EquipType, GetSweetAimPoseOffset(body));
}

void AimPoseOffsetUtility::RightSocketCorrection(const HumanoidBody* body) {
  const HumanoidIK& ik = *body->IKController;
  // Only the forward direction is taken from the aim reference, so its roll doesn't reach the
  // socket.
  body->RightItemSocket->SetRotation(Quat::Look(ik.AimReference->Forward()) * Quat::Euler(ik.HandAxisCorrection));
}

std::string AimPoseOffsetConverter::Convert(const AimPoseOffsetData& offset) {
  auto list = [](Vec3 v) { return format("[{}, {}, {}]", v.x, v.y, v.z); };
  return format(R"("Primary": {{ "PositionOffset": {}, "RotationOffset": {} }})", list(offset.PositionOffset),
                list(offset.RotationOffset));
}

// Reads vectors as objects but writes them as lists: { "x": 1, "y": 2, "z": 3 } comes out as [1,
// 2, 3].
std::string AimPoseOffsetConverter::Convert(std::string_view json) {
  engine::Value offset = engine::ReadJson(json);
  auto vector = [&](std::string_view name) {
    return Vec3{offset[name]["x"].Float(), offset[name]["y"].Float(), offset[name]["z"].Float()};
  };
  return Convert(AimPoseOffsetData{vector("PositionOffset"), vector("RotationOffset")});
}
