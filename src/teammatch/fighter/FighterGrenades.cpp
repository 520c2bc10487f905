/*
 * Times a bot's grenade throws and follows each to its end, and sends fighters into cover from
 * grenades. UpdateBotGrenadeUse waits for the appointed time, reserves a throw with the match and
 * begins the sequence. UpdateBotGrenadeSequence then watches for the thrower to expose himself and
 * return, and gives the reservation back. An escape drops the target, asks for a place, and checks
 * the danger again when the answer comes. While a throw runs, the fighter's target stays as it is
 * and no escape starts.
 */
#include "teammatch/fighter/FighterGrenades.h"

#include "characters/humanoid/HumanoidParts.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "teammatch/fighter/PVPFakePlayerAI.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"
#include "teammatch/manager/PVPGrenadeTracker.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

constexpr double LongestThrow = 15;  // seconds without progress, after which a throw is given up

// --- throwing ---
bool FighterGrenades::IsBotGrenadeSequenceActive() const { return _grenadeInUse && _fighter.Bot && _fighter.IsAlive(); }

// Makes the next appointment. The check time goes back to zero, so the first check comes as soon
// as the appointment is due.
void FighterGrenades::ScheduleBotGrenadeAttempt() {
  _nextBotGrenadeAttempt = Clock::Game() + PVPFakePlayerAI::Sample(_fighter.BotGrenadeInterval);
  _nextBotGrenadeCheck = 0;
}

void FighterGrenades::UpdateBotGrenadeUse() {
  if (IsBotGrenadeSequenceActive()) return;
  if (!_fighter.Bot || !_fighter.EnableBotGrenades || !_fighter.BotDecisionsEnabled || !_fighter.IsOperational() ||
      !_fighter.HasRunningManager()) {
    // A negative time means no appointment. An interruption thus discards the rest of the wait,
    // and a full new one starts when the bot is fit again.
    _nextBotGrenadeAttempt = -1;
    return;
  }
  if (_nextBotGrenadeAttempt < 0) return ScheduleBotGrenadeAttempt();
  const double now = Clock::Game();
  if (now < _nextBotGrenadeAttempt || now < _nextBotGrenadeCheck) return;
  // Once the appointment is due, the conditions are tested at this shorter interval until they
  // hold. An AvailabilityInterval of 0 still gives 0.1 seconds between tests.
  _nextBotGrenadeCheck = now + std::max(_fighter.Manager->AvailabilityInterval, 0.1f);
  if (!CanAttemptBotGrenadeThrow()) return;

  using Admission = MatchGrenades::GrenadeThrowAdmission;
  Admission admission;
  // If the match has no room or is cooling down, the bot waits for a whole new appointment. After
  // other refusals he asks again at the next check.
  if (_fighter.Manager->Grenades->TryReserveBotGrenadeThrow(&_fighter, _fighter.Bot->Loadout->GrenadeWeapon.Get(),
                                                            admission))
    BeginBotGrenadeSequence();
  else if (admission == Admission::ZeroCapacity || admission == Admission::Cooldown ||
           admission == Admission::CapacityFull)
    ScheduleBotGrenadeAttempt();
}

// Expects Bot and Manager to be set, which UpdateBotGrenadeUse has checked before. The first
// weapon must be in hand, with no swap or other action under way.
bool FighterGrenades::CanAttemptBotGrenadeThrow() {
  if (!_fighter.AttackAllowed || !_fighter.CombatTarget || !_fighter.CombatModule() || !_fighter.IsReadyForCombat() ||
      !_fighter.CombatTarget->IsOperational() || _fighter.Manager->Grenades->IsGrenadeCombatSuppressed(&_fighter) ||
      !_fighter.Manager->AreEnemies(&_fighter, _fighter.CombatTarget.Get()))
    return false;
  const HumanoidBotLoadout* loadout = _fighter.Bot->Loadout.Get();
  const Weapon_BotGrenade* grenade = loadout ? loadout->GrenadeWeapon.Get() : nullptr;
  const HumanoidEquipController& equip = *_fighter.Controlled->EquipController;
  if (!grenade || !grenade->CanThrow || grenade->ThrowingAction() || equip.SwapAction() ||
      _fighter.Controlled->CombatController->IsActionPlaying() || !loadout->FirstWeapon ||
      equip.SelectedWeapon() != loadout->FirstWeapon.Get())
    return false;
  const Vec3 way = (_fighter.CombatTarget->TacticalPosition() - _fighter.TacticalPosition()).Flat();
  // The distance is compared squared: with a maximum of 20, an offset of 12 by 16 gives 400 and is
  // just allowed. The test for more than zero matters, since a negative maximum would become
  // positive when squared.
  return _fighter.MaximumBotGrenadeDistance > 0 &&
         way.SqrLength() <= _fighter.MaximumBotGrenadeDistance * _fighter.MaximumBotGrenadeDistance;
}

