/*
 * Shows a selection by writing shader properties into the property blocks of renderers. The base
 * finds its SelectableObject when it is created and forwards that object's two events to OnSelect
 * and OnDeselect, where the subclasses keep their state or paint. The two emission effects then
 * fade in over OnFrame, while the outline paints only when an event comes.
 */
#include "menus/selection/SelectableEffects.h"

#include "engine/render/renderers/Renderer.h"

// The id is made on the first call, not while the program's globals are being set up.
static engine::PropertyId EmissionColor() {
  static const engine::PropertyId id = "_EmissionColor";
  return id;
}

void SelectableObjectEffectBase::Describe(Type<SelectableObjectEffectBase>& type) {
  type.Field("AutoRenderers", &SelectableObjectEffectBase::AutoRenderers);
  type.Field("Renderers", &SelectableObjectEffectBase::Renderers);
}

void SelectableObjectEffectBase::OnCreate() {
  if (AutoRenderers) {
    std::vector<engine::Renderer*> own = Self()->GetAll<engine::Renderer>();
    Renderers.assign(own.begin(), own.end());
  }
  // There must be one here or above, as it is used at once. OnBound comes last, when Renderers and
  // OwnerPart are both ready.
  OwnerPart = Self()->GetInParents<SelectableObject>();
  OwnerPart->SelectEvent.Add(this, [this] { OnSelect(); });
  OwnerPart->DeselectEvent.Add(this, [this] { OnDeselect(); });
  OnBound();
}

template <class Value>
void SelectableObjectEffectBase::PaintAll(engine::PropertyId property, Value value) {
  for (const Ref<engine::Renderer>& renderer : Renderers) {
    if (!renderer) continue;
    // Starts from the block the renderer has now, so that what another effect has set there stays;
    // a fresh block would drop it.
    _block = renderer->Block();
    _block.Set(property, value);
    renderer->SetBlock(_block);
  }
}

void SelectableObjectEffectBase::Paint(engine::PropertyId property, float value) { PaintAll(property, value); }
void SelectableObjectEffectBase::Paint(engine::PropertyId property, Color value) { PaintAll(property, value); }

void SelectableObjectEffect_Emission::Describe(Type<SelectableObjectEffect_Emission>& type) {
  type.Base<SelectableObjectEffectBase>();
  type.Field("SelectedEmission", &SelectableObjectEffect_Emission::SelectedEmission);
  type.Field("DeselectedEmission", &SelectableObjectEffect_Emission::DeselectedEmission);
}

void SelectableObjectEffect_Emission::OnFrame() {
  if (_state) _emissionPower = engine::MoveTowards(_emissionPower, 1, Clock::GameStep());
  // Painted while deselected too: the power is 0 then, so the light goes out with the next frame
  // and without a fade.
  Paint(EmissionColor(), engine::Lerp(DeselectedEmission, SelectedEmission, _emissionPower));
}

void SelectableObjectEffect_EmissionSmooth::Describe(Type<SelectableObjectEffect_EmissionSmooth>& type) {
  type.Base<SelectableObjectEffectBase>();
  type.Field("SelectedEmission", &SelectableObjectEffect_EmissionSmooth::SelectedEmission);
  type.Field("DeselectedEmission", &SelectableObjectEffect_EmissionSmooth::DeselectedEmission);
  type.Field("EmissionFadeSpeed", &SelectableObjectEffect_EmissionSmooth::EmissionFadeSpeed);
}

void SelectableObjectEffect_EmissionSmooth::Begin(bool selected) {
  _emissionEnabled = selected;
  _emissionPower = 0;
  // Needed after a deselection as well: OnFrame no longer paints then, and the light would stay
  // on.
  Paint(EmissionColor(), DeselectedEmission);
}

void SelectableObjectEffect_EmissionSmooth::OnFrame() {
  if (!_emissionEnabled) return;
  // At a speed of 2, a step of 0.1 seconds adds 0.2, so the whole fade takes half a second.
  _emissionPower = engine::MoveTowards(_emissionPower, 1, Clock::GameStep() * EmissionFadeSpeed);
  Paint(EmissionColor(), engine::Lerp(DeselectedEmission, SelectedEmission, _emissionPower));
}

void SelectableObjectEffect_Outline::Describe(Type<SelectableObjectEffect_Outline>& type) {
  type.Base<SelectableObjectEffectBase>();
  type.Field("ChangeTime", &SelectableObjectEffect_Outline::ChangeTime);
  type.Field("PowerNormal", &SelectableObjectEffect_Outline::PowerNormal);
  type.Field("PowerHiden", &SelectableObjectEffect_Outline::PowerHiden);
}
