#pragma once

#include "Common.h"

// The Escape key, which is a phone's way back, presses the button that this stands on whenever a finger could.
class BackKey : public Component {
 public:
  static void Describe(Type<BackKey>&) {}

 protected:
  void OnFrame() override;
};
