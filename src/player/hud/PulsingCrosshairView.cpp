/*
 * Sizes the crosshair from two values that pulses raise and game time brings back to 0: a short
 * pop, and an opening that adds up over pulses. Derived crosshairs call Pulse and may set a
 * further factor.
 */
#include "player/hud/PulsingCrosshairView.h"

#include "engine/ui/Image.h"

void PulsingCrosshairView::OnCreate() { _originalSize = View->Area()->Rect().Size(); }

void PulsingCrosshairView::IsOnTarget(bool value) {
  if (TargetIndicatior) TargetIndicatior->Color = value ? Color{0, 1, 0, 1} : Color::Clear;
}

void PulsingCrosshairView::Pulse() {
  _pulseValue = 1;
  // The opening adds up while the pop restarts at 1. By default it loses 1 a second, so it grows
  // only with more than ten pulses a second.
  _scaleValue = engine::Clamp01(_scaleValue + ScalePerPulse);
}

void PulsingCrosshairView::OnFrame() {
  // One pulse from rest, by default: 1 * 0.3 + Lerp(1, 3, 0.1) = 1.5 times the original size.
  float factor = _pulseValue * PulseScale + engine::Lerp(MinScale, MaxScale, _scaleValue);
  View->Area()->SetSizeDelta(_originalSize * (_customSize * factor));
  _pulseValue = engine::MoveTowards(_pulseValue, 0, PulseDownSpeed * Clock::GameStep());
  _scaleValue = engine::MoveTowards(_scaleValue, 0, ScaleDownSpeed * Clock::GameStep());
}

void PulsingCrosshairView::Describe(Type<PulsingCrosshairView>& type) {
  type.Base<CrosshairView>();
  type.Field("View", &PulsingCrosshairView::View);
  type.Field("TargetIndicatior", &PulsingCrosshairView::TargetIndicatior);
  type.Field("MinScale", &PulsingCrosshairView::MinScale);
  type.Field("MaxScale", &PulsingCrosshairView::MaxScale);
  type.Field("ScalePerPulse", &PulsingCrosshairView::ScalePerPulse);
  type.Field("ScaleDownSpeed", &PulsingCrosshairView::ScaleDownSpeed);
  type.Field("PulseScale", &PulsingCrosshairView::PulseScale);
  type.Field("PulseDownSpeed", &PulsingCrosshairView::PulseDownSpeed);
  type.Operation("Pulse", &PulsingCrosshairView::Pulse);
}
