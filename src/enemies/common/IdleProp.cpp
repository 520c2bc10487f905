/*
 * Hands a prop to the holder's IK controller and later gives it back to physics, by switching its
 * Rigidbody to kinematic and back.
 */
#include "enemies/common/IdleProp.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "characters/rig/HumanoidIK.h"
#include "engine/physics/Rigidbody.h"

constexpr float Toss = 2;  // newton seconds

void IdleProp::Take(Humanoid& holder, Object* prop, bool leftHanded) {
  if (!prop) return;
  if (auto* body = prop->Get<engine::Rigidbody>()) body->Kinematic = true;
  if (leftHanded) holder.Body->IKController->PlaceInToLeftHand(prop, nullptr);
  else holder.Body->IKController->PlaceInToRightHand(prop, nullptr);
}

void IdleProp::Drop(Object* prop) {
  if (!prop) return;
  prop->SetParent(nullptr);
  if (auto* body = prop->Get<engine::Rigidbody>()) {
    body->Kinematic = false;
    // An impulse is divided by the mass: 2 newton seconds send a prop of 0.5 kilograms up at 4
    // metres a second.
    body->AddForce(Vec3::Up * Toss, engine::ForceMode::Impulse);
  }
}
