/*
 * Simulates a train whose first carriage follows a target speed while the others are dragged along
 * once the slack in their couplings is used up. Initialize turns the authored carriages into the
 * running state in _carriages; while that is empty, the other methods have nothing to work on.
 * StartTrain only sets the target speed, and OnLateFrame does the moving: first the travel of each
 * carriage, then the poses, then the sound, which may follow the last carriage. Poses are built
 * from the rest pose each time, so errors don't add up.
 */
#include "world/trains/TrainMovementSimulator.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "world/trains/MovementSound.h"
#include "world/trains/TrainOrder.h"

using engine::Pi;
using Train = TrainMovementSimulator;

void Train::OnValidate() {
  // Acceleration and braking are divisors in DriveLocomotive, and without damping a jolt would
  // never end.
  for (float* positive : {&cruisingSpeed, &acceleration, &braking, &joltFrequency, &joltDamping})
    *positive = std::max(*positive, 0.01f);
  for (float* amount : {&locomotiveAnimationSpeedAtCruisingSpeed, &movementFadeInSeconds, &movementFadeOutSeconds})
    *amount = std::max(*amount, 0.f);
  couplingSlack = std::max(couplingSlack, 0.001f);
  couplingPitchRange = MovementSound::ClampPitches(couplingPitchRange);
  couplingPitchRange.y = std::max(couplingPitchRange.x, couplingPitchRange.y);
  soundMaxDistance = std::max(soundMinDistance, soundMaxDistance);
  movementPitchRange = MovementSound::ClampPitches(movementPitchRange);
}

void Train::CollectCarriages() {
  // The authored list is left alone once the running state has been made from it, so that the two
  // stay in step.
  if (!_carriages.empty()) return;
  carriages.clear();
  // The order of the children becomes the order of the train, front to back.
  for (Object* child : Self()->Children())
    if (!movementAudioSource || child != movementAudioSource->Self()) carriages.push_back(child);
}

bool Train::Initialize() {
  // Makes repeated calls harmless; StartTrain makes one each time.
  if (!_carriages.empty()) return true;
  if (carriages.empty()) CollectCarriages();
  if (carriages.empty() || localDirection.SqrLength() < 0.0001f) {
    Log::Error("TrainMovementSimulator needs carriages and a non-zero direction.", this);
    return false;
  }
  // All bodies are checked before the first is taken over, so a failure leaves _carriages empty.
  // They must be direct children because their poses are written in the root's space, and a body
  // listed twice would be posed twice.
  for (const Ref<Object>& body : carriages)
    if (!body || body->Parent() != Self() || std::ranges::count(carriages, body) > 1) {
      Log::Error("Train carriages must be unique direct children of the train root, ordered front to back.", this);
      return false;
    }
  _direction = localDirection.Normalized();
  // The axis across the train: direction (0, 0, 1) gives (1, 0, 0). A vertical direction has no
  // such axis, and the next line falls back to the right.
  _pitchAxis = Cross(Vec3::Up, _direction).Normalized();
  if (_pitchAxis == Vec3::Zero) _pitchAxis = Vec3::Right;
  _initialRootPosition = Self()->Position();
  for (const Ref<Object>& body : carriages) {
    Carriage& carriage = _carriages.emplace_back();
    carriage.Body = body;
    carriage.RestPosition = body->LocalPosition();
    carriage.RestRotation = body->LocalRotation();
  }
  // The animator is held still until Animate gives it a speed; the old values are kept for
  // OnDestroy.
  if (locomotiveAnimator) {
    _animatorSpeedBefore = std::exchange(locomotiveAnimator->Speed, 0);
    _rootMotionBefore = std::exchange(locomotiveAnimator->RootMotion, false);
  }
  if (movementAudioSource) PrepareMovementSound();
  return true;
}

void Train::PrepareMovementSound() {
  Object* place = movementAudioSource->Self();
  // PlaceMovementSound moves this object, so it must not carry the train or be a carriage. A
  // refused source leaves _movementSound unset, and the train runs without that sound.
  if (Self()->IsBelow(place) || std::ranges::count(carriages, Ref<Object>(place)))
    return Log::Warning(
        "Movement Audio Source must be on a separate object, not on the train root or a carriage itself.", this);
  _movementSound = movementAudioSource;
  _movementMaxVolume = _movementSound->Volume;
  // The place and direction are kept in the world, so the sound can stay there while the train
  // moves on.
  _movementAudioAnchor = place->Position();
  _movementAudioDirection = Self()->VectorToWorld(_direction).Normalized();
  MovementSound::Silence(*_movementSound, movementPitchRange);
}

