#include "engine/animation/LimbBend.h"

#include <cmath>

namespace engine {

namespace {
// The angle between the first two sides of a triangle.
float Corner(float a, float b, float across) {
  return std::acos(Clamp((a * a + b * b - across * across) / (2 * a * b), -1.f, 1.f)) * RadToDeg;
}
}  // namespace

void BendLimb(Object& upper, Object& lower, Object& end, Vec3 target) {
  Vec3 root = upper.Position(), joint = lower.Position(), tip = end.Position();
  Quat turn = end.Rotation();
  float a = Distance(root, joint), b = Distance(joint, tip), now = Distance(root, tip);
  if (a < 1e-4f || b < 1e-4f || now < 1e-4f) return;
  float wanted = Clamp(Distance(root, target), std::abs(a - b) + 1e-3f, (a + b) * 0.9995f);
  // A stretched limb doesn't say which way it bends: then its own axis does.
  Vec3 axis = Cross(tip - root, joint - root).Normalized();
  if (axis == Vec3::Zero) axis = Cross(tip - root, upper.Forward()).Normalized();
  upper.SetRotation(Quat::AngleAxis(Corner(a, wanted, b) - Corner(a, now, b), axis) * upper.Rotation());
  lower.SetRotation(Quat::AngleAxis(Corner(a, b, wanted) - Corner(a, b, now), axis) * lower.Rotation());
  upper.SetRotation(Quat::FromTo(end.Position() - root, target - root) * upper.Rotation());
  end.SetRotation(turn);
}

}  // namespace engine
