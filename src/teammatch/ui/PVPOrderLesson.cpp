/*
 * Shows a hint while the order to move ahead is due, and ends the lesson once the fighter goes
 * from the point where it was due to another. OnLateFrame compares points first and updates the
 * hint afterwards.
 */
#include "teammatch/ui/PVPOrderLesson.h"

#include "engine/data/Preferences.h"
#include "menus/tutorials/TutorialObject.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/fighter/PlayerPlacement.h"
#include "teammatch/ui/PVPFlankWarning.h"
#include "teammatch/ui/PVPPlayerUI.h"

constexpr double ReadingTime = 1.5;  // seconds
constexpr int Enough = 2;            // times

void PVPOrderLesson::OnStart() {
  if (engine::Preferences::GetInt(Lesson->GetTutorialKey())) Self()->SetActive(false);
}

// Told at point 7 and now at 12, he has learnt it. If the point was 0 in between, _toldAt was
// cleared and the move doesn't count.
void PVPOrderLesson::OnLateFrame() {
  // By himself he moves after his death, and a step aside where he stands to face an enemy.
  const uint32_t point = Orders->IsMatchRunning() ? Orders->Controller->CurrentNavigation.SourcePointId : 0;
  if (!point) _toldAt = 0;
  else if (_toldAt && _toldAt != point) {
    Lesson->Complete();
    return Self()->SetActive(false);
  }
  const bool due = IsDue(), isShown = due && _timesRead < Enough;
  if (Hint->SetShowed(isShown)) {
    if (isShown) _shownSince = Clock::Real();
    else _timesRead += Clock::Real() >= _shownSince + ReadingTime;
  }
  if (due) _toldAt = point;
}

bool PVPOrderLesson::IsDue() const {
  return Orders->OffersWayAhead() && !Orders->Controller->Placement->IsPlayerExposed() && !Warning->OffersCover();
}

void PVPOrderLesson::Describe(Type<PVPOrderLesson>& type) {
  type.LateOrder(engine::Order::CameraSwitcher + 3);  // the orders and the warning are settled
  type.Field("Orders", &PVPOrderLesson::Orders);
  type.Field("Warning", &PVPOrderLesson::Warning);
  type.Field("Lesson", &PVPOrderLesson::Lesson);
  type.Field("Hint", &PVPOrderLesson::Hint);
}
