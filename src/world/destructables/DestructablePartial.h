#pragma once

#include "characters/damage/IDamageable.h"
#include "core/control/ICondition.h"

// Things that are shot out piece by piece, such as a door of planks. Whole, it is drawn as one and its pieces can only
// be hit; from the first hit on the pieces are drawn.

class DestructablePartialPart;
namespace engine {
class Collider;
class Renderer;
}  // namespace engine

// What the pieces belong to.
class DestructablePartialObject : public Component {
 public:
  std::vector<Ref<DestructablePartialPart>> Parts;

  virtual void OnPartInit(DestructablePartialPart* part) = 0;
  virtual DamageResult OnDamage(DestructablePartialPart* part, const DamageData& damage) = 0;

  static void Describe(Type<DestructablePartialObject>& type);

 protected:
  void OnCreate() override;
};

class DestructablePartialRoot : public DestructablePartialObject {
 public:
  Ref<engine::Renderer> NormalView;  // the whole thing

  void OnPartInit(DestructablePartialPart* part) override;
  DamageResult OnDamage(DestructablePartialPart* part, const DamageData& damage) override;

  static void Describe(Type<DestructablePartialRoot>& type);

 private:
  bool _destructed = false;
};

class DestructablePartialDoor : public DestructablePartialRoot {
 public:
  static void Describe(Type<DestructablePartialDoor>& type) { type.Base<DestructablePartialRoot>(); }
};

// A piece: hands its hits on to its owner.
class DestructablePartialPart : public Component, public IDamageable {
 public:
  Ref<DestructablePartialObject> Owner;

  virtual void Init(DestructablePartialObject* owner) { Owner = owner; }
  virtual void Activate() {}  // the whole is no longer drawn
  virtual void Deactivate() {}

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<DestructablePartialPart>& type) { type.Implements<IDamageable>(); }
};

// A piece that breaks away when its health falls below 1. A level can wait for it.
class DestructablePartialChild_Impulse : public DestructablePartialPart, public ICondition {
 public:
  Ref<Object> DestroyEffectPrefab;  // a template, made in its place
  float Health = 1;
  bool ImpulseAsDamage = true;     // worn by the push of hits; else by their damage,
  float ImpulseDamageBarrier = 0;  // if they push at least this hard

  void Init(DestructablePartialObject* owner) override;
  void Activate() override;
  DamageResult OnDamage(DamageData damage) override;

  bool IsComplete() const override { return _isComplete; }

  static void Describe(Type<DestructablePartialChild_Impulse>& type);

 private:
  void Show(bool drawn);

  Ref<engine::Renderer> _renderer;
  Ref<engine::Collider> _collider;
  bool _isComplete = false;
};

class DestructablePartialDoorPart : public DestructablePartialChild_Impulse {
 public:
  static void Describe(Type<DestructablePartialDoorPart>& type) { type.Base<DestructablePartialChild_Impulse>(); }
};
