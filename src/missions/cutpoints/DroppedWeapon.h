#pragma once

#include "characters/animation/Performance.h"
#include "core/damage/DamageData.h"
#include "missions/cutpoints/Cutscene.h"

class HeldSoldier;
class HumanoidBot;
class WayPoint;
class Weapon;

// A raider's weapon falls, and the player makes it his own. templates/stop/drop.json has both halves.

// The player throws his main weapon away, walks to one that lies on the ground, picks it up and looks it over. It is
// his for the rest of the level: the save knows nothing of it. It plays once.
class CutPoint_PickUpWeaponFromFloor : public Cutscene {
 public:
  Ref<WayPoint> WaitPoint, StayPoint;  // he is put at the first, and walks to the cover of the second
  bool HideWeaponOnStart = true;
  Ref<Weapon> TargetWeapon;
  Ref<Object> WeaponGrabPoint;
  Ref<Object> ScreenControlls;  // switched off from the start; may be none
  Ref<Object> InitCamera, CameraOnWeapon, CameraTake, CameraInHandObserve;
  SceneEvent<> StartEvent, TakenEvent, EndEvent;

  void ShowWeapon();
  void HideWeapon();
  void TakeClick();  // before it has played, that leaves nothing to play
  std::vector<Performance> Needs() const { return {{_takeAnimation, {"end"}}}; }

  static void Describe(Type<CutPoint_PickUpWeaponFromFloor>& type);

 protected:
  void OnCreate() override;
  void OnPlay() override;
  void OnEnd() override {}

 private:
  Routine CutIE();
  Routine ArriveIE();
  Routine TakeIE(HeldSoldier& scene);

  // Authored; times are seconds.
  float _toWeaponCameraTime = 2, _toObserveCameraTime = 2, _toTakeCameraTime = 2, _stayToTakeTime = 1;
  std::string _takeAnimation = "PickUpWeaponFromFloor";

  bool _taken = false, _takeAnimationEnd = false;
};

// When its bot dies, the camera watches him fall; the pick-up moves to where he stood, his weapon glides into the place
// of the one that it has, and it is played.
class Cutscene_BotDropWeaponAfterDeath : public Component {
 public:
  Ref<HumanoidBot> Bot;
  Ref<CutPoint_PickUpWeaponFromFloor> GetWeaponCutscene;
  Ref<::GameCanvasAction> GameCanvasAction;
  Ref<Object> DeathCamera;
  // Seconds.
  float ToDeathCameraTime = 1, WeaponDropDelay = 0.7f, WeaponStartTransitionDelay = 2, WeaponTransitionTime = 0.1f,
        DelayToGetWeapon = 2;
  SceneEvent<> StartEvent, EndEvent;  // the end: the pick-up has begun

  static void Describe(Type<Cutscene_BotDropWeaponAfterDeath>& type);

 protected:
  void OnStart() override;

 private:
  void OnBotDead(DamageData);
  Routine DropIE();
  Routine GlideIE(Ref<Object> weapon);

  RoutineSlot _moment;
};
