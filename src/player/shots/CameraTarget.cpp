/*
 * Blends a camera's pose between two offset containers and keeps it at that offset from a target.
 * SetOffset swaps the containers and starts a routine that only advances _transit; OnLateFrame
 * turns that into a part of the way, and Place sets the pose. CameraOffsets works one level lower:
 * it moves the markers inside the current container, and since Place reads the containers afresh
 * each time, the camera follows without a glide of its own.
 */
#include "player/shots/CameraTarget.h"

#include "player/cameras/CameraOffsetContainer.h"
#include "player/cameras/MainCameraSM.h"

namespace {

constexpr float TransitSpeed = 2.25f;  // glides a second

}  // namespace

void CameraTarget::SetTarget() { MainCameraSM::Instance->SetCamera(Self(), MainCameraSM::CameraGroups::Base, 0); }

void CameraTarget::OnStart() {
  // A SetOffset that came before the start has already filled this in, and its glide must keep its
  // origin.
  if (!_previousOffset) _previousOffset = CurrentOffset;
}

void CameraTarget::SetOffset(CameraOffsetContainer* offset) {
  if (CurrentOffset == offset) return;
  _previousOffset = std::exchange(CurrentOffset, offset);
  // An inactive object doesn't glide: at 1 it takes the new offset whole when it is next placed.
  _transit = Self()->Active() ? 0 : 1;
  StartRoutine(TransitIE());
}

Routine CameraTarget::TransitIE() {
  // The last step may pass 1: at 60 frames a second each adds 0.0375, so the 27th ends the loop at
  // 1.0125. OnLateFrame clamps what the curve makes of it.
  while (_transit <= 1) {
    _transit += Clock::GameStep() * TransitSpeed;
    co_await NextFrame();
  }
}

void CameraTarget::ForceApplyOffset() {
  // Without this the next late frame would put the camera back to where the glide had got.
  _transit = 1;
  Place(1);
}

void CameraTarget::OnLateFrame() { Place(engine::Clamp01(TransitCurve.Evaluate(_transit))); }

void CameraTarget::Place(float part) {
  if (!CurrentOffset || !Target) return;
  CameraComposition to = CurrentOffset->GetComposition();
  // With no previous container both ends are the same, so the part doesn't matter.
  CameraComposition from = _previousOffset ? _previousOffset->GetComposition() : to;
  normalPos = engine::Lerp(from.NormalOffset, to.NormalOffset, part);
  normalRot = engine::Nlerp(from.NormalRotation, to.NormalRotation, part);
  shootPos = engine::Lerp(from.CombatOffset, to.CombatOffset, part);
  shootRot = engine::Nlerp(from.CombatRotation, to.CombatRotation, part);
  // Only the offset is blended, and the target's position is added whole, so the camera doesn't
  // lag behind a moving target even in the middle of a glide.
  Self()->SetPose(Target->Position() + normalPos, normalRot);
}

void CameraTarget::Describe(Type<CameraTarget>& type) {
  type.LateOrder(engine::Order::CameraTargets);
  type.Field("Target", &CameraTarget::Target);
  type.Field("CurrentOffset", &CameraTarget::CurrentOffset);
  type.Field("TransitCurve", &CameraTarget::TransitCurve);
  type.Operation("SetTarget", &CameraTarget::SetTarget);
  type.Operation("SetOffset", &CameraTarget::SetOffset);
  type.Operation("ForceApplyOffset", &CameraTarget::ForceApplyOffset);
}

// --- offsets by name -------------------------------------------------------------------------------------------------

void CameraOffsets::SetOffset(std::string_view offsetName) {
  auto found = std::ranges::find(Offsets, offsetName, &OffsetContainer::Name);
  if (found == Offsets.end()) return;
  // Two changes at once would pull the same markers to different places. The new one sets out from
  // wherever the old one left them.
  StopAllRoutines();
  StartRoutine(ChangeIE(*found));
}

Routine CameraOffsets::ChangeIE(OffsetContainer offset) {
  Ref<CameraOffsetContainer> container = Target->CurrentOffset;
  const CameraComposition start = container->GetComposition();
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), ChangeDuration);
    float part = engine::SmoothStep(done);
    container->DefaultOffset->SetLocalPosition(engine::Lerp(start.NormalOffset, offset.Position, part));
    container->DefaultOffset->SetRotation(engine::Slerp(start.NormalRotation, Quat::Euler(offset.Rotation), part));
    // An entry has no rotation for ShootOffset, so that marker keeps its own.
    container->ShootOffset->SetLocalPosition(engine::Lerp(start.CombatOffset, offset.ShootPosition, part));
    co_await NextFrame();
  }
}

void CameraOffsets::OffsetContainer::Describe(Type<OffsetContainer>& type) {
  type.Field("Name", &OffsetContainer::Name);
  type.Field("Position", &OffsetContainer::Position);
  type.Field("Rotation", &OffsetContainer::Rotation);
  type.Field("ShootPosition", &OffsetContainer::ShootPosition);
}

void CameraOffsets::Describe(Type<CameraOffsets>& type) {
  type.Field("Target", &CameraOffsets::Target);
  type.Field("ChangeDuration", &CameraOffsets::ChangeDuration);
  type.Field("Offsets", &CameraOffsets::Offsets);
  type.Operation("SetOffset", &CameraOffsets::SetOffset);
}
