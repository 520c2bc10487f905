/*
 * Runs the fight as one routine that repeats cycles: search, throw a grenade, fire a mounted
 * weapon, or fire his own gun from cover. OnStateRun picks the cycle, and each cycle writes to the
 * humanoid's input and waits for his controllers to follow. CanContinueCombatCycle stands between
 * the steps and ends a cycle once no enemy is left. Cover events attach and detach the mounted
 * weapon, which decides the kind of cycle that comes next. Calls out of here may reach listeners
 * that change the state, so IsCurrent is asked again after some of them.
 */
#include "enemies/states/HumanoidBotCombatModule.h"

#include "analytics/AnalyticsHub.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTargets.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "player/cameras/FollowTarget.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/guns/WeaponStand.h"

using AimTargetSources = HumanoidCombatController::AimTargetSources;
using ShelterType = Shelter::ShelterType;

constexpr float SearchInterval = 0.5f;  // seconds

// --- the state ---
void HumanoidBotCombatModule::Init(HumanoidBot* bot, StateMachine* sm) {
  HumanoidBotStateModule::Init(bot, sm);
  HumanoidCoverController& cover = *He().CombatController->Cover;
  // These stay subscribed in other states too, so both handlers ask IsCurrent first.
  cover.EnterCoverEvent.Add(this, &HumanoidBotCombatModule::OnCoverEnter);
  cover.ExitCoverEvent.Add(this, &HumanoidBotCombatModule::OnCoverExit);
}

void HumanoidBotCombatModule::OnStateEnter() {
  _grenadeIsCocked = false;
  He().Input->Shooting = false;
  // A cover entered during another state was ignored by the handler, so it is taken up now. This
  // comes before the routine starts, so that the first cycle already knows the stand and the
  // hiding time.
  if (He().CombatController->Cover->InCover()) OnCoverEnter();
  if (IsCurrent()) _cor.Start(this, OnStateRun());
}

void HumanoidBotCombatModule::OnStateUpdate(StateMachine&) {
  if (!_cor.Running()) RestartCombatCycle();  // he was switched off meanwhile
  if (_weaponStand) _weaponStand->SetTarget(He().Body->IKController->LookAtPoint->Position());
}

void HumanoidBotCombatModule::OnStateExit(bool) {
  // The grenade is cancelled before the trigger is let go, since letting go is the step that
  // throws it in GrenadeThrowingIE. RestartCombatCycle keeps the same order.
  CancelGrenade();
  TryDeattachWeaponStand();
  He().Input->Shooting = false;
  Hide();
  _cor.Stop();
}

void HumanoidBotCombatModule::ActivateGrenadeState() {
  const Weapon_BotGrenade* grenade = Bot ? Bot->Loadout->GrenadeWeapon.Get() : nullptr;
  // A second order while one is pending changes nothing. Outside this state the wish is just
  // stored, and the routine finds it when the state is next entered.
  if (_needThrowGrenade || !grenade || !grenade->CanThrow) return;
  _needThrowGrenade = true;
  RestartCombatCycle();
}

// Drops whatever he is doing and begins again at the choice of a cycle. The wish to throw is kept,
// so a throw that is broken off here is tried again.
void HumanoidBotCombatModule::RestartCombatCycle() {
  if (!IsCurrent()) return;
  _cor.Stop();
  CancelGrenade();
  He().Input->Shooting = false;
  He().EquipController->InterruptWeaponState();
  if (IsCurrent()) _cor.Start(this, OnStateRun());
}

// --- covers ---
void HumanoidBotCombatModule::OnCoverExit() {
  if (IsCurrent()) TryDeattachWeaponStand();
}

void HumanoidBotCombatModule::OnCoverEnter() {
  if (!IsCurrent()) return;
  Ref<Shelter> shelter = He().CombatController->Cover->CurrentCover();
  if (!shelter) return;
  TryAttachWeaponStand();
  // Set anew at each cover and cleared after the wait, so he hides this long once per cover.
  _firstHideTime = FirstHideTime;
  // In the open there is nothing to hide behind, and in a Sit cover without a hiding time he shows
  // himself at once. Otherwise WeaponShootingIE leans him out after the wait.
  if (shelter->Type == ShelterType::Empty || (shelter->Type == ShelterType::Sit && FirstHideTime <= 0))
    He().Input->SetLookOut(true);
}

