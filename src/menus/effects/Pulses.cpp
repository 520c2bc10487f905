/*
 * Three pulses that each keep a phase, run it through a curve and blend between two looks. The
 * first and the last begin their cycle again after 1, while PulseImageColor counts to 2, one for
 * each way.
 */
#include "menus/effects/Pulses.h"

#include "engine/ui/Image.h"

void PulseImage::Describe(Type<PulseImage>& type) {
  type.Field("Selection", &PulseImage::Selection);
  type.Field("LerpCurve", &PulseImage::LerpCurve);
  type.Field("Color1", &PulseImage::Color1);
  type.Field("Color2", &PulseImage::Color2);
  type.Field("PulseSpeed", &PulseImage::PulseSpeed);
}

void PulseImage::OnFrame() {
  if (_t > 1) _t = 0;
  _t += Clock::GameStep() * PulseSpeed;
  Selection->Color = engine::Lerp(Color1, Color2, LerpCurve.Evaluate(_t));
}

void PulseImageColor::Describe(Type<PulseImageColor>& type) {
  type.Field("GlobalSync", &PulseImageColor::GlobalSync);
  type.Field("PhaseOffset", &PulseImageColor::PhaseOffset);
  type.Field("Target", &PulseImageColor::Target);
  type.Field("LerpCurve", &PulseImageColor::LerpCurve);
  type.Field("Color2", &PulseImageColor::Color2);
  type.Field("PulseTime", &PulseImageColor::PulseTime);
}

// The image's own colour has to be taken before the first OnFrame, which overwrites it.
void PulseImageColor::OnCreate() { _startColor = Target->Color; }

void PulseImageColor::OnFrame() {
  // The phase comes from the clock alone, so equal settings give equal phases whenever each was
  // enabled. With PulseTime 2, no offset and 7 seconds on the clock, it is 3.5, wrapped to 1.5,
  // which PingPong turns into 0.5 on the way back.
  if (GlobalSync) _animT = float(std::fmod(PhaseOffset + Clock::Real() / PulseTime, 2));
  else if ((_animT += Clock::GameStep() / PulseTime) >= 2) _animT = 0;
  Target->Color = engine::Lerp(_startColor, Color2, LerpCurve.Evaluate(engine::PingPong(_animT, 1)));
}

void PulseScale::Describe(Type<PulseScale>& type) {
  type.Field("Target", &PulseScale::Target);
  type.Field("PulseCurve", &PulseScale::PulseCurve);
  type.Field("PulseSpeed", &PulseScale::PulseSpeed);
  type.Field("ScaleMultiplier", &PulseScale::ScaleMultiplier);
  type.Field("ResetOnEnable", &PulseScale::ResetOnEnable);
  type.Operation("ResetScale", &PulseScale::ResetScale);
}

void PulseScale::OnEnable() {
  if (ResetOnEnable) _t = 0;
}

void PulseScale::ResetScale() {
  if (_defaultScale) Target->SetLocalScale(*_defaultScale);
}

void PulseScale::OnFrame() {
  _t += Clock::GameStep() * PulseSpeed;
  if (_t > 1) _t = 0;
  // Always reckoned from the scale taken in OnStart, not from the current one, or the swelling
  // would add up frame by frame. Until OnStart there is none, and the target is left alone.
  if (_defaultScale) Target->SetLocalScale(*_defaultScale * engine::Lerp(1, ScaleMultiplier, PulseCurve.Evaluate(_t)));
}
