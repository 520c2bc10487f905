/*
 * Runs a soldier from the choice of his weapon to his death. BrainIE waits until he is in cover
 * and starts one CombatIE after another; each picks an enemy and fights with the shelter's mounted
 * gun, a grenade or his own gun. _inCycle ties the two together: CombatIE sets it, the brain waits
 * on it, and StopCombat clears it and undoes whatever the cycle had begun. Stopping, moving,
 * barring combat and dying all go through StopCombat, so anything new that a cycle changes must be
 * undone there too. Hits are weighed in OnDamage, which leads to Die once.
 */
#include "enemies/simplebot/SimpleBot.h"

#include "analytics/AnalyticsHub.h"
#include "characters/animation/AnimatorClipListSO.h"
#include "characters/damage/ArmorDataSO.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/rig/RagdollController.h"
#include "characters/targets/AttackTargets.h"
#include "core/events/GameEvents.h"
#include "enemies/burning/BotBodyFire.h"
#include "enemies/health/HeadHit.h"
#include "engine/animation/AimSolver.h"
#include "player/cameras/FollowTarget.h"
#include "weapons/guns/WeaponStand.h"

// --- life ---
void SimpleBot::OnCreate() {
  _firstWeapon = FindChildWeapon();  // before the inventory hangs it up, if it has a slot
  Controlled->Initialize();
  if (SetupFaction) SetFaction(SetupFaction->Faction);
  // UpdateLookAt writes to this, so it has to be found first.
  _lookAtTarget = Controlled->Body->IKController->LookAtPoint->Get<FollowTarget>();
  UpdateLookAt();
}

void SimpleBot::OnStart() {
  // The health he starts with counts as full, and the damage clamp and the burning are reckoned
  // from it.
  _maxHealth = _health;
  // The weapon found in OnCreate is kept if the inventory has taken it from among his direct
  // children since.
  if (Weapon* child = FindChildWeapon()) _firstWeapon = child;
  Controlled->EquipController->ForceSelectWeapon(_firstWeapon.Get());
  FindGrenade();
  if (PlayOnStart) Play();
  Controlled->Motion->MoveEvent.Add(this, &SimpleBot::OnMove);
}

void SimpleBot::OnEnable() {
  // Being switched off ends the routine but leaves _playing set, which tells that he is to go on.
  if (_playing && !_brainCor.Running()) _brainCor.Start(this, ResumeIE());
}

void SimpleBot::OnFrame() {
  // The mounted gun follows the same point as his gaze, so UpdateLookAt steers both.
  if (_weaponStand && _isAlive) _weaponStand->SetTarget(_lookAtTarget->Self()->Position());
}

Weapon* SimpleBot::FindChildWeapon() const {
  // Thrown weapons are passed over, or a grenade might be taken for his main gun.
  for (const Object* child : Self()->Children())
    if (auto* weapon = child->Get<Weapon>(); weapon && !child->Get<IWeaponThrow>()) return weapon;
  return nullptr;
}

void SimpleBot::FindGrenade() {
  Inventory* inventory = Controlled->Inventory.Get();
  if (!inventory || inventory->IsSlotContainsItem(0)) return;
  // The first weapon that is thrown by hand becomes his grenade, and the search ends there.
  for (Weapon* weapon : inventory->Self()->GetAllInChildren<Weapon>(true))
    if (auto* thrown = dynamic_cast<IWeaponThrow*>(weapon); thrown && thrown->ThrowType() == ThrowTypes::Throw) {
      _grenadeWeapon = weapon;
      inventory->SetToSlot(0, weapon, true);
      return weapon->Self()->SetActive(true);
    }
}

void SimpleBot::FindStand() {
  Shelter* shelter = Controlled->CombatController->Cover->CurrentCover();
  // A shelter without a stand, or no shelter, clears it, and CombatIE then falls back to a grenade
  // or his own gun.
  _weaponStand = shelter ? shelter->Self()->GetInChildren<WeaponStand>() : nullptr;
  if (!_weaponStand) return;
  Controlled->EquipController->ForceSelectWeapon(_weaponStand->TargetWeapon.Get());
  // Null for a gun that can't be reloaded; StandIE then fires for a time instead of until it is
  // empty.
  _weaponReloadable = dynamic_cast<IWeaponReloadable*>(_weaponStand->TargetWeapon.Get());
}

