/*
 * Adds up the object's own movement and the ride's since the last frame, and turns the axles by
 * the part along its forward direction.
 */
#include "world/trains/RollingWheels.h"

#include "world/trains/StationaryTrainRideController.h"
#include "world/trains/TrainOrder.h"

void RollingWheels::OnEnable() {
  const auto& ride = StationaryTrainRideController::Current;
  // A fresh baseline, so that movement made while disabled doesn't turn the wheels.
  _place = Self()->Position();
  _ridden = ride ? ride->Distance() : 0;
}

void RollingWheels::OnLateFrame() {
  Vec3 moved = Self()->Position() - _place;
  _place = Self()->Position();
  if (const auto& ride = StationaryTrainRideController::Current) {
    moved += ride->TravelDirection() * float(ride->Distance() - _ridden);
    _ridden = ride->Distance();
  }
  const float way = Dot(moved, Self()->Forward());
  if (way == 0) return;
  // One metre at a radius of 0.44 is 1 / 0.44 rad, about 130 degrees.
  _angle = engine::Repeat(_angle + way / Radius * engine::RadToDeg, 360);
  for (const Ref<Object>& axle : Axles) axle->SetLocalAngles({_angle, 0, 0});
  if (Rods) Rods->SetLocalAngles({-_angle, 0, 0});
}

void RollingWheels::Describe(Type<RollingWheels>& type) {
  type.Field("Axles", &RollingWheels::Axles);
  type.Field("Radius", &RollingWheels::Radius);
  type.Field("Rods", &RollingWheels::Rods);
  type.LateOrder(TrainOrder::Wheels);
}
