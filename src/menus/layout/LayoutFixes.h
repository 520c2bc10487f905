#pragma once

#include "Common.h"

namespace engine {
class RectTransform;
class ScrollView;
}  // namespace engine

// Lays its element out anew one frame after it was enabled.
class RebuildUILayoutsOnEnable : public Component {
 protected:
  void OnEnable() override { StartRoutine(RebuildIE()); }

 private:
  Routine RebuildIE();
};

// Puts a scroll view back to its place whenever its panel is shown.
class ScrollRectResetter : public Component {
 public:
  Ref<engine::ScrollView> ScrollRectView;
  bool ResetVertical = true, ResetHorizontal = true;
  float VerticalValue = 1, HorizontalValue = 1;  // 1 is the top, and the right end
  bool ResetOnEnable = true;

  void ResetManual();

  static void Describe(Type<ScrollRectResetter>& type);

 protected:
  void OnEnable() override;
};

// Makes the LayoutElement on its object prefer a part of another element's width, one frame after its start.
class TextPreferredResizer : public Component {
 public:
  Ref<engine::RectTransform> Root;
  float SizeOfRoot = 0.612f;

  static void Describe(Type<TextPreferredResizer>& type);

 protected:
  void OnStart() override { StartRoutine(ResizeIE()); }

 private:
  Routine ResizeIE();
};
