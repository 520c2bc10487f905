#pragma once

#include "core/PooledObject.h"

namespace engine {
class Collider;
}

// What a hit leaves for a while: dust, sparks, and a bullet hole on what doesn't move by physics.
class MaterialImpact : public PooledObject<MaterialImpact> {
 public:
  float Lifetime = 0;       // seconds
  Ref<Object> DecalObject;  // the bullet hole; may be none

  void Release() override;
  void PlaceDecal(bool canPlace, engine::Collider* decalCollider);  // the surface that it sits on
  void SetActiveDecal(bool active);

  static void Describe(Type<MaterialImpact>& type);

 protected:
  void OnEnable() override { _elapsed = 0; }
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  static Routine ReleaseSoon(Ref<MaterialImpact> impact);
  void UpdateDecal();

  Ref<engine::Collider> _decalCollider;
  bool _canPlaceDecal = false;
  float _elapsed = 0;
};
