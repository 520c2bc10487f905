#pragma once

#include "teammatch/fighter/PVPNavigationResult.h"

namespace engine {
class Button;
}

// One of the places where the player finds an order to move. Which one is there, and where it leads, changes while his
// finger is on its way: the place remembers what he has seen there, and so what a tap means.
class OrderPlace {
 public:
  static constexpr double Reaction = 0.4;  // seconds from seeing an order to touching it

  // --- the order that is there ---
  void Note(const Ref<engine::Button>& order, bool isSeen);  // in each frame
  const Ref<engine::Button>& Order() const { return _order; }
  bool IsNewTo(double touch) const { return touch < _formerSeenAt + Reaction; }  // Clock::Real(): it meant the former
  bool HasJustGone(const Ref<engine::Button>& order, double touch) const {       // which meant that one
    return _order == order && touch > _seenAt && touch < _seenAt + Reaction;
  }

  // --- where it leads ---
  void NoteGoal(const PVPNavigationResult& found, bool keepsItsOwn);  // the match has found that one now
  bool IsMoveFound() const;                                           // lately, whichever
  bool IsGoalFound() const;                                           // lately, and to this goal
  void ForgetFound();
  const PVPNavigationResult& Goal() const { return _goal; }
  const PVPNavigationResult& GoalMeantBy(double touch) const {
    return touch < _changedAt + Reaction ? _formerGoal : _goal;
  }
  void ClearGoal() { _goal = {}; }  // there is no order

 private:
  Ref<engine::Button> _order;
  double _seenAt = -1, _formerSeenAt = -1;  // Clock::Real(): when it was last there, and the one before it
  double _shownSince = -1;                  // Clock::Real()
  PVPNavigationResult _goal, _formerGoal;   // the latter: before his eyes
  double _changedAt = -1;                   // Clock::Real(): from that to this
  double _moveFoundAt = -1;                 // Clock::Real(): when the match last found any,
  double _goalFoundAt = -1;                 // and this
};
