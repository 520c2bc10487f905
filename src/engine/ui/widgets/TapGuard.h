#pragma once

#include "engine/base/Clock.h"
#include "engine/scene/Component.h"

namespace engine {

// Stands on whatever comes up over something else: a window, or buttons that appear by themselves. For a moment after
// one has come or gone, no finger that goes down on any of them counts: it was meant for what stood there before.
// Whoever sent it away by a tap has looked.
class TapGuard : public Component {
 public:
  static constexpr double QuickTapTime = 0.5;  // seconds: who taps that soon after a change hasn't looked

  static void OnTap() { _tapped = Clock::Real(); }
  static bool HoldsTaps() { return Clock::Real() - _changed < QuickTapTime; }

  static void Describe(Type<TapGuard>&) {}

 protected:
  void OnEnable() override { _changed = Clock::Real(); }
  void OnDisable() override {
    if (Clock::Real() != _tapped) _changed = Clock::Real();
  }

 private:
  static inline double _changed = -QuickTapTime, _tapped = -1;
};

}  // namespace engine
