#pragma once

#include "Common.h"

// Stands where its parent is, for a blast that nobody shall miss: when that is out of the picture, at the edge on the
// way there, and never so near that it hides the fight.
class BlastSign : public Component {
 public:
  Vec2 Room{0.4f, 0.3f};  // how far it may be from the middle, in widths and heights of the screen
  float Nearest = 8;      // metres from the camera

  static void Describe(Type<BlastSign>& type);

 protected:
  void OnLateFrame() override;
};
