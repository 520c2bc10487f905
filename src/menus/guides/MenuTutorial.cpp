/*
 * Runs a menu tutorial from its activation to its completion and holds the tools that the derived
 * Teach routines are built from. OnEnable clears what an earlier run left and starts Run, which
 * awaits Teach and then completes the tutorial. Within Teach, Begin comes first and locks the
 * screen; after it each PointAt shows words, cutout and pointer and sleeps until the pointer's
 * callback sets _tapped. OnLateFrame meanwhile places hand and words around the element in _lit.
 */
#include "menus/guides/MenuTutorial.h"

#include "core/attention/AttentionController.h"
#include "core/screens/PopupContainer.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/TapGuard.h"
#include "menus/main/MainMenuController.h"
#include "menus/tutorials/TutorialObject.h"
#include "missions/campaign/LocationsService.h"
#include "shop/equipment/EquipmentScreen.h"
#include "shop/weapons/WeaponPage.h"
#include "shop/weapons/WeaponShop.h"

using engine::RectTransform;

namespace {

// Canvas units: the hand while it is lifted; between the words and what is lit.
constexpr float HandLength = 290, Gap = 40;
constexpr float HandLean = 23;  // degrees from upright, in its picture to the right

}  // namespace

void MenuTutorialTrigger::Describe(Type<MenuTutorialTrigger>& type) {
  type.Field("Tutorial", &MenuTutorialTrigger::Tutorial);
  type.Field("FromWins", &MenuTutorialTrigger::FromWins);
  type.Field("UntilWins", &MenuTutorialTrigger::UntilWins);
  type.Operation("Activate", &MenuTutorialTrigger::Activate);
}

void MenuTutorialTrigger::Activate() {
  // Levels won are counted from the campaign's start index: at that index it is 0, which the
  // default FromWins of 1 leaves out, and three levels on it is 3.
  const int wins = LocationsService::GetGlobalLevelIndex() - LocationsService::StartGlobalLevelIndex;
  if (wins >= FromWins && wins <= UntilWins) Tutorial->Activate();
}

void MenuTutorial::Step::Describe(Type<Step>& type) {
  type.Field("Order", &Step::Order);
  type.Field("Line", &Step::Line);
}

void MenuTutorial::Describe(Type<MenuTutorial>& type) {
  type.Base<TutorialBasedPointer>();
  type.Field("Tutorial", &MenuTutorial::Tutorial);
  type.Field("MainMenu", &MenuTutorial::MainMenu);
  type.Field("Steps", &MenuTutorial::Steps);
  type.Field("Locker", &MenuTutorial::Locker);
  type.Field("Hand", &MenuTutorial::Hand);
  type.Field("HandAt", &MenuTutorial::HandAt);
  type.Field("Words", &MenuTutorial::Words);
  type.Field("OrderView", &MenuTutorial::OrderView);
  type.Field("LineView", &MenuTutorial::LineView);
}

void MenuTutorial::OnEnable() {
  // The old routine must end first, or two runs would share _tapped and the one set of words.
  StopAllRoutines();
  HidePointer();
  HideCutout();
  Locker->SetActive(false);
  Words->Self()->SetActive(false);
  StartRoutine(Run());
}

Routine MenuTutorial::Run() {
  co_await Teach();
  // Reached whenever Teach returns, also by an early co_return.
  Tutorial->Complete();
}

Routine MenuTutorial::Postpone() {
  AttentionController::Unregister(Tutorial.Get());
  Tutorial->Content->SetActive(false);
  // Keeps the awaiting Teach suspended for good, so code after a Postpone may rely on the
  // condition that was tested.
  for (;;) co_await NextFrame();  // where it is freed
}

Routine MenuTutorial::WaitForDialogs() {
  while (PopupContainer::HoldsDialog()) co_await NextFrame();
}

Routine MenuTutorial::Begin(Ref<RectTransform> first) {
  co_await WaitForDialogs();
  // Looks at what lies on the control's centre before the locker and the default screen change it.
  const Object* seen = engine::Ui::At(engine::Ui::CenterOf(first->Self()).Pixel);
  if (!seen || !seen->IsBelow(first->Self())) engine::TapGuard::NoteChange();
  Locker->SetActive(true);
  MainMenu->ShowDefaultScreen();
  co_await NextFrame();
}