void Train::OnStart() {
  if (playOnStart && !_carriages.empty()) StartTrain();
}

// The speed outlives being disabled, so the animation picks up where OnDisable stopped it. The
// sound is resumed by the next late frame.
void Train::OnEnable() { Animate(ShareOf(_currentSpeed)); }

void Train::OnDisable() {
  Animate(0);
  if (_movementSound) _movementSound->Pause();
  StopCouplings();
}

void Train::OnDestroy() {
  if (_carriages.empty()) return;
  if (locomotiveAnimator) {
    locomotiveAnimator->Speed = _animatorSpeedBefore;
    locomotiveAnimator->RootMotion = _rootMotionBefore;
  }
  if (_movementSound) _movementSound->Stop();
  // These objects hang below the carriages, which may outlive this component.
  for (const Carriage& carriage : _carriages)
    if (carriage.CouplingSource) Object::Destroy(carriage.CouplingSource->Self());
}

void Train::StartTrain() {
  if (!Initialize()) return;
  // The speed itself climbs in DriveLocomotive. Nothing stops a call while the train is going, and
  // onTrainStarted is then raised again.
  _targetSpeed = cruisingSpeed;
  if (_movementSound) {
    _movementAudioActive = true;
    KeepMovementSoundPlaying();
  }
  onTrainStarted.Raise();
}

void Train::ResetTrain() {
  if (_carriages.empty()) return;
  _targetSpeed = _simulationTime = _currentSpeed = 0;
  Animate(0);
  if (locomotiveAnimator && locomotiveAnimator->EnabledAndActive() && locomotiveAnimator->Controller) {
    // With its speed at 0 the animator wouldn't show the rewound pose by itself; the update of no
    // length applies it.
    locomotiveAnimator->Rewind();
    locomotiveAnimator->Update(0);
  }
  Self()->SetPosition(_initialRootPosition);
  for (Carriage& carriage : _carriages) {
    carriage.Travel = carriage.Speed = 0;
    // An infinite age means that no jolt is running. Clearing Engaged lets the next start jolt the
    // carriage again.
    carriage.JoltAge = INFINITY;
    carriage.Engaged = false;
    if (carriage.Body)
      carriage.Body->SetLocal({carriage.RestPosition, carriage.RestRotation, carriage.Body->LocalScale()});
  }
  StopCouplings();
  _movementAudioFollowing = _movementAudioActive = false;
  if (!_movementSound) return;
  MovementSound::Silence(*_movementSound, movementPitchRange);
  _movementSound->Self()->SetPosition(_movementAudioAnchor);
}

// --- moving ---
void Train::OnLateFrame() {
  const float step = Clock::GameStep();
  if (_carriages.empty() || step <= 0) return;
  _simulationTime += step;
  // The order matters: carriages are pulled by the travel of the one ahead, and poses are measured
  // against the first.
  DriveLocomotive(step);
  PullCarriages(step);
  for (size_t i = 0; i < _carriages.size(); ++i) PoseCarriage(i, step);
  if (!_movementSound) return;
  FadeMovementSound();
  PlaceMovementSound();
}

void Train::Animate(float share) {
  if (locomotiveAnimator && !_carriages.empty())
    locomotiveAnimator->Speed = locomotiveAnimationSpeedAtCruisingSpeed * share;
}

void Train::DriveLocomotive(float step) {
  const float before = _currentSpeed, rate = before < _targetSpeed ? acceleration : braking;
  _currentSpeed = engine::MoveTowards(before, _targetSpeed, rate * step);
  Animate(ShareOf(_currentSpeed));
  // The part of the step in which the speed still changes; the rest runs at the final speed. From
  // 4.9 to 5 at a rate of 1 in a step of 0.2, that is 0.1 s at a mean of 4.95 and 0.1 s at 5, or
  // 0.995 in all.
  const float changing = std::min(step, std::abs(_currentSpeed - before) / rate);
  const float way = (before + _currentSpeed) / 2 * changing + _currentSpeed * (step - changing);
  _carriages[0].Travel += way;
  _carriages[0].Speed = _currentSpeed;
  // Without moveRoot the train stays in place, while travel, jolts and sway go on as if it moved.
  if (moveRoot && way != 0) Self()->SetPosition(Self()->Position() + Self()->VectorToWorld(_direction * way));
}

