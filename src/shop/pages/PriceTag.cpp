#include "shop/pages/PriceTag.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "shop/pages/Till.h"

using GamePurchases::CurrencyTypes;

// --- PriceLook ---
void PriceLook::OnEnable() {
  if (!Till::IsOpen()) return;
  Till::Wallet().UpdateEvent.Add(this, &PriceLook::OnWalletChanged);
  Refresh();
}

void PriceLook::OnDisable() {
  if (Till::IsOpen()) Till::Wallet().UpdateEvent.Remove(this, &PriceLook::OnWalletChanged);
}

void PriceLook::OnWalletChanged(GamePurchases::TransactionData) { Refresh(); }

void PriceLook::SetPrice(GamePurchases::PriceItem price) {
  _price = price;
  Refresh();
}

void PriceLook::Refresh() {
  Draw(_price.Type == CurrencyTypes::Reward ||
       Till::Wallet().CanSpend(GamePurchases::CurrencyTypesUtil::ToId(_price.Type), _price.Value));
}

// --- PriceTag ---
void PriceTag::SetPrice(GamePurchases::PriceItem price) {
  ValueView->SetNumber(price.Value);
  IconView->Sprite = price.Type == CurrencyTypes::Money  ? MoneyIcon
                     : price.Type == CurrencyTypes::Gold ? GoldIcon
                                                         : VideoIcon;
  PriceLook::SetPrice(price);
}

void PriceTag::Draw(bool affordable) { ValueView->Color = affordable ? AffordableColor : ShortColor; }

void PriceTag::Describe(Type<PriceTag>& type) {
  type.Base<PriceLook>();
  type.Field("ValueView", &PriceTag::ValueView);
  type.Field("IconView", &PriceTag::IconView);
  type.Field("MoneyIcon", &PriceTag::MoneyIcon);
  type.Field("GoldIcon", &PriceTag::GoldIcon);
  type.Field("VideoIcon", &PriceTag::VideoIcon);
  type.Field("AffordableColor", &PriceTag::AffordableColor);
  type.Field("ShortColor", &PriceTag::ShortColor);
}

// --- PriceButtonLook ---
void PriceButtonLook::OnCreate() {
  _ground = Ground->Sprite;
  _color = Words.at(0)->Color;
}

void PriceButtonLook::Show(const Component& part, GamePurchases::PriceItem price) {
  if (auto* look = part.Self()->GetInParents<PriceButtonLook>(true)) look->SetPrice(price);
}

void PriceButtonLook::Draw(bool affordable) {
  if (!_ground) return;  // it hasn't woken yet, and is drawn then
  Ground->Sprite = affordable ? _ground : ShortGround;
  for (Ref<engine::Text> word : Words) word->Color = affordable ? _color : ShortColor;
}

void PriceButtonLook::Describe(Type<PriceButtonLook>& type) {
  type.Base<PriceLook>();
  type.Field("Ground", &PriceButtonLook::Ground);
  type.Field("Words", &PriceButtonLook::Words);
  type.Field("ShortGround", &PriceButtonLook::ShortGround);
  type.Field("ShortColor", &PriceButtonLook::ShortColor);
}
