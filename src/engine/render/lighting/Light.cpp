/*
 * Keeps the enabled lights in one shared list, in the order of enabling, on which
 * Environment::SunLight relies, and describes a light's fields and its one operation.
 */
#include "engine/render/lighting/Light.h"

namespace engine {

namespace {
std::vector<Light*> all;
}

const std::vector<Light*>& Light::All() { return all; }
void Light::OnEnable() { all.push_back(this); }
void Light::OnDisable() { std::erase(all, this); }

void Light::Describe(Type<Light>& type) {
  type.Field("Kind", &Light::Kind);
  type.Field("Color", &Light::Color);
  type.Field("Intensity", &Light::Intensity);
  type.Field("Range", &Light::Range);
  type.Field("Shadows", &Light::Shadows);
  type.Operation("SetIntensity", &Light::SetIntensity);
}

}  // namespace engine
