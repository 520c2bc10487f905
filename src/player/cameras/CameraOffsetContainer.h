#pragma once

#include "player/cameras/CameraComposition.h"

class CameraTarget;

// Marks a CameraComposition in a scene with two children.
class CameraOffsetContainer : public Component {
 public:
  Ref<CameraTarget> Target;                // for SetThisOffset
  Ref<Object> DefaultOffset, ShootOffset;  // the camera at rest, and while the player shoots

  // The children's local places, and the level looks along their forward directions in the world.
  Vec3 GetNormalOffset() const { return DefaultOffset->LocalPosition(); }
  Vec3 GetCombatOffset() const { return ShootOffset->LocalPosition(); }
  Quat GetNormalRotation() const { return Quat::Look(DefaultOffset->Forward()); }
  Quat GetCombatRotation() const { return Quat::Look(ShootOffset->Forward()); }

  CameraComposition GetComposition() const;                    // those four
  CameraComposition GetComposition(Quat frameRotation) const;  // the children's local poses, turned so
  // As it would be if the frame that it was authored in looked along that yaw.
  CameraComposition GetComposition(Quat resetFrameWorldRotation, float worldYawDegrees) const;

  // Blended in; nothing outside a level.
  void SetToPlayer() const;
  void SetToPlayer(const CameraComposition& composition) const;
  void SetThisOffset();  // Target glides to it

  static void Describe(Type<CameraOffsetContainer>& type);
};

// Hands a container's composition to the player's camera when the TriggerEvent beside it is entered. The container
// may be turned as the author likes.
class CameraOffsetTrigger : public Component {
 public:
  Ref<CameraOffsetContainer> OffsetContainer;

  // Turns both children about the container, by degrees of yaw.
  static void ApplyRotationOffset(CameraOffsetContainer* container, float angle);
  void OnEnter() { OffsetContainer->SetToPlayer(); }

  static void Describe(Type<CameraOffsetTrigger>& type);

 protected:
  void OnCreate() override;
};

// For authors: turns two markers about a third.
class CameraOffestRotator : public Component {
 public:
  Ref<Object> DefaultOffset, ShootOffset, RotateAround;
  float RotateAngle = 0;  // degrees of yaw

  void RotateOffset();

  static void Describe(Type<CameraOffestRotator>& type);
};
