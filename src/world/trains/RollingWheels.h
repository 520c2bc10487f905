#pragma once

#include "Common.h"

// Turns a wagon's axles by the way that it has made along its z, whoever moves it. In a train ride the ground's
// movement counts too.
class RollingWheels : public Component {
 public:
  std::vector<Ref<Object>> Axles;  // they turn about their x
  float Radius = 0.44f;            // metres
  Ref<Object> Rods;                // below an axle, at its crank: they go round with it and stay level; may be none

  static void Describe(Type<RollingWheels>& type);

 protected:
  void OnValidate() override { Radius = std::max(Radius, 0.01f); }
  void OnEnable() override;
  void OnLateFrame() override;

 private:
  Vec3 _place;
  double _ridden = 0;
  float _angle = 0;
};
