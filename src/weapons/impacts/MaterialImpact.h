#pragma once

#include "core/control/PooledObject.h"

namespace engine {
class Collider;
}

// What a hit leaves for a while: dust, sparks, and a bullet hole on what doesn't move by physics. It moves
// with its surface but is no child of it: the dust outlives the crate that it rose from, and a soldier's tree stays his
// own.
class MaterialImpact : public PooledObject<MaterialImpact> {
 public:
  float Lifetime = 0;       // seconds
  Ref<Object> DecalObject;  // the bullet hole; may be none

  void Release() override;
  void PlaceDecal(bool canPlace, engine::Collider* decalCollider);  // fastens it to that surface, where it stands
  void SetActiveDecal(bool active);

  static void Describe(Type<MaterialImpact>& type);

 protected:
  void OnEnable() override { _elapsed = 0; }
  void OnLateFrame() override;

 private:
  void KeepToSurface();

  Ref<engine::Collider> _decalCollider;
  Vec3 _place;  // as its surface sees it
  Quat _turn;
  uint32_t _surfaceVersion = 0;  // of the pose that it has followed
  bool _canPlaceDecal = false;
  float _elapsed = 0;
};
