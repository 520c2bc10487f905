/*
 * Puts a chosen weapon into a holder and works its trigger, while a second component places a wall
 * in front of the muzzle to show the spread. WeaponTester makes the weapon and raises
 * WeaponSelectEvent with its object. OnWeaponSelect takes just such an object, so the two can be
 * joined in a scene without knowing each other.
 */
#include "devtools/practice/WeaponTester.h"

#include "engine/ui/widgets/Dropdown.h"
#include "items/catalogue/ItemsRepository.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/guns/Weapon_Shotgun.h"

// --- the vice --------------------------------------------------------------------------------------------------------
void WeaponTester::OnCreate() {
  // Filled before the handler is added, so filling can't call it; LoadWeaponList selects the first
  // weapon itself.
  LoadWeaponList();
  WeaponsDropDown->Changed.Add(this, &WeaponTester::OnSelectWeapon);
}

// Adds to _weapons and keys in step, so that a row of the dropdown is also the index of its
// weapon.
void WeaponTester::LoadWeaponList() {
  std::vector<std::string> keys;
  for (WeaponDataSO* weapon : ItemsRepository::GetAllFromType<WeaponDataSO>()) {
    _weapons.push_back(weapon);
    keys.push_back(weapon->Key);
  }
  WeaponsDropDown->SetOptions(keys);
  OnSelectWeapon(0);
}

void WeaponTester::OnSelectWeapon(int index) {
  // A wrong index or a weapon without a prefab leaves the present weapon in the holder.
  if (index < 0 || index >= int(_weapons.size()) || !_weapons[size_t(index)]->Prefab) return;
  // Destroyed at once, so that the old weapon is gone before the new one takes its place in the
  // holder.
  if (WeaponObject) Object::DestroyNow(WeaponObject.Get());
  WeaponObject = Object::Instantiate(_weapons[size_t(index)]->Prefab.Get(), WeaponHolder.Get());
  Target = WeaponObject->Get<Weapon>();
  // Raised last, when Target and WeaponObject already belong to the new weapon.
  WeaponSelectEvent.Raise(WeaponObject.Get());
}

void WeaponTester::ShootDown() {
  if (Target) Target->ActionStart();
}

void WeaponTester::ShootPress() {
  if (Target) Target->ActionPress();
}

void WeaponTester::ShootUp() {
  if (Target) Target->ActionEnd(false);
}

void WeaponTester::Reload() {
  // The cast gives null both for no weapon and for one that can't be reloaded, and then nothing is
  // filled.
  if (auto* magazine = dynamic_cast<IWeaponReloadable*>(Target.Get())) magazine->FillAmmo(100);
}

void WeaponTester::Describe(Type<WeaponTester>& type) {
  type.Field("WeaponsDropDown", &WeaponTester::WeaponsDropDown);
  type.Field("WeaponHolder", &WeaponTester::WeaponHolder);
  type.Field("Target", &WeaponTester::Target);
  type.Field("WeaponObject", &WeaponTester::WeaponObject);
  type.Field("WeaponSelectEvent", &WeaponTester::WeaponSelectEvent);
  type.Operation("ShootDown", &WeaponTester::ShootDown);
  type.Operation("ShootPress", &WeaponTester::ShootPress);
  type.Operation("ShootUp", &WeaponTester::ShootUp);
  type.Operation("Reload", &WeaponTester::Reload);
}

// --- the wall --------------------------------------------------------------------------------------------------------
void WeaponTesterParametersEditor::OnWeaponSelect(Object* weapon) {
  TargetWeapon = weapon ? weapon->Get<Weapon>() : nullptr;
}

// Tries the rifle first, then the shotgun base; any other weapon, or none, has a spread of 0.
float WeaponTesterParametersEditor::GetSpread() const {
  if (auto* rifle = dynamic_cast<const Weapon_Rifle*>(TargetWeapon.Get())) return rifle->Spread;
  if (auto* shotgun = dynamic_cast<const Weapon_ShotgunBase*>(TargetWeapon.Get())) return shotgun->Spread;
  return 0;
}

void WeaponTesterParametersEditor::OnLateFrame() {
  if (!SpreadTestWall) return;
  Weapon* gun = TargetWeapon.Get();
  const bool spreads = dynamic_cast<Weapon_Rifle*>(gun) || dynamic_cast<Weapon_ShotgunBase*>(gun);
  // Every rifle and shotgun has to offer IWeaponSockets, since the result of this cast is used
  // unchecked.
  const Object* muzzle = spreads ? dynamic_cast<IWeaponSockets*>(gun)->ShootPoint() : nullptr;
  // The pointer serves as the flag: the wall hides when there is no muzzle to measure from.
  SpreadTestWall->SetActive(muzzle);
  // With the muzzle at 0 facing along z and a SpreadDistance of 10, the wall stands at z = 10,
  // turned like the muzzle.
  if (muzzle) SpreadTestWall->SetPose(muzzle->Position() + muzzle->Forward() * SpreadDistance, muzzle->Rotation());
}

void WeaponTesterParametersEditor::Describe(Type<WeaponTesterParametersEditor>& type) {
  using Me = WeaponTesterParametersEditor;
  type.Field("TargetWeapon", &Me::TargetWeapon);
  type.Field("SpreadDistance", &Me::SpreadDistance);
  type.Field("Accuracy", &Me::Accuracy);
  type.Field("SpreadTestWall", &Me::SpreadTestWall);
  type.Operation("OnWeaponSelect", &Me::OnWeaponSelect);
}
