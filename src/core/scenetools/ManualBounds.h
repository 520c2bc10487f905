#pragma once

#include "Common.h"

// The box around what an object and everything below it shows. Things that are switched off don't count.
class GOBoundsCalculator {
 public:
  static Bounds Calculate(const Object* object);  // in the world; always holds the object's own place
};

// Keeps such a box in the object's own space.
class ManualBounds : public Component {
 public:
  Bounds Sizes;  // authored, or from Calculate

  void Calculate();

  static void Describe(Type<ManualBounds>& type);
};
