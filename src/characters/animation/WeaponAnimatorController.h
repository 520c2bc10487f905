#pragma once

#include "items/carried/Inventory.h"
#include "weapons/base/WeaponContext.h"

class HumanoidBody;
class HumanoidWeaponEventsSO;

// The one place that talks to the weapon layer of a humanoid's animator: drawing, putting away, reloading, recoil.
class WeaponAnimatorController : public Component {
 public:
  // How long changing weapons of one kind takes, in seconds.
  struct LayerData {
    std::string Name;
    Weapon::EquipTypes EquipType = Weapon::EquipTypes::Empty;
    float ToGripTime = 0, ToEquipTime = 0;      // until the hand has it, and from then until he is ready
    float ToUngripTime = 0, ToHolsterTime = 0;  // until the hand lets go, and from then until it is free

    static void Describe(Type<LayerData>& type);
  };

  void Init(HumanoidBody* config);
  HumanoidWeaponEventsSO* WeaponEvents() const;
  LayerData GetLayerConfigByWeapon(const Weapon* weapon) const;  // all 0 for a kind without a row

  void SetIsEquipped(bool equipped);
  void SetEquipType(Weapon::EquipTypes type);
  void SetThrowType(ThrowTypes type);

  void ToNone() { Fade("None"); }
  void Holster(const Weapon* weapon, bool force);  // force: without the motion
  void Equip(const Weapon* weapon, Inventory::CarryTypes carryType);
  void EquipForce(Weapon::EquipTypes type);           // the holding pose at once
  void HolsterOutside() { Fade("holster_outside"); }  // of a weapon that has no slot
  void EquipOutside() { Fade("equip_outside"); }
  void Reload(int animationHash);
  void PlayShoot(const WeaponContext& context);  // a throw, or the weapon's recoil
  void ResetShoot();                             // takes back a throw that hasn't begun

  static void Describe(Type<WeaponAnimatorController>& type);

 private:
  void Fade(std::string_view state);
  int WeaponLayer() const;

  Ref<HumanoidBody> _config;
};
