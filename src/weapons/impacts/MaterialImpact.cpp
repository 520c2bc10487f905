/*
 * Keeps a hit's effect on its surface until its time is up. PlaceDecal stores the pose relative to
 * the surface, and OnLateFrame then either releases the effect or has KeepToSurface follow that
 * surface.
 */
#include "weapons/impacts/MaterialImpact.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"

void MaterialImpact::Release() {
  if (Pool) Pool->Release(this);
  else Object::Destroy(Self());
}

// The effect must already stand at the hit, because its present pose is what gets stored.
void MaterialImpact::PlaceDecal(bool canPlace, engine::Collider* decalCollider) {
  const engine::Rigidbody* body = decalCollider ? decalCollider->Body() : nullptr;
  _canPlaceDecal = canPlace && (!body || body->Kinematic);  // what moves when it is hit never gets a hole
  _decalCollider = decalCollider;
  if (const Object* surface = decalCollider ? decalCollider->Self() : nullptr) {
    _place = surface->ToLocal(Self()->Position());
    _turn = surface->Rotation().Inverse() * Self()->Rotation();
    _surfaceVersion = surface->PoseVersion();
  }
  KeepToSurface();
}

void MaterialImpact::SetActiveDecal(bool active) {
  if (DecalObject) DecalObject->SetActive(active);
}

void MaterialImpact::KeepToSurface() {
  const Object* surface = _decalCollider && _decalCollider->EnabledAndActive() ? _decalCollider->Self() : nullptr;
  // The surface is gone or switched off: only the hole is hidden, while the rest plays on where it
  // stands.
  if (!surface || surface->Doomed()) return SetActiveDecal(false);
  // Stores the new version and compares the old one, so the pose is only worked out again after
  // the surface has moved.
  if (std::exchange(_surfaceVersion, surface->PoseVersion()) != surface->PoseVersion())
    Self()->SetPose(surface->ToWorld(_place), surface->Rotation() * _turn);
  const engine::Rigidbody* body = _decalCollider->Body();
  // Asked again each time, since a body may stop being kinematic after the hit.
  SetActiveDecal(_canPlaceDecal && (!body || body->Kinematic));
}

void MaterialImpact::OnLateFrame() {
  _elapsed += Clock::GameStep();
  if (_elapsed >= Lifetime) Release();
  else KeepToSurface();
}

void MaterialImpact::Describe(Type<MaterialImpact>& type) {
  type.LateOrder(engine::Order::AfterIk + 1);  // after the shots of this frame, which may end what it sits on
  type.Field("Lifetime", &MaterialImpact::Lifetime);
  type.Field("DecalObject", &MaterialImpact::DecalObject);
}
