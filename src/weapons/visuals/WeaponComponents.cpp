/*
 * Lists the references of both components by name in their type descriptions; nothing here acts on
 * the parts themselves.
 */
#include "weapons/visuals/WeaponComponents.h"

#include "engine/physics/Rigidbody.h"
#include "weapons/visuals/WeaponMagazine.h"

void WeaponPhysics::Describe(Type<WeaponPhysics>& type) { type.Field("Rigidbody", &WeaponPhysics::Rigidbody); }

void WeaponComponents::Describe(Type<WeaponComponents>& type) {
  type.Field("Physics", &WeaponComponents::Physics);
  type.Field("Visuals", &WeaponComponents::Visuals);
  type.Field("Magazine", &WeaponComponents::Magazine);
  type.Field("Connector", &WeaponComponents::Connector);
}
