/*
 * Turns distance into the share of blades to draw, along three straight slopes from 1 down to 0,
 * and brings loaded values into the ranges that this needs.
 */
#include "world/grass/GrassSettings.h"

#include "engine/render/resources/Material.h"

using namespace engine;

float GrassSettings::CalculateDensity(float distance) const {
  // With the asset's defaults of 10 and 30 metres, middle is 20 and far 27.5. A distance of 15
  // then gives 0.7, halfway between 1 and 0.4.
  const float full = FullDensityDistance, middle = full + (MaxRenderDistance - full) * 0.5f;
  const float far = middle + (MaxRenderDistance - middle) * 0.75f;
  if (distance <= full) return 1;
  if (distance <= middle) return Lerp(1, MiddleDensity, InverseLerp(full, middle, distance));
  if (distance <= far) return Lerp(MiddleDensity, FarDensity, InverseLerp(middle, far, distance));
  return Lerp(FarDensity, 0, InverseLerp(far, MaxRenderDistance, distance));
}

void GrassSettings::Describe(Type<GrassSettings>& type) {
  type.Field("GrassMesh", &GrassSettings::GrassMesh);
  type.Field("GrassMaterial", &GrassSettings::GrassMaterial);
  type.Field("MaxRenderDistance", &GrassSettings::MaxRenderDistance);
  type.Field("FullDensityDistance", &GrassSettings::FullDensityDistance);
  type.Field("MiddleDensity", &GrassSettings::MiddleDensity);
  type.Field("FarDensity", &GrassSettings::FarDensity);
}

void GrassSettingsSO::OnLoaded() {
  GrassSettings& s = Settings;
  // The order matters, as each limit is itself clamped first: the range bounds
  // FullDensityDistance, and MiddleDensity bounds FarDensity, so that grass gets no denser farther
  // out.
  s.MaxRenderDistance = std::max(s.MaxRenderDistance, 1.f);
  s.FullDensityDistance = Clamp(s.FullDensityDistance, 0.f, s.MaxRenderDistance);
  s.MiddleDensity = Clamp01(s.MiddleDensity);
  s.FarDensity = Clamp(s.FarDensity, 0.f, s.MiddleDensity);
}

void GrassSettingsSO::Describe(Type<GrassSettingsSO>& type) {
  type.Base<DataAsset>();
  type.Field("Settings", &GrassSettingsSO::Settings);
}
