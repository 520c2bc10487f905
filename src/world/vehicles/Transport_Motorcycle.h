#pragma once

#include "Common.h"
#include "core/control/RoutineSlot.h"

class CutPoint_Enter;
class HeldSoldier;
class Humanoid;
namespace engine {
class BezierSpline;
class SphereCollider;
}  // namespace engine

// A motorcycle for one ride. It waits at the beginning of its path; whoever comes to its EnterPoint gets on, rides to
// the end, leaning into the bends, gets off and lets it fall. If he dies on the way, both tumble on.
// content/templates/vehicles/motorcycle.json is a whole one.
class Transport_Motorcycle : public Component {
 public:
  bool DriverTeleport = false;     // he is in the saddle at once
  Ref<CutPoint_Enter> EnterPoint;  // goes along with it: there he stands again at the end
  Ref<Object> SitPosition, Handlebar;
  float EnterAnimationTime = 4;                                       // seconds of getting on, and of getting off
  Ref<engine::SphereCollider> WheelColliderFront, WheelColliderBack;  // carry it while nobody rides
  float WheelRadius = 0.37f, WheelSpringHeight = 0.5f;
  Ref<Object> WheelFront, WheelBack;
  float MoveSpeed = 10, Acceleration = 10;  // metres a second, and a second squared
  float MaxTiltAngle = 30;
  float TiltAngleMultiplier = 10;       // degrees of lean for one that it turns in 1/60 s
  float TiltSpeed = 2;                  // share of what is left to lean, a second
  float PathValueForStartBrake = 0.8f;  // share of the path; it gains no speed from 0.7 on
  float MinSpeedWhenBrake = 0.5f;       // at the end
  Ref<engine::BezierSpline> Path;       // not below the motorcycle
  Ref<AudioSource> MotorAudio;          // may be none
  SceneEvent<> StartEvent;              // it stands on its path
  SceneEvent<> DriverEnteredEvent, DriverExitEvent;

  bool IsOwned() const { return _isOwned; }  // for good, once somebody came
  Humanoid* Driver() const;
  bool IsDriving() const { return _isDriving; }  // until he has got off
  void StopDrive() { _journey.Stop(); }          // he gets off where they are

  static void Describe(Type<Transport_Motorcycle>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override { _lastPosition = Self()->Position(); }
  void OnStart() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  void OnBoard(Humanoid* driver);
  void OnDriverHealth(float);
  Routine JourneyIE();
  Routine TravelIE();
  Routine MountIE(HeldSoldier& rider);
  Routine RideIE();
  Routine DismountIE(HeldSoldier& rider);
  void LetGo(Vec3 velocity);
  void PlaceWheel(Object* wheel, Vec3 rest, const engine::SphereCollider* collider) const;

  bool _isOwned = false, _isDriving = false;
  Ref<Humanoid> _driver;
  RoutineSlot _journey;
  Vec3 _frontRest, _backRest;
  Vec3 _velocity, _lastPosition;
};
