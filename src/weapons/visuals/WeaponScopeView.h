#pragma once

#include "core/control/RoutineSlot.h"

namespace engine {
class Renderer;
}

// What is seen of a weapon with a scope: its ordinary model, or the one for the eye behind the scope, whose mask
// darkens all around the sight.
class WeaponScopeView : public Component {
 public:
  Ref<Object> DefaultModel, ScopedModel;
  Ref<engine::Renderer> ScopeMaskRenderer;
  std::string MaskStrengthProperty = "_Strength";  // of its material; 0 to 1
  float MaskFadeTime = 0.2f;                       // seconds

  void Initialize();  // the ordinary model, no mask
  void EnterScopeView();
  void ExitScopeView();

  void SetScopeMaskStrength(float strength);
  void ShowScopeMask() { _fadeCor.Start(this, ShowScopeMaskIE()); }  // fades in from where it is
  void HideScopeMask();                                              // at once
  void StopScopeMaskFadeCor() { _fadeCor.Stop(); }

  static void Describe(Type<WeaponScopeView>& type);

 private:
  Routine ShowScopeMaskIE();

  float _scopeMaskStrength = 0;
  RoutineSlot _fadeCor;
};
