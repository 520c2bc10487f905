#pragma once

#include "Common.h"

// What a device plays that knows no clips.
enum class HapticPreset {
  None = -1,
  Selection = 0,
  Success = 1,
  Warning = 2,
  Failure = 3,
  LightImpact = 4,
  MediumImpact = 5,
  HeavyImpact = 6,
  RigidImpact = 7,
  SoftImpact = 8
};
constexpr auto EnumNames(HapticPreset) {
  return std::to_array<EnumName>({{"None", -1},
                                  {"Selection", 0},
                                  {"Success", 1},
                                  {"Warning", 2},
                                  {"Failure", 3},
                                  {"LightImpact", 4},
                                  {"MediumImpact", 5},
                                  {"HeavyImpact", 6},
                                  {"RigidImpact", 7},
                                  {"SoftImpact", 8}});
}

// A recorded vibration. Impulses carry it; the game never vibrates, so that nothing plays it.
class HapticClip : public DataAsset {};

// How strongly something is felt nearby, and farther away.
struct HapticDistanceProfile {
  HapticDistanceProfile() = default;
  HapticDistanceProfile(float nearRadius, float nearIntensity, HapticPreset nearFallbackPreset, float midRadius,
                        float midIntensity, HapticPreset midFallbackPreset);

  // The strength from 0 to 1, and the preset for devices without clips; false when it is too far to be felt.
  bool TryGetPlayback(float distance, float& intensity, HapticPreset& fallbackPreset) const;

  static void Describe(Type<HapticDistanceProfile>& type);

 private:
  float _nearRadius = 15, _nearIntensity = 1;  // metres
  HapticPreset _nearFallbackPreset = HapticPreset::HeavyImpact;
  float _midRadius = 30, _midIntensity = 0.45f;
  HapticPreset _midFallbackPreset = HapticPreset::MediumImpact;
};

// Something in the world that is felt in the hand, such as an explosion.
struct HapticImpulse {
  Vec3 Position;
  Ref<HapticClip> Clip;  // may be none
  HapticDistanceProfile DistanceProfile;

  bool TryGetPlayback(float distance, float& intensity, HapticPreset& fallbackPreset) const {
    return DistanceProfile.TryGetPlayback(distance, intensity, fallbackPreset);
  }
};

// Sends impulses from its place.
class HapticImpulseSource : public Component {
 public:
  static inline Event<HapticImpulse> ImpulseEvent;  // of all sources

  void GenerateImpulse() { ImpulseEvent.Raise({Self()->Position(), _clip, _distanceProfile}); }

  static void Describe(Type<HapticImpulseSource>& type);

 private:
  Ref<HapticClip> _clip;
  HapticDistanceProfile _distanceProfile;
};
