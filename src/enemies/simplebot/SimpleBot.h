#pragma once

#include "characters/damage/IAlive.h"
#include "characters/damage/IDamageable.h"
#include "core/control/RoutineSlot.h"
#include "enemies/common/BotBase.h"
#include "enemies/health/DamageClampConfig.h"

class AnimatorClipListSO;
class ArmorDataSO;
class AttackTarget;
class BotBodyFire;
class FollowTarget;
class IWeaponReloadable;
class LookOutController;
class RagdollController;
class WayPoint;
class Weapon;
class WeaponStand;

// The simpler kind of enemy soldier. Whenever he is in a cover he goes through one cycle after another: leans out,
// fires at the nearest enemy, perhaps reloads, perhaps taunts, hides. Levels send him from cover to cover. This is his
// health too, and a condition that is met when he dies.
//
// It stands on his root, and the first child that is a Weapon is his gun. content/templates/bot.json is a whole one.
class SimpleBot : public BotBase, public IDamageable, public IAlive {
 public:
  Ref<WayPoint> TargetPoint;  // where Play sends him, once
  bool PlayOnStart = true;

  // --- a cycle; seconds, and all but the first a little more or less by chance ---
  float FirstHideTime = 0;  // before he leans out for the first time
  float BeforeShootDelay = 0, ShootDuration = 0, AfterShootDelay = 0;
  float ShelterDuration = 0;      // hidden
  bool ShootAllBullets = false;   // at a mounted weapon he fires until it is empty
  float StayWithGrenadeTime = 2;  // he shows himself with it before he throws
  bool BurstIfTargetHide = true;  // short bursts at a target that isn't leaning out
  Vec2 BurstDelayRange{0.02f, 0.03f}, AfterBurstShootDelayRange{0.15f, 0.25f};  // the trigger held, and let go
  float TeaseFactor = 0.2f;                                                     // chance of a taunt in a cycle
  int TeaseCount = 1;                                                           // most in his life
  Ref<AnimatorClipListSO> TeaseList;
  SceneEvent<> TeaseEvent;

  // --- his enemy ---
  Ref<AttackTarget> EnemyTarget;  // kept for as long as it can be attacked
  Ref<Object> IdleLookAtTarget;   // while he has none

  // --- being hit ---
  bool HeadshotEnable = true;
  float HeadshotMultiplier = 2.25f;
  float MinimumHealth = -1;  // above 0: his health never falls below it
  DamageClampConfig DamageClamp;
  Ref<ArmorDataSO> Armor;  // each of these three may be none
  Ref<BotBodyFire> Ignition;
  Ref<RagdollController> RagDoll;
  SceneEvent<DamageData> DamageEvent, DeadEvent;  // with the hit as it counted
  SceneEvent<> HeadshotEvent;                     // the player killed him so
  SceneEvent<> MinimumHealthReachedEvent;

  SimpleBot() { DropWeaponOnDeadProbability = 60; }

  void Play();
  void Stop();  // he stands idle until the next Play
  bool BrainIsRun() const { return _playing; }
  void EnableCombat() { _canCombat = true; }
  void DisableCombat();  // he stays hidden
  void EnableReceiveDamage() { _canReceiveDamage = true; }
  void DisableReceiveDamage() { _canReceiveDamage = false; }
  void ActivateAttackTarget();
  void DisableAttackTarget();
  void ActivateGrenadeState();  // his next cycle is a throw, if he carries a grenade
  void ForceKill();             // by a hit like any other
  void SetInitialHealth(float value) { _health = _maxHealth = value; }
  void ApplyDifficulty(float afterShootDelayMultiplier, float weaponSpreadMultiplier,
                       float weaponDamageMultiplier) override;

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;
  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _maxHealth; }
  bool IsComplete() const override { return !_isAlive; }

  static void Describe(Type<SimpleBot>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  Weapon* FindChildWeapon() const;
  void FindGrenade();
  void FindStand();
  void OnMove();

  Routine BrainIE();
  Routine ResumeIE();
  Routine CombatIE();
  Routine CoverIE();
  Routine DrawGunIE();
  Routine StandIE();
  Routine GrenadeIE();
  Routine LeanOutIE();
  Routine FireIE(float seconds);
  Routine BurstsIE(float seconds);
  Routine TeaseIE();
  Seconds AfterShooting() const;
  void StopCombat();
  void EndTease();

  bool IsValidTarget(const AttackTarget* target) const;
  bool IsTargetHidden() const;
  void UpdateAttackTarget();
  void UpdateLookAt();
  LookOutController& LookOut() const;

  void Weigh(DamageData& damage);  // works out what a hit is worth to him
  void Die(const DamageData& damage);

  float _health = 100, _maxHealth = 100;  // the first is authored, as "Health"
  bool _isAlive = true, _canReceiveDamage = true, _canCombat = true;
  bool _playing = false, _inCycle = false;  // these outlast his being switched off; the routines don't
  bool _onShelterEntered = false, _teaseState = false;
  bool _grenadeState = false, _grenadeIsCocked = false;  // he is to throw; its pin is out
  int _teaseCounter = 0;
  float _afterShootDelayMultiplier = 1;
  RoutineSlot _brainCor, _combatCor;
  Ref<FollowTarget> _lookAtTarget;
  Ref<Weapon> _firstWeapon, _grenadeWeapon;
  Ref<WeaponStand> _weaponStand;             // of his first cover
  Ref<IWeaponReloadable> _weaponReloadable;  // its weapon
};
