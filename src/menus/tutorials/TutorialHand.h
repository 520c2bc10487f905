#pragma once

#include "Common.h"

namespace engine {
class Image;
class RectTransform;
}  // namespace engine

// A hand that shows a gesture over and over, on real time, around its own place.
class TutorialHand : public Component {
 public:
  Ref<engine::RectTransform> Finger;  // what is moved; its pivot is the finger's tip
  Ref<engine::Image> Ripple;          // spreads from the tip while that is down
  float Period = 1;                   // seconds of one showing
  float DownShare = 0.3f;             // how much of it the finger is down: a tap, or near 1 a hold
  Vec2 Sweep;                         // canvas units; not 0: it draws a lying eight that far to each side

  static void Describe(Type<TutorialHand>& type);

 protected:
  void OnEnable() override { _since = Clock::Real(); }
  void OnLateFrame() override;

 private:
  double _since = 0;
};
