/*
 * Tells the player that a currency falls short and passes on the choice made. The wallet raises an
 * event, the controller builds a fresh popup, fills it and shows it; a click hides the popup and
 * raises its event with the currency id, which the controller turns into a CurrencyTypes and
 * raises again as its own event. The variant with a custom name and icon shows only the OK button,
 * and the controller doesn't listen to its clicks.
 */
#include "menus/dialogs/NotEnoughtMoneyPopup.h"

#include "core/screens/DialogPopupBuilder.h"
#include "core/startup/AppContext.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"

using namespace GamePurchases;
using Vask::UISystem::DialogPopup;

void NotEnoughtMoneyPopup::Describe(Type<NotEnoughtMoneyPopup>& type) {
  type.Field("HeaderText", &NotEnoughtMoneyPopup::HeaderText);
  type.Field("HeaderTextView", &NotEnoughtMoneyPopup::HeaderTextView);
  type.Field("CurrencyIconView", &NotEnoughtMoneyPopup::CurrencyIconView);
  type.Field("CurrencyCountView", &NotEnoughtMoneyPopup::CurrencyCountView);
  type.Field("OkButton", &NotEnoughtMoneyPopup::OkButton);
  type.Field("PlayButton", &NotEnoughtMoneyPopup::PlayButton);
  type.Field("StoreButton", &NotEnoughtMoneyPopup::StoreButton);
  type.Field("ClickOkEvent", &NotEnoughtMoneyPopup::ClickOkEvent);
  type.Field("ClickStoreEvent", &NotEnoughtMoneyPopup::ClickStoreEvent);
  type.Field("ClickPlayEvent", &NotEnoughtMoneyPopup::ClickPlayEvent);
  type.Operation("Close", &NotEnoughtMoneyPopup::Close);
}

void NotEnoughtMoneyPopup::OnCreate() {
  OkButton->Click.Add(this, [this] { Answer(ClickOkEvent); });
  StoreButton->Click.Add(this, [this] { Answer(ClickStoreEvent); });
  PlayButton->Click.Add(this, [this] { Answer(ClickPlayEvent); });
}

void NotEnoughtMoneyPopup::Answer(const SceneEvent<std::string>& event) {
  // Hidden first, so that a listener which opens another screen does so after this dialog was told
  // to go.
  Close();
  event.Raise(_context.CurrencyId);
}

void NotEnoughtMoneyPopup::Close() { Ref(Get<DialogPopup>())->Hide(); }

void NotEnoughtMoneyPopup::SetData(const Context& context) {
  _context = context;
  CurrencyDataSO::Item currency = AppContext::Instance->UserDataModule->Wallet->GetCurrencyData(context.CurrencyId);
  // The store button needs both consents: the currency must be for sale and the caller must allow
  // buying.
  Fill(context.CurrencyRequired, context.CurrencyExists, context.CurrencyId, currency.IconSmall.Get(),
       currency.CanBuy && context.CanPurchase, context.CanPlay);
}

// Leaves _context alone, as a custom name need not be a currency id. Without store and play, Fill
// shows the OK button.
void NotEnoughtMoneyPopup::SetDataCustom(int required, int have, std::string_view currencyName, Texture* icon) {
  Fill(required, have, currencyName, icon, false, false);
}

void NotEnoughtMoneyPopup::Fill(int required, int have, std::string_view name, Texture* icon, bool store, bool play) {
  HeaderTextView->SetText(HeaderText + engine::ToUpper(name));
  CurrencyIconView->Sprite = icon;
  // Shows what is lacking, not the price: 900 required with 250 there gives "NEED 650". The wider
  // type keeps the subtraction from overflowing when have is negative.
  CurrencyCountView->SetText(format("NEED {}", int64_t(required) - have));
  StoreButton->Self()->SetActive(store);
  PlayButton->Self()->SetActive(play);
  // OK appears only when there is nothing else to choose, so one button is always active.
  OkButton->Self()->SetActive(!store && !play);
}

void NotEnoughtCurrencyDialogController::Describe(Type<NotEnoughtCurrencyDialogController>& type) {
  type.Field("PopupAsset", &NotEnoughtCurrencyDialogController::PopupAsset);
  type.Field("CanBuy", &NotEnoughtCurrencyDialogController::CanBuy);
  type.Field("CanPlay", &NotEnoughtCurrencyDialogController::CanPlay);
  type.Field("SelectOkEvent", &NotEnoughtCurrencyDialogController::SelectOkEvent);
  type.Field("SelectStoreEvent", &NotEnoughtCurrencyDialogController::SelectStoreEvent);
  type.Field("SelectPlayEvent", &NotEnoughtCurrencyDialogController::SelectPlayEvent);
}

void NotEnoughtCurrencyDialogController::OnCreate() {
  // Without an app context there is no wallet to listen to, and the controller stays silent.
  if (!AppContext::Instance) return;
  Ref<WalletManager> wallet = AppContext::Instance->UserDataModule->Wallet;
  wallet->NotEnoughEvent.Add(this, &NotEnoughtCurrencyDialogController::OnNotEnough);
  wallet->NotEnoughCustomEvent.Add(this, &NotEnoughtCurrencyDialogController::OnNotEnoughCustom);
}

NotEnoughtMoneyPopup* NotEnoughtCurrencyDialogController::Build() {
  // Checked before the old popup is destroyed, so a disabled controller neither opens a popup nor
  // takes away the one that is there.
  if (!EnabledAndActive()) return nullptr;
  // A second shortage replaces the first popup instead of stacking another on top.
  if (_instance) _instance->Destroy();
  DialogPopup* dialog = nullptr;
  if (!Vask::UISystem::DialogPopupBuilder::TryBuild(PopupAsset, dialog)) return nullptr;
  _instance = dialog;
  return dialog->Get<NotEnoughtMoneyPopup>();
}

void NotEnoughtCurrencyDialogController::OnNotEnough(int need, int have, std::string id) {
  NotEnoughtMoneyPopup* popup = Build();
  if (!popup) return;
  // Playing is offered for money alone: with CanBuy and CanPlay both set, a lack of gold can still
  // bring up the store button but not the play button.
  popup->SetData({need, have, id, CanBuy, CanPlay && CurrencyTypesUtil::EqualsId(id, CurrencyTypes::Money)});
  auto handOn = [this](SceneEvent<std::string>& click, const SceneEvent<CurrencyTypes>& choice) {
    // choice refers to one of the controller's own events, not to a local, so it remains valid
    // after handOn has returned.
    click.Add(this, [&choice](const std::string& currencyId) {
      // An id that names none of the CurrencyTypes raises nothing; the popup has closed all the
      // same.
      if (CurrencyTypes currency; CurrencyTypesUtil::TryParseId(currencyId, currency)) choice.Raise(currency);
    });
  };
  handOn(popup->ClickOkEvent, SelectOkEvent);
  handOn(popup->ClickStoreEvent, SelectStoreEvent);
  handOn(popup->ClickPlayEvent, SelectPlayEvent);
  // Shown last, when the texts, the buttons and the listeners are in place.
  _instance->Show();
}

void NotEnoughtCurrencyDialogController::OnNotEnoughCustom(int need, int have, std::string name, Ref<Texture> icon) {
  NotEnoughtMoneyPopup* popup = Build();
  if (!popup) return;
  popup->SetDataCustom(need, have, name, icon.Get());
  _instance->Show();
}
