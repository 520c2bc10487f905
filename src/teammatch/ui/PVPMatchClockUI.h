#pragma once

#include "Common.h"

class SimpleTimer;
namespace engine {
class Text;
}

// How long a match still lasts that ends by the clock.
class PVPMatchClockUI : public Component {
 public:
  Ref<SimpleTimer> End;
  Ref<engine::Text> Label;  // such as 3:05; away unless the match runs

  static void Describe(Type<PVPMatchClockUI>& type);

 protected:
  void OnFrame() override;

 private:
  int _shownSeconds = -1;
};
