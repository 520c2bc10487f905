#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
}

// Keeps a panel that spans the screen off notches and rounded corners:
//
//   { "name": "Safe", "components": [ { "type": "RectTransform", "Anchors": "stretch" },
//     { "type": "SafeAreaFitter", "TargetRect": "." } ] }
class SafeAreaFitter : public Component {
 public:
  Ref<engine::RectTransform> TargetRect;
  bool IgnoreUp = false, IgnoreDown = false;  // reaches the screen's upper or lower edge all the same

  void UpdateArea();                             // happens by itself whenever the safe area changes
  Vec2 AnchorMin() const { return _anchorMin; }  // as last applied
  Vec2 AnchorMax() const { return _anchorMax; }

  static void Describe(Type<SafeAreaFitter>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  Rect _safeArea;
  Int2 _screen;
  Vec2 _anchorMin, _anchorMax{1, 1};
};

// Lets an element below a SafeAreaFitter reach into the bands that the fitter leaves free: a bar's ground, for example.
class IgnoreSafeAreaOffset : public Component {
 public:
  Ref<engine::RectTransform> TargetRect;
  bool IgnoreDown = false, IgnoreUp = false;

  static void Describe(Type<IgnoreSafeAreaOffset>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  Ref<SafeAreaFitter> _fitter;
  Vec2 _startMin, _startMax;
};
