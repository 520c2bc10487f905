#pragma once

#include "Common.h"

// How often each side has raised the flag beside it all the way: bind its CapturedByPlayerTeam and CapturedByEnemyTeam
// to CountOurs and CountTheirs. Who gets there `Needed` times has won the match, or who leads when its time is up, or
// after a tie who is next; until then the flag comes down and is fought for anew, so that no death costs more than one
// way up.
class FlagTally : public Component {
 public:
  int Needed = 3;
  SceneEvent<> Won, Lost;  // by the player's side
  Event<bool> Counted;     // before these; true: for the player's side
  Event<> Changed;         // how often one of them has raised it, or needs to

  int Ours() const { return _ours; }
  int Theirs() const { return _theirs; }
  bool IsComingDown() const;  // since it was last up
  void CountOurs() { Count(_ours, Won); }
  void CountTheirs() { Count(_theirs, Lost); }
  void EndIfAhead();  // the time is up; where neither leads, the next one decides it

  static void Describe(Type<FlagTally>& type);

 private:
  void Count(int& side, const SceneEvent<>& last);

  int _ours = 0, _theirs = 0;
  double _countedAt = -INFINITY;  // Clock::Game()
};
