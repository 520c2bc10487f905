/*
 * Walks a humanoid round a list of points until he is killed. The brain routine gives one movement
 * order at a time and waits for arrival, while OnDamage keeps the health, raises the events and
 * stops the brain on death.
 */
#include "enemies/simplebot/SimplePatrolBot.h"

#include "characters/animation/HumanoidAnimation.h"
#include "characters/covers/WayPoint.h"
#include "characters/humanoid/Humanoid.h"

void SimplePatrolBot::OnCreate() { Controlled->Initialize(); }

// Starts the brain in his first frame, and again when he was switched off.
void SimplePatrolBot::OnFrame() {
  if (_isAlive && !TargetPoints.empty() && !_brainCor.Running()) _brainCor.Start(this, BrainIE());
}

Routine SimplePatrolBot::BrainIE() {
  for (;;) {
    // The counter outlives the routine and wraps: three points give 0, 1, 2, 0. If he is switched
    // off on the way to 1, he goes on to 2.
    Controlled->GoTo(TargetPoints[_next++ % TargetPoints.size()].Get());
    while (Controlled->Motion->State != HumanoidMotion::MotionState::Destination) co_await NextFrame();
    co_await Seconds(StayTime);
  }
}

DamageResult SimplePatrolBot::OnDamage(DamageData damage) {
  if (!_isAlive) return DamageResult::Rejected;
  _health -= damage.Value;
  Controlled->Animation->HinRandom();
  OnDamageEvent.Raise(damage.Value, damage.Direction, damage.Point, damage.HitObject.Get());
  IHealthChangedEvent.Raise(_health);
  // Less than one point is death: 100 minus 99.5 leaves 0.5 and kills. Life is asked again because
  // a listener above may have dealt a deadly hit itself.
  if (_health < 1 && _isAlive) {
    _health = 0;
    _isAlive = false;
    // The brain stops before the motion, so it can't order another walk.
    _brainCor.Stop();
    Controlled->Motion->ForceStop();
    DeadEventPhysics.Raise(damage.Direction, damage.Point, damage.HitObject.Get());
    ConditionEvent.Raise(this);
  }
  return DamageResult::Applied;
}

void SimplePatrolBot::Describe(Type<SimplePatrolBot>& type) {
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("Controlled", &SimplePatrolBot::Controlled);
  type.Field("TargetPoints", &SimplePatrolBot::TargetPoints);
  type.Field("StayTime", &SimplePatrolBot::StayTime);
  type.Field("Health", &SimplePatrolBot::_health);
  type.Field("MaxHealth", &SimplePatrolBot::_maxHealth);
  type.Field("IHealthChangedEvent", &SimplePatrolBot::IHealthChangedEvent);
  type.Field("DeadEventPhysics", &SimplePatrolBot::DeadEventPhysics);
  type.Field("OnDamageEvent", &SimplePatrolBot::OnDamageEvent);
}
