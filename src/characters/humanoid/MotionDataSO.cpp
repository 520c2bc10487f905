/*
 * Plays back a movement kept as poses relative to its start. SetBakedData fills the samples,
 * Evaluate blends the two around a moment, and Apply and ApplyLocal lay that pose over a start
 * given by the caller, so nothing adds up from call to call.
 */
#include "characters/humanoid/MotionDataSO.h"

void MotionData::Pose::Describe(Type<Pose>& type) {
  type.Field("Position", &Pose::Position);
  type.Field("Rotation", &Pose::Rotation);
}

void MotionData::Describe(Type<MotionData>& type) {
  type.Field("_duration", &MotionData::_duration);
  type.Field("_sampleRate", &MotionData::_sampleRate);
  type.Field("_samples", &MotionData::_samples);
}

void MotionDataSO::Describe(Type<MotionDataSO>& type) { type.Field("_data", &MotionDataSO::_data); }

MotionData::Pose MotionData::Evaluate(float normalizedTime) const {
  // A single sample is returned as it is, and none gives the default pose. With fewer than two,
  // size() - 2 below would wrap round.
  if (_samples.size() < 2) return EndPose();
  float at = engine::Clamp01(normalizedTime) * float(_samples.size() - 1);
  // With 5 samples, 0.6 gives at = 2.4: 0.4 of the way from sample 2 to 3. At 1, first is held to
  // 3 and part is 1, which ends on the last sample.
  size_t first = std::min(size_t(at), _samples.size() - 2);
  float part = at - float(first);
  const Pose &a = _samples[first], &b = _samples[first + 1];
  return {engine::Lerp(a.Position, b.Position, part), engine::SlerpUnclamped(a.Rotation, b.Rotation, part)};
}

void MotionData::Apply(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const {
  if (!target) return;
  Pose pose = Evaluate(normalizedTime);
  target->SetPose(startPosition + startRotation * pose.Position, startRotation * pose.Rotation);
}

void MotionData::ApplyLocal(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const {
  if (!target) return;
  Pose pose = Evaluate(normalizedTime);
  target->SetLocal(
      {startPosition + startRotation * pose.Position, startRotation * pose.Rotation, target->LocalScale()});
}

void MotionData::SetBakedData(float duration, float sampleRate, std::vector<Pose> samples) {
  _duration = std::max(duration, 0.f);
  _sampleRate = std::max(sampleRate, 1.f);
  _samples = std::move(samples);
}
