#pragma once

#include "characters/covers/Shelter.h"
#include "player/cameras/CameraOffsetContainer.h"

// Where the camera stands while the player is in one cover. It is applied when he enters it.
class ShelterCameraConfiguration : public Component {
 public:
  Ref<Shelter> Owner;                                                 // none: the nearest at or above it
  bool ApplyLocalRotation = false;                                    // its own yaw is added to the cover's
  Ref<CameraOffsetContainer> StayLeft, StayRight, SitLeft, SitRight;  // by the cover's pose,
  Ref<CameraOffsetContainer> Stay;                                    // and for all other poses

  CameraOffsetContainer* GetOffsetContainer(const Shelter* shelter) const;
  CameraComposition GetComposition(const Shelter* shelter) const;
  void ApplyToPlayer();  // nothing when the pose has no container

  static void Describe(Type<ShelterCameraConfiguration>& type);

 protected:
  void OnCreate() override;
};