void FighterGrenades::BeginBotGrenadeSequence() {
  _grenadeInUse = _fighter.Bot->Loadout->GrenadeWeapon;
  // The aim is fixed for the whole throw, wherever the target goes. It has to be set before
  // BindBotAimPoint, which reads it as soon as a grenade is in use.
  _grenadeAimPosition = _fighter.CombatTarget->AimPosition();
  _grenadeWasExposed = _grenadeReturnedToCover = false;
  _grenadeSequenceProgress = Clock::Game();
  _fighter.BindBotAimPoint();
  _fighter.CombatModule()->ActivateGrenadeState();
}

void FighterGrenades::UpdateBotGrenadeSequence() {
  // Asks for the id and not for the weapon itself, so that a sequence whose weapon is gone still
  // reaches the reset below and gives its reservation back.
  if (!_grenadeInUse.Id()) return;
  if (!IsBotGrenadeSequenceActive()) return ResetBotGrenadeSequence();

  const HumanoidCombatController& combat = *_fighter.Controlled->CombatController;
  const HumanoidEquipController& equip = *_fighter.Controlled->EquipController;
  const Weapon_BotGrenade& grenade = *_grenadeInUse;
  const bool emptyCover = combat.Cover->InCover() && combat.Cover->StandingType() == Shelter::ShelterType::Empty;
  const bool throwing = grenade.ThrowingAction();
  // Only the first arrival at a stage renews the time. A throw begun at 100 and exposed at 110 is
  // therefore stuck after 125, not after 115.
  auto come = [this](bool& stage) {
    if (!std::exchange(stage, true)) _grenadeSequenceProgress = Clock::Game();
  };
  // In an empty cover there is no need to lean out, so throwing there counts as exposed by itself.
  if (throwing && equip.SelectedWeapon() == &grenade && (emptyCover || combat.LookOut->IsLookOut()))
    come(_grenadeWasExposed);
  if (_grenadeWasExposed && !throwing && _fighter.IsStationaryInCover() &&
      (emptyCover || (!combat.LookOut->IsLookOut() && !combat.LookOut->IsTransition())))
    come(_grenadeReturnedToCover);
  // Being back in cover isn't enough: another weapon must be in hand again, or the next throw and
  // the fight would start in the middle of a swap.
  const bool isOver = _grenadeReturnedToCover && !throwing && !equip.SwapAction() && equip.SelectedWeapon() &&
                      equip.SelectedWeapon() != &grenade;
  const bool isStuck = Clock::Game() - _grenadeSequenceProgress > LongestThrow;
  if (!isOver && !isStuck) return;

  // The throw is cancelled while the grenade is still known. The reset must come before
  // ClearCombatTarget, which does nothing during a sequence.
  if (isStuck) _grenadeInUse->CancelThrow();
  ScheduleBotGrenadeAttempt();
  ResetBotGrenadeSequence();
  if (isStuck) _fighter.ClearCombatTarget();  // which leads back to waiting
}

void FighterGrenades::ResetBotGrenadeSequence() {
  // Asked for even if no throw is running, since Stop also comes through here.
  if (_fighter.Manager) _fighter.Manager->Grenades->ReleaseBotGrenadeThrow(&_fighter);
  _grenadeInUse = nullptr;
  _grenadeWasExposed = _grenadeReturnedToCover = false;
}

// Puts the first weapon back if a broken-off throw left the grenade in hand. Without it the bot
// could not throw again, as CanAttemptBotGrenadeThrow wants the first weapon selected.
void FighterGrenades::RestoreInterruptedBotGrenadeWeapon() {
  if (!_fighter.Bot || _fighter.AttackAllowed || !_fighter.Bot->Loadout) return;
  const HumanoidBotLoadout& loadout = *_fighter.Bot->Loadout;
  HumanoidEquipController& equip = *_fighter.Controlled->EquipController;
  if (loadout.FirstWeapon && loadout.GrenadeWeapon && !equip.SwapAction() && !loadout.GrenadeWeapon->ThrowingAction() &&
      equip.SelectedWeapon() == loadout.GrenadeWeapon.Get())
    equip.SelectWeapon(loadout.FirstWeapon.Get());
}

