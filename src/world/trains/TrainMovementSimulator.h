#pragma once

#include "Common.h"

namespace engine {
class Animator;
class AudioMixer;
}  // namespace engine

// A train that is watched. Its locomotive starts and brakes; each carriage follows once its coupling is taut, with a
// jolt and a clank, and all sway as fast as they go. The sound of the wheels stays where it was put until the train's
// end comes by, and then leaves with it.
//
// A fault in its carriages or its direction is logged when it is created; it then does nothing.
class TrainMovementSimulator : public Component {
 public:
  std::vector<Ref<Object>> carriages;  // children of its object, the locomotive first; none: CollectCarriages
  bool playOnStart = true;
  bool moveRoot = true;  // false: only the carriages move, against each other
  Vec3 localDirection = Vec3::Forward;
  float cruisingSpeed = 5;                     // metres a second,
  float acceleration = 0.35f, braking = 0.6f;  // and their change in a second
  float couplingSlack = 0.08f;                 // metres

  Ref<engine::Animator> locomotiveAnimator;  // plays as fast as the train goes; may be none
  float locomotiveAnimationSpeedAtCruisingSpeed = 1;

  float joltDistance = 0.025f, joltPitchDegrees = 0.3f;
  float joltFrequency = 5, joltDamping = 6;  // a second
  float verticalSway = 0.004f, rollDegrees = 0.12f, swayFrequency = 1.5f;

  std::vector<Ref<AudioClip>> couplingClips;  // one of them, by chance
  float couplingVolume = 0.8f;
  Vec2 couplingPitchRange{0.94f, 1.06f};
  float soundMinDistance = 3, soundMaxDistance = 45;
  Ref<engine::AudioMixer> couplingMixer;

  Ref<AudioSource> movementAudioSource;  // a loop, on an object of its own; may be none
  float movementFadeInSeconds = 2, movementFadeOutSeconds = 1;
  Vec2 movementPitchRange{0.5f, 1.2f};  // standing, cruising

  SceneEvent<> onTrainStarted;

  void StartTrain();
  void StopTrain() { _targetSpeed = 0; }  // it brakes until it stands
  void ResetTrain();                      // it stands where it began, its couplings slack
  void CollectCarriages();                // all children but the movement sound's; only before it is created
  float CurrentSpeed() const { return _currentSpeed; }  // the locomotive's

  static void Describe(Type<TrainMovementSimulator>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override { Initialize(); }
  void OnEnable() override;
  void OnStart() override;
  void OnLateFrame() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  struct Carriage {
    Ref<Object> Body;
    Vec3 RestPosition;
    Quat RestRotation;
    double Travel = 0;
    float Speed = 0;
    float JoltAge = INFINITY;  // seconds; infinite while it has none
    bool Engaged = false;      // its coupling has come taut
    Ref<AudioSource> CouplingSource;
  };

  bool Initialize();
  void PrepareMovementSound();
  void DriveLocomotive(float step);
  void PullCarriages(float step);
  void PoseCarriage(size_t index, float step);
  void PlayCoupling(Carriage& carriage);
  void StopCouplings();
  void FadeMovementSound();
  void PlaceMovementSound();
  void KeepMovementSoundPlaying();
  void Animate(float share);  // of the cruising speed
  float ShareOf(float speed) const { return engine::Clamp01(speed / cruisingSpeed); }

  std::vector<Carriage> _carriages;  // none until it is initialised
  Vec3 _direction, _pitchAxis;       // local
  Vec3 _initialRootPosition;
  float _targetSpeed = 0, _simulationTime = 0, _currentSpeed = 0;

  Ref<AudioSource> _movementSound;  // once it is found to be well placed
  float _movementMaxVolume = 0;
  Vec3 _movementAudioAnchor, _movementAudioDirection, _movementAudioFollowOffset;
  bool _movementAudioFollowing = false, _movementAudioActive = false;

  float _animatorSpeedBefore = 1;
  bool _rootMotionBefore = false;
};
