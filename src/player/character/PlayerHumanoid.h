#pragma once

#include "characters/combat/WeaponDrop.h"
#include "characters/targets/FactionData.h"
#include "core/damage/DamageData.h"

class AttackTarget;
class Humanoid;
class PlayerCameraController;
class PlayerEquipmentLoader;
class PlayerHealth;
class PlayerOutfitController;
class PlayerSkinLoader;
class PlayerTargetSelector;
class WayPoint;

// Makes a Humanoid the player. When it is created it sets up the soldier, his camera, health, outfit, loadout and skin,
// in that order; from then on it tells his health whether he is in cover, and lets him fall when that runs out. Levels
// give him their commands here.
class PlayerHumanoid : public Component, public WeaponDrop {
 public:
  SceneEvent<DamageData> DeadEvent;  // with the killing hit; he is limp already
  SceneEvent<> RevivedEvent;
  int CharacterIndex = 0;  // unused
  Ref<Humanoid> Controlled;
  Ref<PlayerHealth> HealthController;
  Ref<PlayerCameraController> PlayerCamera;  // may be none
  Ref<PlayerOutfitController> OutfitController;
  Ref<PlayerEquipmentLoader> EquipmentLoader;
  Ref<PlayerSkinLoader> SkinLoader;
  Ref<FactionDataSO> SetupFactionData;  // may be none
  bool TakeWeaponOnStart = true;
  int TakeWeaponFromSlot = 0;  // an empty slot: the first that holds anything; below 0: he starts with empty hands

  PlayerHumanoid() { DropWeaponOnDeadForceMin = 3, DropWeaponOnDeadForce = 5, DropWeaponOnDeadTorque = 20; }

  bool IsInitialized() const { return _isInitialized; }
  const FactionData& Faction() const { return _faction; }
  void SetFaction(const FactionData& faction);  // and his own target's tag
  PlayerTargetSelector* TargetSelector() const;

  void TakeStarterWeapon();  // at once
  void GoToWork();           // on his feet again, with full health

  // The soldier decides whether and when he goes. Only in WalkToWithCombat does he fight on the way.
  void RunTo(WayPoint* wayPoint);
  void WalkTo(WayPoint* wayPoint);
  void WalkToWithCombat(WayPoint* wayPoint);
  void CrouchTo(WayPoint* wayPoint);

  bool TrySelectTarget(AttackTarget* target);  // and keeps it; false when it is missing or not active
  void SelectTarget(AttackTarget* target) { TrySelectTarget(target); }
  void ClearTarget(AttackTarget* target);  // if it is the selected one

  static void Describe(Type<PlayerHumanoid>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void OnShoot();
  void OnDead(DamageData damage);
  void FixCarriedItems();

  bool _isInitialized = false;
  FactionData _faction;
  Ref<PlayerTargetSelector> _targetSelector;  // authored as TargetSelector
};
