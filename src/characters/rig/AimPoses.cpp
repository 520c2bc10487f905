/*
 * Looks up aim offsets in two steps. AimPoseOffsets::Get picks a profile by the way he stands, and
 * the profile then picks an offset by the kind of thing he holds. Reading and writing in a profile
 * go through the same table of member pointers, so both reach the same field for a kind.
 */
#include "characters/rig/AimPoses.h"

namespace {

// By Weapon::EquipTypes.
constexpr std::array Entries{&AimPoseProfileSO::Default, &AimPoseProfileSO::Sidearm, &AimPoseProfileSO::Primary,
                             &AimPoseProfileSO::Throwing};

}  // namespace

// The kind is the index into Entries, so 2 gives Primary, and the table's order must follow the
// enum. A kind outside the table, a negative one too, falls back to Default.
const AimPoseOffsetData& AimPoseProfileSO::GetOffset(Weapon::EquipTypes kind) const {
  return size_t(kind) < Entries.size() ? this->*Entries[size_t(kind)] : Default;
}

void AimPoseProfileSO::SetOffset(Weapon::EquipTypes kind, AimPoseOffsetData offset) {
  offset.NormalizeRotation();
  // Unlike in GetOffset, a kind outside the table is dropped here, so it can't overwrite Default.
  if (size_t(kind) < Entries.size()) this->*Entries[size_t(kind)] = offset;
}

AimPoseProfileSO* AimPoseOffsets::Get(AimPoseTypes type) const {
  switch (type) {
    case AimPoseTypes::CoverIdle: return CoverIdle.Get();
    case AimPoseTypes::CoverSitLeft: return CoverSitLeft.Get();
    case AimPoseTypes::CoverSitRight: return CoverSitRight.Get();
    case AimPoseTypes::CoverStandLeft: return CoverStandLeft.Get();
    case AimPoseTypes::CoverStandRight: return CoverStandRight.Get();
    // Takes in None, Default and CoverEmpty itself.
    default: return CoverEmpty.Get();
  }
}

void AimPoseProfileSO::Describe(Type<AimPoseProfileSO>& type) {
  type.Field("Default", &AimPoseProfileSO::Default);
  type.Field("Sidearm", &AimPoseProfileSO::Sidearm);
  type.Field("Primary", &AimPoseProfileSO::Primary);
  type.Field("Throwing", &AimPoseProfileSO::Throwing);
}

void AimPoseOffsets::Describe(Type<AimPoseOffsets>& type) {
  type.Field("CoverEmpty", &AimPoseOffsets::CoverEmpty);
  type.Field("CoverIdle", &AimPoseOffsets::CoverIdle);
  type.Field("CoverSitLeft", &AimPoseOffsets::CoverSitLeft);
  type.Field("CoverSitRight", &AimPoseOffsets::CoverSitRight);
  type.Field("CoverStandLeft", &AimPoseOffsets::CoverStandLeft);
  type.Field("CoverStandRight", &AimPoseOffsets::CoverStandRight);
}
