/*
 * Draws the offer of one item, charges for it and leaves the equipping to the derived dialogs.
 * SetData stores the target slot and calls SetItem, which keeps the item and redraws texts, price
 * and one row per upgrade parameter. A click on either buy button goes through BuyClick to TryBuy,
 * and from there to OnPurchased or OnPurchaseFail, which end in HideDialog. TryBuy dereferences
 * GetItem, so the item must be set before a click.
 */
#include "shop/store/GetItemDialog.h"

#include "core/screens/DialogPopup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/widgets/ButtonContent.h"
#include "shop/pages/Till.h"
#include "shop/upgrades/UpgradeParameterView.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

constexpr const char* Maximum = "MAX";

std::string FormatDelta(float delta) {
  // The threshold is about 1e-44, so in practice a difference of zero gives the empty text and
  // 0.001 still gets its sign. The sign is written apart from the number, hence the absolute value
  // below: -0.25 becomes "- 0.25".
  if (std::abs(delta) < 8 * std::numeric_limits<float>::denorm_min()) return "";
  return (delta > 0 ? "+ " : "- ") + UpgradeParameterView::NumberText(std::abs(delta));
}

}  // namespace

void GetItemDialog::OnCreate() {
  BuyButtonGold->GetButton()->Click.Add(this, &GetItemDialog::BuyClick);
  BuyButtonMoney->GetButton()->Click.Add(this, &GetItemDialog::BuyClick);
}

void GetItemDialog::SetItem(ItemDataSO* item) {
  GetItem = item;
  UpdateView();
}

void GetItemDialog::UpdateView() {
  const ItemDataSO* item = &*GetItem;
  const ItemShopData& shop = item->ShopData;
  const ItemUpgradeData& upgrades = item->Upgrades;
  const bool isMax = !upgrades.IsUpgradeable() || !upgrades.CanNextUpgrade(item);
  NameView->SetText(shop.Name);
  RarityView->SetText(NameOf(shop.RarityType));
  RarityView->Color = shop.GetRarityColor();
  IconView->Sprite = shop.Icon;
  // Indexes count from 0 and levels from 1, so index 0 reads LEVEL 1.
  CurrentLevelView->SetText(format("LEVEL {}", upgrades.GetUpgradeIndex(item) + 1));
  CurrentPowerView->SetText("");
  UpgradeLevelView->SetText(isMax ? Maximum : format("LEVEL {}", upgrades.GetUpgradeIndexNext(item) + 1));
  UpgradePowerView->SetText(isMax ? Maximum : "");
  Till::ShowPrice(shop.Price, BuyButtonMoney.Get(), BuyButtonGold.Get());
  // ShowPrice hides both buttons for a currency that is neither money nor gold. This turns the
  // money button back on for it, so the offer keeps a button.
  BuyButtonMoney->Self()->SetActive(shop.Price.Type != GamePurchases::CurrencyTypes::Gold);
  UpdateStats();
}

void GetItemDialog::UpdateStats() {
  // Clearing comes before the early return, so an item without upgrades doesn't keep the rows of
  // the one before.
  for (Object* old : ParemetersContent->Children()) Object::Destroy(old);
  const ItemUpgradeData& upgrades = GetItem->Upgrades;
  if (!upgrades.IsUpgradeable()) return;
  const int index = upgrades.GetUpgradeIndex(GetItem.Get()), next = upgrades.GetUpgradeIndexNext(GetItem.Get());
  for (int position = 0; const UpgradeableParameter& parameter : upgrades.UpgradeTable->Parameters) {
    UpgradeParameterView* row = Object::Instantiate(&*ParameterViewTemplate, ParemetersContent.Get());
    row->SetData(UpgradeParameterView::NameOf(parameter), UpgradeParameterView::ValueText(parameter, index),
                 GetParameterDeltaText(parameter, index, next));
    // Rows 0, 2, 4 and so on are selected, which makes the rows alternate.
    if (position++ % 2 == 0) row->Select();
  }
}

std::string GetItemDialog::GetParameterDeltaText(const UpgradeableParameter& parameter, int currentIndex,
                                                 int nextIndex) {
  // Levels are compared here, not values: a parameter that stays 10 over two different levels
  // gives an empty text, not MAX.
  if (currentIndex == nextIndex) return Maximum;
  switch (parameter.ValueType) {
    case UpgradeableParameter::ValueTypes::Float:
      return FormatDelta(parameter.GetValueF(nextIndex) - parameter.GetValueF(currentIndex));
    case UpgradeableParameter::ValueTypes::Int:
      // Subtracting in 64 bits keeps two far-apart ints from overflowing. The float is exact up to
      // 16777216.
      return FormatDelta(float(int64_t(parameter.GetValueI(nextIndex)) - parameter.GetValueI(currentIndex)));
    default: return "";
  }
}

// It sells what it offers, also what is still locked.
void GetItemDialog::TryBuy() {
  ItemAvailabilityService& availability = *ItemsRepository::Availability;
  // Ownership is tested first, so an item he already has isn't charged again. Buy follows the
  // charge and OnPurchased follows Buy, so the item is recorded as his when a derived dialog
  // equips it.
  if (availability.IsPurchased(GetItem.Get()) || !Till::TryCharge(GetItem->ShopData.Price, GetItem->Key, _placement))
    return OnPurchaseFail();
  availability.Buy(GetItem.Get());
  OnPurchased();
}

void GetItemDialog::HideDialog() { Ref(Self()->GetInParents<Vask::UISystem::DialogPopup>(true))->Hide(); }

void GetItemDialog::Describe(Type<GetItemDialog>& type) {
  using Me = GetItemDialog;
  type.Field("NameView", &Me::NameView);
  type.Field("RarityView", &Me::RarityView);
  type.Field("IconView", &Me::IconView);
  type.Field("CurrentLevelView", &Me::CurrentLevelView);
  type.Field("CurrentPowerView", &Me::CurrentPowerView);
  type.Field("UpgradeLevelView", &Me::UpgradeLevelView);
  type.Field("UpgradePowerView", &Me::UpgradePowerView);
  type.Field("ParameterViewTemplate", &Me::ParameterViewTemplate);
  type.Field("ParemetersContent", &Me::ParemetersContent);
  type.Field("BuyButtonGold", &Me::BuyButtonGold);
  type.Field("BuyButtonMoney", &Me::BuyButtonMoney);
  type.Field("_placement", &Me::_placement);
  type.Operation("BuyClick", &Me::BuyClick);
  type.Operation("HideDialog", &Me::HideDialog);
}

void GetWeaponDialog::SetData(WeaponDataSO* itemData, EquipmentSlotTypes slotType) {
  // The slot is kept for OnPurchased; drawing doesn't use it.
  TargetSlot = slotType;
  SetItem(itemData);
}

void GetWeaponDialog::OnPurchased() {
  Till::Equipment().SetItemToSlot(GetItem->Key, TargetSlot);
  HideDialog();
}

void GetWeaponDialog::Describe(Type<GetWeaponDialog>& type) {
  type.Base<GetItemDialog>();
  type.Operation("SetData", &GetWeaponDialog::SetData);
}

void GetOutfitDialog::SetData(OutfitDataSO* itemData, OutfitTypes slotType) {
  TargetSlot = slotType;
  SetItem(itemData);
}

void GetOutfitDialog::OnPurchased() {
  Till::Equipment().SetOutfit(GetItem->Key, TargetSlot);
  HideDialog();
}

void GetOutfitDialog::Describe(Type<GetOutfitDialog>& type) {
  type.Base<GetItemDialog>();
  type.Operation("SetData", &GetOutfitDialog::SetData);
}
