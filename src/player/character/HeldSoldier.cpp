/*
 * Takes a soldier, and with him controls, health display and camera, for a scene, and gives back
 * what was taken. Each Take or Show method leaves a note in a member; GiveBack empties these notes
 * as it undoes them, so a second call finds nothing to do. It runs on his death and in the
 * destructor as well. HandOver drops the notes without undoing them.
 */
#include "player/character/HeldSoldier.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/hud/PlayerHealthUI.h"

namespace {

constexpr auto Cinematic = MainCameraSM::CameraGroups::Cinematic;

bool IsPlayerDead() {
  const Humanoid* player = LevelManager::Current ? LevelManager::Current->PlayerActor() : nullptr;
  return player && !player->IsAlive();
}

// A state that is being blended in counts before the current one, so a fade towards Idle is
// already Idle.
bool IsPlayingIdle(const engine::Animator& animator) {
  const auto next = animator.NextState(0);
  return (next.State ? next : animator.CurrentState(0)).Is("Idle");
}

}  // namespace

HeldSoldier::HeldSoldier(Humanoid* soldier, RoutineSlot* moment) : _soldier(soldier) {
  // Any swap is ended first, so that the weapon noted next is a settled one.
  soldier->EquipController->ForceEndSwap();
  _weapon = soldier->EquipController->SelectedWeapon();
  if (RootmotionHook* hook = soldier->Animation->Rootmotion())
    hook->MoveEvent.Add(this, [this](Vec3 move, Quat) {
      if (_moves) _soldier->Self()->SetPosition(_soldier->Self()->Position() + move);
    });
  // Once a weapon event has come, his arms no longer stand as TakeBody found them, and
  // GiveBodyBack restores him in another way.
  soldier->EquipController->ShowEvent.Add(this, [this](int) { _armsRest = false; });
  if (IAlive* health = soldier->Health())
    health->IHealthChangedEvent.Add(this, [this, moment](float) {
      if (_soldier->IsAlive()) return;
      GiveBack();
      // Comes last, as no member may be touched after it. The handler keeps the bare pointer, so
      // the moment has to last as long as the handler can be called; null is allowed.
      if (moment) moment->Stop();  // which may end this
    });
}

// Parts of him may be gone already.
HeldSoldier::~HeldSoldier() {
  // An exception that left a destructor would end the program.
  try {
    GiveBack();
  } catch (...) {
    Log::Caught(_soldier.Get());
  }
}

// --- taking ----------------------------------------------------------------------------------------------------------

void HeldSoldier::TakeControls(PlayerControllsUI* controls, PlayerHealthUI* health) {
  _controls = controls;
  _health = health;
  controls->Deactivate();
  if (health) health->Hide();
}

void HeldSoldier::TakeBody(float fade) {
  _isHeld = _hasBody = _armsRest = true;
  _fade = fade;
  _soldier->WaitGoToRelease = true;
  _soldier->PrepareToCutscene();
  _soldier->Motion->Disable();
}

void HeldSoldier::MoveByClips(bool on) { _moves = on; }

SceneEvent<std::string>& HeldSoldier::ClipKeys() const { return _soldier->Animation->EventsListener()->Event; }

void HeldSoldier::SitOn(Object* seat) {
  // Only the first seat notes the parent. Going from one seat to another still leads back to where
  // he was before.
  if (!std::exchange(_sits, true)) _parent = _soldier->Self()->Parent();
  _soldier->Self()->SetParent(seat);
}

void HeldSoldier::GetOff() {
  if (!std::exchange(_sits, false)) return;
  Object* he = _soldier->Self();
  he->SetParent(_parent.Get());
  // He keeps his heading but loses any tilt that the seat gave him.
  he->SetRotation(Quat::Look(he->Forward().Flat()));
}

// --- his weapon ------------------------------------------------------------------------------------------------------

void HeldSoldier::Holster() {
  HumanoidEquipController& equip = *_soldier->EquipController;
  _holsters = true;
  // Force is used only when hiding is refused while there is something to hide or a swap is
  // running. With empty hands a refusal is fine.
  if (!equip.HideWeapon() && (equip.SelectedWeapon() || equip.SwapAction())) equip.ForceHideWeapon(false);
}

void HeldSoldier::Draw(Weapon* weapon) {
  HumanoidEquipController& equip = *_soldier->EquipController;
  _holsters = false;
  if (weapon != equip.SelectedWeapon() && !equip.SelectWeapon(weapon)) equip.ForceSelectWeapon(weapon);
}

