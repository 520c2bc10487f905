#pragma once

#include "Common.h"

// One shot of a CinematicSequence: stands beside a virtual camera and sways it, slowly.
class CinematicCameraTarget : public Component {
 public:
  float Duration = 0;  // seconds
  float Damping = 0;   // how fast it follows its sway, per second; 0 stands still
  Vec3 Shake;          // degrees to either side, about each axis

  void SetTarget();  // shows it in the Cinematic group, blended in over a second

  static void Describe(Type<CinematicCameraTarget>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  Vec3 _startRotation;
};

// An intro that a player sees once: its shots one after the other. The last one stays until somebody clears the
// Cinematic group.
class CinematicSequence : public Component {
 public:
  std::vector<Ref<CinematicCameraTarget>> CinematicTargets;
  SceneEvent<> OnComplete;  // at once when he has seen it before

  static void Describe(Type<CinematicSequence>& type);

 protected:
  void OnStart() override;

 private:
  Routine PlayIE();

  std::string _ppKey = "CinematicIntro1";  // authored: the preference that says that it was seen
};
