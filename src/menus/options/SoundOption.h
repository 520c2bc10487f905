#pragma once

#include "Common.h"

// Makes the toggle that it stands on the option to hear the game.
class SoundOption : public Component {
 public:
  static void Describe(Type<SoundOption>&) {}

 protected:
  void OnCreate() override;
};
