#pragma once

namespace engine {

// The one step of the frame that a run can do without: nothing that joins Step::Draw may change the game.
class DrawStep {
 public:
  static void LeaveOut(bool leftOut);  // of the frames from now on
  static void Run();                   // draws the last frame now, after its end
};

}  // namespace engine