// --- commands ---
void SimpleBot::Play() {
  if (!_isAlive) return;
  _playing = true;
  Controlled->Body->IKController->EnableSolving();
  _brainCor.Start(this, BrainIE());
  // The point is used up by the first walk, so a later Play doesn't send him back there. If he is
  // already heading somewhere it is kept.
  if (TargetPoint && !Controlled->Motion->GetCurrentTarget())
    Controlled->GoTo(std::exchange(TargetPoint, nullptr).Get());
}

void SimpleBot::Stop() {
  _playing = false;
  // The brain goes first, so that it can't answer the end of the cycle with a new one.
  _brainCor.Stop();
  Controlled->Motion->ForceStop();
  Controlled->Input->Shooting = false;
  Controlled->Body->IKController->DisableSolving();
  Controlled->Input->SetLookOut(false);
  StopCombat();
  // A grenade that he was still to throw is called off, and put away if he has it in hand.
  if (std::exchange(_grenadeState, false) && _grenadeWeapon == Controlled->EquipController->SelectedWeapon())
    Controlled->EquipController->HideWeapon();
}

// Does nothing for a bot without a grenade. GrenadeIE clears it again, so each call is good for
// one throw.
void SimpleBot::ActivateGrenadeState() { _grenadeState = bool(_grenadeWeapon); }

void SimpleBot::DisableCombat() {
  // The brain keeps running and still notes the cover he enters, but starts no cycle.
  _canCombat = false;
  StopCombat();
}

void SimpleBot::ActivateAttackTarget() {
  if (SelfTarget) SelfTarget->ActiveTarget();
}

void SimpleBot::DisableAttackTarget() {
  if (SelfTarget) SelfTarget->DisableTarget();
}

void SimpleBot::ApplyDifficulty(float afterShootDelayMultiplier, float weaponSpreadMultiplier,
                                float weaponDamageMultiplier) {
  _afterShootDelayMultiplier = afterShootDelayMultiplier;
  SetWeaponMultipliers(weaponSpreadMultiplier, weaponDamageMultiplier);
}

void SimpleBot::OnMove() {
  // Leaving his place breaks off the fight; the brain begins another once he is in cover.
  StopCombat();
  if (Controlled->IsInCutScene()) Controlled->RestoreFromCutsceneWithWeapon();
}

// --- fighting ---
Routine SimpleBot::BrainIE() {
  if (_inCycle && !_combatCor.Running()) StopCombat();  // being switched off took the cycle with it
  for (RoutineSlot::Ticket running(_brainCor); running; co_await NextFrame()) {
    // The continue still goes through the NextFrame of the loop's head, so waiting for cover costs
    // one check a frame.
    if (!Controlled->CombatController->InCover()) continue;
    if (!_onShelterEntered) {
      co_await NextFrame();
      _onShelterEntered = true;
      FindStand();
    }
    // Asked again because a frame may have passed above, in which he could have been stopped or
    // have left the cover.
    if (!running || !_canCombat || !Controlled->CombatController->InCover()) continue;
    // If there is no enemy CombatIE returns with _inCycle still false, so the wait below is passed
    // at once and the search is repeated in the next frame.
    if (!_inCycle) _combatCor.Start(this, CombatIE());
    while (_inCycle) co_await NextFrame();
  }
}

Routine SimpleBot::ResumeIE() {
  co_await NextFrame();  // until all of him is awake
  co_await BrainIE();
}

Routine SimpleBot::CombatIE() {
  UpdateAttackTarget();
  if (!EnemyTarget) co_return;
  _inCycle = true;
  // A stand comes before a grenade and a grenade before his gun. A throw asked for while he is at
  // a stand stays pending.
  if (_weaponStand) co_await StandIE();
  else if (_grenadeState && _grenadeWeapon) co_await GrenadeIE();
  else co_await CoverIE();
  // Reached only by a cycle that ran to its end; for one that was broken off StopCombat has
  // cleared it.
  _inCycle = false;
}

void SimpleBot::StopCombat() {
  // Outside a cycle there is nothing to undo, so callers needn't check first.
  if (!std::exchange(_inCycle, false)) return;
  _combatCor.Stop();
  // Or he would begin the next one with a burst for which he has not taken aim. What he was to launch or throw stays.
  if (Controlled->WeaponController->Context.IsWeaponAction()) Controlled->WeaponController->CancelMainAction();
  // Has to come before Shooting is let go, since for a cocked grenade that is the throw.
  if (std::exchange(_grenadeIsCocked, false) && _grenadeWeapon) _grenadeWeapon->Get<IWeaponThrow>()->CancelThrow();
  Controlled->Input->Shooting = false;
  Controlled->Input->SetLookOut(false);
  if (_teaseState) EndTease();
}

