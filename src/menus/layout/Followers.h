#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
}

// Keeps its element over a thing in the world or over another element, in the same frame in which that moves. Without
// a camera it stays where it is. What lies behind the camera appears mirrored.
class RectTransformFollow : public Component {
 public:
  Ref<engine::RectTransform> Target;
  bool UseWorldTarget = false;  // follows WorldTarget in place of Target
  Ref<Object> WorldTarget;
  bool ClampScreenPosition = true;  // stays wholly on the screen, or in its middle when it is too large for that
  Vec2 ClampPadding;                // pixels that stay free at the screen's edges

  void SetTarget(engine::RectTransform* target);
  void SetWorldTarget(Object* target);  // leaves UseWorldTarget as it is
  void Recalculate();

  static void Describe(Type<RectTransformFollow>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Puts one element where another is, once: at its start, and when it is told to.
class RectTransformRepeater : public Component {
 public:
  Ref<engine::RectTransform> Origin, Repeater;
  bool Position = true;  // off: it does nothing

  void SetOrigin(engine::RectTransform* origin);
  void Apply();

  static void Describe(Type<RectTransformRepeater>& type);

 protected:
  void OnStart() override;
};

// Stretches a bar, a child, from its own place to another element's.
class LineConnectorView : public Component {
 public:
  Ref<engine::RectTransform> View;
  Ref<Object> Target;

  void SetLinePoints(Object* target);

  static void Describe(Type<LineConnectorView>& type);

 protected:
  void OnEnable() override { Stretch(); }
  void OnFrame() override { Stretch(); }

 private:
  void Stretch();
};
