#pragma once

#include "Common.h"

class CameraOffsetContainer;

// Lets the virtual camera on its object ride along with something, at the offset of a container, and glide from one
// container to another.
class CameraTarget : public Component {
 public:
  Ref<Object> Target;
  Ref<CameraOffsetContainer> CurrentOffset;  // none: it stays where it is
  Curve TransitCurve = Curve::EaseInOut();   // from the part of the glide's time to the part of its way

  // The offsets as far as they are blended: the one that it stands at, and that of the containers' ShootOffset.
  Vec3 normalPos, shootPos;
  Quat normalRot, shootRot;

  void SetTarget();                               // shows it, as the Base camera and at once
  void SetOffset(CameraOffsetContainer* offset);  // glides there in 0.44 s
  virtual void ForceApplyOffset();                // is there at once

  static void Describe(Type<CameraTarget>& type);

 protected:
  void OnStart() override;
  void OnDisable() override { _transit = 1; }  // a glide ends with its routine
  void OnLateFrame() override;

 private:
  Routine TransitIE();
  void Place(float part);

  Ref<CameraOffsetContainer> _previousOffset;
  float _transit = 1;
};

// Places for a CameraTarget by name, for events to choose from.
class CameraOffsets : public Component {
 public:
  struct OffsetContainer {
    std::string Name;
    Vec3 Position, Rotation;  // metres and degrees
    Vec3 ShootPosition;

    static void Describe(Type<OffsetContainer>& type);
  };
  Ref<CameraTarget> Target;
  float ChangeDuration = 0;  // seconds
  std::vector<OffsetContainer> Offsets;

  // Moves the markers of the target's current container there; nothing for a name that isn't listed.
  void SetOffset(std::string_view offsetName);

  static void Describe(Type<CameraOffsets>& type);

 private:
  Routine ChangeIE(OffsetContainer offset);
};
