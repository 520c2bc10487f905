#pragma once

#include "missions/cutpoints/CutPoint.h"

class BotBase;
class HeldSoldier;
class HumanoidBot;
class PlayablesTagReceiver;
class SimpleBot;
class Weapon;
namespace engine {
class TimelineDirector;
}

// A SimpleBot who takes its cover is shown leaning out and firing one shot, while the player has no controls. It takes
// 6.2 seconds, the last 4.2 in real time, and leaves the bot stopped. templates/stop/rocket.json is a whole one.
class CutPoint_BotRPG : public CutPoint {
 public:
  Ref<Object> LookCameraPoint;
  SceneEvent<> EndEvent;  // the player has his controls back: he has fired, or is dead

  static void Describe(Type<CutPoint_BotRPG>& type);

 protected:
  void OnActorEnter() override { Perform(PlayIE()); }

 private:
  Routine PlayIE();
  Routine ShotIE();
  void Finish(HeldSoldier& held);
};

// The player kills a bot by hand, as a timeline has it. Its tracks "Actor" and "Target" play the two, "Camera" moves
// the shot, and its tags are: start, cam_kill, cam_return, weapon_hide, weapon_show, target_weapon_drop, target_kill,
// end. templates/stop/takedown.json is a whole one.
class CutPoint_KillByHand : public CutPoint {
 public:
  Ref<SimpleBot> Bot;  // the victim is one of these two; one who is dead already leaves only EndEvent
  Ref<HumanoidBot> HBot;
  Ref<engine::TimelineDirector> Director;
  Ref<PlayablesTagReceiver> DirectorTagReceiver;
  Ref<Object> KillCamera;
  bool KillCameraAnimation = false;  // else the track "Camera" is left out, and the timeline's first half second
  float KillCameraTransition = 1, ReturnCameraTransition = 1;  // seconds
  SceneEvent<> StartKillEvent, KillEvent, EndEvent;

  std::vector<BotBase*> Victims() const;
  std::vector<Performance> Needs() const override;
  bool WouldHearTheEnd() const;  // for the content check: the tag "end" comes, and to its receiver

  static void Describe(Type<CutPoint_KillByHand>& type);

 protected:
  void OnActorEnter() override { Perform(PlayIE()); }

 private:
  Routine PlayIE();
  void OnDirectorSignal(const std::string& tag, HeldSoldier& held);
  bool BotIsAlive() const;

  bool _actorActionEnd = false;
  Ref<Weapon> _selectedWeapon;
};
