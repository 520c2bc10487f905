#pragma once

#include "Common.h"

class PVPPlayerUI;
namespace engine {
class CanvasGroup;
}

// Makes room for the aiming thumb: while the player's fighter is out of its cover the controls fade away, and let it
// through until they are back.
class ControlFader {
 public:
  explicit ControlFader(const PVPPlayerUI& orders) : _orders(orders) {}

  void Add(Component* control);  // may be none
  void OnLateFrame();
  void Restore() { Apply(1, true); }  // at once

  static engine::CanvasGroup* GroupOf(Object* object);  // adds it where there is none

 private:
  struct Control {  // its group, and how that was authored
    Ref<engine::CanvasGroup> Group;
    float Alpha = 1;
    bool Interactable = true, BlocksTouches = true;
  };

  void Apply(float opacity, bool takesInput);

  const PVPPlayerUI& _orders;
  std::vector<Control> _controls;
  float _opacity = 1;
  bool _takesInput = true;
};
