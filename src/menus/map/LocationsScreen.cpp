#include "menus/map/LocationsScreen.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "missions/campaign/MissionContext.h"
#include "missions/loading/SceneLoaderController.h"

void LocationsScreen::Describe(Type<LocationsScreen>& type) {
  type.Field("Loader", &LocationsScreen::Loader);
  type.Operation("PlayMission", &LocationsScreen::PlayMission);
  type.Operation("PlayDefaultMission", &LocationsScreen::PlayDefaultMission);
}

void LocationsScreen::PlayMission(LocationSO* location, MissionSO* mission, LevelInfoSO* level) {
  if (!level) return;
  MissionContext::Select(location, mission, level);
  Loader->Load(level->SceneName);
  StartMissionEvent.Raise(mission);
}

void LocationsScreen::PlayDefaultMission() {
  LocationSO* location = nullptr;
  MissionSO* mission = LocationsService::GetDefaultMission(location);
  PlayMission(location, mission, LocationsService::GetCurrentLevel(mission));
}

void NextLevelView::Describe(Type<NextLevelView>& type) {
  type.Field("Texts", &NextLevelView::Texts);
  type.Field("Picture", &NextLevelView::Picture);
}

void NextLevelView::OnCreate() {
  LocationSO* location = nullptr;
  MissionSO* mission = LocationsService::GetDefaultMission(location);
  LevelInfoSO* level = LocationsService::GetCurrentLevel(mission);
  if (!level) return;
  if (Picture && level->Picture) Picture->Sprite = level->Picture;
  int pay = 0;
  for (const GameRewards::RewardItem& item : level->GetRewardItems())
    if (auto reward = item.GetReward(); reward.ItemType == GameRewards::RewardData::RewardTypes::Currency &&
                                        reward.CurrencyType == GamePurchases::CurrencyTypes::Money)
      pay += reward.Count;
  const std::pair<std::string_view, std::string> fills[] = {
      {"{number}", std::to_string(LocationsService::GetMissionLevelIndex(mission) + 1)},
      {"{name}", level->Name},
      {"{pay}", engine::Grouped(pay)}};
  for (const Ref<engine::Text>& text : Texts)
    for (const auto& [mark, value] : fills)
      if (size_t at = text->Value.find(mark); at != std::string::npos) text->Value.replace(at, mark.size(), value);
}
