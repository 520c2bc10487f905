#pragma once

#include "items/carried/Item.h"
#include "weapons/base/AimPoseOffsetData.h"

class WeaponDataSO;

// What all weapons have in common, from the rifle to the grenade; each kind derives from it and says what its trigger
// does. Whoever holds one calls ActionStart in the frame in which the trigger goes down, ActionPress in every later one
// while it stays down, and ActionEnd when it is let go.
class Weapon : public InventorySystem::Item {
 public:
  static constexpr float GaussianSigmaToRadiusFactor = 0.33f;

  enum class EquipTypes { Empty = 0, Sidearm = 1, Primary = 2, Throwing = 3 };

  std::string OwnerID;                               // who holds it; goes into the SourceTag of every hit
  Ref<WeaponDataSO> WeaponData;                      // as an item
  float SpreadMultiplier = 1, DamageMultiplier = 1;  // by the level's difficulty

  EquipTypes EquipType =
      EquipTypes::Primary;     // how it is carried; a Throwing one keeps its trigger while it is reloaded
  bool WeaponOnStand = false;  // mounted: needs no aiming pose
  bool LeftHanded = false;
  bool ShootOnlyAtDamageable = true;  // the player's trigger works only while something that takes damage is in sight
  bool UseMuzzleAimAngleLimit = true;
  float MaxMuzzleAimAngle = 20;  // degrees between the barrel and the aim; beyond, shots follow the barrel
  std::string RecoilTypeName = "Recoil Rifle";  // the holder's animation states
  std::string ReloadAnimation = "Reload";
  float RecoilPower = 1;        // weight of the recoil, and of the camera's kick
  AimPoseOffsetData AimOffset;  // of the holder's aiming pose
  SceneEvent<> ShootEvent, GripEvent, UnGripEvent;

  // --- the trigger ---
  void ActionStart();
  void ActionPress() { OnActionPress(); }
  void ActionEnd(bool canceled);  // canceled: it was taken from the hands, or the throw was called off
  bool ActionActive() const { return _actionActive; }  // from the start of ActionStart to the end of ActionEnd
  virtual bool IsActionPrepared() const { return true; }

  void Grip();  // taken into the hands
  void UnGrip();

  void BindWeaponData(WeaponDataSO* data);
  bool HasWeaponData() const { return bool(WeaponData); }
  bool IgnoreConsumption() const { return _ignoreConsumption; }  // shots don't use up the magazine
  void SetIgnoreConsumption(bool ignore) { _ignoreConsumption = ignore; }
  int GetRecoilTypeHash() const;  // of the animation states' names
  int GetReloadAnimationHash() const;
  const AimPoseOffsetData& GetAimPoseOffset() const { return AimOffset; }

  // --- aim ---
  void SetAimTarget(Vec3 position);  // the point in the world that shots head for
  void ClearAimTarget() { _hasAimTarget = false; }
  bool HasAimTarget() const { return _hasAimTarget; }
  Vec3 AimTarget() const { return _aimTarget; }
  Vec3 GetShotDirection(const Object* shootPoint) const;  // towards the aim, or along the barrel
  // How far shots stray, in metres a metre ahead: the factor for two RandomGaussian, one upwards, one to the right.
  float GetSpreadRadius(float spreadCmPer10Meter) const;
  static float RandomGaussian();
  static LayerMask DefaultShotMask();

  static void Describe(Type<Weapon>& type);

 protected:
  virtual void OnWeaponDataBound(WeaponDataSO*) {}
  virtual void OnActionStart() = 0;
  virtual void OnActionPress() = 0;
  virtual void OnActionEnd(bool canceled) = 0;
  virtual void OnGrip() = 0;
  virtual void OnUnGrip() = 0;

 private:
  bool _actionActive = false, _hasAimTarget = false, _ignoreConsumption = false;
  Vec3 _aimTarget;
  mutable int _recoilTypeHash = -1, _reloadAnimationHash = -1;  // once they were asked for
};
constexpr auto EnumNames(Weapon::EquipTypes) {
  return std::to_array<EnumName>({{"Empty", 0}, {"Sidearm", 1}, {"Primary", 2}, {"Throwing", 3}});
}
