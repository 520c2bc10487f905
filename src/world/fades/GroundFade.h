#pragma once

#include "Common.h"
#include "engine/render/renderers/Renderer.h"

// Things that stand on the ground take its colour near their foot, so that they seem to have stood there for long.
// The three kinds differ in whose material they write to, once, when they are created.
class GroundFade : public Component {
 public:
  float Height = -0.4f;     // -0.4: up to 0.4 m above its foot
  float Smoothness = 0.2f;  // metres over which the colour is lost again
  Color GroundColor{0.7735849f, 0.6797224f, 0.5509968f, 0.8f};

  static void Describe(Type<GroundFade>& type);

 protected:
  GroundFade() = default;
  void WriteTo(engine::PropertyBlock& values) const;
};

// For the renderer beside it, which gets materials of its own.
class GroundFadeController : public GroundFade {
 public:
  static void Describe(Type<GroundFadeController>& type) { type.Base<GroundFade>(); }

 protected:
  void OnCreate() override;
};

// For several renderers: those that shared a material share its copy.
class GroundFadeGroupController : public GroundFade {
 public:
  std::vector<Ref<engine::Renderer>> Renderers;

  static void Describe(Type<GroundFadeGroupController>& type);

 protected:
  void OnCreate() override;
  void OnDestroy() override;  // the copies end with it, and the renderers get back what they had

 private:
  struct Pair {
    Ref<Material> Source;
    std::unique_ptr<Material> Copy;
  };
  Material* CopyOf(Material* source);

  std::vector<Pair> _materialsPair;
};

// For the renderer beside it, without a copy: equal things are still drawn together.
class GPUIFadeController : public GroundFade {
 public:
  static void Describe(Type<GPUIFadeController>& type) { type.Base<GroundFade>(); }

 protected:
  void OnCreate() override;
};
