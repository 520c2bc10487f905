#include "teammatch/manager/FlagTally.h"

#include "teammatch/manager/PVPFlagCaptureZone.h"

void FlagTally::Count(int& side, const SceneEvent<>& last) {
  _lastWasOurs = &side == &_ours;
  _lastAt = Clock::Game();
  if (++side >= Needed) return last.Raise();
  auto* flag = Get<PVPFlagCaptureZone>();
  flag->CapturingTeamIndex = -1;  // it falls, and only then can somebody raise it again
  flag->IsCaptured = false;
}

bool FlagTally::IsComingDown() const { return SinceLast() <= Get<PVPFlagCaptureZone>()->FlagLowerDuration; }

void FlagTally::Describe(Type<FlagTally>& type) {
  type.Field("Needed", &FlagTally::Needed);
  type.Field("Won", &FlagTally::Won);
  type.Field("Lost", &FlagTally::Lost);
  type.Operation("CountOurs", &FlagTally::CountOurs);
  type.Operation("CountTheirs", &FlagTally::CountTheirs);
}
