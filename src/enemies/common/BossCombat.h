#pragma once

#include "characters/combat/HumanoidLookOutController.h"

class AttackTarget;
class Shelter;

// Stands in for the look-out controller of a fighter who never hides.
class Boss_1_LookOutController : public HumanoidLookOutController {
 public:
  void StateUpdate() override {
    _lookOutValue = 1;
    _isLookOut = ActionInput = true;
  }

  static void Describe(Type<Boss_1_LookOutController>& type) { type.Base<HumanoidLookOutController>(); }
};

// What a fighter with a combat controller of his own has to answer.
class CombatControllerBase : public Component {
 public:
  Ref<LookOutController> LookOut;

  virtual bool CanEnter() const = 0;
  virtual bool InShelter() const = 0;
  virtual bool IsReady() const = 0;
  virtual bool IsAimed() const = 0;
  virtual bool IsShooting() const = 0;
  virtual Shelter* CurrentShelter() const = 0;
  Ref<AttackTarget> AimTarget() const { return _aimTarget; }
  void SetAimTarget(Ref<AttackTarget> target) { _aimTarget = target; }

 private:
  Ref<AttackTarget> _aimTarget;
};
