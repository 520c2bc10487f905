#pragma once

#include "Common.h"

// The other train of a ride: it draws level on the next track, drifts to and fro there, and leaves when it is told to.
// Only its local z changes.
class ParallelTrainController : public Component {
 public:
  enum class MovementState { Approaching = 0, Alongside = 1, Departing = 2, Departed = 3 };

  void Depart() { _state = MovementState::Departing; }  // at once, from any state
  MovementState State() const { return _state; }

  static void Describe(Type<ParallelTrainController>& type);

 protected:
  void OnFrame() override;

 private:
  float Travel(float z, float to, float speed, MovementState arrived);
  float Drift();

  // Authored: metres and seconds, beside the train that is ridden.
  float _alongsideZ = 0, _approachSpeed = 2;
  float _driftAmplitude = 0.5f, _driftPeriod = 6;  // a period of 0 is no drift
  float _departureZ = 50, _departureSpeed = 5;

  MovementState _state = MovementState::Approaching;
  float _driftElapsed = 0;
};
