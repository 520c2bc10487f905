#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

// Words on a canvas, as crisp as the screen allows at every size.
//
// Rich texts know the tags <b>, <size=48> (also 120%), <color=#FFB02E> or <color=red>, each up to its end tag, <br>,
// and <alpha=#80>, which holds until the next one. What isn't a tag is shown as it stands. Show what players typed with
// Rich off.
class Text : public Graphic {
 public:
  std::string Value;    // "Text" in content
  float FontSize = 36;  // canvas units, up to 1000
  bool Bold = false;
  bool Rich = true;
  Alignment Align = Alignment::Center;
  bool Wrap = true;       // breaks lines at the rectangle's width
  bool Ellipsis = false;  // ends with … where the rectangle does; else the text runs over
  bool AutoSize = false;  // makes the font smaller until the text fits, down to LeastSize
  float LeastSize = 12;
  float LineSpacing = 1;
  // To be read over the world: an outline and a shadow, in canvas units; 0 is none.
  float Outline = 0;
  engine::Color OutlineColor{0.05f, 0.06f, 0.08f, 0.85f};
  Vec2 Shadow;
  engine::Color ShadowColor{0, 0, 0, 0.6f};

  // Once the text was as long before, neither allocates memory.
  void SetText(std::string_view text) { Value.assign(text); }
  void SetNumber(int64_t number);  // plain digits

  float PreferredWidth();                         // in one line, but for its own line breaks
  float PreferredHeight(float width = INFINITY);  // when wrapped at that width
  int LineCount();                                // as shown
  float ShownSize();                              // the font size that AutoSize came to
  bool Fits();                                    // as shown, nothing runs over or is left out, and no word is broken

  void FillMesh(CanvasMesh& mesh) override;
  Texture* MainTexture() const override;
  bool TakeChanges() override;
  bool Wishes(int axis, LayoutSize& size) override;
  static void Describe(Type<Text>& type);
  Text() { TakesTouches = false; }

 protected:
  void OnValidate() override;
  bool Prepare(float pixelsPerUnit, float atRest) override;
  bool SnapsToPixels() const override { return true; }

 private:
  void Notice();  // of what was written into the fields
  void Compose();

  float _pixels = 0, _lastPixels = 0;  // a unit: as the letters were drawn, and as the canvas last asked
  int _generation = 0;
  int _lines = 0;
  float _shownSize = 0;
  bool _fits = true;
  float _preferredWidth = -1, _preferredHeight = -1, _preferredAt = 0;
  detail::Watch<std::string, float, bool, bool, Alignment, bool, bool, bool, float, float> _seen;
  detail::Watch<float, engine::Color, Vec2, engine::Color> _seenEffects;
};

}  // namespace engine