void Train::PullCarriages(float step) {
  // Front to back, so one pass carries a pull through the whole train. With a slack of 0.1 and the
  // first carriage at 0.25, the next ones come to 0.15 and 0.05. A travel never shrinks here, so a
  // carriage isn't pushed back.
  for (size_t i = 1; i < _carriages.size(); ++i) {
    Carriage& carriage = _carriages[i];
    const double before = carriage.Travel;
    carriage.Travel = std::max(before, _carriages[i - 1].Travel - couplingSlack);
    carriage.Speed = float(carriage.Travel - before) / step;
    // The exchange is reached only if the carriage has moved, so jolt and sound come with the
    // first pull and not again while Engaged stays set.
    if (carriage.Travel == before || std::exchange(carriage.Engaged, true)) continue;
    carriage.JoltAge = 0;
    PlayCoupling(carriage);
  }
}

void Train::PoseCarriage(size_t index, float step) {
  Carriage& carriage = _carriages[index];
  if (!carriage.Body) return;
  float jolt = 0;
  // A sine that dies away. It is dropped when age times damping exceeds 12, where the factor is
  // about 0.000006; with a damping of 4 that is after 3 s.
  if (std::isfinite(carriage.JoltAge)) {
    carriage.JoltAge += step;
    jolt = std::exp(-carriage.JoltAge * joltDamping) * std::sin(2 * Pi * joltFrequency * carriage.JoltAge);
    if (carriage.JoltAge * joltDamping > 12) carriage.JoltAge = INFINITY;
  }
  // The index shifts the phase so that the carriages don't sway in unison, and the share of
  // cruising speed brings the sway to rest with the train.
  const float share = ShareOf(carriage.Speed), phase = 1.73f * float(index) + 2 * Pi * swayFrequency * _simulationTime;
  // How far it hangs back behind the first carriage. The difference is taken before narrowing to
  // float, so a long journey costs no precision.
  const float along = jolt * joltDistance + float(carriage.Travel - _carriages[0].Travel);
  const float height = share * std::sin(phase) * verticalSway, roll = share * std::sin(0.79f * phase) * rollDegrees;
  // The rest rotation applies first, then roll and pitch about axes of the root's space. The scale
  // is passed through unchanged.
  carriage.Body->SetLocal(
      {carriage.RestPosition + _direction * along + Vec3::Up * height,
       Quat::AngleAxis(jolt * joltPitchDegrees, _pitchAxis) * Quat::AngleAxis(roll, _direction) * carriage.RestRotation,
       carriage.Body->LocalScale()});
}

// --- sounds ---
void Train::PlayCoupling(Carriage& carriage) {
  if (couplingClips.empty() || !carriage.Body) return;
  Ref<AudioClip> clip;
  const size_t count = couplingClips.size(), first = size_t(Random::Range(0, int(count)));
  // Walks round the list from a random start until it meets a clip that is set: with three clips
  // and a start at 2 it tries 2, 0, 1.
  for (size_t i = 0; i < count && !clip; ++i) clip = couplingClips[(first + i) % count];
  if (!clip) return;
  // Made at the carriage's first impact and reused. The mixer is set only now, while distances,
  // pitch and volume are read afresh for each impact.
  if (!carriage.CouplingSource) {
    carriage.CouplingSource = Object::Create("Coupling Impact Audio", carriage.Body.Get())->Add<AudioSource>();
    carriage.CouplingSource->PlayOnEnable = false;
    carriage.CouplingSource->Mixer = couplingMixer;
  }
  AudioSource& source = *carriage.CouplingSource;
  source.MinDistance = soundMinDistance;
  source.MaxDistance = soundMaxDistance;
  source.Pitch = Random::Range(couplingPitchRange.x, couplingPitchRange.y);
  source.Volume = couplingVolume;
  source.PlayOneShot(clip);
}

void Train::StopCouplings() {
  for (const Carriage& carriage : _carriages)
    if (carriage.CouplingSource) carriage.CouplingSource->Stop();
}

