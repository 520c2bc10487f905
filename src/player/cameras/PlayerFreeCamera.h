#pragma once

#include "Common.h"

namespace engine {
class AimSolver;
}
class PlayerHumanoid;
class TransformFollowSwitcher;

// Another rig for the player's camera, for scenes in which it turns with the aim. On the move it follows him and stays
// before walls; in a fight it stands at marks, by the pose of his cover, which hang on a pivot that the player or a
// solver turns.
class PlayerFreeCamera : public Component {
 public:
  enum class AimModes { User = 0, Auto = 1 };

  Ref<PlayerHumanoid> Player;
  Ref<Object> BodyPivot, BodyPivotTarget;  // the first is kept below the second, at the height of this object
  Ref<Object> StayAimL, StayHideL, StayAimR, StayHideR, SitAimL, SitHideL, SitAimR, SitHideR;
  Ref<Object> StayEmpty, StayThrowL, StayThrowR;
  Ref<TransformFollowSwitcher> CameraTarget;  // bears the camera. Leaves its parent at the start, and ends with this
  Ref<Object> AimPivot;
  Ref<Object> CombatPoint;                     // is put between the marks
  Ref<Object> FollowPoint, FollowPointTarget;  // where it stands on the move, and where it would without walls
  float ToFollowSmoothDamp = 0.2f, InputSmoothDamp = 0.2f;  // seconds
  float MaxVertivalAngle = 60, MaxHorizontalAngle = 60;     // degrees about those axes: of yaw, and of pitch
  float AnglePerScreenWidth = 90;
  AimModes AimMode = AimModes::Auto;
  Ref<engine::AimSolver> AutoAimSolver;  // turns the pivot; is run from here alone
  float AutoAimSpeed = 0.5f;             // of its weight, a second
  float ToAutoAimTime = 0.5f;            // seconds
  Curve AutoAimCurve;                    // unused
  LayerMask CameraStuckLayers;

  void MoveInput(Vec2 delta);  // pixels; only for the mode User
  void SetAimMode(AimModes mode) { AimMode = mode; }
  void AutoAimStart(Object* target);  // null stops
  void AutoAimStop();
  void SetLookAtTarget(Object* point) { _lookAtTarget = point; }  // on the move it looks past him at that
  void ResetLookAt() { _lookAtTarget = nullptr; }

  static void Describe(Type<PlayerFreeCamera>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  struct Marks {
    Ref<Object> Aim, Hide, Throw;
  };

  void PlaceFollowPoint();
  Marks MarksOfCover() const;
  void PlaceCombatPoint();
  void UpdateAutoAim();
  void LevelPivot();
  void SendCameraTarget();

  Vec3 _followOffset;
  float _autoAimValue = 0;
  bool _autoAimStarted = false;
  std::vector<Quat> _restTurns;  // of the solver's bones, when the automatic aim began
  float _toThrowTime = 0.2f;     // authored, seconds
  float _toThrowValue = 0;
  Ref<Object> _lookAtTarget;
};
constexpr auto EnumNames(PlayerFreeCamera::AimModes) { return std::to_array<EnumName>({{"User", 0}, {"Auto", 1}}); }