Routine SimpleBot::CoverIE() {
  auto reloaded = [this] { return !Controlled->WeaponController->IsReloading(); };
  if (_grenadeWeapon) co_await DrawGunIE();
  // Zeroed only once it has passed: if he is interrupted while hiding he hides for the full time
  // again, and afterwards never more.
  if (FirstHideTime > 0) {
    co_await Seconds(FirstHideTime);
    FirstHideTime = 0;
  }
  if (!LookOut().IsLookOut()) {
    UpdateLookAt();
    _lookAtTarget->ForceApply();
  }
  co_await LeanOutIE();
  float duration = Vary(ShootDuration);
  // Decided after he has leaned out and aimed, by what the enemy is doing at that moment.
  if (BurstIfTargetHide && IsTargetHidden()) co_await BurstsIE(duration);
  else co_await FireIE(duration);
  while (Controlled->WeaponController->Context.IsActionRunning())
    co_await NextFrame();  // a rocket leaves a moment later
  // Waits out a reload that is already under way before he decides on one of his own.
  co_await Until(reloaded);

  if (WantsToReload()) {
    Controlled->Reload();
    co_await Until(reloaded);
  }
  co_await AfterShooting();
  co_await TeaseIE();

  const Shelter* shelter = Controlled->CombatController->Cover->CurrentCover();
  // At an Empty shelter there is nothing to lean back behind, so he stays out and the next
  // LeanOutIE has no lean to wait for.
  if (shelter && shelter->Type != Shelter::ShelterType::Empty) Controlled->Input->SetLookOut(false);
  co_await Seconds(Vary(ShelterDuration, 0.3f));
}

// It is refused while he changes weapons or throws, and he does it hidden; in the open he never leans back.
Routine SimpleBot::DrawGunIE() {
  Ref<HumanoidEquipController> equip = Controlled->EquipController;
  const bool open = Controlled->CombatController->Cover->StandingType() == Shelter::ShelterType::Empty;
  // The order is repeated each frame until the gun is really in his hand. Without a first weapon
  // he only waits for a running swap to end.
  while (equip->SwapAction() || (_firstWeapon && _firstWeapon != equip->SelectedWeapon())) {
    if (open || LookOut().LookOutValue() < 0.1f) equip->SelectWeapon(_firstWeapon.Get());
    co_await NextFrame();
  }
}

Routine SimpleBot::StandIE() {
  // He never leans back at a stand, so from the second cycle on this is just the time for aiming.
  co_await LeanOutIE();
  if (ShootAllBullets && _weaponReloadable) {  // a gun without a magazine is never empty
    Controlled->Input->Shooting = true;
    while (_weaponReloadable && _weaponReloadable->Bullets() > 0) co_await NextFrame();
    Controlled->Input->Shooting = false;
  } else {
    co_await FireIE(Vary(ShootDuration));
    if (WantsToReloadStand()) Controlled->Reload();
  }
  co_await AfterShooting();
  co_await Seconds(Vary(ShelterDuration, 0.3f));
}

Routine SimpleBot::GrenadeIE() {
  Ref<HumanoidEquipController> equip = Controlled->EquipController;
  auto drawn = [equip] { return !equip->SwapAction(); };
  _grenadeWeapon->Self()->SetActive(true);
  // A swap that is still going on would make him refuse the order below.
  co_await Until(drawn);
  equip->SelectWeapon(_grenadeWeapon.Get());
  co_await Until(drawn);
  // The grenade may be gone or the swap may have come to nothing; then only the clean-up below is
  // left to do.
  if (_grenadeWeapon && _grenadeWeapon == equip->SelectedWeapon()) {
    // Holding Shooting cocks the grenade. The flag tells StopCombat to cancel the throw and Die to
    // get rid of the grenade.
    Controlled->Input->Shooting = _grenadeIsCocked = true;
    co_await Seconds(StayWithGrenadeTime);
    // Letting go throws it, and the loop below waits until it has left his hand.
    Controlled->Input->Shooting = false;
    AnalyticsHub::EnemyThrowedGrenade();
    while (_grenadeWeapon && _grenadeWeapon->Get<IWeaponThrow>()->ThrowingAction()) co_await NextFrame();
  }
  // Cleared even if nothing was thrown, so he returns to his gun and doesn't try again unasked.
  _grenadeState = _grenadeIsCocked = false;
  Controlled->Input->SetLookOut(false);
}

