#pragma once

#include "Common.h"
#include "items/wallet/CurrencyTypes.h"

namespace engine {
class Text;
}
namespace Vask::UISystem {
class DialogPopup;
}

// Opens the dialog that offers a part of the base, and hides it at a negative reply.
class UnlockObjectFromDialog : public Component {
 public:
  AssetReference Dialog;

  void OpenDialog();

  static void Describe(Type<UnlockObjectFromDialog>& type);

 private:
  void OnResult(int result);

  Ref<Vask::UISystem::DialogPopup> _dialog;
};

// Sells the key of such a part, in that dialog.
class BaseObjectOffer : public Component {
 public:
  std::string Key;
  GamePurchases::CurrencyTypes Currency = GamePurchases::CurrencyTypes::Money;
  int Price = 0;
  Ref<engine::Text> PriceView;
  SceneEvent<> BuyEvent;

  void Buy();  // once; when he is short he is told by how much

  static void Describe(Type<BaseObjectOffer>& type);

 protected:
  void OnCreate() override;
};
