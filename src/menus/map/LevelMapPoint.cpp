/*
 * Works out whether a mission on the map can be picked and draws its state. Init ties the point to
 * a mission, and UpdateState derives CanSelect from the mission and the points it depends on, then
 * switches the active and locked looks to match. Progress is read from LocationsService at each
 * update, so a point shows a change only once UpdateState runs again.
 */
#include "menus/map/LevelMapPoint.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "missions/campaign/LocationsService.h"

void LevelMapPoint::Describe(Type<LevelMapPoint>& type) {
  type.Base<SelectableObject>();
  type.Field("Mission", &LevelMapPoint::Mission);
  type.Field("ActivateIsComplete", &LevelMapPoint::ActivateIsComplete);
  type.Field("Active", &LevelMapPoint::Active);
  type.Field("Locked", &LevelMapPoint::Locked);
  type.Field("ProgressRoot", &LevelMapPoint::ProgressRoot);
  type.Field("ProgressBarView", &LevelMapPoint::ProgressBarView);
  type.Field("ProgressTextView", &LevelMapPoint::ProgressTextView);
  type.Field("CompletedProgressTextScale", &LevelMapPoint::CompletedProgressTextScale);
  type.Operation("OnClick", &LevelMapPoint::OnClick);
  type.Operation("CompliteAll", &LevelMapPoint::CompliteAll);
  type.Operation("UnCompliteAll", &LevelMapPoint::UnCompliteAll);
}

bool LevelMapPoint::IsComplete() const { return LocationsService::IsMissionComplete(Mission.Get()); }

bool LevelMapPoint::IsAvailable() const {
  // An empty list means available from the start. A null entry is logged and skipped, so it
  // doesn't lock the point; the first incomplete mission does.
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
  // A mission without levels counts as locked too, as there would be nothing to play.
  CanSelect = Mission && !Mission->Levels.empty() && IsAvailable();
  Active->SetActive(CanSelect);
  Locked->SetActive(!CanSelect);
  ProgressRoot->SetActive(CanSelect);
  if (CanSelect) return DrawProgress();
  ProgressBarView->FillAmount = 0;
  ProgressTextView->SetText("-/-");
  // A point that has become locked must not remain the selected one.
  if (IsSelected()) Deselect();
}

void LevelMapPoint::DrawProgress() {
  ProgressBarView->FillAmount = LocationsService::GetMissionProgress(Mission.Get());
  // With a font size of 30 and a scale of 2 the sign is drawn at 60px. A complete mission with a
  // single level keeps its plain count.
  if (IsComplete() && Mission->Levels.size() > 1)
    ProgressTextView->SetText(format("<size={}px>∞</size>", ProgressTextView->FontSize * CompletedProgressTextScale));
  else
    ProgressTextView->SetText(
        format("{}/{}", LocationsService::GetCompletedLevelCount(Mission.Get()), Mission->Levels.size()));
}

// Location comes from Init, so this and the reset below belong after it.
void LevelMapPoint::CompliteAll() { LocationsService::CompleteAllMissionLevels(Location.Get(), Mission.Get()); }
void LevelMapPoint::UnCompliteAll() { LocationsService::ResetMission(Location.Get(), Mission.Get()); }