Routine SimpleBot::LeanOutIE() {
  Controlled->Input->SetLookOut(true);
  while (!LookOut().IsLookOut()) co_await NextFrame();
  const float seconds = Vary(BeforeShootDelay);
  // Raised before the wait and with its length, so that listeners can time a warning to the first
  // shot.
  TakeAimEvent.Raise(seconds);
  co_await Seconds(seconds);
}

Routine SimpleBot::FireIE(float seconds) {
  Controlled->Input->Shooting = true;
  co_await Seconds(seconds);
  Controlled->Input->Shooting = false;
}

Routine SimpleBot::BurstsIE(float seconds) {
  while (seconds > 0) {
    float burst = Random::Range(BurstDelayRange.x, BurstDelayRange.y);
    co_await FireIE(burst);
    float pause = Random::Range(AfterBurstShootDelayRange.x, AfterBurstShootDelayRange.y);
    co_await Seconds(pause);
    // With 3 seconds, bursts of 0.5 and pauses of 0.4, what is left goes 2.1, 1.2, 0.3 and below
    // 0, so he fires four bursts; the last is never cut short. The frame's own time is taken off
    // too, so the loop ends even if both ranges are zero.
    seconds -= Clock::GameStep() + burst + pause;
  }
}

Seconds SimpleBot::AfterShooting() const { return Seconds(Vary(AfterShootDelay, 0.25f) * _afterShootDelayMultiplier); }

// He lowers his weapon, and for the time of the taunt it is his head that is aimed at the enemy.
Routine SimpleBot::TeaseIE() {
  // A TeaseFactor of 0.3 lets him taunt after about three cycles in ten, until TeaseCount is used
  // up.
  if (!TeaseList || TeaseList->Clips.empty() || _teaseCounter >= TeaseCount || Random::Value() > TeaseFactor) co_return;
  // Counted at the start, so a taunt that is broken off is spent as well.
  ++_teaseCounter;
  const AnimatorClipData& clip = TeaseList->Clips[size_t(Random::Range(0, int(TeaseList->Clips.size())))];
  Ref<HumanoidIK> ik = Controlled->Body->IKController;
  auto aimIsOff = [ik] { return ik->Aim->Weight <= 0.001f; };

  // Set before anything is changed, so that StopCombat can undo the taunt from whatever point it
  // has reached.
  _teaseState = true;
  Controlled->CombatController->DisableAimControl();
  Controlled->EquipController->InterruptWeaponState();
  Controlled->EquipController->DisableWeaponLayer();
  Controlled->CombatController->SetWeaponIKAllowed(false);
  ik->DisableLookAt();
  // The aim has to fade out before its reference changes from gun to head, or his body would jerk
  // to the new pose. The same wait follows the clip, before EndTease changes it back.
  co_await Until(aimIsOff);

  ik->SetAimReference(Controlled->Body->Head.Get());
  ik->TargetAimValue = 1;
  ik->EnableLookAt();
  Controlled->Body->GetAnimator->CrossFade(clip.Name, 0.4f, Controlled->Body->AnimatorLayersConfig->UpperBodyIndex);
  TeaseEvent.Raise();
  co_await Seconds(clip.Lenght());

  ik->DisableLookAt();
  co_await Until(aimIsOff);
  EndTease();
}

void SimpleBot::EndTease() {
  const HumanoidBody& body = *Controlled->Body;
  _teaseState = false;
  // Repeated here because a taunt that is broken off may still have its look-at switched on.
  body.IKController->DisableLookAt();
  body.IKController->ResetAimReference();
  Controlled->CombatController->EnableAimControl();
  body.GetAnimator->CrossFade("Idle", 0.25f, body.AnimatorLayersConfig->UpperBodyIndex);
  Controlled->CombatController->SetWeaponIKAllowed(true);
  Controlled->EquipController->RestoreWeapon();
}

// --- targets ---
LookOutController& SimpleBot::LookOut() const { return *Controlled->CombatController->LookOut; }

