/*
 * Shrinks and shifts the listed rectangles by the screen's insets, when the component is enabled
 * and again whenever the orientation changes. The two services it needs may be bound later than it
 * is created, so OnCreate() either resolves them or subscribes to their binding.
 */
#include "sdk/platform/CanvasSafeAreaApplier.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "sdk/kernel/Tessaro.h"
#include "sdk/platform/ScreenUtility.h"

void CanvasSafeAreaApplier::Describe(Type<CanvasSafeAreaApplier>& type) {
  type.Field("_insetsType", &CanvasSafeAreaApplier::_insetsType);
  type.Field("_safeAreaTransforms", &CanvasSafeAreaApplier::_safeAreaTransforms);
}

void CanvasSafeAreaApplier::OnCreate() {
  std::erase_if(_safeAreaTransforms, [](const auto& area) { return !area; });
  ServiceLocator& locator = Tessaro::ServiceLocator();
  // The callbacks may run after this component is gone; the Ref lets them notice that, where a
  // plain pointer would not.
  Ref<CanvasSafeAreaApplier> self = this;
  _screenUtility = locator.Resolve<ScreenUtility>();
  if (!_screenUtility)
    locator.SubscribeToBind<ScreenUtility>([self](BindInfo<ScreenUtility>& binding) {
      if (!self) return;
      self->_screenUtility = binding.Resolve();
      if (self->EnabledAndActive()) self->Apply();
    });
  _orientationService = locator.Resolve<IScreenOrientationService>();
  if (!_orientationService)
    locator.SubscribeToBind<IScreenOrientationService>([self](BindInfo<IScreenOrientationService>& binding) {
      if (!self) return;
      self->_orientationService = binding.Resolve();
      // When enabled, OnEnable() has already passed without a service, so the listener is added
      // here. Otherwise the next OnEnable() adds it.
      if (self->EnabledAndActive())
        self->_orientationService->OnOrientationChanged.Add(self.Get(), &CanvasSafeAreaApplier::OnOrientationChanged);
    });
}

void CanvasSafeAreaApplier::OnEnable() {
  Apply();
  if (_orientationService)
    _orientationService->OnOrientationChanged.Add(this, &CanvasSafeAreaApplier::OnOrientationChanged);
}

void CanvasSafeAreaApplier::OnDisable() {
  Apply();
  if (_orientationService)
    _orientationService->OnOrientationChanged.Remove(this, &CanvasSafeAreaApplier::OnOrientationChanged);
}

void CanvasSafeAreaApplier::Apply() {
  if (!_screenUtility) return;
  Insets insets =
      _insetsType == InsetsType::SystemBars ? _screenUtility->GetSystemBarsInsets() : _screenUtility->GetScreenInsets();
  // Insets are in pixels, the rectangles in canvas units. The canvas must be on this same object.
  float scale = Ref<engine::Canvas>(Get<engine::Canvas>())->ScaleFactor();
  for (const Ref<engine::RectTransform>& area : _safeAreaTransforms) {
    if (!area) continue;
    // The size is relative to the parent's. Top 90, Bottom 30 and scale 3 make it 40 lower and
    // move it by -10, so with a centred pivot the top edge comes in 30 and the bottom edge 10.
    area->SetSizeDelta({-float(insets.Left + insets.Right) / scale, -float(insets.Top + insets.Bottom) / scale});
    area->SetAnchoredPosition(
        {float(insets.Left - insets.Right) / (2 * scale), float(insets.Bottom - insets.Top) / (2 * scale)});
  }
}
