/*
 * Moves the train along its local z: Travel takes it to a goal and then sets the next state, and
 * Drift swings it about the goal reached, after departure too. The place is read back from the
 * object, so a departure starts from wherever the drift had brought it.
 */
#include "world/trains/ParallelTrainController.h"

#include "world/trains/TrainOrder.h"

void ParallelTrainController::OnFrame() {
  using enum MovementState;
  Vec3 place = Self()->LocalPosition();
  if (_state == Approaching) place.z = Travel(place.z, _alongsideZ, _approachSpeed, Alongside);
  else if (_state == Departing) place.z = Travel(place.z, _departureZ, _departureSpeed, Departed);
  else place.z = (_state == Alongside ? _alongsideZ : _departureZ) + Drift();
  Self()->SetLocalPosition(place);
}

float ParallelTrainController::Travel(float z, float to, float speed, MovementState arrived) {
  z = engine::MoveTowards(z, to, speed * Clock::GameStep());
  // Exact equality relies on MoveTowards ending on the goal itself.
  if (z == to) {
    _state = arrived;
    // The sine then starts at 0, so the train doesn't jump after arrival.
    _driftElapsed = 0;
  }
  return z;
}

float ParallelTrainController::Drift() {
  if (_driftPeriod <= 0) return 0;
  _driftElapsed = engine::Repeat(_driftElapsed + Clock::GameStep(), _driftPeriod);
  // Amplitude 0.5 and period 6 give 0.5 at 1.5 s and -0.5 at 4.5 s.
  return _driftAmplitude * std::sin(2 * engine::Pi * _driftElapsed / _driftPeriod);
}

void ParallelTrainController::Describe(Type<ParallelTrainController>& type) {
  using Train = ParallelTrainController;
  type.Field("_alongsideZ", &Train::_alongsideZ);
  type.Field("_approachSpeed", &Train::_approachSpeed);
  type.Field("_driftAmplitude", &Train::_driftAmplitude);
  type.Field("_driftPeriod", &Train::_driftPeriod);
  type.Field("_departureZ", &Train::_departureZ);
  type.Field("_departureSpeed", &Train::_departureSpeed);
  type.Operation("Depart", &Train::Depart);
  type.FrameOrder(TrainOrder::Parallel);
}
