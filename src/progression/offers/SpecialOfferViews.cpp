/*
 * Fills in an offer's views and decides when its close button appears. The charm view is filled
 * from outside through SetData, while the weapon view fills itself on being enabled. The close
 * button goes from OnEnable either straight to Reveal or through DelayIE, which ends in Reveal
 * too. Reveal notes the showing in _isShowed for this instance and in the preferences for later
 * ones.
 */
#include "progression/offers/SpecialOfferViews.h"

#include "engine/data/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "weapons/base/WeaponDataSO.h"

using engine::Preferences;

// --- SpecialOfferRandomCharmDialog ---
void SpecialOfferRandomCharmDialog::SetData(ItemDataSO* charm) {
  // Must not be null; kept so that Charm can hand it back.
  _charm = charm;
  const ItemShopData& shop = _charm->ShopData;
  IconView->Sprite = shop.Icon;
  NameView->SetText("CHARM: " + engine::ToUpper(shop.Name));
  PriceView->SetText(std::to_string(shop.Price.Value));
}

ItemDataSO* SpecialOfferRandomCharmDialog::Charm() const { return _charm.Get(); }

void SpecialOfferRandomCharmDialog::Describe(Type<SpecialOfferRandomCharmDialog>& type) {
  using Me = SpecialOfferRandomCharmDialog;
  type.Field("IconView", &Me::IconView);
  type.Field("NameView", &Me::NameView);
  type.Field("PriceView", &Me::PriceView);
  type.Operation("SetData", &Me::SetData);
}

// --- SpecialOfferWeaponItem ---
void SpecialOfferWeaponItem::OnEnable() {
  if (!WeaponData) return;
  NameView->SetText(engine::ToUpper(WeaponData->ShopData.Name));
  DamageView->SetText(std::to_string(WeaponData->GetTotalDamage()));
}

void SpecialOfferWeaponItem::Describe(Type<SpecialOfferWeaponItem>& type) {
  type.Field("WeaponData", &SpecialOfferWeaponItem::WeaponData);
  type.Field("NameView", &SpecialOfferWeaponItem::NameView);
  type.Field("DamageView", &SpecialOfferWeaponItem::DamageView);
}

// --- SpecialOfferCloseButtonController ---
void SpecialOfferCloseButtonController::OnEnable() {
  CloseButton->Self()->SetActive(false);
  if (Loader) Loader->Self()->SetActive(true);
  if (!OfferDialogRoot) Log::Error("OfferDialogRoot is null", this);
  // The stored 1 counts only with DelayOnlyFirstShow. OfferDialogRoot is tested first because Key
  // reads its name.
  const bool waits = OfferDialogRoot && ShowDelay && !(DelayOnlyFirstShow && Preferences::GetInt(Key()) == 1);
  // An instance that has shown its button doesn't wait again. Being disabled during the wait
  // leaves _isShowed false, so the next OnEnable starts the wait from 0.
  if (waits && !_isShowed && ShowDelayTime > 0) StartRoutine(DelayIE());
  else Reveal();
}

Routine SpecialOfferCloseButtonController::DelayIE() {
  for (float progress = 0; progress < 1; co_await NextFrame())
    Loader->FillAmount = progress = engine::Advance(progress, Clock::GameStep(), ShowDelayTime);
  Reveal();
}

void SpecialOfferCloseButtonController::Reveal() {
  CloseButton->Self()->SetActive(true);
  if (Loader) Loader->Self()->SetActive(false);
  _isShowed = true;
  if (OfferDialogRoot) Preferences::SetInt(Key(), 1);
}

void SpecialOfferCloseButtonController::ResetAll() { Preferences::SetInt(Key(), 0); }

// Cuts off the suffix of an instantiated copy: "Sale(Clone)" and "Sale" both give
// "Sale_dialog_firstShowed". Without the suffix, find returns npos and substr keeps the whole
// name.
std::string SpecialOfferCloseButtonController::Key() const {
  const std::string& name = OfferDialogRoot->Name;
  return name.substr(0, name.find("(Clone)")) + "_dialog_firstShowed";
}

void SpecialOfferCloseButtonController::Describe(Type<SpecialOfferCloseButtonController>& type) {
  using Me = SpecialOfferCloseButtonController;
  type.Field("OfferDialogRoot", &Me::OfferDialogRoot);
  type.Field("CloseButton", &Me::CloseButton);
  type.Field("Loader", &Me::Loader);
  type.Field("ShowDelay", &Me::ShowDelay);
  type.Field("ShowDelayTime", &Me::ShowDelayTime);
  type.Field("DelayOnlyFirstShow", &Me::DelayOnlyFirstShow);
  type.Operation("ResetAll", &Me::ResetAll);
}
