#include "weapons/MaterialImpact.h"

#include "engine/physics/Rigidbody.h"
#include "engine/physics/Collider.h"

void MaterialImpact::Release() {
  if (Pool) Pool->Release(this);
  else Object::Destroy(Self());
}

void MaterialImpact::PlaceDecal(bool canPlace, engine::Collider* decalCollider) {
  _canPlaceDecal = canPlace;
  _decalCollider = decalCollider;
  UpdateDecal();
}

void MaterialImpact::SetActiveDecal(bool active) {
  if (DecalObject) DecalObject->SetActive(active);
}

void MaterialImpact::UpdateDecal() {
  engine::Rigidbody* body = _decalCollider ? _decalCollider->Body() : nullptr;
  SetActiveDecal(_canPlaceDecal && _decalCollider && _decalCollider->Enabled() && !_decalCollider->Self()->Doomed() &&
                 (!body || body->Kinematic));
}

void MaterialImpact::OnDisable() {
  // What it sits on was switched off. It can't leave in the middle of that, and gets no more frames of its own.
  if (Self()->ActiveSelf() && !Self()->Doomed() && Pool) engine::Routines::Start(Pool.Get(), ReleaseSoon(this));
}

Routine MaterialImpact::ReleaseSoon(Ref<MaterialImpact> impact) {
  co_await NextFrame();
  if (impact) impact->Release();
}

void MaterialImpact::OnLateFrame() {
  _elapsed += Clock::GameStep();
  if (_elapsed >= Lifetime) {
    Release();
    return;
  }
  UpdateDecal();
  // The dust outlives the crate that it rose from.
  if (Object* surface = Self()->Parent(); surface && surface->Doomed()) Self()->SetParent(nullptr);
}

void MaterialImpact::Describe(Type<MaterialImpact>& type) {
  type.LateOrder(engine::Order::AfterIk + 1);  // after the shots of this frame, which may end what it sits on
  type.Field("Lifetime", &MaterialImpact::Lifetime);
  type.Field("DecalObject", &MaterialImpact::DecalObject);
}
