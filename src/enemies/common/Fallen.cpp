/*
 * Moves an object and everything below it that has a collider to the layer that raycasts ignore.
 */
#include "enemies/common/Fallen.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"

void LetShotsPass(Object& fallen) {
  if (fallen.Get<engine::Collider>()) fallen.Layer = engine::Layers::IgnoreRaycast;
  for (Object* part : fallen.Children()) LetShotsPass(*part);
}
