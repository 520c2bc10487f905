/*
 * Offers the cases that wait among the player's items, one dialog after another. Refresh keeps the
 * counter and the stored number up to date, and OnStart asks for attention when more wait than
 * last time or a paid one is unopened. Offer runs a single routine: it shows the best case, waits
 * for the block's Result, and goes on while cases are taken and another is due. A case leaves the
 * items when it reaches a slot or its loot is granted.
 */
#include "progression/cases/WonCases.h"

#include "core/attention/AttentionController.h"
#include "core/save/RuntimeData.h"
#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/Text.h"
#include "items/catalogue/ItemsRepository.h"
#include "progression/cases/CasesManager.h"
#include "progression/cases/TakeCaseBlock.h"
#include "shop/pages/Till.h"

using Vask::UISystem::DialogPopup;

namespace {

constexpr std::string_view SeenKey = "WonCases_Seen";  // in RuntimeData: how many waited when the menu was last there

int CountWaiting() {
  int waiting = 0;
  for (const LootboxDataSO* kind : ItemsRepository::GetAllFromType<LootboxDataSO>())
    waiting = AddCapped(waiting, Till::Equipment().GetItemCount(kind->Key));
  return waiting;
}

}  // namespace

void WonCases::Describe(Type<WonCases>& type) {
  type.Implements<IAttentionRequest>();
  type.Field("Manager", &WonCases::Manager);
  type.Field("OfferDialog", &WonCases::OfferDialog);
  type.Field("WaitingView", &WonCases::WaitingView);
  type.Field("CountView", &WonCases::CountView);
  type.Field("TakenEvent", &WonCases::TakenEvent);
  type.Operation("Offer", &WonCases::Offer);
  type.Operation("LetWait", &WonCases::LetWait);
}

void WonCases::OnStart() {
  if (!Till::IsOpen()) return;
  Till::Equipment().EquipChangedEvent.Add(this, &WonCases::Refresh);
  Manager->UpdateEvent.Add(this, &WonCases::Refresh);
  // Must be read before Refresh, which overwrites the stored number. With 2 stored and 3 waiting
  // it is true; with nothing stored the default makes it false.
  const bool wonSince = CountWaiting() > RuntimeData::GetValue(SeenKey, INT32_MAX);
  Refresh();
  if (IsDue() && (wonSince || CasesManager::GetNeedOpenFlag(Next()->Key))) AttentionController::Register(this);
}

void WonCases::OnDestroy() { AttentionController::Unregister(this); }

// A paid kind ranks above any rarity, as the pair compares its flag first. Among equals the first
// found stays, and null means that none waits.
LootboxDataSO* WonCases::Next() const {
  auto rank = [](const LootboxDataSO* kind) {
    return std::pair(CasesManager::GetNeedOpenFlag(kind->Key), kind->ShopData.RarityType);
  };
  LootboxDataSO* best = nullptr;
  for (LootboxDataSO* kind : ItemsRepository::GetAllFromType<LootboxDataSO>())
    if (Till::Equipment().GetItemCount(kind->Key) > 0 && (!best || rank(kind) > rank(best))) best = kind;
  return best;
}

// A paid case is opened and not stored, so it is due even with no free slot.
bool WonCases::IsDue() const {
  const LootboxDataSO* next = Next();
  return next && (Manager->FreeSlotExist() || CasesManager::GetNeedOpenFlag(next->Key));
}

void WonCases::Refresh() {
  const int waiting = CountWaiting();
  RuntimeData::Update(SeenKey, waiting);
  WaitingView->SetActive(waiting > 0);
  CountView->SetText(format("SEE {} NEW CASE{}", waiting, waiting == 1 ? "" : "S"));
}

void WonCases::RequestFocus(std::function<void()> onComplete) {
  // If an offer is already running, Offer starts nothing and that routine calls this when it ends.
  _onComplete = std::move(onComplete);
  Offer();
}

void WonCases::Offer() {
  if (!_offering) _offering = StartRoutine(OfferIE());
}

void WonCases::LetWait() {
  if (_offered) _offered->SkipCase();
}

Routine WonCases::OfferIE() {
  // The first offer needs just a waiting case, so a click with full slots still shows the ways to
  // replace or open it. Later ones also need IsDue. The callee writes goOn through its reference,
  // so a skipped case ends the round.
  for (bool goOn = Next(); goOn; goOn = goOn && IsDue()) co_await OfferOneIE(Next(), goOn);
  if (const std::function<void()> handOn = std::exchange(_onComplete, nullptr)) handOn();
}

Routine WonCases::OfferOneIE(Ref<LootboxDataSO> kind, bool& taken) {
  taken = false;
  DialogPopup* built = nullptr;
  if (!Vask::UISystem::DialogPopupBuilder::TryBuild(OfferDialog, built)) co_return;
  const Ref<DialogPopup> dialog = built;
  const Ref<TakeCaseBlock> block = _offered = dialog->PopupView->Get<TakeCaseBlock>();
  // In the frame in which the case reaches its slot or its loot is granted: both are one write.
  const auto strikeOff = [key = kind->Key] { Till::Equipment().TryUseItem(key, 1); };
  block->SetCase(std::make_shared<CaseData>(kind.Get()));
  block->Opened = strikeOff;
  if (!block->IsFreeSlotExist()) block->EnableReplaceControlls();
  dialog->Show();
  // Goes straight to the opening, as the payment has been made.
  if (CasesManager::GetNeedOpenFlag(kind->Key)) block->Buy();

  while (block && block->Result == TakeCaseBlock::TakeResult::None) co_await NextFrame();
  // The block went away without a choice; taken stays false and the case goes on waiting unless
  // its loot was granted.
  if (!block) co_return;
  taken = block->ApplyTake();
  // For a bought case ApplyTake returned false, and Opened has struck it off already, so it isn't
  // counted twice.
  if (taken) strikeOff(), TakenEvent.Raise();
  // Waits until the dialog is gone, so the next offer isn't built on top of it.
  dialog->Hide();
  while (dialog) co_await NextFrame();
}
