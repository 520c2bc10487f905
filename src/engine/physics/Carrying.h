#pragma once

#include "engine/base/Math.h"

namespace engine {

class Object;

// Moves an object, and with it the simulated bodies whose places lie within `space`, a box in the object's own space.
// To them it is as if it stood still: they fall, roll and come to rest on it however it goes. To others it was put
// there.
void MoveWithLoad(Object* carrier, Vec3 way, const Bounds& space);

}  // namespace engine
