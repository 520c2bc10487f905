/*
 * Makes the canvas components known by type and hooks their work into the frame. Pointers are
 * updated in the input step, controls are animated and canvases laid out in the layout step.
 * Before drawing, the layout may run once more and the canvases are built; world and screen
 * canvases are then drawn by separate calls.
 */
#include "engine/Engine.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Dropdown.h"
#include "engine/ui/widgets/EventTrigger.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/SingleTap.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/TapGuard.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {

void RegisterUi() {
  Types::Add<RectTransform, UiPart, Canvas, CanvasGroup, RectMask, Graphic, Image, RawImage, Text>();
  Types::Add<LayoutElement, LayoutGroup, LinearLayoutGroup, HorizontalLayoutGroup, VerticalLayoutGroup, GridLayoutGroup,
             ContentSizeFitter, AspectRatioFitter>();
  Types::Add<Selectable, Button, ToggleGroup, Toggle, Slider, ScrollView, Dropdown, InputField, EventTrigger, TapGuard,
             SingleTap>();

  Frame::At(Step::Input, &Ui::UpdatePointers);
  Frame::AppPaused.Add(nullptr, [](bool paused) {
    if (paused) Ui::CancelClicks();
  });
  Frame::At(Step::Layout, &Selectable::Animate);
  Frame::At(Step::Layout, &Canvas::LayOutAll);
  // Without listeners on Frame::BeforeDraw the second layout is skipped, and the result of the
  // layout step stands.
  Frame::At(Step::BeforeDraw, [] {
    if (!Frame::BeforeDraw.Empty()) Canvas::LayOutAll();  // followers may have moved things
  });
  Frame::At(Step::BeforeDraw, &Canvas::BuildAll, 1000);
  Frame::At(Step::Draw, &Canvas::DrawWorld, -1000);
  Frame::At(Step::Draw, &Canvas::DrawScreen, 1000);
}

}  // namespace engine
