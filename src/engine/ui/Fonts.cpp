/*
 * Draws letters with FreeType into one shared atlas texture and remembers where each lies. Find
 * turns a character into a font and glyph; Draw looks that up by size, outline and shift, and on a
 * miss rasterises it into a place from Reserve. A full atlas is begun anew, which forgets all
 * pictures and raises Generation: whoever keeps texture places must compare it and ask again.
 * Everything hangs on one state that is made at first use and has no lock, so calls from several
 * threads must not overlap.
 */
#include "engine/ui/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/base/Log.h"
#include "engine/render/resources/Texture.h"

namespace engine {

namespace {

// The order matters: regular, bold, then the fallback of each. Index % 2 thus tells bold, and
// adding Fallback leads to the substitute.
constexpr const char* Files[] = {
    "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Regular.ttf",
    "/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
};
constexpr int Fallback = 2;         // from the regular and the bold font to theirs
constexpr char32_t Direct = 0x500;  // Latin, Greek and Cyrillic are found without a search
constexpr int FirstSize = 1024, LastSize = 4096;

struct Key {
  uint32_t Letter;           // font, glyph
  uint16_t Pixels, Outline;  // quarters of a pixel
  uint8_t Quarters;
  bool operator==(const Key&) const = default;
};
// The font is in the upper 16 bits, the glyph in the lower: font 2, glyph 5 is 0x20005. DrawAnew
// takes it apart again.
uint32_t CodeOf(const Fonts::Letter& letter) { return uint32_t(letter.Font) << 16 | letter.Glyph; }

struct KeyHash {
  // Overlapping bits of large values only cost a collision, since equality compares the fields.
  // The shift brings the well-mixed upper bits down to the lower ones.
  size_t operator()(const Key& key) const {
    uint64_t mixed =
        (uint64_t(key.Letter) << 32 | uint64_t(key.Pixels) << 16 | uint64_t(key.Outline) << 2 | key.Quarters) *
        0x9e3779b97f4a7c15u;
    return size_t(mixed ^ mixed >> 29);
  }
};

struct State {
  FT_Library Library = nullptr;
  FT_Stroker Stroker = nullptr;
  FT_Face Faces[4] = {};
  std::vector<Fonts::Letter> Known[2];  // below Direct
  std::unordered_map<char32_t, Fonts::Letter> Others[2];

  std::unique_ptr<Texture> Atlas;
  std::unordered_map<Key, Fonts::Picture, KeyHash> Pictures;
  std::vector<uint8_t> Row;
  int Size = FirstSize, Generation = 0;
  int X = 0, Y = 0, Height = 0;  // the shelf that is being filled
};
State* state = nullptr;

// The state is set before the fonts are opened, so a missing font is reported once; its face stays
// null and LookUp passes over it.
State& Started() {
  if (state) return *state;
  state = new State;
  FT_Init_FreeType(&state->Library);
  FT_Stroker_New(state->Library, &state->Stroker);
  for (int i = 0; i < 4; ++i)
    if (FT_New_Face(state->Library, Files[i], 0, &state->Faces[i]))
      Log::Error(
          format("The font {} can't be read: texts lack letters. Install fonts-roboto-unhinted and fonts-dejavu-core",
                 Files[i]));
  return *state;
}

// Tries the wanted font, then its fallback. A glyph that both lack stays 0, the font's sign for a
// missing letter; with neither font loaded the result is a default Letter.
Fonts::Letter LookUp(char32_t letter, bool bold) {
  State& all = Started();
  Fonts::Letter found;
  for (int font : {int(bold), bold + Fallback}) {
    FT_Face face = all.Faces[font];
    FT_UInt glyph = face ? FT_Get_Char_Index(face, letter) : 0;
    if (!face || (!glyph && font < Fallback && all.Faces[bold + Fallback])) continue;
    FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE);
    // Unscaled, so the advance is a share of the font size: 1024 of 2048 units is 0.5, or 10
    // pixels at size 20.
    found = {uint16_t(font), uint16_t(glyph), float(face->glyph->metrics.horiAdvance) / float(face->units_per_EM)};
    break;
  }
  return found;
}

// Clearing the pictures ends every reference that Draw has given out. The first 8 x 8 pixels are
// kept for the white block of 4 x 4 that plain panels are coloured from.
void BeginAtlas(State& all) {
  all.Pictures.clear();
  all.Atlas = Texture::Create({all.Size, all.Size}, TextureFormat::Mask);
  all.X = 8, all.Y = 0, all.Height = 8;
  ++all.Generation;
  uint8_t white[16];
  std::fill(std::begin(white), std::end(white), 255);
  all.Atlas->SetPixels(0, 0, {4, 4}, white);
}

// Finds a free place; begins the atlas anew, larger as long as that is allowed, when there is none.
Int2 Reserve(State& all, int width, int height) {
  if (!all.Atlas) BeginAtlas(all);
  for (int tries = 0; tries < 3; ++tries) {
    // Letters stand in rows as high as their tallest: at X 1000 of 1024, a width of 30 starts the
    // next row.
    if (all.X + width > all.Size) all.X = 0, all.Y += all.Height, all.Height = 0;
    if (all.Y + height <= all.Size && width <= all.Size) {
      Int2 place{all.X, all.Y};
      all.X += width;
      all.Height = std::max(all.Height, height);
      return place;
    }
    // Three tries are enough to get from 1024 over 2048 to 4096. At the largest size the atlas is
    // just emptied.
    all.Size = std::min(all.Size * 2, LastSize);
    BeginAtlas(all);
  }
  return {-1, -1};
}

Fonts::Picture DrawAnew(State& all, const Key& key) {
  const FT_Face face = all.Faces[key.Letter >> 16];
  const int pixels = key.Pixels / 4, outline = key.Outline / 4;
  if (!face || !key.Pixels || pixels + 2 * outline > LastSize / 2) return {};  // it would crowd out all others
  // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: 49 quarters * 16 = 784
  // = 12.25 * 64.
  FT_Set_Char_Size(face, 0, key.Pixels * 16, 72, 72);
  // Hinted in height only: level baselines and crossbars, true widths.
  if (FT_Load_Glyph(face, key.Letter & 0xffff, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph)) return {};
  if (key.Outline) {
    FT_Stroker_Set(all.Stroker, key.Outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border, which makes a filled letter that is wider by the outline on each
    // side, and frees the glyph it replaces.
    FT_Glyph_StrokeBorder(&glyph, all.Stroker, false, true);
  }
  FT_Vector shift{key.Quarters * 16, 0};
  Fonts::Picture picture;
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
    // A space has no bitmap; its picture stays empty and is remembered like any other.
    if (width && height) {
      // One empty pixel around it, so that neighbours don't shine in.
      Int2 place = Reserve(all, width + 2, height + 2);
      if (place.x >= 0) {
        all.Row.assign(size_t(width + 2) * size_t(height + 2), 0);
        for (int row = 0; row < height; ++row)
          std::copy_n(drawn->bitmap.buffer + row * drawn->bitmap.pitch, width,
                      &all.Row[size_t(height - row) * size_t(width + 2) + 1]);
        all.Atlas->SetPixels(place.x, place.y, {width + 2, height + 2}, all.Row.data());
        // Read after Reserve, which may have enlarged the atlas.
        float size = float(all.Size);
        picture.Uv = {float(place.x) / size, float(place.y) / size, float(width + 2) / size, float(height + 2) / size};
        // From the pen to the lower left corner, with the empty border: top 9 and height 12 give
        // -4.
        picture.Offset = {float(drawn->left - 1), float(drawn->top - height - 1)};
        picture.Size = {float(width + 2), float(height + 2)};
      }
    }
  }
  FT_Done_Glyph(glyph);
  return picture;
}

}  // namespace

