#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine

namespace TessaroSDK::Module::Debug {

// The canvas on which the widget floats.
class DebugEntry : public Component {};

// Follows the finger that drags it, within its parent.
class Draggable : public Component {
 public:
  static void Describe(Type<Draggable>& type);

 protected:
  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void MoveTo(Vec2 anchoredPosition);

  Ref<engine::RectTransform> _panel;  // what moves; anchored to its parent's middle

 private:
  Vec2 _grip;  // from the finger to the panel
};

// Opens the window with a tap. It stays where it was dragged to, from run to run.
class DebugWidget : public Draggable {
 public:
  static void Describe(Type<DebugWidget>& type);

 protected:
  void OnEnable() override;
  void OnPointerDown(const engine::PointerEvent&) override { _wasDragged = false; }
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent&) override;
  void OnPointerUp(const engine::PointerEvent&) override;

 private:
  Vec2 _defaultPosition;
  bool _wasDragged = false;
};

// Shows the frames a second.
class FpsCounter : public Component {
 public:
  static void Describe(Type<FpsCounter>& type);

 protected:
  void OnValidate() override;
  void OnFrame() override;

 private:
  Ref<engine::Text> _text;
  int _framesBufferShort = 5;  // of how many frames
  int _updateEvery = 3;        // frames
  std::vector<float> _times;
  int _frames = 0;
};

}  // namespace TessaroSDK::Module::Debug
