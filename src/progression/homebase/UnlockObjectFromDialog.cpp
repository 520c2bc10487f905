/*
 * Offers a part of the base in a dialog. One component opens the dialog and hides it on a negative
 * result; the other shows the price and sells the key. They don't call each other: a sale is told
 * through BuyEvent.
 */
#include "progression/homebase/UnlockObjectFromDialog.h"

#include "core/screens/DialogPopupBuilder.h"
#include "core/startup/AppContext.h"
#include "engine/ui/Text.h"
#include "items/ownership/PurchasesManager.h"
#include "shop/pages/Till.h"

using namespace Vask::UISystem;

void UnlockObjectFromDialog::OpenDialog() {
  DialogPopup* dialog = nullptr;
  if (!DialogPopupBuilder::TryBuild(Dialog, dialog)) return;
  _dialog = dialog;
  dialog->Show();
  dialog->ResultEvent.Add(this, &UnlockObjectFromDialog::OnResult);
}

void UnlockObjectFromDialog::OnResult(int result) {
  // Results from 0 up leave the dialog as it is. The reference is tested because the dialog may be
  // gone when the result comes.
  if (result < 0 && _dialog) _dialog->Hide();
}

void UnlockObjectFromDialog::Describe(Type<UnlockObjectFromDialog>& type) {
  using Me = UnlockObjectFromDialog;
  type.Field("Dialog", &Me::Dialog);
  type.Operation("OpenDialog", &Me::OpenDialog);
}

void BaseObjectOffer::OnCreate() { PriceView->SetText(std::to_string(Price)); }

void BaseObjectOffer::Buy() {
  auto& owned = *AppContext::Instance->Purchases;
  // The order matters: an owned key stops before TryCharge, so it isn't paid for twice, and Buy
  // and the event follow only a charge that succeeded.
  if (owned.IsPurchased(Key) || !Till::TryCharge({Currency, Price}, Key, "base")) return;
  owned.Buy(Key);
  BuyEvent.Raise();
}

void BaseObjectOffer::Describe(Type<BaseObjectOffer>& type) {
  using Me = BaseObjectOffer;
  type.Field("Key", &Me::Key);
  type.Field("Currency", &Me::Currency);
  type.Field("Price", &Me::Price);
  type.Field("PriceView", &Me::PriceView);
  type.Field("BuyEvent", &Me::BuyEvent);
  type.Operation("Buy", &Me::Buy);
}
