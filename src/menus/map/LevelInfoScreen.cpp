/*
 * Draws the card of one mission level and decides whether its button starts the level or asks
 * first. Show stores the selection and UpdateState draws it and works out the difficulty, which is
 * kept for Play to judge by. Changes of equipment run UpdateState again while the card is shown.
 * From Play the way leads either straight to PlayMissionEvent or through a dialog that loads later
 * and ends in that event, in GoToEquipEvent or in nothing.
 */
#include "menus/map/LevelInfoScreen.h"

#include "core/events/GameEvents.h"
#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/widgets/Button.h"
#include "items/equipment/PlayerEquipment.h"
#include "items/rewards/RewardDataApplyer.h"
#include "items/rewards/RewardItemView.h"
#include "menus/map/DifficultyPointView.h"
#include "menus/map/UpgradeOrRiskDialog.h"
#include "missions/campaign/LocationsService.h"

using Vask::UISystem::DialogPopup;

void LevelInfoScreen::Describe(Type<LevelInfoScreen>& type) {
  type.Field("PopupView", &LevelInfoScreen::PopupView);
  type.Field("NameView", &LevelInfoScreen::NameView);
  type.Field("KindView", &LevelInfoScreen::KindView);
  type.Field("PictureView", &LevelInfoScreen::PictureView);
  type.Field("DefaultPicture", &LevelInfoScreen::DefaultPicture);
  type.Field("RewardViews", &LevelInfoScreen::RewardViews);
  type.Field("DifficultyConfig", &LevelInfoScreen::DifficultyConfig);
  type.Field("DifficultyName", &LevelInfoScreen::DifficultyName);
  type.Field("DifficultyPoints", &LevelInfoScreen::DifficultyPoints);
  type.Field("LacksFirepower", &LevelInfoScreen::LacksFirepower);
  type.Field("LacksHealth", &LevelInfoScreen::LacksHealth);
  type.Field("UpgradeOrRiskAsset", &LevelInfoScreen::UpgradeOrRiskAsset);
  type.Field("PlayButton", &LevelInfoScreen::PlayButton);
  type.Field("PlayMissionEvent", &LevelInfoScreen::PlayMissionEvent);
  type.Operation("Play", &LevelInfoScreen::Play);
}

void LevelInfoScreen::Init(PlayerEquipment* playerEquipment) {
  _playerEquipment = playerEquipment;
  // The handlers stay bound while the card is hidden, so _shown keeps them from redrawing a card
  // that has no selection yet or is closed.
  auto update = [this] {
    if (_shown) UpdateState();
  };
  playerEquipment->EquipChangedEvent.Add(this, update);
  GameEvents::ItemUpgraded.Add(this, update);  // it stays up while he is in the shops
}

void LevelInfoScreen::Show(LocationSO* location, MissionSO* mission, LevelInfoSO* levelInfo, bool isAvailable) {
  // A mission that isn't available leaves the card just as it was, with the former selection still
  // in place.
  if (!isAvailable) return;
  _location = location;
  _mission = mission;
  _levelInfo = levelInfo;
  _shown = true;
  UpdateState();
  PopupView->Show();
}

void LevelInfoScreen::Hide() {
  _shown = false;
  PopupView->Hide(true);
}

void LevelInfoScreen::DrawLevel() {
  NameView->SetText(_levelInfo ? _levelInfo->Name : "");
  PictureView->Sprite = _levelInfo && _levelInfo->Picture ? _levelInfo->Picture : DefaultPicture;
  // The order of the tests matters: a side mission with one level must not be called a finale. For
  // a main mission of five levels whose level index is 1, the last branch writes "MISSION 2 OF 5",
  // or "REPLAY 2 OF 5" if it is complete.
  if (!_mission || !_mission->IsMain) KindView->SetText("SIDE MISSION");
  else if (_mission->Levels.size() < 2) KindView->SetText("FINALE");
  else
    KindView->SetText(format("{} {} OF {}", LocationsService::IsMissionComplete(_mission.Get()) ? "REPLAY" : "MISSION",
                             LocationsService::GetMissionLevelIndex(_mission.Get()) + 1, _mission->Levels.size()));

  std::vector<GameRewards::RewardData> rewards;
  if (_levelInfo) rewards = GameRewards::RewardDataApplyer::StillToGive(_levelInfo->GetRewardItems());
  // With three views and two rewards the third view is switched off; with four rewards the fourth
  // isn't shown.
  for (size_t i = 0; i < RewardViews.size(); ++i) {
    RewardViews[i]->Self()->SetActive(i < rewards.size());
    if (i < rewards.size()) RewardViews[i]->SetData(rewards[i]);
  }
}

