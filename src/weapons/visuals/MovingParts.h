#pragma once

#include "Common.h"

class Weapon_Rifle;

// Turns a rotary barrel about its z axis by one chamber with each shot, and lets it run down. Bind NextTrunk to the
// weapon's ShootEvent.
class BarrelRotator : public Component {
 public:
  Ref<Weapon_Rifle> OwnerWeapon;  // its rate of fire stands in for RotateTime; may be none
  int TrunksCount = 6;            // chambers
  float RotateTime = 0.066f;      // seconds for one
  float StopTime = 5;             // seconds of running down
  float Angle = 0;                // degrees since the last shot
  Ref<AudioSource> BarrelSound;   // fades as it runs down

  void NextTrunk();

  static void Describe(Type<BarrelRotator>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  Routine NextTrunkIE();
  void Turn(float share);  // one frame's worth, at that share of full speed

  Quat _originalRotation;
  float _trunkStepAngle = 0;
  RoutineHandle _action;
};

// Slides a pump grip back and forth. Bind Action to the weapon's ShootEvent.
class ShotgunPump : public Component {
 public:
  Vec3 OriginPos;           // where it rests, noted at the start
  Vec3 SlideOffset;         // from there, when it is pulled
  float StartDelay = 0.1f;  // seconds
  float SlideTime = 0.2f;   // seconds, back and forth together
  SceneEvent<> StartActionEvent, MidActionEvent, EndActionEvent;

  void Action() { Action(StartDelay); }
  void Action(float delay);  // from the start, also while it slides
  void CancelAction();

  static void Describe(Type<ShotgunPump>& type);

 protected:
  void OnCreate() override { OriginPos = Self()->LocalPosition(); }
  void OnDisable() override { CancelAction(); }

 private:
  Routine ActionIE(float startDelay);
  Routine Slide(Vec3 from, Vec3 to);

  RoutineHandle _actionCor;
};
