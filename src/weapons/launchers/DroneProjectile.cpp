/*
 * Takes a launched drone through its states one fixed step at a time, and picks the point where
 * its blast counts the most targets. Launch works out the times and heights; the step for the
 * current state then moves _pose, which OnFixedStep hands to the rigidbody. When the wait at the
 * top ends, the search gathers hitboxes around the aim, scores a limited set of points against
 * them, and the drone dives at the best. Explode works once per launch.
 */
#include "weapons/launchers/DroneProjectile.h"

#include "characters/damage/ExplosionUtil.h"
#include "characters/damage/Hitbox.h"
#include "characters/damage/IAlive.h"
#include "engine/audio/AudioSource.h"
#include "weapons/grenades/GrenadeProjectile.h"

using engine::Collider;
using engine::Physics;
using engine::SmoothStep;

namespace {

constexpr float Step = Clock::FixedStep;
// Metres. The best points lie at the very rim of the blast: this far inside it, rounding can't lose their targets.
constexpr float Rim = 0.001f;

}  // namespace

// --- the flight ---
void DroneProjectile::Launch(Vec3 targetPoint) {
  _pose = Self()->World();
  _targetPoint = targetPoint;
  _throwStartPoint = _pose.Position;
  _hoverPoint = _throwStartPoint + Vec3::Up * _throwHeight;
  _visualRest = _visual->Local();
  _stabilizationStartRotation = _pose.Rotation;
  const Vec3 ahead = (targetPoint - _pose.Position).Flat().Normalized();
  // An aim straight above or below leaves no level direction, so the drone keeps the way it faces.
  _flightRotation = ahead == Vec3::Zero ? _pose.Rotation : Quat::Look(ahead);
  _gravity = -Physics::Gravity.y;
  _throwSpeed = std::sqrt(2 * _gravity * _throwHeight);
  // Time up plus time down. With gravity 9.81 and the default heights it leaves at 4.95 m/s, tops
  // out at 1.25 m after 0.50 s and drops 0.15 m in another 0.17 s.
  _stabilizationStartTime = _throwSpeed / _gravity + std::sqrt(2 * _freeFallDistance / _gravity);
  _stateElapsed = _wobblePhase = 0;
  _state = States::Thrown;
}

void DroneProjectile::OnFixedStep() {
  switch (_state) {
    case States::Thrown:
    case States::Falling: Hop(); break;
    case States::Stabilizing: Stabilize(); break;
    case States::Ascending: Ascend(); break;
    case States::Waiting: Wait(); break;
    case States::Striking: Strike(); break;
    case States::Exploded: break;
  }
  // After a dive, Explode has put the object at the blast while _pose still holds the step before;
  // writing it would pull the object back.
  if (_state != States::Exploded) _rigidbody->Self()->SetPose(_pose.Position, _pose.Rotation);
}

void DroneProjectile::Hop() {
  // Capping the time ends the hop at the height where Stabilize begins, _freeFallDistance below
  // _hoverPoint, so there is no jump between them.
  const float t = _stateElapsed = std::min(_stateElapsed + Step, _stabilizationStartTime);
  _pose.Position = _throwStartPoint + Vec3::Up * (_throwSpeed * t - _gravity * t * t / 2);
  _pose.Rotation = Slerp(_stabilizationStartRotation, _flightRotation, SmoothStep(t / _stabilizationStartTime));
  if (_state == States::Thrown && t >= _throwSpeed / _gravity) {
    _state = States::Falling;
    PlaySound(_stabilizationClip, true);
  }
  if (t < _stabilizationStartTime) return;
  _stateElapsed = _wobblePhase = 0;
  _state = States::Stabilizing;
  StabilizationStartedEvent.Raise();
}

void DroneProjectile::Stabilize() {
  _stateElapsed += Step;
  _wobblePhase += Step * 2 * engine::Pi * _stabilizationWobbleFrequency;
  const float done = engine::Advance(0, _stateElapsed, _stabilizationDuration), eased = SmoothStep(done);
  _pose.Position = _hoverPoint - Vec3::Up * (_freeFallDistance * (1 - eased));
  UpdateWobble(1 - eased, _stabilizationWobbleOffset, _stabilizationWobbleRoll);
  if (done < 1) return;
  _state = States::Ascending;
  if (_attackTarget) _attackTarget->ActiveTarget();
  PlaySound(_takeoffClip, false);
}

void DroneProjectile::UpdateWobble(float strength, float maximumOffset, float maximumRollAngle) {
  // Sway and roll run a quarter of a cycle apart. Both are measured from the rest pose, so they
  // don't add up from step to step, and a strength of 0 puts the visual back.
  _visual->SetLocalPosition(_visualRest.Position + Vec3::Right * (std::sin(_wobblePhase) * strength * maximumOffset));
  _visual->SetLocalRotation(_visualRest.Rotation *
                            Quat::Euler(0, 0, -std::cos(_wobblePhase) * strength * maximumRollAngle));
}

