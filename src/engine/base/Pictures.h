#pragma once

#include <cstdint>

namespace engine {

// The pictures that a device shows. The game goes on in frames of about a sixtieth of a second even where there are
// fewer pictures: how long a frame lasts shows in bursts, springs and in whoever acts a frame later, and a slow phone
// must not play another game than a fast one. With set clocks each frame is a picture, however long.
class Pictures {
 public:
  static int64_t Number();  // of the one that is being made, from 1
  static float RealStep();  // seconds since the one before; Clock::RealStep is this frame's part of it

  // For the loop of the program: in how many frames to play the time since the last picture. Only the last is drawn.
  static int BeginNext();
  static bool ShowThisFrame();  // or, between two frames, the last one
  static int FramesToCome();    // before the picture, behind this one
};

}  // namespace engine
