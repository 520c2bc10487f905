/*
 * Moves a dead bot's weapon into the player's hands in two linked scenes. The first listens for
 * the bot's death, films it, moves the pick-up scene to the body and glides the bot's weapon onto
 * that scene's own, which then takes its place. It starts the pick-up and hands the actor over.
 * The pick-up drops what is in slot 0, walks the actor to the weapon and plays the take clip,
 * whose keys put the weapon in his hand, change the shot and end the wait. _taken keeps it from
 * playing twice.
 */
#include "missions/cutpoints/DroppedWeapon.h"

#include "characters/covers/WayPoint.h"
#include "characters/humanoid/HumanoidParts.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "engine/physics/Rigidbody.h"
#include "items/carried/Inventory.h"
#include "menus/gameplay/GameCanvas.h"
#include "missions/level/LevelManager.h"
#include "player/cameras/MainCameraSM.h"
#include "player/character/HeldSoldier.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/shots/GameCanvasAction.h"

namespace {

// After this ArriveIE stops waiting for the walk and teleports him.
constexpr float LongestWalk = 4;  // seconds

// False too when there is no level or it has no player.
bool PlayerLives() {
  const PlayerHumanoid* player = LevelManager::Current ? LevelManager::Current->GetPlayer<PlayerHumanoid>() : nullptr;
  return player && player->Controlled->IsAlive();
}

}  // namespace

// --- CutPoint_PickUpWeaponFromFloor ---
void CutPoint_PickUpWeaponFromFloor::OnCreate() {
  // Unset ones are skipped.
  for (Ref<Object> hidden : {InitCamera, CameraOnWeapon, CameraTake, CameraInHandObserve, ScreenControlls})
    if (hidden) hidden->SetActive(false);
  if (HideWeaponOnStart) HideWeapon();
}

void CutPoint_PickUpWeaponFromFloor::ShowWeapon() { TargetWeapon->Self()->SetActive(true); }
void CutPoint_PickUpWeaponFromFloor::HideWeapon() { TargetWeapon->Self()->SetActive(false); }

// CutIE calls this itself, halfway through, so that a later OnPlay returns at once. It moves no
// weapon.
void CutPoint_PickUpWeaponFromFloor::TakeClick() {
  _taken = true;
  TakenEvent.Raise();
}

void CutPoint_PickUpWeaponFromFloor::OnPlay() {
  if (_taken) return;
  StartEvent.Raise();
  ShowWeapon();
  Perform(CutIE());
}

Routine CutPoint_PickUpWeaponFromFloor::CutIE() {
  HeldSoldier held(&Actor(), &_moment);
  held.TakeControls(_playerControlls.Get(), _playerStatsView.Get());
  // The first shot copies the camera that is rendering and is shown with no transition, so the
  // scene begins on the picture the player already has. The move to the weapon starts from there a
  // frame later.
  MainCameraSM::Instance->CloneParamsOfRenderCamera(InitCamera->Get<engine::VirtualCamera>());
  held.ShowShot(InitCamera.Get(), 0);
  co_await NextFrame();
  held.ShowShot(CameraOnWeapon.Get(), _toWeaponCameraTime);
  co_await Seconds(_toWeaponCameraTime);

  // Slot 0 is emptied here for TakeIE to fill. The drop and the teleport happen while the shot is
  // on the weapon on the ground.
  Actor().EquipController->ForceSelectWeapon(0);
  Actor().EquipController->DropFromSlot(0, {}, {});
  Actor().GoTeleport(WaitPoint.Get());
  co_await Seconds(_stayToTakeTime);

  TakeClick();
  Actor().GoTo(StayPoint.Get());
  held.ShowShot(CameraTake.Get(), _toTakeCameraTime);
  co_await ArriveIE();
  co_await TakeIE(held);
  held.ClearShot(0.5f);
  // The controls come back 0.1 seconds after the shot starts to clear, without waiting out its
  // half second.
  co_await Seconds(0.1f);
  _playerControlls->ResetCrosshairToCenter();
  held.GiveBack();
  // Listeners learn that the cut is over, but IsPlaying stays true until somebody calls End.
  EndEvent.Raise();
}

