/*
 * Joins a mission's saved numbers to its asset and reports the moment when the mission becomes
 * complete.
 */
#include "progression/daily/DailyMissionRuntime.h"

void DailyMissionEntry::Describe(Type<DailyMissionEntry>& type) {
  type.Field("ReferenceKey", &DailyMissionEntry::ReferenceKey);
  type.Field("ProgressKey", &DailyMissionEntry::ProgressKey);
  type.Field("Progress", &DailyMissionEntry::Progress);
  type.Field("IsTaken", &DailyMissionEntry::IsTaken);
}

DailyMissionRuntime::DailyMissionRuntime(DailyMissionRefSO* reference, DailyMissionEntry entry)
    : _reference(reference), _entry(std::move(entry)) {
  _entry.ReferenceKey = reference->ReferenceKey;
  _entry.ProgressKey = reference->ProgressKey;
}

float DailyMissionRuntime::Ratio() const {
  return Required() > 0 ? engine::Clamp01(float(Progress()) / float(Required())) : 1;
}

void DailyMissionRuntime::AddProgress(int value) {
  const bool wasComplete = IsComplete();
  // At 8 of 10, adding 5 stores 10 and adding -20 stores 0.
  _entry.Progress = std::max(0, std::min(AddCapped(Progress(), value), Required()));
  // More progress at 10 of 10 stays silent, but a fall below 10 and a new climb raise the event
  // again.
  if (!wasComplete && IsComplete()) CompleteEvent.Raise(Key());
}
