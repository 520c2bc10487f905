#pragma once

#include "weapons/grenades/GrenadeTrajectory.h"

namespace engine {
class LineRenderer;
class Renderer;
}  // namespace engine

// Shows where a grenade would go: its whole way, and a marker as wide as its blast where that ends.
class GrenadeTrajectoryPreview : public Component {
 public:
  engine::Gradient TrajectoryNormalColor, TrajectoryBlockedColor;  // along the line; the marker takes the last colour

  GrenadeTrajectorySimulator::State Show(Vec3 position, Vec3 velocity, float impactRadius,
                                         const GrenadeTrajectorySimulator::Settings& settings);
  void UpdateTrajectoryColor(bool isBlocked);
  void SetBlocked(bool isBlocked) { UpdateTrajectoryColor(isBlocked); }
  void Hide();

  static void Describe(Type<GrenadeTrajectoryPreview>& type);

 protected:
  void OnCreate() override;

 private:
  // Authored.
  Ref<engine::LineRenderer> _lineRenderer;
  std::string _impactMarkerColorProperty = "_BaseColor";
  Ref<engine::Renderer> _impactMarker;  // 1 m across; its forward direction is turned upwards

  std::vector<Vec3> _points;
  Ref<Object> _impactMarkerParent;  // while the marker is shown it stands free, or it would swing with the hand
};
