/*
 * Remembers when an order and its goal were last seen or found, so that a tap can be matched to
 * what was shown before it; NoteGoal relies on the times that Note leaves.
 */
#include "teammatch/ui/OrderPlace.h"

#include "engine/ui/widgets/Button.h"

static constexpr double Glance = 0.2;    // seconds that he needs to see where an order leads
static constexpr double PlaceStays = 5;  // seconds that a move is offered after it was last found

void OrderPlace::Note(const Ref<engine::Button>& order, bool isSeen) {
  if (std::exchange(_order, order) != order) _formerSeenAt = _seenAt;
  if (!isSeen) return;
  // Only a gap longer than Glance starts a new showing; a flicker doesn't.
  if (Clock::Real() > _seenAt + Glance) _shownSince = Clock::Real();
  _seenAt = Clock::Real();
}

void OrderPlace::NoteGoal(const PVPNavigationResult& found, bool keepsItsOwn) {
  const double now = _moveFoundAt = Clock::Real();
  if (keepsItsOwn) return;
  if (found.SourcePointId != _goal.SourcePointId) {
    // A goal in view since 10.0 and replaced at 10.3 was seen; replaced at 10.1 it was not, and an
    // empty one is kept.
    const bool isSeen = now > _shownSince + Glance && now < _seenAt + Glance;
    _formerGoal = isSeen ? _goal : PVPNavigationResult();
    _changedAt = now;
  }
  _goal = found;
  _goalFoundAt = now;
}

bool OrderPlace::IsMoveFound() const { return Clock::Real() < _moveFoundAt + PlaceStays; }
bool OrderPlace::IsGoalFound() const { return Clock::Real() < _goalFoundAt + PlaceStays; }
void OrderPlace::ForgetFound() { _moveFoundAt = _goalFoundAt = -1; }
