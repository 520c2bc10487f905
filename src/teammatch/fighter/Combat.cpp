// A fighter's target, and the bot that a fighter of the computer's steers.
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/humanoidbot/HumanoidBotTargetSetter.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "player/cameras/FollowTarget.h"
#include "teammatch/fighter/FighterGrenades.h"
#include "teammatch/fighter/PlayerCorrection.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/manager/MatchGrenades.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

using AimTargetSources = HumanoidCombatController::AimTargetSources;
using TargetAvailability = PVPmanager::TargetAvailability;

// --- the target ---
void PVPPlayerController::AssignCombatTarget(PVPPlayerController* target) { Assign(target, nullptr); }

// For a caller that already knows the availability: Assign takes it by pointer and doesn't ask the
// manager again, while the null from AssignCombatTarget makes it ask.
void PVPPlayerController::AssignValidatedCombatTarget(PVPPlayerController* target, TargetAvailability availability) {
  Assign(target, &availability);
}

void PVPPlayerController::Assign(PVPPlayerController* target, const TargetAvailability* validated) {
  // During a bot's grenade throw or after the match has ended, the call changes nothing, not even
  // the old target.
  if (Grenades->IsBotGrenadeSequenceActive() || (Manager && Manager->State() == LevelManager::States::End)) return;
  // A target that can't be fought, in contrast, costs the fighter the one he had.
  if ((Manager && Manager->Grenades->IsGrenadeCombatSuppressed(this)) || !target || !target->CanBeFought() ||
      (Manager && !Manager->AreEnemies(this, target)))
    return ClearCombatTarget();

  // Must be worked out before CombatTarget is overwritten. It is also true for the same target if
  // the attack was not allowed until now, so a target that becomes available again counts as new.
  const bool changed = !AttackAllowed || CombatTarget != target;
  if (Correction->PlayerTargetRepositionTarget() && Correction->PlayerTargetRepositionTarget() != target)
    Correction->CancelPlayerTargetReposition();
  if (PlayerAimIntentTarget && PlayerAimIntentTarget != target) Placement->ClearPlayerAimIntent();
  CombatTarget = target;
  Correction->ObservePlayerCombatTarget(target);

  // The target is kept even if it may not be attacked yet. AttackAllowed alone tells whether he
  // fights it, and without a manager he doesn't.
  bool mayAttack = Manager && IsReadyForCombat();
  if (mayAttack)
    mayAttack = (validated ? *validated : Manager->GetTargetAvailability(this, CurrentNavigation, target)) ==
                TargetAvailability::Available;
  if (Bot) {
    mayAttack = mayAttack && BotDecisionsEnabled && _combatModule;
    // The combat state is entered only on the step from not attacking to attacking. A bot that
    // goes from one target to another while attacking just gets a new aim target and aim point.
    const bool wasAttacking = AttackAllowed;
    if (mayAttack) {
      Bot->SetAimTarget(target->SelfTarget());
      BindBotAimPoint();
      if (!wasAttacking) {
        Controlled->CombatController->EnableControll();
        Bot->ChangeState(_combatModule.Get(), Bot->WaitState.Get());
      }
    } else if (wasAttacking) {
      // CombatTarget is already set here, so the restored aim point stays on the target while the
      // bot waits.
      StopBotCombat(true);
    }
    AttackAllowed = mayAttack;
  } else {
    AttackAllowed = mayAttack;
    // The crosshair turns only to a new or regained target, and not if the player's own aim intent
    // is already on it.
    if (mayAttack && changed && PlayerAimIntentTarget != target) Placement->DirectPlayerCrosshair(target->SelfTarget());
  }
}

void PVPPlayerController::ClearCombatTarget(bool stopBotCombat) {
  // A running throw keeps its target, so whoever must clear it in any case ends the grenade
  // sequence first.
  if (Grenades->IsBotGrenadeSequenceActive()) return;
  const bool wasAttacking = AttackAllowed;
  CombatTarget = PlayerAimIntentTarget = nullptr;
  Correction->ObservePlayerCombatTarget(nullptr);
  HasUISelectedTarget = AttackAllowed = false;
  if (!stopBotCombat) {
    ResetCombatInput();
  } else if (_botControlled && Bot && Controlled && Controlled->IsInitialized()) {
    const HumanoidCombatController& combat = *Controlled->CombatController;
    // A bot that is already at rest is left alone, so repeated clearing doesn't send him into the
    // wait state again and again.
    if (wasAttacking || combat.AimTarget() || Controlled->Input->Shooting || !combat.IsControllEnabled())
      StopBotCombat(true);
  }
}

// Stops the bot's shooting but leaves CombatTarget and AttackAllowed to the caller. The aim point
// is left as it is when it is about to be destroyed or the match is over.
void PVPPlayerController::StopBotCombat(bool restoreAimPoint) {
  if (Grenades->IsBotGrenadeSequenceActive() || !Bot || !Controlled || !Controlled->IsInitialized()) return;
  if (_botReady && !IsMoving() && IsAlive()) Bot->ToWait();
  Controlled->Input->SetLookOut(false);
  Controlled->Input->Shooting = false;
  Controlled->CombatController->SetAimTarget(nullptr, AimTargetSources::Manual);
  Controlled->CombatController->DisableControll();
  if (restoreAimPoint) BindBotAimPoint();
}

