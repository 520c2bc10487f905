#pragma once

#include "Common.h"
#include "engine/render/renderers/Renderer.h"

// Fades a colour of one renderer's material in and out. Others with the same material don't change.
class MeshAlphaFader : public Component {
 public:
  bool IsEnabled = false;              // whether it is to be seen; Enable and Disable
  bool GetEnabledColorOnStart = true;  // takes EnabledColor from the material
  Ref<engine::Renderer> GetRenderer;
  int MaterialIndex = 0;
  std::string PropertyName = "_Color";
  Color EnabledColor, DisableColor = Color::Clear;
  float TransitionTime = 1;  // seconds

  void Enable() { IsEnabled = true; }
  void Disable() { IsEnabled = false; }
  void Apply(float power);  // shows it at once: 0 DisableColor, 1 EnabledColor

  static void Describe(Type<MeshAlphaFader>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  float _power = 0;
};

// Lets a texture run over its surface: water, a conveyor belt.
class TextureMover : public Component {
 public:
  Ref<engine::Renderer> GetRenderer;
  Vec2 MoveVelocity;  // widths and heights of the texture a second

  static void Describe(Type<TextureMover>& type);

 protected:
  void OnFrame() override;

 private:
  Vec2 _offset;
};

// Says which of a thing's parts cast shadows.
class ShadowcaserSwitcher : public Component {
 public:
  std::vector<Ref<engine::Renderer>> Renderers;

  void Enable() { SetMode(engine::ShadowMode::On); }
  void Disable() { SetMode(engine::ShadowMode::Off); }

  static void Describe(Type<ShadowcaserSwitcher>& type);

 private:
  void SetMode(engine::ShadowMode mode);
};
