/*
 * Plays short actions with an actor at a cut point: a slide into place, a clip for a set time, or
 * a clip that runs until its key. The two clip actions share one order: HeldSoldier takes the
 * actor, StartEvent goes out, the clip is faded in, and after the wait he is given back before
 * EndEvent.
 */
#include "missions/cutpoints/AnimationCutPoints.h"

#include "characters/humanoid/Humanoid.h"
#include "player/character/HeldSoldier.h"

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
  HeldSoldier held(_actor.Get(), ActorType == ActorTypes::Player ? &_moment : nullptr);
  StartEvent.Raise();
  held.MoveByClips(true);
  held.ClipKeys().Add(&held, [this](const std::string& key) {
    if (key == "Action") KickEvent.Raise();
  });
  if (ActorType == ActorTypes::Player) held.TakeControls(_playerControlls.Get());
  held.TakeBody(0.2f);
  CrossFade(KickAnimation, 0.2f);
  // The set time alone ends this wait; neither a clip key nor the actor's state is asked.
  co_await Seconds(KickAnimationDuration);
  held.GiveBack();
  EndEvent.Raise();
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
void CutPoint_BarrierJump::OnShelterEnter(Object* entered) {
  // Letting go of the last actor makes room for the next. During a jump he must stay, as ActionIE
  // still reads him.
  if (!_moment.Running()) _actor = nullptr;
  CutPoint::OnShelterEnter(entered);
}

Routine CutPoint_BarrierJump::ActionIE() {
  HeldSoldier held(_actor.Get(), ActorType == ActorTypes::Player ? &_moment : nullptr);
  StartEvent.Raise();
  // Left true by the jump before, it would end this one's wait at once.
  _endAnimation = false;
  held.MoveByClips(true);
  // Or-ing keeps a later key from clearing the flag before the wait has looked at it.
  held.ClipKeys().Add(&held, [this](const std::string& key) { _endAnimation |= key == EndAnimationEvent; });
  held.TakeBody(0.25f);
  CrossFade(JumpAnimation, 0.25f);
  co_await Until([this] { return _endAnimation || !_actor || !_actor->IsAlive(); });
  held.GiveBack();
  EndEvent.Raise();
}

void CutPoint_BarrierJump::Describe(Type<CutPoint_BarrierJump>& type) {
  using Me = CutPoint_BarrierJump;
  type.Base<CutPoint>();
  type.Field("JumpAnimation", &Me::JumpAnimation);
  type.Field("EndAnimationEvent", &Me::EndAnimationEvent);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("EndEvent", &Me::EndEvent);
}
