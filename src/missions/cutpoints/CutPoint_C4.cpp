#include "missions/cutpoints/CutPoint_C4.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "world/explosives/ExplodingObject.h"

void CutPoint_C4::OnCreate() {
  CutPoint::OnCreate();
  if (C4Prefab->Self()->Scene() == Self()->Scene()) C4Prefab->Self()->SetActive(false);
}

Routine CutPoint_C4::PlayIE() {
  _bombTimerEnabled = false;
  ListenToAnimation(true);
  TakeControls();
  co_await PlantIE();
  if (!_c4endAction) co_return Release();

  if (UseBombTimer) {
    Release();
    BombPlacedEvent.Raise();
    co_await Until([this] { return _bombTimerEnabled; });
    co_await Seconds(BombTimer);
    Explode();
  } else {
    BombPlacedEvent.Raise();
    co_await HideIE();
    if (!UnlockControlAfterExplode) Release();
    co_await Seconds(0.5f);
    Explode();
    co_await Seconds(0.5f);
    if (UnlockControlAfterExplode) Release();
  }
  _isComplete = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

Routine CutPoint_C4::PlantIE() {
  _actor->EquipController->InterruptWeaponState();
  const Ref<Weapon> weapon = _actor->WeaponController->Context.Weapon;
  Holster();
  co_await WaitForSwapIE();
  if (!ActorLives()) co_return;

  _actor->PrepareToCutscene();
  StartEvent.Raise();
  _c4endAction = false;
  _actor->Animation->GetAnimator()->CrossFadeNormalized("C4Cut", 0.25f, 0);
  co_await Until([this] { return _c4endAction || !ActorLives(); });

  if (_c4endAction) {
    if (_c4object) _c4object->Planted();
    PlaceEndEvent.Raise();
  }
  if (!LeaveCutsceneMode(false)) co_return;
  _actor->RestoreAnimator();
  Draw(weapon.Get());
  co_await WaitForSwapIE();
}

Routine CutPoint_C4::HideIE() {
  if (!ActorLives()) co_return;
  const Ref<Shelter> cover = NextWaypoint->ChildShelter;
  cover->EnterEvent.Add(this, &CutPoint_C4::OnPlayerHide);
  _isPlayerHided = _actor->CombatController->Cover->IsInShelter(cover.Get());  // then it won't tell of him again
  _actor->GoTo(NextWaypoint.Get());
  co_await Until([this] { return _isPlayerHided || !ActorLives(); });
  if (cover) cover->EnterEvent.Remove(this, &CutPoint_C4::OnPlayerHide);
}

void CutPoint_C4::OnPlayerHide(Object* entered) { _isPlayerHided |= _actor && entered == _actor->Self(); }

void CutPoint_C4::OnAnimationEvent(const std::string& key) {
  if (key == "End") _c4endAction = true;
  else if (key == "Take") Take();
  else if (key == "Place") Place();
}

void CutPoint_C4::Take() {
  _c4object = Object::Instantiate(C4Prefab.Get());
  Object* charge = _c4object->Self();
  charge->SetActive(true);
  _c4object->ExplosionEvent.Add(this, &CutPoint_C4::OnExplode);
  _actor->Body->IKController->PlaceInToLeftHand(charge, nullptr);
  if (BombCamera) BombCamera->SetLookAt(charge);
  TakeEvent.Raise();
}

void CutPoint_C4::Place() {
  if (_c4object) {
    Object* charge = _c4object->Self();
    charge->SetParent(nullptr);
    charge->SetPosition({BombPlace->Position().x, charge->Position().y, BombPlace->Position().z});
  }
  PlaceEvent.Raise();
}

void CutPoint_C4::Explode() {
  if (_c4object) _c4object->Explode();  // something else may have set it off
}

void CutPoint_C4::Release() {
  GiveControlsBack();
  ListenToAnimation(false);
}

void CutPoint_C4::Describe(Type<CutPoint_C4>& type) {
  using Me = CutPoint_C4;
  type.Base<CutPoint>();
  type.Implements<ICondition>();
  type.Field("NextWaypoint", &Me::NextWaypoint);
  type.Field("C4Prefab", &Me::C4Prefab);
  type.Field("BombPlace", &Me::BombPlace);
  type.Field("UnlockControlAfterExplode", &Me::UnlockControlAfterExplode);
  type.Field("BombCamera", &Me::BombCamera);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("TakeEvent", &Me::TakeEvent);
  type.Field("PlaceEvent", &Me::PlaceEvent);
  type.Field("PlaceEndEvent", &Me::PlaceEndEvent);
  type.Field("ExplodeEvent", &Me::ExplodeEvent);
  type.Field("EndEvent", &Me::EndEvent);
  type.Field("UseBombTimer", &Me::UseBombTimer);
  type.Field("BombTimer", &Me::BombTimer);
  type.Field("BombPlacedEvent", &Me::BombPlacedEvent);
  type.Operation("StartBombTimer", &Me::StartBombTimer);
}
