#pragma once

#include <filesystem>
#include <string>

#include "engine/base/Math.h"

namespace engine {

struct WindowOptions {
  Int2 Size{540, 960};
  bool Offscreen = false;  // no window: the picture is drawn all the same
  bool OnDemand = false;   // off-screen: only the frames that DrawNow or SavePicture ask for are drawn
  std::string Title = "Game";
};

// Where the picture is shown. One frame: Pump, Frame::Run, Show. A window that is wider than an upright
// tablet shows the picture in its middle; Screen tells the size of the picture.
class Window {
 public:
  // False, with one message, when there is no display or no graphics card. The engine runs without a picture too.
  static bool Open(const WindowOptions& options);
  static void Close();
  static bool IsOpen();  // there is a picture, on a display or off-screen

  // Hands fingers, keys and changes of size on; tells the program when it goes to the background or comes back. False
  // once the player has closed the window.
  static bool Pump();
  static void Show();  // what the last frame drew
  // Sees to it that the last frame is drawn, for Graphics::LastFrame to count it. False when there is no picture.
  static bool DrawNow();
  // Saves what the last frame drew as PNG; call it before Show. False, with a message, when it can't.
  static bool SavePicture(const std::filesystem::path& file);
};

}  // namespace engine
