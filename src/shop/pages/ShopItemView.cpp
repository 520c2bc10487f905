#include "shop/pages/ShopItemView.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"

std::string ShopItemView::UnlocksAt(int locationIndex) { return format("UNLOCKS AT\nLOCATION {}", locationIndex + 1); }

std::string ShopItemView::LockInfoOf(const ItemDataSO& item) {
  return ItemsRepository::Availability->IsUnlockedByLocation(&item) ? "LOCKED"
                                                                    : UnlocksAt(item.ShopData.UnlockLocationIndex);
}

std::string_view ShopItemView::StateOf(const ItemDataSO& item) {
  const ItemAvailabilityService& availability = *ItemsRepository::Availability;
  return !availability.IsUnlocked(&item) ? "locked" : availability.IsPurchased(&item) ? "purchased" : "unlocked";
}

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
