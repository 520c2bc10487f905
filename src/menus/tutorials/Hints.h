#pragma once

#include "menus/widgets/CanvasGroupFader.h"

// The hint may be none.
inline void ShowHint(Ref<CanvasGroupFader> hint, bool shown) {
  if (hint) hint->SetShowed(shown);
}
