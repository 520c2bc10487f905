#pragma once

#include "Common.h"

// Lets popups that take the player's attention by themselves come one after the other. None does yet.
class AttentionController : public Component {
 public:
  static int GetQueueCount() { return 0; }
  static inline bool IsBusy = false;  // one is on the screen
};
