#pragma once

#include "Common.h"

// How far something reaches in from the screen's edges, in pixels.
struct Insets {
  int Top = 0, Right = 0, Bottom = 0, Left = 0;

  static const Insets Zero;
  std::string ToString() const { return format("Top: {}, Right: {}, Bottom: {}, Left: {}", Top, Right, Bottom, Left); }
  bool operator==(const Insets&) const = default;
};
inline const Insets Insets::Zero;

class ScreenUtility {
 public:
  Insets GetScreenInsets() const;  // of notches, round corners and system bars
  Insets GetSystemBarsInsets() const;
  float GetScreenScale() const;  // 1 at 160 dots an inch
};
