/*
 * Runs two staged scenes in which the player's soldier is held while a bot fires or is killed. The
 * first is timed by a mix of game and real seconds. The second is driven by a timeline, whose tags
 * come in through a receiver and trigger cameras, weapons and the kill itself. Both take the
 * soldier through a local HeldSoldier and give him back before EndEvent, so its listeners find him
 * released.
 */
#include "missions/cutpoints/BotCutPoints.h"

#include "characters/animation/PlayablesTag.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/targets/AttackTarget.h"
#include "core/control/Finally.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/HumanoidBot.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/animation/Timeline.h"
#include "player/character/HeldSoldier.h"
#include "player/controls/PlayerControllsUI.h"

// --- CutPoint_BotRPG ---
constexpr float AimingTime = 1.5f;  // seconds, from his cover

Routine CutPoint_BotRPG::PlayIE() {
  HeldSoldier held(_actor.Get(), &_moment);
  Ref<SimpleBot> bot = _actor->Get<SimpleBot>();
  // His death brings the shot and the ending forward. ShotIE spans a frame and a listener can't
  // wait, so it is started as a routine of its own.
  bot->DeadEvent.Add(&held, [this, &held](DamageData) {
    StartRoutine(ShotIE());
    Finish(held);
  });
  held.TakeControls(_playerControlls.Get());
  bot->Stop();
  _actor->Input->SetLookOut(false);
  co_await NextFrame();
  held.ShowShot(LookCameraPoint.Get(), 2);
  _actor->Body->IKController->EnableSolving();  // one who is stopped doesn't aim
  co_await Seconds(2);
  co_await RealSeconds(0.2f);
  _actor->Input->SetLookOut(true);
  // The aim is measured in game time, the wait below it in real time. Looking out at game time 10
  // sets 11.5; if the game advances only 0.6 in those 3 real seconds, the loop waits for the other
  // 0.9. It also waits while the game step is 0.
  const double aimedAt = Clock::Game() + AimingTime;
  co_await RealSeconds(3);
  while (Clock::GameStep() <= 0 || Clock::Game() < aimedAt) co_await NextFrame();  // a pause would cost him his shot
  held.ClearShot(0);
  co_await ShotIE();
  co_await RealSeconds(1);
  _actor->Input->SetLookOut(false);
  Finish(held);
}

Routine CutPoint_BotRPG::ShotIE() {
  _actor->Input->Shooting = true;
  co_await NextFrame();
  // The trigger is held for one frame, and the actor may be gone by the end of it.
  if (_actor) _actor->Input->Shooting = false;
}

void CutPoint_BotRPG::Finish(HeldSoldier& held) {
  held.GiveBack();
  EndEvent.Raise();
}

void CutPoint_BotRPG::Describe(Type<CutPoint_BotRPG>& type) {
  type.Base<CutPoint>();
  type.Field("LookCameraPoint", &CutPoint_BotRPG::LookCameraPoint);
  type.Field("EndEvent", &CutPoint_BotRPG::EndEvent);
}

// --- CutPoint_KillByHand ---
constexpr float CameraLeadIn = 0.5f;  // seconds of the timeline that are left out together with its camera

// Either field may be empty, or both; callers can loop over the result without null checks.
std::vector<BotBase*> CutPoint_KillByHand::Victims() const {
  std::vector<BotBase*> victims{Bot.Get(), HBot.Get()};
  std::erase(victims, nullptr);
  return victims;
}

// Reads the clips off the timeline's own tracks, so the list follows the asset. A track that is
// not there adds nothing.
std::vector<Performance> CutPoint_KillByHand::Needs() const {
  std::vector<Performance> needs;
  if (!Director) return needs;
  for (const char* name : {"Actor", "Target"})
    if (auto* track = engine::TimelineAssetExtensions::FindTrack<engine::AnimationTrack>(*Director, name))
      for (const engine::AnimationTrack::Clip& clip : track->Clips) needs.push_back({clip.State, {}});
  return needs;
}

// Tells beforehand whether PlayIE's wait can end: a marker "end" must lie on a tag track bound to
// the receiver's own object, and not before the point where playing starts. Without
// KillCameraAnimation that point is 0.5, so a marker at 0.3 doesn't count and one at 0.5 does. The
// start must match the InitialTime that PlayIE sets.
bool CutPoint_KillByHand::WouldHearTheEnd() const {
  if (!Director || !DirectorTagReceiver) return false;
  const float start = KillCameraAnimation ? Director->InitialTime : CameraLeadIn;
  auto ends = [start](const PlayablesTagMarker& marker) { return marker.Tag() == "end" && marker.Time >= start; };
  return std::ranges::any_of(Director->Bindings, [&](const engine::TimelineDirector::Binding& binding) {
    auto* tags = engine::TimelineAssetExtensions::FindTrack<PlayablesTagTrack>(*Director, binding.Track);
    return tags && binding.Target == DirectorTagReceiver->Self() && std::ranges::any_of(tags->Markers, ends);
  });
}

