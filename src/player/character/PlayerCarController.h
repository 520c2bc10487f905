#pragma once

#include "Common.h"
#include "characters/animation/Performance.h"
#include "core/control/RoutineSlot.h"
#include "player/character/HeldSoldier.h"

class Humanoid;
class PlayerControllsUI;
class PlayerHumanoid;
class Transport_Pickup;
namespace engine {
class BezierSpline;
}

// Seats the player in a pickup, without his controls, and lets him climb out again.
// content/templates/stop/ride.json is a whole one.
class PlayerCarController : public Component {
 public:
  Ref<Transport_Pickup> Car;
  Ref<PlayerHumanoid> Player;      // none: the level's
  Ref<engine::BezierSpline> Path;  // for whoever wires the ride; the car is told by its SetPath
  SceneEvent<> EnterEvent, OpenDoorEvent;
  SceneEvent<> EndEvent;  // he stands on the ground and has his controls back

  void Enter();  // at once; not while he climbs out
  void Exit();   // only when he sits in it
  std::vector<Performance> Needs() const { return {{"Car_Sit", {}}, {"Car_Out", {"OutEnd"}}}; }

  static void Describe(Type<PlayerCarController>& type);

 protected:
  void OnCreate() override;
  void OnDisable() override;

 private:
  Routine ExitIE();
  void OnAnimationEvent(const std::string& key);
  Humanoid& Soldier() const;

  std::optional<HeldSoldier> _held;  // while he sits in it, and climbs out
  bool _exitTrigger = false;         // his clip says that he is out
  RoutineSlot _exit;
  Ref<PlayerControllsUI> _playerControllsUI;
};
