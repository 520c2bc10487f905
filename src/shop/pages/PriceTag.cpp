#include "shop/pages/PriceTag.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shop/pages/Till.h"

using GamePurchases::CurrencyTypes;

void PriceTag::OnEnable() {
  Till::Wallet().UpdateEvent.Add(this, &PriceTag::OnWalletChanged);
  Tint();
}

void PriceTag::OnDisable() {
  if (Till::IsOpen()) Till::Wallet().UpdateEvent.Remove(this, &PriceTag::OnWalletChanged);
}

void PriceTag::OnWalletChanged(GamePurchases::TransactionData) { Tint(); }

void PriceTag::SetPrice(GamePurchases::PriceItem price) {
  _price = price;
  ValueView->SetNumber(price.Value);
  IconView->Sprite = price.Type == CurrencyTypes::Money  ? MoneyIcon
                     : price.Type == CurrencyTypes::Gold ? GoldIcon
                                                         : VideoIcon;
  Tint();
}

void PriceTag::Tint() {
  const bool affordable = _price.Type == CurrencyTypes::Reward ||
                          Till::Wallet().CanSpend(GamePurchases::CurrencyTypesUtil::ToId(_price.Type), _price.Value);
  ValueView->Color = affordable ? AffordableColor : ShortColor;
}

void PriceTag::Describe(Type<PriceTag>& type) {
  type.Field("ValueView", &PriceTag::ValueView);
  type.Field("IconView", &PriceTag::IconView);
  type.Field("MoneyIcon", &PriceTag::MoneyIcon);
  type.Field("GoldIcon", &PriceTag::GoldIcon);
  type.Field("VideoIcon", &PriceTag::VideoIcon);
  type.Field("AffordableColor", &PriceTag::AffordableColor);
  type.Field("ShortColor", &PriceTag::ShortColor);
}