bool SimpleBot::IsValidTarget(const AttackTarget* target) const {
  return target && target->IsActive() && _faction.IsEnemy(target->Tag);
}

bool SimpleBot::IsTargetHidden() const {
  // The target is expected to be a child of its humanoid. Whatever has no humanoid there counts as
  // hidden, and he fires at it in bursts if BurstIfTargetHide is set.
  const Object* owner = EnemyTarget ? EnemyTarget->Self()->Parent() : nullptr;
  const Humanoid* enemy = owner ? owner->Get<Humanoid>() : nullptr;
  return !enemy || !enemy->CombatController || !enemy->CombatController->LookOut->IsLookOut();
}

void SimpleBot::UpdateAttackTarget() {
  // He stays with the enemy he has while that one is valid, even if another has come nearer.
  if (!IsValidTarget(EnemyTarget.Get()))
    AttackTargets::TryGetNearest(Self()->Position(), EnemyTarget, SelfTarget.Get(),
                                 [this](AttackTarget* each) { return IsValidTarget(each); });
  UpdateLookAt();
}

void SimpleBot::UpdateLookAt() {
  if (IsValidTarget(EnemyTarget.Get())) _lookAtTarget->Target = EnemyTarget->AimTransform();
  else _lookAtTarget->Target = LookOut().IsLookOut() ? nullptr : IdleLookAtTarget;
}

// --- being hit ---
void SimpleBot::ForceKill() {
  DamageData damage;
  damage.Type = DamageTypes::None;
  // With 40 health this is 41, which takes him to -1, under the limit of 1 at which OnDamage lets
  // him die.
  damage.Value = _health + 1;
  damage.HitObject = Self();
  OnDamage(damage);
}

DamageResult SimpleBot::OnDamage(DamageData damage) {
  if (!_isAlive || !_canReceiveDamage) return DamageResult::Rejected;
  // Changes this method's own copy, so the listeners and Die get the damage as it was really
  // dealt.
  Weigh(damage);
  float before = std::exchange(_health, _health - damage.Value);
  if (MinimumHealth > 0 && _health <= MinimumHealth) {
    _health = MinimumHealth;
    // With a minimum of 20, a hit of 25 at 30 health leaves him at 20 and raises this. Further
    // hits put him back to 20 without raising it again.
    if (before != MinimumHealth) MinimumHealthReachedEvent.Raise();
  }
  Controlled->Animation->HinRandom();
  DamageEvent.Raise(damage);
  // Any remainder below 1 is death: at 0.5 he doesn't live on.
  if (_health < 1 && _isAlive) Die(damage);  // a listener may have killed him already
  IHealthChangedEvent.Raise(_health);
  return DamageResult::Applied;
}

void SimpleBot::Weigh(DamageData& damage) {
  damage.Value = DamageClamp.Clamp(damage, _maxHealth);
  // The armour reads from a copy, because it changes the value of the original while it works.
  if (Armor) Armor->Absorb(DamageData(damage), damage.Value);

  damage.IsHeadshot = HeadshotEnable && IsHeadHit(damage);
  // Comes after the clamp and the armour, so a headshot can go beyond the clamp's limit.
  if (damage.IsHeadshot) damage.Value *= HeadshotMultiplier;

  if (damage.Type != DamageTypes::Fire || damage.Phase != DamageData::DamagePhase::Contact) return;
  if (Ignition) {
    Ignition->OnContact(damage);
    // The touch of fire deals what burning does to someone of his full health, in place of the
    // value it came with.
    damage.Value = Ignition->GetTickDamage(_maxHealth, damage.Value);
  }
  // From here on it is an ordinary hit, so nobody further down takes it for a new contact with
  // fire.
  damage.Phase = DamageData::DamagePhase::Direct;
}

