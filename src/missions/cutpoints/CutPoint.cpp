#include "missions/cutpoints/CutPoint.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "menus/gameplay/GameCanvas.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/controls/PlayerControllsUI.h"

void CutPoint::OnCreate() {
  GetShelter->EnterEvent.Add(this, &CutPoint::OnShelterEnter);
  if (auto* canvas = Scenes::FindFirst<GameCanvas>(true)) _playerControlls = canvas->Controls();
}

void CutPoint::OnShelterEnter(Object* entered) {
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
    transit = std::min(1.f, transit + Clock::GameStep() * speed);
    co_await NextFrame();
    _actor->Self()->SetPosition(Lerp(start, target->Position(), engine::Clamp01(transit)));
  }
}

Routine CutPoint::MoveUserOnNavmeshIE(float, bool enableMotion) {
  if (enableMotion) _actor->Motion->Enable();
  co_return;
}

// --- steps -----------------------------------------------------------------------------------------------------------

void CutPoint::TakeControls() { _playerControlls->Deactivate(); }
void CutPoint::GiveControlsBack() { _playerControlls->Activate(); }

void CutPoint::Holster() {
  HumanoidEquipController& equipment = *_actor->EquipController;
  if (!equipment.HideWeapon() && (equipment.SelectedWeapon() || equipment.SwapAction()))
    equipment.ForceHideWeapon(false);
}

void CutPoint::Draw(Weapon* weapon) {
  HumanoidEquipController& equipment = *_actor->EquipController;
  if (weapon != equipment.SelectedWeapon() && !equipment.SelectWeapon(weapon)) equipment.ForceSelectWeapon(weapon);
}

Routine CutPoint::WaitForSwapIE() {
  while (ActorLives() && _actor->EquipController->SwapAction()) co_await NextFrame();
}

void CutPoint::CrossFade(std::string_view state, float seconds) {
  _actor->Animation->GetAnimator()->CrossFade(state, seconds, 0);
}

void CutPoint::ShowShot(Object* shot, float blend) {
  _shot = shot;
  MainCameraSM::Instance->SetCamera(shot, MainCameraSM::CameraGroups::Cinematic, blend);
}

void CutPoint::ClearShot(float blend) {
  if (const Ref<Object> shot = std::exchange(_shot, nullptr))
    MainCameraSM::Instance->TryClearLayer(shot->Get<engine::VirtualCameraBase>(), MainCameraSM::CameraGroups::Cinematic,
                                          blend);
}

void CutPoint::PlayerCameraBack(float blend) {
  if (auto* camera = PlayerCameraController::OfLevel()) camera->SetCameraTarget(blend);
}

void CutPoint::ListenToAnimation(bool on) {
  if (!_actor) return;
  auto& keys = _actor->Animation->EventsListener()->Event;
  keys.Remove(this, &CutPoint::OnAnimationEvent);
  if (on) keys.Add(this, &CutPoint::OnAnimationEvent);
}

void CutPoint::FollowRootMotion(bool on) {
  RootmotionHook* hook = _actor ? _actor->Animation->Rootmotion() : nullptr;
  if (!hook) return;
  hook->MoveEvent.Remove(this, &CutPoint::OnRootmotion);
  if (on) hook->MoveEvent.Add(this, &CutPoint::OnRootmotion);
}

void CutPoint::OnRootmotion(Vec3 move, Quat) { _actor->Self()->SetPosition(_actor->Self()->Position() + move); }

bool CutPoint::ActorLives() const { return _actor && _actor->IsAlive(); }

bool CutPoint::LeaveCutsceneMode(bool withWeapon) {
  if (!_actor) return false;
  if (!_actor->IsAlive()) {
    _actor->CombatController->SetWeaponIKAllowed(true);  // he may be revived
    _actor->ExitCutscene();
    return false;
  }
  if (withWeapon) _actor->RestoreFromCutsceneWithWeapon();
  else _actor->RestoreFromCutscene();
  return true;
}

void CutPoint::Describe(Type<CutPoint>& type) {
  type.Field("GetShelter", &CutPoint::GetShelter);
  type.Field("ActorType", &CutPoint::ActorType);
}
