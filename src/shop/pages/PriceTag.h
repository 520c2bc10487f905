#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace GamePurchases {
struct TransactionData;
}

// A price beside the picture of its currency. Its colour tells at every moment whether the player can pay it.
class PriceTag : public Component {
 public:
  Ref<engine::Text> ValueView;
  Ref<engine::Image> IconView;
  Ref<Texture> MoneyIcon, GoldIcon, VideoIcon;
  Color AffordableColor, ShortColor;

  void SetPrice(GamePurchases::PriceItem price);

  static void Describe(Type<PriceTag>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnWalletChanged(GamePurchases::TransactionData);
  void Tint();

  GamePurchases::PriceItem _price;
};
