/*
 * Changes how renderers look while the game runs, through property blocks and shadow settings.
 * MeshAlphaFader moves a power between 0 and 1 and blends two colours by it, TextureMover shifts a
 * texture by a growing offset, and both write through SetInBlock. ShadowcaserSwitcher sets one
 * shadow mode on a list of renderers.
 */
#include "weapons/impacts/SurfaceEffects.h"

namespace {

// Copies the renderer's present block, changes one property and sets it again, so that other
// values in the block survive.
template <class T>
void SetInBlock(engine::Renderer& renderer, int slot, engine::PropertyId id, const T& value) {
  static engine::PropertyBlock block;  // keeps its room
  block = renderer.Block(slot);
  block.Set(id, value);
  renderer.SetBlock(block, slot);
}

}  // namespace

// --- MeshAlphaFader ---
void MeshAlphaFader::OnCreate() {
  engine::Material* material = GetRenderer->SharedMaterial(MaterialIndex);
  // Has to come before Apply, which already blends with EnabledColor.
  if (GetEnabledColorOnStart && material) EnabledColor = material->GetColor(PropertyName, EnabledColor);
  // Starts at its target, so nothing fades in or out at creation.
  _power = IsEnabled ? 1 : 0;
  Apply(_power);
}

void MeshAlphaFader::OnFrame() {
  float target = IsEnabled ? 1 : 0;
  if (_power == target) return;
  // Fading out runs the same advance on the mirrored value: at a power of 0.3 it advances 0.7, and
  // a result of 0.8 gives a power of 0.2. A switch halfway goes on from the power reached.
  _power = IsEnabled ? engine::Advance(_power, Clock::GameStep(), TransitionTime)
                     : 1 - engine::Advance(1 - _power, Clock::GameStep(), TransitionTime);
  Apply(_power);
}

// A power of 0 gives DisableColor, 1 gives EnabledColor. It leaves _power alone, so a value
// applied from outside lasts only until the next step of a fade.
void MeshAlphaFader::Apply(float power) {
  SetInBlock(*GetRenderer, MaterialIndex, PropertyName, engine::Lerp(DisableColor, EnabledColor, power));
}

void MeshAlphaFader::Describe(Type<MeshAlphaFader>& type) {
  type.Field("IsEnabled", &MeshAlphaFader::IsEnabled);
  type.Field("GetEnabledColorOnStart", &MeshAlphaFader::GetEnabledColorOnStart);
  type.Field("GetRenderer", &MeshAlphaFader::GetRenderer);
  type.Field("MaterialIndex", &MeshAlphaFader::MaterialIndex);
  type.Field("PropertyName", &MeshAlphaFader::PropertyName);
  type.Field("EnabledColor", &MeshAlphaFader::EnabledColor);
  type.Field("DisableColor", &MeshAlphaFader::DisableColor);
  type.Field("TransitionTime", &MeshAlphaFader::TransitionTime);
  type.Operation("Enable", &MeshAlphaFader::Enable);
  type.Operation("Disable", &MeshAlphaFader::Disable);
  type.Operation("Apply", &MeshAlphaFader::Apply);
}

// --- TextureMover ---
void TextureMover::OnFrame() {
  static const engine::PropertyId Place = "_BaseMap_ST";
  _offset += MoveVelocity * Clock::GameStep();
  // The first two numbers are the tiling, held at 1, and the last two the offset. A MoveVelocity
  // of 0.5 shifts it by 0.01 in a step of 0.02 seconds.
  SetInBlock(*GetRenderer, -1, Place, Vec4{1, 1, _offset.x, _offset.y});
}

void TextureMover::Describe(Type<TextureMover>& type) {
  type.Field("GetRenderer", &TextureMover::GetRenderer);
  type.Field("MoveVelocity", &TextureMover::MoveVelocity);
}

// --- ShadowcaserSwitcher ---
void ShadowcaserSwitcher::SetMode(engine::ShadowMode mode) {
  for (const Ref<engine::Renderer>& renderer : Renderers)
    if (renderer) renderer->CastShadows = mode;
}

void ShadowcaserSwitcher::Describe(Type<ShadowcaserSwitcher>& type) {
  type.Field("Renderers", &ShadowcaserSwitcher::Renderers);
  type.Operation("Enable", &ShadowcaserSwitcher::Enable);
  type.Operation("Disable", &ShadowcaserSwitcher::Disable);
}
