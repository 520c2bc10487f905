#pragma once

#include "engine/scene/Object.h"

namespace engine {

// Bends a limb of two bones so that its end comes to `target`, or as near as it reaches. Knee or elbow keep to the side
// on which they are; the end keeps its turn in the world.
void BendLimb(Object& upper, Object& lower, Object& end, Vec3 target);

}  // namespace engine
