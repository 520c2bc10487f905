/*
 * Lets the player decide about one offered case and carries the decision out. Taking and replacing
 * only note a slot and set Result; the case moves when the owner calls ApplyTake. Buying charges
 * the wallet, or uses an opening already paid for, and shows the opening screen, which grants the
 * loot itself. _waitDialog keeps these ways apart while a dialog is coming or open.
 * CasePopupReplace is the dialog for replacing: it reports the slot first and replies after that.
 */
#include "progression/cases/TakeCaseBlock.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "progression/cases/CaseDialogs.h"
#include "progression/cases/CaseSlotView.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/OpenLootboxScreen.h"
#include "shop/pages/Till.h"

using Vask::UISystem::DialogPopup;

void TakeCaseBlock::Describe(Type<TakeCaseBlock>& type) {
  type.Field("ReplaceDialogAsset", &TakeCaseBlock::ReplaceDialogAsset);
  type.Field("OpenDialogAsset", &TakeCaseBlock::OpenDialogAsset);
  type.Field("NotEnoughtDialogAsset", &TakeCaseBlock::NotEnoughtDialogAsset);
  type.Field("CaseIconView", &TakeCaseBlock::CaseIconView);
  type.Field("PriceView", &TakeCaseBlock::PriceView);
  type.Field("DiscountView", &TakeCaseBlock::DiscountView);
  type.Field("ReplaceView", &TakeCaseBlock::ReplaceView);
  type.Field("BuyButton", &TakeCaseBlock::BuyButton);
  type.Field("TakeView", &TakeCaseBlock::TakeView);
  type.Field("OpenNowDiscount", &TakeCaseBlock::OpenNowDiscount);
  type.Field("Placement", &TakeCaseBlock::Placement);
  type.Operation("TryTakeCase", &TakeCaseBlock::TryTakeCase);
  type.Operation("StartReplaceClick", &TakeCaseBlock::StartReplaceClick);
  type.Operation("Buy", &TakeCaseBlock::Buy);
  type.Operation("SkipCase", &TakeCaseBlock::SkipCase);
  type.Operation("OnReplaced", &TakeCaseBlock::OnReplaced);
  type.Operation("ApplyTake", &TakeCaseBlock::ApplyTake);
}

// Reads the kind from the current case, so it needs a SetCase before it and no successful
// ApplyTake since.
const LootboxDataSO& TakeCaseBlock::Kind() const { return *Ref<LootboxDataSO>(_case ? _case->GetLootData() : nullptr); }
CasesManager& TakeCaseBlock::Manager() { return *Ref(Scenes::FindFirst<CasesManager>()); }
// OpenNowDiscount is the share that is paid, not the share taken off: 0.25 of 200 costs 50.
// Fractions are dropped, so half of 25 is 12.
int TakeCaseBlock::GetDiscountPrice() const { return int(OpenNowDiscount * float(Kind().OpenNowPrice.Value)); }
bool TakeCaseBlock::IsFreeSlotExist() const { return Manager().FreeSlotExist(); }

// Clears every trace of the last choice. A slot left in _targetSlot would make Buy refuse, and a
// _waitDialog left set would block all the ways but skipping.
void TakeCaseBlock::SetCase(std::shared_ptr<CaseData> newCase) {
  _case = std::move(newCase);
  Result = TakeResult::None;
  _targetSlot = -1;
  _replace = _waitDialog = false;
  CaseIconView->Sprite = Kind().Icon;
  ShowReplaceView(false);
  BuyButton->SetActive(true);
  PriceView->SetNumber(Kind().OpenNowPrice.Value);
  DiscountView->SetNumber(GetDiscountPrice());
}

void TakeCaseBlock::ShowReplaceView(bool shown) {
  ReplaceView->SetActive(shown);
  if (TakeView) TakeView->SetActive(!shown);
}

void TakeCaseBlock::EnableReplaceControlls() {
  ShowReplaceView(true);
  BuyButton->SetActive(true);
}

bool TakeCaseBlock::TryTakeCase() {
  if (_waitDialog) return false;  // it is being opened
  if (!IsFreeSlotExist()) {
    EnableReplaceControlls();
    return false;
  }
  _targetSlot = Manager().GetFreeSlot();
  _replace = false;
  Result = TakeResult::Take;
  return true;
}

void TakeCaseBlock::StartReplaceClick() {
  if (!_case || std::exchange(_waitDialog, true)) return;  // none: it is in its slot already
  // The dialog may arrive later, so the callback holds the case itself and doesn't rely on _case
  // still being there.
  BuildDialogFor(this, ReplaceDialogAsset, [this, offered = _case](DialogPopup* dialog) {
    if (!dialog) {
      _waitDialog = false;
      return;
    }
    const Ref<CasePopupReplace> popup = dialog->PopupView->Get<CasePopupReplace>();
    dialog->Show();
    // Gives the other ways back when the player closes the dialog without a choice.
    dialog->HideEvent.Add(this, [this] { _waitDialog = false; });
    dialog->ResultEvent.Add(this, [this](int reply) {
      if (reply == 1) OnReplaced();
    });
    popup->Init(*offered);
    // Raised before the reply, so the slot is known by the time Result becomes Replace. A slot of
    // -1 is turned down later by ApplyTake.
    popup->ReplaceEvent.Add(this, [this](int slot) { _targetSlot = slot, _replace = true; });
  });
}

