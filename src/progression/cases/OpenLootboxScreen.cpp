/*
 * Runs the opening of a case from the first click to the claim. Init resets the screen, OpenClick
 * starts the one routine that grants the loot, waits for the film, reveals the cards and then
 * lists them all, and Claim closes the popup. The buttons and the film only set flags, which the
 * routine looks at once a frame. CaseOpener puts the same screen into a dialog for a case that has
 * no slot; its settings and Init must come before the dialog is shown.
 */
#include "progression/cases/OpenLootboxScreen.h"

#include "engine/video/VideoPlayer.h"
#include "items/rewards/RewardDataApplyer.h"
#include "menus/graphics/ImageVideo.h"
#include "menus/results/RewardsBlockView.h"
#include "progression/cases/CaseDialogs.h"
#include "progression/cases/RewardCardView.h"

using GameRewards::RewardData;

namespace {

constexpr float PauseBetweenCards = 0.5f;  // seconds

}  // namespace

void OpenLootboxScreen::Describe(Type<OpenLootboxScreen>& type) {
  type.Base<CasePopup>();
  type.Field("OpenVideoView", &OpenLootboxScreen::OpenVideoView);
  type.Field("OpenVideoEvent", &OpenLootboxScreen::OpenVideoEvent);
  type.Field("HeaderBlock", &OpenLootboxScreen::HeaderBlock);
  type.Field("RareTypeText", &OpenLootboxScreen::RareTypeText);
  type.Field("BoxTypeText", &OpenLootboxScreen::BoxTypeText);
  type.Field("AutoOpenOnEnable", &OpenLootboxScreen::AutoOpenOnEnable);
  type.Field("CardViewContainer", &OpenLootboxScreen::CardViewContainer);
  type.Field("CardViewTemplate", &OpenLootboxScreen::CardViewTemplate);
  type.Field("SkipControll", &OpenLootboxScreen::SkipControll);
  type.Field("ControllsBlock", &OpenLootboxScreen::ControllsBlock);
  type.Field("StartScreen", &OpenLootboxScreen::StartScreen);
  type.Field("WaitScreen", &OpenLootboxScreen::WaitScreen);
  type.Field("GetRewardScreen", &OpenLootboxScreen::GetRewardScreen);
  type.Field("OpenedEvent", &OpenLootboxScreen::OpenedEvent);
  type.Field("EndEvent", &OpenLootboxScreen::EndEvent);
  type.Operation("OpenClick", &OpenLootboxScreen::OpenClick);
  type.Operation("OnOpenVideoEnd", &OpenLootboxScreen::OnOpenVideoEnd);
  type.Operation("RewardNextClick", &OpenLootboxScreen::RewardNextClick);
  type.Operation("RewardsSkipClick", &OpenLootboxScreen::RewardsSkipClick);
  type.Operation("Claim", &OpenLootboxScreen::Claim);
}

// Brings the screen back to its start, so that it can be used for another case. The routines are
// stopped before the flags are cleared; an earlier opening would otherwise go on with the flags of
// the new one.
void OpenLootboxScreen::OnInit() {
  OpenVideoView->TryInit();
  StopAllRoutines();
  // Emptied here because the handler is added again below; a second Init would otherwise leave
  // two.
  OpenVideoEvent->Event.Clear();
  for (Object* part : {RewardsBlock->Self(), ControllsBlock.Get(), SkipControll.Get()}) part->SetActive(false);
  RewardsBlock->ClearItems();
  for (Object* card : CardViewContainer->Children()) Object::Destroy(card);
  _videoEnd = _rewardsOpeningStarted = _rewardOpenNext = _rewardsOpeningSkip = false;
  StartScreen->ShowImmediate();

  OpenVideoView->SetVideo(Kind().OpenVideoClip.Get());
  OpenVideoEvent->Event.Add(this, &OpenLootboxScreen::OnOpenVideoEnd);
  RareTypeText->SetText(Kind().GetName());
  BoxTypeText->SetText(Kind().BoxType);
  RareTypeText->Color = BoxTypeText->Color = Kind().GetRarityColor();
  HeaderBlock->SetActive(true);
}

void OpenLootboxScreen::OnEnable() {
  if (AutoOpenOnEnable) OpenClick();
}

void OpenLootboxScreen::OpenClick() {
  // The order matters: a click on an inactive screen returns before the flag is set, so it doesn't
  // use up the one opening.
  if (!Self()->Active() || std::exchange(_rewardsOpeningStarted, true)) return;
  StartRoutine(OpenIE());
}

