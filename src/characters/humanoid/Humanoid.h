#pragma once

#include "characters/damage/IAlive.h"
#include "characters/humanoid/HumanoidMotion.h"
#include "core/control/RoutineSlot.h"

class AttackTarget;
class HumanoidAnimation;
class HumanoidBody;
class HumanoidCombatController;
class HumanoidEquipController;
class HumanoidInput;
class HumanoidWeaponsController;
class Inventory;

// Whether a scripted scene has a humanoid in hand.
struct HumanoidCutsceneState {
  bool IsActive = false;
  bool MovementCommandsAllowed = true;  // go-to and teleport are taken during the scene

  void Enter() { IsActive = true; }
  void Exit() { IsActive = false; }
  void SetMovementCommandsAllowed(bool allowed) { MovementCommandsAllowed = allowed; }
};

// The hub of every soldier, the player's and the bots': names his parts, sets them up in their order and takes the
// commands that levels and controls give him. His owner calls Initialize when it is created.
class Humanoid : public Component {
 public:
  std::string ID;  // "Player" for the player
  Ref<AttackTarget> SelfAttackTarget;
  Ref<HumanoidBody> Body;  // required
  Ref<HumanoidInput> Input;
  Ref<HumanoidMotion> Motion;
  Ref<HumanoidAnimation> Animation;  // required
  Ref<::Inventory> Inventory;
  Ref<HumanoidCombatController> CombatController;  // needs the next two
  Ref<HumanoidWeaponsController> WeaponController;
  Ref<HumanoidEquipController> EquipController;
  bool GoToWaitReload = true;    // a go-to waits for a reload, or else cancels it
  bool WaitGoToRelease = false;  // every go-to waits while this is set
  bool GoToIgnore = false;       // go-to and teleport do nothing
  Event<> GoToRequested;         // a go-to was accepted, and may now have to wait
  HumanoidCutsceneState CutsceneState;
  SceneEvent<> EnterCutSceneEvent, ExitCutSceneEvent;

  void Initialize();  // only the first call counts
  bool IsInitialized() const { return _isInitialized; }

  IAlive* Health() const { return _iHealth.Get(); }
  bool IsAlive() const { return !_iHealth || _iHealth->IsAlive(); }

  // Neither does anything while he is dead or changes weapons.
  void Reload();
  void Tease();

  // He sets out as soon as no reload, throw or change of weapons holds him. A newer command drops one that still waits.
  void GoTo(WayPoint* point) { GoToWithMode(point, HumanoidMotion::MoveModes::Run, false); }
  void GoToWalk(WayPoint* point) { GoToWithMode(point, HumanoidMotion::MoveModes::Walk, false); }
  void GoToCrouch(WayPoint* point) { GoToWithMode(point, HumanoidMotion::MoveModes::Crouch, false); }
  void GoToWithMode(WayPoint* point, HumanoidMotion::MoveModes moveMode, bool allowCombat);
  void GoToWithMode(WayPoint* point, int moveMode, bool allowCombat) {
    GoToWithMode(point, HumanoidMotion::MoveModes(moveMode), allowCombat);
  }
  void GoTeleport(WayPoint* point);                           // at once
  bool WaitGoToAction() const { return _goToCor.Running(); }  // a go-to waits to start its move

  bool IsInCutScene() const { return CutsceneState.IsActive; }
  bool MovementCommandsAllowed() const { return !IsInCutScene() || CutsceneState.MovementCommandsAllowed; }
  void EnterCutscene();
  void ExitCutscene();
  void PrepareToCutscene();                                // enters it, standing still with his arms let go
  void RestoreFromCutscene() { Restore(false); }           // leaves it and fights again
  void RestoreFromCutsceneWithWeapon() { Restore(true); }  // with his weapon back in his hands at once
  void RestoreAnimator();                                  // fades to "Idle"

  static void Describe(Type<Humanoid>& type);

 protected:
  void OnEnable() override;

 private:
  struct GoToOrder {
    Ref<WayPoint> Point;
    HumanoidMotion::MoveModes MoveMode = HumanoidMotion::MoveModes::Run;
    bool AllowCombat = false;
  };

  bool IsFreeToAct() const;
  bool TakeMoveCommand();
  bool CanGoTo();
  Routine GoToIE();
  Routine ResumeIE();
  void Restore(bool withWeapon);

  Ref<IAlive> _iHealth;  // authored; without it he counts as alive
  bool _isInitialized = false;
  GoToOrder _goToOrder;  // that waits
  RoutineSlot _goToCor;
};
