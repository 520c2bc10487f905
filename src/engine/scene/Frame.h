#pragma once

#include "engine/base/Event.h"

namespace engine {

// The steps of one frame, in their order. Rooms of the engine join in with Frame::At.
enum class Step : uint8_t {
  Input,       // fingers, pointer events, work queued by other threads
  Starts,      // OnStart of what is new
  Fixed,       // once per due fixed step: OnFixedStep, then what joined in (physics), then notices
  Navigation,  // agents move their bodies
  Frame,       // OnFrame
  Routines,
  Animation,
  Late,  // OnLateFrame
  Destruction,
  Layout,      // of changed canvases
  BeforeDraw,  // "about to draw": followers of moving things place themselves
  Draw,
  FrameEnd,  // routines that wait for the end of the frame
  Count
};

class Frame {
 public:
  // Adds work to a step, behind the step's own; lower places come first. For the engine's rooms, once at start.
  static void At(Step step, void (*work)(), int place = 0);
  // Runs one whole frame.
  static void Run();
  static void Run(int count) {
    while (count-- > 0) Run();
  }
  static Step Current();
  // Drawing is the one step that a run can do without: nothing that joins Step::Draw may change the game.
  static void LeaveOutDrawing(bool leftOut);
  static void Draw();  // the last frame, after its end

  // Runs the function on the main thread at the start of the next frame. Any thread may call it.
  static void Later(std::function<void()> function);

  static Event<> BeforeDraw;     // after layout, before drawing; game code may listen
  static Event<bool> AppPaused;  // the program went to the background (true) or came back
  static Event<bool> AppFocused;
  static void PauseApp(bool paused);  // for the window: tells components and listeners
  static void FocusApp(bool focused);
  static bool AppHasFocus();

  // Seconds that each step took in the last frame, for the profile.
  static const double* Times();
};

}  // namespace engine
