#pragma once

#include <optional>

#include "Common.h"

namespace engine {
class Renderer;
}

// A wheel of a car. The parent of its Visual is its mount, from which it hangs.
struct CarWheel {
  Ref<Object> Visual;
  bool IsSteer = false;
  float Rotation = 0;  // degrees that it has rolled
  float Radius = 0;

  void Scatter(float steer);  // rolls it on by chance, so that no two look alike
  void Hang(float steer);     // at its mount, rolled and steered

  static void Describe(Type<CarWheel>& type);
};

// What all that runs on wheels has in common.
class Chassis {
 public:
  static constexpr float RollPerMetre = 90, MostSteer = 45;  // degrees

  // Where a ray meets something solid that is neither the vehicle nor on it.
  static std::optional<Vec3> FindGround(const Object& vehicle, Vec3 origin, Vec3 direction, float distance);
  // The front wheels' angle a fixed step later, for a car that has turned by so many degrees.
  static float Steer(float steer, float turned, float factor, float speed);
  // A blast that spares nobody within 5 m; physics takes the car on the way that it last moved, burnt out.
  static void BlowUp(Object& car, Vec3 moveDelta, const std::vector<Ref<engine::Renderer>>& renderers, Material* burnt);
};
