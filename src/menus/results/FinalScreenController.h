#pragma once

#include "Common.h"

class FailScreen;
class LevelResult;
class WinScreen;

// Lets the level's last moment be seen, then shows the win screen or the fail screen.
class FinalScreenController : public Component {
 public:
  void Show(const LevelResult* result);  // throws without one

  static void Describe(Type<FinalScreenController>& type);

 private:
  Routine ShowIE(LevelResult result);

  Ref<WinScreen> _winScreen;  // authored, as all here
  Ref<FailScreen> _failScreen;
  float _winScreenShowDelay = 2, _failScreenShowDelay = 2;  // seconds of real time
};
