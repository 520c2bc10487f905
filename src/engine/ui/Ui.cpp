#include "engine/ui/Ui.h"

#include "engine/base/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {

void Ui::ForceRebuildImmediate(RectTransform* area) {
  if (area) Layout::Rebuild(area->Self(), true);
}

void Ui::ForceUpdateCanvases() { Canvas::LayOutAll(); }

namespace {

void DumpTree(const Object* object, int depth, std::string& text) {
  text.append(size_t(depth) * 2, ' ') += object->Name;
  if (auto* area = object->Get<RectTransform>()) {
    Rect rect = area->ScreenRect();
    text += format("  [{:.0f}, {:.0f}  {:.0f} x {:.0f}]", rect.x, rect.y, rect.width, rect.height);
  }
  if (auto* label = object->Get<Text>()) text += format("  \"{}\"", label->Value);
  if (auto* control = object->Get<Selectable>())
    text += format("  {}{}", control->Info()->Name,
                   control->IsInteractable() || !object->Active() ? "" : " (not interactable)");
  if (auto* toggle = object->Get<Toggle>()) text += toggle->IsOn() ? " (on)" : " (off)";
  if (auto* group = object->Get<CanvasGroup>(); group && group->Alpha < 1)
    text += format("  (alpha {:.2f})", group->Alpha);
  if (auto* canvas = object->Get<Canvas>(); canvas && !canvas->Enabled()) text += "  (canvas off)";
  text += object->ActiveSelf() ? "\n" : "  (inactive)\n";
  if (!object->ActiveSelf()) return;
  for (const Object* child : object->Children()) DumpTree(child, depth + 1, text);
}

}  // namespace

std::string Ui::Dump(const Object* below) {
  std::string text;
  if (below) DumpTree(below, 0, text);
  else
    for (const Canvas* canvas : Canvas::All())
      if (canvas->IsRoot()) DumpTree(canvas->Self(), 0, text);
  return text;
}

}  // namespace engine
