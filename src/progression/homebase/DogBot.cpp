/*
 * Walks an object in a straight line to a target and raises an event on arrival. GoTo starts the
 * walk as a routine, which moves the object frame by frame, while OnFrame turns it and feeds the
 * animator from the flag that both share.
 */
#include "progression/homebase/DogBot.h"

#include "engine/animation/Animator.h"

// A half turn takes 9 seconds.
constexpr float TurnSpeed = 20;  // degrees a second

void DogBot::GoTo(Object* target) {
  _isMoving = false;
  _target = target;
  _walk.Start(this, WalkIE());
}

Routine DogBot::WalkIE() {
  _isMoving = true;
  // The target's position is read anew each frame, so a moving target is followed. Closer than
  // 1e-5 metres counts as there. If the target is gone, the walk ends without the event.
  for (; _target && (_target->Position() - Self()->Position()).SqrLength() >= 1e-10f; co_await NextFrame()) {
    const Vec3 next = MoveTowards(Self()->Position(), _target->Position(), MoveSpeed * Clock::GameStep());
    Self()->SetPosition(next);
    if (next != _target->Position()) continue;
    co_await NextFrame();
    break;  // far from the origin, its parent's rounding might never let it stand there exactly
  }
  // Cleared before the event, so that a listener that calls GoTo doesn't have the flag of its new
  // walk overwritten.
  _isMoving = false;
  if (_target) DestinationEvent.Raise();
}

void DogBot::OnFrame() {
  _isMoving &= _walk.Running();  // being switched off takes the walk with it
  GetAnimator->SetBool("IsMoving", _isMoving);
  if (!_isMoving || !_target) return;
  // Within a millimetre the way is too short to give a steady direction, so the rotation stays.
  if (const Vec3 way = _target->Position() - Self()->Position(); way.SqrLength() > 1e-6f)
    Self()->SetRotation(
        RotateTowards(Self()->Rotation(), Quat::Look(way, Self()->Up()), TurnSpeed * Clock::GameStep()));
}

void DogBot::Describe(Type<DogBot>& type) {
  type.Field("GetAnimator", &DogBot::GetAnimator);
  type.Field("MoveSpeed", &DogBot::MoveSpeed);
  type.Field("DestinationEvent", &DogBot::DestinationEvent);
  type.Operation("GoTo", &DogBot::GoTo);
}
