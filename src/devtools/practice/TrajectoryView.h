#pragma once

#include "weapons/visuals/TrajectoryDrawer.h"

namespace engine {
class LineRenderer;
}

// Shows where something lands that leaves its object straight ahead, and where a shot would go.
class TrajectoryView : public Component {
 public:
  float Speed = 10;      // metres a second
  float FlightTime = 5;  // seconds, at most
  float ShotRange = 50;  // metres
  Ref<engine::LineRenderer> Arc, Shot;
  Ref<Object> Mark;  // lies where the arc ends; hidden while that is in the air

  static void Describe(Type<TrajectoryView>& type);

 protected:
  void OnLateFrame() override;

 private:
  TrajectoryDrawer _drawer;
  std::vector<Vec3> _points;
};