DifficultyResult LevelInfoScreen::GetDifficulty() const {
  // Without a level or equipment there is nothing to compare, so the default result stands in.
  if (!_levelInfo || !_playerEquipment) return {};
  return DifficultyConfig->GetDifficulty({.MainTotalDamage = float(_playerEquipment->GetMainTotalDamage()),
                                          .SpecialTotalDamage = float(_playerEquipment->GetSpecialTotalDamage()),
                                          .MainLevelRealization = _levelInfo->MainLevelRealization,
                                          .SpecialLevelRealization = _levelInfo->SpecialLevelRealization,
                                          .TotalPlayerHealth = float(_playerEquipment->GetTotalPlayerHealth()),
                                          .RecommendedHealth = float(_levelInfo->RecommendHealth),
                                          .TotalEnemyHealth = float(_levelInfo->TotalEnemyHealth)});
}

void LevelInfoScreen::UpdateState() {
  DrawLevel();
  // Stored before anything below reads it; IsRisk and the dialog later use this same result, so
  // the question agrees with what the card shows.
  _difficultyResult = GetDifficulty();
  DifficultyPointView::ShowBand(*DifficultyConfig, _difficultyResult.DifficultyIndex, *DifficultyName,
                                DifficultyPoints);
  using Types = LevelDifficultyConfigSO::DifficultyTypes;
  // The hint starts one band before the question does: if DifficultyRisk is 3, index 2 already
  // lights it, while IsRisk holds only from 3 on.
  const bool isHard = _difficultyResult.DifficultyIndex + 1 >= DifficultyConfig->DifficultyRisk;  // or worse
  for (auto [lack, side] : {std::pair(LacksFirepower, Types::Offense), {LacksHealth, Types::Defense}})
    if (lack) lack->SetActive(isHard && _difficultyResult.DifficultyType == side);
  PlayButton->Self()->SetActive(true);
}

void LevelInfoScreen::Play() {
  // Further taps are dropped while the dialog loads, or each would build another one.
  if (!_mission || _dialogWait) return;
  Ref<LevelInfoScreen> self = this;
  // While he is asked, another finger may still swipe on to the next mission.
  auto play = [self, location = _location, mission = _mission, level = _levelInfo] {
    // The reply can come long after the tap, when the card may be gone.
    if (self) self->PlayMissionEvent.Raise(location.Get(), mission.Get(), level.Get());
  };
  if (!IsRisk()) return play();
  _dialogWait = true;
  Vask::UISystem::DialogPopupBuilder::TryBuildAsync(
      UpgradeOrRiskAsset,
      [play](int reply) {
        // Any other reply starts nothing and leaves the card as it is.
        if (reply == UpgradeOrRiskDialog::RiskReply) play();
      },
      [self](bool, DialogPopup* dialog) {
        if (self) self->OnDialogLoaded(dialog);
      });
}

void LevelInfoScreen::OnDialogLoaded(DialogPopup* dialog) {
  // Cleared before the null test; otherwise one failed load would block Play for good.
  _dialogWait = false;
  if (!dialog) return;
  Ref question = dialog->Get<UpgradeOrRiskDialog>();
  // Hooked up and filled before the dialog is shown, so that its first frame has its data and an
  // early tap is heard.
  question->UpgradeRequested.Add(this, [this](ItemDataSO* item) { GoToEquipEvent.Raise(item); });
  question->SetData(
      {DifficultyConfig, _difficultyResult, _levelInfo, _playerEquipment, _levelInfo->UpgradeRecommendation});
  dialog->Show();
}
