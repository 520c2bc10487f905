/*
 * Collects faults in what the screen's canvases show, as lines of text. Faults goes through the
 * root canvases that don't stand in the world, and for each one through its drawings in order.
 * Each drawing is laid on a Page, which remembers the texts below and what covers them; a text is
 * first judged by itself. Then the canvas's objects are walked for those that take taps. Sizes are
 * divided by Unit before they are compared with the least ones, while positions stay in screen
 * pixels.
 */
#include "engine/ui/Inspection.h"

#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"

namespace engine {

namespace {

constexpr float Slack = 0.5f;  // pixels that rounding may cost

Rect Whole() { return {0, 0, float(Screen::Width()), float(Screen::Height())}; }
// Screen pixels for one pixel of the 1080 x 1920 picture; the tighter side decides. It is 0.5 on
// 540 x 960, and 1 on 1080 x 2400.
float Unit() { return std::min(float(Screen::Width()) / 1080, float(Screen::Height()) / 1920); }

Rect Between(Vec2 low, Vec2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
Rect Around(const Rect& a, const Rect& b) {
  return Between({std::min(a.x, b.x), std::min(a.y, b.y)},
                 {std::max(a.Right(), b.Right()), std::max(a.Top(), b.Top())});
}
Rect Shared(const Rect& a, const Rect& b) {  // a side is 0 or less where nothing is
  return Between({std::max(a.x, b.x), std::max(a.y, b.y)},
                 {std::min(a.Right(), b.Right()), std::min(a.Top(), b.Top())});
}
Rect OnScreen(const Rect& rect) { return Shared(rect, Whole()); }

bool Within(float low, float high, float from, float to) { return low >= from - Slack && high <= to + Slack; }
bool Within(const Rect& a, const Rect& b) {
  return Within(a.x, a.Right(), b.x, b.Right()) && Within(a.y, a.Top(), b.y, b.Top());
}

bool Masked(const Object* object) {
  const auto* mask = object->GetInParents<RectMask>();
  return mask && mask->Enabled();
}

bool TakesTaps(const Object* object) {
  // A Selectable alone decides for its object: when it is switched off, the object's click hooks
  // aren't asked.
  if (const auto* control = object->Get<Selectable>()) return control->Enabled() && control->IsInteractable();
  return Hooks::Takes(object, Hook::PointerClick);
}

// Widens `area` by all from the object down that hands its touches to it.
void AddTouchArea(Object* object, std::optional<Rect>& area) {
  for (Component* component : object->Components()) {
    auto* part = static_cast<UiPart*>(component->Info()->As(component, IdOf<UiPart>()));
    if (!part || !part->Enabled() || !part->StopsTouches()) continue;
    const Rect own = part->Area()->ScreenRect();
    area = area ? Around(*area, own) : own;
  }
  // Children with a control or a tap handler of their own are left out with all below them, since
  // touches there aren't this object's. A control that is switched off ends the descent too.
  for (Object* child : object->Children())
    if (child->ActiveSelf() && !child->Get<Selectable>() && !TakesTaps(child)) AddTouchArea(child, area);
}

void InspectTarget(Object* object, std::vector<std::string>& faults) {
  std::optional<Rect> area;
  AddTouchArea(object, area);
  if (!area) return;
  const Rect shown = OnScreen(*area);
  // The middle of the visible part is tried as a tap. If something else is hit there, the target
  // is covered or scrolled away, and its size isn't judged.
  const Object* hit = shown.width > 0 && shown.height > 0 ? Ui::At(shown.Center()) : nullptr;
  if (!hit || !hit->IsBelow(object)) return;  // out of reach for now

  // The whole area counts, also what lies off the screen. On 540 x 960 a side of 60 pixels becomes
  // 120 and is a fault.
  const float width = area->width / Unit(), height = area->height / Unit();
  if (std::min(width, height) < Inspection::LeastTarget - Slack)
    faults.push_back(format("{} is {:.0f} x {:.0f}: what can be tapped needs {} each way", object->Path(), width,
                            height, Inspection::LeastTarget));
  const Rect safe = Screen::SafeArea();
  // The second test lets a backdrop through that spans the safe area.
  if (!Within(*area, safe) && !Within(safe, *area) && !Masked(object))
    faults.push_back(format("{} can be tapped but reaches out of the safe area", object->Path()));
}

void InspectTargets(Object* object, std::vector<std::string>& faults) {
  if (TakesTaps(object)) InspectTarget(object, faults);
  // The walk goes on below a target, so that controls inside it are judged by themselves.
  for (Object* child : object->Children())
    if (child->ActiveSelf()) InspectTargets(child, faults);
}

void InspectText(Text& text, const Canvas::Drawn& drawn, std::vector<std::string>& faults) {
  const Rect letters = drawn.Bounds(), shown = OnScreen(letters);
  // The top eight bits of a colour are its alpha. A drawing without vertices counts as clear as
  // well.
  const bool clear = std::ranges::all_of(drawn.Vertices, [](const CanvasVertex& at) { return at.Color >> 24 == 0; });
  if (clear || shown.width <= 0 || shown.height <= 0) return;

  auto fault = [&](std::string_view what) {
    faults.push_back(format("{} (\"{}\") {}", text.Self()->Path(), text.Value, what));
  };
  const float size = text.ShownSize() * std::abs(text.Self()->World().Scale.y) / Unit();
  if (size < Inspection::LeastText - Slack) fault(format("is {:.0f} high: text needs {}", size, Inspection::LeastText));
  if (!text.Fits()) fault(format("doesn't fit its {:.0f} x {:.0f}", text.Area()->Width(), text.Area()->Height()));
  if (!Within(letters, Whole()) && !Masked(text.Self())) fault("is cut by the screen's edge");
}

// The texts that can be seen, while all that the screen shows is laid on it from the lowest to the highest.
class Page {
 public:
  void Lay(const Canvas::Drawn& drawn) {
    // A drawing with even one corner of an alpha below 100 of 255 hides nothing, and a text of
    // that kind isn't remembered.
    if (drawn.Vertices.empty() || std::ranges::any_of(drawn.Vertices, SeenThrough)) return;
    const Rect whole = OnScreen(drawn.Bounds()), shown = drawn.Clip ? Shared(whole, *drawn.Clip) : whole;
    if (shown.width <= 0 || shown.height <= 0) return;
    const Object* source = drawn.Source->Self();
    // Texts that are hidden whole are forgotten together with any cover noted earlier, because
    // only a partly hidden text is a fault. Another text never removes them.
    auto* text = dynamic_cast<Text*>(drawn.Source.Get());
    // Another page or a dialog lies on these.
    if (!text) std::erase_if(_texts, [&](const Seen& below) { return Within(below.Letters, shown); });

    const float rim = std::max(6 * Unit(), 2.f);  // around letters, and empty
    for (Seen& below : _texts) {
      const Rect hidden = Shared(below.Letters, shown);
      // The overlap must be wider than the rim both ways. With a rim of 6, an overlap of 200 x 5
      // passes and one of 200 x 10 is noted. Things below the text's own object don't count as
      // covers.
      if ((text || IsPlate(*drawn.Source)) && std::min(hidden.width, hidden.height) > rim &&
          !source->IsBelow(below.Source->Self()) && !ScrollsBelow(source, below.Source->Self()))
        below.CoveredBy = source;
    }
    // Added after the loop, so that a text isn't compared with itself. Its clipped rectangle is
    // kept, so what a mask hides can't be covered.
    if (text) _texts.push_back({text, shown});
  }

  void Report(std::vector<std::string>& faults) const {
    for (const Seen& text : _texts)
      if (text.CoveredBy)
        faults.push_back(format("{} (\"{}\") is partly covered by {}", text.Source->Self()->Path(), text.Source->Value,
                                text.CoveredBy->Path()));
  }

 private:
  struct Seen {
    const Text* Source;
    Rect Letters;
    const Object* CoveredBy = nullptr;
  };

  // True when the text lies in an enabled mask and the cover doesn't: a bar beside a list may
  // overlap a line that can be scrolled out from under it.
  static bool ScrollsBelow(const Object* cover, const Object* text) {
    const auto* mask = text->GetInParents<RectMask>();
    return mask && mask->Enabled() && !cover->IsBelow(mask->Self());
  }
  static bool SeenThrough(const CanvasVertex& corner) { return corner.Color >> 24 < 100; }
  // Other pictures have shapes of their own: a glow, a pin.
  static bool IsPlate(const Graphic& graphic) {
    const auto* image = dynamic_cast<const Image*>(&graphic);
    // A plain rectangle or a picture with borders is taken to fill its bounds.
    return image && (!image->MainTexture() || image->MainTexture()->Border != Vec4());
  }

  std::vector<Seen> _texts;
};

}  // namespace

std::vector<std::string> Inspection::Faults() {
  std::vector<std::string> faults;
  for (Canvas* canvas : Canvas::All()) {
    if (!canvas->IsRoot() || canvas->Mode == CanvasMode::World) continue;
    Page page;  // a lesson or a dialog that lies on another canvas is meant to
    for (const Canvas::Drawn& drawn : canvas->Drawing()) {
      // Every text is judged here, even one that a later drawing hides whole; Page's forgetting
      // concerns covers alone.
      if (auto* text = dynamic_cast<Text*>(drawn.Source.Get())) InspectText(*text, drawn, faults);
      page.Lay(drawn);
    }
    page.Report(faults);
    InspectTargets(canvas->Self(), faults);
  }
  return faults;
}

}  // namespace engine
