/*
 * Picks what one bot fighter does next and asks the fighter beside it to do it. OnFrame goes
 * through the kinds of move in a fixed order, cover, correction, outflanking, then an advance or a
 * combat move, and stops at the first that applies. Most kinds wait for a time stamp on the game
 * clock, which is drawn anew from an interval when it is used up. Nothing is asked for while the
 * fighter can't take a movement request, and the end of a move restarts the stamps.
 */
#include "teammatch/fighter/PVPFakePlayerAI.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"

// Seconds.
constexpr float Patience = 6;  // with an enemy who stays hidden
constexpr float BetweenLooks = 0.5f;

// The ends may come in either order, and both are held to 0.1 or more: {5, 2} draws from 2 to 5,
// and {0, 0} gives 0.1. A stamp set from this thus lies ahead of now.
float PVPFakePlayerAI::Sample(Vec2 interval) {
  const float low = std::max(std::min(interval.x, interval.y), 0.1f);
  return Random::Range(low, std::max({interval.x, interval.y, low}));
}

// The radius is handed over once: -1 marks it as taken, so later calls leave the fighter's own
// value alone. Without a Controller it is kept for the next call.
void PVPFakePlayerAI::OnValidate() {
  if (!Controller) Controller = Get<PVPPlayerController>();
  if (!Controller || _legacyTargetValidityRadius < 0) return;
  Controller->TargetValidityRadius = _legacyTargetValidityRadius;
  _legacyTargetValidityRadius = -1;
}

void PVPFakePlayerAI::OnCreate() {
  OnValidate();
  if (!Controller) return;
  Controller->FakePlayerAI = this;
  Controller->RefreshBotReferences();
}

// Moves that check BotDecisionsEnabled are open from here on. The stamps start from now, so a bot
// that was disabled for long doesn't find every decision overdue at once.
void PVPFakePlayerAI::OnEnable() {
  if (!Controller) return;
  Controller->BotDecisionsEnabled = true;
  const double now = Clock::Game();
  _nextAdvance = now + Sample(AdvanceInterval);
  _nextCover = now + Sample(CoverInterval);
  _nextCorrection = now + Sample(CorrectionInterval);
  _nextCombatMovement = now + Sample(CombatMovementInterval);
  _nextFlagCheck = now;
  // Not all of them in step.
  if (const PVPmanager* manager = Controller->Manager.Get(); manager && manager->PushForward)
    _nextFlagCheck += Random::Range(0.f, std::max(manager->FlagPushCheckInterval, 0.1f));
}

void PVPFakePlayerAI::OnDisable() {
  if (!Controller) return;
  Controller->BotDecisionsEnabled = false;
  Controller->ClearCombatTarget(false);
}