void HumanoidBotCombatModule::TryAttachWeaponStand() {
  const Shelter* shelter = He().CombatController->Cover->CurrentCover();
  if (!shelter) return;
  _weaponStand = shelter->Stand;
  if (!_weaponStand) return;
  // Null if the mounted weapon isn't reloadable; StandShootingIE then fires by time even with
  // ShootAllBullets.
  _weaponReloadable = dynamic_cast<IWeaponReloadable*>(_weaponStand->TargetWeapon.Get());
  He().EquipController->ForceSelectWeapon(_weaponStand->TargetWeapon.Get());
}

void HumanoidBotCombatModule::TryDeattachWeaponStand() {
  // Cleared before the weapons change, so anything that change sets off already finds him without
  // a stand, and a second call does nothing.
  Ref<WeaponStand> stand = std::exchange(_weaponStand, nullptr);
  _weaponReloadable = nullptr;
  HumanoidEquipController& equip = *He().EquipController;
  // If he holds something else, such as a grenade, his hands are left alone.
  if (!stand || stand->TargetWeapon != equip.SelectedWeapon()) return;
  equip.ForceHideWeapon(false);
  equip.SelectLastWeapon();
}

void HumanoidBotCombatModule::Hide() {
  const Shelter* shelter = He().CombatController->Cover->CurrentCover();
  if (shelter && shelter->Type != ShelterType::Empty) He().Input->SetLookOut(false);
}

// --- cycles ---
Routine HumanoidBotCombatModule::OnStateRun() {
  for (RoutineSlot::Ticket running(_cor); running;) {
    if (AutoFindEnemy) FindAttackTarget();
    // Setting a target can reach a listener that stops or replaces this run, so the ticket is
    // asked before a new cycle begins.
    if (!running) break;
    // The order is the precedence: without an enemy even a wanted grenade waits, and a grenade
    // goes before the stand. With AutoFindEnemy off, no target is needed at all.
    if (AutoFindEnemy && !HasValidCurrentTarget()) co_await Seconds(SearchInterval);
    else if (_needThrowGrenade) co_await GrenadeThrowingIE();
    else if (_weaponStand) co_await StandShootingIE();
    else co_await WeaponShootingIE();
  }
}

Routine HumanoidBotCombatModule::WeaponShootingIE() {
  Ref<HumanoidInput> input = He().Input;
  Ref<LookOutController> lookOut = He().CombatController->LookOut.Get();
  bool tease = Random::Value() < TeaseFactor;
  // A broken-off throw can leave the grenade in his hand. He goes back into cover first and
  // changes to the gun there.
  if (Bot->Loadout->GrenadeWeapon && Bot->Loadout->FirstWeapon != He().EquipController->SelectedWeapon()) {
    // In the open he never leans back.
    const Shelter* shelter = He().CombatController->Cover->CurrentCover();
    if (!shelter || shelter->Type != ShelterType::Empty) {
      input->SetLookOut(false);
      while (lookOut->LookOutValue() >= 0.1f) co_await NextFrame();
    }
    co_await SwapToIE(Bot->Loadout->FirstWeapon);
  }
  if (_firstHideTime > 0) {
    input->SetLookOut(false);
    co_await Seconds(_firstHideTime);
    _firstHideTime = 0;
  }
  if (Bot->AimPointer && Bot->CanRebaseAimPointer()) Bot->AimPointer->ForceApply();

  if (!CanContinueCombatCycle()) co_return;
  input->SetLookOut(true);
  while (!lookOut->IsLookOut()) co_await NextFrame();
  co_await TakeAimIE();

  if (!CanContinueCombatCycle()) co_return;
  // Null for a weapon without a magazine, which then fires for the whole time.
  Ref<IWeaponReloadable> magazine = He().WeaponController->Context.Reloadable;
  input->Shooting = true;
  // Counted frame by frame instead of in one wait, so that a lost enemy or an empty magazine ends
  // it early: of 2 seconds drawn, a magazine empty after 1.2 leaves 0.8 unused.
  for (float left = BotBase::Vary(ShootDuration); left > 0;) {
    if (!CanContinueCombatCycle()) co_return;
    if (magazine && magazine->Bullets() <= 0) break;
    left -= Clock::GameStep();
    co_await NextFrame();
  }
  input->Shooting = false;
  while (He().WeaponController->IsReloading()) co_await NextFrame();

  if (!CanContinueCombatCycle()) co_return;
  // Kept for the taunt below, because the reload itself may change the answer.
  const bool reloads = Bot->WantsToReload();
  if (reloads) {
    co_await Seconds(BeforeReloadDelay);
    if (!CanContinueCombatCycle()) co_return;
    He().Reload();
    co_await EndOfActionIE();
  }
  // With a TeaseFactor of 0.2 and TeaseAfterReload on, a reload makes the taunt certain and
  // otherwise the first draw decides. With it off, a new draw gives 0.2 either way.
  tease = TeaseAfterReload ? tease || reloads : Random::Value() < TeaseFactor;
  co_await AfterShooting();

  // A taunt takes the place of hiding, so he stays leaned out for it and the next cycle follows
  // without a shelter pause.
  if (!tease) {
    Hide();
    co_await Seconds(BotBase::Vary(ShelterDuration, 0.3f));
  } else if (CanContinueCombatCycle()) {
    He().Tease();
    co_await EndOfActionIE();
  }
}

