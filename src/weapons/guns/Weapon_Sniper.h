#pragma once

#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"

class WeaponScopeView;

// The rifle of a ScopePoint. It fires only in scope mode: once for each pull of the trigger, dead true, and then it
// takes its time to arm again. Its shots use up nothing.
class Weapon_Sniper : public Weapon,
                      public IWeaponSockets,
                      public IWeaponReloadable,
                      public IWeaponActionsLocker,
                      public IWeaponScope {
 public:
  int Damage = 15;
  float Accuracy = 2.75f;    // for authors
  float FireRate = 1;        // shots a second
  bool SingleReload = true;  // for authors
  SceneEvent<> ScopeModeEnterEvent, ScopeModeExitEvent;

  Weapon_Sniper() : IWeaponReloadable(30) {}

  void Shoot();    // now, scoped and armed or not
  void OnShoot();  // it has to arm again
  bool ReadyToShoot() const { return _readyToShoot; }
  float ReadyToShootProgress() const { return _readyToShootProgress; }  // 0 to 1
  bool GrenadeShootPoint() const { return false; }

  bool SwapLock() const override { return false; }
  bool IsActionRunning() const override { return false; }

  bool IsScoped() const override { return _isScoped; }
  Object* GetScopePoint() const override { return _scopePoint.Get(); }
  void EnterScopeView() override;
  void ExitScopeView() override;
  void EnterScopeMode() override;
  void ExitScopeMode() override;
  void ShowScopeMask() override;
  void HideScopeMask() override;

  static void Describe(Type<Weapon_Sniper>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;
  void OnActionStart() override;
  void OnActionPress() override {}
  void OnActionEnd(bool) override {}
  void OnGrip() override {}
  void OnUnGrip() override {}

 private:
  Ref<Object> _scopePoint;          // authored: where the eye is, looking along the line of sight
  Ref<WeaponScopeView> _scopeView;  // authored
  bool _isScoped = false, _readyToShoot = false;
  float _readyToShootProgress = 1;
};