Routine HeldSoldier::SwapIE() {
  while (_soldier->EquipController->SwapAction()) co_await NextFrame();
}

void HeldSoldier::KeepWeapon() {
  // A second call would read the false set by the first, so only the first answer is kept.
  const bool could = std::exchange(_soldier->EquipController->CanSwapWeapon, false);
  if (!_couldSwap) _couldSwap = could;
}

// --- shots -----------------------------------------------------------------------------------------------------------

void HeldSoldier::ShowShot(Object* shot, float blend) {
  // The death camera stands in the same group, and takes any other camera there as a sign to undo
  // its effects.
  if (IsPlayerDead()) return;
  _shot = shot;
  MainCameraSM::Instance->SetCamera(shot, Cinematic, blend);
}

void HeldSoldier::ClearShot(float blend) {
  const Ref<Object> shot = std::exchange(_shot, nullptr);
  if (shot && MainCameraSM::Instance)
    MainCameraSM::Instance->TryClearLayer(shot->Get<engine::VirtualCameraBase>(), Cinematic, blend);
}

void HeldSoldier::LookAt(Object* target, float time) {
  if (const auto* player = _soldier->Get<PlayerHumanoid>()) _turnedCamera = player->PlayerCamera;
  if (_turnedCamera) _turnedCamera->SetLookAt(target, time);
}

// --- giving back -----------------------------------------------------------------------------------------------------

void HeldSoldier::GiveBack() {
  if (std::exchange(_isHeld, false) && _soldier && !_soldier->Self()->Doomed()) GiveBodyBack();
  // With the player dead, the layer may hold the death camera, so it is left alone.
  if (std::exchange(_shot, nullptr) && MainCameraSM::Instance && !IsPlayerDead())
    MainCameraSM::Instance->ClearLayer(Cinematic, 0);
  if (Ref<PlayerCameraController> camera = std::exchange(_turnedCamera, nullptr); camera && camera->CameraTarget) {
    camera->SetLookAt(nullptr, 0);
    camera->SetVirtualCameraLookAt(nullptr);
  }
  if (Ref<PlayerControllsUI> controls = std::exchange(_controls, nullptr)) controls->Activate();
  if (Ref<PlayerHealthUI> health = std::exchange(_health, nullptr); health && _soldier && _soldier->IsAlive())
    health->Show();
}

// Afterwards GiveBack finds no soldier, controls, shot or camera, and leaves them all as the scene
// put them.
void HeldSoldier::HandOver() {
  _soldier = nullptr;
  _controls = nullptr;
  _health = nullptr;
  _shot = nullptr;
  _turnedCamera = nullptr;
}

void HeldSoldier::GiveBodyBack() {
  Humanoid& he = *_soldier;
  _moves = false;
  GetOff();
  // Has to come before the weapon is dealt with below, where swapping may be needed again.
  if (_couldSwap) he.EquipController->CanSwapWeapon = *std::exchange(_couldSwap, {});
  const bool hadBody = std::exchange(_hasBody, false);
  if (hadBody) he.WaitGoToRelease = false;
  // A dead man gets neither his motion nor his weapon back here.
  if (!he.IsAlive()) {
    if (!hadBody) return;
    he.CombatController->SetWeaponIKAllowed(true);  // he may be revived
    return he.ExitCutscene();
  }
  he.Motion->Enable();
  if (hadBody) _armsRest ? he.RestoreFromCutsceneWithWeapon() : he.RestoreFromCutscene();
  if (hadBody && _fade > 0 && !IsPlayingIdle(*he.Animation->GetAnimator()))
    he.Animation->GetAnimator()->CrossFade("Idle", _fade, 0);
  HumanoidEquipController& equip = *he.EquipController;
  // If the scene's holstering is still under way, it is cut short by forcing the old weapon back.
  // Otherwise that is drawn only into empty hands with no swap running, so a weapon he has taken
  // since stays.
  const bool holsters = std::exchange(_holsters, false) && equip.SwapAction();
  if (_weapon && holsters) equip.ForceSelectWeapon(_weapon.Get());
  else if (equip.CanSelectWeaponByType(_weapon.Get()) && !equip.SelectedWeapon() && !equip.SwapAction())
    Draw(_weapon.Get());
}
