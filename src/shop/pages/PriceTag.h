#pragma once

#include "items/wallet/CurrencyTypes.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
namespace GamePurchases {
struct TransactionData;
}

// Something that tells at every moment, by its looks, whether the player can pay a price.
class PriceLook : public Component {
 public:
  void SetPrice(GamePurchases::PriceItem price);

  static void Describe(Type<PriceLook>&) {}

 protected:
  void OnEnable() override;
  void OnDisable() override;

  virtual void Draw(bool affordable) = 0;

 private:
  void OnWalletChanged(GamePurchases::TransactionData);
  void Refresh();

  GamePurchases::PriceItem _price;
};

// A price beside the picture of its currency.
class PriceTag : public PriceLook {
 public:
  Ref<engine::Text> ValueView;
  Ref<engine::Image> IconView;
  Ref<Texture> MoneyIcon, GoldIcon, VideoIcon;
  Color AffordableColor, ShortColor;

  void SetPrice(GamePurchases::PriceItem price);

  static void Describe(Type<PriceTag>& type);

 protected:
  void Draw(bool affordable) override;
};

// Stands on a button that takes money. It looks out of reach while the player is short, and still answers: a tap then
// tells him by how much.
class PriceButtonLook : public PriceLook {
 public:
  Ref<engine::Image> Ground;
  std::vector<Ref<engine::Text>> Words;
  Ref<Texture> ShortGround;  // these two replace their own while he is short
  Color ShortColor;

  // For a button, or any part of one. Nothing where it has no such look.
  static void Show(const Component& part, GamePurchases::PriceItem price);

  static void Describe(Type<PriceButtonLook>& type);

 protected:
  void OnCreate() override;
  void Draw(bool affordable) override;

 private:
  Ref<Texture> _ground;  // these two are as they were authored
  Color _color;
};
