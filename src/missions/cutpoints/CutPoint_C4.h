#pragma once

#include "core/control/ICondition.h"
#include "missions/cutpoints/CutPoint.h"

class ExplodingObject;
class HeldSoldier;
class WayPoint;
namespace engine {
class VirtualCamera;
}

// The actor puts his weapon away and plants a charge; then he runs for cover and blows it, or a timer does. A level can
// wait for that. One who dies over it leaves it undone. templates/stop/charge.json is a whole one.
class CutPoint_C4 : public CutPoint, public ICondition {
 public:
  Ref<WayPoint> NextWaypoint;             // where he hides, unless there is a timer
  Ref<ExplodingObject> C4Prefab;          // is copied; one that lies in the scene is hidden
  Ref<Object> BombPlace;                  // gives x and z; the height is that of his hand
  bool UnlockControlAfterExplode = true;  // else as soon as he has hidden
  Ref<engine::VirtualCamera> BombCamera;  // is made to look at the charge; may be none
  SceneEvent<> StartEvent, TakeEvent, PlaceEvent, PlaceEndEvent, ExplodeEvent, EndEvent;
  bool UseBombTimer = false;
  float BombTimer = 10;          // seconds from StartBombTimer
  SceneEvent<> BombPlacedEvent;  // he has his weapon again

  void StartBombTimer() { _bombTimerEnabled = true; }  // counts only once he has begun

  bool IsComplete() const override { return _isComplete; }
  std::vector<Performance> Needs() const override { return {{"C4Cut", {"Take", "Place", "End"}}}; }

  static void Describe(Type<CutPoint_C4>& type);

 protected:
  void OnCreate() override;
  void OnActorEnter() override { Perform(PlayIE()); }

 private:
  Routine PlayIE();
  Routine PlantIE();
  Routine HideIE(HeldSoldier& held);
  bool HasGoneElsewhere() const;  // than to his cover
  void Take();
  void Place();
  void OnExplode() { ExplodeEvent.Raise(); }

  Ref<ExplodingObject> _c4object;
  bool _c4endAction = false, _isPlayerHided = false, _bombTimerEnabled = false, _isComplete = false;
};

// Scenes may also spell it with a Cyrillic letter after the underscore.
class CutPoint_\u04214 : public CutPoint_C4 {
 public:
  static void Describe(Type<CutPoint_\u04214>& type) { type.Base<CutPoint_C4>(); }
};
