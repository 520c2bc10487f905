#pragma once

#include "menus/widgets/CanvasGroupFader.h"

// Fades a hint in or out unless it is on that way already: a fader that is told twice begins anew, and blinks. The hint
// may be none.
inline void ShowHint(Ref<CanvasGroupFader> hint, bool shown) {
  if (hint && hint->IsShowed != shown) shown ? hint->Show() : hint->Hide();
}