Routine HumanoidBotCombatModule::StandShootingIE() {
  co_await TakeAimIE();
  if (!CanContinueCombatCycle()) co_return;
  He().Input->Shooting = true;
  if (ShootAllBullets && _weaponReloadable) {
    // The weapon is tested each frame because leaving the cover clears it while this routine
    // waits.
    for (; _weaponReloadable && _weaponReloadable->Bullets() > 0; co_await NextFrame())
      if (!CanContinueCombatCycle()) co_return;
    He().Input->Shooting = false;
  } else {
    co_await Seconds(BotBase::Vary(ShootDuration));
    if (!CanContinueCombatCycle()) co_return;
    He().Input->Shooting = false;
    if (Bot->WantsToReloadStand()) He().Reload();
  }
  co_await AfterShooting();
  co_await Seconds(BotBase::Vary(ShelterDuration, 0.3f));
}

Routine HumanoidBotCombatModule::GrenadeThrowingIE() {
  Ref<Weapon_BotGrenade> grenade = Bot->Loadout->GrenadeWeapon;
  Ref<HumanoidCombatController> combat = He().CombatController;
  // A taunt would end by putting the gun back into his hands.
  while (combat->IsActionPlaying() && !combat->IsReloadAction()) co_await NextFrame();
  if (grenade) grenade->Self()->SetActive(true);
  co_await SwapToIE(grenade.Get());

  // The swap may not have brought the grenade into his hand. Then nothing is thrown, but the wish
  // is still dropped below and he takes a gun again.
  if (grenade && He().EquipController->SelectedWeapon() == grenade.Get()) {
    He().Input->Shooting = true;
    // Tells CancelGrenade that there is a throw to call off if the routine is stopped during the
    // wait.
    _grenadeIsCocked = true;
    co_await Seconds(StayWithGrenadeTime);
    He().Input->Shooting = false;
    while (grenade && grenade->ThrowingAction()) co_await NextFrame();
    if (grenade && grenade->HasThrown) AnalyticsHub::EnemyThrowedGrenade();
  }
  _needThrowGrenade = _grenadeIsCocked = false;
  He().Input->SetLookOut(false);
  // Chosen after the throw, since he may have left the stand meanwhile.
  Ref<Weapon> gun = _weaponStand ? _weaponStand->TargetWeapon : Bot->Loadout->FirstWeapon;
  co_await SwapToIE(gun);
}

void HumanoidBotCombatModule::CancelGrenade() {
  // The flag is cleared as it is read, so repeated calls cancel one throw once.
  if (std::exchange(_grenadeIsCocked, false) && Bot->Loadout->GrenadeWeapon) Bot->Loadout->GrenadeWeapon->CancelThrow();
}

Routine HumanoidBotCombatModule::TakeAimIE() {
  // One draw serves both the event and the wait, so listeners get the very time he will aim.
  const float seconds = BotBase::Vary(BeforeShootDelay);
  Bot->TakeAimEvent.Raise(seconds);
  co_await Seconds(seconds);
}

Routine HumanoidBotCombatModule::SwapToIE(Ref<Weapon> weapon) {
  He().EquipController->SelectWeapon(weapon.Get());
  // Waits a frame before asking, so a swap that doesn't show at once isn't taken for finished.
  do co_await NextFrame();
  while (He().EquipController->SwapAction());
}

// It always waits: an order that a listener of the action gave ends this routine there.
Routine HumanoidBotCombatModule::EndOfActionIE() {
  do co_await NextFrame();
  while (He().CombatController->IsActionPlaying());
}

Seconds HumanoidBotCombatModule::AfterShooting() const {
  return Seconds(BotBase::Vary(AfterShootDelay, 0.25f) * _afterShootDelayMultiplier);
}

