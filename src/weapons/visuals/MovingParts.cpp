/*
 * Moves the parts of a weapon that turn or slide when it fires. Both components work alike: a shot
 * stops the routine of the last one, puts the part back to its noted rest and starts a new routine
 * that moves it a little each frame. Every pose is reckoned from that rest, so errors don't add up
 * from shot to shot.
 */
#include "weapons/visuals/MovingParts.h"

#include "engine/audio/AudioSource.h"
#include "weapons/guns/Weapon_Rifle.h"

// --- BarrelRotator ---
void BarrelRotator::OnCreate() {
  _originalRotation = Self()->LocalRotation();
  // Six chambers make 60 degrees; a count of 0 or less is taken as 1, a full turn, so nothing is
  // divided by zero.
  _trunkStepAngle = 360.f / float(std::max(TrunksCount, 1));
}

void BarrelRotator::OnStart() {
  if (OwnerWeapon) RotateTime = OwnerWeapon->ShotInterval();
}

void BarrelRotator::NextTrunk() {
  // The old routine has to stop first, or two would add to the same Angle.
  StopRoutine(_action);
  Angle = 0;
  Self()->SetLocalRotation(_originalRotation);
  _action = StartRoutine(NextTrunkIE());
}

Routine BarrelRotator::NextTrunkIE() {
  if (BarrelSound) {
    if (!BarrelSound->IsPlaying()) BarrelSound->Play();
    BarrelSound->Volume = 1;
  }
  // At full speed until one chamber has passed: with 60 degrees in 0.066 s, a frame of 0.0165 s
  // adds 15, so four frames do it. A long frame may overshoot, and the rest of the run goes on
  // from there.
  while (Angle < _trunkStepAngle) {
    Turn(1);
    co_await NextFrame();
  }
  // Speed and volume sink together as done nears 1, then the sound stops.
  for (float done = 0; done < 1;) {
    done = engine::Advance(done, Clock::GameStep(), StopTime);
    Turn(1 - done);
    if (BarrelSound) BarrelSound->Volume = 1 - done;
    co_await NextFrame();
  }
  if (BarrelSound) BarrelSound->Stop();
}

void BarrelRotator::Turn(float share) {
  // A RotateTime of 0 or less would divide by zero, so a frame then turns a whole step.
  Angle += share * _trunkStepAngle * (RotateTime > 0 ? Clock::GameStep() / RotateTime : 1);
  Self()->SetLocalRotation(_originalRotation * Quat::AngleAxis(Angle, Vec3::Forward));
}

void BarrelRotator::Describe(Type<BarrelRotator>& type) {
  type.Field("OwnerWeapon", &BarrelRotator::OwnerWeapon);
  type.Field("TrunksCount", &BarrelRotator::TrunksCount);
  type.Field("RotateTime", &BarrelRotator::RotateTime);
  type.Field("StopTime", &BarrelRotator::StopTime);
  type.Field("BarrelSound", &BarrelRotator::BarrelSound);
  type.Operation("NextTrunk", &BarrelRotator::NextTrunk);
}

// --- ShotgunPump ---
void ShotgunPump::Action(float delay) {
  CancelAction();
  _actionCor = StartRoutine(ActionIE(delay));
}

void ShotgunPump::CancelAction() {
  StopRoutine(_actionCor);
  // The stop may catch the grip halfway. A canceled slide raises none of the events still to come.
  Self()->SetLocalPosition(OriginPos);
}

Routine ShotgunPump::ActionIE(float startDelay) {
  co_await Seconds(startDelay);
  StartActionEvent.Raise();
  co_await Slide(OriginPos, OriginPos + SlideOffset);
  MidActionEvent.Raise();
  co_await Slide(OriginPos + SlideOffset, OriginPos);
  EndActionEvent.Raise();
}

Routine ShotgunPump::Slide(Vec3 from, Vec3 to) {
  for (float done = 0; done < 1;) {
    // Each way takes half of SlideTime, so 0.2 s means 0.1 s out and 0.1 s back.
    done = engine::Advance(done, Clock::GameStep(), SlideTime / 2);
    Self()->SetLocalPosition(engine::Lerp(from, to, done));
    co_await NextFrame();
  }
}

void ShotgunPump::Describe(Type<ShotgunPump>& type) {
  type.Field("SlideOffset", &ShotgunPump::SlideOffset);
  type.Field("StartDelay", &ShotgunPump::StartDelay);
  type.Field("SlideTime", &ShotgunPump::SlideTime);
  type.Field("StartActionEvent", &ShotgunPump::StartActionEvent);
  type.Field("MidActionEvent", &ShotgunPump::MidActionEvent);
  type.Field("EndActionEvent", &ShotgunPump::EndActionEvent);
  type.Operation("Action", static_cast<void (ShotgunPump::*)()>(&ShotgunPump::Action));
  type.Operation("ActionAfter", static_cast<void (ShotgunPump::*)(float)>(&ShotgunPump::Action));
  type.Operation("CancelAction", &ShotgunPump::CancelAction);
}
