/*
 * Fills the widgets of a mission's row from the mission's current numbers. Nothing here listens to
 * the mission, so whoever owns the rows has to call SetData again after a change. The full row
 * lets the short view write the texts and the bar, then switches its own objects by state.
 */
#include "progression/daily/DailyMissionViews.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"

void DailyMissionItemPreView::SetData(int index, DailyMissionRuntime* mission) {
  MissionReference = mission;
  MissionIndex = index;
  NameView->SetText(mission->Name());
  ProgressBar->FillAmount = mission->Ratio();
  // Progress is clamped when it is added but not when it is loaded, so a save may exceed what the
  // asset now requires: 12 of 10 reads "10/10".
  ProgressTextView->SetText(format("{}/{}", std::min(mission->Progress(), mission->Required()), mission->Required()));
  PointsView->SetNumber(mission->GetReward());
}

void DailyMissionItemPreView::Describe(Type<DailyMissionItemPreView>& type) {
  using Me = DailyMissionItemPreView;
  type.Field("NameView", &Me::NameView);
  type.Field("ProgressTextView", &Me::ProgressTextView);
  type.Field("PointsView", &Me::PointsView);
  type.Field("ProgressBar", &Me::ProgressBar);
}

void DailyMissionItemView::SetData(int index, DailyMissionRuntime* mission) {
  // This has to come first, since State reads the MissionReference that it sets.
  DailyMissionItemPreView::SetData(index, mission);
  const States state = State();
  LockedState->SetActive(state == States::Locked);
  NormalState->SetActive(state == States::WaitClaim);
  TakenState->SetActive(state == States::Taken);
  ProgressBar->Self()->SetActive(state == States::Locked);
  DisabledBar->Self()->SetActive(state != States::Locked);
}

DailyMissionItemView::States DailyMissionItemView::State() const {
  // Tested first, because a claimed mission is as a rule still complete and would otherwise offer
  // its reward again.
  if (MissionReference->IsTaken()) return States::Taken;
  return MissionReference->IsComplete() ? States::WaitClaim : States::Locked;
}

engine::Button* DailyMissionItemView::GetClaimButton() const { return ClaimButton.Get(); }

void DailyMissionItemView::Describe(Type<DailyMissionItemView>& type) {
  using Me = DailyMissionItemView;
  type.Base<DailyMissionItemPreView>();
  type.Field("LockedState", &Me::LockedState);
  type.Field("NormalState", &Me::NormalState);
  type.Field("TakenState", &Me::TakenState);
  type.Field("DisabledBar", &Me::DisabledBar);
  type.Field("ClaimButton", &Me::ClaimButton);
  type.Field("ClaimEvent", &Me::ClaimEvent);
  type.Field("LockedClickEvent", &Me::LockedClickEvent);
  type.Operation("ClaimClick", &Me::ClaimClick);
  type.Operation("LockedClick", &Me::LockedClick);
}
