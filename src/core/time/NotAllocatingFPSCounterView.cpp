/*
 * Measures the time between two shown frames on the live clock and shows it as a rate, picked from
 * texts made once at the start.
 */
#include "core/time/NotAllocatingFPSCounterView.h"

#include "engine/base/Pictures.h"
#include "engine/ui/Text.h"

void NotAllocatingFPSCounterView::Describe(Type<NotAllocatingFPSCounterView>& type) {
  type.Field("FPSView", &NotAllocatingFPSCounterView::FPSView);
  type.Field("UpdateViewPeriodSec", &NotAllocatingFPSCounterView::UpdateViewPeriodSec);
}

void NotAllocatingFPSCounterView::OnStart() {
  _lastFrame = Clock::Live();
  // Holds "0fps" to "119fps", so that a refresh builds no string.
  for (int i = 0; i < _fpsMax; ++i) _intToString.push_back(std::to_string(i) + _subText);
}

void NotAllocatingFPSCounterView::OnFrame() {
  if (!engine::Pictures::ShowThisFrame()) return;
  double last = std::exchange(_lastFrame, Clock::Live());  // RealStep hides how long a very slow frame took
  if (Clock::Game() - _lastTimeUpdate <= UpdateViewPeriodSec) return;
  // 0.02 s gives 50, and a rate of 240 shows as 119, the table's last entry.
  double fps = engine::Clamp(1 / std::max(_lastFrame - last, 1e-6), 0.0, _fpsMax - 1.0);
  FPSView->SetText(_intToString[size_t(fps)]);
  _lastTimeUpdate = Clock::Game();
}
