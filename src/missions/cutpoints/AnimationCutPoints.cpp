#include "missions/cutpoints/AnimationCutPoints.h"

#include "characters/humanoid/Humanoid.h"

// --- CutPoint_Enter ---
Routine CutPoint_Enter::EnterIE() {
  co_await MoveUserOnPointIE(4);
  EnterEvent.Raise(_actor.Get());
}

void CutPoint_Enter::Describe(Type<CutPoint_Enter>& type) {
  type.Base<CutPoint>();
  type.Field("EnterEvent", &CutPoint_Enter::EnterEvent);
}

// --- CutPoint_Kick ---
Routine CutPoint_Kick::PlayIE() {
  const bool isPlayer = ActorType == ActorTypes::Player;
  StartEvent.Raise();
  FollowRootMotion(true);
  ListenToAnimation(true);
  if (isPlayer) TakeControls();
  _actor->PrepareToCutscene();
  CrossFade(KickAnimation, 0.2f);
  co_await Seconds(KickAnimationDuration);

  const bool lives = LeaveCutsceneMode(true);
  FollowRootMotion(false);
  if (lives) CrossFade("Idle", 0.2f);
  if (isPlayer) GiveControlsBack();
  ListenToAnimation(false);
  EndEvent.Raise();
}

void CutPoint_Kick::OnAnimationEvent(const std::string& key) {
  if (key == "Action") KickEvent.Raise();
}

void CutPoint_Kick::Describe(Type<CutPoint_Kick>& type) {
  using Me = CutPoint_Kick;
  type.Base<CutPoint>();
  type.Field("KickAnimation", &Me::KickAnimation);
  type.Field("KickAnimationDuration", &Me::KickAnimationDuration);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("KickEvent", &Me::KickEvent);
  type.Field("EndEvent", &Me::EndEvent);
}

// --- CutPoint_BarrierJump ---
Routine CutPoint_BarrierJump::ActionIE() {
  StartEvent.Raise();
  _endAnimation = false;
  FollowRootMotion(true);
  ListenToAnimation(true);
  _actor->PrepareToCutscene();
  _actor->Motion->Disable();
  CrossFade(JumpAnimation, 0.25f);
  co_await Until([this] { return _endAnimation || !ActorLives(); });

  FollowRootMotion(false);
  ListenToAnimation(false);
  if (LeaveCutsceneMode(true)) {
    _actor->RestoreAnimator();
    _actor->Motion->Enable();
  }
  EndEvent.Raise();
  _actor = nullptr;
}

void CutPoint_BarrierJump::Describe(Type<CutPoint_BarrierJump>& type) {
  using Me = CutPoint_BarrierJump;
  type.Base<CutPoint>();
  type.Field("JumpAnimation", &Me::JumpAnimation);
  type.Field("EndAnimationEvent", &Me::EndAnimationEvent);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("EndEvent", &Me::EndEvent);
}
