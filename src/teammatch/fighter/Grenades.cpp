// How a fighter of the computer's throws grenades, and how all fighters run from them.
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "items/carried/Inventory.h"
#include "player/character/PlayerTargetSelector.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

constexpr double LongestThrow = 15;  // seconds without progress, after which a throw is given up

// --- throwing ---
bool PVPPlayerController::IsBotGrenadeSequenceActive() const { return _grenadeInUse && Bot && IsAlive(); }

// Both times are set together: the long wait until a throw is due, and the short one between
// checks, which zero switches off for the first check.
void PVPPlayerController::ScheduleBotGrenadeAttempt() {
  _nextBotGrenadeAttempt = Clock::Game() + PVPFakePlayerAI::Sample(BotGrenadeInterval);
  _nextBotGrenadeCheck = 0;
}

// Called again and again, it makes an appointment, waits for it, then tests the conditions at
// short intervals and begins the throw once the manager grants it.
void PVPPlayerController::UpdateBotGrenadeUse() {
  if (IsBotGrenadeSequenceActive()) return;
  if (!Bot || !EnableBotGrenades || !BotDecisionsEnabled || !IsOperational() || !HasRunningManager()) {
    // Whoever can't throw for now loses his appointment, so he doesn't throw in the very moment he
    // is able to again.
    _nextBotGrenadeAttempt = -1;
    return;
  }
  if (_nextBotGrenadeAttempt < 0) return ScheduleBotGrenadeAttempt();
  const double now = Clock::Game();
  if (now < _nextBotGrenadeAttempt || now < _nextBotGrenadeCheck) return;
  // The lower limit keeps a tiny or zero AvailabilityInterval from causing a test on every call.
  _nextBotGrenadeCheck = now + std::max(Manager->AvailabilityInterval, 0.1f);
  if (!CanAttemptBotGrenadeThrow()) return;

  using Admission = PVPmanager::GrenadeThrowAdmission;
  Admission admission;
  // Only a granted reservation begins a sequence, and ResetBotGrenadeSequence must release it
  // later. Full or zero capacity and a cooldown lead to a new long wait, other refusals just to
  // the next check.
  if (Manager->TryReserveBotGrenadeThrow(this, Bot->Loadout->GrenadeWeapon.Get(), admission)) BeginBotGrenadeSequence();
  else if (admission == Admission::ZeroCapacity || admission == Admission::Cooldown ||
           admission == Admission::CapacityFull)
    ScheduleBotGrenadeAttempt();
}

bool PVPPlayerController::CanAttemptBotGrenadeThrow() {
  // The bot must already be allowed to attack this target, so a throw grows out of a running fight
  // and doesn't open one.
  if (!AttackAllowed || !CombatTarget || !_combatModule || !IsReadyForCombat() || !CombatTarget->IsOperational() ||
      Manager->IsGrenadeCombatSuppressed(this) || !Manager->AreEnemies(this, CombatTarget.Get()))
    return false;
  const HumanoidBotLoadout* loadout = Bot->Loadout.Get();
  const Weapon_BotGrenade* grenade = loadout ? loadout->GrenadeWeapon.Get() : nullptr;
  const HumanoidEquipController& equip = *Controlled->EquipController;
  if (!grenade || !grenade->CanThrow || grenade->ThrowingAction() || equip.SwapAction() ||
      Controlled->CombatController->IsActionPlaying() || !loadout->FirstWeapon ||
      equip.SelectedWeapon() != loadout->FirstWeapon.Get())
    return false;
  // Only the distance on the ground counts. With a maximum of 10, an offset of 6 by 8 gives 100
  // against 100 and passes, while 8 by 8 gives 128 and fails.
  const Vec3 way = (CombatTarget->TacticalPosition() - TacticalPosition()).Flat();
  return MaximumBotGrenadeDistance > 0 && way.SqrLength() <= MaximumBotGrenadeDistance * MaximumBotGrenadeDistance;
}

// Copies the aim position before it binds the aim point and starts the grenade state, so both work
// with the position of this throw.
void PVPPlayerController::BeginBotGrenadeSequence() {
  _grenadeInUse = Bot->Loadout->GrenadeWeapon;
  _grenadeAimPosition = CombatTarget->AimPosition();
  _grenadeWasExposed = _grenadeReturnedToCover = false;
  _grenadeSequenceProgress = Clock::Game();
  BindBotAimPoint();
  _combatModule->ActivateGrenadeState();
}

