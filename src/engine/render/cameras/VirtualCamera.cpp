/*
 * Moves the real camera by way of virtual ones. Once a frame the brain picks the enabled virtual
 * camera with the highest Priority, lets it Shoot, blends over from the one before, adds the shake
 * of running impulses, and writes pose and Fov. The virtual cameras move their own objects while
 * shooting, and impulses lie in one list that every brain reads.
 */
#include "engine/render/cameras/VirtualCamera.h"

#include "engine/scene/Order.h"

namespace engine {

// --- virtual cameras -------------------------------------------------------------------------------------------------
namespace {
// In the order of enabling, which decides between equal priorities.
std::vector<VirtualCameraBase*> all;
}

void VirtualCameraBase::OnEnable() { all.push_back(this); }
void VirtualCameraBase::OnDisable() { std::erase(all, this); }

void VirtualCameraBase::Describe(Type<VirtualCameraBase>& type) {
  type.Field("Priority", &VirtualCameraBase::Priority);
  type.Operation("SetPriority", &VirtualCameraBase::SetPriority);
}

void VirtualCamera::OnEnable() {
  VirtualCameraBase::OnEnable();
  _fresh = true;
}

// Moves this camera's own object on by step and returns the result. The first shot after enabling
// jumps straight to its goal; later ones are damped from where the object stands.
CameraShot VirtualCamera::Shoot(float step) {
  Vec3 position = Self()->Position();
  Quat rotation = Self()->Rotation();
  if (Follow) {
    Vec3 wanted = Follow->Position() + Follow->Rotation() * FollowOffset;
    position = _fresh || FollowDamping <= 0 ? wanted : SmoothDamp(position, wanted, _speed, FollowDamping, step);
  }
  if (LookAt) {
    // Uses the position already damped above, so the camera aims from where it will really stand.
    // Angles are taken apart to damp yaw and pitch separately, and roll is set to 0.
    Vec3 way = LookAt->Position() + LookAtOffset - position, wanted = Quat::Look(way).EulerAngles(),
         now = rotation.EulerAngles();
    // Within a millimetre of the target there is no direction to look in, so the rotation stays.
    if (way.SqrLength() > 1e-6f) {
      if (!_fresh && HorizontalDamping > 0)
        wanted.y = SmoothDampAngle(now.y, wanted.y, _yawSpeed, HorizontalDamping, step);
      if (!_fresh && VerticalDamping > 0)
        wanted.x = SmoothDampAngle(now.x, wanted.x, _pitchSpeed, VerticalDamping, step);
      rotation = Quat::Euler(wanted.x, wanted.y, 0);
    }
  }
  // After a jump, damping starts from rest instead of with a speed left from before.
  if (_fresh) _speed = {}, _yawSpeed = _pitchSpeed = 0;
  _fresh = false;
  // With neither target, the pose belongs to whoever moves the object.
  if (Follow || LookAt) Self()->SetPose(position, rotation);
  return {position, rotation, Fov};
}

void VirtualCamera::Describe(Type<VirtualCamera>& type) {
  type.Base<VirtualCameraBase>();
  type.Field("Fov", &VirtualCamera::Fov);
  type.Field("Follow", &VirtualCamera::Follow);
  type.Field("FollowOffset", &VirtualCamera::FollowOffset);
  type.Field("FollowDamping", &VirtualCamera::FollowDamping);
  type.Field("LookAt", &VirtualCamera::LookAt);
  type.Field("LookAtOffset", &VirtualCamera::LookAtOffset);
  type.Field("HorizontalDamping", &VirtualCamera::HorizontalDamping);
  type.Field("VerticalDamping", &VirtualCamera::VerticalDamping);
  type.Operation("SetLookAt", &VirtualCamera::SetLookAt);
  type.Operation("SetFollow", &VirtualCamera::SetFollow);
  type.Operation("SetFov", &VirtualCamera::SetFov);
}

// --- the brain -------------------------------------------------------------------------------------------------------
void CameraBrain::OnLateFrame() {
  if (!Manual) Update();
}

void CameraBrain::Update() {
  Camera* camera = Output();
  // A second call in the same frame does nothing, so that damping and blending don't advance
  // twice.
  if (!camera || _frame == Clock::Frame()) return;
  _frame = Clock::Frame();
  VirtualCameraBase* wanted = nullptr;
  for (VirtualCameraBase* each : all)
    if (!wanted || each->Priority >= wanted->Priority) wanted = each;
  if (!wanted) return;

  float step = Clock::GameStep();
  if (_live != wanted) {
    // Without a camera before, the blend starts from where the brain's object stands now.
    if (!_live) _shown = {Self()->Position(), Self()->Rotation(), camera->Fov};
    _duration = _fresh ? 0 : DefaultBlend;
    // 1 means that the blend is over: with no duration the picture cuts at once.
    _blend = _duration > 0 ? 0 : 1;
    _fresh = false;
    // The old camera may go on moving: the way over begins beside it, where the picture is now.
    _last = _live;
    _start = _shown;
    if (_last) {
      CameraShot old = _last->Shoot(0);
      // From here on _start holds a difference to the old camera. If the picture shows Fov 50
      // while the old camera has 60, it keeps -10, and 60 - 10 gives 50 again below, so a switch
      // in the middle of a blend doesn't jump.
      _start = {_shown.Position - old.Position, old.Rotation.Inverse() * _shown.Rotation, _shown.Fov - old.Fov};
    }
    _live = wanted;
  }

  CameraShot shot = wanted->Shoot(step);
  if (_blend < 1) {
    _blend = Advance(_blend, step, _duration);
    CameraShot from = _start;
    // Only while blending does the old camera still shoot; afterwards it rests.
    if (_last) {
      CameraShot old = _last->Shoot(step);
      from = {old.Position + _start.Position, old.Rotation * _start.Rotation, old.Fov + _start.Fov};
    }
    float part = SmoothStep(_blend);
    shot = {Lerp(from.Position, shot.Position, part), Slerp(from.Rotation, shot.Rotation, part),
            Lerp(from.Fov, shot.Fov, part)};
  }
  // Kept without the shake, or the next blend would start from a shaken pose.
  _shown = shot;
  Vec3 shake = TakesImpulses ? ImpulseSource::Shake(shot.Position) : Vec3();
  // The shake moves along the camera's own axes and tilts it too: a shake of (0.1, 0.2, 0) turns
  // pitch by 2.4 and yaw by 1.2.
  Self()->SetPose(shot.Position + shot.Rotation * shake,
                  shot.Rotation * Quat::Euler(shake.y * 12, shake.x * 12, shake.z * 20));
  camera->Fov = shot.Fov;
}

void CameraBrain::Describe(Type<CameraBrain>& type) {
  type.Field("DefaultBlend", &CameraBrain::DefaultBlend);
  type.Field("Manual", &CameraBrain::Manual);
  type.Field("TakesImpulses", &CameraBrain::TakesImpulses);
  type.Operation("SetDefaultBlend", &CameraBrain::SetDefaultBlend);
  type.LateOrder(Order::CameraSwitcher + 100);
}

// --- impulses --------------------------------------------------------------------------------------------------------
namespace {

struct Impulse {
  Vec3 Place;
  double Start;
  float Duration, Force, Frequency, Range, Seed;
};
std::vector<Impulse> impulses = [] {
  std::vector<Impulse> room;
  room.reserve(32);  // so that a shake asks for no memory
  return room;
}();

}  // namespace

// Sweeps out finished impulses first, so the list doesn't grow with time. The settings are copied:
// changing the source later leaves a running impulse as it was.
void ImpulseSource::GenerateImpulse(float strength) {
  double now = Clock::Game();
  std::erase_if(impulses, [now](const Impulse& impulse) { return now >= impulse.Start + impulse.Duration; });
  if (strength <= 0 || Duration <= 0) return;
  // The seed grows with the number of running impulses, 0, 7.3, 14.6, so that several at once
  // don't swing in step.
  impulses.push_back(
      {Self()->Position(), now, Duration, Force * strength, Frequency, Range, float(impulses.size()) * 7.3f});
}

// Adds up the impulses of all sources as felt at position. Halfway through its Duration, and 5
// metres away with Range 20, an impulse has 0.5 * 0.5 * 0.75 = 0.1875 of its Force. A Range of 0
// is felt everywhere in full.
Vec3 ImpulseSource::Shake(Vec3 position) {
  Vec3 sum;
  for (const Impulse& impulse : impulses) {
    float time = float(Clock::Game() - impulse.Start), left = 1 - time / impulse.Duration;
    float near = impulse.Range > 0 ? 1 - Distance(position, impulse.Place) / impulse.Range : 1;
    if (time < 0 || left <= 0 || near <= 0) continue;
    float size = impulse.Force * left * left * near, at = time * impulse.Frequency * 2 * Pi + impulse.Seed;
    // Each axis swings at a rate of its own, so the path doesn't look like a line; up and down is
    // the strongest.
    sum += Vec3{std::sin(at * 0.83f + impulse.Seed), std::cos(at), std::sin(at * 0.61f)} * size * Vec3{0.6f, 1, 0.3f};
  }
  return sum;
}

void ImpulseSource::Describe(Type<ImpulseSource>& type) {
  type.Field("Force", &ImpulseSource::Force);
  type.Field("Duration", &ImpulseSource::Duration);
  type.Field("Frequency", &ImpulseSource::Frequency);
  type.Field("Range", &ImpulseSource::Range);
  type.Operation("GenerateImpulse", static_cast<void (ImpulseSource::*)(float)>(&ImpulseSource::GenerateImpulse));
}

}  // namespace engine
