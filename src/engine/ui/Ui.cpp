/*
 * Hands requests for immediate layout on to Layout and Canvas, ignoring a null area.
 */
#include "engine/ui/Ui.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace engine {

void Ui::ForceRebuildImmediate(RectTransform* area) {
  if (area) Layout::Rebuild(area->Self(), true);
}

void Ui::ForceUpdateCanvases() { Canvas::LayOutAll(); }

}  // namespace engine
