#pragma once

#include "Common.h"

class WayPoint;

// Stands beside a Module and lets its events move the level's player.
class ModulePlayerActions : public Component {
 public:
  virtual void RunTo(WayPoint* point);
  virtual void WalkTo(WayPoint* point);
  virtual void WalkToWithCombat(WayPoint* point);
  virtual void CrouchTo(WayPoint* point);
  void RunToNextModule();  // to its EnterPoint; nothing after the last playable one, or outside a chain

  static void Describe(Type<ModulePlayerActions>& type);
};
