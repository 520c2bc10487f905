#pragma once

#include "Common.h"
#include "engine/render/pipeline/Preloader.h"

// Cuts a thing away while it would block the view, such as the weapon on the player's back. It sets "_ClipingWeight"
// in its renderers' own materials, where they have that.
class CameraOcclusionFadeController : public Component, public engine::IChangesLooks {
 public:
  bool FadeEnabled = true;  // takes effect when it is created, and by the two operations

  void ActivateFade();
  void DeactivateFade();
  void NameLooks(const Foresee& foresee) const override;

  static void Describe(Type<CameraOcclusionFadeController>& type);

 protected:
  void OnCreate() override { ApplyFadeState(); }

 private:
  void ApplyFadeState();

  std::vector<Ref<engine::Renderer>> _renderers;  // authored
};
