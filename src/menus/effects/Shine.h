#pragma once

#include "Common.h"

namespace engine {
class Graphic;
}

// Lays a slanted band of light over the graphic on the same object, wherever that has colour.
class UIShine : public Component {
 public:
  float Location = 0;        // 0: the band is still left of it; 1: it has left at the right
  float Width = 90;          // canvas units
  float Brightness = 0.55f;  // 1 makes the band's middle white

  UIShine();
  ~UIShine() override;
  static void Describe(Type<UIShine>& type);

 protected:
  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  Ref<engine::Graphic> _graphic;
  std::unique_ptr<Material> _material;
};

// Sweeps a shine across its graphic again and again, on game time.
class ShineUILocator : public Component {
 public:
  Ref<UIShine> ShineEffect;
  Curve ShineCurve = Curve::Linear();
  float ShineSpeed = 1;                         // sweeps a second
  float DelayBetweenShine = 1, DelayStart = 0;  // seconds

  static void Describe(Type<ShineUILocator>& type);

 protected:
  void OnEnable() override { StartRoutine(ShineIE()); }
  void OnDisable() override { StopAllRoutines(); }

 private:
  Routine ShineIE();
};
