#pragma once

#include "core/control/ICondition.h"

class StationaryTrainEnvironmentScroller;
namespace engine {
class ImpulseSource;
class NavMesh;
class NavSurface;
}  // namespace engine

// A ride on a train that stays where it is, with all that is on it: the surroundings go by instead. It shakes the
// camera and plays the wheels' sound as fast as it goes, and is a condition that is met when it has come to stand at
// the scroller's finish block. Where and when that is doesn't depend on the frame rate.
//
// A fault in its settings is logged when it is created, and disables it.
class StationaryTrainRideController : public Component, public ICondition {
 public:
  // Approaching: the stop is announced, and the place for braking still ahead.
  enum class RideState { Ready = 0, Accelerating = 1, Cruising = 2, Approaching = 3, Braking = 4, Finished = 5 };
  enum class StartMode { Manual = 0, Accelerating = 1, Cruising = 2 };  // Manual waits for StartTrain

  static inline Ref<StationaryTrainRideController> Current;  // the level's, if it has one

  SceneEvent<> BrakingEvent;  // the brakes go on

  void StartTrain();  // once
  void StopTrain();   // once, while it goes: it stands at the first finish that it has the room to brake for

  RideState State() const { return _state; }
  double Distance() const { return _distance; }  // metres so far
  float CurrentSpeedNormalized() const { return engine::Clamp01(float(_speed / _cruisingSpeed)); }
  bool IsMoving() const { return _state != RideState::Ready && _state != RideState::Finished; }
  Vec3 LocalTravelDirection() const { return {0, 0, _isTravelReversed ? -1.f : 1.f}; }
  Vec3 TravelDirection() const { return _trainRotation * LocalTravelDirection(); }
  Vec3 LocalPlayerViewDirection() const { return _localPlayerViewDirection.Normalized(); }

  bool IsComplete() const override { return _state == RideState::Finished; }

  static void Describe(Type<StationaryTrainRideController>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  bool Prepare();
  void Install(engine::NavMesh* data);
  double Advance(double seconds);  // the way made in them
  void Shake();
  void Sound();
  float Pitch() const { return engine::Lerp(_movementPitchRange.x, _movementPitchRange.y, CurrentSpeedNormalized()); }

  // Authored. All references but the impulse source may be none.
  Ref<StationaryTrainEnvironmentScroller> _environmentScroller;
  Ref<engine::ImpulseSource> _movementImpulseSource;  // gives one impulse after the other
  Ref<AudioSource> _movementAudioSource;              // its volume is that of the ride
  Ref<engine::NavSurface> _navMeshSurface;
  Ref<engine::NavMesh> _startNavMeshData, _finishNavMeshData;  // the ground before the ride, and from its start on
  StartMode _startMode = StartMode::Accelerating;
  bool _isTravelReversed = false;                  // it goes along its -z
  Vec3 _localPlayerViewDirection = Vec3::Forward;  // the scroller lays its blocks where he looks
  float _cruisingSpeed = 5;                        // metres a second,
  float _acceleration = 0.35f, _braking = 0.6f;    // and their change in a second
  float _impulseFadeOutSeconds = 2;                // before it stands
  float _movementFadeInSeconds = 2, _movementFadeOutSeconds = 1;
  Vec2 _movementPitchRange{0.5f, 1.2f};  // standing, cruising
  bool _isAudioOffsetRandom = true;

  Quat _trainRotation;
  float _movementMaxVolume = 0, _impulseElapsed = 0;
  double _speed = 0, _distance = 0, _arrivalDistance = 0;
  RideState _state = RideState::Ready;
};
constexpr auto EnumNames(StationaryTrainRideController::StartMode) {
  return std::to_array<EnumName>({{"Manual", 0}, {"Accelerating", 1}, {"Cruising", 2}});
}
