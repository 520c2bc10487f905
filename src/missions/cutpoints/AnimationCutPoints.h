#pragma once

#include "missions/cutpoints/CutPoint.h"

// Slides the actor onto its own place and hands him to whoever listens, a vehicle perhaps, with his motion disabled.
class CutPoint_Enter : public CutPoint {
 public:
  SceneEvent<Humanoid*> EnterEvent;

  static void Describe(Type<CutPoint_Enter>& type);

 protected:
  void OnActorEnter() override { StartRoutine(EnterIE()); }

 private:
  Routine EnterIE();
};

// One action that takes a set time, in which a player has no controls. A raider's death doesn't keep it from its end.
// templates/stop/kick.json is a whole one.
class CutPoint_Kick : public CutPoint {
 public:
  std::string KickAnimation = "KickCut";
  float KickAnimationDuration = 1;  // seconds
  SceneEvent<> StartEvent, EndEvent;
  SceneEvent<> KickEvent;  // at the clip's key "Action"

  std::vector<Performance> Needs() const override { return {{KickAnimation, {}}}; }

  static void Describe(Type<CutPoint_Kick>& type);

 protected:
  void OnActorEnter() override { Perform(PlayIE()); }

 private:
  Routine PlayIE();
};

// Takes the actor over an obstacle along his clip's path, and after him the next one who comes. A player has no
// controls meanwhile. A raider's death ends it. templates/stop/vault.json is a whole one.
class CutPoint_BarrierJump : public CutPoint {
 public:
  std::string JumpAnimation;              // required
  std::string EndAnimationEvent = "end";  // the clip's key that ends it
  SceneEvent<> StartEvent, EndEvent;

  std::vector<Performance> Needs() const override { return {{JumpAnimation, {EndAnimationEvent}}}; }

  static void Describe(Type<CutPoint_BarrierJump>& type);

 protected:
  void OnShelterEnter(Object* entered) override;
  void OnActorEnter() override { Perform(ActionIE()); }

 private:
  Routine ActionIE();

  bool _endAnimation = false;
};
