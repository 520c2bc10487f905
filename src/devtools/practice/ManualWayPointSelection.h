#pragma once

#include "characters/humanoid/HumanoidMotion.h"

// Sends a soldier from cover to cover, one for each way to take it. A place that isn't set is left out.
class ManualWayPointSelection : public Component {
 public:
  Ref<Humanoid> Player;
  Ref<WayPoint> Stay, StayLeft, StayRight, SitLeft, SitRight, Empty, Scope;
  HumanoidMotion::MoveModes MoveMode = HumanoidMotion::MoveModes::Run;
  bool AllowCombat = true;

  void GoTo(int index);  // 0 to 6: in the order above; "GoToIndex" for scenes
  void GoTo(WayPoint* wayPoint);
  void SwitchMode(int mode) { MoveMode = HumanoidMotion::MoveModes(mode); }
  void SetAllowCombat(bool allow) { AllowCombat = allow; }

  static void Describe(Type<ManualWayPointSelection>& type);
};
