/*
 * Waits for the delay that fits the result, then passes that result to the matching screen.
 */
#include "menus/results/FinalScreenController.h"

#include <stdexcept>

#include "menus/results/FailScreen.h"
#include "menus/results/WinScreen.h"
#include "missions/level/LevelResult.h"

void FinalScreenController::Describe(Type<FinalScreenController>& type) {
  type.Field("_winScreen", &FinalScreenController::_winScreen);
  type.Field("_failScreen", &FinalScreenController::_failScreen);
  type.Field("_winScreenShowDelay", &FinalScreenController::_winScreenShowDelay);
  type.Field("_failScreenShowDelay", &FinalScreenController::_failScreenShowDelay);
}

void FinalScreenController::Show(const LevelResult* result) {
  // Thrown before the routine starts, so the error reaches the caller directly.
  if (!result) throw std::invalid_argument("The argument \"result\" is missing");
  StartRoutine(ShowIE(*result));
}

// The result is taken by value: the routine outlives the call to Show, and the caller's object may
// be gone when the delay ends.
Routine FinalScreenController::ShowIE(LevelResult result) {
  co_await RealSeconds(result.Context.IsWon ? _winScreenShowDelay : _failScreenShowDelay);
  if (result.Context.IsWon) _winScreen->Show(result);
  else _failScreen->Show(result);
}
