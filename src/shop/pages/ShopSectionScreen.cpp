/*
 * Opens and closes a screen with tabs. The first Show sets up the tab menu and subscribes to it;
 * each Show brings up the view, calls OnShow and only then selects the tab, so a subclass can
 * prepare in OnShow what OnShowTab needs.
 */
#include "shop/pages/ShopSectionScreen.h"

void ShopSectionScreen::Show(int tabIndex) {
  if (!std::exchange(_inited, true)) {
    TabMenu->Init();
    TabMenu->SelectEvent.Add(this, &ShopSectionScreen::OnShowTab);
  }
  View()->Show();
  OnShow();
  TabMenu->SelectTab(tabIndex);
}

void ShopSectionScreen::Close() {
  View()->Hide(true);
  OnClose();
}

void ShopSectionScreen::Describe(Type<ShopSectionScreen>& type) {
  type.Field("TabMenu", &ShopSectionScreen::TabMenu);
  type.Field("TryCloseEvent", &ShopSectionScreen::TryCloseEvent);
  type.Operation("Show", &ShopSectionScreen::Show);
  type.Operation("Close", &ShopSectionScreen::Close);
  type.Operation("TryClose", &ShopSectionScreen::TryClose);
}
