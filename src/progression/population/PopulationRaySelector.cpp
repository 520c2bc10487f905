/*
 * Turns the touches that CameraMover gathers into its follow target. The object under a finger is
 * picked when it goes down, waits in _touched, and is handed over when the finger goes up. A drag
 * or another finger drops it before that.
 */
#include "progression/population/PopulationRaySelector.h"

#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "player/cameras/IsoCameraMover.h"

constexpr float Reach = 10000;

void PopulationRaySelector::OnFrame() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  const std::span<const engine::Finger> fingers = CameraMover->Touches.Fingers();
  // Forgets the pick but leaves the camera's present target alone.
  if (fingers.size() != 1) {
    _touched = nullptr;
    return;
  }
  if (fingers[0].WentDown) {
    const engine::ViewRay ray = camera->ScreenToRay(fingers[0].Position);
    engine::RayHit hit;
    const bool found =
        engine::Physics::Raycast(ray.Origin, ray.Direction, hit, Reach, CastMask, engine::Triggers::Ignore);
    _touched = found ? hit.Self() : nullptr;
  }
  const bool isDrag = engine::Gestures::HasMoved(fingers[0]);
  if (isDrag) _touched = nullptr;
  // A finger that goes down and up within one frame is still picked above and handed over here.
  // Null ends the following.
  if (fingers[0].WentUp || isDrag) CameraMover->SetFollowTarget(std::exchange(_touched, {}).Get());
}

void PopulationRaySelector::Describe(Type<PopulationRaySelector>& type) {
  using Me = PopulationRaySelector;
  type.Field("CameraMover", &Me::CameraMover);
  type.Field("CastMask", &Me::CastMask);
}
