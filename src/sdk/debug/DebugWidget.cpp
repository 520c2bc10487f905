/*
 * Moves a floating widget around the screen, opens the debug window when it is tapped, and
 * measures the frame rate. A press clears the dragged mark, a drag sets it, and the release opens
 * the window only if it is still clear. Moves go through MoveTo, which keeps the panel inside its
 * parent.
 */
#include "sdk/debug/DebugWidget.h"

#include <numeric>

#include "engine/data/Preferences.h"
#include "engine/input/Input.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "sdk/debug/TSSDKDebug.h"

using engine::PointerEvent;
using engine::Preferences;

namespace TessaroSDK::Module::Debug {

// --- Draggable ---
void Draggable::OnBeginDrag(const PointerEvent& event) {
  // Measured from where the press began, so the panel doesn't jump: with the panel at 100 and the
  // finger at 90 the grip is 10, and a finger at 190 puts the panel at 200.
  _grip = _panel->AnchoredPosition() - _panel->Parent()->FromScreen(event.Start);
}

void Draggable::OnDrag(const PointerEvent& event) { MoveTo(_panel->Parent()->FromScreen(event.Position) + _grip); }

void Draggable::MoveTo(Vec2 anchoredPosition) {
  // A parent 1000 wide and a panel 200 wide leave 400 to either side of the middle.
  const Vec2 reach = (_panel->Parent()->Rect().Size() - _panel->Rect().Size()) / 2;
  _panel->SetAnchoredPosition(
      {engine::Clamp(anchoredPosition.x, -reach.x, reach.x), engine::Clamp(anchoredPosition.y, -reach.y, reach.y)});
}

void Draggable::Describe(Type<Draggable>& type) { type.Field("_panel", &Draggable::_panel); }

// --- DebugWidget ---
static constexpr std::string_view KeyX = "Tessaro.DebugWidgetPositionX", KeyY = "Tessaro.DebugWidgetPositionY";

void DebugWidget::OnEnable() {
  Self()->MoveToEnd();
  engine::Ui::ForceUpdateCanvases();  // the screen may be smaller than when the place was stored
  // Testing KeyX is enough, since OnEndDrag stores both.
  MoveTo(Preferences::Has(KeyX) ? Vec2{Preferences::GetFloat(KeyX), Preferences::GetFloat(KeyY)} : _defaultPosition);
}

void DebugWidget::OnDrag(const PointerEvent& event) {
  Draggable::OnDrag(event);
  _wasDragged = true;
}

void DebugWidget::OnEndDrag(const PointerEvent&) {
  Preferences::SetFloat(KeyX, _panel->AnchoredPosition().x);
  Preferences::SetFloat(KeyY, _panel->AnchoredPosition().y);
}

void DebugWidget::OnPointerUp(const PointerEvent&) {
  if (!_wasDragged) TSSDKDebug::Instance().SetDebugActive(true);
}

void DebugWidget::Describe(Type<DebugWidget>& type) {
  type.Base<Draggable>();
  type.Field("_defaultPosition", &DebugWidget::_defaultPosition);
}

// --- FpsCounter ---
void FpsCounter::OnValidate() {
  // With 0, OnFrame would erase from an empty list.
  _framesBufferShort = std::max(_framesBufferShort, 1);
  _updateEvery = std::max(_updateEvery, 1);
}

void FpsCounter::OnFrame() {
  if (std::ssize(_times) >= _framesBufferShort) _times.erase(_times.begin());
  _times.push_back(Clock::RealStep());
  if (++_frames < _updateEvery) return;
  _frames = 0;
  // Five frames of 0.02 seconds sum to 0.1 and show 50. A sum of 0 leaves the old number instead
  // of dividing by it.
  if (const float sum = std::accumulate(_times.begin(), _times.end(), 0.f); sum > 0)
    _text->SetNumber(std::lround(float(_times.size()) / sum));
}

void FpsCounter::Describe(Type<FpsCounter>& type) {
  type.Field("_text", &FpsCounter::_text);
  type.Field("_framesBufferShort", &FpsCounter::_framesBufferShort);
  type.Field("_updateEvery", &FpsCounter::_updateEvery);
}

}  // namespace TessaroSDK::Module::Debug
