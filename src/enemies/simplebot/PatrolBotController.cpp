/*
 * Leads a bot from waypoint to waypoint with a random rest at each, while his own brain is stopped
 * and combat is barred. PatrolIE sends him off and waits for _isDestination, which his motion's
 * DestinationEvent sets. Damage, explosions and the player's shots all end in EndPatrol, which
 * gives him back to his brain. _isStarted says that a patrol is on and outlives a switching off,
 * so OnEnable can take it up again.
 */
#include "enemies/simplebot/PatrolBotController.h"

#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"
#include "core/events/GameEvents.h"
#include "enemies/simplebot/SimpleBot.h"

void PatrolBotController::OnEnable() {
  GameEvents::Explosion.Add(this, &PatrolBotController::OnExplosion);
  GameEvents::PlayerShoot.Add(this, &PatrolBotController::OnPlayerShoot);
  if (_isStarted && !_patrol.Running()) _patrol.Start(this, PatrolIE());  // he was switched off meanwhile
}

void PatrolBotController::OnDisable() {
  GameEvents::Explosion.Remove(this, &PatrolBotController::OnExplosion);
  GameEvents::PlayerShoot.Remove(this, &PatrolBotController::OnPlayerShoot);
}

void PatrolBotController::OnStart() {
  if (PatrolOnStart) StartRoutine(StartIE());
  // Stays subscribed after the patrol, when EndPatrol does nothing.
  Bot->DamageEvent.Add(this, &PatrolBotController::OnDamage);
}

Routine PatrolBotController::StartIE() {
  if (!Bot->Self()->Active()) {
    while (!Bot->Self()->Active()) co_await NextFrame();
    co_await NextFrame();  // until he has started
  }
  StartPatrol();
}

void PatrolBotController::StartPatrol() {
  // Ends a running patrol first, or DestinationEvent would be subscribed twice. Its EndEvent is
  // then raised before the new StartEvent.
  EndPatrol();
  if (!Bot->IsAlive()) return;
  Bot->Stop();
  // Even if something else makes him play, his brain can then start no combat cycle.
  Bot->DisableCombat();
  Bot->Controlled->Motion->DestinationEvent.Add(this, &PatrolBotController::OnDestination);
  _isStarted = true;
  _patrol.Start(this, PatrolIE());
  StartEvent.Raise();
}

Routine PatrolBotController::PatrolIE() {
  for (;;) {
    GoToNextPoint();
    while (!_isDestination) co_await NextFrame();
    co_await Seconds(Random::Range(StayOnWaypointTime, StayOnWaypointTimeMax));
  }
}

void PatrolBotController::GoToNextPoint() {
  // Otherwise the arrival at the last point would count for the next one too.
  _isDestination = false;
  // The remainder below would divide by zero.
  if (WayPoints.empty()) return;
  // From -1 the first is 0; with three points 2 is followed by 3 % 3 = 0.
  _nextPointIndex = (_nextPointIndex + 1) % int(WayPoints.size());
  Bot->Controlled->GoToWalk(WayPoints[size_t(_nextPointIndex)].Get());
}

void PatrolBotController::EndPatrol() {
  // Alarms come in numbers, and only the first one during a patrol has an effect.
  if (!std::exchange(_isStarted, false)) return;
  _patrol.Stop();
  _isDestination = false;
  Bot->Controlled->Motion->DestinationEvent.Remove(this, &PatrolBotController::OnDestination);
  Bot->Controlled->Motion->ForceStop();
  // Combat is allowed again before he plays, so his brain may fight from its first pass.
  Bot->EnableCombat();
  Bot->Play();
  // By now no patrol is on and he is playing, so a listener can send him elsewhere or start a new
  // patrol.
  EndEvent.Raise();
}

void PatrolBotController::Describe(Type<PatrolBotController>& type) {
  type.Field("Bot", &PatrolBotController::Bot);
  type.Field("StayOnWaypointTime", &PatrolBotController::StayOnWaypointTime);
  type.Field("StayOnWaypointTimeMax", &PatrolBotController::StayOnWaypointTimeMax);
  type.Field("WayPoints", &PatrolBotController::WayPoints);
  type.Field("PatrolOnStart", &PatrolBotController::PatrolOnStart);
  type.Field("StartEvent", &PatrolBotController::StartEvent);
  type.Field("EndEvent", &PatrolBotController::EndEvent);
  type.Operation("StartPatrol", &PatrolBotController::StartPatrol);
  type.Operation("EndPatrol", &PatrolBotController::EndPatrol);
  type.Operation("GoToNextPoint", &PatrolBotController::GoToNextPoint);
}
