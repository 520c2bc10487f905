#pragma once

#include "core/control/RoutineSlot.h"
#include "enemies/states/HumanoidBotStateModule.h"

class AttackTarget;
class IWeaponReloadable;
class Weapon;
class WeaponStand;

// He fights from his cover, one cycle after another: looks out, fires, perhaps reloads, then taunts or hides. Where the
// cover has a mounted weapon he serves that, and on request he throws a grenade. It never ends by itself.
class HumanoidBotCombatModule : public HumanoidBotStateModule {
 public:
  // --- a cycle; seconds ---
  float FirstHideTime = 0;                                             // in each new cover, before he first looks out
  float BeforeShootDelay = 0, ShootDuration = 0, AfterShootDelay = 0;  // these and the next vary a little by chance
  float ShelterDuration = 0;                                           // hidden
  float BeforeReloadDelay = 0;
  float StayWithGrenadeTime = 2;
  float TeaseFactor = 0.2f;       // chance that he taunts in place of hiding
  bool TeaseAfterReload = false;  // he always does then
  bool ShootAllBullets = false;   // at a mounted weapon he fires until it is empty

  bool AutoFindEnemy = false;                        // off: he fires at whatever he was told to aim at
  float NearestTargetSwitchMinDistanceDelta = 0.5f;  // metres that another of the same priority must be nearer

  void ActivateGrenadeState();  // he throws at once, or as soon as he fights again; if he has one
  void RestartCombatCycle();
  void ApplyDifficulty(float afterShootDelayMultiplier) { _afterShootDelayMultiplier = afterShootDelayMultiplier; }

  // --- targets ---
  bool CanContinueCombatCycle();  // looks for a new one if need be; without one he stops firing and hides
  void FindAttackTarget();
  bool HasValidCurrentTarget() const;
  bool IsValidCurrentTarget(const AttackTarget* target) const;  // one that he was given may be of any side
  bool IsValidEnemyTarget(const AttackTarget* target) const;
  bool ShouldSwitchTarget(const AttackTarget* current, const AttackTarget* target) const;

  void Init(HumanoidBot* bot, StateMachine* sm) override;
  void OnStateEnter() override;
  void OnStateUpdate(StateMachine&) override;
  void OnStateExit(bool wasInterrupted) override;

  static void Describe(Type<HumanoidBotCombatModule>& type);

 private:
  void OnCoverEnter();
  void OnCoverExit();
  void TryAttachWeaponStand();
  void TryDeattachWeaponStand();

  Routine OnStateRun();
  Routine WeaponShootingIE();
  Routine StandShootingIE();
  Routine GrenadeThrowingIE();
  Routine TakeAimIE();
  Routine SwapToIE(Ref<Weapon> weapon);
  Routine EndOfActionIE();
  Seconds AfterShooting() const;
  void CancelGrenade();
  void Hide();

  bool _needThrowGrenade = false, _grenadeIsCocked = false;
  float _firstHideTime = 0;  // still to be waited
  float _afterShootDelayMultiplier = 1;
  Ref<WeaponStand> _weaponStand;             // of his cover
  Ref<IWeaponReloadable> _weaponReloadable;  // its weapon
  RoutineSlot _cor;
};
