/*
 * Drives three separate effects frame by frame. LaserFlare sets the scale of its view from the
 * main camera's distance and direction. LightFader's Enable and Disable only set up a fade, which
 * OnFrame then carries out, while ForceDisable drops it and sets the end value at once.
 * WorldspaceParticleFixer leaves its parent at the start and from then on copies the anchor's
 * pose, but not its scale.
 */
#include "world/effects/LightEffects.h"

#include "engine/render/cameras/Camera.h"
#include "engine/render/lighting/Light.h"

// --- LaserFlare ---
void LaserFlare::OnLateFrame() {
  engine::Camera* camera = engine::Camera::Main();
  if (!camera) return;
  // Forward directions that oppose each other give 1, a right angle gives 0, and the same
  // direction gives -1, which is raised to 0 before the curve is read.
  float facing = -Dot(camera->Self()->Forward(), Self()->Forward());
  float distance = Distance(camera->Self()->Position(), Self()->Position());
  // Sizes 1 and 3 with a fade of 10 metres give 2 at 5 metres. A fade of 0 uses the largest size
  // and avoids a division by zero.
  float size = engine::Lerp(ScreenSize, ScreenSizeMax, DistanceFade > 0 ? distance / DistanceFade : 1);
  FlareView->SetLocalScale(Vec3::One * (size * BrightnessCurve.Evaluate(std::max(facing, 0.f))));
}

void LaserFlare::Describe(Type<LaserFlare>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 1);
  type.Field("ScreenSize", &LaserFlare::ScreenSize);
  type.Field("ScreenSizeMax", &LaserFlare::ScreenSizeMax);
  type.Field("DistanceFade", &LaserFlare::DistanceFade);
  type.Field("BrightnessCurve", &LaserFlare::BrightnessCurve);
  type.Field("FlareView", &LaserFlare::FlareView);
}

// --- LightFader ---
void LightFader::Enable() {
  Fade(ShowedIntensity, ShowTime);
  // Undoes the switching off that ended an earlier fade or ForceDisable.
  if (DisableOnHide) Self()->SetActive(true);
}

void LightFader::Disable() { Fade(HidedIntensity, HideTime); }

void LightFader::ForceDisable() {
  _isFading = false;
  GetLight->Intensity = HidedIntensity;
  if (DisableOnHide) Self()->SetActive(false);
}

void LightFader::Fade(float target, float duration) {
  // Starting from the present intensity keeps the light from jumping when a fade is reversed:
  // turned off at 0.5, it sinks from 0.5, over the whole HideTime.
  _startIntensity = GetLight->Intensity;
  _targetIntensity = target;
  // OnFrame divides by this, so a time of 0 becomes a very short fade.
  _duration = std::max(duration, 0.0001f);
  _elapsed = 0;
  _isFading = true;
}

void LightFader::OnFrame() {
  if (!_isFading) return;
  _elapsed += Clock::GameStep();
  float part = engine::Clamp01(_elapsed / _duration);
  GetLight->Intensity = engine::Lerp(_startIntensity, _targetIntensity, part);
  if (part < 1) return;
  _isFading = false;
  // The target decides, not the method called: a HidedIntensity of 0.2 leaves the object on after
  // Disable.
  if (DisableOnHide && _targetIntensity <= 0.01f) Self()->SetActive(false);
}

void LightFader::Describe(Type<LightFader>& type) {
  type.Field("GetLight", &LightFader::GetLight);
  type.Field("DisableOnHide", &LightFader::DisableOnHide);
  type.Field("ShowedIntensity", &LightFader::ShowedIntensity);
  type.Field("ShowTime", &LightFader::ShowTime);
  type.Field("HidedIntensity", &LightFader::HidedIntensity);
  type.Field("HideTime", &LightFader::HideTime);
  type.Operation("Enable", &LightFader::Enable);
  type.Operation("Disable", &LightFader::Disable);
  type.Operation("ForceDisable", &LightFader::ForceDisable);
}

// --- WorldspaceParticleFixer ---
void WorldspaceParticleFixer::OnStart() {
  // An object already at the top is its own root and must not become its own parent.
  if (Object* root = Self()->RootParent(); root != Self()) Self()->SetParent(root);
}

void WorldspaceParticleFixer::OnFrame() {
  if (Anchor) Self()->SetPose(Anchor->Position(), Anchor->Rotation());
  else Object::Destroy(Self());
}

void WorldspaceParticleFixer::Describe(Type<WorldspaceParticleFixer>& type) {
  type.Field("Anchor", &WorldspaceParticleFixer::Anchor);
}
