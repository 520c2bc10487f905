#pragma once

#include "Common.h"

// The line that a shot draws through the air.
class BulletTracer : public Component {
 public:
  float Lifetime = 0;  // seconds

  static void Describe(Type<BulletTracer>& type);
};
