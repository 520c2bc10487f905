#include "sdk/platform/ScreenUtility.h"

#include "engine/device/Screen.h"

Insets ScreenUtility::GetScreenInsets() const {
  Rect safe = engine::Screen::SafeArea();
  Int2 size = engine::Screen::Size();
  return {size.y - int(safe.Top()), size.x - int(safe.Right()), int(safe.y), int(safe.x)};
}

// The system tells one area that is free of both.
Insets ScreenUtility::GetSystemBarsInsets() const { return GetScreenInsets(); }
float ScreenUtility::GetScreenScale() const { return engine::Screen::Dpi() / 160; }
