/*
 * Compares the window's size with the last one late in each frame and raises events for what has
 * changed.
 */
#include "sdk/platform/ScreenOrientationService.h"

#include "engine/device/Screen.h"

namespace {

ScreenOrientation CalculateScreenOrientation(Int2 size) {
  // A square counts as landscape; 1080 by 1920 is portrait.
  return size.x >= size.y ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}

// A window doesn't know how the device is held; its shape is the next best.
ScreenOrientation PlatformOrientation() { return CalculateScreenOrientation(engine::Screen::Size()); }

}  // namespace

void ScreenOrientationService::OnCreate() { _currentPlatformOrientation = PlatformOrientation(); }

void ScreenOrientationService::OnLateFrame() {
  ScreenOrientation platform = PlatformOrientation();
  if (std::exchange(_currentPlatformOrientation, platform) != platform) OnPlatformOrientationChanged.Raise(platform);
  // The events below depend on the size alone. They go out after _size is stored, so listeners can
  // ask for the new values.
  if (_size == engine::Screen::Size()) return;
  _size = engine::Screen::Size();
  ScreenOrientation orientation = CalculateScreenOrientation(_size);
  if (std::exchange(_currentOrientation, orientation) != orientation) OnOrientationChanged.Raise(orientation);
  OnScreenSizeChanged.Raise(ScreenSize());
  // Goes out with each change of size, even from 1920 by 1080 to 1280 by 720, where the ratio
  // stays the same.
  AspectChanged.Raise(AspectRatio());
}