// Bot decides when it is set, and HBot is asked only without it. With neither the answer is false.
bool CutPoint_KillByHand::BotIsAlive() const {
  return Bot ? Bot->IsAlive() : HBot && HBot->HealthController->IsAlive();
}

Routine CutPoint_KillByHand::PlayIE() {
  using engine::AnimationTrack, engine::TimelineAssetExtensions;
  // With nobody left to kill the scene is skipped before the player is held, but EndEvent still
  // goes out for those who wait on it.
  if (!BotIsAlive()) co_return EndEvent.Raise();
  HeldSoldier held(_actor.Get(), &_moment);
  held.TakeControls(_playerControlls.Get());
  engine::Animator* target = nullptr;
  for (BotBase* victim : Victims()) {
    if (victim->SelfTarget) victim->SelfTarget->DisableTarget();
    // The timeline has one "Target" track, so with both bots set the last one, HBot, is the one
    // animated.
    target = victim->Controlled->Animation->GetAnimator();
  }
  held.TakeBody(0.25f);
  _playerControlls->ResetCrosshairToCenter();

  auto bind = [this](std::string_view track, engine::Animator* animator) {
    Director->Bind(TimelineAssetExtensions::FindTrack<AnimationTrack>(*Director, track),
                   animator ? animator->Self() : nullptr);
  };
  bind("Actor", _actor->Animation->GetAnimator());
  bind("Target", target);
  if (!KillCameraAnimation) {
    bind("Camera", nullptr);
    // With the camera track unbound, its lead-in would be half a second without a shot, so playing
    // starts behind it.
    Director->InitialTime = CameraLeadIn;
  }
  // Registered before Play, so that a tag at the very start finds its listener.
  DirectorTagReceiver->Event.Add(&held, [this, &held](const std::string& tag) { OnDirectorSignal(tag, held); });
  // Covers a routine that is dropped while it waits: the timeline is stopped if "end" has not
  // come. Declared after held, it runs before held is destroyed. After a regular end the timeline
  // is left to play out.
  const Finally over([this] {
    if (!_actorActionEnd) Director->Stop();
  });
  Director->Play();
  co_await Until([this] { return _actorActionEnd; });
  co_await NextFrame();
  held.GiveBack();
  EndEvent.Raise();
}

// Each tag is one step of the scene, and their order is the timeline's. Tags not named here are
// ignored.
void CutPoint_KillByHand::OnDirectorSignal(const std::string& tag, HeldSoldier& held) {
  HumanoidEquipController& equipment = *_actor->EquipController;
  if (tag == "start") {
    StartKillEvent.Raise();
  } else if (tag == "cam_kill") {
    held.ShowShot(KillCamera.Get(), KillCameraTransition);
  } else if (tag == "cam_return") {
    held.ClearShot(ReturnCameraTransition);
  } else if (tag == "weapon_hide") {
    // Has to be read before the weapon is hidden, as "weapon_show" later selects this one again.
    _selectedWeapon = equipment.SelectedWeapon();
    equipment.ForceHideWeapon(false);
  } else if (tag == "weapon_show") {
    equipment.ForceSelectWeapon(_selectedWeapon.Get());
  } else if (tag == "target_weapon_drop") {
    for (BotBase* victim : Victims()) victim->Controlled->EquipController->DropSelected({}, {});
  } else if (tag == "target_kill") {
    if (Bot) Bot->ForceKill();
    if (HBot) HBot->Kill();
    KillEvent.Raise();
  } else if (tag == "end") {
    // Only raises the flag. Giving the soldier back is left to PlayIE, which does it a frame after
    // its wait ends.
    _actorActionEnd = true;
  }
}

void CutPoint_KillByHand::Describe(Type<CutPoint_KillByHand>& type) {
  using Me = CutPoint_KillByHand;
  type.Base<CutPoint>();
  type.Field("Bot", &Me::Bot);
  type.Field("HBot", &Me::HBot);
  type.Field("Director", &Me::Director);
  type.Field("DirectorTagReceiver", &Me::DirectorTagReceiver);
  type.Field("KillCamera", &Me::KillCamera);
  type.Field("KillCameraAnimation", &Me::KillCameraAnimation);
  type.Field("KillCameraTransition", &Me::KillCameraTransition);
  type.Field("ReturnCameraTransition", &Me::ReturnCameraTransition);
  type.Field("StartKillEvent", &Me::StartKillEvent);
  type.Field("KillEvent", &Me::KillEvent);
  type.Field("EndEvent", &Me::EndEvent);
}
