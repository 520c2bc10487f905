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
#include "weapons/base/WeaponDataSO.h"

using GameRewards::RewardData;

namespace {

int FigureOf(const ItemDataSO& item, bool usedUp) {
  if (auto* weapon = dynamic_cast<const WeaponDataSO*>(&item))
    return usedUp ? int(weapon->GetDamage()) : weapon->GetTotalDamage();
  const StaticParameter* health = item.GetStaticParameter("Health");
  return health ? health->ValueI : 0;
}

}  // namespace

void ItemPackView::OnCreate() {
  ItemDataSO& item = *Setter->Item;
  const ItemShopData& shop = item.ShopData;
  ProductName = item.Key;
  Price = {shop.Price.Type, shop.Price.Value * std::max(Count, 1)};
  GameRewards::RewardItem& goods = Rewards.emplace_back();
  goods.Count = std::max(Count, 1);
  goods.ReferenceCustom.ItemType = RewardData::RewardTypes::Item;
  goods.ReferenceCustom.ItemRef = &item;
  goods.ReferenceCustom.ItemAction = Count ? RewardData::ItemActions::AddCount : RewardData::ItemActions::Buy;

  NameView->SetText(engine::ToUpper(shop.Name) + (Count > 1 ? format(" x{}", Count) : ""));
  DescriptionView->SetText(shop.Description);
  IconView->Sprite = shop.Icon;
  RarityFrame->Sprite = RarityFrames->GetSafe(int(shop.RarityType));
  BuyButton->SetIcon((Price.Type == GamePurchases::CurrencyTypes::Gold ? GoldIcon : MoneyIcon).Get());
  if (dynamic_cast<WeaponDataSO*>(&item))
    NotificationBage->SetPath({format("new_weapon/{}/{}", NameOf(Setter->Slot), item.Key)});
  VipShopItemView_Purchase::OnCreate();
}

void ItemPackView::OnEnable() {
  Till::Equipment().EquipChangedEvent.Add(this, &ItemPackView::UpdateView);
  UpdateView();
}

void ItemPackView::OnDisable() {
  if (Till::IsOpen()) Till::Equipment().EquipChangedEvent.Remove(this, &ItemPackView::UpdateView);
}

std::string_view ItemPackView::State() const {
  const std::string_view state = ShopItemView::StateOf(*Setter->Item);
  return Count && state == "purchased" ? "unlocked" : state;
}

void ItemPackView::UpdateView() {
  VipShopItemView_Purchase::UpdateView();
  const ItemDataSO& item = *Setter->Item;
  const int stock = Till::Equipment().GetItemCount(item.Key);
  const bool equipped = Till::Equipment().IsEquipped(&item, Setter->Slot);
  FigureView->SetNumber(FigureOf(item, Count));
  StockView->SetText(Count && (stock || State() != "locked") ? format("HAVE: x{}", stock) : "");
  ShopItemView::ShowLockInfo(*LockInfoView, item);
  ViewStateSwitcher->SelectState(State());
  EquippedMark->SetActive(equipped);
  EquipButton->SetActive(!equipped && (Count ? stock > 0 : State() == "purchased"));
  LockMark->SetActive(!equipped && !EquipButton->ActiveSelf());
}

void ItemPackView::BuyClick() {
  if (State() == "unlocked") VipShopItemView_Purchase::BuyClick();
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
