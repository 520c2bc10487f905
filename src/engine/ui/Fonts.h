#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

class Texture;

// The letters of the game's one type family, Roboto Condensed, with DejaVu Sans for signs that it lacks. Each letter is
// drawn at the size in pixels at which it will be seen and kept in one texture, the atlas. For Text; lengths are
// fractions of the font size unless they are said to be pixels.
class Fonts {
 public:
  struct Letter {
    uint16_t Font = 0, Glyph = 0;
    float Advance = 0;
    bool operator==(const Letter&) const = default;
  };
  struct Picture {
    Rect Uv;
    Vec2 Offset, Size;  // pixels; the offset leads from the pen on the baseline to the lower left corner
  };

  static constexpr float Ascent = 1900 / 2048.f, LineHeight = 2400 / 2048.f;

  static const Letter& Find(char32_t letter, bool bold);

  // Drawn with an outline of that many pixels around it (0: the letter itself), moved right by quarters of a pixel.
  static const Picture& Draw(const Letter& letter, float pixels, float outline, int quarters);

  static Texture* Atlas();  // null before the first letter was drawn
  static Vec2 White();      // a place in it that is plain white
  static int Generation();  // counts up when the atlas was begun anew: everything drawn from it must be built again
};

}  // namespace engine
