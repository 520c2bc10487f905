/*
 * Shows a price as a number with the icon of its currency.
 */
#include "shop/pages/PriceTag.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using GamePurchases::CurrencyTypes;

void PriceTag::SetPrice(GamePurchases::PriceItem price) {
  ValueView->SetNumber(price.Value);
  // Money and Gold are tested by name and any other type falls through to VideoIcon, so a currency
  // added later shows that icon until it gets a case here.
  IconView->Sprite = price.Type == CurrencyTypes::Money  ? MoneyIcon
                     : price.Type == CurrencyTypes::Gold ? GoldIcon
                                                         : VideoIcon;
}

void PriceTag::Describe(Type<PriceTag>& type) {
  type.Field("ValueView", &PriceTag::ValueView);
  type.Field("IconView", &PriceTag::IconView);
  type.Field("MoneyIcon", &PriceTag::MoneyIcon);
  type.Field("GoldIcon", &PriceTag::GoldIcon);
  type.Field("VideoIcon", &PriceTag::VideoIcon);
}
