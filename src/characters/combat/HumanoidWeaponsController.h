#pragma once

#include <unordered_map>

#include "characters/combat/HumanoidWeaponEventsSO.h"
#include "core/events/AnimatorSignals.h"
#include "weapons/base/WeaponContext.h"
#include "weapons/guns/Weapon_Rifle.h"

class Humanoid;
class HumanoidIK;
class WeaponAnimatorController;

// Owns the weapon in a humanoid's hands: puts it there, works its trigger, and reloads it on the animation's signals
// from the reserve that is registered for it. Which weapon that is, the equip controller decides; whether the trigger
// is held, the combat controller.
class HumanoidWeaponsController : public Component {
 public:
  enum class ThrowPointSides { LeftSit = 0, RightSit = 1, LeftStay = 2, RightStay = 3 };

  WeaponContext Context;                                 // the held weapon
  bool WantsLeftIK = false, WantsRightIK = false;        // that hand is to be on its grip now
  ThrowPointSides ThrowSide = ThrowPointSides::LeftSit;  // where a throw starts
  Event<Weapon*, AmmoEntry*> AmmoEntryChanged;           // null when it was removed
  Event<> ReloadDumpEvent, ReloadPutEvent, ShutterReloadEvent;
  SceneEvent<> StartReloadEvent, EndReloadEvent, CancelReloadEvent;
  SceneEvent<> ShootEvent, ActionCanceledEvent;
  SceneEvent<> ThrowedEvent;            // the weapon is ready again after a throw
  SceneEvent<> AfterWeaponUpdateEvent;  // every frame with a weapon, after its shots

  void Init(Humanoid* owner, Object* leftHand, Object* rightHand, WeaponAnimatorController* weaponLayers,
            HumanoidWeaponEventsSO* weaponEvents);
  void ApplyWeapon(Weapon* weapon);  // for the equip controller; null empties his hands
  Weapon::EquipTypes HeldEquipType() const {
    return Context.Weapon ? Context.Weapon->EquipType : Weapon::EquipTypes::Empty;
  }
  AimPoseOffsetData GetWeaponAimOffset() const {
    return Context.Weapon ? Context.Weapon->GetAimPoseOffset() : AimPoseOffsetData();
  }
  void SwitchFireMode(Weapon_Rifle::FireModeTypes fireMode);
  void SetThrowSide(ThrowPointSides throwSide) { ThrowSide = throwSide; }

  // --- the trigger ---
  bool MainActionInput() const { return _mainActionInput; }
  void SetMainActionInput(bool value) { _mainActionInput = value; }
  void UpdateActions(bool aimed);  // once a frame, after the IK: works the trigger; unaimed, shots follow the barrel
  void CancelMainAction() { _cancelMainAction = true; }  // counts when the trigger next changes
  void OnMainActionCanceled() { ActionCanceledEvent.Raise(); }

  // --- reloading ---
  bool IsReloading() const { return _isReloading; }
  bool CanReload() const { return !_isReloading && Context.CanReload() && !Context.IsActionRunning(); }
  void Reload();
  void CancelReload();  // no ammunition moves
  void FillAmmo();      // from the reserve into the magazine

  // --- reserves. A weapon without one never runs out; the held one keeps the entry that it was applied with ---
  void RegisterAmmoEntry(Weapon* weapon, std::shared_ptr<AmmoEntry> ammoEntry);
  void RemoveAmmoEntry(Weapon* weapon) { RegisterAmmoEntry(weapon, nullptr); }
  std::shared_ptr<AmmoEntry> GetAmmoEntry(const Weapon* weapon) const;

  // --- his hands ---
  void DisableWantsIK() { WantsLeftIK = WantsRightIK = false; }
  void RestoreWantsIK();         // to what the weapon allows
  void StartWeaponTransition();  // they stay off the grips until it ends
  void EndWeaponTransition();

  static void Describe(Type<HumanoidWeaponsController>& type);

 protected:
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void WeaponAttach();
  void WeaponDeattach();
  void ChooseHands();
  void SetFingerPoses(const Object* leftGrip, const Object* rightGrip);
  void UpdateThrowOrigin();
  void OnShoot();
  void OnWeaponThrowCompleted() { ThrowedEvent.Raise(); }

  void OnAnimatorSignal(const Vask::AnimatorSignals::AnimatorSignal& signal);
  void OnReloadStart();
  void OnReloadDump();
  void OnReloadTake();
  void OnReloadPut();
  void OnShutterReload();
  void OnReloadEnd();
  void PrepareHandsForReload();
  void PutReloadAside();
  void SetExitReloadLock(bool locked);
  WeaponMagazine* Magazine() const;
  HumanoidIK& IK() const;

  Ref<Humanoid> _owner;
  Ref<WeaponAnimatorController> _weaponAnimator;
  Ref<HumanoidWeaponEventsSO> _weaponEvents;
  Ref<Object> _weaponPointLeft, _weaponPointRight;
  Ref<Object> _heavyWeaponPoint;  // authored: where the right hand goes with a heavy weapon
  std::unordered_map<uint32_t, std::shared_ptr<AmmoEntry>> _ammoEntries;  // by the weapon's id
  int _shootListener = 0;
  bool _weaponTransitionActive = false, _isReloading = false;
  bool _canUseLeftHand = false, _canUseRightHand = false;
  bool _mainActionInput = false, _lastMainActionInput = false, _cancelMainAction = false;
};