void DroneProjectile::Ascend() {
  const Vec3 top = _hoverPoint + Vec3::Up * _flightHeight;
  _pose.Position = MoveTowards(_pose.Position, top, _ascentSpeed * Step);
  if (_pose.Position != top) return;
  _stateElapsed = 0;
  _state = States::Waiting;
}

void DroneProjectile::Wait() {
  if ((_stateElapsed += Step) < _strikeDelay) return;
  // Searching this late weighs the targets where they stand just before the dive, not where they
  // stood at launch.
  _targetPoint = FindOptimalExplosionPoint(_targetPoint);
  _currentStrikeSpeed = 0;
  _state = States::Striking;
  PlaySound(_strikeClip, false);
}

void DroneProjectile::Strike() {
  // Speed builds from 0: the default 16.25 m straight down to the launch height take about 1.5 s
  // and end near 22 m/s, short of the limit of 30.
  _currentStrikeSpeed = engine::MoveTowards(_currentStrikeSpeed, _strikeSpeed, _strikeAcceleration * Step);
  const Vec3 next = MoveTowards(_pose.Position, _targetPoint, _currentStrikeSpeed * Step);
  if (next == _targetPoint) return Explode(_targetPoint);
  // The path is a straight line whichever way the drone faces; the turn is for show. At 180
  // degrees a second, a quarter turn takes half a second.
  const Quat diving = Quat::FromTo(_pose.Rotation.Forward(), _targetPoint - _pose.Position) * _pose.Rotation;
  _pose.Rotation = RotateTowards(_pose.Rotation, diving, _strikeRotationSpeed * Step);
  _pose.Position = next;
}

void DroneProjectile::Explode(Vec3 explosionPosition) {
  // The state changes before anything else, so a second call, even from a listener of the blast,
  // does nothing. Nor does a call before Launch, as the state starts out as Exploded.
  if (std::exchange(_state, States::Exploded) == States::Exploded) return;
  if (_attackTarget) _attackTarget->DisableTarget();
  Self()->SetPosition(explosionPosition);
  if (_explosionPrefab)
    Object::Destroy(Object::Instantiate(_explosionPrefab.Get(), explosionPosition, _explosionPrefab->Rotation()),
                    _explosionEffectLifetime);
  GrenadeBlast blast{_explosionRadius, _explosionForce, _damage, _destructionTier, {}, _explosionRaycasting};
  blast.SetOff(Self(), ExplosionEvent);
}

void DroneProjectile::PlaySound(Ref<engine::AudioClip> clip, bool loop) {
  if (!_audioSource) return;
  // Stopping comes before the clip is checked, so an empty clip still ends a looping one.
  _audioSource->Stop();
  _audioSource->Clip = clip;
  _audioSource->Loop = loop;
  if (clip) _audioSource->Play();
}

// --- where to strike ---
Vec3 DroneProjectile::FindOptimalExplosionPoint(Vec3 aimPoint) {
  // Seen from above and without raycasting, the places that reach a given group form an area
  // bounded by circles around the targets and the aim. Its corners lie where two circles cross, so
  // crossings and centres stand in for scanning the ground. Ten hitboxes give at most 121 points:
  // the aim, 10 centres, 20 crossings with the aim's circle and 90 between pairs.
  FindHitboxes(aimPoint);
  auto centre = [this](size_t i) { return _targetHitboxes[i].Centre; };
  // Scored first, the aim wins a tie, as later points must beat the best.
  Candidate best{aimPoint, CountDamageableTargets(aimPoint)};
  for (size_t i = 0; i < _targetHitboxes.size(); ++i)
    TrySetBestExplosionPoint(GetAllowedExplosionPoint(aimPoint, centre(i)), best);
  for (size_t i = 0; i < _targetHitboxes.size(); ++i) {
    TryAddCircleIntersections(aimPoint, aimPoint, centre(i), best);
    for (size_t j = i + 1; j < _targetHitboxes.size(); ++j)
      TryAddCircleIntersections(aimPoint, centre(i), centre(j), best);
  }
  return best.Point;
}

void DroneProjectile::FindHitboxes(Vec3 aimPoint) {
  _targetHitboxes.clear();
  std::array<Collider*, 512> found;
  // The blast may lie one radius from the aim and reach one more, hence twice the radius: 6 m by
  // default.
  const int count = Physics::OverlapSphere(aimPoint, 2 * _explosionRadius, found);
  for (Collider* collider : std::span(found).first(size_t(count)))
    if (TargetHitbox hitbox; TryGetAliveHitbox(*collider, hitbox) && !IsOwnSide(*hitbox.DamagedObject))
      _targetHitboxes.push_back(hitbox);
}

bool DroneProjectile::TryGetAliveHitbox(Collider& collider, TargetHitbox& hitbox) const {
  // The drone's own collider and those without a Hitbox are left out. What has no IAlive counts as
  // alive.
  const auto* part = collider.Self() == Self() ? nullptr : collider.Get<Hitbox>();
  if (!part) return false;
  Object* damaged = part->GetDamagedObject();
  hitbox = {&collider, damaged ? damaged : collider.Self(), collider.Bounds().Center};
  const auto* health = hitbox.DamagedObject->Get<IAlive>();
  return !health || health->IsAlive();
}

