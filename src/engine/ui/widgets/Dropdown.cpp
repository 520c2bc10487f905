/*
 * Shows the chosen option in Caption and builds the list of options anew each time it opens. Open
 * lays a cover over the canvas, with a scrolling view on it and a row for each option; a tap on a
 * row goes through SetValue and then Close, a tap on the cover goes straight to Close. _list holds
 * the cover, which everything else in the list hangs below, and so also tells whether the list is
 * open.
 */
#include "engine/ui/widgets/Dropdown.h"

#include <algorithm>

#include "engine/render/resources/Material.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/ScrollView.h"

namespace engine {

namespace {

constexpr Color Dim{0, 0, 0, 0.5f}, Panel{0.13f, 0.14f, 0.13f, 1}, Chosen{1, 0.69f, 0.18f, 0.22f};
constexpr float Gap = 8, Margin = 24;

Object* Make(const char* name, Object* parent) {
  Object* object = Object::Create(name, parent);
  RectTransform::Of(object);
  return object;
}

}  // namespace

void Dropdown::SetOptions(const std::vector<std::string>& texts) {
  Options.clear();
  for (const std::string& text : texts) Options.push_back({text, {}});
}

void Dropdown::SetValue(int value) {
  // With three options 7 becomes 2; with none the inner max keeps the upper bound at 0 instead of
  // -1.
  value = Clamp(value, 0, std::max(int(Options.size()) - 1, 0));
  if (std::exchange(_value, value) != value) Changed.Raise(value);
}

bool Dropdown::TakeChanges() {
  // SetValueWithoutNotify doesn't clamp, and Options can shrink under a chosen value, so the place
  // is checked here and the caption left empty if it is out of range.
  if (Caption)
    Caption->SetText(_value >= 0 && _value < int(Options.size()) ? std::string_view(Options[size_t(_value)].Text) : "");
  return Selectable::TakeChanges();
}

void Dropdown::Open() {
  Canvas* canvas = Area()->RootCanvas();
  if (_list || !canvas) return;
  // Covers the screen: a tap beside the list closes it.
  Object* cover = Make("DropdownList", canvas->Self());
  _list = cover;
  cover->Add<Image>()->Color = Dim;
  auto* away = cover->Add<Button>();
  // The usual sinking would draw the cover smaller than the screen while it is pressed.
  away->PressedScale = 1;
  away->Click.Add(this, &Dropdown::Close);

  // Below the control, or above it where there is more room.
  Rect own = Area()->RectIn(*canvas->Area()), screen = canvas->Area()->Rect();
  float row = std::max(own.height, 80.f), wanted = row * float(Options.size());
  float below = own.y - screen.y - Gap - Margin, above = screen.Top() - own.Top() - Gap - Margin;
  // With 300 free below and 500 above, a list of 240 opens downwards in full; one of 800 opens
  // upwards, cut to 500, and scrolls. The height doesn't go under one row, however little room
  // there is, unless there are no options.
  bool down = below >= std::min(wanted, above);
  float height = std::min(wanted, std::max(down ? below : above, row));
  Object* view = Make("View", cover);
  auto* area = view->Get<RectTransform>();
  area->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  area->SetSizeDelta({own.width, height});
  // The view is anchored to the middle of the cover, so its place is measured from the screen's
  // centre.
  area->SetAnchoredPosition({own.Center().x - screen.Center().x,
                             (down ? own.y - Gap - height / 2 : own.Top() + Gap + height / 2) - screen.Center().y});
  view->Add<Image>()->Color = Panel;
  Object* content = Make("Content", view);
  auto* rows = content->Get<RectTransform>();
  // Hangs from the view's upper edge at full width, so the list begins with its first row and any
  // extra height runs out below.
  rows->SetAnchors({0, 1}, {1, 1});
  rows->SetPivot({0.5f, 1});
  rows->SetSizeDelta({0, wanted});
  auto* column = content->Add<VerticalLayoutGroup>();
  column->ControlWidth = column->ExpandWidth = true;
  view->Add<ScrollView>()->Content = rows;

  for (int i = 0; i < int(Options.size()); ++i) {
    const DropdownOption& option = Options[size_t(i)];
    Object* item = Make("Option", content);
    item->Get<RectTransform>()->SetAnchors({0, 1}, {0, 1});
    item->Get<RectTransform>()->SetSizeDelta({own.width, row});
    item->Add<Image>()->Color = i == _value ? Chosen : Color::Clear;
    // Captures the place, not the option, and SetValue clamps it again should Options have shrunk
    // meanwhile. Changed is raised while the list still exists.
    item->Add<Button>()->Click.Add(this, [this, i] {
      SetValue(i);
      Close();
    });
    Object* label = Make("Label", item);
    // For a row of 80 with an icon the label is 104 narrower and moved 28 to the right, which
    // leaves 80 free on the left for the icon and 24 on the right. Without one, 24 stay free on
    // both sides.
    label->Get<RectTransform>()->SetSizeDelta({option.Icon ? -row - Margin : -2 * Margin, 0});
    label->Get<RectTransform>()->SetAnchoredPosition({option.Icon ? (row - Margin) / 2 : 0, 0});
    auto* text = label->Add<Text>();
    text->Align = Alignment::Left;
    text->FontSize = Caption ? Caption->FontSize : 36;
    text->Rich = text->Wrap = false;
    text->Ellipsis = true;
    text->SetText(option.Text);
    if (!option.Icon) continue;
    Object* icon = Make("Icon", item);
    icon->Get<RectTransform>()->SetAnchors({0, 0.5f}, {0, 0.5f});
    icon->Get<RectTransform>()->SetSizeDelta({row * 0.7f, row * 0.7f});
    icon->Get<RectTransform>()->SetAnchoredPosition({row / 2, 0});
    auto* picture = icon->Add<Image>();
    picture->Sprite = option.Icon;
    picture->PreserveAspect = true;
    picture->TakesTouches = false;
  }
  cover->MoveToEnd();
}

void Dropdown::Close() {
  if (_list) Object::Destroy(_list.Get());
  _list = nullptr;
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (IsInteractable()) Open();
}

void Dropdown::OnDisable() {
  // The list hangs below the canvas, not below this control, so it has to be closed explicitly.
  Selectable::OnDisable();
  Close();
}

void DropdownOption::Describe(Type<DropdownOption>& type) {
  type.Field("Text", &DropdownOption::Text);
  type.Field("Icon", &DropdownOption::Icon);
}

void Dropdown::Describe(Type<Dropdown>& type) {
  type.Base<Selectable>();
  type.Field("Options", &Dropdown::Options);
  type.Field("Value", &Dropdown::_value);
  type.Field("Caption", &Dropdown::Caption);
  type.Field("Changed", &Dropdown::Changed);
  type.Operation("SetValue", &Dropdown::SetValue);
  type.Operation("Open", &Dropdown::Open);
  type.Operation("Close", &Dropdown::Close);
}

}  // namespace engine
