#pragma once

#include "Common.h"

// Makes something swell once to draw the eye.
class PulseScaleEffect : public Component {
 public:
  Ref<Object> Target;
  float Scale = 1.2f;      // times its own at the highest
  float Duration = 0.25f;  // seconds

  void Play();  // from the beginning, also in the middle of a pulse

  static void Describe(Type<PulseScaleEffect>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  Vec3 _defaultScale;
  float _time = 0;
  bool _playing = false;
};