// --- running from them ---
void FighterGrenades::SetGrenadeWarning(PVPGrenadeTracker* grenade) { _grenadeWarning = grenade; }

bool FighterGrenades::HasGrenadeWarning() const {
  return _grenadeWarning && _grenadeWarning->IsActive() && _grenadeWarning->HasLanded();
}

bool FighterGrenades::CanRequestGrenadeEscape() const {
  return Clock::Game() >= _nextGrenadeEscape && _fighter.CanRequestMovement() && _fighter.IsStationaryInCover();
}

void FighterGrenades::Escape() {
  const Ref<PVPmanager> match = _fighter.Manager;
  if (!_fighter.HasRunningManager() || !match->Grenades->NeedsGrenadeCover(&_fighter) || !CanRequestGrenadeEscape())
    return;
  _fighter.IsEscapingGrenade = true;
  // Set before the answer is known, so a search without result also has to wait, at least 0.1
  // seconds.
  _nextGrenadeEscape = Clock::Game() + std::max(match->GrenadeEscapeRetryInterval, 0.1f);
  ForgetGrenadeCombatTarget();
  _fighter.BeginNavigationRequest();
  match->Places->RequestGrenadeEscape(
      &_fighter, [asker = Ref<PVPPlayerController>(&_fighter)](bool found, const PVPNavigationResult& result) {
        if (asker) asker->Grenades->OnGrenadeEscapeReady(found, result);
      });
}

void FighterGrenades::OnGrenadeEscapeReady(bool found, const PVPNavigationResult& result) {
  // The request ends whatever the answer is, or the fighter would count as still waiting for a
  // way.
  _fighter.EndNavigationRequest();
  if (!_fighter.Manager) return;
  // The grenades may have changed during the search, so both the need and the place found are
  // tested again. If no place suits, the escape stays on for a later try.
  if (!_fighter.Manager->Grenades->NeedsGrenadeCover(&_fighter)) _fighter.IsEscapingGrenade = false;
  else if (found && _fighter.CanMove() &&
           _fighter.Manager->Grenades->IsPositionSafeFromGrenades(result.PointPose.Position))
    _fighter.ApplyNavigation(result);
}

void FighterGrenades::ForgetGrenadeCombatTarget() {
  _fighter.Correction->CancelPlayerTargetReposition();
  _fighter.Placement->ClearPlayerAimIntent();
  _fighter.BotCorrectionTarget = nullptr;
  // ClearCombatTarget is called only if there is something to clear, as this runs on each update
  // of an escape with a target left.
  if (_fighter.CombatTarget || _fighter.AttackAllowed || _fighter.HasUISelectedTarget) _fighter.ClearCombatTarget();
  if (_fighter.Manager) _fighter.Manager->InvalidatePlayerTargetScan(&_fighter);
}

void FighterGrenades::UpdateGrenadeEscape() {
  if (!_fighter.Manager || !_fighter.IsOperational() || IsBotGrenadeSequenceActive()) return;
  RestoreInterruptedBotGrenadeWeapon();
  const bool needsCover = _fighter.Manager->Grenades->NeedsGrenadeCover(&_fighter);
  // The escape lasts beyond the danger itself, until he stands in cover with no request open.
  // Until then new targets are dropped again.
  if (_fighter.IsEscapingGrenade && !needsCover && !_fighter.IsNavigationPending() && _fighter.IsStationaryInCover())
    _fighter.IsEscapingGrenade = false;
  if (!needsCover && !_fighter.IsEscapingGrenade) return;
  if (_fighter.CombatTarget || _fighter.AttackAllowed || _fighter.HasUISelectedTarget ||
      _fighter.PlayerAimIntentTarget || _fighter.Correction->PlayerTargetRepositionTarget())
    ForgetGrenadeCombatTarget();
  // One warning starts one escape from here, since the grenade is remembered even if the search
  // then fails.
  if (_fighter.Bot && _fighter.BotDecisionsEnabled && needsCover && _grenadeWarning != _lastEscapedGrenade &&
      CanRequestGrenadeEscape()) {
    _lastEscapedGrenade = _grenadeWarning;
    Escape();
  }
}

void FighterGrenades::CancelThrow() {
  if (_grenadeInUse) _grenadeInUse->CancelThrow();
}

// Doesn't cancel the throw itself. CancelThrow has to come first, because the grenade is forgotten
// here.
void FighterGrenades::Stop() {
  ResetBotGrenadeSequence();
  _fighter.IsEscapingGrenade = false;
  _grenadeWarning = _lastEscapedGrenade = nullptr;
  _nextGrenadeEscape = 0;
}