// The first letter below Direct fills the whole table of its weight, so the digits lie side by
// side, as Draw needs. References stay valid: the table is filled once, and a map keeps its
// elements in place when it grows.
const Fonts::Letter& Fonts::Find(char32_t letter, bool bold) {
  State& all = Started();
  if (letter < Direct) {
    std::vector<Letter>& known = all.Known[bold];
    if (known.empty())
      for (char32_t each = 0; each < Direct; ++each) known.push_back(LookUp(each, bold));
    return known[letter];
  }
  auto [found, isNew] = all.Others[bold].try_emplace(letter);
  if (isNew) found->second = LookUp(letter, bold);
  return found->second;
}

const Fonts::Picture& Fonts::Draw(const Letter& letter, float pixels, float outline, int quarters) {
  State& all = Started();
  // Rounds to quarters: 12.3 becomes 49, which is 12.25, so nearly equal sizes share a picture.
  auto inQuarters = [](float value) { return uint16_t(Clamp(value * 4 + 0.5f, 0.f, 65535.f)); };
  Key key{CodeOf(letter), inQuarters(pixels), inQuarters(outline), uint8_t(quarters)};
  if (auto known = all.Pictures.find(key); known != all.Pictures.end()) return known->second;

  // Numbers tick in the middle of the play: the first digit brings the others.
  const Letter* digits = &Find('0', letter.Font % 2);
  if (std::any_of(digits, digits + 10, [&](const Letter& digit) { return digit == letter; }))
    for (Key other = key; const Letter& digit : std::span(digits, 10)) {
      other.Letter = CodeOf(digit);
      // The right side of the assignment runs first, so the entry is made after DrawAnew may have
      // emptied the map.
      if (!all.Pictures.contains(other)) all.Pictures[other] = DrawAnew(all, other);
    }
  // Searched again, as a later digit may have begun the atlas anew and dropped this one.
  if (auto known = all.Pictures.find(key); known != all.Pictures.end()) return known->second;
  return all.Pictures[key] = DrawAnew(all, key);
}

Texture* Fonts::Atlas() { return state ? state->Atlas.get() : nullptr; }
// The middle of the white block, so that smoothing between pixels meets white alone.
Vec2 Fonts::White() { return state ? Vec2{2.f / float(state->Size), 2.f / float(state->Size)} : Vec2(); }
int Fonts::Generation() { return state ? state->Generation : 0; }

}  // namespace engine
