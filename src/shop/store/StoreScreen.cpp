/*
 * Opens the store tab and scrolls its list to the header of a currency's section. StoreScreen
 * drives the tab menu and passes the scrolling on to VipStoreScreen.
 */
#include "shop/store/StoreScreen.h"

#include "core/screens/TabMenu.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/ScrollView.h"

using GamePurchases::CurrencyTypes;

void VipStoreScreen::ScrollToRectTransform(engine::RectTransform* rect, bool toTop) {
  if (!rect) return;
  engine::RectTransform& content = *Scroll->Content;
  Scroll->StopMovement();
  // The layout is brought up to date first, as the positions read below may be stale when the tab
  // was only just shown.
  engine::Ui::ForceUpdateCanvases();
  // With the content at 100 and the element's top at -250 in the area, y becomes 350, which lifts
  // that top to 0. With toTop and a view 600 high it becomes 650.
  float y = content.AnchoredPosition().y - rect->RectIn(*Scroll->Area()).Top();
  if (toTop) y += (Scroll->Viewport ? Scroll->Viewport.Get() : Scroll->Area())->Height() / 2;
  content.SetAnchoredPosition({0, y});
}

void VipStoreScreen::Describe(Type<VipStoreScreen>& type) {
  type.Field("Scroll", &VipStoreScreen::Scroll);
  type.Field("MoneySectionHeader", &VipStoreScreen::MoneySectionHeader);
  type.Field("GoldSectionHeader", &VipStoreScreen::GoldSectionHeader);
  type.Operation("ScrollToRectTransform", &VipStoreScreen::ScrollToRectTransform);
  type.Operation("ScrollMoneySection", &VipStoreScreen::ScrollMoneySection);
  type.Operation("ScrollToGoldSection", &VipStoreScreen::ScrollToGoldSection);
  type.Operation("ScrollToCasesSection", &VipStoreScreen::ScrollToCasesSection);
}

void StoreScreen::ShowTab() { TabContent->ShowTab(); }

void StoreScreen::ShowTab(CurrencyTypes currencyType) {
  // The tab is shown before scrolling. Other currencies just open it.
  ShowTab();
  if (currencyType == CurrencyTypes::Gold) VipStore->ScrollToGoldSection();
  if (currencyType == CurrencyTypes::Money) VipStore->ScrollMoneySection();
}

void StoreScreen::HideTab() { TabContent->GetTabEntry->Menu->SelectDefaultTab(); }

void StoreScreen::Describe(Type<StoreScreen>& type) {
  type.Field("TabContent", &StoreScreen::TabContent);
  type.Field("VipStore", &StoreScreen::VipStore);
  type.Operation("ShowTab", static_cast<void (StoreScreen::*)()>(&StoreScreen::ShowTab));
  type.Operation("ShowTabAt", static_cast<void (StoreScreen::*)(CurrencyTypes)>(&StoreScreen::ShowTab));
  type.Operation("HideTab", &StoreScreen::HideTab);
}