void PVPFakePlayerAI::OnFrame() {
  if (!Controller || !Controller->Bot || !Controller->HasNavigation || !Controller->Manager) return;
  PVPPlayerController& fighter = *Controller;
  PVPmanager& manager = *fighter.Manager;
  const double now = Clock::Game();
  const bool free = manager.IsInitialized() && manager.State() == LevelManager::States::Run &&
                    !manager.Grenades->IsGrenadeCombatSuppressed(&fighter);
  // Runs even while the bot may not act. Otherwise _enemyShownAt would stand still during a long
  // suppression, and that time would count against Patience as if the enemy had been hiding.
  NoticeEnemy();
  if (!free) return;
  // A fight that was broken off took the reload with it.
  if (!fighter.AttackAllowed && fighter.IsStationaryInCover() &&
      fighter.Controlled->WeaponController->Context.IsNeedReload())
    fighter.Controlled->Reload();

  const float least = manager.AvailabilityInterval;
  if (!fighter.CanRequestMovement()) {
    if (fighter.IsMoving() && fighter.IsOperational()) _wasMoving = true;
    return;
  }
  // True once, on the first frame after a move. The bot then stays for at least
  // AvailabilityInterval before it moves of its own accord: with 3 there, a sample of 1.5 becomes
  // 3. Cover isn't held back in this way, and the flag check is put off but never brought forward.
  if (std::exchange(_wasMoving, false)) {
    _nextAdvance = now + std::max(Sample(AdvanceInterval), least);
    _nextCover = now + Sample(CoverInterval);
    _nextCorrection = now + std::max(Sample(CorrectionInterval), least);
    _nextCombatMovement = now + std::max(Sample(CombatMovementInterval), least);
    _nextFlagCheck = std::max(_nextFlagCheck, now + least);
  }

  if (now >= _nextCover) {
    _nextCover = now + Sample(CoverInterval);
    if (manager.Places->NeedsCover(&fighter)) return fighter.FindCover();
  }

  const bool combatMove = EnableCombatMovement && fighter.AttackAllowed;
  bool push = false;
  // A push skips the waits for an advance and a combat move further down. The stamp moves on even
  // when the fight forbids the question, so the next check is a whole interval away.
  if (manager.PushForward && now >= _nextFlagCheck && fighter.IsStationaryInCover()) {
    _nextFlagCheck = now + std::max(manager.FlagPushCheckInterval, 0.1f);
    if (!fighter.CombatTarget || combatMove)
      push = manager.Places->ShouldBotPushForward(&fighter) && !manager.Places->NeedsCover(&fighter);
  }

  // A push goes before a correction, unless there is somebody to retaliate against. While a
  // correction is wanted but not yet due, the bot holds its place instead of advancing.
  if (fighter.BotCorrectionTarget && (!push || manager.Places->FindBotRetaliationTarget(&fighter))) {
    if (now < _nextCorrection) return;
    _nextCorrection = now + Sample(CorrectionInterval);
    fighter.FindBotAttackPosition(fighter.BotCorrectionTarget.Get(), [self = Ref<PVPFakePlayerAI>(this)](bool moved) {
      if (self) self->OnCorrectionReady(moved);
    });
    return;
  }
  // NoticeEnemy keeps the stamp at now when there is no target, so this is reached with an enemy
  // only. If he was last seen at 10, the bot goes round him after 16; the stamp is then renewed,
  // which spaces out further tries even if this one comes to nothing.
  if (now > _enemyShownAt + Patience && !manager.RaisesFlag(&fighter)) {
    _enemyShownAt = now;
    return fighter.Outflank(fighter.CombatTarget.Get());
  }
  if (!fighter.CombatTarget) {
    if (!push && now < _nextAdvance) return;
    _nextAdvance = now + Sample(AdvanceInterval);
    return fighter.MoveForwardToTarget();
  }
  if (!combatMove || (!push && now < _nextCombatMovement)) return;
  _nextCombatMovement = now + std::max(Sample(CombatMovementInterval), least);
  // For a push the need for cover has been ruled out above, so it isn't asked again.
  if (push || !manager.Places->NeedsCover(&fighter)) fighter.MoveToRandomCombatPosition();
}

// Nothing better was found, and there is no enemy to fight: on towards the goal.
void PVPFakePlayerAI::OnCorrectionReady(bool moved) {
  // The answer may arrive after the state has changed, so what OnFrame checked before the request
  // is checked afresh.
  if (moved || !EnabledAndActive() || !Controller || !Controller->Manager) return;
  PVPPlayerController& fighter = *Controller;
  PVPmanager& manager = *fighter.Manager;
  if (!fighter.CanRequestMovement() || fighter.CombatTarget || manager.Places->NeedsCover(&fighter) ||
      manager.Grenades->IsGrenadeCombatSuppressed(&fighter) || manager.Places->FindBotRetaliationTarget(&fighter))
    return;
  _nextAdvance = Clock::Game() + Sample(AdvanceInterval);
  fighter.MoveForwardToTarget();
}

void PVPFakePlayerAI::NoticeEnemy() {
  PVPPlayerController& fighter = *Controller;
  PVPPlayerController* enemy = fighter.CombatTarget.Get();
  const double now = Clock::Game();
  if (!enemy || !fighter.IsOperational() || fighter.IsMoving()) {
    _enemyShownAt = now;
  } else if (now >= _nextLook) {
    // Sight is tested twice a second at most, so the stamp can lag by about BetweenLooks, which is
    // little against Patience.
    _nextLook = now + BetweenLooks;
    if (fighter.Manager->HasVisibility(fighter.CurrentVisibilityPosition(), enemy->AimPosition(), nullptr, enemy))
      _enemyShownAt = now;
  }
}

void PVPFakePlayerAI::Describe(Type<PVPFakePlayerAI>& type) {
  type.Field("Controller", &PVPFakePlayerAI::Controller);
  type.Field("_legacyTargetValidityRadius", &PVPFakePlayerAI::_legacyTargetValidityRadius);
  type.Field("AdvanceInterval", &PVPFakePlayerAI::AdvanceInterval);
  type.Field("CoverInterval", &PVPFakePlayerAI::CoverInterval);
  type.Field("CorrectionInterval", &PVPFakePlayerAI::CorrectionInterval);
  type.Field("EnableCombatMovement", &PVPFakePlayerAI::EnableCombatMovement);
  type.Field("CombatMovementInterval", &PVPFakePlayerAI::CombatMovementInterval);
}
