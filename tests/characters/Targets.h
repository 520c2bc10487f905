/*
 * A target for tests of damage: it keeps the hits in their order, answers as the test tells it to,
 * and can name another object as the damaged one.
 */
#pragma once

#include "characters/damage/IDamageable.h"
#include "engine/physics/Collider.h"
#include "tests/World.h"

// Something that takes damage and remembers it.
class Dummy : public Component, public IDamageable {
 public:
  DamageResult Answer = DamageResult::Applied;
  Ref<Object> StandsFor;  // none: its own object
  std::vector<DamageData> Hits;
  std::function<void()> WhenHit;

  Object* GetDamagedObject() const override { return StandsFor ? StandsFor.Get() : Self(); }
  DamageResult OnDamage(DamageData damage) override {
    Hits.push_back(damage);
    // The hit is already in Hits here, so the hook can read it there.
    if (WhenHit) WhenHit();
    return Answer;
  }
  // Sums what was dealt, even if Answer says that it wasn't applied.
  float Total() const {
    float sum = 0;
    for (const DamageData& hit : Hits) sum += hit.Value;
    return sum;
  }
  static void Describe(Type<Dummy>& type) { type.Implements<IDamageable>(); }
};

// One of them in a box of 1 m.
inline Dummy* PlaceDummy(std::string_view name, Vec3 at, Object* parent = nullptr) {
  Types::Add<Dummy>();
  Object* object = Object::Create(name, parent);
  object->SetPosition(at);
  object->Add<BoxCollider>();
  return object->Add<Dummy>();
}
