#pragma once

#include "core/control/RoutineSlot.h"

class Humanoid;
class HumanoidWeaponsController;
class Inventory;
class Weapon;
class WeaponAnimatorController;

// Decides which of a humanoid's weapons is in his hands, and moves them between the hands and their slots: with the
// motions of putting away and drawing, or at once. A slot of -1 is none.
class HumanoidEquipController : public Component {
 public:
  Ref<Humanoid> Owner;
  bool CanSwapWeapon = true;        // false forbids every animated change
  bool BlockSwitchInMotion = true;  // none while he walks or runs
  Event<> WeaponSelectionChanged;   // ScopeWeaponAllowed changed
  SceneEvent<> StartSwapEvent, EndSwapEvent;
  SceneEvent<int> ChangedEvent;  // after every change, with the selected slot
  SceneEvent<int> ShowEvent;     // a weapon is in his hands, with its slot
  SceneEvent<> HideEvent;        // they are empty
  Ref<AudioClip> ShowSound, HideSound;
  Ref<AudioSource> EquipAudio;

  void Init(Humanoid* owner, Inventory* inventory);
  Weapon* SelectedWeapon() const;
  int SelectedSlot() const { return _selectedSlot; }
  int LastSelectedSlot() const { return _lastSelectedSlot; }  // before this one
  bool SwapAction() const { return _swapAction; }             // an animated change runs

  // --- animated. True when a change began; none does while one runs ---
  bool SelectWeapon(int slotIndex) { return SelectWeapon(WeaponInSlot(slotIndex)); }
  bool SelectWeapon(Weapon* nextWeapon) { return CanSelectWeapon(nextWeapon) && TrySwapWeapon(nextWeapon); }
  bool TrySwapWeapon(Weapon* nextWeapon);  // without asking for ammunition or kind; null puts his weapon away
  bool HideWeapon() { return TrySwapWeapon(nullptr); }
  bool SelectLastWeapon() { return SelectWeapon(_lastSelectedSlot); }
  bool SelectLastNonThrowingWeapon();

  bool CanSwitch() const;
  bool CanSelectWeapon(const Weapon* weapon) const {
    return CanSelectWeaponByAmmo(weapon) && CanSelectWeaponByType(weapon);
  }
  bool CanSelectWeaponByAmmo(const Weapon* weapon) const;
  bool CanSelectWeaponByType(const Weapon* weapon) const;  // one with a scope only where that is allowed
  bool ScopeWeaponAllowed() const { return _scopeWeaponAllowed; }
  void SetScopeWeaponAllowed(bool allowed);
  int FindSlotWithWeapon() const;  // the first that holds anything
  int ResolveWeaponSlot(const Weapon* weapon) const;

  // --- at once. Each ends a running change; without a weapon, those that take one do nothing ---
  void ForceSelectWeapon(int slotIndex) { ForceEquip(WeaponInSlot(slotIndex), slotIndex); }
  void ForceSelectWeapon(Weapon* weapon) { ForceEquip(weapon, ResolveWeaponSlot(weapon)); }
  void ForceEquip(Weapon* weapon, int slotIndex);
  void ForceHideWeapon(bool drop);
  void RestoreWeapon() { ForceEquip(SelectedWeapon(), _selectedSlot); }  // after a scene or a taunt
  void ForceEndSwap();          // with the weapon that he holds, or else the one that he was to draw
  void InterruptWeaponState();  // cancels a reload and ends a change
  void DisableWeaponLayer();    // leaves his arms to the body's animation

  // Metres and radians a second. The slot of a weapon that fell from his hands goes on naming it.
  void DropSelected(Vec3 force, Vec3 torque);
  void DropFromSlot(int slot, Vec3 force, Vec3 torque);

  static void Describe(Type<HumanoidEquipController>& type);

 protected:
  void OnEnable() override;

 private:
  Routine SwapWeaponIE(Ref<Weapon> nextWeapon);
  Routine HideWeaponIE();
  Routine ShowWeaponIE(Ref<Weapon> weapon, int slotIndex);
  Routine FinishLostSwapIE();
  void EndSwap();
  void SetLayerFor(const Weapon* weapon);
  void EmptyHands();
  void PutAway(Weapon* weapon, bool drop);
  void OnWeaponGrip(Weapon* weapon);
  void Play(Ref<AudioClip> sound);
  Weapon* WeaponInSlot(int slotIndex) const;

  int _lastSelectedSlot = -1, _selectedSlot = -1;
  bool _swapAction = false, _scopeWeaponAllowed = false;
  Ref<Inventory> _inventory;
  RoutineSlot _weaponSwapRoutine;
  Ref<Weapon> _nextWeaponSwapBuffer;
  Ref<HumanoidWeaponsController> _weaponController;
  Ref<WeaponAnimatorController> _weaponAnimator;
};
