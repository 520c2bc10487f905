#include "player/cameras/CameraOffsetContainer.h"

#include "missions/level/LevelManager.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"

CameraComposition CameraOffsetContainer::GetComposition(Quat resetFrameWorldRotation, float worldYawDegrees) const {
  Quat reset = resetFrameWorldRotation.Inverse(), yaw = Quat::AngleAxis(worldYawDegrees, Vec3::Up);
  Quat own = reset * Self()->Rotation();
  Quat turn = own.Inverse() * yaw * own;
  auto look = [&](Ref<Object> marker) { return Quat::Look(yaw * reset * marker->Forward()); };
  return {turn * DefaultOffset->LocalPosition(), look(DefaultOffset), turn * ShootOffset->LocalPosition(),
          look(ShootOffset)};
}

void CameraOffsetContainer::SetToPlayer(const CameraComposition& composition) const {
  if (!LevelManager::Current) return;
  if (auto camera = LevelManager::Current->GetPlayer<PlayerHumanoid>()->PlayerCamera)
    camera->SetCameraComposition(composition, false);
}

void CameraOffsetContainer::Describe(Type<CameraOffsetContainer>& type) {
  type.Field("DefaultOffset", &CameraOffsetContainer::DefaultOffset);
  type.Field("ShootOffset", &CameraOffsetContainer::ShootOffset);
}
