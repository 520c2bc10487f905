#pragma once

#include "characters/damage/IDamageable.h"
#include "characters/targets/AttackTarget.h"

// Stands on a collider that is part of something larger, such as a soldier's arm, and hands its hits on to whoever
// takes the damage: the nearest IDamageable above it, or one that it was given.
class Hitbox : public Component, public IDamageable {
 public:
  enum class ReceiverTypes { Proxy = 0, Component = 1, Object = 2 };  // proxy: the nearest one above

  bool IsActive = true;
  Ref<::AttackTarget> AttackTarget;  // the target that it is a part of, set by its owner
  ReceiverTypes ReceiverType = ReceiverTypes::Proxy;

  void SetDamageReceiver(engine::Component* component);
  void SetDamageReceiver(engine::Object* object);
  void SetDamageReceiver(IDamageable* receiver);  // a component
  template <class T>
  requires(std::is_base_of_v<engine::Component, T>&& std::is_base_of_v<IDamageable, T>) void SetDamageReceiver(
      T* receiver) {
    SetDamageReceiver(static_cast<engine::Component*>(receiver));
  }
  void SetProxy();
  void SetAttackTarget(::AttackTarget* target) { AttackTarget = target; }

  engine::Object* GetDamagedObject() const override;
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<Hitbox>& type);

 protected:
  virtual IDamageable* ResolveDamageReceiver() const;
  virtual IDamageable* ResolveDamageReceiverFromParent() const;

 private:
  Ref<engine::Component> _damageReceiverComponent;
  Ref<engine::Object> _damageReceiverObject;
};
constexpr auto EnumNames(Hitbox::ReceiverTypes) {
  return std::to_array<EnumName>({{"Proxy", 0}, {"Component", 1}, {"Object", 2}});
}
