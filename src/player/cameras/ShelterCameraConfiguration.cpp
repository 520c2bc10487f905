/*
 * Chooses a camera offset by the cover's pose and hands it to the player's camera when he enters.
 * The cover's event leads to ApplyToPlayer, which finds the container, builds its composition from
 * this object's rotation and a yaw, and passes that on.
 */
#include "player/cameras/ShelterCameraConfiguration.h"

#include "characters/humanoid/Humanoid.h"

void ShelterCameraConfiguration::OnCreate() {
  if (!Owner) Owner = Self()->GetInParents<Shelter>(true);
  // Listening begins only here, so an owner that is set later brings no event.
  if (!Owner) return;
  Owner->EnterEvent.Add(this, [this](Object* actor) {
    // Others use covers too; only the soldier with this ID moves the camera.
    if (const Humanoid* soldier = actor ? actor->Get<Humanoid>() : nullptr; soldier && soldier->ID == "Player")
      ApplyToPlayer();
  });
}

CameraOffsetContainer* ShelterCameraConfiguration::GetOffsetContainer(const Shelter* shelter) const {
  bool left = shelter->Direction == Shelter::DirectionType::Left;
  // Up takes the common container whatever the type. Any other direction that is not Left counts
  // as right.
  if (shelter->Direction != Shelter::DirectionType::Up) {
    if (shelter->Type == Shelter::ShelterType::Stay) return (left ? StayLeft : StayRight).Get();
    if (shelter->Type == Shelter::ShelterType::Sit) return (left ? SitLeft : SitRight).Get();
  }
  return Stay.Get();
}

CameraComposition ShelterCameraConfiguration::GetComposition(const Shelter* shelter) const {
  CameraOffsetContainer* container = GetOffsetContainer(shelter);
  // A cover at 90 degrees with a local yaw of 15 here gives 105 when the flag is set, else 90.
  float yaw = shelter->Self()->Angles().y + (ApplyLocalRotation ? Self()->LocalAngles().y : 0);
  return container ? container->GetComposition(Self()->Rotation(), yaw) : CameraComposition();
}

void ShelterCameraConfiguration::ApplyToPlayer() {
  if (CameraOffsetContainer* container = Owner ? GetOffsetContainer(Owner.Get()) : nullptr)
    container->SetToPlayer(GetComposition(Owner.Get()));
}

void ShelterCameraConfiguration::Describe(Type<ShelterCameraConfiguration>& type) {
  type.Field("Owner", &ShelterCameraConfiguration::Owner);
  type.Field("ApplyLocalRotation", &ShelterCameraConfiguration::ApplyLocalRotation);
  type.Field("StayLeft", &ShelterCameraConfiguration::StayLeft);
  type.Field("StayRight", &ShelterCameraConfiguration::StayRight);
  type.Field("SitLeft", &ShelterCameraConfiguration::SitLeft);
  type.Field("SitRight", &ShelterCameraConfiguration::SitRight);
  type.Field("Stay", &ShelterCameraConfiguration::Stay);
  type.Operation("ApplyToPlayer", &ShelterCameraConfiguration::ApplyToPlayer);
}
