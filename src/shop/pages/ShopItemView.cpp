#include "shop/pages/ShopItemView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

std::string ShopItemView::UnlocksAt(int locationIndex) { return format("UNLOCKS AT\nLOCATION {}", locationIndex + 1); }

void ShopItemViewAlwaysLocked::SetLockInfo(std::string_view text) {
  if (LockInfoView) LockInfoView->SetText(text);
}

void ShopItemViewAlwaysLocked::Describe(Type<ShopItemViewAlwaysLocked>& type) {
  type.Base<ShopItemView>();
  type.Field("LockInfoView", &ShopItemViewAlwaysLocked::LockInfoView);
}

void ShopItemParamView::SetValue(float value) { ValueView->SetText(format("{}", value)); }

void ShopItemParamView::Describe(Type<ShopItemParamView>& type) {
  type.Field("IconView", &ShopItemParamView::IconView);
  type.Field("ValueView", &ShopItemParamView::ValueView);
  type.Operation("SetValue", &ShopItemParamView::SetValue);
}
