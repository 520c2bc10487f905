/*
 * Draws a slanted band of light through a material of its own and sweeps it across. ShineUILocator
 * moves only Location; UIShine turns that into a place on the screen each late frame and passes it
 * to the shader.
 */
#include "menus/effects/Shine.h"

#include "engine/render/resources/Material.h"
#include "engine/ui/Graphic.h"

UIShine::UIShine() = default;
UIShine::~UIShine() = default;

void UIShine::Describe(Type<UIShine>& type) {
  type.Field("Location", &UIShine::Location);
  type.Field("Width", &UIShine::Width);
  type.Field("Brightness", &UIShine::Brightness);
}

void UIShine::OnEnable() {
  if (!_material) _material = Material::Create(engine::Shader::Find("canvas-shine"));
  _graphic = Get<engine::Graphic>();
  _graphic->Material = _material.get();
}

void UIShine::OnDisable() {
  // Only the graphic lets go of the material; _material stays for the next enabling.
  if (_graphic) _graphic->Material = nullptr;
}

void UIShine::OnLateFrame() {
  constexpr float Slant = 0.45f;  // pixels to the right for each one up
  static const engine::PropertyId band("_Band");
  if (!_graphic) return;
  Rect pixels = _graphic->Area()->ScreenRect();
  float reach = std::max(Width * std::abs(Self()->WorldScale().x) / 2, 1.f);
  // Along the slant, x - y * Slant is constant, so the top left and bottom right corners are the
  // extremes. For x 100 to 300, y 0 to 100 and a reach of 45, the band's middle runs from 10 to
  // 345.
  float from = pixels.x - pixels.Top() * Slant - reach, to = pixels.Right() - pixels.y * Slant + reach;
  _material->Set(band, Vec4{from + (to - from) * Location, reach, Slant, Brightness});
}

void ShineUILocator::Describe(Type<ShineUILocator>& type) {
  type.Field("ShineEffect", &ShineUILocator::ShineEffect);
  type.Field("ShineCurve", &ShineUILocator::ShineCurve);
  type.Field("ShineSpeed", &ShineUILocator::ShineSpeed);
  type.Field("DelayBetweenShine", &ShineUILocator::DelayBetweenShine);
  type.Field("DelayStart", &ShineUILocator::DelayStart);
}

Routine ShineUILocator::ShineIE() {
  // Keeps the band out of sight during DelayStart.
  ShineEffect->Location = 0;
  co_await Seconds(DelayStart);
  for (;;) {
    for (float t = 0; t < 1;) {
      t += Clock::GameStep() * ShineSpeed;
      ShineEffect->Location = ShineCurve.Evaluate(t);
      co_await NextFrame();
    }
    co_await Seconds(DelayBetweenShine);
  }
}
