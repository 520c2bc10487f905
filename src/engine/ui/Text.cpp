/*
 * Turns a string into placed letters on a canvas and answers how much room it needs. Set reads the
 * string and its tags into signs, breaks them into lines and leaves both in the one shared
 * setting. Compose tries font sizes with it and shortens the result; FillMesh draws what Compose
 * left there. Each measurement overwrites setting, so results must be taken out before the next
 * text is set, and two threads must not set texts at once. Notice drops the cached preferred sizes
 * when fields were written, and Prepare decides when a new scale needs new letters.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Text.h"
#include "engine/render/resources/Material.h"
#include "engine/render/resources/Texture.h"
#include "engine/ui/Fonts.h"

namespace engine {

namespace {

// A text in the middle of being set: its letters and lines. One is enough, as texts are set one after the other.
struct Setting {
  struct Sign {
    const Fonts::Letter* Letter;
    float Size, X;  // X from the start of its line
    Color Ink;
    bool Space, Break;  // a line may end behind it; a line ends here
  };
  struct Line {
    int First, Count;
    float Width, Size;  // without the spaces at its end; of its largest letter
  };
  std::vector<Sign> Signs;
  std::vector<Line> Lines;
  float Width = 0, Height = 0, Spacing = 1;
  bool BrokeWord = false;

  // The last line is known by its address, so pass an element of Lines, not a copy. It counts
  // without Spacing: two lines of size 10 at Spacing 2 make (20 + 10) * LineHeight.
  float HeightOf(const Line& line) const {
    return line.Size * Fonts::LineHeight * (&line == &Lines.back() ? 1 : Spacing);
  }
};
Setting setting;

// Takes one UTF-8 letter off a text that must not be empty. Broken input costs one byte and gives
// U+FFFD, so reading goes on behind it; bytes beyond the end count as 0, which is no continuation
// byte. C3 A9 gives 3 << 6 | 0x29 = 0xE9.
char32_t Next(std::string_view& rest) {
  auto byte = [&](size_t i) { return i < rest.size() ? uint8_t(rest[i]) : 0; };
  uint8_t first = byte(0);
  int length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
  char32_t letter = length == 1 ? first : first & (0x7f >> length);
  for (int i = 1; i < length; ++i) {
    if (byte(size_t(i)) >> 6 != 2) length = 0;
    else letter = letter << 6 | (byte(size_t(i)) & 0x3f);
  }
  rest.remove_prefix(size_t(std::max(length, 1)));
  return length ? letter : 0xfffd;
}

// Leaves ink alone when it fails. Where the text names no alpha, the one that ink came with stays,
// so the caller fills it in first.
bool ReadInk(std::string_view text, Color& ink) {
  static constexpr std::pair<std::string_view, uint32_t> Names[] = {
      {"white", 0xffffff}, {"black", 0},         {"red", 0xe5484d},    {"green", 0x5bb98b},
      {"blue", 0x3e8ed0},  {"yellow", 0xffd60a}, {"orange", 0xffb02e}, {"grey", 0x9ba1a6}};
  uint32_t value = 0;
  bool withAlpha = false;
  if (text.starts_with('#')) {
    text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return false;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    // from_chars stops at the first character that is no hex digit; without the look at end,
    // #12345g would pass.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    withAlpha = text.size() == 8;
  } else {
    auto found = std::find_if(std::begin(Names), std::end(Names), [&](auto& name) { return name.first == text; });
    if (found == std::end(Names)) return false;
    value = found->second;
  }
  if (!withAlpha) value = value << 8 | 0xff;
  ink = {float(value >> 24) / 255, float(value >> 16 & 255) / 255, float(value >> 8 & 255) / 255,
         withAlpha ? float(value & 255) / 255 : ink.a};
  return true;
}

// What the tags say at one place of a rich text. Ends go back to what stood before, a few levels deep.
struct Style {
  template <class T>
  struct Stack {
    T Values[8];
    // Counts on past the eight values, so that end tags keep matching their starts; all deeper
    // levels share the last value. Pop stops at 0, so a surplus end tag changes nothing.
    int Depth = 0;
    explicit Stack(T first) : Values{first} {}
    T& Top() { return Values[std::min(Depth, 7)]; }
    void Push(T value) { ++Depth, Top() = value; }
    void Pop() { Depth = std::max(Depth - 1, 0); }
  };
  Stack<float> Size;
  Stack<Color> Ink;
  Stack<bool> Bold;
  float Alpha = 1;

  // False when it isn't a tag. `base` is the font size.
  bool Take(std::string_view tag, float base) {
    size_t equals = tag.find('=');
    std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == std::string_view::npos ? "" : tag.substr(equals + 1);
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    if (name == "b") Bold.Push(true);
    else if (name == "/b") Bold.Pop();
    else if (name == "/size") Size.Pop();
    else if (name == "/color") Ink.Pop();
    else if (name == "size") {
      bool percent = value.ends_with('%');
      if (percent) value.remove_suffix(1);
      else if (value.ends_with("px")) value.remove_suffix(2);
      float size = 0;
      if (!ParseFloat(value, size) || size <= 0) return false;
      // Percentages are of the font size, not of the size around the tag: 120% at 36 is 43.2 at
      // every depth.
      Size.Push(percent ? base * size / 100 : size);
    } else if (name == "color") {
      Color ink = Ink.Top();
      if (!ReadInk(value, ink)) return false;
      Ink.Push(ink);
    } else if (name == "alpha") {
      uint32_t alpha = 0;
      if (value.size() != 3 || value[0] != '#' ||
          std::from_chars(value.data() + 1, value.data() + 3, alpha, 16).ptr != value.data() + 3)
        return false;
      Alpha = float(alpha) / 255;
    } else return false;
    return true;
  }
};

void ReadSigns(const Text& text, float fontSize) {
  setting.Signs.clear();
  // Sizes in tags shrink with the text.
  float shrink = text.FontSize > 0 ? fontSize / text.FontSize : 1;
  // Holds unshrunk sizes; shrink is applied once, to each sign. A FontSize of 40 that is set at 20
  // gives 0.5, and a size tag of 60 comes out at 30.
  Style style{Style::Stack<float>(text.FontSize), Style::Stack<Color>(text.Color), Style::Stack<bool>(text.Bold)};
  std::string_view rest = text.Value;
  while (!rest.empty()) {
    if (text.Rich && rest[0] == '<') {
      size_t end = rest.find('>');
      std::string_view tag = end == std::string_view::npos ? "" : rest.substr(1, end - 1);
      bool lineBreak = tag == "br";
      // A refused tag has left the style as it was. Its bracket is then read as a plain letter and
      // the rest follows as text, as does a bracket that is never closed.
      if (lineBreak || (!tag.empty() && style.Take(tag, text.FontSize))) {
        rest.remove_prefix(end + 1);
        if (lineBreak)
          setting.Signs.push_back({&Fonts::Find(' ', false), style.Size.Top() * shrink, 0, {}, true, true});
        continue;
      }
    }
    char32_t letter = Next(rest);
    if (letter == '\r') continue;
    bool lineBreak = letter == '\n', space = lineBreak || letter == ' ' || letter == '\t';
    Color ink = style.Ink.Top();
    ink.a *= style.Alpha;
    setting.Signs.push_back(
        {&Fonts::Find(space ? U' ' : letter, style.Bold.Top()), style.Size.Top() * shrink, 0, ink, space, lineBreak});
  }
}

// Breaks the signs into lines no wider than that, if it can be done, and adds up their size.
void BreakLines(float fontSize, float width, float spacing) {
  // Goes back to the last space when a letter doesn't fit. With a width of 50, letters of 12 and
  // spaces of 10, the second b of "aa bb" would end at 58: the line is closed behind the space
  // with a width of 24, and both b are placed again from 0.
  std::vector<Setting::Sign>& signs = setting.Signs;
  setting.Lines.clear();
  setting.Width = setting.Height = 0;
  setting.Spacing = spacing;
  setting.BrokeWord = false;
  int count = int(signs.size()), first = 0;
  auto end = [&](int behind) {
    Setting::Line line{first, behind - first, 0, 0};
    for (int i = first; i < behind; ++i) {
      line.Size = std::max(line.Size, signs[size_t(i)].Size);
      if (!signs[size_t(i)].Space)
        line.Width = signs[size_t(i)].X + signs[size_t(i)].Letter->Advance * signs[size_t(i)].Size;
    }
    // An empty line has no letter to take its height from.
    if (behind == first) line.Size = fontSize;
    setting.Lines.push_back(line);
    setting.Width = std::max(setting.Width, line.Width);
    first = behind;
  };
  float x = 0;
  int afterSpace = -1;  // where the line could be broken
  for (int i = 0; i < count; ++i) {
    Setting::Sign& sign = signs[size_t(i)];
    float advance = sign.Letter->Advance * sign.Size;
    // Spaces never start a new line; they hang over the edge. A line takes at least one letter,
    // however narrow it is, or the loop would not get on.
    if (!sign.Space && x + advance > width + 0.01f && i > first) {
      setting.BrokeWord |= afterSpace <= first;
      end(afterSpace > first ? afterSpace : i);
      i = first - 1;  // the rest of the word moves to the new line
      x = 0;
      afterSpace = -1;
      continue;
    }
    sign.X = x;
    x += advance;
    if (sign.Space) afterSpace = i + 1;
    if (sign.Break) {
      end(i + 1);
      x = 0;
      afterSpace = -1;
    }
  }
  // An empty text still has one line, and a break at the very end opens another. Lines.empty() has
  // to be asked before signs.back(), which needs a sign.
  if (first < count || setting.Lines.empty() || signs.back().Break) end(count);
  // Only now is it known which line is the last, and HeightOf depends on that.
  for (const Setting::Line& line : setting.Lines) setting.Height += setting.HeightOf(line);
}

void Set(const Text& text, float fontSize, float width) {
  ReadSigns(text, fontSize);
  BreakLines(fontSize, width, text.LineSpacing);
}

// Ends the text with … where the rectangle does.
void Shorten(const Text& text, float fontSize, const Rect& rect) {
  float height = 0;
  size_t fitting = 0;
  // Each line is tested without Spacing, since it may turn out to be the last one shown.
  while (fitting < setting.Lines.size() &&
         height + setting.Lines[fitting].Size * Fonts::LineHeight <= rect.height + 0.01f)
    height += setting.HeightOf(setting.Lines[fitting++]);
  fitting = std::max<size_t>(fitting, 1);
  bool cut = fitting < setting.Lines.size();
  if (!cut && setting.Width <= rect.width + 0.01f) return;
  setting.Lines.resize(fitting);
  for (size_t i = 0; i < fitting; ++i) {
    Setting::Line& line = setting.Lines[i];
    // When lines below were dropped, the last one kept gets the dots even if it fits.
    if (line.Width <= rect.width + 0.01f && !(cut && i + 1 == fitting)) continue;
    Setting::Sign dots{&Fonts::Find(U'…', text.Bold), fontSize, 0, text.Color, false, false};
    float room = rect.width - dots.Letter->Advance * dots.Size;
    int kept = line.Count;
    auto sign = [&](int at) -> Setting::Sign& { return setting.Signs[size_t(line.First + at)]; };
    while (kept > 1 &&
           (sign(kept - 1).Space || sign(kept - 1).X + sign(kept - 1).Letter->Advance * sign(kept - 1).Size > room))
      --kept;
    // The dots overwrite a sign of this line, as one more would run into the next line's signs. An
    // empty line has none to give: kept becomes -1 and it stays as it is.
    if (kept == line.Count) --kept;
    if (kept < 0) continue;
    const Setting::Sign* last = kept ? &sign(kept - 1) : nullptr;
    if (last) dots.X = last->X + last->Letter->Advance * last->Size, dots.Ink = last->Ink;
    sign(kept) = dots;
    line.Count = kept + 1;
    line.Width = dots.X + dots.Letter->Advance * dots.Size;
  }
  setting.Width = setting.Height = 0;
  for (const Setting::Line& line : setting.Lines) {
    setting.Width = std::max(setting.Width, line.Width);
    setting.Height += setting.HeightOf(line);
  }
}

}  // namespace

void Text::OnValidate() {
  Graphic::OnValidate();
  constexpr float Largest = 1000;
  if (FontSize <= Largest) return;
  Log::Warning(format("{} has a FontSize of {}; {} is the most", Self()->Path(), FontSize, Largest), this);
  FontSize = Largest;
}

void Text::SetNumber(int64_t number) {
  // The longest number, the least int64_t, takes 20 characters with its sign.
  char digits[24];
  SetText({digits, size_t(std::to_chars(digits, digits + sizeof digits, number).ptr - digits)});
}

void Text::Compose() {
  Notice();
  Rect rect = Area()->Rect();
  float width = Wrap ? rect.width : INFINITY;
  _shownSize = FontSize;
  Set(*this, _shownSize, width);
  auto fits = [&] { return setting.Width <= rect.width + 0.01f && setting.Height <= rect.height + 0.01f; };
  if (AutoSize && !fits()) {
    // Halves the range until it is at most 0.5 wide: from 12 to 36 that takes six tries. The lower
    // end is never tested, so the text may run over at LeastSize.
    float low = std::min(LeastSize, FontSize), high = FontSize;
    while (high - low > 0.5f) {
      float middle = (low + high) / 2;
      Set(*this, middle, width);
      (fits() ? low : high) = middle;
    }
    _shownSize = low;
    // The last try may have been a size that didn't fit, so setting is filled again.
    Set(*this, low, width);
  }
  // A line is higher than its letters: the air around them may stand out.
  const float air = Ellipsis && setting.Lines.size() > 1 ? 0 : (Fonts::LineHeight - 1) * _shownSize;
  // Judged before Shorten, which writes the size of the shortened text into setting.
  _fits = setting.Width <= rect.width + 0.5f && setting.Height - air <= rect.height + 0.01f && !setting.BrokeWord;
  if (Ellipsis) Shorten(*this, _shownSize, rect);
  _lines = int(setting.Lines.size());
}

void Text::FillMesh(CanvasMesh& mesh) {
  // Noted before the early return, or Prepare would mark an empty text dirty at each call.
  _generation = Fonts::Generation();
  if (Value.empty()) return;
  Compose();
  float pixels = _pixels > 0 ? _pixels : 1;
  Rect rect = Area()->Rect();
  // Alignment counts row by row: BottomRight is 8, so across is 2 and down is 2.
  int across = int(Align) % 3, down = int(Align) / 3;

  // Outlines and shadows of all letters lie below all letters.
  auto draw = [&](float outline, Vec2 move, const engine::Color* ink) {
    // Half of the spare height per step: with 100 for a text of 40, Center starts 30 below the
    // top. A text that is too high gives a negative rest and stands out on both sides.
    float top = rect.Top() - (rect.height - setting.Height) * float(down) / 2;
    for (const Setting::Line& line : setting.Lines) {
      float left = rect.x + (rect.width - line.Width) * float(across) / 2;
      // The shift is rounded on its own, so that a shadow lies equally many whole pixels off on
      // every line.
      float baseline = std::round((top - line.Size * Fonts::Ascent) * pixels) + std::round(move.y * pixels);
      for (int i = line.First; i < line.First + line.Count; ++i) {
        const Setting::Sign& sign = setting.Signs[size_t(i)];
        if (sign.Space) continue;
        float pen = (left + sign.X + move.x) * pixels, size = sign.Size * pixels;
        // Small letters stand at quarters of a pixel, or their distances would look uneven.
        float steps = size < 48 ? 4 : 1;
        // At size 20 a pen at 10.4 goes to 10.5: whole is 10 and the picture for quarter 2 is
        // drawn. From 48 on the pen is whole and the quarter 0.
        pen = std::floor(pen * steps + 0.5f) / steps;
        float whole = std::floor(pen);
        const Fonts::Picture& picture = Fonts::Draw(*sign.Letter, size, outline * pixels, int((pen - whole) * 4));
        // Faded letters fade their outline and shadow too.
        engine::Color color = ink ? ink->WithAlpha(ink->a * sign.Ink.a) : sign.Ink;
        mesh.AddQuad({(whole + picture.Offset.x) / pixels, (baseline + picture.Offset.y) / pixels,
                      picture.Size.x / pixels, picture.Size.y / pixels},
                     color, picture.Uv);
      }
      top -= setting.HeightOf(line);
    }
  };
  // The shadow is as thick as the outlined letter, not the bare one.
  if (Shadow != Vec2()) draw(Outline, Shadow, &ShadowColor);
  if (Outline > 0) draw(Outline, {}, &OutlineColor);
  draw(0, {}, nullptr);
}

Texture* Text::MainTexture() const { return Fonts::Atlas(); }

// Gives true while the scale moves and the old letters are kept. Growing to twice the drawn scale
// doesn't wait: drawn at 1, letters are stretched at 1.6 and drawn anew at 2.1.
bool Text::Prepare(float pixelsPerUnit, float atRest) {
  if (_generation != Fonts::Generation()) SetVerticesDirty();
  auto draw = [&](float pixels) { _pixels = pixels, SetVerticesDirty(); };
  // The first drawing takes atRest, as the present scale may be passing or 0.
  if (_pixels <= 0) draw(atRest);
  // Has to run before the returns below, so that steady compares with the call just before.
  bool steady = pixelsPerUnit == std::exchange(_lastPixels, pixelsPerUnit);
  if (std::abs(pixelsPerUnit - _pixels) < 0.001f * _pixels) return false;
  // While it grows or shrinks, the letters drawn before are stretched; they are drawn anew when it stands still.
  if ((!steady && pixelsPerUnit < 2 * _pixels) || pixelsPerUnit <= 0) return !steady;
  draw(pixelsPerUnit);
  return false;
}

void Text::Notice() {
  if (!_seen.Differs(Value, FontSize, Bold, Rich, Align, Wrap, Ellipsis, AutoSize, LeastSize, LineSpacing)) return;
  // Below 0 means not measured. Outline and shadow aren't watched here, since they leave these
  // sizes alone.
  _preferredWidth = _preferredHeight = -1;
  SetVerticesDirty();
}

bool Text::TakeChanges() {
  Notice();
  if (_seenEffects.Differs(Outline, OutlineColor, Shadow, ShadowColor)) SetVerticesDirty();
  return Graphic::TakeChanges();
}

float Text::PreferredWidth() {
  Notice();
  if (_preferredWidth < 0) {
    Set(*this, FontSize, INFINITY);
    _preferredWidth = setting.Width;
  }
  return _preferredWidth;
}

float Text::PreferredHeight(float width) {
  Notice();
  if (!Wrap) width = INFINITY;
  // One width is remembered. Without Wrap every width became INFINITY above, so asking with
  // another one doesn't measure again.
  if (_preferredHeight < 0 || _preferredAt != width) {
    Set(*this, FontSize, width);
    _preferredHeight = setting.Height;
    _preferredAt = width;
  }
  return _preferredHeight;
}

int Text::LineCount() {
  // Sets the whole text anew at each call, so the answer fits fields written just before.
  Compose();
  return _lines;
}

float Text::ShownSize() {
  Compose();
  return _shownSize;
}

bool Text::Fits() {
  Compose();
  return _fits;
}

bool Text::Wishes(int axis, LayoutSize& size) {
  // The height follows from the present width, so widths have to be settled first. AutoSize plays
  // no part: both wishes are measured at FontSize.
  size.Preferred = axis ? PreferredHeight(Area()->Width()) : PreferredWidth();
  return true;
}

void Text::Describe(Type<Text>& type) {
  type.Base<Graphic>();
  type.Field("Text", &Text::Value);
  type.Field("FontSize", &Text::FontSize);
  type.Field("Bold", &Text::Bold);
  type.Field("Rich", &Text::Rich);
  type.Field("Align", &Text::Align);
  type.Field("Wrap", &Text::Wrap);
  type.Field("Ellipsis", &Text::Ellipsis);
  type.Field("AutoSize", &Text::AutoSize);
  type.Field("LeastSize", &Text::LeastSize);
  type.Field("LineSpacing", &Text::LineSpacing);
  type.Field("Outline", &Text::Outline);
  type.Field("OutlineColor", &Text::OutlineColor);
  type.Field("Shadow", &Text::Shadow);
  type.Field("ShadowColor", &Text::ShadowColor);
  type.Operation("SetText", &Text::SetText);
  type.Operation("SetNumber", &Text::SetNumber);
}

}  // namespace engine
