#pragma once

#include "engine/render/cameras/Camera.h"

namespace engine {

// What a camera shows: where it stands and how wide it looks.
struct CameraShot {
  Vec3 Position;
  Quat Rotation;
  float Fov = 60;
};

// A place for the camera to be. The brain on the real camera shows the enabled one with the highest priority; of equal
// ones that which was enabled last. Kinds of their own override Shoot.
class VirtualCameraBase : public Component {
 public:
  int Priority = 10;
  void SetPriority(int priority) { Priority = priority; }

  // Moves on by that many seconds; called once a frame while it is shown, and while another one takes over.
  virtual CameraShot Shoot(float step) = 0;

  static void Describe(Type<VirtualCameraBase>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Stands at its object, or goes along with another one; looks along its object's forward direction, or at a target. It
// moves its own object, so that both can be read there.
class VirtualCamera : public VirtualCameraBase {
 public:
  float Fov = 60;
  Ref<Object> Follow;
  Vec3 FollowOffset;        // in the followed object's space, without its scale
  float FollowDamping = 0;  // seconds, roughly, to catch up
  Ref<Object> LookAt;
  Vec3 LookAtOffset;                                       // in the world
  float HorizontalDamping = 0.5f, VerticalDamping = 0.5f;  // seconds, of aiming

  CameraShot Shoot(float step) override;
  void SetLookAt(Object* target) { LookAt = target; }
  void SetFollow(Object* target) { Follow = target; }
  void SetFov(float degrees) { Fov = degrees; }
  static void Describe(Type<VirtualCamera>& type);

 protected:
  void OnEnable() override;

 private:
  bool _fresh = true;  // jumps to its place at first
  Vec3 _speed;
  float _yawSpeed = 0, _pitchSpeed = 0;
};

// On the real camera: shows the virtual camera that counts, and goes over smoothly when another one does, from whatever
// is shown at that moment. Without virtual cameras it leaves the camera alone.
class CameraBrain : public Component {
 public:
  float DefaultBlend = 2;  // seconds; read when the change is noticed; 0 cuts
  bool Manual = false;     // only Update moves it; else it does so itself, after all late hooks
  bool TakesImpulses = true;

  void Update();  // once a frame; further calls in the same frame do nothing
  Camera* Output() const { return Get<Camera>(); }
  VirtualCameraBase* Live() const { return _live.Get(); }
  bool Blending() const { return _blend < 1; }
  void SetDefaultBlend(float seconds) { DefaultBlend = seconds; }
  static void Describe(Type<CameraBrain>& type);

 protected:
  void OnLateFrame() override;

 private:
  Ref<VirtualCameraBase> _live, _last;
  CameraShot _shown, _start;  // _start: where the last change began, beside what _last shows
  float _blend = 1, _duration = 0;
  bool _fresh = true;  // the first virtual camera is shown at once
  int64_t _frame = -1;
};

// Shakes cameras: a shot, a step of something heavy, a blast.
class ImpulseSource : public Component {
 public:
  float Force = 0.1f;      // metres of the first swing
  float Duration = 0.35f;  // seconds
  float Frequency = 14;    // swings a second
  float Range = 30;        // metres from where on nothing is felt; 0: everywhere alike

  void GenerateImpulse() { GenerateImpulse(1); }
  void GenerateImpulse(float strength);  // 1 is the authored force

  // How far all impulses push a camera that stands there, now.
  static Vec3 Shake(Vec3 position);
  static void Describe(Type<ImpulseSource>& type);
};

}  // namespace engine
