/*
 * Plants a copy of a charge in step with the actor's clip, then sets it off after a timer or once
 * he has run for cover. PlayIE awaits PlantIE, where keys of the clip call Take and Place, and
 * then waits for StartBombTimer or for HideIE. The routines poll flags that the keys, the cover's
 * event and StartBombTimer set. Two holds on the actor overlap: PlayIE's covers the controls,
 * PlantIE's the weapon and body during the planting.
 */
#include "missions/cutpoints/CutPoint_C4.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "player/character/HeldSoldier.h"
#include "world/explosives/ExplodingObject.h"

void CutPoint_C4::OnCreate() {
  CutPoint::OnCreate();
  if (C4Prefab->Self()->Scene() == Self()->Scene()) C4Prefab->Self()->SetActive(false);
}

Routine CutPoint_C4::PlayIE() {
  HeldSoldier held(_actor.Get());  // what he has planted goes off without him
  // A start that comes during the planting is kept; BombTimer then runs from the end of the
  // planting.
  _bombTimerEnabled = false;
  held.TakeControls(_playerControlls.Get());
  co_await PlantIE();
  if (UseBombTimer) held.GiveBack();
  BombPlacedEvent.Raise();
  if (UseBombTimer) {
    co_await Until([this] { return _bombTimerEnabled; });
    co_await Seconds(BombTimer);
  } else {
    co_await HideIE(held);
    // With UnlockControlAfterExplode the controls stay held for another second: 0.5 s before the
    // blast and 0.5 s after it.
    if (!UnlockControlAfterExplode) held.GiveBack();
    co_await Seconds(0.5f);
  }
  if (_c4object) _c4object->Explode();  // something else may have set it off
  if (!UseBombTimer) co_await Seconds(0.5f);
  held.GiveBack();
  // Set before the events, so that whoever hears them finds IsComplete true already.
  _isComplete = true;
  EndEvent.Raise();
  ConditionEvent.Raise(this);
}

Routine CutPoint_C4::PlantIE() {
  _actor->EquipController->InterruptWeaponState();
  HeldSoldier held(_actor.Get(), &_moment);
  held.Holster();
  co_await held.SwapIE();

  held.TakeBody(0.25f);
  StartEvent.Raise();
  _c4endAction = false;
  held.ClipKeys().Add(&held, [this](const std::string& key) {
    if (key == "End") _c4endAction = true;
    else if (key == "Take") Take();
    else if (key == "Place") Place();
  });
  _actor->Animation->GetAnimator()->CrossFadeNormalized("C4Cut", 0.25f, 0);
  co_await Until([this] { return _c4endAction; });
  // Only the key Take makes a charge, while End alone ends the wait, so there may be none.
  if (_c4object) _c4object->Planted();
  PlaceEndEvent.Raise();
  held.GiveBack();
  co_await held.SwapIE();
}

Routine CutPoint_C4::HideIE(HeldSoldier& held) {
  Shelter& cover = *NextWaypoint->ChildShelter;
  // With |= another soldier who enters the cover can't undo the flag.
  cover.EnterEvent.Add(&held, [this](Object* entered) { _isPlayerHided |= entered == _actor->Self(); });
  _isPlayerHided = _actor->CombatController->Cover->IsInShelter(&cover);  // then it won't tell of him again
  _actor->GoTo(NextWaypoint.Get());
  // Death or another destination ends the wait as well, and PlayIE goes on to the blast.
  co_await Until([this] { return _isPlayerHided || !_actor->IsAlive() || HasGoneElsewhere(); });
}

bool CutPoint_C4::HasGoneElsewhere() const {
  // Another target doesn't count while WaitGoToAction or InProcess holds: just after GoTo the old
  // one may still be set, and that isn't leaving.
  const HumanoidMotion& motion = *_actor->Motion;
  return !_actor->WaitGoToAction() && !motion.InProcess() && motion.GetCurrentTarget() != NextWaypoint.Get();
}

void CutPoint_C4::Take() {
  _c4object = Object::Instantiate(C4Prefab.Get());
  Object* charge = _c4object->Self();
  // The copy may come from a charge that OnCreate has hidden, so it is switched on here.
  charge->SetActive(true);
  _c4object->ExplosionEvent.Add(this, &CutPoint_C4::OnExplode);
  _actor->Body->IKController->PlaceInToLeftHand(charge, nullptr);
  if (BombCamera) BombCamera->SetLookAt(charge);
  TakeEvent.Raise();
}

void CutPoint_C4::Place() {
  if (_c4object) {
    Object* charge = _c4object->Self();
    // Freed from its parent first, so that the spot it is given no longer moves with his hand.
    charge->SetParent(nullptr);
    charge->SetPosition({BombPlace->Position().x, charge->Position().y, BombPlace->Position().z});
  }
  PlaceEvent.Raise();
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
