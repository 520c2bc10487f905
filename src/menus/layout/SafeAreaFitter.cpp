/*
 * Turns the device's safe area into anchors for a panel and lets chosen children reach back out of
 * it. The fitter compares area and screen size each frame and recomputes only on a change. The
 * other component reads the fitter's last anchors each frame and shifts its own target by the
 * bands left free.
 */
#include "menus/layout/SafeAreaFitter.h"

#include "engine/device/Screen.h"
#include "engine/ui/RectTransform.h"

using engine::Screen;

void SafeAreaFitter::Describe(Type<SafeAreaFitter>& type) {
  type.Field("TargetRect", &SafeAreaFitter::TargetRect);
  type.Field("IgnoreUp", &SafeAreaFitter::IgnoreUp);
  type.Field("IgnoreDown", &SafeAreaFitter::IgnoreDown);
  type.Operation("UpdateArea", &SafeAreaFitter::UpdateArea);
}

void SafeAreaFitter::OnCreate() {
  if (Enabled()) UpdateArea();
}

void SafeAreaFitter::OnFrame() {
  if (Screen::SafeArea() != _safeArea || Screen::Size() != _screen) UpdateArea();
}

void SafeAreaFitter::UpdateArea() {
  _safeArea = Screen::SafeArea();
  _screen = Screen::Size();
  // The values are stored by now, so OnFrame doesn't call again until something changes; the
  // anchors stay as they were.
  if (_screen.x <= 0 || _screen.y <= 0) return;
  float width = float(_screen.x), height = float(_screen.y);
  // On a screen 2000 high with a safe area from 100 to 1900, the anchors become 0.05 and 0.95.
  _anchorMin = {_safeArea.x / width, IgnoreDown ? 0 : _safeArea.y / height};
  _anchorMax = {_safeArea.Right() / width, IgnoreUp ? 1 : _safeArea.Top() / height};
  TargetRect->SetAnchors(_anchorMin, _anchorMax);
}

void IgnoreSafeAreaOffset::Describe(Type<IgnoreSafeAreaOffset>& type) {
  type.Field("TargetRect", &IgnoreSafeAreaOffset::TargetRect);
  type.Field("IgnoreDown", &IgnoreSafeAreaOffset::IgnoreDown);
  type.Field("IgnoreUp", &IgnoreSafeAreaOffset::IgnoreUp);
}

void IgnoreSafeAreaOffset::OnStart() {
  _fitter = Self()->GetInParents<SafeAreaFitter>();
  // Later shifts start from these values, so they don't add up from frame to frame.
  _startMin = TargetRect->AnchorMin();
  _startMax = TargetRect->AnchorMax();
}

void IgnoreSafeAreaOffset::OnFrame() {
  if (!_fitter) return;
  const float below = _fitter->AnchorMin().y, above = 1 - _fitter->AnchorMax().y, panel = 1 - below - above;
  if (panel <= 0) return;  // all three are parts of the screen's height, while anchors are parts of the panel's
  // With bands of 0.05 the panel is 0.9 high: a lower anchor of 0 becomes -0.056, and 0.056 of 0.9
  // is the 0.05 down to the screen's edge.
  if (IgnoreDown) TargetRect->SetAnchorMin({_startMin.x, _startMin.y - below / panel});
  if (IgnoreUp) TargetRect->SetAnchorMax({_startMax.x, _startMax.y + above / panel});
}
