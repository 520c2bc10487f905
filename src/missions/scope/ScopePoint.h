#pragma once

#include "core/control/RoutineSlot.h"

class PlayerHumanoid;
class ScopePointController;
class WayPoint;

// Makes a way point a sniper's post: only there may the player take a rifle with a scope, and with it the controller
// takes him behind that scope, until he leaves.
class ScopePoint : public Component {
 public:
  enum class ScopeEnterMode {
    Auto = 0,
    WhenScopedWeaponSelected = 1
  };  // he takes his first such rifle by himself, or not

  Ref<WayPoint> OwnerPoint;
  Ref<ScopePointController> Controller;
  ScopeEnterMode EnterMode = ScopeEnterMode::Auto;

  static void Describe(Type<ScopePoint>& type);

 protected:
  void OnCreate() override;
  void OnDisable() override;

 private:
  void OnActorEnter(Object* actor);
  void OnActorExit(Object* actor);
  void OnWeaponChanged(int slot);
  Routine AutoEnterIE();
  void TryEnter();
  void Reset();

  Ref<PlayerHumanoid> _player;  // while he is there
  int _weaponSlotBeforeScope = -1;
  RoutineSlot _autoEnter;
};
constexpr auto EnumNames(ScopePoint::ScopeEnterMode) {
  return std::to_array<EnumName>({{"Auto", 0}, {"WhenScopedWeaponSelected", 1}});
}
