#pragma once

#include "Common.h"
#include "sdk/platform/ScreenOrientationService.h"

class ScreenUtility;
namespace engine {
class RectTransform;
}

enum class InsetsType { All = 0, SystemBars = 1 };
constexpr auto EnumNames(InsetsType) { return std::to_array<EnumName>({{"All", 0}, {"SystemBars", 1}}); }

// Stands on a canvas and keeps some of its rectangles, which span their parents, off notches and system bars.
class CanvasSafeAreaApplier : public Component {
 public:
  static void Describe(Type<CanvasSafeAreaApplier>& type);

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Apply();
  void OnOrientationChanged(ScreenOrientation) { Apply(); }

  InsetsType _insetsType = InsetsType::All;
  std::vector<Ref<engine::RectTransform>> _safeAreaTransforms;
  ScreenUtility* _screenUtility = nullptr;
  Ref<IScreenOrientationService> _orientationService;
};
