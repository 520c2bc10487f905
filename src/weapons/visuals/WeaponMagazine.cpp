/*
 * Shows a magazine leaving the weapon, falling and coming back. The visible Magazine is never
 * dropped itself: what falls is a copy with a body and a box collider, kept in _droppedList and
 * used again once DroppedMaxCount is reached. MagazineOrigin stays in the weapon as the place
 * where copies start and where Detach returns the real one.
 */
#include "weapons/visuals/WeaponMagazine.h"

#include "engine/physics/Physics.h"
#include "engine/render/renderers/Renderer.h"

using engine::Rigidbody;

void WeaponMagazine::OnCreate() {
  if (!Magazine) return;
  OriginalPosition = Magazine->LocalPosition();
  OriginalRotation = Magazine->LocalRotation();
  MagazineOrigin = Object::Create("MagazineOrigin", Magazine->Parent());
  // A sibling with the same local transform, so the place is still known while the magazine is in
  // a hand.
  MagazineOrigin->SetLocal(Magazine->Local());
  if (FirstLoadEnable) Magazine->SetActive(false);
}

void WeaponMagazine::OnDestroy() {
  // Dropped copies have no parent, so they wouldn't go with the weapon.
  for (Ref<Rigidbody> copy : _droppedList)
    if (copy) Object::Destroy(copy->Self());
  _droppedList.clear();
  if (Magazine && MagazineOrigin && Magazine->Parent() != MagazineOrigin->Parent())
    Object::Destroy(Magazine.Get());  // in a hand
}

Object* WeaponMagazine::OnPullOut() {
  if (!Magazine) return nullptr;
  Magazine->SetActive(false);
  // Only the first pull-out is spared; from the second on a copy falls.
  if (FirstLoadEnable && !_isFrirstLoaded) _isFrirstLoaded = true;
  else DropMagazine();
  return Magazine.Get();
}

void WeaponMagazine::TakeNew() {
  if (Magazine) Magazine->SetActive(true);
}

void WeaponMagazine::Detach() {
  if (!Magazine || !MagazineOrigin) return;
  Magazine->SetParent(MagazineOrigin->Parent(), false);
  // The scale comes from the marker, as only position and rotation were noted.
  Magazine->SetLocal({OriginalPosition, OriginalRotation, MagazineOrigin->LocalScale()});
  Magazine->SetActive(true);
}

void WeaponMagazine::DropMagazine() {
  if (!Magazine || !MagazineOrigin || DroppedMaxCount <= 0) return;
  // Copies destroyed elsewhere go first, so they neither count towards the limit nor get picked to
  // fall again.
  std::erase(_droppedList, nullptr);
  if (std::ssize(_droppedList) < DroppedMaxCount) _droppedList.push_back(CreatePhysicsMagazine());
  else std::rotate(_droppedList.begin(), _droppedList.begin() + 1, _droppedList.end());  // the oldest falls again
  DropPhysicsMagazine(_droppedList.back().Get());
}

Rigidbody* WeaponMagazine::CreatePhysicsMagazine() {
  Object* copy = Object::Instantiate(Magazine.Get(), MagazineOrigin.Get());
  copy->SetActive(false);
  auto* box = copy->Add<engine::BoxCollider>();
  auto* shown = copy->Get<engine::Renderer>();
  // Without a renderer the box is a cube of 0.06 a side, twice the extents of 0.03.
  Bounds bounds = shown ? shown->LocalBounds() : Bounds{{}, Vec3::One * 0.03f};
  box->Center = bounds.Center;
  box->Size = bounds.Extents * 2;
  auto* body = copy->Add<Rigidbody>();
  body->Mass = 0.2f;
  body->Continuous = true;
  return body;
}

void WeaponMagazine::DropPhysicsMagazine(Rigidbody* copy) {
  copy->Self()->SetParent(nullptr);
  // The parent is gone by now, so the local transform is the world one.
  copy->Self()->SetLocal(MagazineOrigin->World());
  copy->Kinematic = false;
  copy->Self()->SetActive(true);
  // A copy used again would otherwise keep the speed of its last fall.
  copy->SetVelocity({});
  copy->SetAngularVelocity({});
}

void WeaponMagazine::ReturnPhysicsMagazine(Rigidbody* copy) {
  copy->Kinematic = true;
  copy->Self()->SetActive(false);
  // The copy stays in _droppedList and still counts towards the limit.
  copy->Self()->SetParent(MagazineOrigin.Get(), false);
  copy->Self()->SetLocal({});
}

void WeaponMagazine::Describe(Type<WeaponMagazine>& type) {
  type.Field("GrabPoint", &WeaponMagazine::GrabPoint);
  type.Field("Magazine", &WeaponMagazine::Magazine);
  type.Field("DroppedMaxCount", &WeaponMagazine::DroppedMaxCount);
  type.Field("FirstLoadEnable", &WeaponMagazine::FirstLoadEnable);
  type.Operation("DropMagazine", &WeaponMagazine::DropMagazine);
}