Routine MenuTutorial::PointAt(RectTransform* target, int step, RectTransform* lit) {
  // The target can vanish during the wait, so a Ref is kept and tested anew each frame.
  const Ref<RectTransform> pointed = target;
  _tapped = false;
  _lit = lit ? lit : target;
  // Using at() makes a step without an entry in Steps throw before anything is shown.
  OrderView->SetText(Steps.at(size_t(step)).Order);
  LineView->SetText(Steps.at(size_t(step)).Line);
  Words->Self()->SetActive(true);
  ShowCutout(_lit.Get());
  ShowPointer(target, [this] { _tapped = true; });
  while (!_tapped) {
    if (!pointed || !pointed->Self()->Active()) co_await Postpone();  // the Escape key closes dialogs, for example
    co_await NextFrame();
  }
  HideCutout();
  Words->Self()->SetActive(false);
}

Routine MenuTutorial::Press(RectTransform* control, int step) {
  const Ref<RectTransform> pressed = control;
  co_await PointAt(control, step);
  // The control is tested again, as it may have gone by the time of the tap.
  if (pressed) Click(*pressed);
}

// The hand comes from below where it has room, for what he should read stands above most controls, and from the
// picture's middle; its tip touches the edge. The words keep clear of it and of what is lit.
void MenuTutorial::OnLateFrame() {
  TutorialBasedPointer::OnLateFrame();
  if (!_lit || !Words->Self()->Active()) return;
  const RectTransform& screen = *Words->Parent();
  // Both rectangles are taken in the space of the words' parent, with y growing upwards, so they
  // can be compared.
  const Rect lit = _lit->RectIn(screen), target = RectTransform::Of(Pointer->Self())->RectIn(screen);
  // With the screen's lower edge at -540, a target at -200 leaves room (-490), one at -300 does
  // not (-590) and gets the hand from above.
  const bool handBelow = target.y - HandLength > screen.Rect().y;
  const bool handRight = target.Center().x < screen.Rect().Center().x + 1;
  const float tip = target.height / 2;
  // Gives 0 below right, -46 below left, 134 above right and 180 above left.
  Hand->SetLocalAngles({0, 0, (handBelow ? 0.f : 180.f) - (handRight == handBelow ? 0 : 2 * HandLean)});
  // On a target 200 wide, HandAt 0.5 gives x 0 and HandAt 1 gives 100, its right end.
  RectTransform::Of(Hand.Get())->SetAnchoredPosition({(HandAt - 0.5f) * target.width, handBelow ? -tip : tip});

  const float half = Words->Height() / 2;
  // The highest centre at which the words clear light and hand; INFINITY drops the hand from the
  // side where it isn't. For light and target at -100, hand below and half 50: min(-140, -390) -
  // 50 = -440. The words' lower edge, -490, is over -500, so with the screen's edge at -540 they
  // go below.
  const float below = std::min(lit.y - Gap, handBelow ? target.y - HandLength : INFINITY) - half;
  const float above = std::max(lit.Top() + Gap, handBelow ? -INFINITY : target.Top() + HandLength) + half;
  Words->SetAnchoredPosition({0, below - half > screen.Rect().y + Gap ? below : above});
}

void MenuTutorial::ShowInventory() {
  MainMenu->EquipmentScreen->ShowTab();
  MainMenu->EquipmentScreen->ShowInventory();
}

// The key is copied, so it outlasts the waits; `tile` refers to a variable of the awaiting
// routine, which stays suspended meanwhile.
Routine MenuTutorial::FindTile(std::string weaponKey, Ref<RectTransform>& tile) {
  while (!Weapons().EnabledAndActive()) co_await NextFrame();
  co_await NextFrame();  // its tiles are made, and the old ones gone
  tile = nullptr;
  if (auto* page = dynamic_cast<WeaponPage*>(Weapons().CurrentPage()))
    for (const Ref<ShopItemView>& view : page->ItemViews()) {
      if (view->ItemData->Key != weaponKey) continue;
      // Brings the layout up to date before the scroll position is worked out from it.
      engine::Ui::ForceUpdateCanvases();
      page->ScrollToItemView(view->Self()->SiblingIndex());
      tile = AreaOf(*view);
      co_return;
    }
  Log::Info("ItemView not found");
}

WeaponShop& MenuTutorial::Weapons() const { return *MainMenu->EquipmentScreen->WeaponSection; }
RectTransform* MenuTutorial::AreaOf(const Component& control) { return RectTransform::Of(control.Self()); }
// Invokes the button directly instead of sending a touch, so the locker doesn't stand in the way.
void MenuTutorial::Click(const Component& control) { Ref(control.Get<engine::Button>())->Invoke(); }
