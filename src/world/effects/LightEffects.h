#pragma once

#include "Common.h"

namespace engine {
class Light;
}

// The gleam of a laser sight: larger from afar, brighter when it looks at the camera.
class LaserFlare : public Component {
 public:
  float ScreenSize = 1, ScreenSizeMax = 1;  // at the camera, and from DistanceFade on
  float DistanceFade = 1;                   // metres
  Curve BrightnessCurve;                    // over 0, beside or behind, to 1, straight at the camera
  Ref<Object> FlareView;                    // gets the size

  static void Describe(Type<LaserFlare>& type);

 protected:
  void OnLateFrame() override;
};

// Lights a lamp slowly, and lets it go out.
class LightFader : public Component {
 public:
  Ref<engine::Light> GetLight;
  bool DisableOnHide = true;                // its object is switched off when it is dark, and on by Enable
  float ShowedIntensity = 1, ShowTime = 1;  // seconds
  float HidedIntensity = 0, HideTime = 1;

  void Enable();
  void Disable();
  void ForceDisable();  // at once

  static void Describe(Type<LightFader>& type);

 protected:
  void OnFrame() override;

 private:
  void Fade(float target, float duration);

  float _startIntensity = 0, _targetIntensity = 0, _duration = 1, _elapsed = 0;
  bool _isFading = false;
};

// Smoke and sparks that belong to something, but are not to be turned, scaled or switched off with it: moves its object
// to the top of the tree and follows the anchor from there. Ends with the anchor.
class WorldspaceParticleFixer : public Component {
 public:
  Ref<Object> Anchor;

  static void Describe(Type<WorldspaceParticleFixer>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;
};
