#pragma once

#include "Common.h"

// Two pivots that carry a scope's camera, and the mount on which the rifle lies before it. The camera obeys at once;
// the rifle trails it, sways with his breath and kicks. Angles are degrees: x is yaw, y pitch.
class ScopeWeaponRig : public Component {
 public:
  Ref<Object> YawPivot, PitchPivot;  // the second below the first
  Ref<Object> WeaponMount;           // below PitchPivot: where the rifle's scope point goes
  Ref<Object> ScopeCamera;           // likewise; it bears the virtual camera

  float WeaponLagTime = 0.08f;               // seconds; 0 or less: it doesn't trail
  Vec2 MaxWeaponLagOffset{5, 5};             // the most that it trails by,
  Vec2 MaxWeaponLagPosition{0.04f, 0.025f};  // which shifts it by so many metres

  Vec3 RecoilPosition{0, -0.015f, -0.08f};
  Vec3 RecoilRotation{-4, 0, 0}, RecoilRotationRandom{1, 1.5f, 1};  // the second to either side, by chance
  float RecoilReturnTime = 0.12f;                                   // seconds

  float WeaponSwayAmount = 0.35f;  // from end to end; 0 or less: none
  float WeaponSwaySpeed = 1.5f;
  float WeaponSwayRollAmount = 0.25f;

  // The camera comes and goes over the soldier who lies behind it, not through his back.
  float CameraLift = 1.6f;       // metres above its place
  float CameraLiftTime = 0.36f;  // seconds

  void Enter(Vec2 angles);
  void Exit();
  void LowerCamera();  // to its place, until Exit
  void SetAngles(Vec2 angles);
  void Recoil();
  void AlignScopeCamera();  // puts it on PitchPivot
  Object* CameraMount() const { return PitchPivot.Get(); }
  Vec3 GetWeaponLagPosition() const;

  static void Describe(Type<ScopeWeaponRig>& type);

 protected:
  void OnFrame() override;

 private:
  void ResetMount();
  void UpdateLag(float step);
  void UpdateLift(float step);
  Quat Sway() const;

  bool _active = false, _cameraLowered = false;
  float _lift = 1;  // share of CameraLift
  Vec2 _targetAngles, _weaponAngles, _weaponAnglesVelocity, _weaponLagOffset;
  Vec3 _recoilPosition, _recoilPositionVelocity, _recoilRotation, _recoilRotationVelocity;
  float _swaySeed = 0;
};
