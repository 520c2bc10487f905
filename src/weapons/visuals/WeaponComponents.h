#pragma once

#include "Common.h"

class ItemConnectPoint;
class WeaponMagazine;
class WeaponVisuals;
namespace engine {
class Rigidbody;
}

// Names the body with which a weapon falls when it is dropped.
class WeaponPhysics : public Component {
 public:
  Ref<engine::Rigidbody> Rigidbody;

  static void Describe(Type<WeaponPhysics>& type);
};

// Stands beside a Weapon and names its parts. Each may be none.
class WeaponComponents : public Component {
 public:
  Ref<WeaponPhysics> Physics;
  Ref<WeaponVisuals> Visuals;
  Ref<WeaponMagazine> Magazine;
  Ref<ItemConnectPoint> Connector;

  static void Describe(Type<WeaponComponents>& type);
};
