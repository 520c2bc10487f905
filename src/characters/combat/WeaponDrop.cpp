/*
 * When a soldier dies, interrupts his weapon state, then either throws his selected weapon upwards
 * with a random spin or leaves it with him, no longer colliding.
 */
#include "characters/combat/WeaponDrop.h"

#include "characters/humanoid/HumanoidParts.h"
#include "engine/physics/Rigidbody.h"

void WeaponDrop::LetGoOfWeapon(const Humanoid& dying) const {
  HumanoidEquipController& equip = *dying.EquipController;
  equip.InterruptWeaponState();
  const Weapon* weapon = equip.SelectedWeapon();
  if (!weapon) return;
  // The roll starts at 0, so a probability of 0 never drops it.
  if (DropWeaponOnDead && DropWeaponOnDeadProbability > float(Random::Range(0, 100))) {
    const Vec3 velocity = Vec3::Up * Random::Range(DropWeaponOnDeadForceMin, DropWeaponOnDeadForce);
    auto spin = [this] { return Random::Range(-DropWeaponOnDeadTorque, DropWeaponOnDeadTorque); };
    equip.DropSelected(velocity, Vec3{spin(), spin(), spin()});
  } else if (auto* body = weapon->Get<engine::Rigidbody>()) {
    body->Collides = false;
  }
}
