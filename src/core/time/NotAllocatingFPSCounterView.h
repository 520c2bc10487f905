#pragma once

#include "Common.h"

namespace engine {
class Text;
}

// Shows the frames a second, and costs nothing while it does.
class NotAllocatingFPSCounterView : public Component {
 public:
  Ref<engine::Text> FPSView;
  float UpdateViewPeriodSec = 0.5f;

  static void Describe(Type<NotAllocatingFPSCounterView>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  int _fpsMax = 120;
  std::string _subText = "fps";
  std::vector<std::string> _intToString;
  double _lastTimeUpdate = 0, _lastFrame = 0;
};
