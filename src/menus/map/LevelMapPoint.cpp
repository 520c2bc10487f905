#include "menus/map/LevelMapPoint.h"

#include "core/screens/Map2DView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "menus/widgets/StateSwitchers.h"
#include "missions/campaign/LocationsService.h"

void LevelMapPoint::Describe(Type<LevelMapPoint>& type) {
  type.Base<SelectableObject>();
  type.Field("Mission", &LevelMapPoint::Mission);
  type.Field("ActivateIsComplete", &LevelMapPoint::ActivateIsComplete);
  type.Field("Active", &LevelMapPoint::Active);
  type.Field("Locked", &LevelMapPoint::Locked);
  type.Field("ProgressRoot", &LevelMapPoint::ProgressRoot);
  type.Field("NameView", &LevelMapPoint::NameView);
  type.Field("ProgressBarView", &LevelMapPoint::ProgressBarView);
  type.Field("ProgressTextView", &LevelMapPoint::ProgressTextView);
  type.Field("CompletedProgressTextScale", &LevelMapPoint::CompletedProgressTextScale);
  type.Field("Stations", &LevelMapPoint::Stations);
  type.Operation("OnClick", &LevelMapPoint::OnClick);
  type.Operation("CompliteAll", &LevelMapPoint::CompliteAll);
  type.Operation("UnCompliteAll", &LevelMapPoint::UnCompliteAll);
}

bool LevelMapPoint::IsComplete() const { return LocationsService::IsMissionComplete(Mission.Get()); }

bool LevelMapPoint::IsAvailable() const {
  for (size_t i = 0; i < ActivateIsComplete.size(); ++i) {
    if (!ActivateIsComplete[i]) Log::Error(format("ActivateIsComplete {} is null", i), this);
    else if (!ActivateIsComplete[i]->IsComplete()) return false;
  }
  return true;
}

void LevelMapPoint::Init(LocationSO* location, MissionSO* mission) {
  Location = location;
  Mission = mission;
  UpdateState();
}

void LevelMapPoint::UpdateState() {
  CanSelect = Mission && !Mission->Levels.empty() && IsAvailable();
  Active->SetActive(CanSelect);
  Locked->SetActive(!CanSelect);
  ProgressRoot->SetActive(CanSelect);
  if (const LevelInfoSO* next = LocationsService::GetCurrentLevel(Mission.Get()); next && NameView)
    NameView->SetText(next->Name);
  if (CanSelect) {
    DrawProgress();
    return DrawStations();
  }
  ProgressBarView->FillAmount = 0;
  ProgressTextView->SetText("-/-");
  if (IsSelected()) Deselect();
}

void LevelMapPoint::DrawProgress() {
  ProgressBarView->FillAmount = LocationsService::GetMissionProgress(Mission.Get());
  if (IsComplete() && Mission->Levels.size() > 1)
    ProgressTextView->SetText(format("<size={}px>∞</size>", ProgressTextView->FontSize * CompletedProgressTextScale));
  else
    ProgressTextView->SetText(
        format("{}/{}", LocationsService::GetCompletedLevelCount(Mission.Get()), Mission->Levels.size()));
}

void LevelMapPoint::DrawStations() {
  const int next = LocationsService::GetMissionLevelIndex(Mission.Get());
  for (int i = 0; i < int(Stations.size()); ++i) {
    ActiveStateSwitcher& station = *Stations[size_t(i)];
    station.Self()->SetActive(i < int(Mission->Levels.size()));
    station.SelectState(i == next                                                    ? "next"
                        : LocationsService::IsMissionLevelComplete(Mission.Get(), i) ? "won"
                                                                                     : "ahead");
    if (i != next) continue;
    Ref map = Self()->GetInParents<Vask::Map2DView::Map2DContentRoot>(true);
    map->SetPointPosition(Self(), engine::RectTransform::Of(station.Self())->AnchoredPosition() / map->ScaleValue);
  }
}

std::string LevelMapPoint::AboutStation(int index) const {
  auto name = [this](int level) { return Mission->Levels.at(size_t(level))->Name; };
  if (!LocationsService::IsMissionLevelComplete(Mission.Get(), index))
    return format("Win {} first\nto unlock {}", name(index - 1), name(index));
  if (!IsComplete())
    return format("You have won {}\nReplays begin after mission {}", name(index), Mission->Levels.size());
  return format("You have won {}\nThe next replay is {}", name(index),
                name(LocationsService::GetMissionLevelIndex(Mission.Get())));
}

void LevelMapPoint::CompliteAll() { LocationsService::CompleteAllMissionLevels(Location.Get(), Mission.Get()); }
void LevelMapPoint::UnCompliteAll() { LocationsService::ResetMission(Location.Get(), Mission.Get()); }
