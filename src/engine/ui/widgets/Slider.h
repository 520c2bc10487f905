#pragma once

#include "engine/ui/widgets/Button.h"

namespace engine {

// A value that a finger pushes along its rectangle.
class Slider : public Selectable {
 public:
  float Min = 0, Max = 1;
  bool WholeNumbers = false;
  bool Vertical = false;      // grows upwards instead of to the right
  Ref<RectTransform> Fill;    // spans the part up to the value; a child
  Ref<RectTransform> Handle;  // stands at the value; a child
  SceneEvent<float> Changed;

  float Value() const { return _value; }
  void SetValue(float value);
  void SetValueWithoutNotify(float value);

  bool TakeChanges() override;
  static void Describe(Type<Slider>& type);
  Slider() { PressedScale = 1; }

 protected:
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

 private:
  float _value = 0;
  detail::Watch<float, float, float, bool> _seen;
};

}  // namespace engine
