#include "app/ScriptPlayer.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>

#include "app/Hand.h"
#include "devtools/console/DebugConsole.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/data/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Window.h"
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Inspection.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"

using namespace engine;

namespace {

constexpr float TapTime = 0.1f, DragTime = 0.3f, Patience = 30;  // seconds

// A comment begins with # and a blank, outside quotes.
std::string_view WithoutComment(std::string_view line) {
  bool quoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    if (quoted && line[i] == '\\') ++i;
    else if (line[i] == '"') quoted = !quoted;
    else if (line[i] == '#' && !quoted && (i + 1 == line.size() || line[i + 1] == ' ')) return line.substr(0, i);
  }
  return line;
}

// "270", or "50%" of the whole.
bool ParseLength(std::string_view text, int whole, float& pixels) {
  bool percent = text.ends_with('%');
  if (percent) text.remove_suffix(1);
  if (!ParseFloat(text, pixels)) return false;
  if (percent) pixels *= float(whole) / 100;
  return true;
}

}  // namespace

// The words of one line, taken from left to right.
class ScriptPlayer::Words {
 public:
  explicit Words(std::string_view line) : _words(DebugConsole::Split(line)) {}

  bool Empty() const { return _next == _words.size(); }
  bool Skip(std::string_view word) {
    bool there = !Empty() && !_words[_next].Quoted && _words[_next].Text == word;
    _next += there;
    return there;
  }
  const std::string& Next(std::string_view what) {
    if (Empty()) throw std::runtime_error(format("{} is missing", what));
    return _words[_next++].Text;
  }
  float Number(std::string_view what) {
    float number = 0;
    const std::string& text = Next(what);
    return ParseFloat(text, number) ? number
                                    : throw std::runtime_error(format("{} must be a number, not {}", what, text));
  }
  float NumberOr(float fallback) { return Empty() ? fallback : Number("the number"); }
  // What stands behind `in`, at the end of the line.
  float Time(float fallback) { return Skip("in") ? Number("the time") : fallback; }
  engine::Value Value(std::string_view what) {
    bool quoted = !Empty() && _words[_next].Quoted;
    const std::string& text = Next(what);
    if (quoted) return text;
    try {
      return ReadJson(text);
    } catch (const std::exception&) {
      return text;  // a plain word
    }
  }
  // "270 480" or "50% 90%"; nothing, and nothing taken, when no numbers come next.
  std::optional<Vec2> Pair() {
    Vec2 pair;
    if (_next + 2 > _words.size() || !ParseLength(_words[_next].Text, Screen::Width(), pair.x) ||
        !ParseLength(_words[_next + 1].Text, Screen::Height(), pair.y))
      return {};
    _next += 2;
    return pair;
  }
  Vec2 Where();
  void End() const {
    if (!Empty()) throw std::runtime_error(format("\"{}\" is too much", _words[_next].Text));
  }

 private:
  std::vector<DebugConsole::Word> _words;
  size_t _next = 0;
};

// What a line does, by its first word.
struct ScriptPlayer::Command {
  std::string_view Name;
  Routine (ScriptPlayer::*Run)(Words& words);

  static const Command Table[];
};

const ScriptPlayer::Command ScriptPlayer::Command::Table[] = {
    {"tap", &ScriptPlayer::Tap},         {"hold", &ScriptPlayer::Hold},     {"drag", &ScriptPlayer::Drag},
    {"press", &ScriptPlayer::Press},     {"move", &ScriptPlayer::Move},     {"release", &ScriptPlayer::Release},
    {"key", &ScriptPlayer::Key},         {"fight", &ScriptPlayer::Fight},   {"wait", &ScriptPlayer::Wait},
    {"until", &ScriptPlayer::Until},     {"expect", &ScriptPlayer::Expect}, {"picture", &ScriptPlayer::Picture},
    {"inspect", &ScriptPlayer::Inspect}, {"notch", &ScriptPlayer::Notch},
};

// --- what the script sees ---
Vec2 ScriptPlayer::Words::Where() {
  if (std::optional<Vec2> point = Pair()) return *point;
  const std::string& name = Next("the place");
  const Ui::Reach reach = Ui::CenterOf(Scenes::FindObject(name));
  if (!reach.Tappable) throw std::runtime_error(format("{} can't be reached: {}", name, reach.Why));
  return reach.Pixel;
}

