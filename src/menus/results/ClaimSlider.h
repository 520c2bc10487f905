#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
}

// A pointer that sweeps to and fro over a row of segments, on game time, until it is stopped for good.
class ClaimSlider : public Component {
 public:
  struct Segment {
    Ref<engine::RectTransform> View;  // anchored at the slide's left edge, with its pivot in the middle
    int Value = 0;                    // what it is worth: a multiplier, for example
    static void Describe(Type<Segment>& type);
  };

  Ref<engine::RectTransform> SlideArea;
  Ref<engine::RectTransform> Pointer;               // anchored in the slide's middle
  float PointerSpeedMin = 5, PointerSpeedMax = 10;  // slide lengths a second
  Curve PointerSpeedCurve;                          // by Value: 0 is the least speed, 1 the highest
  float Value = 0;                                  // 0 at the left end, 1 at the right
  std::vector<Segment> Segments;

  int GetSelectedSegment() const;  // the first under the pointer; 0 and a message when there is none
  Segment Select();                // stops the pointer

  static void Describe(Type<ClaimSlider>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  float _time = 0;
  bool _isPlaying = false;
};
