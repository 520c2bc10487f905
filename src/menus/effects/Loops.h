#pragma once

#include "Common.h"

namespace engine {
class Image;
class RectTransform;
}  // namespace engine

// Small animations that run on game time for as long as they are on.

// A ring that fills and empties while it turns: something is on its way.
class LoaderView : public Component {
 public:
  float Speed = 0.8f;         // fillings a second
  Ref<engine::Image> Loader;  // with "Fill": "Around"

  static void Describe(Type<LoaderView>& type);

 protected:
  void OnEnable() override { StartRoutine(LoadIE()); }
  void OnDisable() override { StopAllRoutines(); }

 private:
  void Show(float fill, float degrees);
  Routine LoadIE();
};

// Moves an arrow from one point to another along a curve.
class TutorialArrow : public Component {
 public:
  Ref<Object> Arrow, Point1, Point2;
  Curve MoveCurve = Curve::EaseInOut();
  float MoveSpeed = 1;  // ways a second

  static void Describe(Type<TutorialArrow>& type);

 protected:
  void OnFrame() override;

 private:
  float _t = 0;
};

// Drops a thing into a basket, with one turn on the way.
class ShoppingBasketAnim : public Component {
 public:
  Ref<engine::RectTransform> Item;  // has a CanvasGroupFader with ShowOnEnable
  Ref<engine::RectTransform> StartPos, EndPos;
  float FallTime = 1;  // seconds

  static void Describe(Type<ShoppingBasketAnim>& type);

 protected:
  void OnEnable() override { StartRoutine(FallIE()); }
  void OnDisable() override { StopAllRoutines(); }

 private:
  void Place(float fallen);
  Routine FallIE();
};