// What `until` and `expect` ask.
class ScriptPlayer::Condition {
 public:
  explicit Condition(Words& words) {
    _thing = words.Next("what to look at");
    if (_thing == "scene") {
      _asked = Scene;
      _value = words.Next("the scene's name");
    } else if (words.Skip("tappable")) {
      _asked = Tappable;
    } else if (words.Skip("visible")) {
      _asked = Visible;
    } else if (words.Skip("hidden")) {
      _asked = Hidden;
    } else if (words.Skip("text")) {
      _asked = Text;
      _value = words.Next("the text");
    } else {
      size_t colon = _thing.rfind(':'), dot = _thing.rfind('.');
      if (colon == _thing.npos || dot == _thing.npos || dot < colon)
        throw std::runtime_error("visible, hidden, tappable, text \"...\" or THING:Component.Field VALUE is wanted");
      _asked = Field;
      _component = _thing.substr(colon + 1, dot - colon - 1);
      _field = _thing.substr(dot + 1);
      _thing.resize(colon);
      _value = words.Value("the value");
    }
  }

  // What is otherwise; empty when it holds.
  std::string Complaint() const {
    const Object* object = Scenes::FindObject(_thing);
    switch (_asked) {
      case Scene: {
        std::string name = Scenes::Active() ? Scenes::Active()->Name : "";
        return name == _value.Text() ? "" : format("the scene is {}", name);
      }
      case Tappable: return Ui::CenterOf(object).Why;
      case Visible: return Seen(object) ? "" : format("{} is {}", _thing, object ? "hidden" : "missing");
      case Hidden: return Seen(object) ? format("{} is visible", _thing) : "";
      case Text: {
        const auto* text = object ? object->GetInChildren<engine::Text>() : nullptr;
        if (!text) return format("{} shows no text", _thing);
        return text->Value == _value.Text() ? "" : format("{} shows \"{}\"", _thing, text->Value);
      }
      case Field: return FieldComplaint();
    }
    return "";
  }

 private:
  static bool Seen(const Object* object) {
    const Rect screen{0, 0, float(Screen::Width()), float(Screen::Height())};
    return object && object->Active() && screen.Contains(Ui::CenterOf(object).Pixel);
  }
  std::string FieldComplaint() const {
    Object* object = Scenes::FindObject(_thing);
    if (!object) return format("there is no {}", _thing);
    for (Component* component : object->Components()) {
      if (component->Info()->Name != _component) continue;
      const engine::Field* field = component->Info()->FindField(_field);
      if (!field) throw std::runtime_error(format("{} has no field {}", _component, _field));
      const Kind& kind = *field->Kind;
      // The wanted value goes through a field of the same kind, so that names, numbers and roundings meet in one form.
      std::unique_ptr<std::byte[]> wanted(new std::byte[kind.Size]);
      kind.Construct(wanted.get());
      ReadValue(kind, wanted.get(), _value, {.Content = true, .Base = object});
      engine::Value is = WriteValue(kind, field->In(component->Info()->As(component, component->Info()->Id))),
                    want = WriteValue(kind, wanted.get());
      kind.Destroy(wanted.get());
      return is == want ? "" : format("{} is {}", _field, WriteJson(is));
    }
    return format("{} has no {}", _thing, _component);
  }

  enum { Scene, Tappable, Visible, Hidden, Text, Field } _asked;
  std::string _thing, _component, _field;
  engine::Value _value;
};

// --- playing ---
ScriptPlayer::ScriptPlayer(const std::filesystem::path& file) : ScriptPlayer(file.string(), ReadFile(file)) {}

