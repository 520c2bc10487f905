/*
 * Runs the boss as a small state machine that OnFrame steps: travel to TargetPoint, then Fight,
 * which two timers split into burst and pause. A new way point is kept pending by SetNextWayPoint
 * until Fight finds the burst long enough and calls ChangePosition; the next frame then sees a new
 * target and sends him off. Damage comes in through OnDamage and ends in Die, whose _isDead flag
 * stops the frame loop for good.
 */
#include "enemies/boss/Bot_Boss_1.h"

#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"

constexpr float AimedAngle = 20;  // degrees

void Bot_Boss_1::OnCreate() {
  Controlled->Initialize();
  if (SetupFaction) SetFaction(SetupFaction->Faction);
}

void Bot_Boss_1::OnStart() {
  for (const Object* child : Self()->Children())
    if (auto* weapon = child->Get<Weapon>()) return Controlled->EquipController->ForceSelectWeapon(weapon);
}

// A null point arms the change too: ChangePosition then keeps the old TargetPoint, but Fight still
// starts a new burst.
void Bot_Boss_1::SetNextWayPoint(WayPoint* point) {
  _nextWayPoint = point;
  _needChangePosition = true;
}

void Bot_Boss_1::ChangePosition() {
  if (_nextWayPoint) TargetPoint = _nextWayPoint;
  _needChangePosition = false;
}

void Bot_Boss_1::OnFrame() {
  if (_isDead) return;
  HumanoidMotion& motion = *Controlled->Motion;
  // Cleared first, so he holds his fire while he runs, pauses or has no target; Fight alone sets
  // it again.
  Controlled->Input->Shooting = false;
  if (!TargetPoint) return;
  // The order to move is given once per target; repeating it in each frame would start the way
  // anew.
  if (motion.GetCurrentTarget() != TargetPoint.Get()) {
    motion.SetMoveMode(HumanoidMotion::MoveModes::Run);  // a scene may have had him walk
    motion.MoveToPoint(TargetPoint.Get());
  }
  if (motion.State == HumanoidMotion::MotionState::Destination) Fight();
}

bool Bot_Boss_1::Face() {
  const Vec3 way = Controlled->Body->IKController->LookAtPoint->Position() - Self()->Position();
  // The angle about the vertical axis, 0 along +z: a way of (1, 0, 1) gives 45 degrees.
  const float heading = std::atan2(way.x, way.z) * engine::RadToDeg;
  if (std::abs(engine::DeltaAngle(heading, Self()->Angles().y)) <= AimedAngle) return true;
  // Turns by a share of what is left, so he slows as he comes round: at speed 3 and a step of 0.02
  // s that is 6 percent, or 5.4 of 90 degrees. Within AimedAngle he no longer turns.
  Self()->SetRotation(Slerp(Self()->Rotation(), Quat::Euler(0, heading, 0), Clock::GameStep() * RotationSpeed));
  return false;
}

void Bot_Boss_1::Fight() {
  const bool bodyAimed = Face();
  const float step = Clock::GameStep();
  // The burst's time runs even while he is still turning, so a long turn costs him shots.
  if (_shootTimer < ShootTime) {
    _shootTimer += step;
    Controlled->Input->Shooting = bodyAimed;
    if (_shootTimer >= ShootTime) TakeAimEvent.Raise(StayTime);
  } else if (_stayTimer < StayTime) {
    _stayTimer += step;
  } else {
    _shootTimer = _stayTimer = 0;
  }

  // _shootTimer keeps its full value through the pause, so a pending change is carried out then as
  // well. MinimumShootTimeBeforChangePosition has to stay below ShootTime, or the change may never
  // come.
  if (!_needChangePosition || _shootTimer <= MinimumShootTimeBeforChangePosition) return;
  _shootTimer = _stayTimer = 0;
  Controlled->Input->Shooting = false;
  ChangePosition();
}

DamageResult Bot_Boss_1::OnDamage(DamageData damage) {
  if (!IsAlive()) return DamageResult::Rejected;
  _health -= damage.Value;
  Controlled->Animation->HinRandom();
  DamageEvent.Raise(damage);
  IHealthChangedEvent.Raise(_health);
  // Less than one point counts as dead: 100 less 99.5 leaves 0.5, and Die makes that 0 so that
  // IsAlive agrees.
  if (_health < 1 && !_isDead) Die(damage);  // a listener may have killed him already
  return DamageResult::Applied;
}

void Bot_Boss_1::Die(const DamageData& damage) {
  // Both are set before the events go out: a listener that hurts him again is rejected, and one
  // that asks IsComplete through ConditionEvent gets true.
  _health = 0;
  _isDead = true;
  Controlled->Motion->ForceStop();
  Controlled->Input->Shooting = false;
  LetGoOfWeapon(*Controlled);
  if (SelfTarget) SelfTarget->DisableTarget();
  DeadEvent.Raise(damage);
  Controlled->Motion->Disable();
  ConditionEvent.Raise(this);
}

void Bot_Boss_1::Describe(Type<Bot_Boss_1>& type) {
  using Me = Bot_Boss_1;
  type.Base<BotBase>();
  type.Implements<IDamageable>();
  type.Implements<IAlive>();
  type.FrameOrder(engine::Order::Input);
  type.Field("Health", &Me::_health);
  type.Field("MaxHealth", &Me::_maxHealth);
  type.Field("IHealthChangedEvent", &Me::IHealthChangedEvent);
  type.Field("DeadEvent", &Me::DeadEvent);
  type.Field("DamageEvent", &Me::DamageEvent);
  type.Field("TargetPoint", &Me::TargetPoint);
  type.Field("RotationSpeed", &Me::RotationSpeed);
  type.Field("ShootTime", &Me::ShootTime);
  type.Field("StayTime", &Me::StayTime);
  type.Field("MinimumShootTimeBeforChangePosition", &Me::MinimumShootTimeBeforChangePosition);
  type.Operation("SetNextWayPoint", &Me::SetNextWayPoint);
  type.Operation("ChangePosition", &Me::ChangePosition);
}
