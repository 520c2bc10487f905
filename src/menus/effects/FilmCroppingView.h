#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
}

// The two black bars of a cut scene. They move on game time, and jump while nobody sees them.
class FilmCroppingView : public Component {
 public:
  Ref<engine::RectTransform> UpSide, DownSide;  // each with its pivot at its edge of the screen
  float ShowSize = 250;                         // canvas units
  float ShowTime = 1;                           // seconds

  void Show() { HeadFor(true); }
  void Hide() { HeadFor(false); }

  static void Describe(Type<FilmCroppingView>& type);

 protected:
  void OnEnable() override { Apply(_isShowing); }
  void OnFrame() override;

 private:
  void HeadFor(bool shown);
  void Apply(float value);

  bool _isShowing = false;
  float _showValue = 0;
};
