#pragma once

#include "Common.h"
#include "items/wallet/CurrencyTypes.h"

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine
namespace Vask::UISystem {
class DialogPopup;
}

// Says how much is missing for a purchase, and offers the ways to get it. Stands beside its DialogPopup.
class NotEnoughtMoneyPopup : public Component {
 public:
  struct Context {
    int CurrencyRequired = 0, CurrencyExists = 0;
    std::string CurrencyId;
    bool CanPurchase = false;  // the store is offered, if it sells that currency
    bool CanPlay = false;
  };

  std::string HeaderText = "NOT ENOUGH ";  // the currency's name follows
  Ref<engine::Text> HeaderTextView, CurrencyCountView;
  Ref<engine::Image> CurrencyIconView;
  Ref<engine::Button> PlayButton, StoreButton;
  Ref<engine::Button> OkButton;  // is there when the other two aren't
  SceneEvent<std::string> ClickOkEvent, ClickStoreEvent,
      ClickPlayEvent;  // with the currency's id; it is hiding by then

  void SetData(const Context& context);
  void SetDataCustom(int required, int have, std::string_view currencyName, Texture* icon);  // for what isn't money
  void Close();

  static void Describe(Type<NotEnoughtMoneyPopup>& type);

 protected:
  void OnCreate() override;

 private:
  void Fill(int required, int have, std::string_view name, Texture* icon, bool store, bool play);
  void Answer(const SceneEvent<std::string>& event);

  Context _context;
};

// Shows that popup whenever the wallet tells of a shortage, so a shop has nothing to do but TrySpend with notify. A
// new shortage takes the place of the one that is shown.
class NotEnoughtCurrencyDialogController : public Component {
 public:
  AssetReference PopupAsset;
  bool CanBuy = true;
  bool CanPlay = true;  // for money only
  SceneEvent<GamePurchases::CurrencyTypes> SelectOkEvent, SelectStoreEvent, SelectPlayEvent;

  static void Describe(Type<NotEnoughtCurrencyDialogController>& type);

 protected:
  void OnCreate() override;

 private:
  NotEnoughtMoneyPopup* Build();  // null when that fails, and while it is disabled
  void OnNotEnough(int need, int have, std::string id);
  void OnNotEnoughCustom(int need, int have, std::string name, Ref<Texture> icon);

  Ref<Vask::UISystem::DialogPopup> _instance;
};
