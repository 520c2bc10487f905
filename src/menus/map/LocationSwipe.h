#pragma once

#include "Common.h"

namespace Vask::Map2DView {
class Map2DContentRoot;
}

// A swipe sideways over this element leads to the next or the previous location of the LocationsScreen above it. Over a
// map that is zoomed in, only the way beyond its edge counts. One that isn't glides back to the middle when it is let
// go, where all its missions can be read.
class LocationSwipe : public Component {
 public:
  Ref<Vask::Map2DView::Map2DContentRoot> Map;  // that the same finger pans; may be none
  float LeastWay = 260;                        // canvas units
  float ReturnTime = 0.1f;                     // seconds

  static void Describe(Type<LocationSwipe>& type);

 protected:
  void OnBeginDrag(const engine::PointerEvent&) override;
  void OnDrag(const engine::PointerEvent&) override;
  void OnEndDrag(const engine::PointerEvent& event) override;
  void OnFrame() override;
  void OnDisable() override { _held = false; }

 private:
  bool IsZoomed() const;

  float _mapStart = 0;
  Vec2 _velocity;
  bool _held = false, _pinched = false;
};
