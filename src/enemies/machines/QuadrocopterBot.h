#pragma once

#include "core/control/RoutineSlot.h"
#include "enemies/machines/Machine.h"

class Quadrocopter;
class SelectableAttackTarget;
namespace engine {
class BezierSpline;
}

// What a drone follows while it fights: it glides to the selected one of its positions.
class QuadrocopterCombatPoint : public Component {
 public:
  struct CombatPointData {
    Ref<Object> Point;
    float StayTime = 0;           // seconds
    float StayRandomPercent = 0;  // share of that, more or less by chance

    static void Describe(Type<CombatPointData>& type);
  };

  int SelectedIndex = 0;
  float MoveSpeed = 2;  // metres a second
  std::vector<CombatPointData> Positions;

  const CombatPointData& GetData() const { return Positions.at(size_t(SelectedIndex)); }
  void NextPoint();  // the first after the last

  static void Describe(Type<QuadrocopterCombatPoint>& type);

 protected:
  void OnFrame() override;
};

// An armed drone. Whenever it is switched on it flies along the spline above its combat point, and from 2 s after it
// has arrived fires at the player for 5 s in every 12. Destroyed, it falls.
//
// content/templates/enemy/drone.json is a whole one.
class QuadrocopterBot : public Machine {
 public:
  Ref<QuadrocopterCombatPoint> CombatPoint;
  float CombatPointsDestinationThreshold = 0.5f;  // unused
  Ref<Quadrocopter> Controlled;
  Ref<SelectableAttackTarget> ShootTarget;  // for the player's aim
  SceneEvent<> WarnEvent;                   // a second before each burst

  // A tenth of the spline's length a second, from its point nearest the drone to that nearest the destination, which
  // it then follows. Without a spline it follows at once.
  void MoveTo(Object* destination, engine::BezierSpline* spline);
  bool IsDestination(Vec3 point, float threshold) const;
  bool IsDestination(float threshold) const;  // of what it follows
  bool IsCombatState() const { return _isCombatState; }

  static void Describe(Type<QuadrocopterBot>& type);

 protected:
  void OnStart() override { FindPlayer(); }
  void OnEnable() override;
  void OnFrame() override;
  void CeaseFire() override;
  void OnDead() override;

 private:
  void FindPlayer();
  Routine MainIE();
  Routine MoveIE(Ref<Object> destination, Ref<engine::BezierSpline> spline);

  bool _isCombatState = false;
  double _nextCombatPointChangeTime = 0;  // game time
  RoutineSlot _mainCor, _moveCor;
};
