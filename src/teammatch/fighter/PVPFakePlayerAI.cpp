#include "teammatch/fighter/PVPFakePlayerAI.h"

#include "characters/combat/HumanoidCombatController.h"
#include "characters/humanoid/Humanoid.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/MatchPlaces.h"

constexpr float LongestRest = 5;  // seconds

float PVPFakePlayerAI::Sample(Vec2 interval) {
  const float low = std::max(std::min(interval.x, interval.y), 0.1f);
  return Random::Range(low, std::max({interval.x, interval.y, low}));
}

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
  if (!free || !fighter.IsOperational() || fighter.IsMoving() || fighter.Controlled->CombatController->CanShoot())
    _restsSince = now;
  if (!free) return;

  const float least = manager.AvailabilityInterval;
  if (!fighter.CanRequestMovement()) {
    if (fighter.IsMoving() && fighter.IsOperational()) _wasMoving = true;
    return;
  }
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
  if (manager.PushForward && now >= _nextFlagCheck && fighter.IsStationaryInCover()) {
    _nextFlagCheck = now + std::max(manager.FlagPushCheckInterval, 0.1f);
    if (!fighter.CombatTarget || combatMove)
      push = manager.Places->ShouldBotPushForward(&fighter) && !manager.Places->NeedsCover(&fighter);
  }

  if (fighter.BotCorrectionTarget && (!push || manager.Places->FindBotRetaliationTarget(&fighter))) {
    if (now < _nextCorrection) return;
    _nextCorrection = now + Sample(CorrectionInterval);
    fighter.FindBotAttackPosition(fighter.BotCorrectionTarget.Get(), [self = Ref<PVPFakePlayerAI>(this)](bool moved) {
      if (self) self->OnCorrectionReady(moved);
    });
    return;
  }
  if (!fighter.CombatTarget || RestsTooLong()) {
    if (!push && now < _nextAdvance) return;
    _nextAdvance = now + Sample(AdvanceInterval);
    return GoOn();
  }
  if (!combatMove || (!push && now < _nextCombatMovement)) return;
  _nextCombatMovement = now + std::max(Sample(CombatMovementInterval), least);
  if (push || !manager.Places->NeedsCover(&fighter)) fighter.MoveToRandomCombatPosition();
}

// Nothing better was found, and he stands there without an enemy: he goes on.
void PVPFakePlayerAI::OnCorrectionReady(bool moved) {
  if (moved || !EnabledAndActive() || !Controller || !Controller->Manager) return;
  PVPPlayerController& fighter = *Controller;
  PVPmanager& manager = *fighter.Manager;
  if (!fighter.CanRequestMovement() || fighter.CombatTarget || manager.Places->NeedsCover(&fighter) ||
      manager.Grenades->IsGrenadeCombatSuppressed(&fighter) || manager.Places->FindBotRetaliationTarget(&fighter))
    return;
  _nextAdvance = Clock::Game() + Sample(AdvanceInterval);
  GoOn();
}

// Also across a crate from an enemy, where neither can hit the other.
bool PVPFakePlayerAI::RestsTooLong() const { return Clock::Game() >= _restsSince + LongestRest; }

// Where nothing ahead is free for long, he looks for something to do beside it, and soon again.
void PVPFakePlayerAI::GoOn() {
  using Side = PVPmanager::NavigationSide;
  if (!RestsTooLong()) return Controller->MoveForwardToTarget();
  _nextAdvance = Clock::Game() + 1;
  Controller->Advance(Random::Range(0, 2) ? Side::Left : Side::Right);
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
