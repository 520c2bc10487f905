#pragma once

#include <string>
#include <vector>

namespace engine {

// Looks at what the screen's canvases show now, as a thumb and an eye would. Sizes are pixels of a 1080 x 1920 picture
// that is fitted into the screen.
//
// - What can be tapped is at least LeastTarget each way, and lies inside the safe area. An invisible Image below a
//   control widens it. What lies below a mask may scroll where it likes; so may a backdrop that spans the safe area.
// - Text is at least LeastText high, fits its rectangle whole and without a broken word, and is on the screen. Neither
//   another text nor a plate lies on a part of it, unless it can be scrolled from below that.
class Inspection {
 public:
  static constexpr float LeastTarget = 128, LeastText = 34;

  static std::vector<std::string> Faults();  // each begins with its element's path
};

}  // namespace engine
