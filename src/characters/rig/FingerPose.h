#pragma once

#include "Common.h"

// One of something for each bone of a hand; a finger's go from the knuckle outwards.
template <class Bone>
struct HandBones {
  std::vector<Bone> PalmBones, Thumb, Index, Middle, Ring, Pinky;  // four of the palm, three a finger

  auto Groups() { return std::array{&PalmBones, &Thumb, &Index, &Middle, &Ring, &Pinky}; }
  auto Groups() const { return std::array{&PalmBones, &Thumb, &Index, &Middle, &Ring, &Pinky}; }

  template <class T>
  static void DescribeBones(Type<T>& type) {
    type.Field("PalmBones", &HandBones::PalmBones);
    type.Field("Thumb", &HandBones::Thumb);
    type.Field("Index", &HandBones::Index);
    type.Field("Middle", &HandBones::Middle);
    type.Field("Ring", &HandBones::Ring);
    type.Field("Pinky", &HandBones::Pinky);
  }
};

// A component that names the bones of a hand. An entry may be none.
class FingerBones : public Component, public HandBones<Ref<Object>> {
 public:
  // Finds them at and below its object by their names, such as "f_index.02.L".
  void FillBlenderBonesL() { Fill('L'); }
  void FillBlenderBonesR() { Fill('R'); }

  static void Describe(Type<FingerBones>& type);

 private:
  void Fill(char side);
};

// A hand that holds something in a certain way. It stands on a weapon's grip, and the holder's fingers follow it.
class FingerPose : public FingerBones {
 public:
  bool Active = false;      // it may be applied
  Ref<Component> HandView;  // shows the hand to whoever poses it; gone in play
  float GizmoSize = 0.01f;

  static void Describe(Type<FingerPose>& type);

 protected:
  void OnCreate() override;
};

// Where a finger's bone stands against its parent.
struct FingerTransform {
  Vec3 Position;
  Quat Rotation;

  static void Describe(Type<FingerTransform>& type);
};

// Keeps a FingerPose.
class FingerPoseDataSO : public DataAsset, public HandBones<FingerTransform> {
 public:
  using FingerTransform = ::FingerTransform;

  void SetFromPose(const FingerPose* pose);
  void SetToPose(FingerPose* pose) const;

  static void Describe(Type<FingerPoseDataSO>& type) { DescribeBones(type); }
};
