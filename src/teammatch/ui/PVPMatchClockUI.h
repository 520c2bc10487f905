#pragma once

#include "Common.h"

class SimpleTimer;
namespace engine {
class Text;
}

// How long a match still lasts, and then how long its overtime has. As it begins and as it ends, a line says what it is
// about; and when a side has raised the flag, or the enemy soon will. Where a flag decides it, the last SimpleTimer
// that is switched on there sets the end: from then on the flag goes up ever faster.
class PVPMatchClockUI : public Component {
 public:
  Ref<SimpleTimer> End;     // none: the flag's; where there is no flag either, label and line are away
  Ref<engine::Text> Label;  // such as 3:05; +0:12 in overtime
  Ref<engine::Text> Goal;   // the line, on an object of its own
  std::string AtStart, AtTheEnd, NearlyLost;  // what it says
  float StartDuration = 10;                   // seconds that it stays at first

  static void Describe(Type<PVPMatchClockUI>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  std::string _news;      // what it means that a side has raised the flag
  double _newsUntil = 0;  // Clock::Game()
  int _shownSeconds = -1;
};
