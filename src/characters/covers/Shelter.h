#pragma once

#include "characters/covers/WayPoint.h"

class ShelterCameraConfiguration;
class WeaponStand;

// The cover that a soldier takes at a WayPoint: he stands at its object's place and faces its forward direction. Its
// events carry his object.
class Shelter : public Component {
 public:
  enum class ShelterType {
    Stay = 0,
    Sit = 1,
    Empty = 2,
    Idle = 3
  };                                                         // standing, crouched, nothing to hide behind, at ease
  enum class DirectionType { Left = 0, Right = 1, Up = 2 };  // where he looks out

  Ref<WayPoint> OwnerPoint;  // set by that point
  ShelterType Type = ShelterType::Empty;
  DirectionType Direction = DirectionType::Left;
  bool AttachActorTransform = false;  // he moves with it, as on a vehicle
  bool DisableMotion = false;         // once in it, he can't be sent on
  Ref<WeaponStand> Stand;             // the mounted weapon served from here; may be none
  bool BlockDamage = true;
  Ref<ShelterCameraConfiguration> CameraConfig;  // may be none
  SceneEvent<Object*> EnterEvent, ExitEvent;
  bool ConsumeShootAction = false;       // his trigger only raises ShootActionEvent: he neither leans out nor fires
  SceneEvent<Object*> ShootActionEvent;  // every frame in which he would shoot

  bool CanBlockDamage() const { return BlockDamage && Type != ShelterType::Empty; }
  void Init(WayPoint* owner) { OwnerPoint = owner; }

  // For the soldier's controllers.
  void OnEnter(Object* actor) { EnterEvent.Raise(actor); }
  void OnExit(Object* actor) { ExitEvent.Raise(actor); }
  void OnShootAction(Object* actor) { ShootActionEvent.Raise(actor); }

  static void Describe(engine::Type<Shelter>& type);
};
constexpr auto EnumNames(Shelter::ShelterType) {
  return std::to_array<EnumName>({{"Stay", 0}, {"Sit", 1}, {"Empty", 2}, {"Idle", 3}});
}
constexpr auto EnumNames(Shelter::DirectionType) {
  return std::to_array<EnumName>({{"Left", 0}, {"Right", 1}, {"Up", 2}});
}

// Marks an object that only shows a level's author how a soldier would stand. It is gone in play.
class ShelterGhost : public Component {
 protected:
  void OnCreate() override { Object::Destroy(Self()); }
};