// Rolls the table once and returns what was granted, so the cards show exactly that. OpenedEvent
// comes last: its listeners, such as the one that clears the flag of a paid opening, run when the
// rewards are applied and the case is marked as opened.
std::vector<RewardData> OpenLootboxScreen::Grant() {
  const LootboxDataSO& kind = Kind();
  std::vector<RewardData> rewards;
  for (const LootboxItem& entry : kind.GenDroppedItems())
    for (const GameRewards::RewardItem& item : entry.DroppedRewards) rewards.push_back(item.GetReward());
  for (const RewardData& reward : rewards) GameRewards::RewardDataApplyer::ApplyReward(reward, kind.Key);
  SetOpenedCase();
  OpenedEvent.Raise();
  return rewards;
}

Routine OpenLootboxScreen::OpenIE() {
  WaitScreen->Show();
  const std::vector<RewardData> rewards = Grant();
  OpenVideoView->Play();
  // Without a clip neither the film's event nor its loop point would come, and the wait below
  // would not end.
  if (!OpenVideoView->Player->Clip()) _videoEnd = true;
  OpenVideoView->LoopPointReachedEvent.Add(this, [this](int64_t) { _videoEnd = true; });  // one too short for its event
  while (!_videoEnd) co_await NextFrame();

  SkipControll->SetActive(true);
  // A skip doesn't leave this loop; the cards that remain are made and destroyed without a wait.
  // With no rewards it goes straight on to the empty list.
  for (const RewardData& reward : rewards) co_await RevealIE(reward);

  RewardsBlock->Self()->SetActive(true);
  for (const RewardData& reward : rewards) RewardsBlock->AddNewItem(RewardItemViewTemplate.Get())->SetData(reward);
  co_await NextFrame();
  RewardsBlock->ScrollToEnd();
  SkipControll->SetActive(false);
  ControllsBlock->SetActive(true);
}

Routine OpenLootboxScreen::RevealIE(const RewardData& reward) {
  // The container is off while the card is made and filled, so the card first appears with its
  // data in place.
  CardViewContainer->SetActive(false);
  const Ref<RewardCardView> card = Object::Instantiate(CardViewTemplate.Get(), CardViewContainer.Get());
  card->SetData(reward);
  CardViewContainer->SetActive(true);
  // Forgets a click made during the film or the pause, which would otherwise dismiss this card at
  // once. The skip flag isn't cleared, as it holds for all cards still to come.
  _rewardOpenNext = false;
  GetRewardScreen->Show();
  while (!_rewardOpenNext && !_rewardsOpeningSkip) co_await NextFrame();
  Object::Destroy(card->Self());
  WaitScreen->Show();
  if (!_rewardsOpeningSkip) co_await Seconds(PauseBetweenCards);
}

void OpenLootboxScreen::EndOpening() {
  HidePopup();
  EndEvent.Raise();
}

void CaseOpener::Describe(Type<CaseOpener>& type) {
  type.Field("OpenScreen", &CaseOpener::OpenScreen);
  type.Field("Placement", &CaseOpener::Placement);
  // The cast picks the overload that takes just the kind, as the name alone would be ambiguous.
  type.Operation("OpenCase", static_cast<void (CaseOpener::*)(LootboxDataSO*)>(&CaseOpener::OpenCase));
}

void CaseOpener::OpenCase(LootboxDataSO* lootboxData, CaseData::UnlockTypes unlockType, int price, bool autoOpen) {
  // The first flag covers the time until the dialog is built, the second the time after that.
  if (_waitPopup || _currentPopup) return;
  const std::shared_ptr<CaseData> item = BuildCase(lootboxData);
  item->UnlockType = unlockType;
  item->UnlockPrice = price;
  // Set before the request, because the callback clears it; when no dialog comes, the next call
  // may try again.
  _waitPopup = true;
  BuildDialogFor(this, OpenScreen, [this, item, autoOpen](Vask::UISystem::DialogPopup* dialog) {
    _waitPopup = false;
    if (!dialog) return;
    _currentPopup = dialog;
    if (auto* screen = dialog->PopupView->Get<OpenLootboxScreen>()) {
      // Has to be set before Show, since OnEnable reads it, and an opening that starts there needs
      // the case from Init.
      screen->AutoOpenOnEnable = autoOpen;
      screen->SetPlacement(Placement);
      screen->Init(item);
      screen->EndEvent.Add(this, &CaseOpener::OnCaseOpened);
    }
    dialog->Show();
  });
}

void CaseOpener::OnCaseOpened() {
  if (_currentPopup) _currentPopup->Hide();
}
