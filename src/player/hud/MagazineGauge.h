#pragma once

#include "Common.h"

class PlayerControllsUI;
class RectTransformFollow;
namespace engine {
class Image;
}

// Shows beside the crosshair, where the player looks, how full his magazine is and why he doesn't fire.
class MagazineGauge : public Component {
 public:
  static constexpr float Cartridges = 8;

  Ref<PlayerControllsUI> Controls;
  Ref<Object> Gauge;       // shown while he holds a gun with a magazine
  Ref<engine::Image> Bar;  // a row of Cartridges, which vanish one by one
  Color FullColor, LowColor{1, 0.27f, 0.2f, 1};
  Ref<RectTransformFollow> ReloadingView;  // on his back until he can fire again: on his enemy it would seem to be his
  Ref<engine::Image> ReloadingBar;         // the same row, filling up
  Ref<Object> EmptyView;                   // there is nothing left to load

  static void Describe(Type<MagazineGauge>& type);

 protected:
  void OnLateFrame() override;
};