ScriptPlayer::ScriptPlayer(std::string name, std::string_view text) : _name(std::move(name)) {
  for (int number = 1; !text.empty(); ++number) {
    size_t end = std::min(text.find('\n'), text.size());
    _lines.push_back({number, std::string(WithoutComment(text.substr(0, end)))});
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

void ScriptPlayer::Start() {
  DebugConsole::CanCall = true;
  Routines::Start(nullptr, Play());
}

Routine ScriptPlayer::Play() {
  co_await EndOfFrame();
  for (const auto& [number, text] : _lines) {
    try {
      Words words(text);
      if (words.Empty()) continue;
      _finger = words.Skip("finger") ? int(words.Number("the finger")) : 1;
      const std::string& name = words.Next("the command");
      const Command* command = std::find_if(std::begin(Command::Table), std::end(Command::Table),
                                            [&](const Command& each) { return each.Name == name; });
      if (command == std::end(Command::Table)) {
        if (!DebugConsole::Run(text)) throw std::runtime_error("this didn't work; the message before says why");
        continue;
      }
      co_await (this->*command->Run)(words);
      words.End();
    } catch (const std::exception& error) {
      _error = format("{}:{}: {}", _name, number, error.what());
      break;
    }
  }
  _done = true;
}

Routine ScriptPlayer::Pass(float seconds) {
  double end = Clock::Real() + seconds - 1e-6;
  do co_await EndOfFrame();
  while (Clock::Real() < end);
}

// --- commands ---
void ScriptPlayer::Put(Vec2 point) {
  if (!_fingers.insert({_finger, point}).second) throw std::runtime_error(format("finger {} is down already", _finger));
  Input::Press(_finger, point);
}

Routine ScriptPlayer::Press(Words& words) {
  Put(words.Where());
  co_await EndOfFrame();
}

Routine ScriptPlayer::Move(Words& words) {
  auto at = _fingers.find(_finger);
  if (at == _fingers.end()) throw std::runtime_error(format("finger {} is not down: press first", _finger));
  const Vec2 from = at->second;
  Vec2 to;
  if (words.Skip("by")) {
    std::optional<Vec2> by = words.Pair();
    if (!by) throw std::runtime_error("`by` needs two numbers");
    to = from + *by;
  } else {
    words.Skip("to");
    to = words.Where();
  }
  const float time = words.Time(DragTime);
  const double start = Clock::Real();
  for (float done = 0; done < 1;) {
    done = Advance(0, float(Clock::Real() - start) + Clock::RealStep(), time);
    Input::MoveTo(_finger, Lerp(from, to, done));
    co_await EndOfFrame();
  }
  _fingers[_finger] = to;
}

Routine ScriptPlayer::Release(Words&) {
  if (!_fingers.erase(_finger)) throw std::runtime_error(format("finger {} is not down", _finger));
  Input::Release(_finger);
  co_await EndOfFrame();
}

Routine ScriptPlayer::Tap(Words& words) {
  Put(words.Where());
  co_await Pass(TapTime);
  co_await Release(words);
}

Routine ScriptPlayer::Hold(Words& words) {
  Put(words.Where());
  co_await Pass(words.Number("the time"));
  co_await Release(words);
}

Routine ScriptPlayer::Drag(Words& words) {
  co_await Press(words);
  co_await Move(words);
  co_await Release(words);
}

Routine ScriptPlayer::Key(Words& words) {
  const std::string key = words.Next("the key");
  const float time = words.NumberOr(TapTime);
  Input::PressKey(key, true);
  co_await Pass(time);
  Input::PressKey(key, false);
  co_await EndOfFrame();
}

Routine ScriptPlayer::Fight(Words& words) {
  using enum Hand::Styles;
  Hand hand(words.Skip("lazy") ? Lazy : words.Skip("reckless") ? Reckless : Fair, _finger);
  hand.DeclinesOffers = words.Skip("declining");
  words.End();
  co_await hand.Fight();
  std::puts(hand.Won() ? "fight: won" : "fight: lost");
}

Routine ScriptPlayer::Wait(Words& words) { co_await Pass(words.Number("the time")); }

Routine ScriptPlayer::Until(Words& words) {
  const Condition condition(words);
  const double end = Clock::Real() + words.Time(Patience);
  for (std::string otherwise; !(otherwise = condition.Complaint()).empty();) {
    if (Clock::Real() > end) throw std::runtime_error(otherwise);
    co_await EndOfFrame();
  }
}

Routine ScriptPlayer::Expect(Words& words) {
  const std::string otherwise = Condition(words).Complaint();
  if (!otherwise.empty()) throw std::runtime_error(otherwise);
  co_return;
}

Routine ScriptPlayer::Picture(Words& words) {
  const std::string& file = words.Next("the file");
  if (!Window::SavePicture(file)) throw std::runtime_error("there is no picture");
  co_return;
}

Routine ScriptPlayer::Inspect(Words&) {
  std::string all;
  for (const std::string& fault : Inspection::Faults()) all += (all.empty() ? "" : "\n  ") + fault;
  if (!all.empty()) throw std::runtime_error(all);
  co_return;
}

Routine ScriptPlayer::Notch(Words& words) {
  float top = 0;
  if (!ParseLength(words.Next("the height"), Screen::Height(), top))
    throw std::runtime_error("the height must be pixels, or a share like 5%");
  Screen::SetSafeArea({0, top / 2, float(Screen::Width()), float(Screen::Height()) - 1.5f * top});
  co_await EndOfFrame();
}
