/*
 * Fills one skin's tile from its catalogue entry. SetData writes the icon, name, rarity and price,
 * which stay fixed, while UpdateState redraws what follows the skin's lock and ownership.
 * UpdateState reads GetData without a check, so SetData has to come first.
 */
#include "shop/outfits/ClothSkinItemView.h"

#include "core/screens/SpritesListSO.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ClothSkinDataSO.h"
#include "menus/widgets/NotificationView.h"
#include "menus/widgets/StateSwitchers.h"
#include "shop/pages/PriceTag.h"
#include "shop/pages/ShopItemView.h"

void ClothSkinItemView::SetData(ClothSkinDataSO* skinData) {
  GetData = skinData;
  const ItemShopData& shop = GetData->ShopData;
  IconView->Sprite = shop.Icon;
  NameView->SetText(engine::ToUpper(shop.Name));
  // The rarity's number is the index into RarityFrames, so that list must keep the order of the
  // enum.
  if (RarityFrame && RarityFrames) RarityFrame->Sprite = RarityFrames->GetSafe(int(shop.RarityType));
  if (PriceView) PriceView->SetPrice(shop.Price);
  // A new tile starts without the toast, even if its template was left with it showing.
  SuccessfulBuyView->HideImmediate();
  UpdateState();
}

void ClothSkinItemView::UpdateState() {
  if (LockInfoView) ShopItemView::ShowLockInfo(*LockInfoView, *GetData);
  // The state comes from the same function as on the other shop cards, so the names of the
  // switcher's states must match what it returns.
  if (ViewStateSwitcher) ViewStateSwitcher->SelectState(ShopItemView::StateOf(*GetData));
}

void ClothSkinItemView::OnPurchasedNotify() { SuccessfulBuyView->Show(); }

void ClothSkinItemView::Describe(Type<ClothSkinItemView>& type) {
  using Me = ClothSkinItemView;
  type.Field("IconView", &Me::IconView);
  type.Field("NameView", &Me::NameView);
  type.Field("EquipMark", &Me::EquipMark);
  type.Field("SelectMark", &Me::SelectMark);
  type.Field("GetButton", &Me::GetButton);
  type.Field("SuccessfulBuyView", &Me::SuccessfulBuyView);
  type.Field("RarityFrame", &Me::RarityFrame);
  type.Field("RarityFrames", &Me::RarityFrames);
  type.Field("PriceView", &Me::PriceView);
  type.Field("LockInfoView", &Me::LockInfoView);
  type.Field("ViewStateSwitcher", &Me::ViewStateSwitcher);
}
