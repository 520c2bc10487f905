#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/Component.h"

namespace engine {

// Stands on whatever comes up over something else or in its place: a window, a scene's menu, or buttons that appear by
// themselves. For a moment after one has come or gone, no finger that goes down on any of them counts: it was meant for
// what stood there before.
class TapGuard : public Component {
 public:
  static constexpr double QuickTapTime = 0.5;  // seconds: who taps that soon after a change hasn't looked

  float HoldTime = QuickTapTime;  // seconds; less on a menu, which is back as he knows it

  static bool HoldsTaps(double holdTime = QuickTapTime) { return Clock::Real() - _changed < holdTime; }

  static void Describe(Type<TapGuard>& type) { type.Field("HoldTime", &TapGuard::HoldTime); }

 protected:
  void OnEnable() override { _changed = Clock::Real(); }
  void OnDisable() override { _changed = Clock::Real(); }

 private:
  static inline double _changed = -QuickTapTime;
};

}  // namespace engine
