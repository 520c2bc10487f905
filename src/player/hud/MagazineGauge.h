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
  // On his back, for at the crosshair they would hide his enemy, or seem to be about him.
  Ref<RectTransformFollow> ReloadingView;  // until he can fire again
  Ref<RectTransformFollow> NoShotView;     // a finger holds him out and doesn't drag, but he can hit nobody there
  float NoShotDelay = 0.35f;               // seconds: shorter waits explain themselves
  Ref<Object> DragWord, HidesWord;         // there: the latter while the man at his crosshair hides
  Ref<engine::Image> ReloadingBar;         // the same row, filling up
  Ref<Object> LetGoView;                   // he reloads in his enemies' view, because a finger still holds him there
  Ref<Object> EmptyView;                   // there is nothing left to load
  Ref<Object> TooCloseView;                // a grenade would hit him too: while he aims it so, and once he has let go
  Ref<Object> OutOfReachView;  // the crosshair rests on somebody whom his grenade won't reach, or on the sea

  static void Describe(Type<MagazineGauge>& type);

 protected:
  void OnLateFrame() override;

 private:
  double _firedAt = 0;  // or had no reason to
  double _tooCloseAt = -INFINITY;
  double _reachedAt = 0;             // or aimed at nobody
  bool _aims = false;                // a throw
  double _fallsShortAt = -INFINITY;  // the throw that he aims
};
