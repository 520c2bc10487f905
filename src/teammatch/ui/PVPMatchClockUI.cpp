#include "teammatch/ui/PVPMatchClockUI.h"

#include "engine/ui/Text.h"
#include "missions/level/LevelManager.h"
#include "missions/scripting/SimpleTimer.h"
#include "teammatch/manager/FlagTally.h"
#include "teammatch/manager/PVPFlagCaptureZone.h"
#include "teammatch/manager/PVPmanager.h"

static constexpr double NewsDuration = 5;  // seconds
static constexpr float NearlyUp = 0.35f;   // share of the flag's way: several soon have the rest

static bool IsNearlyLost(const LevelManager* match) {
  const auto* manager = dynamic_cast<const PVPmanager*>(match);
  PVPmanager::FlagCaptureState flag;
  return manager && manager->TryGetFlagCaptureState(flag) && flag.IsEnemyCapturing && flag.Progress >= NearlyUp;
}

void PVPMatchClockUI::OnStart() {
  if (auto* tally = Scenes::FindFirst<FlagTally>())
    tally->Counted.Add(this, [this, tally](bool ours) {
      const int left = tally->Needed - (ours ? tally->Ours() : tally->Theirs());
      _news = format("{} NEED {} MORE TO WIN", ours ? "YOU" : "THEY", left);
      _newsUntil = Clock::Game() + NewsDuration;
    });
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
  const float left = runs ? End->TriggerValue - End->Timer : 0;
  Label->Self()->SetActive(runs);
  const bool isNearlyLost = runs && IsNearlyLost(match);
  const bool hasNews = left > 0 && Clock::Game() < _newsUntil;  // in overtime the next flag decides
  Goal->Self()->SetActive(runs && (isNearlyLost || hasNews || left <= 0 || End->Timer < StartDuration));
  if (!runs) return;
  const int seconds = int(std::ceil(left)), shown = std::abs(seconds);
  if (std::exchange(_shownSeconds, seconds) != seconds)
    Label->SetText(format("{}{}:{:02}", seconds < 0 ? "+" : "", shown / 60, shown % 60));
  Goal->SetText(hasNews ? _news : isNearlyLost ? NearlyLost : left > 0 ? AtStart : AtTheEnd);
}

void PVPMatchClockUI::Describe(Type<PVPMatchClockUI>& type) {
  type.Field("End", &PVPMatchClockUI::End);
  type.Field("Label", &PVPMatchClockUI::Label);
  type.Field("Goal", &PVPMatchClockUI::Goal);
  type.Field("AtStart", &PVPMatchClockUI::AtStart);
  type.Field("AtTheEnd", &PVPMatchClockUI::AtTheEnd);
  type.Field("NearlyLost", &PVPMatchClockUI::NearlyLost);
  type.Field("StartDuration", &PVPMatchClockUI::StartDuration);
}
