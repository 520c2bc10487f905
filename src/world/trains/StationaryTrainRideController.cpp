/*
 * Runs the ride as a chain of phases from Ready to Finished and turns the way made in each frame
 * into scrolling land, camera impulses and wheel sound. OnCreate checks the settings and prepares
 * scroller and sound; after that StartTrain and StopTrain merely change the phase. The rest
 * happens in OnLateFrame: Advance yields the way, the new distance goes to the scroller, and Shake
 * and Sound read the new speed. StopTrain gets the place of arrival from the scroller, and Advance
 * reckons back from it where to brake.
 */
#include "world/trains/StationaryTrainRideController.h"

#include "engine/audio/AudioSource.h"
#include "engine/navigation/NavSurface.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "world/trains/MovementSound.h"
#include "world/trains/StationaryTrainEnvironmentScroller.h"
#include "world/trains/TrainOrder.h"

void StationaryTrainRideController::OnValidate() {
  // These four are divisors in Advance, Shake or StopTrain and must stay above zero; the fade
  // times below may be zero.
  for (float* positive : {&_cruisingSpeed, &_acceleration, &_braking, &_impulseFadeOutSeconds})
    *positive = std::max(*positive, 0.01f);
  for (float* seconds : {&_movementFadeInSeconds, &_movementFadeOutSeconds}) *seconds = std::max(*seconds, 0.f);
  _movementPitchRange = MovementSound::ClampPitches(_movementPitchRange);
}

void StationaryTrainRideController::OnCreate() {
  // Read before Prepare, which needs it for TravelDirection. The ride becomes Current only when
  // Prepare has succeeded.
  _trainRotation = Self()->Rotation();
  if (Prepare()) Current = this;
  else SetEnabled(false);
}

bool StationaryTrainRideController::Prepare() {
  // Written as a negated test so that NaN fails too; std::max in OnValidate lets it through.
  if (!_movementImpulseSource || !(_cruisingSpeed > 0 && _acceleration > 0 && _braking > 0) ||
      (_environmentScroller && _localPlayerViewDirection.SqrLength() < 0.0001f)) {
    Log::Error(
        "Assign a movement impulse source, positive motion settings, and a non-zero view direction when using a "
        "scroller.",
        this);
    return false;
  }
  if (_movementAudioSource && !_movementAudioSource->Clip) {
    Log::Error("The movement audio source must have an audio clip.", this);
    return false;
  }
  // Both directions are in the train's own space, so its rotation plays no part. A view along (0,
  // 0, 1) gives 1, and -1 when the travel is reversed.
  const float viewAlignment = Dot(LocalTravelDirection(), LocalPlayerViewDirection());
  if (_environmentScroller && !_environmentScroller->Initialize(TravelDirection(), _trainRotation, viewAlignment))
    return false;
  if (AudioSource* source = _movementAudioSource.Get()) {
    // Taken before the source is silenced, because Sound needs the authored volume as the goal of
    // its fade.
    _movementMaxVolume = source->Volume;
    source->Loop = true;
    source->PlayOnEnable = false;
    MovementSound::Silence(*source, _movementPitchRange);
  }
  Install(_startNavMeshData.Get());
  return true;
}

void StationaryTrainRideController::Install(engine::NavMesh* data) {
  if (_navMeshSurface && data) _navMeshSurface->SetBaked(data);
}

void StationaryTrainRideController::OnStart() {
  if (_startMode != StartMode::Manual) StartTrain();
}

void StationaryTrainRideController::OnEnable() {
  // In Ready nothing has been played yet, so there is nothing to take up again.
  if (!_movementAudioSource || _state == RideState::Ready) return;
  _movementAudioSource->Resume();
  // A source that was switched off together with the ride has forgotten what it played.
  if (IsMoving() && !_movementAudioSource->IsPlaying()) _movementAudioSource->Play();
}

void StationaryTrainRideController::OnDisable() {
  if (_movementAudioSource) _movementAudioSource->Pause();
}