// The place is wherever its owner happened to fall, and there may be no way to it.
Routine CutPoint_PickUpWeaponFromFloor::ArriveIE() {
  const double late = Clock::Game() + LongestWalk;
  // Being in the cover of StayPoint counts as arrival, not the distance to it. If the walk starts
  // at 10 seconds of game time, he is teleported in the first frame after 14.
  while (!Actor().CombatController->Cover->IsInShelter(StayPoint->ChildShelter.Get())) {
    if (Clock::Game() > late) co_return Actor().GoTeleport(StayPoint.Get());
    co_await NextFrame();
  }
}

// A second HeldSoldier takes the body for the clip, while the one in CutIE keeps the controls and
// the shots. `scene` lives in CutIE's frame, which is waiting for this routine, so the reference
// holds.
Routine CutPoint_PickUpWeaponFromFloor::TakeIE(HeldSoldier& scene) {
  HeldSoldier held(&Actor(), &_moment);
  // The observing shot goes through `scene`, because that is the one whose shot CutIE clears.
  // "end" is the key that the wait below can't do without; "take" and "observe" change just what
  // is seen.
  held.ClipKeys().Add(&held, [this, &scene](const std::string& key) {
    if (key == "take") Actor().Body->IKController->PlaceInToRightHand(TargetWeapon->Self(), WeaponGrabPoint.Get());
    else if (key == "observe") scene.ShowShot(CameraInHandObserve.Get(), _toObserveCameraTime);
    else if (key == "end") _takeAnimationEnd = true;
  });
  engine::Animator& animator = *Actor().Animation->GetAnimator();
  const int upperBody = Actor().Body->AnimatorLayersConfig->UpperBodyIndex;
  animator.CrossFade("PickUpIdle", 0.1f, upperBody);
  held.TakeBody(0.25f);
  animator.CrossFade("Idle", 0.25f, upperBody);
  animator.CrossFade(_takeAnimation, 0.25f, 0);
  co_await Until([this] { return _takeAnimationEnd; });
  // The clip has put the weapon in his hand as an object; this makes it his in the inventory.
  // Selecting the slot afterwards leaves him holding it.
  Actor().Inventory->SetToSlot(0, TargetWeapon.Get(), true);
  Actor().EquipController->ForceSelectWeapon(0);
}

void CutPoint_PickUpWeaponFromFloor::Describe(Type<CutPoint_PickUpWeaponFromFloor>& type) {
  using Me = CutPoint_PickUpWeaponFromFloor;
  type.Base<Cutscene>();
  type.Field("WaitPoint", &Me::WaitPoint);
  type.Field("StayPoint", &Me::StayPoint);
  type.Field("HideWeaponOnStart", &Me::HideWeaponOnStart);
  type.Field("TargetWeapon", &Me::TargetWeapon);
  type.Field("WeaponGrabPoint", &Me::WeaponGrabPoint);
  type.Field("ScreenControlls", &Me::ScreenControlls);
  type.Field("InitCamera", &Me::InitCamera);
  type.Field("CameraOnWeapon", &Me::CameraOnWeapon);
  type.Field("CameraTake", &Me::CameraTake);
  type.Field("CameraInHandObserve", &Me::CameraInHandObserve);
  type.Field("_toWeaponCameraTime", &Me::_toWeaponCameraTime);
  type.Field("_toObserveCameraTime", &Me::_toObserveCameraTime);
  type.Field("_toTakeCameraTime", &Me::_toTakeCameraTime);
  type.Field("_stayToTakeTime", &Me::_stayToTakeTime);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("TakenEvent", &Me::TakenEvent);
  type.Field("EndEvent", &Me::EndEvent);
  type.Field("_takeAnimation", &Me::_takeAnimation);
  type.Operation("ShowWeapon", &Me::ShowWeapon);
  type.Operation("HideWeapon", &Me::HideWeapon);
  type.Operation("TakeClick", &Me::TakeClick);
}

