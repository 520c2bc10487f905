/*
 * Switches between two models and drives the strength of the scope mask. The two are separate:
 * entering or leaving the view doesn't touch the mask, so the caller handles both.
 * _scopeMaskStrength remembers the last strength set, and a fade goes on from it.
 */
#include "weapons/visuals/WeaponScopeView.h"

#include "engine/render/renderers/Renderer.h"

void WeaponScopeView::Initialize() {
  ExitScopeView();
  SetScopeMaskStrength(0);
}

void WeaponScopeView::EnterScopeView() {
  DefaultModel->SetActive(false);
  ScopedModel->SetActive(true);
}

void WeaponScopeView::ExitScopeView() {
  DefaultModel->SetActive(true);
  ScopedModel->SetActive(false);
}

void WeaponScopeView::SetScopeMaskStrength(float strength) {
  _scopeMaskStrength = strength;
  ScopeMaskRenderer->OwnMaterial()->Set(engine::PropertyId(MaskStrengthProperty), strength);
}

void WeaponScopeView::HideScopeMask() {
  // A fade still running would raise the strength again in its next frame.
  StopScopeMaskFadeCor();
  SetScopeMaskStrength(0);
}

Routine WeaponScopeView::ShowScopeMaskIE() {
  // At full strength this ends at once, without waiting a frame.
  while (_scopeMaskStrength < 1) {
    SetScopeMaskStrength(engine::Advance(_scopeMaskStrength, Clock::GameStep(), MaskFadeTime));
    co_await NextFrame();
  }
}

void WeaponScopeView::Describe(Type<WeaponScopeView>& type) {
  type.Field("DefaultModel", &WeaponScopeView::DefaultModel);
  type.Field("ScopedModel", &WeaponScopeView::ScopedModel);
  type.Field("ScopeMaskRenderer", &WeaponScopeView::ScopeMaskRenderer);
  type.Field("MaskStrengthProperty", &WeaponScopeView::MaskStrengthProperty);
  type.Field("MaskFadeTime", &WeaponScopeView::MaskFadeTime);
}
