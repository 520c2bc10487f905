#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace engine {
class RectTransform;
class ScrollView;
}  // namespace engine
namespace Vask::TabMenu {
class TabContent;
}

// The store's list: sections with a header each, filled with authored tiles.
class VipStoreScreen : public Component {
 public:
  Ref<engine::ScrollView> Scroll;
  Ref<engine::RectTransform> MoneySectionHeader, GoldSectionHeader;

  // Brings the element's upper edge to the view's pivot, or with toTop half a view higher. It may scroll past the
  // list's end, from where the view springs back.
  void ScrollToRectTransform(engine::RectTransform* rect, bool toTop);
  void ScrollMoneySection() { ScrollToRectTransform(MoneySectionHeader.Get(), true); }
  void ScrollToGoldSection() { ScrollToRectTransform(GoldSectionHeader.Get(), true); }
  void ScrollToCasesSection() {}  // the store has none

  static void Describe(Type<VipStoreScreen>& type);
};

// The menu's store tab.
class StoreScreen : public Component {
 public:
  Ref<Vask::TabMenu::TabContent> TabContent;
  Ref<VipStoreScreen> VipStore;

  void ShowTab();
  void ShowTab(GamePurchases::CurrencyTypes currencyType);  // at that currency's section; "ShowTabAt" for scenes
  void HideTab();                                           // to the menu's default tab

  static void Describe(Type<StoreScreen>& type);
};
