/*
 * Leads the player through opening the first case: start the unlocking, pay to end it now, open
 * it. Each stage opens the slot's popup if none is up, points at a button and then calls its
 * handler. A stage whose popup is of another kind is passed over, so a case that is further along
 * joins at its own stage.
 */
#include "menus/guides/CaseTutorial.h"

#include "core/screens/DialogPopup.h"
#include "core/screens/TabMenu.h"
#include "engine/ui/RectTransform.h"
#include "progression/cases/CaseSlotPopups.h"
#include "progression/cases/CaseSlotView.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/OpenLootboxScreen.h"
#include "shop/pages/Till.h"

using Vask::UISystem::UIScreenView;

void CaseTutorial::Describe(Type<CaseTutorial>& type) {
  type.Base<MenuTutorial>();
  type.Field("CaseStorage", &CaseTutorial::CaseStorage);
  type.Field("CaseDataRef", &CaseTutorial::CaseDataRef);
}

template <class Popup>
Popup* CaseTutorial::Shown() const {
  return CaseStorage->CurrentPopup->PopupView->Get<Popup>();
}

Routine CaseTutorial::OpenSlot(int step) {
  if (CaseStorage->CurrentPopup) co_return;  // that of the stage before was of a later kind
  co_await PointAt(AreaOf(*_target), step);
  _target->OnClick();
  while (!CaseStorage->CurrentPopup) co_await NextFrame();
}

template <class Popup>
Routine CaseTutorial::Stage(int step, std::string_view button, void (Popup::*click)()) {
  co_await OpenSlot(step);
  const Ref<Popup> popup = Shown<Popup>();
  if (!popup) co_return;
  // Held apart, as CurrentPopup may be another one or none after the waits.
  const Ref<UIScreenView> view = CaseStorage->CurrentPopup->PopupView;
  while (view && view->VisibleState != UIScreenView::VisibleStateType::Showed) co_await NextFrame();
  if (!popup) co_await Postpone();
  co_await PointAt(engine::RectTransform::Of(view->Self()->Find(button)), step + 1);
  // The popup may have closed while the button was pointed at.
  if (popup) (popup.Get()->*click)();
  while (popup) co_await NextFrame();
}

Routine CaseTutorial::Teach() {
  co_await WaitForDialogs();
  Locker->SetActive(true);
  if (auto* page = CaseStorage->Get<Vask::TabMenu::TabContent>()) page->ShowTab();
  co_await NextFrame();
  _target = CaseStorage->SlotViews.empty() ? nullptr : CaseStorage->SlotViews.front();
  const CaseData* first = _target ? _target->Case() : nullptr;
  // Goes on only if the first slot holds the very case this lesson is set up for.
  if (!first || first->GetLootData() != CaseDataRef.Get()) co_return;
  const GamePurchases::PriceItem price = CaseDataRef->OpenNowPrice;
  // The second stage spends this price unless the case is unlocked already, so the wallet is
  // checked before the first.
  if (first->State != CaseData::States::Unlocked &&
      !Till::Wallet().CanSpend(GamePurchases::CurrencyTypesUtil::ToId(price.Type), price.Value))
    co_await Postpone();
  co_await Stage(0, "Window/ControllsRoot/UnlockButton", &CasePopupStartOpening::StartOpenClick);
  co_await Stage(2, "Window/ControllsRoot/BuyButton", &CasePopupUnlocking::OpenNowClick);
  co_await OpenSlot(4);
  const Ref<OpenLootboxScreen> screen = Shown<OpenLootboxScreen>();
  // Nothing more is pointed at, so the lock goes before the wait for the screen to close.
  Locker->SetActive(false);
  while (screen) co_await NextFrame();
}
