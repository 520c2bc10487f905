#pragma once

#include "weapons/base/AimPoseOffsetData.h"

class HumanoidBody;

// For authors: finds the offset with which a soldier, as he stands now, points his weapon exactly at his target.
class AimPoseOffsetUtility {
 public:
  // Where the aim reference would stand against its parent if it lay in the hand, turned by the correction (degrees).
  static AimPoseOffsetData CalculateOffset(const Object* aimReference, const Object* handBone, Vec3 correction);
  static AimPoseOffsetData GetSweetAimPoseOffset(const HumanoidBody* body);  // for his right hand's socket
  static void PrintSweetAimPoseOffset(const Object* aimReference, const Object* handBone, Vec3 correction);
  static void SetSweetAimPoseOffset(const HumanoidBody* body);  // into the profile of his pose, for his weapon's kind
  static void RightSocketCorrection(const HumanoidBody* body);  // turns the socket along the aim reference instead
};

// An offset as the text that is pasted into a profile's file, as its entry "Primary".
class AimPoseOffsetConverter {
 public:
  static std::string Convert(const AimPoseOffsetData& offset);
  static std::string Convert(
      std::string_view json);  // { "PositionOffset": { "x": 0, "y": 0, "z": 0 }, "RotationOffset": … }
};