void PVPPlayerController::UpdateBotGrenadeSequence() {
  // A dead thrower or a vanished weapon makes the sequence inactive while the id is still there.
  // That case must be reset, or the reservation would stay taken.
  if (!_grenadeInUse.Id()) return;
  if (!IsBotGrenadeSequenceActive()) return ResetBotGrenadeSequence();

  const HumanoidCombatController& combat = *Controlled->CombatController;
  const HumanoidEquipController& equip = *Controlled->EquipController;
  const Weapon_BotGrenade& grenade = *_grenadeInUse;
  const bool emptyCover = combat.Cover->InCover() && combat.Cover->StandingType() == Shelter::ShelterType::Empty;
  const bool throwing = grenade.ThrowingAction();
  // Moves a stage on once and notes the time. Repeated calls in the same stage don't count as
  // progress, so a throw that hangs there still runs into LongestThrow.
  auto come = [this](bool& stage) {
    if (!std::exchange(stage, true)) _grenadeSequenceProgress = Clock::Game();
  };
  // First stage: the grenade is in hand and being thrown, and he leans out or stands at a cover
  // that needs no leaning.
  if (throwing && equip.SelectedWeapon() == &grenade && (emptyCover || combat.LookOut->IsLookOut()))
    come(_grenadeWasExposed);
  // Second stage, possible only after the first: the throw is done and he is fully back, not still
  // on the way in.
  if (_grenadeWasExposed && !throwing && IsStationaryInCover() &&
      (emptyCover || (!combat.LookOut->IsLookOut() && !combat.LookOut->IsTransition())))
    come(_grenadeReturnedToCover);
  const bool isOver = _grenadeReturnedToCover && !throwing && !equip.SwapAction() && equip.SelectedWeapon() &&
                      equip.SelectedWeapon() != &grenade;
  const bool isStuck = Clock::Game() - _grenadeSequenceProgress > LongestThrow;
  if (!isOver && !isStuck) return;

  // Cancelling needs _grenadeInUse, which the reset clears. The target can be cleared only after
  // the reset, because a running sequence protects it.
  if (isStuck) _grenadeInUse->CancelThrow();
  ScheduleBotGrenadeAttempt();
  ResetBotGrenadeSequence();
  if (isStuck) ClearCombatTarget();  // which brings him back to waiting
  // Comes last, when the sequence no longer blocks a change of target and the clearing above can't
  // undo what the manager decides.
  if (Manager) Manager->UpdateCombatAssignment(this);
}

// Gives the reservation back to the manager and forgets the stages, so the next throw starts from
// the first one.
void PVPPlayerController::ResetBotGrenadeSequence() {
  if (Manager) Manager->ReleaseBotGrenadeThrow(this);
  _grenadeInUse = nullptr;
  _grenadeWasExposed = _grenadeReturnedToCover = false;
}

// Does nothing while he may attack, during a swap or during a throw, so it doesn't take a grenade
// out of his hand that is still being used.
void PVPPlayerController::RestoreInterruptedBotGrenadeWeapon() {
  if (!Bot || AttackAllowed || !Bot->Loadout) return;
  const HumanoidBotLoadout& loadout = *Bot->Loadout;
  HumanoidEquipController& equip = *Controlled->EquipController;
  if (loadout.FirstWeapon && loadout.GrenadeWeapon && !equip.SwapAction() && !loadout.GrenadeWeapon->ThrowingAction() &&
      equip.SelectedWeapon() == loadout.GrenadeWeapon.Get())
    equip.SelectWeapon(loadout.FirstWeapon.Get());
}

// --- running from them ---
void PVPPlayerController::SetGrenadeWarning(PVPGrenadeTracker* grenade) { _grenadeWarning = grenade; }

// A grenade still in flight is no warning yet, and one that is no longer active stops being one
// without a call to SetGrenadeWarning.
bool PVPPlayerController::HasGrenadeWarning() const {
  return _grenadeWarning && _grenadeWarning->IsActive() && _grenadeWarning->HasLanded();
}

// He may ask only from a standstill in cover, so someone already running to a place isn't sent
// elsewhere halfway.
bool PVPPlayerController::CanRequestGrenadeEscape() const {
  return Clock::Game() >= _nextGrenadeEscape && CanRequestMovement() && IsStationaryInCover();
}

