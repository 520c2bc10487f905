#pragma once

#include "Common.h"

// Fades a place's sounds in and out, on game time, up to the volumes that they were authored with. It starts and stops
// them itself.
class LevelAmbienceController : public Component {
 public:
  std::vector<Ref<AudioSource>> Sources;
  Curve FadeIn;             // the volume over a fade from 0 to 1; even when it is empty
  float FadeInTime = 1.5f;  // seconds of a whole fade, in or out
  bool PlayOnAwake = true;

  // Each goes on from where the fade stands.
  void Play() { FadeTo(1); }
  void Stop() { FadeTo(0); }

  static void Describe(Type<LevelAmbienceController>& type);

 protected:
  void OnCreate() override;

 private:
  void FadeTo(float target);
  Routine FadeIE(float target);
  void Apply(float value);

  std::vector<float> _volumes;
  float _fadeValue = 0;
  RoutineHandle _fadeInCor;
};