void StationaryTrainRideController::StartTrain() {
  // No phase leads back to Ready, so a second call does nothing.
  if (!EnabledAndActive() || _state != RideState::Ready) return;
  Install(_finishNavMeshData.Get());
  const bool cruising = _startMode == StartMode::Cruising;
  _speed = cruising ? _cruisingSpeed : 0;
  _state = cruising ? RideState::Cruising : RideState::Accelerating;
  _impulseElapsed = _movementImpulseSource->Duration;  // the first comes at once
  if (AudioSource* source = _movementAudioSource.Get()) {
    source->Volume = 0;
    source->Pitch = Pitch();
    source->SetSample(_isAudioOffsetRandom ? Random::Range(0, source->Clip->Samples()) : 0);
    source->Play();
  }
}

void StationaryTrainRideController::StopTrain() {
  // Once Approaching, further calls end here, which matters because ScheduleFinish throws the
  // second time.
  if (!EnabledAndActive() || (_state != RideState::Accelerating && _state != RideState::Cruising)) return;
  if (!_environmentScroller || !_environmentScroller->HasFinish())
    return Log::Error("Cannot stop the train: assign an environment scroller with a finish block.", this);
  // The way needed to reach cruising speed and then brake to a stand, since the train still speeds
  // up while Approaching. With speed 5, acceleration 0.35 and braking 0.6 it is 25 / 1.2 = 20.8 m
  // when already cruising, and 25 / 0.7 = 35.7 m more from a standstill.
  const double top = double(_cruisingSpeed) * _cruisingSpeed;
  const double toCruiseAndBrake = top / (2. * _braking) + (top - _speed * _speed) / (2. * _acceleration);
  _arrivalDistance = _environmentScroller->ScheduleFinish(_distance, toCruiseAndBrake);
  _state = RideState::Approaching;
}

void StationaryTrainRideController::OnLateFrame() {
  if (Clock::GameStep() <= 0) return;
  // One long frame can pass through several phases. The comparison with the phase before relies on
  // the numeric order of RideState, and raises BrakingEvent even if the train brakes and stands
  // within the same step.
  const RideState before = _state;
  const double way = Advance(Clock::GameStep());
  _distance += way;
  if (way != 0 && _environmentScroller) _environmentScroller->ScrollTo(_distance);
  Shake();
  Sound();
  if (before < RideState::Braking && _state >= RideState::Braking) BrakingEvent.Raise();
  if (before != RideState::Finished && _state == RideState::Finished) ConditionEvent.Raise(this);
}

// Phase by phase, each to its exact end.
double StationaryTrainRideController::Advance(double seconds) {
  using enum RideState;
  double way = 0;
  // Each pass covers at most one phase and takes its time off the step; what is left goes to the
  // next phase. From a standstill at 0.35, cruising speed 5 comes after 14.29 s, and a frame that
  // straddles this moment is split there.
  while (seconds > 0 && IsMoving()) {
    // Cruising has no end of its own, so it takes all the remaining time.
    if (_state == Cruising) return way + seconds * _speed;
    double spent;
    if (_state == Braking) {
      const double toStand = _speed / _braking;
      spent = std::min(seconds, toStand);
      // An exact comparison is right here, because std::min returns one of its two arguments
      // unchanged.
      if (spent == toStand) {
        _speed = 0;
        _state = Finished;
        // Replaces the sum in way: _distance grows only after this call, so the difference also
        // covers what earlier passes of this loop have made, and the ride ends at the arrival
        // distance.
        return _arrivalDistance - _distance;  // whatever rounding has left
      }
      // Uses the speed at the start of the span, so it must come before the speed is lowered. From
      // 5 at 0.6 the whole braking takes 8.33 s and 20.8 m.
      way += spent * _speed - 0.5 * _braking * spent * spent;
      _speed -= spent * _braking;
    } else if (_state == Accelerating || _speed < _cruisingSpeed) {
      const double toCruise = (_cruisingSpeed - _speed) / _acceleration;
      spent = std::min(seconds, toCruise);
      way += spent * _speed + 0.5 * _acceleration * spent * spent;
      // Set to the exact value rather than summed; a speed left a hair below would keep an
      // Approaching train in this branch.
      _speed = spent == toCruise ? _cruisingSpeed : _speed + spent * _acceleration;
      if (spent == toCruise && _state == Accelerating) _state = Cruising;
    } else {
      // What remains before the braking point, less the way already made in this call. Rounding
      // can make it slightly negative, hence the clamp below, without which time would run
      // backwards.
      const double room = _arrivalDistance - _distance - way - _speed * _speed / (2. * _braking);
      const double toBrake = std::max(room, 0.) / _speed;
      spent = std::min(seconds, toBrake);
      way += spent * _speed;
      // This may happen with no time spent at all; the changed phase still brings the loop
      // forward.
      if (spent == toBrake) _state = Braking;
    }
    seconds -= spent;
  }
  return way;
}

