#pragma once

#include "core/control/RoutineSlot.h"
#include "core/damage/DamageData.h"

class PlayerHumanoid;
class SimpleBot;
class WayPoint;

// Walks a SimpleBot round and round until he is hit, something explodes or the player attacks, by a throw too. He then
// fights once he is in a cover: EndEvent is the place to send him there.
class PatrolBotController : public Component {
 public:
  Ref<SimpleBot> Bot;
  float StayOnWaypointTime = 5, StayOnWaypointTimeMax = 6;  // seconds
  std::vector<Ref<WayPoint>> WayPoints;
  bool PatrolOnStart = true;  // as soon as he has entered
  SceneEvent<> StartEvent, EndEvent;

  void StartPatrol();  // with the point after the one that he last headed for
  void EndPatrol();
  void GoToNextPoint();

  static void Describe(Type<PatrolBotController>& type);

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 private:
  Routine StartIE();
  Routine PatrolIE();
  void OnDestination() { _isDestination = true; }
  void OnDamage(DamageData) { EndPatrol(); }
  void OnExplosion(Vec3) { EndPatrol(); }
  void OnPlayerShoot(PlayerHumanoid*) { EndPatrol(); }

  int _nextPointIndex = -1;
  bool _isStarted = false, _isDestination = false;
  RoutineSlot _patrol;
};
