/*
 * Reads a CameraComposition off two marker objects and hands it to the level's camera. Offsets
 * come from the markers' local places and rotations from where they point; the forms of
 * GetComposition differ in the frame that they read these in. CameraOffsetTrigger straightens its
 * container on creation, so that the local places are right by the time OnEnter sends them. The
 * trigger and the author's tool turn markers through the same helper.
 */
#include "player/cameras/CameraOffsetContainer.h"

#include "player/cameras/PlayerCameraController.h"
#include "player/shots/CameraTarget.h"
#include "world/triggers/TriggerEvent.h"

namespace {

// Place and rotation take the same turn, so the marker keeps its view of the pivot. About the
// origin, 180 degrees bring (3, 2, -5) to (-3, 2, 5); the height stays.
void TurnAbout(Object& marker, Vec3 pivot, float yaw) {
  Quat turn = Quat::AngleAxis(yaw, Vec3::Up);
  marker.SetPose(pivot + turn * (marker.Position() - pivot), turn * marker.Rotation());
}

}  // namespace

CameraComposition CameraOffsetContainer::GetComposition() const {
  return {GetNormalOffset(), GetNormalRotation(), GetCombatOffset(), GetCombatRotation()};
}

CameraComposition CameraOffsetContainer::GetComposition(Quat frameRotation) const {
  // Takes the local rotations whole, roll included, where the form above rebuilds them from
  // forward directions alone. The container's own rotation plays no part.
  return {frameRotation * GetNormalOffset(), frameRotation * DefaultOffset->LocalRotation(),
          frameRotation * GetCombatOffset(), frameRotation * ShootOffset->LocalRotation()};
}

CameraComposition CameraOffsetContainer::GetComposition(Quat resetFrameWorldRotation, float worldYawDegrees) const {
  Quat reset = resetFrameWorldRotation.Inverse(), yaw = Quat::AngleAxis(worldYawDegrees, Vec3::Up);
  Quat own = reset * Self()->Rotation();
  // The offsets are local to the container but the yaw belongs to the reset frame. So own carries
  // an offset into that frame, yaw turns it there, and the inverse brings it back. If the
  // container is aligned with the frame, own is the identity and the plain yaw remains; a yaw of 0
  // changes no offset.
  Quat turn = own.Inverse() * yaw * own;
  auto look = [&](Ref<Object> marker) { return Quat::Look(yaw * reset * marker->Forward()); };
  return {turn * DefaultOffset->LocalPosition(), look(DefaultOffset), turn * ShootOffset->LocalPosition(),
          look(ShootOffset)};
}

void CameraOffsetContainer::SetToPlayer() const { SetToPlayer(GetComposition()); }

void CameraOffsetContainer::SetToPlayer(const CameraComposition& composition) const {
  if (PlayerCameraController* camera = PlayerCameraController::OfLevel())
    camera->SetCameraComposition(composition, false);
}

void CameraOffsetContainer::SetThisOffset() { Target->SetOffset(this); }

void CameraOffsetContainer::Describe(Type<CameraOffsetContainer>& type) {
  using Me = CameraOffsetContainer;
  type.Field("Target", &Me::Target);
  type.Field("DefaultOffset", &Me::DefaultOffset);
  type.Field("ShootOffset", &Me::ShootOffset);
  // SetToPlayer is overloaded, so the cast has to pick the form without arguments.
  type.Operation("SetToPlayer", static_cast<void (Me::*)() const>(&Me::SetToPlayer));
  type.Operation("SetThisOffset", &Me::SetThisOffset);
}

// --- the trigger -----------------------------------------------------------------------------------------------------

// The children stay where they are, and their local places come to lie along the world's axes.
void CameraOffsetTrigger::OnCreate() {
  Object& container = *OffsetContainer->Self();
  // Read before the rotation is cleared. At a yaw of 90, clearing it swings the children back by
  // 90 and ApplyRotationOffset turns them forward again. A second trigger on the same container
  // reads 0 and changes nothing.
  float yaw = container.Angles().y;
  container.SetRotation(Quat::Identity);
  ApplyRotationOffset(OffsetContainer.Get(), yaw);
  Ref<TriggerEvent> trigger = Get<TriggerEvent>();
  trigger->EnterEvent.Add(this, &CameraOffsetTrigger::OnEnter);
}

void CameraOffsetTrigger::ApplyRotationOffset(CameraOffsetContainer* container, float angle) {
  for (Ref<Object> marker : {container->DefaultOffset, container->ShootOffset})
    TurnAbout(*marker, container->Self()->Position(), angle);
}

void CameraOffsetTrigger::Describe(Type<CameraOffsetTrigger>& type) {
  type.Field("OffsetContainer", &CameraOffsetTrigger::OffsetContainer);
  type.Operation("OnEnter", &CameraOffsetTrigger::OnEnter);
}

// --- the author's tool -----------------------------------------------------------------------------------------------

void CameraOffestRotator::RotateOffset() {
  // Turns them on from where they are, so calls add up: four at 90 degrees come full circle.
  for (Ref<Object> marker : {DefaultOffset, ShootOffset}) TurnAbout(*marker, RotateAround->Position(), RotateAngle);
}

void CameraOffestRotator::Describe(Type<CameraOffestRotator>& type) {
  type.Field("DefaultOffset", &CameraOffestRotator::DefaultOffset);
  type.Field("ShootOffset", &CameraOffestRotator::ShootOffset);
  type.Field("RotateAround", &CameraOffestRotator::RotateAround);
  type.Field("RotateAngle", &CameraOffestRotator::RotateAngle);
  type.Operation("RotateOffset", &CameraOffestRotator::RotateOffset);
}
