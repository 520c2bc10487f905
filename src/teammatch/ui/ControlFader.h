#pragma once

#include "Common.h"

class PVPPlayerUI;
namespace engine {
class CanvasGroup;
}

// Makes room for the aiming thumb: while the player aims, the controls fade away and let it through. They take a tap
// again as soon as he lets go, before the soldier is back in cover and they are seen; only where his thumb has aimed
// across them it may come down there to aim on.
class ControlFader {
 public:
  explicit ControlFader(const PVPPlayerUI& orders) : _orders(orders) {}

  void Add(Component* control);  // may be none
  void OnLateFrame();
  void Restore();                                      // at once
  bool ShowsControls() const { return _opacity > 0; }  // if only just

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
  bool _aimsAcrossOrders = false;  // the thumb lies, or has last lain, where they are
};