void TakeCaseBlock::Buy() {
  // A noted slot means the case is already being taken or replaced, so it can't be bought as well.
  if (_notEnoughDialog || _waitDialog || _targetSlot != -1) return;
  const LootboxDataSO& kind = Kind();
  const GamePurchases::PriceItem price{kind.OpenNowPrice.Type, GetDiscountPrice()};
  // The flag is asked first, so an opening that is already paid for doesn't reach the till.
  if (CasesManager::GetNeedOpenFlag(kind.Key) ||
      Till::TryCharge(price, kind.Key, Placement, Till::SpendActions::open_now)) {
    // Stays set until the loot is granted. If the dialog fails or the game ends before that, the
    // next Buy for this kind is free.
    CasesManager::SetNeedOpenFlag(kind.Key, true);
    BuyButton->SetActive(false);
    return OpenNow();
  }
  DialogPopup* dialog = nullptr;
  if (NotEnoughtDialogAsset.Key.empty() || !Vask::UISystem::DialogPopupBuilder::TryBuild(NotEnoughtDialogAsset, dialog))
    return;
  _notEnoughDialog = dialog;
  dialog->Show();
}

void TakeCaseBlock::OpenNow() {
  // Stays set after a successful build until the next SetCase, so a case that is being opened
  // can't also go into a slot.
  _waitDialog = true;
  BuildDialogFor(this, OpenDialogAsset, [this](DialogPopup* dialog) {
    if (!dialog) {
      _waitDialog = false;
      return BuyButton->SetActive(true);
    }
    const Ref<OpenLootboxScreen> screen = dialog->PopupView->Get<OpenLootboxScreen>();
    screen->SetPlacement(Placement);
    screen->Init(_case);
    // Tied to the screen and holding copies of the key and the callback, so it still works when
    // this block is gone.
    screen->OpenedEvent.Add(screen.Get(), [key = Kind().Key, opened = Opened] {
      CasesManager::SetNeedOpenFlag(key, false);
      if (opened) opened();
    });
    // Comes with the claim, later than the grant, so the owner keeps the offer open while the
    // cards are shown.
    screen->EndEvent.Add(this, [this] { Result = TakeResult::Buy; });
    dialog->Show();
  });
}

// After Buy no slot is noted, so this returns false. Moving the case out of _case makes a second
// call return false too, so one case can't fill two slots.
bool TakeCaseBlock::ApplyTake() {
  if (_targetSlot == -1 || !_case || (!_replace && !IsFreeSlotExist())) return false;
  if (_replace) Manager().SetToSlot(_targetSlot, std::exchange(_case, nullptr));
  else Manager().AddToFreeSlot(std::exchange(_case, nullptr));
  return true;
}

void CasePopupReplace::Describe(Type<CasePopupReplace>& type) {
  type.Field("Controller", &CasePopupReplace::Controller);
  type.Field("CaseNameView", &CasePopupReplace::CaseNameView);
  type.Field("CaseIconView", &CasePopupReplace::CaseIconView);
  type.Field("PointerView", &CasePopupReplace::PointerView);
  type.Field("ReplaceControlls", &CasePopupReplace::ReplaceControlls);
  type.Field("ReplaceEvent", &CasePopupReplace::ReplaceEvent);
  type.Operation("OnSlotSelect", &CasePopupReplace::OnSlotSelect);
  type.Operation("Replace", &CasePopupReplace::Replace);
  type.Operation("HidePopup", &CasePopupReplace::HidePopup);
}

void CasePopupReplace::Init(const CaseData& newCase) {
  const Ref<LootboxDataSO> kind = newCase.GetLootData();
  Controller->SelectSlotEvent.Add(this, &CasePopupReplace::OnSlotSelect);
  // Nothing is chosen yet: hides the pointer and the controls until a slot is selected.
  OnSlotSelect(-1);
  CaseNameView->SetText(kind->GetName());
  CaseNameView->Color = kind->GetRarityColor();
  CaseIconView->Sprite = kind->Icon;
}

// An index outside the views, such as -1, or 4 when there are four, hides the pointer and the
// controls.
void CasePopupReplace::OnSlotSelect(int slotIndex) {
  const bool chosen = slotIndex >= 0 && slotIndex < std::ssize(Controller->SlotViews);
  if (chosen) PointerView->Self()->SetPosition(Controller->SlotViews[size_t(slotIndex)]->Self()->Position());
  PointerView->Self()->SetActive(chosen);
  ReplaceControlls->SetActive(chosen);
}

void CasePopupReplace::Replace() {
  ReplaceEvent.Raise(Controller->SelectedSlotIndex);
  HidePopup(1);
}

void CasePopupReplace::HidePopup(int reply) {
  const Ref<DialogPopup> dialog = Self()->GetInParents<DialogPopup>(true);
  // The reply goes out before the dialog hides, so the choice is recorded before the block is free
  // for another.
  dialog->Reply(reply);
  dialog->Hide();
}
