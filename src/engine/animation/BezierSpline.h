#pragma once

#include <vector>

#include "engine/data/SceneEvent.h"
#include "engine/scene/Component.h"

namespace engine {

// A smooth way through authored points, one cubic Bezier curve from each to the next. It moves with its object.
//
// A place on it is named by t, the share of its length: 0 is the first point, 1 the last; what lies outside counts as
// the nearer end. With one point it is that place, with none its object's. What it answers is in the world.
class BezierSpline : public Component {
 public:
  std::vector<Vec3> Points;  // in its object's space; read when it is first asked something

  Vec3 GetPoint(float t) const;
  Vec3 GetTangent(float t) const;  // of length 1, towards its end
  float GetLength(float from = 0, float to = 1) const;
  Vec3 MoveAlong(float& t, float distance) const;  // metres, below 0 backwards; it stops at the ends
  Vec3 FindNearestPoint(Vec3 position, float& t) const;

  static void Describe(Type<BezierSpline>& type);

 protected:
  void OnCreate() override { Lengths(); }

 private:
  struct Cubic {
    Vec3 A, B, C, D;
    Vec3 Point(float u) const;
    Vec3 Slope(float u) const;
  };
  Vec3 Heading(size_t point) const;
  Cubic Segment(size_t index) const;
  Cubic Locate(float t, float& u) const;
  const std::vector<float>& Lengths() const;

  mutable std::vector<float> _lengths;  // from the start to the end of each short step
};

// Takes its object along a spline, looking ahead, while it is switched on. It moves in fixed steps: a kinematic
// Rigidbody with Interpolate beside it shows the poses between.
class BezierWalker : public Component {
 public:
  Ref<BezierSpline> Spline;     // none: it stands
  float Speed = 5;              // metres a second
  float Braking = 0;            // metres a second squared, so that it comes to rest at the end; 0: it stops dead there
  float NormalizedT = 0;        // where it is
  SceneEvent<> CompletedEvent;  // it has reached the end

  void Restart(BezierSpline* spline);  // switched on, at the beginning of that one

  static void Describe(Type<BezierWalker>& type);

 protected:
  void OnEnable() override { Place(); }
  void OnFixedStep() override;

 private:
  void Place();
};

}  // namespace engine
