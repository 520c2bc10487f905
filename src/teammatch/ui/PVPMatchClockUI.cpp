/*
 * Each frame turns the time left on a SimpleTimer into minutes and seconds while the level is in
 * its Run state.
 */
#include "teammatch/ui/PVPMatchClockUI.h"

#include "engine/ui/Text.h"
#include "missions/level/LevelManager.h"
#include "missions/scripting/SimpleTimer.h"

void PVPMatchClockUI::OnFrame() {
  const LevelManager* match = LevelManager::Current.Get();
  const bool runs = match && match->State() == LevelManager::States::Run;
  Label->Self()->SetActive(runs);
  // Rounded up, so 0.2 seconds left still reads 0:01 and 0:00 waits for the end.
  const int seconds = int(std::ceil(std::max(End->TriggerValue - End->Timer, 0.f)));
  if (runs && std::exchange(_shownSeconds, seconds) != seconds)
    Label->SetText(format("{}:{:02}", seconds / 60, seconds % 60));
}

void PVPMatchClockUI::Describe(Type<PVPMatchClockUI>& type) {
  type.Field("End", &PVPMatchClockUI::End);
  type.Field("Label", &PVPMatchClockUI::Label);
}
