#include "player/hud/DefaultCrosshairView.h"

#include "engine/ui/Image.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"

void DefaultCrosshairView::OnCreate() { _originalSize = View->Area()->Rect().Size(); }

void DefaultCrosshairView::SetWeapon(Weapon* weapon) {
  if (_weapon) _weapon->ShootEvent.Remove(this, &DefaultCrosshairView::Pulse);
  _weapon = weapon;
  if (weapon) weapon->ShootEvent.Add(this, &DefaultCrosshairView::Pulse);
  const WeaponDataSO* data = weapon ? weapon->WeaponData.Get() : nullptr;
  _customSize = data && data->Crosshair && data->CrosshairCustomSize > 0 ? float(data->CrosshairCustomSize) : 1;
}

void DefaultCrosshairView::IsOnTarget(bool value) {
  if (TargetIndicatior) TargetIndicatior->Color = value ? Color{0, 1, 0, 1} : Color::Clear;
}

void DefaultCrosshairView::Pulse() {
  _pulseValue = 1;
  _scaleValue = engine::Clamp01(_scaleValue + ScalePerPulse);
}

void DefaultCrosshairView::OnFrame() {
  float factor = _pulseValue * PulseScale + engine::Lerp(MinScale, MaxScale, _scaleValue);
  View->Area()->SetSizeDelta(_originalSize * (_customSize * factor));
  _pulseValue = engine::MoveTowards(_pulseValue, 0, PulseDownSpeed * Clock::GameStep());
  _scaleValue = engine::MoveTowards(_scaleValue, 0, ScaleDownSpeed * Clock::GameStep());
}

void DefaultCrosshairView::Describe(Type<DefaultCrosshairView>& type) {
  type.Base<CrosshairView>();
  type.Field("View", &DefaultCrosshairView::View);
  type.Field("TargetIndicatior", &DefaultCrosshairView::TargetIndicatior);
  type.Field("MinScale", &DefaultCrosshairView::MinScale);
  type.Field("MaxScale", &DefaultCrosshairView::MaxScale);
  type.Field("ScalePerPulse", &DefaultCrosshairView::ScalePerPulse);
  type.Field("ScaleDownSpeed", &DefaultCrosshairView::ScaleDownSpeed);
  type.Field("PulseScale", &DefaultCrosshairView::PulseScale);
  type.Field("PulseDownSpeed", &DefaultCrosshairView::PulseDownSpeed);
}