bool DroneProjectile::IsOwnSide(const Object& damaged) const {
  const auto* target = damaged.GetInChildren<AttackTarget>(true);
  // A thing without an AttackTarget is not spared; one with a negative tag or the drone's own tag
  // is.
  return target && (target->Tag < 0 || (_attackTarget && target->Tag == _attackTarget->Tag));
}

bool DroneProjectile::IsInsideExplosionRadius(Vec3 centre, Vec3 point) const {
  return (point - centre).SqrLength() <= _explosionRadius * _explosionRadius;
}

Vec3 DroneProjectile::GetAllowedExplosionPoint(Vec3 aimPoint, Vec3 point) const {
  return MoveTowards(aimPoint, point, _explosionRadius);
}

int DroneProjectile::CountDamageableTargets(Vec3 point) {
  _countedDamagedObjects.clear();
  engine::RayHit hit;
  // An object with several hitboxes scores once. The ray comes last, so it is cast only for
  // hitboxes in reach whose object isn't counted yet.
  for (const TargetHitbox& each : _targetHitboxes)
    if (IsInsideExplosionRadius(point, each.Centre) &&
        !std::ranges::count(_countedDamagedObjects, each.DamagedObject) &&
        (!_explosionRaycasting || ExplosionUtil::CastToTarget(point, each.Collider.Get(), hit)))
      _countedDamagedObjects.push_back(each.DamagedObject);
  return int(_countedDamagedObjects.size());
}

void DroneProjectile::TrySetBestExplosionPoint(Vec3 point, Candidate& best) {
  if (const int score = CountDamageableTargets(point); score > best.Score) best = {point, score};
}

// The two points, at the aim's height, that just reach both a and b as seen from above.
void DroneProjectile::TryAddCircleIntersections(Vec3 aimPoint, Vec3 a, Vec3 b, Candidate& best) {
  const Vec3 way = (b - a).Flat();
  const float radius = _explosionRadius - Rim, half = way.Length() / 2;
  // With one above the other there is no direction to step aside in; more than two radii apart, no
  // point reaches both.
  if (half <= 0 || half > radius) return;
  const Vec3 middle = (a + way / 2).Flat() + Vec3::Up * aimPoint.y;
  // With the aim at the origin and targets 4 m east and 4 m north, half is 2.83 and the step aside
  // 1.00. That gives about (2.7, 2.7), which is 3.8 m out and rejected below, and (1.3, 1.3),
  // which reaches both although the aim reaches neither.
  const Vec3 aside = Vec3{-way.z, 0, way.x}.Normalized() * std::sqrt(radius * radius - half * half);
  for (Vec3 point : {middle + aside, middle - aside})
    if (IsInsideExplosionRadius(aimPoint, point)) TrySetBestExplosionPoint(point, best);
}

void DroneProjectile::Describe(Type<DroneProjectile>& type) {
  using Me = DroneProjectile;
  // Lists the authored fields and the two events; values of a flight in progress are left out, as
  // Launch and the steps set them.
  type.Field("_rigidbody", &Me::_rigidbody);
  type.Field("_visual", &Me::_visual);
  type.Field("_attackTarget", &Me::_attackTarget);
  type.Field("_audioSource", &Me::_audioSource);
  type.Field("_stabilizationClip", &Me::_stabilizationClip);
  type.Field("_takeoffClip", &Me::_takeoffClip);
  type.Field("_strikeClip", &Me::_strikeClip);
  type.Field("_throwHeight", &Me::_throwHeight);
  type.Field("_freeFallDistance", &Me::_freeFallDistance);
  type.Field("_stabilizationDuration", &Me::_stabilizationDuration);
  type.Field("_stabilizationWobbleFrequency", &Me::_stabilizationWobbleFrequency);
  type.Field("_stabilizationWobbleOffset", &Me::_stabilizationWobbleOffset);
  type.Field("_stabilizationWobbleRoll", &Me::_stabilizationWobbleRoll);
  type.Field("_flightHeight", &Me::_flightHeight);
  type.Field("_ascentSpeed", &Me::_ascentSpeed);
  type.Field("_strikeDelay", &Me::_strikeDelay);
  type.Field("_strikeAcceleration", &Me::_strikeAcceleration);
  type.Field("_strikeRotationSpeed", &Me::_strikeRotationSpeed);
  type.Field("_strikeSpeed", &Me::_strikeSpeed);
  type.Field("_explosionPrefab", &Me::_explosionPrefab);
  type.Field("_explosionEffectLifetime", &Me::_explosionEffectLifetime);
  type.Field("_explosionRadius", &Me::_explosionRadius);
  type.Field("_explosionForce", &Me::_explosionForce);
  type.Field("_damage", &Me::_damage);
  type.Field("_destructionTier", &Me::_destructionTier);
  type.Field("_explosionRaycasting", &Me::_explosionRaycasting);
  type.Field("StabilizationStartedEvent", &Me::StabilizationStartedEvent);
  type.Field("ExplosionEvent", &Me::ExplosionEvent);
}
