#pragma once

#include "engine/render/resources/PropertyBlock.h"
#include "menus/selection/SelectableObject.h"

namespace engine {
class Renderer;
}

// Shows on a thing in the world that it is selected. Stands on its SelectableObject or below it, and copies no
// material.
class SelectableObjectEffectBase : public Component {
 public:
  bool AutoRenderers = false;  // Renderers are those on its own object
  std::vector<Ref<engine::Renderer>> Renderers;
  Ref<SelectableObject> OwnerPart;  // found when it wakes

  static void Describe(Type<SelectableObjectEffectBase>& type);

 protected:
  void OnCreate() override;
  virtual void OnBound() {}
  virtual void OnSelect() {}
  virtual void OnDeselect() {}

  void Paint(engine::PropertyId property, float value);
  void Paint(engine::PropertyId property, Color value);

 private:
  template <class Value>
  void PaintAll(engine::PropertyId property, Value value);

  engine::PropertyBlock _block;
};

// It lights up within a second. Its materials need the keyword _EMISSION.
class SelectableObjectEffect_Emission : public SelectableObjectEffectBase {
 public:
  Color SelectedEmission{0.38f, 0.38f, 0.38f, 1}, DeselectedEmission{0, 0, 0, 1};

  static void Describe(Type<SelectableObjectEffect_Emission>& type);

 protected:
  void OnSelect() override { _state = true, _emissionPower = 0; }
  void OnDeselect() override { _state = false, _emissionPower = 0; }
  void OnFrame() override;

 private:
  bool _state = false;
  float _emissionPower = 0;
};

// The same at a speed of its own; it leaves the renderers alone while it isn't selected.
class SelectableObjectEffect_EmissionSmooth : public SelectableObjectEffectBase {
 public:
  Color SelectedEmission{0.38f, 0.38f, 0.38f, 1}, DeselectedEmission{0, 0, 0, 1};
  float EmissionFadeSpeed = 2;  // whole fades a second

  static void Describe(Type<SelectableObjectEffect_EmissionSmooth>& type);

 protected:
  void OnSelect() override { Begin(true); }
  void OnDeselect() override { Begin(false); }
  void OnFrame() override;

 private:
  void Begin(bool selected);

  bool _emissionEnabled = false;
  float _emissionPower = 0;
};

// It gets a rim of light. Its materials need the keyword _FRESNEL.
class SelectableObjectEffect_Outline : public SelectableObjectEffectBase {
 public:
  float ChangeTime = 0.2f, PowerNormal = 1, PowerHiden = 10;  // may be authored; the rim is only switched on and off

  static void Describe(Type<SelectableObjectEffect_Outline>& type);

 protected:
  void OnSelect() override { Paint("_FresnelEnable", 1.f); }
  void OnDeselect() override { Paint("_FresnelEnable", 0.f); }
};
