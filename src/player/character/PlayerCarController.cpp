/*
 * Seats the soldier in the pickup at once, and takes him out of it over several frames. Enter
 * builds the hold on him, hears his clip's keys through it and puts him on the seat. Exit starts a
 * routine that plays the way out, waits until the key "OutEnd" has set _exitTrigger, and then
 * lowers him onto the navigation mesh. The hold spans both calls: the end of that routine or
 * OnDisable drops it, which frees him.
 */
#include "player/character/PlayerCarController.h"

#include "characters/humanoid/HumanoidParts.h"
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

// The routine goes before the hold that it works on. EndEvent is not raised this way.
void PlayerCarController::OnDisable() {
  _exit.Stop();
  _held.reset();
}

void PlayerCarController::Enter() {
  if (_exit.Running()) return;
  if (!Player) Player = LevelManager::Current->GetPlayer<PlayerHumanoid>();
  Humanoid& he = Soldier();
  // Entering again while he sits keeps the first hold, so his keys are not listened to twice.
  if (!_held) {
    _held.emplace(&he);
    _held->ClipKeys().Add(&*_held, [this](const std::string& key) { OnAnimationEvent(key); });
  }
  if (_playerControllsUI) _held->TakeControls(_playerControllsUI.Get());
  he.EquipController->ForceHideWeapon(false);
  _held->TakeBody(0.4f);
  he.Animation->GetAnimator()->CrossFade("Car_Sit", 0.1f, 0);
  _held->SitOn(Car->SitPositions.at(0).Get());
  he.Self()->SetLocal({Vec3::Zero, Quat::Identity, he.Self()->LocalScale()});
  Car->DoorClose();
  EnterEvent.Raise();
}

void PlayerCarController::OnAnimationEvent(const std::string& key) {
  if (key == "OpenDoor") {
    Car->DoorOpen();
    OpenDoorEvent.Raise();
  } else if (key == "OutEnd") {
    _exitTrigger = true;
  }
}

void PlayerCarController::Exit() {
  if (_held && !_exit.Running() && Soldier().IsAlive()) _exit.Start(this, ExitIE());
}

Routine PlayerCarController::ExitIE() {
  _held->MoveByClips(true);
  // It may still be set from an earlier climb, which would end the wait below at once.
  _exitTrigger = false;
  Soldier().Animation->GetAnimator()->CrossFade("Car_Out", 0.1f, 0);
  co_await Until([this] { return _exitTrigger; });

  // Nothing waits for his weapon: there may be none, or he may have it in hand before he stands on the ground.
  Soldier().Animation->GetAnimator()->CrossFade("Idle", 0.4f, 0);
  Soldier().EquipController->SelectWeapon(0);

  const Ref<Object> body = Soldier().Self();
  if (Vec3 ground; engine::Navigation::Sample(body->Position(), GroundReach, ground)) {
    ground.y -= GroundSink;
    // With a step of 0.02 seconds he moves 0.005 metres a frame, so 0.1 metres take about 20
    // frames. Without a mesh in reach he is freed where he is.
    for (Vec3 at = body->Position(); at != ground; co_await NextFrame())
      body->SetPosition(at = MoveTowards(at, ground, SettleSpeed * Clock::GameStep()));
  }
  // Enter refuses while this runs. The hold goes before the event too, or the reset would undo a
  // listener's Enter.
  _exit.Stop();  // a listener may seat him again
  _held.reset();
  EndEvent.Raise();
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
