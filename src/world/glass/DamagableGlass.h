#pragma once

#include "characters/damage/IDamageable.h"
#include "engine/render/renderers/ParticleEffect.h"

// A pane that bursts at the first hit: its pieces fly off as particles, along the shot and away from where it struck.
// In the debug build the key H mends it.
class DamagableGlass : public Component, public IDamageable {
 public:
  Ref<Object> NormalView;
  Ref<Object> PartsRoot;                         // its children show the pieces; they are noted and destroyed at once
  float BrokePower = 5;                          // metres a second, away from the hit
  Ref<engine::ParticleEffect> _particlesSystem;  // gives the pieces its Lifetime, Speed (any way), Spin and Colors
  SceneEvent<> BrokeEvent;

  void Hit(Vec3 position, Vec3 direction, float radius = 0);  // the radius makes no difference
  void Recover();                                             // whole again

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DamagableGlass>& type);

 protected:
  void OnCreate() override;
#ifndef NDEBUG
  void OnFrame() override;
#endif

 private:
  struct Shard {
    Vec3 Position;  // as the pane sees it, which may yet be moved
    Quat Rotation;
    Vec3 Scale;
    int Mesh;  // among the effect's
  };
  void NoteShards();
  void SetWhole(bool whole);

  Ref<engine::Collider> _collider;
  std::vector<Shard> _emmitBuffer;
  engine::RandomSource _random;
};
