/*
 * Offers the screen's orientation and size both as events and as values to ask for. Users hold the
 * interface, while the component behind it watches the window and fills in the values. It tells
 * orientation from the window's shape, so of the enum's values it reports only Portrait and
 * LandscapeLeft once it is created.
 */
#pragma once

#include "Common.h"

enum class ScreenOrientation {
  Unknown = 0,
  Portrait = 1,
  PortraitUpsideDown = 2,
  LandscapeLeft = 3,
  LandscapeRight = 4,
  AutoRotation = 5
};
// The numbers repeat those of the enum above and have to be changed together with them.
constexpr auto EnumNames(ScreenOrientation) {
  return std::to_array<EnumName>({{"Unknown", 0},
                                  {"Portrait", 1},
                                  {"PortraitUpsideDown", 2},
                                  {"LandscapeLeft", 3},
                                  {"LandscapeRight", 4},
                                  {"AutoRotation", 5}});
}

// How the screen is held, and how large it is.
class IScreenOrientationService {
 public:
  virtual ~IScreenOrientationService() = default;
  Event<ScreenOrientation> OnOrientationChanged;
  Event<ScreenOrientation> OnPlatformOrientationChanged;
  Event<Vec2> OnScreenSizeChanged;  // pixels
  Event<float> AspectChanged;       // width by height

  virtual ScreenOrientation CurrentOrientation() const = 0;  // by the size alone: portrait or landscape left
  virtual ScreenOrientation CurrentPlatformOrientation() const = 0;
  virtual Vec2 ScreenSize() const = 0;
  virtual float AspectRatio() const = 0;
};

// Nothing is known of the size before the first frame, which therefore tells it.
class ScreenOrientationService : public Component, public IScreenOrientationService {
 public:
  ScreenOrientation CurrentOrientation() const override { return _currentOrientation; }
  ScreenOrientation CurrentPlatformOrientation() const override { return _currentPlatformOrientation; }
  Vec2 ScreenSize() const override { return {float(_size.x), float(_size.y)}; }
  // Needs a size, so ask only after the first late frame: 1920 by 1080 gives about 1.78.
  float AspectRatio() const override { return float(_size.x) / float(_size.y); }

  static void Describe(Type<ScreenOrientationService>& type) { type.Implements<IScreenOrientationService>(); }

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  Int2 _size;
  // Since this is the starting value, a landscape window raises no OnOrientationChanged in its
  // first frame, while a portrait one does.
  ScreenOrientation _currentOrientation = ScreenOrientation::LandscapeLeft;
  ScreenOrientation _currentPlatformOrientation = ScreenOrientation::Unknown;
};
