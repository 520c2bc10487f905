/*
 * Turns a distance into the strength and preset of an impulse, using two rings around its source.
 * A source raises one static event with its position, clip and profile; a listener works out its
 * own distance and asks the impulse's TryGetPlayback.
 */
#include "core/device/HapticImpulse.h"

HapticDistanceProfile::HapticDistanceProfile(float nearRadius, float nearIntensity, HapticPreset nearFallbackPreset,
                                             float midRadius, float midIntensity, HapticPreset midFallbackPreset)
    : _nearRadius(nearRadius),
      _nearIntensity(nearIntensity),
      _nearFallbackPreset(nearFallbackPreset),
      _midRadius(midRadius),
      _midIntensity(midIntensity),
      _midFallbackPreset(midFallbackPreset) {}

// Both radii are inclusive and the near one is tested first. With the defaults, 15 gives 1 and
// HeavyImpact, 20 gives 0.45 and MediumImpact, and 31 gives false. The outputs are written even
// then, as 0 and None.
bool HapticDistanceProfile::TryGetPlayback(float distance, float& intensity, HapticPreset& fallbackPreset) const {
  bool nearby = distance <= _nearRadius, felt = nearby || distance <= _midRadius;
  intensity = nearby ? _nearIntensity : felt ? _midIntensity : 0;
  fallbackPreset = nearby ? _nearFallbackPreset : felt ? _midFallbackPreset : HapticPreset::None;
  return felt;
}

void HapticDistanceProfile::Describe(Type<HapticDistanceProfile>& type) {
  type.Field("_nearRadius", &HapticDistanceProfile::_nearRadius);
  type.Field("_nearIntensity", &HapticDistanceProfile::_nearIntensity);
  type.Field("_nearFallbackPreset", &HapticDistanceProfile::_nearFallbackPreset);
  type.Field("_midRadius", &HapticDistanceProfile::_midRadius);
  type.Field("_midIntensity", &HapticDistanceProfile::_midIntensity);
  type.Field("_midFallbackPreset", &HapticDistanceProfile::_midFallbackPreset);
}

void HapticImpulseSource::Describe(Type<HapticImpulseSource>& type) {
  type.Field("_clip", &HapticImpulseSource::_clip);
  type.Field("_distanceProfile", &HapticImpulseSource::_distanceProfile);
  type.Operation("GenerateImpulse", &HapticImpulseSource::GenerateImpulse);
}