// --- Cutscene_BotDropWeaponAfterDeath ---
void Cutscene_BotDropWeaponAfterDeath::OnStart() {
  Bot->HealthController->DeadEvent.Add(this, &Cutscene_BotDropWeaponAfterDeath::OnBotDead);
}

// The two may have killed each other: then the death camera stays.
void Cutscene_BotDropWeaponAfterDeath::OnBotDead(DamageData) {
  if (PlayerLives()) _moment.Start(this, DropIE());
}

// With the default times the glide begins 2.7 seconds after the death (0.7 + 2), lasts 0.1, and
// the pick-up starts 2 seconds later, about 4.8 in all.
Routine Cutscene_BotDropWeaponAfterDeath::DropIE() {
  HeldSoldier held(LevelManager::Current->PlayerActor(), &_moment);
  StartEvent.Raise();
  held.TakeControls(GameCanvasAction->Canvas()->Controls(), GameCanvasAction->Canvas()->PlayerStats());
  held.ShowShot(DeathCamera.Get(), ToDeathCameraTime);
  co_await Seconds(WeaponDropDelay);
  co_await Seconds(WeaponStartTransitionDelay);

  // A bot may have no first weapon. Then nothing glides, and the pick-up's own weapon simply
  // appears.
  const Ref<Object> weapon = Bot->Loadout->FirstWeapon ? Bot->Loadout->FirstWeapon->Self() : nullptr;
  // Moved before the glide, whose end is the pick-up's weapon.
  GetWeaponCutscene->Self()->SetPose(Bot->Self()->Position(), Bot->Self()->Rotation());
  if (weapon) co_await GlideIE(weapon);
  // One weapon is shown and the other switched off without a frame between them, in the same pose,
  // so it looks like a single weapon.
  GetWeaponCutscene->ShowWeapon();
  if (weapon) weapon->SetActive(false);
  co_await Seconds(DelayToGetWeapon);

  GetWeaponCutscene->PlayWithPlayer();
  // Handed over, not given back: the pick-up has been started on the same actor and needs him
  // held.
  held.HandOver();
  EndEvent.Raise();
}

Routine Cutscene_BotDropWeaponAfterDeath::GlideIE(Ref<Object> weapon) {
  // Detached from the bot and made kinematic, so that neither his body nor physics moves the
  // weapon during the glide. The start pose is read after that.
  weapon->SetParent(nullptr);
  if (auto* body = weapon->Get<engine::Rigidbody>()) body->Kinematic = true;
  const engine::Pose start = weapon->World();
  // The weapon is tested on every pass, since it may be destroyed during the frame's wait.
  for (float done = 0; done < 1 && weapon;) {
    done = engine::Advance(done, Clock::GameStep(), WeaponTransitionTime);
    // Slow at both ends: 0.25 of the time gives 0.156 of the way, 0.5 gives 0.5 and 0.75 gives
    // 0.844.
    const float eased = done * done * (3 - 2 * done);
    // Read anew in each frame, so the glide still lands on the target if that moves.
    const Object& end = *GetWeaponCutscene->TargetWeapon->Self();
    weapon->SetPose(Lerp(start.Position, end.Position(), eased), engine::Nlerp(start.Rotation, end.Rotation(), eased));
    co_await NextFrame();
  }
}

void Cutscene_BotDropWeaponAfterDeath::Describe(Type<Cutscene_BotDropWeaponAfterDeath>& type) {
  using Me = Cutscene_BotDropWeaponAfterDeath;
  type.Field("Bot", &Me::Bot);
  type.Field("GetWeaponCutscene", &Me::GetWeaponCutscene);
  type.Field("GameCanvasAction", &Me::GameCanvasAction);
  type.Field("DeathCamera", &Me::DeathCamera);
  type.Field("ToDeathCameraTime", &Me::ToDeathCameraTime);
  type.Field("WeaponDropDelay", &Me::WeaponDropDelay);
  type.Field("WeaponStartTransitionDelay", &Me::WeaponStartTransitionDelay);
  type.Field("WeaponTransitionTime", &Me::WeaponTransitionTime);
  type.Field("DelayToGetWeapon", &Me::DelayToGetWeapon);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("EndEvent", &Me::EndEvent);
}
