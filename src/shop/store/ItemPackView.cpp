/*
 * Shows a pack with its price, stock and lock state, and sells it through Till. OnCreate fills in
 * what stays the same, while UpdateView redraws the rest on enabling and at each
 * EquipChangedEvent. State and IsCounted decide both the look and what a click does, so the two
 * can't disagree. A click ends in OnPurchased or, when the sale fails, in ShortEvent.
 */
#include "shop/store/ItemPackView.h"

#include "core/attention/AppNotificationBadgeView.h"
#include "core/screens/SpritesListSO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "items/equipment/PlayerEquipmentSetter.h"
#include "menus/widgets/ButtonContent.h"
#include "menus/widgets/StateSwitchers.h"
#include "shop/pages/ShopItemView.h"
#include "shop/pages/Till.h"
#include "shop/weapons/WeaponItemView.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

int FigureOf(const ItemDataSO& item) {
  // Thrown weapons show their damage cut to a whole number, other weapons their total damage. What
  // is no weapon shows its Health parameter, or 0 without one.
  if (auto* weapon = dynamic_cast<const WeaponDataSO*>(&item))
    return weapon->IsThrown() ? int(weapon->GetDamage()) : weapon->GetTotalDamage();
  const StaticParameter* health = item.GetStaticParameter("Health");
  return health ? health->ValueI : 0;
}

}  // namespace

void ItemPackView::OnCreate() {
  ItemDataSO& item = *Setter->Item;
  const ItemShopData& shop = item.ShopData;
  ProductName = item.Key;
  // SellPieces multiplies the catalogue price by Count on its own, so a change to this rule
  // belongs in both places: 5 pieces at 20 make 100.
  Price = {shop.Price.Type, shop.Price.Value * Count};

  NameView->SetText(engine::ToUpper(shop.Name) + (Count > 1 ? format(" x{}", Count) : ""));
  DescriptionView->SetText(shop.Description);
  IconView->Sprite = shop.Icon;
  RarityFrame->Sprite = RarityFrames->GetSafe(int(shop.RarityType));
  auto* weapon = dynamic_cast<const WeaponDataSO*>(&item);
  BuyButton->SetIcon((Price.Type == GamePurchases::CurrencyTypes::Gold ? GoldIcon : MoneyIcon).Get());
  if (weapon) NotificationBage->SetPath({WeaponItemView::BadgeOf(*weapon)});
  // The base comes last, when ProductName and Price are already filled in.
  VipShopItemView_Purchase::OnCreate();
}

void ItemPackView::OnEnable() {
  Till::Equipment().EquipChangedEvent.Add(this, &ItemPackView::UpdateView);
  UpdateView();
}

void ItemPackView::OnDisable() {
  // The equipment may be gone when the program ends, and Equipment() would then dereference null.
  if (Till::IsOpen()) Till::Equipment().EquipChangedEvent.Remove(this, &ItemPackView::UpdateView);
}

void ItemPackView::UpdateView() {
  VipShopItemView_Purchase::UpdateView();
  const ItemDataSO& item = *Setter->Item;
  const bool counted = IsCounted();
  const std::string_view state = State();
  const int stock = Till::Equipment().GetItemCount(item.Key);
  const bool equipped = Till::Equipment().IsEquipped(&item, Setter->Slot);
  FigureView->SetNumber(FigureOf(item));
  // A locked item with no stock shows nothing, a locked one with 2 shows "HAVE: x2", and an
  // unlocked one with none "HAVE: x0".
  StockView->SetText(counted && (stock || state != "locked") ? format("HAVE: x{}", stock) : "");
  ShopItemView::ShowLockInfo(*LockInfoView, item);
  ViewStateSwitcher->SelectState(state);
  EquippedMark->SetActive(equipped);
  EquipButton->SetActive(!equipped && (counted ? stock > 0 : state == "purchased"));
  // This reads what the line above has just set, so the order matters.
  LockMark->SetActive(!equipped && !EquipButton->ActiveSelf());
}

void ItemPackView::BuyClick() {
  if (State() != "unlocked") return;
  ItemDataSO& item = *Setter->Item;
  const bool sold = IsCounted() ? Till::SellPieces(item, Count, _placement) : Till::Sell(item, _placement);
  sold ? OnPurchased() : ShortEvent.Raise();
}

// This relies on the order of the enum: Throwable1 and all slots after it hold counted items.
bool ItemPackView::IsCounted() const { return Setter->Slot >= EquipmentSlotTypes::Throwable1; }

std::string_view ItemPackView::State() const {
  const std::string_view state = ShopItemView::StateOf(*Setter->Item);
  return IsCounted() && state == "purchased" ? "unlocked" : state;  // he may want more
}

void ItemPackView::Describe(Type<ItemPackView>& type) {
  using Me = ItemPackView;
  type.Base<VipShopItemView_Purchase>();
  type.Field("Setter", &Me::Setter);
  type.Field("Count", &Me::Count);
  type.Field("NameView", &Me::NameView);
  type.Field("DescriptionView", &Me::DescriptionView);
  type.Field("LockInfoView", &Me::LockInfoView);
  type.Field("FigureView", &Me::FigureView);
  type.Field("StockView", &Me::StockView);
  type.Field("IconView", &Me::IconView);
  type.Field("RarityFrame", &Me::RarityFrame);
  type.Field("RarityFrames", &Me::RarityFrames);
  type.Field("MoneyIcon", &Me::MoneyIcon);
  type.Field("GoldIcon", &Me::GoldIcon);
  type.Field("ViewStateSwitcher", &Me::ViewStateSwitcher);
  type.Field("EquipButton", &Me::EquipButton);
  type.Field("EquippedMark", &Me::EquippedMark);
  type.Field("LockMark", &Me::LockMark);
  type.Field("NotificationBage", &Me::NotificationBage);
}