// Needs no initialized body, unlike StopBotCombat, and therefore checks each part before it is
// used.
void PVPPlayerController::ResetCombatInput() {
  if (!Controlled) return;
  if (Controlled->Input) {
    Controlled->Input->SetLookOut(false);
    Controlled->Input->Shooting = false;
  }
  if (Bot && Controlled->CombatController)
    Controlled->CombatController->SetAimTarget(nullptr, AimTargetSources::Manual);
}

void PVPPlayerController::StopCombatForMatchEnd() {
  // The order matters: CancelThrow needs the grenade that Stop forgets, and ClearCombatTarget does
  // nothing until Stop has ended the sequence.
  Grenades->CancelThrow();
  Grenades->Stop();
  BotCorrectionTarget = nullptr;
  Correction->CancelPlayerTargetReposition();
  ClearCombatTarget(false);
  if (!Controlled || !Controlled->IsInitialized() || !Controlled->IsAlive()) return;
  HumanoidWeaponsController& weapons = *Controlled->WeaponController;
  if (weapons.Context.IsThrowType()) weapons.Context.Throw->CancelThrow();
  weapons.SetMainActionInput(false);
  if (Bot) StopBotCombat(false);
  else Controlled->CombatController->DisableControll();
}

// --- taking over a bot ---
void PVPPlayerController::RefreshBotReferences() {
  if (!BotHandler) BotHandler = Get<HBotHandler>();
  if (!BotHandler) return;
  Ref<HumanoidBot> bot = BotHandler->Target;
  Ref<Humanoid> body = bot ? bot->Controlled : nullptr;
  if (Bot == bot && Controlled == body) return;

  // Everything down to the new assignments still works on the old bot and body, so it has to come
  // before them. The grenade sequence goes first because it would block the clearing of the
  // target.
  Grenades->ResetBotGrenadeSequence();
  ClearCombatTarget();
  if (_botControlled) StopBotCombat(false);
  if (_botAimPoint) Object::Destroy(_botAimPoint.Get());
  _botAimPoint = nullptr;
  BotCorrectionTarget = nullptr;
  _restoreNavigationAfterSwap = HasNavigation;
  _navigationPending = false;

  Bot = bot;
  Controlled = body;
  _combatModule = nullptr;
  // With these flags down, PrepareBotInitialization goes through its steps again for the new bot.
  _botReady = _botWasMoving = _botControlled = false;
  RefreshGrenadeInventoryBinding();
}

// Can be called repeatedly: each call goes as far as the bot allows. He is ready once he stands
// still with his first weapon in hand and no swap running.
void PVPPlayerController::PrepareBotInitialization() {
  if (!IsBot()) return;
  RefreshBotReferences();
  ConfigureBotControl();
  if (!_botControlled || _botReady || !Bot || !Controlled) return;
  if (!Bot->Loadout || !Bot->Loadout->FirstWeapon || IsMoving()) return;
  const HumanoidEquipController& equip = *Controlled->EquipController;
  if (equip.SwapAction() || equip.SelectedWeapon() != Bot->Loadout->FirstWeapon.Get()) return;
  _botReady = true;
  // Comes after _botReady is set, because StopBotCombat sends only a ready bot to wait.
  StopBotCombat(true);
}

// Takes the choice of enemies away from the bot, so that targets come from Assign. It runs once
// for each bot, and the first combat module found is the state that Assign enters.
void PVPPlayerController::ConfigureBotControl() {
  if (_botControlled || !Bot || !Controlled || !Controlled->IsInitialized()) return;
  if (Bot->AIModulesRoot)
    for (HumanoidBotCombatModule* module : Bot->AIModulesRoot->GetAllInChildren<HumanoidBotCombatModule>(true)) {
      module->AutoFindEnemy = false;
      if (!_combatModule) _combatModule = module;
    }
  for (HumanoidBotTargetSetter* setter : Bot->Self()->GetAllInChildren<HumanoidBotTargetSetter>(true))
    setter->SetEnabled(false);
  _botControlled = true;
  CreateBotAimPoint();
  BindBotAimPoint();
  Controlled->Input->SetLookOut(false);
  Controlled->Input->Shooting = false;
  Controlled->CombatController->DisableControll();
}

void PVPPlayerController::CreateBotAimPoint() {
  if (_botAimPoint || !EnabledAndActive() || !Bot || !Controlled) return;
  _botAimPoint = Object::Create("PVP Aim Point - " + Controlled->Self()->Name, Self());
}

void PVPPlayerController::BindBotAimPoint() {
  if (!_botAimPoint || !EnabledAndActive() || !Bot || !Controlled) return;
  const Object& body = *Controlled->Self();
  // The fallback lies 1.5 above the body's position and 10 ahead: a body at the origin that faces
  // along z aims at 10 on z. A running throw goes before the combat target, and that before the
  // idle target.
  Vec3 point = body.Position() + Vec3::Up * 1.5f + body.Forward() * 10;
  if (Grenades->IsBotGrenadeSequenceActive()) point = Grenades->AimPosition();
  else if (CombatTarget && CombatTarget->CanBeFought()) point = CombatTarget->AimPosition();
  else if (Bot->IdleAimTarget) point = Bot->IdleAimTarget->Position();
  _botAimPoint->SetPosition(point);
  if (Bot->AimPointer) Bot->AimPointer->Target = _botAimPoint;
}
