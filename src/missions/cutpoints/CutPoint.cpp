/*
 * Waits for a soldier to enter the cover, keeps the first whose ID fits as the actor, and hands
 * over to the subclass through OnActorEnter. The remaining methods are steps for the subclasses'
 * routines; those that move or animate him use _actor unchecked, so they may run only after that.
 */
#include "missions/cutpoints/CutPoint.h"

#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "menus/gameplay/GameCanvas.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/controls/PlayerControllsUI.h"

void CutPoint::OnCreate() {
  GetShelter->EnterEvent.Add(this, &CutPoint::OnShelterEnter);
  if (auto* canvas = Scenes::FindFirst<GameCanvas>(true)) _playerControlls = canvas->Controls();
}

void CutPoint::OnShelterEnter(Object* entered) {
  // _actor is never cleared here, so later entries start nothing, his own included. An entry while
  // this object is inactive is dropped, not kept for later.
  if (_actor || !entered || !Self()->Active()) return;
  auto* soldier = entered->Get<Humanoid>();
  if (!soldier || soldier->ID != (ActorType == ActorTypes::Player ? "Player" : "Bot")) return;
  _actor = soldier;
  OnActorEnter();
}

Routine CutPoint::MoveUserOnTargetIE(float speed, Ref<Object> target) {
  _actor->Motion->Disable();
  const Vec3 start = _actor->Self()->Position();
  for (float transit = 0; transit < 1;) {
    // At speed 4 and steps of 0.1 s transit goes 0.4, 0.8, 1: the cap makes the last frame land
    // exactly on the target. A speed of 0 would never end.
    transit = std::min(1.f, transit + Clock::GameStep() * speed);
    co_await NextFrame();
    _actor->Self()->SetPosition(Lerp(start, target->Position(), engine::Clamp01(transit)));
  }
}

Routine CutPoint::MoveUserOnNavmeshIE(float, bool enableMotion) {
  if (enableMotion) _actor->Motion->Enable();
  co_return;
}

void CutPoint::CrossFade(std::string_view state, float seconds) {
  _actor->Animation->GetAnimator()->CrossFade(state, seconds, 0);
}

void CutPoint::PlayerCameraBack(float blend) {
  if (auto* camera = PlayerCameraController::OfLevel()) camera->SetCameraTarget(blend);
}

void CutPoint::Describe(Type<CutPoint>& type) {
  type.Field("GetShelter", &CutPoint::GetShelter);
  type.Field("ActorType", &CutPoint::ActorType);
}
