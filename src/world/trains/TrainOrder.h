#pragma once

#include "engine/scene/Order.h"

// Places in OnLateFrame. Trains move before anybody aims from them or at them.
namespace TrainOrder {

constexpr int Movement = engine::Order::AimSolver - 100;
constexpr int Wheels = Movement + 10;

}  // namespace TrainOrder
