#pragma once

#include "Common.h"

class SimpleTimer;
namespace engine {
class Text;
}

// How long a match for a flag still lasts. As it begins and as it ends, a line says what it is about. The flag's last
// SimpleTimer sets the end: from then on the flag goes up within seconds. Both are away in a match without one.
class PVPMatchClockUI : public Component {
 public:
  Ref<engine::Text> Label;        // such as 3:05
  Ref<engine::Text> Goal;         // the line, on an object of its own
  std::string AtStart, AtTheEnd;  // what it says
  float StartDuration = 10;       // seconds that it stays at first

  static void Describe(Type<PVPMatchClockUI>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  Ref<SimpleTimer> _end;
  int _shownSeconds = -1;
};
