#include "player/character/PlayerCarController.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "engine/animation/BezierSpline.h"
#include "engine/navigation/Navigation.h"
#include "menus/gameplay/GameCanvas.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "world/vehicles/Transport_Pickup.h"

using Me = PlayerCarController;

namespace {

constexpr float GroundReach = 2, GroundSink = 0.05f;  // metres: to the navigation mesh, and of his soles below it
constexpr float SettleSpeed = 0.25f;                  // metres a second

}  // namespace

Humanoid& PlayerCarController::Soldier() const { return *Player->Controlled; }

void PlayerCarController::OnCreate() {
  if (auto* canvas = Scenes::FindFirst<GameCanvas>(true)) _playerControllsUI = canvas->Controls();
}

void PlayerCarController::OnDisable() {
  _exit.Stop();
  if (Player) FollowRootMotion(false);
}

void PlayerCarController::Enter() {
  if (_exit.Running()) return;
  if (!Player) Player = LevelManager::Current->GetPlayer<PlayerHumanoid>();
  Humanoid& he = Soldier();
  if (_playerControllsUI) _playerControllsUI->Deactivate();
  he.EquipController->ForceHideWeapon(false);
  he.PrepareToCutscene();
  he.Motion->Disable();
  he.Animation->GetAnimator()->CrossFade("Car_Sit", 0.1f, 0);

  if (!_isEntered) _playersParent = he.Self()->Parent();
  he.Self()->SetParent(Car->SitPositions.at(0).Get());
  he.Self()->SetLocal({Vec3::Zero, Quat::Identity, he.Self()->LocalScale()});
  auto& keys = he.Animation->EventsListener()->Event;
  keys.Remove(this, &Me::OnAnimationEvent);
  keys.Add(this, &Me::OnAnimationEvent);
  _isEntered = true;
  Car->DoorClose();
  EnterEvent.Raise();
}

void PlayerCarController::OnAnimationEvent(const std::string& key) {
  if (key == "OpenDoor") {
    Car->DoorOpen();
    OpenDoorEvent.Raise();
  } else if (key == "OutEnd") {
    Soldier().Animation->EventsListener()->Event.Remove(this, &Me::OnAnimationEvent);
    _exitTrigger = true;
  }
}

void PlayerCarController::Exit() {
  if (_isEntered && !_exit.Running() && Soldier().IsAlive()) _exit.Start(this, ExitIE());
}

Routine PlayerCarController::ExitIE() {
  FollowRootMotion(true);
  _exitTrigger = false;
  Soldier().Animation->GetAnimator()->CrossFade("Car_Out", 0.1f, 0);
  co_await Until([this] { return _exitTrigger; });

  // Nothing waits for his weapon: there may be none, or he may have it in hand before he stands on the ground.
  Soldier().Animation->GetAnimator()->CrossFade("Idle", 0.4f, 0);
  Soldier().RestoreFromCutscene();
  Soldier().EquipController->SelectWeapon(0);

  const Ref<Object> body = Soldier().Self();
  if (Vec3 ground; engine::Navigation::Sample(body->Position(), GroundReach, ground)) {
    ground.y -= GroundSink;
    for (Vec3 at = body->Position(); at != ground; co_await NextFrame())
      body->SetPosition(at = MoveTowards(at, ground, SettleSpeed * Clock::GameStep()));
  }
  FollowRootMotion(false);
  body->SetParent(_playersParent.Get());
  body->SetRotation(Quat::Look(body->Forward().Flat()));  // the car may still be rocking
  Soldier().Motion->Enable();

  _exit.Stop();  // a listener may seat him again
  _isEntered = false;
  if (_playerControllsUI) _playerControllsUI->Activate();
  EndEvent.Raise();
}

void PlayerCarController::FollowRootMotion(bool on) {
  RootmotionHook* hook = Soldier().Animation->Rootmotion();
  if (!hook) return;
  hook->MoveEvent.Remove(this, &Me::OnPlayerMove);
  if (on) hook->MoveEvent.Add(this, &Me::OnPlayerMove);
}

void PlayerCarController::OnPlayerMove(Vec3 move, Quat) {
  Soldier().Self()->SetPosition(Soldier().Self()->Position() + move);
}

void PlayerCarController::Describe(Type<PlayerCarController>& type) {
  type.Field("Car", &Me::Car);
  type.Field("Player", &Me::Player);
  type.Field("Path", &Me::Path);
  type.Field("EnterEvent", &Me::EnterEvent);
  type.Field("OpenDoorEvent", &Me::OpenDoorEvent);
  type.Field("EndEvent", &Me::EndEvent);
  type.Operation("Enter", &Me::Enter);
  type.Operation("Exit", &Me::Exit);
}
