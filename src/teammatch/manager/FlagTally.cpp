/*
 * Adds up how often each side has raised the flag, tells the listeners, and then either ends the
 * match or has the flag lowered for another round.
 */
#include "teammatch/manager/FlagTally.h"

#include "teammatch/manager/PVPFlagCaptureZone.h"

void FlagTally::Count(int& side, const SceneEvent<>& last) {
  ++side;
  _countedAt = Clock::Game();
  // The address tells the side: only CountOurs passes _ours.
  Counted.Raise(&side == &_ours);
  Changed.Raise();
  if (side >= Needed) return last.Raise();
  Get<PVPFlagCaptureZone>()->LowerFlag();
}

void FlagTally::EndIfAhead() {
  auto* flag = Get<PVPFlagCaptureZone>();
  const PVPmanager& match = *flag->Manager;
  if (match.State() != LevelManager::States::Run) return;
  if (_ours == _theirs) {
    // At 2 to 2 Needed becomes 3, so the next flag decides.
    Needed = _ours + 1;
    return Changed.Raise();
  }
  const bool isWon = _ours > _theirs;
  const int team = match.GetCharacterTeam(match.ScenePlayer.Get());
  // With teams 0 and 1, 1 - team is the other one.
  flag->ShowCapturedBy(isWon ? team : 1 - team);  // the match ends with a look at it
  (isWon ? Won : Lost).Raise();
}

bool FlagTally::IsComingDown() const {
  return Clock::Game() <= _countedAt + double(Get<PVPFlagCaptureZone>()->FlagLowerDuration);
}

void FlagTally::Describe(Type<FlagTally>& type) {
  type.Field("Needed", &FlagTally::Needed);
  type.Field("Won", &FlagTally::Won);
  type.Field("Lost", &FlagTally::Lost);
  type.Operation("CountOurs", &FlagTally::CountOurs);
  type.Operation("CountTheirs", &FlagTally::CountTheirs);
  type.Operation("EndIfAhead", &FlagTally::EndIfAhead);
}
