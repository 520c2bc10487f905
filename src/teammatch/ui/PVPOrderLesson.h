#pragma once

#include "Common.h"

class CanvasGroupFader;
class PVPFlankWarning;
class PVPPlayerUI;
class TutorialObject;

// Tells a player in his first match what the order to move is for. It comes and goes with that order until he has
// moved, or has had time to read it twice; then only the next match tells him again.
class PVPOrderLesson : public Component {
 public:
  Ref<PVPPlayerUI> Orders;
  Ref<PVPFlankWarning> Warning;  // stands in the same place, and goes first
  Ref<TutorialObject> Lesson;    // remembers that he knows it
  Ref<CanvasGroupFader> Hint;

  static void Describe(Type<PVPOrderLesson>& type);

 protected:
  void OnStart() override;
  void OnLateFrame() override;

 private:
  bool IsDue() const;

  uint32_t _toldAt = 0;  // SourcePointId; 0: not yet
  int _timesRead = 0;
  double _shownSince = INFINITY;  // Clock::Real()
};