// --- targets ---
bool HumanoidBotCombatModule::CanContinueCombatCycle() {
  // A lost enemy can be replaced here without ending the cycle. When this gives false, callers
  // just return: either the trigger is released and he is hidden below, or the state has changed
  // and OnStateExit has done it.
  if (!AutoFindEnemy || HasValidCurrentTarget()) return true;
  FindAttackTarget();
  if (!IsCurrent()) return false;  // a listener has given him another order
  if (HasValidCurrentTarget()) return true;
  He().Input->Shooting = false;
  Hide();
  return false;
}

bool HumanoidBotCombatModule::HasValidCurrentTarget() const {
  return IsValidCurrentTarget(He().CombatController->AimTarget());
}

bool HumanoidBotCombatModule::IsValidCurrentTarget(const AttackTarget* target) const {
  // A target given by hand needs only to be active; its faction isn't asked.
  if (He().CombatController->AimTargetSource() == AimTargetSources::Manual) return target && target->IsActive();
  return IsValidEnemyTarget(target);
}

bool HumanoidBotCombatModule::IsValidEnemyTarget(const AttackTarget* target) const {
  return target && target->IsActive() && Bot->Faction().IsEnemy(target->Tag);
}

void HumanoidBotCombatModule::FindAttackTarget() {
  HumanoidCombatController& combat = *He().CombatController;
  const bool hasOne = HasValidCurrentTarget();
  // A target given by hand is kept while it is active. After that the search may replace it, and
  // the source becomes Auto.
  if (hasOne && combat.AimTargetSource() == AimTargetSources::Manual) return;
  Ref<AttackTarget> found;
  AttackTargets::TryGetPriorityTarget(Self()->Position(), found, He().SelfAttackTarget.Get(),
                                      [this](AttackTarget* each) { return IsValidEnemyTarget(each); });
  if (found && hasOne && !ShouldSwitchTarget(combat.AimTarget(), found.Get())) return;
  // Nothing found means null here, which clears the target.
  combat.SetAimTarget(found.Get(), AimTargetSources::Auto);
}

// Needs a current target, which the caller makes sure of by asking hasOne first. Priority decides
// before distance, so a more important enemy wins however far away he is.
bool HumanoidBotCombatModule::ShouldSwitchTarget(const AttackTarget* current, const AttackTarget* target) const {
  if (!target || target == current) return false;
  if (target->Priority != current->Priority) return target->Priority > current->Priority;
  auto wayTo = [this](const AttackTarget* one) {
    return Distance(Self()->Position(), one->AimTransform()->Position());
  };
  // The margin keeps him from flitting between two enemies at nearly the same distance. With a
  // delta of 2 and the current one at 10, another at 8.5 is refused, as 10.5 isn't below 10, while
  // one at 7.5 is taken.
  return wayTo(target) + NearestTargetSwitchMinDistanceDelta < wayTo(current);
}

void HumanoidBotCombatModule::Describe(Type<HumanoidBotCombatModule>& type) {
  type.Base<HumanoidBotStateModule>();
  type.Field("TeaseFactor", &HumanoidBotCombatModule::TeaseFactor);
  type.Field("TeaseAfterReload", &HumanoidBotCombatModule::TeaseAfterReload);
  type.Field("FirstHideTime", &HumanoidBotCombatModule::FirstHideTime);
  type.Field("BeforeShootDelay", &HumanoidBotCombatModule::BeforeShootDelay);
  type.Field("ShootDuration", &HumanoidBotCombatModule::ShootDuration);
  type.Field("AfterShootDelay", &HumanoidBotCombatModule::AfterShootDelay);
  type.Field("ShelterDuration", &HumanoidBotCombatModule::ShelterDuration);
  type.Field("ShootAllBullets", &HumanoidBotCombatModule::ShootAllBullets);
  type.Field("BeforeReloadDelay", &HumanoidBotCombatModule::BeforeReloadDelay);
  type.Field("StayWithGrenadeTime", &HumanoidBotCombatModule::StayWithGrenadeTime);
  type.Field("AutoFindEnemy", &HumanoidBotCombatModule::AutoFindEnemy);
  type.Field("NearestTargetSwitchMinDistanceDelta", &HumanoidBotCombatModule::NearestTargetSwitchMinDistanceDelta);
  type.Operation("ActivateGrenadeState", &HumanoidBotCombatModule::ActivateGrenadeState);
  type.Operation("RestartCombatCycle", &HumanoidBotCombatModule::RestartCombatCycle);
}
