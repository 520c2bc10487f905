#pragma once

#include "characters/animation/HumanoidAnimation.h"
#include "characters/animation/WeaponAnimatorController.h"
#include "characters/covers/Shelter.h"
#include "characters/humanoid/MotionDataSO.h"

// What code must know of a model's animator controller: its layers, how long changing weapons takes, and how each kind
// of cover is entered and leant out of.
class HumanoidLayersConfigSO : public DataAsset {
 public:
  // Angles are degrees.
  struct CoverData {
    float EnterAnimationTurnAngle = 0;              // by which the entering animation turns him. With this and the next
    float EnterAnimationTurnEndNormalizedTime = 0;  // above 0 he turns with the animation, else by code
    float EnterWrongDirectionSnapAngle = 0;         // a turn against the cover's side up to this is left out
    bool UseFrontSideTurn = false;                  // turns through the cover's front where that lies between
    float MaxFrontSideTurnAngle = 0;                // but no further than this, or 180
    float EnterTurnAnglePerSecond = 0;              // of a turn by code
    float EnterTurnMinTime = 0, EnterTurnMaxTime = 0;  // seconds
    float EnterRotationOffset = 0;                     // how he stands to the shelter
    Curve EnterTurnCurve;                              // without keys: even
    Ref<MotionDataSO> LookOutMotion;                   // the step that his root takes to lean out; may be none
    HumanoidAnimation::AnimationState PoseState;       // played at once after a teleport

    static void Describe(Type<CoverData>& type);
  };

  int RecoilIndex = 1, UpperBodyIndex = 6, HitIndex = 7;
  CoverData StayLeft, StayRight, SitLeft, SitRight, Empty, Idle;
  int WeaponLayerIndex = 1;
  std::vector<WeaponAnimatorController::LayerData> WeaponLayers;

  // There are none for Stay and Sit with the direction Up.
  const CoverData* FindCoverData(Shelter::ShelterType type, Shelter::DirectionType direction) const;
  bool TryGetCoverData(Shelter::ShelterType type, Shelter::DirectionType direction, CoverData& data) const;

  static void Describe(Type<HumanoidLayersConfigSO>& type);
};
