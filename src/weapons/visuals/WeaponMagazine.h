#pragma once

#include "Common.h"

namespace engine {
class Rigidbody;
}

// A weapon's magazine as it is seen during a reload: the empty one falls to the ground, the hand brings a new one. The
// holder calls OnPullOut, TakeNew and Detach in this order. Without a Magazine it does nothing.
class WeaponMagazine : public Component {
 public:
  Ref<Object> Magazine;          // the visible one; not the object that this stands on
  Ref<Object> GrabPoint;         // where the hand takes it; may be none
  int DroppedMaxCount = 5;       // empty ones that may lie about; the oldest makes way
  bool FirstLoadEnable = false;  // the weapon begins without one, and its first reload drops nothing

  Vec3 OriginalPosition;  // the magazine's place in the weapon, noted at the start
  Quat OriginalRotation;
  Ref<Object> MagazineOrigin;  // marks that place

  Object* GetGrabPoint() const { return GrabPoint ? GrabPoint.Get() : Magazine.Get(); }
  Object* OnPullOut();  // hides the magazine, drops an empty one, and gives the hidden one for the hand
  void TakeNew();       // shows it
  void Detach();        // puts it back into the weapon and shows it
  void DropMagazine();
  void ReturnPhysicsMagazine(engine::Rigidbody* copy);  // hidden, at the magazine's place

  static void Describe(Type<WeaponMagazine>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  engine::Rigidbody* CreatePhysicsMagazine();
  void DropPhysicsMagazine(engine::Rigidbody* copy);

  bool _isFrirstLoaded = false;
  std::vector<Ref<engine::Rigidbody>> _droppedList;  // the oldest first
};