void Train::KeepMovementSoundPlaying() {
  // Resuming comes first for a sound that OnDisable has paused; only if that leaves it silent is
  // it played.
  if (!_movementSound->IsPlaying()) _movementSound->Resume();
  if (!_movementSound->IsPlaying()) _movementSound->Play();
}

void Train::FadeMovementSound() {
  AudioSource& source = *_movementSound;
  source.Pitch = engine::Lerp(movementPitchRange.x, movementPitchRange.y, ShareOf(_currentSpeed));
  MovementSound::Fade(source, _movementAudioActive && _targetSpeed > 0, _movementMaxVolume, movementFadeInSeconds,
                      movementFadeOutSeconds);
  if (!_movementAudioActive) return;
  // When the target drops to zero the sound lasts until the train stands and the fade is over;
  // then it is stopped once, and later frames return above.
  if (_targetSpeed > 0 || _currentSpeed > 0 || source.Volume > 0) return KeepMovementSoundPlaying();
  source.Stop();
  _movementAudioActive = false;
}

void Train::PlaceMovementSound() {
  const Object* last = _carriages.back().Body.Get();
  if (last && !_movementAudioFollowing) {
    // How far the last carriage is past the anchor, along the travel. Until it gets there the
    // sound stays put; from then on it rides along until ResetTrain.
    const float beyond = Dot(last->Position() - _movementAudioAnchor, _movementAudioDirection);
    _movementAudioFollowing = beyond >= 0;
    // Keeps only the offset across the travel: with the anchor 3 m beside the track and the
    // carriage 0.2 m past it, the sound moves up by 0.2 m and then stays 3 m to the side.
    _movementAudioFollowOffset = _movementAudioAnchor + _movementAudioDirection * beyond - last->Position();
  }
  if (!_movementAudioFollowing) _movementSound->Self()->SetPosition(_movementAudioAnchor);
  else if (last) _movementSound->Self()->SetPosition(last->Position() + _movementAudioFollowOffset);
}

void Train::Describe(Type<Train>& type) {
  type.Field("carriages", &Train::carriages);
  type.Field("playOnStart", &Train::playOnStart);
  type.Field("moveRoot", &Train::moveRoot);
  type.Field("localDirection", &Train::localDirection);
  type.Field("cruisingSpeed", &Train::cruisingSpeed);
  type.Field("acceleration", &Train::acceleration);
  type.Field("braking", &Train::braking);
  type.Field("couplingSlack", &Train::couplingSlack);
  type.Field("locomotiveAnimator", &Train::locomotiveAnimator);
  type.Field("locomotiveAnimationSpeedAtCruisingSpeed", &Train::locomotiveAnimationSpeedAtCruisingSpeed);
  type.Field("joltDistance", &Train::joltDistance);
  type.Field("joltPitchDegrees", &Train::joltPitchDegrees);
  type.Field("joltFrequency", &Train::joltFrequency);
  type.Field("joltDamping", &Train::joltDamping);
  type.Field("verticalSway", &Train::verticalSway);
  type.Field("rollDegrees", &Train::rollDegrees);
  type.Field("swayFrequency", &Train::swayFrequency);
  type.Field("couplingClips", &Train::couplingClips);
  type.Field("couplingVolume", &Train::couplingVolume);
  type.Field("couplingPitchRange", &Train::couplingPitchRange);
  type.Field("soundMinDistance", &Train::soundMinDistance);
  type.Field("soundMaxDistance", &Train::soundMaxDistance);
  type.Field("couplingMixer", &Train::couplingMixer);
  type.Field("movementAudioSource", &Train::movementAudioSource);
  type.Field("movementFadeInSeconds", &Train::movementFadeInSeconds);
  type.Field("movementFadeOutSeconds", &Train::movementFadeOutSeconds);
  type.Field("movementPitchRange", &Train::movementPitchRange);
  type.Field("onTrainStarted", &Train::onTrainStarted);
  type.Operation("StartTrain", &Train::StartTrain);
  type.Operation("StopTrain", &Train::StopTrain);
  type.Operation("ResetTrain", &Train::ResetTrain);
  type.Operation("CollectCarriages", &Train::CollectCarriages);
  type.LateOrder(TrainOrder::Movement);
}
