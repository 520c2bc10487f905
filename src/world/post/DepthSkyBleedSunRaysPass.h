#pragma once

#include "world/post/DepthSkyBleedFeature.h"

// The sun's rays: the open sky round the sun, at a quarter of the picture's width and height, is twice smeared away
// from the sun and added to the picture.
class DepthSkyBleedSunRaysPass : public engine::RenderPass {
 public:
  DepthSkyBleedSunRaysPass(Material& material, const DepthSkyBleedFeature::Settings& settings);

  bool ReadSun(const Material* sky);  // for this frame; false when there is none that shines
  void ReleaseTargets();

  const char* Name() const override { return "Sky Bleed / Sun Rays"; }
  void Prepare(engine::PassContext& context) override;
  void Execute(engine::PassContext& context) override;
  void Rehearse(engine::PassContext& context) override;

 private:
  bool Debugging() const { return _settings.SunRaysDebug != DepthSkyBleedFeature::SunRaysDebugMode::Off; }
  float Strength(const engine::CameraView& view, Vec2& sun) const;  // and where on the screen the sun is
  void Smear(engine::PassContext& context, Vec2 sun);
  void Add(engine::PassContext& context);

  Material& _material;
  const DepthSkyBleedFeature::Settings& _settings;
  std::unique_ptr<engine::RenderTexture> _mask, _blurred;
  Vec3 _sunDirection;
  Color _sunColor;
  float _sunIntensity = 0;
  float _strength = 0;  // in this picture
};
