#pragma once

#include "Common.h"

// What a weapon can do besides firing. A kind of weapon derives from those that fit it and names them in its Describe;
// its holder finds them through WeaponContext.

class AmmoDataSO;
class AmmoEntry;

// Where it is held, and where its shots leave it.
class IWeaponSockets {
 public:
  virtual ~IWeaponSockets() = default;

  Object* ShootPoint() const { return _shootPoint.Get(); }        // the muzzle, looking along the barrel
  Object* LeftHandPoint() const { return _leftHandPoint.Get(); }  // the grips; each may carry a FingerPose
  Object* RightHandPoint() const { return _rightHandPoint.Get(); }
  bool IsHeavy() const { return _isHeavy; }
  bool IsDual() const { return _isDual; }
  Object* LeftOwnerHand() const { return _leftOwnerHand.Get(); }  // the holder's, while it is held
  Object* RightOwnerHand() const { return _rightOwnerHand.Get(); }

  void SetShootPoint(Object* point) { _shootPoint = point; }
  void SetLeftHandPoint(Object* point) { _leftHandPoint = point; }
  void SetRightHandPoint(Object* point) { _rightHandPoint = point; }
  void SetIsHeavy(bool heavy) { _isHeavy = heavy; }
  void SetIsDual(bool dual) { _isDual = dual; }
  void SetLeftOwnerHand(Object* hand) { _leftOwnerHand = hand; }
  void SetRightOwnerHand(Object* hand) { _rightOwnerHand = hand; }

 protected:
  template <class T>
  static void DescribeSockets(Type<T>& type) {
    type.template Implements<IWeaponSockets>();
    type.Field("ShootPoint", &IWeaponSockets::_shootPoint);
    type.Field("LeftHandPoint", &IWeaponSockets::_leftHandPoint);
    type.Field("RightHandPoint", &IWeaponSockets::_rightHandPoint);
    type.Field("IsHeavy", &IWeaponSockets::_isHeavy);
    type.Field("IsDual", &IWeaponSockets::_isDual);
  }

 private:
  Ref<Object> _shootPoint, _leftHandPoint, _rightHandPoint, _leftOwnerHand, _rightOwnerHand;
  bool _isHeavy = false, _isDual = false;
};

// It has a magazine.
class IWeaponReloadable {
 public:
  virtual ~IWeaponReloadable() = default;

  // Its holder raises these at the moments of his reloading.
  SceneEvent<> StartReloadEvent, DumpReloadEvent, PutReloadEvent, ShutterReloadEvent, EndReloadEvent;

  int Bullets() const { return _bullets; }
  int BulletMax() const { return _bulletMax; }
  void SetBullets(int count) { _bullets = count; }
  void SetBulletMax(int count) { _bulletMax = count; }
  virtual int FillAmmo(int count);    // loads as many of them as fit, and says how many
  virtual void OnReloadCanceled() {}  // the magazine is back in its place, as full as it was

 protected:
  explicit IWeaponReloadable(int magazine) : _bullets(magazine), _bulletMax(magazine) {}

  template <class T>
  static void DescribeReloadable(Type<T>& type) {
    type.template Implements<IWeaponReloadable>();
    type.Field("Bullets", &IWeaponReloadable::_bullets);
    type.Field("BulletMax", &IWeaponReloadable::_bulletMax);
    type.Field("StartReloadEvent", &IWeaponReloadable::StartReloadEvent);
    type.Field("DumpReloadEvent", &IWeaponReloadable::DumpReloadEvent);
    type.Field("PutReloadEvent", &IWeaponReloadable::PutReloadEvent);
    type.Field("ShutterReloadEvent", &IWeaponReloadable::ShutterReloadEvent);
    type.Field("EndReloadEvent", &IWeaponReloadable::EndReloadEvent);
  }

