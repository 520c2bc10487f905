/*
 * Decides which scene settings, which sun and which sky count at the moment. Components enter a
 * shared list when they are enabled and leave it when disabled; Current gives the one enabled
 * last, or a built-in default when the list is empty. SunLight and SkyMaterial start from the
 * component's own references and fall back to the first enabled sun and to a shared sky material.
 */
#include "engine/render/lighting/Environment.h"

#include "engine/render/pipeline/RenderPass.h"

namespace engine {

namespace {
std::vector<Environment*> all;
}

void Environment::OnEnable() { all.push_back(this); }
void Environment::OnDisable() { std::erase(all, this); }

const Environment& Environment::Current() {
  // Made at the first call and never deleted, so a reference to it stays valid.
  static const auto* standard = new Environment;
  return all.empty() ? *standard : *all.back();
}

Light* Environment::SunLight() const {
  // A sun that is set but switched off means no sun at all; the search below is only for an empty
  // reference.
  if (Sun) return Sun->EnabledAndActive() ? Sun.Get() : nullptr;
  for (Light* light : Light::All())
    if (light->Kind == LightKind::Sun) return light;
  return nullptr;
}

Material* Environment::SkyMaterial() const {
  if (Sky) return Sky.Get();
  // The static keeps ownership; callers only borrow the pointer.
  static const auto* standard = new std::unique_ptr<Material>(Material::Create(Shader::Find("sky")));
  return standard->get();
}

void Environment::Describe(Type<Environment>& type) {
  type.Field("Sky", &Environment::Sky);
  type.Field("SkyFollowsSun", &Environment::SkyFollowsSun);
  type.Field("Sun", &Environment::Sun);
  type.Field("SkyLight", &Environment::SkyLight);
  type.Field("GroundLight", &Environment::GroundLight);
  type.Field("AmbientStrength", &Environment::AmbientStrength);
  type.Field("RimLight", &Environment::RimLight);
  type.Field("RimStrength", &Environment::RimStrength);
  type.Field("HazeColor", &Environment::HazeColor);
  type.Field("HazeSunColor", &Environment::HazeSunColor);
  type.Field("HazeStart", &Environment::HazeStart);
  type.Field("HazeDensity", &Environment::HazeDensity);
  type.Field("HazeMost", &Environment::HazeMost);
  type.Field("HazeBase", &Environment::HazeBase);
  type.Field("HazeFall", &Environment::HazeFall);
  type.Field("Exposure", &Environment::Exposure);
  type.Field("Contrast", &Environment::Contrast);
  type.Field("Saturation", &Environment::Saturation);
  type.Field("Warmth", &Environment::Warmth);
  type.Field("Vignette", &Environment::Vignette);
  type.Field("Features", &Environment::Features);
  type.Field("ShadowDistance", &Environment::ShadowDistance);
  type.Field("ShadowSoftness", &Environment::ShadowSoftness);
}

}  // namespace engine
