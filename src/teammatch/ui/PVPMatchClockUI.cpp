#include "teammatch/ui/PVPMatchClockUI.h"

#include "engine/ui/Text.h"
#include "missions/level/LevelManager.h"
#include "missions/scripting/SimpleTimer.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"

void PVPMatchClockUI::OnStart() {
  if (const auto* flag = Scenes::FindFirst<PVPFlagCaptureZone>())
    for (SimpleTimer* timer : flag->Self()->GetAllInChildren<SimpleTimer>())
      if (!_end || timer->TriggerValue > _end->TriggerValue) _end = timer;
}

void PVPMatchClockUI::OnFrame() {
  const LevelManager* match = LevelManager::Current.Get();
  const bool runs = _end && match && match->State() == LevelManager::States::Run;
  const float left = runs ? std::max(_end->TriggerValue - _end->Timer, 0.f) : 0;
  Label->Self()->SetActive(runs);
  Goal->Self()->SetActive(runs && (left <= 0 || _end->Timer < StartDuration));
  if (!runs) return;
  const int seconds = int(std::ceil(left));
  if (std::exchange(_shownSeconds, seconds) != seconds) Label->SetText(format("{}:{:02}", seconds / 60, seconds % 60));
  Goal->SetText(left > 0 ? AtStart : AtTheEnd);
}

void PVPMatchClockUI::Describe(Type<PVPMatchClockUI>& type) {
  type.Field("Label", &PVPMatchClockUI::Label);
  type.Field("Goal", &PVPMatchClockUI::Goal);
  type.Field("AtStart", &PVPMatchClockUI::AtStart);
  type.Field("AtTheEnd", &PVPMatchClockUI::AtTheEnd);
  type.Field("StartDuration", &PVPMatchClockUI::StartDuration);
}