 private:
  int _bullets, _bulletMax;
};
inline int IWeaponReloadable::FillAmmo(int count) {
  int loaded = std::max(0, std::min(count, _bulletMax - _bullets));
  _bullets += loaded;
  return loaded;
}

// It has a course of action of its own, and tells its holder what he may do meanwhile.
class IWeaponActionsLocker {
 public:
  virtual ~IWeaponActionsLocker() = default;

  bool LookOutControl() const { return _lookOutControl; }            // it decides when he leans out of cover
  bool LookOutControlState() const { return _lookOutControlState; }  // he is to lean out now
  void SetLookOutControl(bool control) { _lookOutControl = control; }
  void SetLookOutControlState(bool state) { _lookOutControlState = state; }
  virtual bool SwapLock() const = 0;  // he may not change weapons now
  virtual bool IsActionRunning() const = 0;

 private:
  bool _lookOutControl = false, _lookOutControlState = false;
};

// It is used up by the piece.
class IWeaponConsumable {
 public:
  virtual ~IWeaponConsumable() = default;

  AmmoEntry* ConsumableEntry() const { return _consumableEntry.get(); }  // the saved stock; may be null
  void SetConsumableEntry(std::shared_ptr<AmmoEntry> entry) { _consumableEntry = std::move(entry); }
  virtual int Count() const = 0;
  virtual void SetCount(int count) = 0;

 private:
  std::shared_ptr<AmmoEntry> _consumableEntry;
};

// It fires in more than one way.
class IWeaponFireMode {
 public:
  virtual ~IWeaponFireMode() = default;

  bool CanSwitchFireMode() const { return _canSwitchFireMode; }
  void SetCanSwitchFireMode(bool can) { _canSwitchFireMode = can; }
  virtual void NextFireMode() {}
  virtual void PrevFireMode() {}
  virtual void SelectFireMode(int modeIndex) = 0;
  virtual int GetFireModeIndex() const { return 0; }

 protected:
  template <class T>
  static void DescribeFireMode(Type<T>& type) {
    type.template Implements<IWeaponFireMode>();
    type.Field("CanSwitchFireMode", &IWeaponFireMode::_canSwitchFireMode);
  }

 private:
  bool _canSwitchFireMode = false;
};

// It has a telescopic sight.
class IWeaponScope {
 public:
  virtual ~IWeaponScope() = default;

  virtual bool IsScoped() const = 0;
  virtual Object* GetScopePoint() const = 0;
  virtual void EnterScopeView() = 0;
  virtual void ExitScopeView() = 0;
  virtual void EnterScopeMode() = 0;
  virtual void ExitScopeMode() = 0;
  virtual void ShowScopeMask() = 0;
  virtual void HideScopeMask() = 0;
};

enum class ThrowTypes { Throw = 0, PalmLaunch = 1 };  // overhand, or from the open hand
constexpr auto EnumNames(ThrowTypes) { return std::to_array<EnumName>({{"Throw", 0}, {"PalmLaunch", 1}}); }

// It is thrown.
class IWeaponThrow {
 public:
  virtual ~IWeaponThrow() = default;

  Event<> ThrowCompleted;

  virtual ThrowTypes ThrowType() const = 0;
  virtual bool ThrowingAction() const = 0;  // a throw is under way
  virtual void SetThrowOrigin(Vec3 position, Vec3 aimPoint) = 0;
  virtual void ReleaseThrow() = 0;
  virtual void CancelThrow() = 0;
};

// What its owner has made of a weapon.
struct WeaponUserData {
  Ref<AmmoDataSO> Ammo = nullptr;
  std::string CharmKey = {};  // of the item that hangs on it; may be empty
  int CustomDamage = 0;       // above 0: in place of the upgraded damage
};

// It takes its owner's upgrades and charm.
class IWeaponUserData {
 public:
  virtual ~IWeaponUserData() = default;
  virtual void ApplyWeaponUserData(const WeaponUserData& data) = 0;
};
