#pragma once

#include "characters/covers/WayPoint.h"

struct PVPNavigationResult;

// Marks a waypoint that was made for one move of one fighter. No search ever finds it.
class PVPRuntimeWaypoint : public Component {
 public:
  // A copy of the template, placed and set up as the result says before any of its components wake.
  static WayPoint* Create(const WayPoint* prefab, const PVPNavigationResult& result, Object* parent);
};
