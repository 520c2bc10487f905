#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A price beside the picture of its currency.
class PriceTag : public Component {
 public:
  Ref<engine::Text> ValueView;
  Ref<engine::Image> IconView;
  Ref<Texture> MoneyIcon, GoldIcon, VideoIcon;

  void SetPrice(GamePurchases::PriceItem price);

  static void Describe(Type<PriceTag>& type);
};
