#pragma once

#include "Common.h"

class PVPPlayerController;

// Decides when one of the computer's fighters moves: into cover when shot from the side, to where an enemy can be
// reached, on towards the goal when there is none, and about during a fight. An enemy who is fired at in vain is
// outflanked. The bot does the fighting itself; the ways are found by the PVPmanager. It stands beside the fighter's
// PVPPlayerController.
class PVPFakePlayerAI : public Component {
 public:
  Ref<PVPPlayerController> Controller;  // none: the one beside it
  // Seconds between two decisions of each kind, from and to; at least 0.1.
  Vec2 AdvanceInterval{2, 5};
  Vec2 CoverInterval{1, 3};
  Vec2 CorrectionInterval{1, 3};
  bool EnableCombatMovement = true;
  Vec2 CombatMovementInterval{4, 7};

  static float Sample(Vec2 interval);  // of it, by chance

  static void Describe(Type<PVPFakePlayerAI>& type);

 protected:
  void OnValidate() override;
  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void OnCorrectionReady(bool moved);
  void NoticeEnemy();

  float _legacyTargetValidityRadius = -1;  // authored; from 0 on it moves to the fighter
  double _nextAdvance = 0, _nextCover = 0, _nextCorrection = 0, _nextCombatMovement = 0, _nextFlagCheck = 0;
  double _enemyShownAt = 0;  // when the enemy could last be hit, or there was none
  double _nextLook = 0;
  bool _wasMoving = false;
};
