#pragma once

#include "teammatch/manager/PVPmanager.h"

namespace engine {
class SkinnedMeshRenderer;
}

// A flag in the middle of a match between teams. Who stands in its box alone raises it, the faster the more they are;
// while both teams are there it stays as it is; when those who raised it have left it goes down, all the way before
// anybody can begin anew. At the top it is captured.
//
// It stands on an object with a BoxCollider and a Rigidbody, which it sets up.
class PVPFlagCaptureZone : public Component {
 public:
  enum class FlagState { LoweredOrLowering = 0, Raising = 1, Contested = 2 };

  Ref<PVPmanager> Manager;                            // none: that of the scene
  int AllowedTeamIndex = -1;                          // who may raise it; -1: anybody
  float CheckInterval = 0.25f;                        // seconds between two looks at who is there
  float PointsToCapture = 100, PointsPerSecond = 20;  // the latter for each fighter
  float FlagLowerDuration = 0.5f;
  SceneEvent<> CapturedByPlayerTeam, CapturedByEnemyTeam;
  Ref<Object> Flag;                           // goes up the pole
  Ref<engine::SkinnedMeshRenderer> FlagMesh;  // its cloth: the last shape hangs, without it it flies
  float FlagMorphDuration = 0.35f;
  float FlagRaiseHeight = 2;                  // in the flag's own units
  std::vector<Ref<Object>> IndicatorObjects;  // take the state's colour too
  Color NeutralColor = Color::White, ContestedColor{1, 0.92156863f, 0.015686275f, 1};

  float CapturePoints = 0;
  bool IsCaptured = false;
  int CapturingTeamIndex = -1;  // who raises or holds it
  Color IndicatorColor;

  FlagState State() const { return _state; }
  float CaptureProgress() const;  // 0 to 1
  bool IsCapturing() const { return _state == FlagState::Raising && !IsCaptured; }
  bool IsContested() const { return _state == FlagState::Contested; }
  bool IsRaisedBy(const PVPPlayerController* fighter) const;
  bool Holds(Vec3 place) const;  // who stands there can raise it
  void ResetCapture();
  void SetPointsPerSecond(float points) { PointsPerSecond = points; }

  static void Describe(Type<PVPFlagCaptureZone>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;
  void OnTriggerEnter(engine::Collider* other) override;
  void OnTriggerStay(engine::Collider* other) override;
  void OnTriggerExit(engine::Collider* other) override;

 private:
  friend struct MatchTest;  // tests/teammatch

  void CountOccupants();
  void SetState(FlagState state);
  void RaiseFlag(int team, int participantCount);
  void LowerFlag();
  void UpdateFlag();
  void UpdateCloth();
  void ShowCloth();
  void ApplyIndicatorColor();

  std::vector<Ref<engine::Collider>> _occupants;
  std::vector<Ref<Humanoid>> _occupantBodies;
  double _nextCheck = 0;
  float _flagLayWeight = 1;  // 1 hangs, 0 flies
  Vec3 _loweredFlagPosition;
  FlagState _state = FlagState::LoweredOrLowering;
};