void StationaryTrainRideController::Shake() {
  if (!IsMoving()) return;
  const float duration = _movementImpulseSource->Duration;
  _impulseElapsed += Clock::GameStep();
  // A source without duration gives no impulses, which also keeps zero out of fmod.
  if (duration <= 0 || _impulseElapsed < duration) return;
  // Keeps the overshoot so that the rhythm doesn't drift: 1.25 s with a duration of 1 leaves 0.25.
  // A frame longer than several durations still gives one impulse.
  _impulseElapsed = std::fmod(_impulseElapsed, duration);
  // The seconds until it stands, as a share of the fade-out: at speed 0.6 and braking 0.6 one
  // second is left, which is 0.5 of a fade of 2.
  const float left = _state == RideState::Braking ? float(_speed / _braking) / _impulseFadeOutSeconds : 1;
  _movementImpulseSource->GenerateImpulse(CurrentSpeedNormalized() * engine::SmoothStep(left));
}

void StationaryTrainRideController::Sound() {
  AudioSource* source = _movementAudioSource.Get();
  if (!source) return;
  // With pitches 0.5 and 1.2, half the cruising speed gives 0.85.
  source->Pitch = Pitch();
  MovementSound::Fade(*source, IsMoving(), _movementMaxVolume, _movementFadeInSeconds, _movementFadeOutSeconds);
  // This goes on after the ride is Finished, so the sound can fade out before it is stopped.
  if (!IsMoving() && source->Volume <= 0 && source->IsPlaying()) source->Stop();
}

void StationaryTrainRideController::Describe(Type<StationaryTrainRideController>& type) {
  using Ride = StationaryTrainRideController;
  type.Implements<ICondition>();
  type.Field("_environmentScroller", &Ride::_environmentScroller);
  type.Field("_movementImpulseSource", &Ride::_movementImpulseSource);
  type.Field("_movementAudioSource", &Ride::_movementAudioSource);
  type.Field("_navMeshSurface", &Ride::_navMeshSurface);
  type.Field("_startNavMeshData", &Ride::_startNavMeshData);
  type.Field("_finishNavMeshData", &Ride::_finishNavMeshData);
  type.Field("_startMode", &Ride::_startMode);
  type.Field("_isTravelReversed", &Ride::_isTravelReversed);
  type.Field("_localPlayerViewDirection", &Ride::_localPlayerViewDirection);
  type.Field("_cruisingSpeed", &Ride::_cruisingSpeed);
  type.Field("_acceleration", &Ride::_acceleration);
  type.Field("_braking", &Ride::_braking);
  type.Field("_impulseFadeOutSeconds", &Ride::_impulseFadeOutSeconds);
  type.Field("_movementFadeInSeconds", &Ride::_movementFadeInSeconds);
  type.Field("_movementFadeOutSeconds", &Ride::_movementFadeOutSeconds);
  type.Field("_movementPitchRange", &Ride::_movementPitchRange);
  type.Field("_isAudioOffsetRandom", &Ride::_isAudioOffsetRandom);
  type.Field("BrakingEvent", &Ride::BrakingEvent);
  type.Operation("StartTrain", &Ride::StartTrain);
  type.Operation("StopTrain", &Ride::StopTrain);
  // The same late slot as that of TrainMovementSimulator.
  type.LateOrder(TrainOrder::Movement);
}
