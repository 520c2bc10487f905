#pragma once

#include "Common.h"

namespace engine {
class Image;
class RectTransform;
class Text;
}  // namespace engine

// A bar that covers its track between two values of a range. The bar is anchored at the track's left edge.
class ProgressView : public Component {
 public:
  Ref<engine::RectTransform> Content, Bar;        // the track, and what lies on it
  float LeftSideOffset = 0, RightSideOffset = 0;  // canvas units that stay free at the track's ends
  float LeftValue = 0, RightValue = 0;            // kept within the range
  float Min = 0, Max = 1;                         // an empty range shows no bar

  void SetRange(float min, float max) { Min = min, Max = max; }
  void SetLeftValue(float value) { LeftValue = value; }
  void SetValue(float value) { RightValue = value; }

  static void Describe(Type<ProgressView>& type);

 protected:
  void OnFrame() override;
};

// A filled bar and its percentage, rounded up. Any of the views may be none.
class LoadbarUI : public Component {
 public:
  Ref<engine::Image> ProgressView, ProgressSFIView;  // a plain picture, and one with borders
  Ref<engine::Text> PercentsView;

  float Value() const { return _value; }
  void SetValue(float value);  // 1 is full

  static void Describe(Type<LoadbarUI>& type);

 private:
  float _value = 0;
};
