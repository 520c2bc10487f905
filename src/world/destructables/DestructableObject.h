#pragma once

#include "characters/damage/IDamageable.h"

// Scenery that changes its whole look for a broken one when its health falls below 1.
class DestructableObject : public Component, public IDamageable {
 public:
  float Health = 100;
  Ref<Object> NormalView, DestroyView;  // each may be none
  SceneEvent<> DestroyEvent;

  bool IsDestroyed() const { return _isDestroyed; }
  void SetSelfToNormalView() { NormalView = Self(); }

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override { return Wear(damage.Value, damage); }

  static void Describe(Type<DestructableObject>& type);

 protected:
  DamageResult Wear(float health, const DamageData& damage);
  virtual void OnDestructed(const DamageData& damage);

 private:
  bool _isDestroyed = false;
};

// The same, worn by the push of hits in place of their damage; it bursts where the last one struck.
class DestructableImpulseObjectParticle : public DestructableObject {
 public:
  Ref<Object> DestructParticle;  // a template; looks away from the surface
  bool IsNormalView = false;     // without a NormalView, its own object vanishes

  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DestructableImpulseObjectParticle>& type);

 protected:
  void OnStart() override;
};

// A cheap stand-in for something made of many pieces, its children: they are off until a hit goes on into something.
class DestructableObjectOptimizer : public Component, public IDamageable {
 public:
  SceneEvent<> OnFirstHit;  // with every such hit, unless it switches the stand-in's collider off

  void ActivateChilds();

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DestructableObjectOptimizer>& type);

 protected:
  void OnCreate() override;

 private:
  std::vector<Ref<Object>> _children;
  bool _handingOn = false;
};
