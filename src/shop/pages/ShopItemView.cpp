#include "shop/pages/ShopItemView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "shop/pages/LockPlaceView.h"
#include "shop/pages/Till.h"

namespace {

void ShowLock(engine::Text& view, std::string_view text, int locationIndex = -1) {
  view.SetText(text);
  LockPlaceView::ShowBeside(view, locationIndex);
}

void ShowUnlocksAt(engine::Text& view, int locationIndex) {
  ShowLock(view, format("UNLOCKS AT\nLOCATION {}", locationIndex + 1), locationIndex);
}

}  // namespace

void ShopItemView::ShowLockInfo(engine::Text& view, const ItemDataSO& item) {
  if (ItemsRepository::Availability->IsUnlockedByLocation(&item)) ShowLock(view, "LOCKED");
  else ShowUnlocksAt(view, item.ShopData.UnlockLocationIndex);
}

std::string_view ShopItemView::StateOf(const ItemDataSO& item) {
  if (Till::IsForSale(item)) return "unlocked";
  return ItemsRepository::Availability->IsPurchased(&item) ? "purchased" : "locked";
}

void ShopItemViewAlwaysLocked::SetLockInfo(std::string_view text) {
  if (LockInfoView) ShowLock(*LockInfoView, text);
}

void ShopItemViewAlwaysLocked::SetLockInfo(int locationIndex) {
  if (LockInfoView) ShowUnlocksAt(*LockInfoView, locationIndex);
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
