#pragma once

#include "engine/scene/Order.h"

// Trains move before anybody aims from them or at them.
namespace TrainOrder {

// OnFrame
constexpr int Parallel = engine::Order::Input - 100;
constexpr int Body = Parallel + 10;

// OnLateFrame
constexpr int Movement = engine::Order::AimSolver - 100;
constexpr int Wheels = Movement + 10;

}  // namespace TrainOrder
