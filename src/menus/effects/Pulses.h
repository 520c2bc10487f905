#pragma once

#include "Common.h"

namespace engine {
class Image;
}

// Runs an image's colour from one to another along a curve, over and over, on game time.
class PulseImage : public Component {
 public:
  Ref<engine::Image> Selection;
  Curve LerpCurve = Curve::Linear();
  Color Color1, Color2;
  float PulseSpeed = 1;  // cycles a second

  static void Describe(Type<PulseImage>& type);

 protected:
  void OnFrame() override;

 private:
  float _t = 0;
};

// Swings an image's colour from its own to another and back.
class PulseImageColor : public Component {
 public:
  bool GlobalSync = false;  // in step with all others of its kind, on real time; else by itself, on game time
  float PhaseOffset = 0;    // with GlobalSync: 1 is half a swing ahead
  Ref<engine::Image> Target;
  Curve LerpCurve = Curve::Linear();
  Color Color2;
  float PulseTime = 1;  // seconds each way

  static void Describe(Type<PulseImageColor>& type);

 protected:
  void OnValidate() override { PulseTime = std::max(PulseTime, 0.001f); }
  void OnCreate() override;
  void OnFrame() override;

 private:
  Color _startColor;
  float _animT = 0;
};

// Makes something swell along a curve, over and over, on game time.
class PulseScale : public Component {
 public:
  Ref<Object> Target;
  Curve PulseCurve{{0, 0}, {0.5f, 1}, {1, 0}};
  float PulseSpeed = 1;          // cycles a second
  float ScaleMultiplier = 1.1f;  // times its own where the curve is 1
  bool ResetOnEnable = true;     // begins anew each time

  void ResetScale();

  static void Describe(Type<PulseScale>& type);

 protected:
  void OnEnable() override;
  void OnStart() override { _defaultScale = Target->LocalScale(); }
  void OnFrame() override;

 private:
  std::optional<Vec3> _defaultScale;
  float _t = 0;
};
