#pragma once

#include "Common.h"
#include "engine/render/cameras/VirtualCamera.h"

// A virtual camera that neither loses its subject nor goes through walls: it turns as far as it must to keep him in the
// picture, and comes nearer while something stands between the two, until it looks over his head. Only the picture
// changes; its object stays where it is put, so that whatever moves it need not know.
class GuardedCamera : public engine::VirtualCamera {
 public:
  Ref<Object> Subject;       // none: it is a plain camera
  Vec3 SubjectOffset;        // along the world's axes, to where he should be seen
  float KeepWithin = 0.85f;  // share of the way from the picture's middle to its side
  Ref<Object> Head;          // kept in the picture from nearby, too; none: he may sink below
  bool LooksAway = false;    // it is turned from him on purpose, as it also is by a LookAt
  LayerMask Obstacles;       // what it stays out of

  void StartAnew();  // the subject has been put elsewhere: nothing glides there
  engine::CameraShot Shoot(float step) override;

  static void Describe(Type<GuardedCamera>& type);

 protected:
  void OnEnable() override;

 private:
  // From the subject to where the camera would stand.
  struct Line {
    Vec3 From, To;
  };

  Vec3 KeepClear(const Line& line, float step);
  float Rise(float wanted, Vec3 move, float step);
  float FreeWay(Vec3 from, Vec3 direction, float length) const;
  float FreeShare(const Line& line) const;
  float FreeShareAhead(const Line& line, float step) const;
  bool IsBlocked(Vec3 place) const;
  float TurnToKeep(Vec3 point, const engine::CameraShot& shot, float within) const;
  float TiltToKeep(const engine::CameraShot& shot, float step);

  float _reach = 1, _reachSpeed = 0;    // share of the line
  float _rise = 0, _riseSpeed = 0;      // metres above it
  float _tilt = 0, _tiltSpeed = 0;      // degrees down
  float _keeping = 1;                   // falls to 0 while it looks away
  float _moving = 0, _movingSpeed = 0;  // rises to 1 while he does
  std::optional<Line> _lastLine;
  Vec3 _lastPlace;
};