void PVPPlayerController::EscapeGrenades() {
  if (!HasRunningManager() || !Manager->NeedsGrenadeCover(this) || !CanRequestGrenadeEscape()) return;
  // Flag, retry time and the dropped target are all settled before the request goes out, so they
  // also hold if the answer comes at once.
  IsEscapingGrenade = true;
  _nextGrenadeEscape = Clock::Game() + std::max(Manager->GrenadeEscapeRetryInterval, 0.1f);
  ForgetGrenadeCombatTarget();
  BeginNavigationRequest();
  Manager->RequestGrenadeEscape(this,
                                [self = Ref<PVPPlayerController>(this)](bool found, const PVPNavigationResult& result) {
                                  if (self) self->OnGrenadeEscapeReady(found, result);
                                });
}

void PVPPlayerController::OnGrenadeEscapeReady(bool found, const PVPNavigationResult& result) {
  // Cleared before the early return, so that losing the manager doesn't leave the request open.
  _navigationPending = false;
  if (!Manager) return;
  // The search took time: if the danger has passed, the place is ignored, and otherwise it must
  // still be safe from the grenades known now.
  if (!Manager->NeedsGrenadeCover(this)) IsEscapingGrenade = false;
  else if (found && CanMove() && Manager->IsPositionSafeFromGrenades(result.PointPose.Position))
    ApplyNavigation(result);
}

// Drops all that ties him to an enemy, the corrections and the player's aim intent as well, so
// that none of it holds him back or brings the target back.
void PVPPlayerController::ForgetGrenadeCombatTarget() {
  CancelPlayerTargetReposition();
  ClearPlayerAimIntent();
  BotCorrectionTarget = nullptr;
  if (CombatTarget || AttackAllowed || HasUISelectedTarget) ClearCombatTarget();
  if (Manager) Manager->InvalidatePlayerTargetScan(this);
}

void PVPPlayerController::UpdateGrenadeEscape() {
  if (!Manager || !IsOperational() || IsBotGrenadeSequenceActive()) return;
  RestoreInterruptedBotGrenadeWeapon();
  const bool needsCover = Manager->NeedsGrenadeCover(this);
  // Ends the escape only when he has arrived. Were it dropped on the way, he could take a new
  // target while still running.
  if (IsEscapingGrenade && !needsCover && !_navigationPending && IsStationaryInCover()) IsEscapingGrenade = false;
  if (!needsCover && !IsEscapingGrenade) return;
  if (CombatTarget || AttackAllowed || HasUISelectedTarget || PlayerAimIntentTarget || _repositionTarget)
    ForgetGrenadeCombatTarget();
  // Only bots start to run by themselves here, and once for each warning grenade. For a player the
  // target is still dropped above.
  if (Bot && BotDecisionsEnabled && needsCover && _grenadeWarning != _lastEscapedGrenade && CanRequestGrenadeEscape()) {
    _lastEscapedGrenade = _grenadeWarning;
    EscapeGrenades();
  }
}

// --- what he carries: his grenades report to the manager ---
void PVPPlayerController::RefreshGrenadeInventoryBinding() {
  Ref<Inventory> carried = Controlled ? Controlled->Inventory : nullptr;
  // The listener is moved only if the inventory is another one, so it isn't added twice. The
  // report below comes in any case, since the manager may be new even if the inventory is not.
  if (carried != _grenadeInventory) {
    UnbindGrenadeInventory();
    _grenadeInventory = carried;
    if (carried) carried->UpdateEvent.Add(this, &PVPPlayerController::OnGrenadeInventoryChanged);
  }
  OnGrenadeInventoryChanged();
}

void PVPPlayerController::UnbindGrenadeInventory() {
  // An inventory that is already gone takes its listeners with it, so only the reference is left
  // to clear.
  if (_grenadeInventory) _grenadeInventory->UpdateEvent.Remove(this, &PVPPlayerController::OnGrenadeInventoryChanged);
  _grenadeInventory = nullptr;
}

void PVPPlayerController::OnGrenadeInventoryChanged() {
  // Without a manager, or while inactive, the change is passed over.
  // RefreshGrenadeInventoryBinding makes up for it, as it calls this even for an unchanged
  // inventory.
  if (!EnabledAndActive() || !Manager) return;
  Manager->PrepareGrenadeWeapons(this);
  SpareOwnSide();
}
