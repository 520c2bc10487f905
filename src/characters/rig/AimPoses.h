#pragma once

#include "weapons/base/Weapon.h"

// Offsets of what a humanoid points at his target, by how he stands and what he holds.

enum class AimPoseTypes {
  None = 0,
  Default = 1,
  CoverIdle = 2,
  CoverEmpty = 3,
  CoverSitLeft = 5,
  CoverSitRight = 6,
  CoverStandLeft = 7,
  CoverStandRight = 8
};

class AimPoseOffsetSO : public DataAsset {
 public:
  AimPoseOffsetData Data;

  static void Describe(Type<AimPoseOffsetSO>& type) { type.Field("Data", &AimPoseOffsetSO::Data); }
};

// For one way to stand.
class AimPoseProfileSO : public DataAsset {
 public:
  AimPoseOffsetData Default, Sidearm, Primary, Throwing;  // Default: with empty hands

  const AimPoseOffsetData& GetOffset(Weapon::EquipTypes kind) const;
  void SetOffset(Weapon::EquipTypes kind, AimPoseOffsetData offset);  // with its angles from -180 to 180

  static void Describe(Type<AimPoseProfileSO>& type);
};

struct AimPoseOffsets {
  Ref<AimPoseProfileSO> CoverEmpty, CoverIdle, CoverSitLeft, CoverSitRight, CoverStandLeft, CoverStandRight;

  AimPoseProfileSO* Get(AimPoseTypes type) const;  // CoverEmpty out of cover, too; null counts as no offset

  static void Describe(Type<AimPoseOffsets>& type);
};
