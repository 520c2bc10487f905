#pragma once

#include "Common.h"

class WayPoint;

// Steps through a round of way points and names each to its listeners. Without points it does nothing.
class WaypointsSequenceSelector : public Component {
 public:
  int SelectedIndex = 0;
  std::vector<Ref<WayPoint>> Points;
  SceneEvent<WayPoint*> SelectEvent;

  void CurrentPoint() { Step(0); }
  void NextPoint() { Step(1); }
  void PrevPoint() { Step(-1); }

  static void Describe(Type<WaypointsSequenceSelector>& type);

 private:
  void Step(int by);
};
