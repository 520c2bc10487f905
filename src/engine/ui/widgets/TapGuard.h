#pragma once

#include <algorithm>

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
  bool IsCurtain = false;         // no finger counts while it is enabled, either: until it begins to lift
  bool HoldsOthers = true;        // else, as it comes, only taps on itself: what stood there before still gets its own
  bool HoldsItself = true;        // else, without HoldsOthers, it holds no tap by itself: it stands for what was there
  bool EndsInQuiet = false;       // a longer HoldTime ends once no finger has touched the screen for QuickTapTime

  // For how many seconds taps on this don't count yet; 0 or less: they do.
  static double HoldsFor(const Object* element) {
    const auto* guard = element->GetInParents<TapGuard>();
    if (!guard) return 0;
    double left = TimeLeft(guard->HoldTime);
    if (guard->HoldsItself) left = std::max(left, guard->_came + guard->HoldTime - Clock::Real());
    if (!guard->EndsInQuiet) return left;
    return std::min(left, std::max(TimeLeft(QuickTapTime), _touched + QuickTapTime - Clock::Real()));
  }
  static void NoteChange() { _changed = Clock::Real(); }  // for a screen that changes without a guard of its own
  static void NoteTouch() { _touched = Clock::Real(); }   // for Ui

  static void Describe(Type<TapGuard>& type) {
    type.Field("HoldTime", &TapGuard::HoldTime);
    type.Field("IsCurtain", &TapGuard::IsCurtain);
    type.Field("HoldsOthers", &TapGuard::HoldsOthers);
    type.Field("HoldsItself", &TapGuard::HoldsItself);
    type.Field("EndsInQuiet", &TapGuard::EndsInQuiet);
  }

 protected:
  void OnEnable() override {
    _came = Clock::Real();
    if (HoldsOthers) _changed = _came;
    if (IsCurtain) _curtain = this;
  }
  void OnDisable() override {
    if (HoldsOthers || (HoldsItself && Clock::Real() >= _came + HoldTime)) _changed = Clock::Real();
  }

 private:
  static double TimeLeft(double holdTime) {
    return _curtain && _curtain->EnabledAndActive() ? holdTime : _changed + holdTime - Clock::Real();
  }

  double _came = -QuickTapTime;

  static inline Ref<TapGuard> _curtain;
  static inline double _changed = -QuickTapTime, _touched = -QuickTapTime;
};

}  // namespace engine
