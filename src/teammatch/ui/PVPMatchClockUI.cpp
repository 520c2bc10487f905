#include "teammatch/ui/PVPMatchClockUI.h"

#include "engine/ui/Text.h"
#include "missions/level/LevelManager.h"
#include "missions/scripting/SimpleTimer.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

void PVPMatchClockUI::OnStart() {
  const auto* flag = End ? nullptr : Scenes::FindFirst<PVPFlagCaptureZone>();
  if (flag)
    for (SimpleTimer* timer : flag->Self()->GetAllInChildren<SimpleTimer>())
      if (!End || timer->TriggerValue > End->TriggerValue) End = timer;
  const bool ends = bool(End);
  Label->Self()->SetActive(ends);
  SetEnabled(ends);
}

void PVPMatchClockUI::OnFrame() {
  const LevelManager* match = LevelManager::Current.Get();
  const bool runs = match && match->State() == LevelManager::States::Run;
  const float left = runs ? std::max(End->TriggerValue - End->Timer, 0.f) : 0;
  Label->Self()->SetActive(runs);
  Goal->Self()->SetActive(runs && (left <= 0 || End->Timer < StartDuration));
  if (!runs) return;
  const int seconds = int(std::ceil(left));
  if (std::exchange(_shownSeconds, seconds) != seconds) Label->SetText(format("{}:{:02}", seconds / 60, seconds % 60));
  Goal->SetText(left > 0 ? AtStart : AtTheEnd);
}

void PVPMatchClockUI::Describe(Type<PVPMatchClockUI>& type) {
  type.Field("End", &PVPMatchClockUI::End);
  type.Field("Label", &PVPMatchClockUI::Label);
  type.Field("Goal", &PVPMatchClockUI::Goal);
  type.Field("AtStart", &PVPMatchClockUI::AtStart);
  type.Field("AtTheEnd", &PVPMatchClockUI::AtTheEnd);
  type.Field("StartDuration", &PVPMatchClockUI::StartDuration);
}
