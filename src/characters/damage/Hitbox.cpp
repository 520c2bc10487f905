/*
 * Passes a hit on to a receiver that is looked up anew at each call, so a changed parent or
 * setting counts from the next hit. ReceiverType picks the source; each setter fills one source,
 * clears the rest and sets the type to match.
 */
#include "characters/damage/Hitbox.h"

IDamageable* Hitbox::ResolveDamageReceiver() const {
  switch (ReceiverType) {
    case ReceiverTypes::Proxy: return ResolveDamageReceiverFromParent();
    case ReceiverTypes::Object: return _damageReceiverObject ? _damageReceiverObject->Get<IDamageable>() : nullptr;
    case ReceiverTypes::Component: return dynamic_cast<IDamageable*>(_damageReceiverComponent.Get());
  }
  return nullptr;
}

IDamageable* Hitbox::ResolveDamageReceiverFromParent() const {
  // Starts at the parent, so that the search can't find this hitbox and call itself without end.
  return Self()->Parent() ? Self()->Parent()->GetInParents<IDamageable>() : nullptr;
}

engine::Object* Hitbox::GetDamagedObject() const {
  IDamageable* receiver = ResolveDamageReceiver();
  // Naming the receiver's object lets a blast count all hitboxes of one body as one.
  return receiver ? receiver->GetDamagedObject() : Self();
}

DamageResult Hitbox::OnDamage(DamageData damage) {
  IDamageable* receiver = ResolveDamageReceiver();
  return receiver ? receiver->OnDamage(std::move(damage)) : DamageResult::Rejected;
}

void Hitbox::SetDamageReceiver(engine::Component* component) {
  _damageReceiverComponent = component;
  _damageReceiverObject = nullptr;
  ReceiverType = ReceiverTypes::Component;
}

void Hitbox::SetDamageReceiver(engine::Object* object) {
  _damageReceiverComponent = nullptr;
  _damageReceiverObject = object;
  ReceiverType = ReceiverTypes::Object;
}

// A receiver that is no component becomes null here, and hits are then rejected.
void Hitbox::SetDamageReceiver(IDamageable* receiver) { SetDamageReceiver(dynamic_cast<engine::Component*>(receiver)); }

void Hitbox::SetProxy() {
  _damageReceiverComponent = nullptr;
  _damageReceiverObject = nullptr;
  ReceiverType = ReceiverTypes::Proxy;
}

void Hitbox::Describe(Type<Hitbox>& type) {
  type.Implements<IDamageable>();
  type.Field("IsActive", &Hitbox::IsActive);
  type.Field("AttackTarget", &Hitbox::AttackTarget);
  type.Field("ReceiverType", &Hitbox::ReceiverType);
  type.Field("_damageReceiverComponent", &Hitbox::_damageReceiverComponent);
  type.Field("_damageReceiverObject", &Hitbox::_damageReceiverObject);
  type.Operation("SetProxy", &Hitbox::SetProxy);
}
