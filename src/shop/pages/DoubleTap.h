#pragma once

#include "Common.h"

// For a button that changes its meaning under the finger: the second half of a double tap was meant for the old one.
class DoubleTap {
 public:
  static constexpr double Time = 0.35;  // seconds

  void Begin() { _at = Clock::Real(); }
  bool IsSecond() const { return Clock::Real() - _at < Time; }

 private:
  double _at = -1;
};
