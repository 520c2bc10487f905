/*
 * Picks the settings for a kind of cover and the side on which it is taken. FindCoverData makes
 * the choice and returns a pointer into this asset, or null where there is no match;
 * TryGetCoverData wraps it for callers that want a copy. Side matters only for Stay and Sit, as
 * Empty and Idle have one entry each.
 */
#include "characters/rig/HumanoidLayersConfigSO.h"

const HumanoidLayersConfigSO::CoverData* HumanoidLayersConfigSO::FindCoverData(Shelter::ShelterType type,
                                                                               Shelter::DirectionType direction) const {
  // Any direction but Left and Right gives null, so Sit with Right finds SitRight while Sit with
  // Up finds nothing.
  auto bySide = [direction](const CoverData& left, const CoverData& right) {
    return direction == Shelter::DirectionType::Left    ? &left
           : direction == Shelter::DirectionType::Right ? &right
                                                        : nullptr;
  };
  switch (type) {
    case Shelter::ShelterType::Stay: return bySide(StayLeft, StayRight);
    case Shelter::ShelterType::Sit: return bySide(SitLeft, SitRight);
    case Shelter::ShelterType::Empty: return &Empty;
    case Shelter::ShelterType::Idle: return &Idle;
  }
  // Reached only by a value that is none of the four cases. A new shelter type needs a case above,
  // or it counts as having no data.
  return nullptr;
}

bool HumanoidLayersConfigSO::TryGetCoverData(Shelter::ShelterType type, Shelter::DirectionType direction,
                                             CoverData& data) const {
  const CoverData* found = FindCoverData(type, direction);
  // The output is written either way: after a false return it holds default values, not what the
  // caller had in it. A caller that wants to keep its old data must pass a separate variable.
  data = found ? *found : CoverData();
  return found;
}

void HumanoidLayersConfigSO::CoverData::Describe(Type<CoverData>& type) {
  type.Field("EnterAnimationTurnAngle", &CoverData::EnterAnimationTurnAngle);
  type.Field("EnterAnimationTurnEndNormalizedTime", &CoverData::EnterAnimationTurnEndNormalizedTime);
  type.Field("EnterWrongDirectionSnapAngle", &CoverData::EnterWrongDirectionSnapAngle);
  type.Field("UseFrontSideTurn", &CoverData::UseFrontSideTurn);
  type.Field("MaxFrontSideTurnAngle", &CoverData::MaxFrontSideTurnAngle);
  type.Field("EnterTurnAnglePerSecond", &CoverData::EnterTurnAnglePerSecond);
  type.Field("EnterTurnMinTime", &CoverData::EnterTurnMinTime);
  type.Field("EnterTurnMaxTime", &CoverData::EnterTurnMaxTime);
  type.Field("EnterRotationOffset", &CoverData::EnterRotationOffset);
  type.Field("EnterTurnCurve", &CoverData::EnterTurnCurve);
  type.Field("LookOutMotion", &CoverData::LookOutMotion);
  type.Field("PoseState", &CoverData::PoseState);
}

void HumanoidLayersConfigSO::Describe(Type<HumanoidLayersConfigSO>& type) {
  type.Field("RecoilIndex", &HumanoidLayersConfigSO::RecoilIndex);
  type.Field("UpperBodyIndex", &HumanoidLayersConfigSO::UpperBodyIndex);
  type.Field("HitIndex", &HumanoidLayersConfigSO::HitIndex);
  type.Field("StayLeft", &HumanoidLayersConfigSO::StayLeft);
  type.Field("StayRight", &HumanoidLayersConfigSO::StayRight);
  type.Field("SitLeft", &HumanoidLayersConfigSO::SitLeft);
  type.Field("SitRight", &HumanoidLayersConfigSO::SitRight);
  type.Field("Empty", &HumanoidLayersConfigSO::Empty);
  type.Field("Idle", &HumanoidLayersConfigSO::Idle);
  type.Field("WeaponLayerIndex", &HumanoidLayersConfigSO::WeaponLayerIndex);
  type.Field("WeaponLayers", &HumanoidLayersConfigSO::WeaponLayers);
}