void SimpleBot::Die(const DamageData& damage) {
  _health = 0;
  // Set before any event is raised: a listener that hits him again is rejected, and Play no longer
  // starts him.
  _isAlive = false;
  if (damage.IsHeadshot) {
    if (damage.ByPlayer()) HeadshotEvent.Raise();
    GameEvents::RaiseActorHeadshotted(damage);
  }
  _playing = false;
  _brainCor.Stop();
  // Has to be read before StopCombat, which clears _grenadeIsCocked.
  bool holdsGrenade = _grenadeIsCocked && _grenadeWeapon == Controlled->EquipController->SelectedWeapon();
  StopCombat();
  // A grenade that he was about to throw vanishes with him, while any other weapon is let go.
  if (holdsGrenade) Object::Destroy(_grenadeWeapon->Self());
  else LetGoOfWeapon(*Controlled);
  Controlled->Motion->ForceStop();
  Controlled->Input->Shooting = false;
  Controlled->Body->IKController->DisableSolving();
  DisableAttackTarget();
  // Solving is off by now, so the IK no longer pulls at the body when the ragdoll takes over.
  if (RagDoll) RagDoll->Kill(damage);
  // His own listeners hear of it before the game-wide ones.
  DeadEvent.Raise(damage);
  GameEvents::RaiseActorDead(damage);
  Controlled->Motion->Disable();
  ConditionEvent.Raise(this);
}

void SimpleBot::Describe(Type<SimpleBot>& type) {
  type.Base<BotBase>();
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.FrameOrder(engine::Order::Input);
  type.Field("TargetPoint", &SimpleBot::TargetPoint);
  type.Field("PlayOnStart", &SimpleBot::PlayOnStart);
  type.Field("FirstHideTime", &SimpleBot::FirstHideTime);
  type.Field("BeforeShootDelay", &SimpleBot::BeforeShootDelay);
  type.Field("ShootDuration", &SimpleBot::ShootDuration);
  type.Field("AfterShootDelay", &SimpleBot::AfterShootDelay);
  type.Field("ShelterDuration", &SimpleBot::ShelterDuration);
  type.Field("ShootAllBullets", &SimpleBot::ShootAllBullets);
  type.Field("StayWithGrenadeTime", &SimpleBot::StayWithGrenadeTime);
  type.Field("TeaseFactor", &SimpleBot::TeaseFactor);
  type.Field("TeaseCount", &SimpleBot::TeaseCount);
  type.Field("TeaseList", &SimpleBot::TeaseList);
  type.Field("TeaseEvent", &SimpleBot::TeaseEvent);
  type.Field("BurstIfTargetHide", &SimpleBot::BurstIfTargetHide);
  type.Field("BurstDelayRange", &SimpleBot::BurstDelayRange);
  type.Field("AfterBurstShootDelayRange", &SimpleBot::AfterBurstShootDelayRange);
  type.Field("EnemyTarget", &SimpleBot::EnemyTarget);
  type.Field("IdleLookAtTarget", &SimpleBot::IdleLookAtTarget);
  type.Field("HeadshotEnable", &SimpleBot::HeadshotEnable);
  type.Field("HeadshotMultiplier", &SimpleBot::HeadshotMultiplier);
  type.Field("Ignition", &SimpleBot::Ignition);
  type.Field("Health", &SimpleBot::_health);
  type.Field("IHealthChangedEvent", &SimpleBot::IHealthChangedEvent);
  type.Field("MinimumHealth", &SimpleBot::MinimumHealth);
  type.Field("MinimumHealthReachedEvent", &SimpleBot::MinimumHealthReachedEvent);
  type.Field("DamageClamp", &SimpleBot::DamageClamp);
  type.Field("Armor", &SimpleBot::Armor);
  type.Field("RagDoll", &SimpleBot::RagDoll);
  type.Field("DamageEvent", &SimpleBot::DamageEvent);
  type.Field("DeadEvent", &SimpleBot::DeadEvent);
  type.Field("HeadshotEvent", &SimpleBot::HeadshotEvent);
  type.Operation("Play", &SimpleBot::Play);
  type.Operation("Stop", &SimpleBot::Stop);
  type.Operation("ForceKill", &SimpleBot::ForceKill);
  type.Operation("EnableCombat", &SimpleBot::EnableCombat);
  type.Operation("DisableCombat", &SimpleBot::DisableCombat);
  type.Operation("EnableReceiveDamage", &SimpleBot::EnableReceiveDamage);
  type.Operation("DisableReceiveDamage", &SimpleBot::DisableReceiveDamage);
  type.Operation("ActivateAttackTarget", &SimpleBot::ActivateAttackTarget);
  type.Operation("DisableAttackTarget", &SimpleBot::DisableAttackTarget);
  type.Operation("SetInitialHealth", &SimpleBot::SetInitialHealth);
  type.Operation("ActivateGrenadeState", &SimpleBot::ActivateGrenadeState);
}
