#pragma once

#include "Common.h"

// A movement as evenly spaced poses over normalised time, such as the step with which a soldier leans out of cover.
class MotionData {
 public:
  struct Pose {
    Vec3 Position;
    Quat Rotation;

    static void Describe(Type<Pose>& type);
  };

  float Duration() const { return _duration; }      // seconds
  float SampleRate() const { return _sampleRate; }  // poses a second
  int SampleCount() const { return int(_samples.size()); }
  bool IsValid() const { return !_samples.empty(); }
  Pose EndPose() const { return IsValid() ? _samples.back() : DefaultPose(); }
  static Pose DefaultPose() { return {}; }

  Pose Evaluate(float normalizedTime) const;
  // Puts the target where the movement has taken it from its start, in the world or from its parent.
  void Apply(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const;
  void ApplyLocal(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const;
  void SetBakedData(float duration, float sampleRate, std::vector<Pose> samples);

  static void Describe(Type<MotionData>& type);

 private:
  float _duration = 0, _sampleRate = 1;
  std::vector<Pose> _samples;
};

class MotionDataSO : public DataAsset {
 public:
  const MotionData& Data() const { return _data; }
  float Duration() const { return _data.Duration(); }
  float SampleRate() const { return _data.SampleRate(); }
  int SampleCount() const { return _data.SampleCount(); }
  bool IsValid() const { return _data.IsValid(); }
  MotionData::Pose EndPose() const { return _data.EndPose(); }
  MotionData::Pose Evaluate(float normalizedTime) const { return _data.Evaluate(normalizedTime); }
  void Apply(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const {
    _data.Apply(target, startPosition, startRotation, normalizedTime);
  }
  void ApplyLocal(Object* target, Vec3 startPosition, Quat startRotation, float normalizedTime) const {
    _data.ApplyLocal(target, startPosition, startRotation, normalizedTime);
  }
  void SetBakedData(float duration, float sampleRate, std::vector<MotionData::Pose> samples) {
    _data.SetBakedData(duration, sampleRate, std::move(samples));
  }

  static void Describe(Type<MotionDataSO>& type);

 private:
  MotionData _data;
};
