#pragma once

#include "core/control/RoutineSlot.h"
#include "player/character/HeldSoldier.h"

class GameCanvasAction;
class Humanoid;
class PlayerHumanoid;
class ScopeWeaponRig;
class Shelter;
class Weapon_Sniper;

// Takes the player behind the scope of the rifle that he holds, and back. He lies down, the rifle goes onto the rig and
// the picture into its camera; Exit undoes all that from wherever it stands. So do a go-to, which waits until he is on
// his feet, and his death. Angles are degrees: x is yaw, y pitch.
class ScopePointController : public Component {
 public:
  enum class ScopeState { Idle = 0, Entering = 1, Active = 2, Exiting = 3 };

  Ref<ScopeWeaponRig> ScopeRig;  // he turns as it looks
  Ref<GameCanvasAction> CanvasAction;
  Vec2 StartAngles;
  Vec2 YawLimits{-35, 35}, PitchLimits{-20, 20};             // the least and the most
  float EnterTransitionTime = 1, ExitTransitionTime = 0.5f;  // seconds, of his turn and of the camera's way
  float WeaponMountStart = 0.55f, WeaponMountEnd = 1;        // the part of the camera's way in which the rifle travels
  std::string AnimLyingTrigger = "EnterLying", AnimLyingState = "IsLying";
  float AnimLyingEnterTime = 1.5f;  // seconds until the camera sets out
  bool RestorePreviousWeaponOnExit = true;
  Ref<Object> Miss;  // put where a shot hits nothing that takes damage, and switched on anew; may be none
  SceneEvent<> EnterEvent, ExitEvent;  // it has begun; all is over
  SceneEvent<> ControlsActivatedEvent, ControlsDeactivatedEvent;

  // shelter: he turns back to it afterwards; may be null.
  void Enter(PlayerHumanoid* player, Shelter* shelter, int weaponSlotBeforeScope);
  void Exit();
  // Changes to that slot, or else to the first whose weapon he can use without a scope; or puts his weapon away.
  static void SelectOrdinaryWeapon(Humanoid& soldier, int slot);

  ScopeState State() const { return _state; }
  PlayerHumanoid* CurrentPlayer() const;
  Object* ScopeCamera() const;
  bool ReadyToShoot() const;
  float ReadyToShootProgress() const;
  bool Reaches(Vec3 point) const;  // the rifle can be turned there

  // --- the controls: on only while it is Active ---
  void EnableControls() { SetControlsEnabled(true); }
  void DisableControls() { SetControlsEnabled(false); }
  void SetControlsEnabled(bool value);
  bool ControlsEnabled() const { return _controlsEnabled; }
  bool CanHandleInput() const { return _state == ScopeState::Active && _controlsEnabled; }
  void InputAim(Vec2 delta);  // to the right, and up
  void InputShootStart();
  void InputShootHold();
  void InputShootEnd();

  static void Describe(Type<ScopePointController>& type);

 protected:
  void OnDisable() override;

 private:
  Routine EnterIE();
  void TakeOverSoldier();
  Routine MountWeaponIE();
  Routine TurnIE(Quat to, float seconds);
  Routine ExitIE();
  void LeaveScope();
  Routine StandUpIE();
  void ReleaseSoldier();
  void AimWeapon();
  void OnShot();
  Humanoid& Soldier() const;

  ScopeState _state = ScopeState::Idle;
  RoutineSlot _sequence;
  Vec2 _aimAngles;
  bool _controlsEnabled = false;
  Ref<PlayerHumanoid> _player;
  Ref<Weapon_Sniper> _weapon;
  Ref<Shelter> _shelter;
  int _weaponSlotBeforeScope = -1;
  std::optional<HeldSoldier> _held;
  bool _footIKBeforeScope = false;
  std::optional<engine::Pose> _miss;  // there the rifle would hit nothing that takes damage
  bool _isElsewhere = false;          // was put there, and needn't get up any more
};
