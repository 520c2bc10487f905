#pragma once

#include "engine/render/lighting/Light.h"
#include "engine/render/resources/Material.h"

namespace engine {

class RendererFeature;

// The scene's sky, the light that comes from everywhere, its haze, and how the finished picture is developed. A scene
// has one; without any, these defaults count. All colours are sRGB.
class Environment : public Component {
 public:
  Ref<Material> Sky;          // none: the shader sky as it is
  bool SkyFollowsSun = true;  // the sky's sun stands where the light comes from
  Ref<Light> Sun;             // none: the first light that is a sun

  Color SkyLight{0.50f, 0.56f, 0.72f, 1};     // on what looks up
  Color GroundLight{0.46f, 0.36f, 0.28f, 1};  // on what looks down
  float AmbientStrength = 1.75f;
  Color RimLight{1, 0.75f, 0.5f, 1};  // along edges that the sun stands behind
  float RimStrength = 0.5f;

  Color HazeColor{0.86f, 0.70f, 0.60f, 1};
  Color HazeSunColor{1, 0.80f, 0.52f, 1};  // towards the sun
  float HazeStart = 12;                    // metres
  float HazeDensity = 0.012f;              // a metre, at the base height
  float HazeMost = 0.85f;                  // of a thing's colour, however far it is
  float HazeBase = 0, HazeFall = 0.10f;    // thinner by this part for every metre above the base

  float Exposure = 1;
  float Contrast = 1.06f, Saturation = 1.05f, Warmth = 0.04f;
  float Vignette = 0.22f;

  std::vector<Ref<RendererFeature>> Features;  // this scene's post effects, in the order of their passes

  float ShadowDistance = 60;    // metres from the camera
  float ShadowSoftness = 1.5f;  // texels

  // The enabled one of the scene; a default one when there is none.
  static const Environment& Current();
  Light* SunLight() const;
  Material* SkyMaterial() const;
  static void Describe(Type<Environment>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
