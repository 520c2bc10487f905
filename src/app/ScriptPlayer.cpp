/*
 * Plays a text of commands against the running game, line by line, in routines that wait at the
 * ends of frames. Start launches Play, which hands the text to PlayLines. That splits a line into
 * Words, looks its first word up in Command::Table and awaits the method found, or gives the line
 * to the debug console. Commands take their arguments from left to right, so the order of their
 * reads is the grammar. The touch commands share _fingers, which must match what Input was told.
 * Errors are exceptions that collect script name and line number on the way up to _error.
 */
#include "app/ScriptPlayer.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "app/Fumbler.h"
#include "devtools/console/DebugConsole.h"
#include "engine/base/Clock.h"
#include "engine/base/Pictures.h"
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
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "menus/results/FailScreen.h"

using namespace engine;

namespace {

constexpr float TapTime = 0.1f, DragTime = 0.3f, Patience = 30;  // seconds
// Scroll gives up after so many drags, so a list that can't bring the thing into reach doesn't
// hold the script for good.
constexpr int MostDrags = 12;

// A comment begins with # and a blank, outside quotes.
std::string_view WithoutComment(std::string_view line) {
  bool quoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    // Inside quotes a backslash takes the next character with it, so \" doesn't end the quotation.
    // In `text "# 30" # full` the second # begins the comment; `#5` stays a word.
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
  // "50%" of 960 gives 480; a plain "270" stays 270.
  if (percent) pixels *= float(whole) / 100;
  return true;
}

}  // namespace

// The words of one line, taken from left to right.
class ScriptPlayer::Words {
 public:
  explicit Words(std::string_view line) : _words(DebugConsole::Split(line)) {}

  bool Empty() const { return _next == _words.size(); }
  // Takes the next word if it is this one. A quoted word doesn't count, so "visible" in quotes can
  // still be a text or a name.
  bool Skip(std::string_view word) {
    bool there = !Empty() && !_words[_next].Quoted && _words[_next].Text == word;
    _next += there;
    return there;
  }
  // The reference points into _words, which doesn't change after construction, so a command may
  // keep it across its waits: the Words live in PlayLines until the command is done.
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
    // Asked before Next moves on. Quotes decide the type: 80 is read as a number, "80" stays text.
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
    // Both words must be lengths before either is taken; otherwise the caller can still read them
    // as a name. On a screen of 540 x 960, "50% 90%" gives 270, 864.
    if (_next + 2 > _words.size() || !ParseLength(_words[_next].Text, Screen::Width(), pair.x) ||
        !ParseLength(_words[_next + 1].Text, Screen::Height(), pair.y))
      return {};
    _next += 2;
    return pair;
  }
  Vec2 Where();
  // Looks without taking, so that Answer can stop its list of names here and leave the word to
  // Time.
  bool AtTime() const { return !Empty() && !_words[_next].Quoted && _words[_next].Text == "in"; }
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

// Looked up before the console is asked, so a name added here hides console lines that begin with
// the same word.
const ScriptPlayer::Command ScriptPlayer::Command::Table[] = {
    {"tap", &ScriptPlayer::Tap},         {"hold", &ScriptPlayer::Hold},     {"drag", &ScriptPlayer::Drag},
    {"press", &ScriptPlayer::Press},     {"move", &ScriptPlayer::Move},     {"release", &ScriptPlayer::Release},
    {"key", &ScriptPlayer::Key},         {"fight", &ScriptPlayer::Fight},   {"wait", &ScriptPlayer::Wait},
    {"until", &ScriptPlayer::Until},     {"expect", &ScriptPlayer::Expect}, {"picture", &ScriptPlayer::Picture},
    {"inspect", &ScriptPlayer::Inspect}, {"notch", &ScriptPlayer::Notch},   {"do", &ScriptPlayer::Do},
    {"scroll", &ScriptPlayer::Scroll},   {"answer", &ScriptPlayer::Answer}, {"fumble", &ScriptPlayer::Fumble},
};

// --- what the script sees ---
static bool IsTappable(const std::string& name) { return Ui::CenterOf(Scenes::FindObject(name)).Tappable; }

static Vec2 PixelOf(const std::string& name) {
  const Ui::Reach reach = Ui::CenterOf(Scenes::FindObject(name));
  // Commands get their pixels here, so a thing out of reach ends the script with the reason
  // instead of a touch that lands on something else.
  if (!reach.Tappable) throw std::runtime_error(format("{} can't be reached: {}", name, reach.Why));
  return reach.Pixel;
}

Vec2 ScriptPlayer::Words::Where() {
  // Numbers are tried first; what isn't a pair of them is taken as a name.
  const std::optional<Vec2> point = Pair();
  return point ? *point : PixelOf(Next("the place"));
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
      // /Guard:SimpleBot.Health splits at the last colon and the last dot into /Guard, SimpleBot
      // and Health. The dot must come after the colon.
      size_t colon = _thing.rfind(':'), dot = _thing.rfind('.');
      if (colon == _thing.npos || dot == _thing.npos || dot < colon)
        throw std::runtime_error("visible, hidden, tappable, text \"...\" or THING:Component.Field VALUE is wanted");
      _asked = Field;
      _component = _thing.substr(colon + 1, dot - colon - 1);
      _field = _thing.substr(dot + 1);
      // Cut off last, because the two lines above still read from the whole text.
      _thing.resize(colon);
      _value = words.Value("the value");
    }
  }

  // What is otherwise; empty when it holds.
  std::string Complaint() const {
    // Looked up afresh at each call, since Until asks again frame after frame while things come
    // and go.
    const Object* object = Scenes::FindObject(_thing);
    switch (_asked) {
      case Scene: {
        std::string name = Scenes::Active() ? Scenes::Active()->Name : "";
        return name == _value.Text() ? "" : format("the scene is {}", name);
      }
      // Relies on Why being empty when the thing can be reached.
      case Tappable: return Ui::CenterOf(object).Why;
      case Visible: return Seen(object) ? "" : format("{} is {}", _thing, object ? "hidden" : "missing");
      // A missing thing passes as hidden too, and so does one whose centre is off the screen.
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
    // Active and with its centre on the screen. Being covered by something else makes no
    // difference here, unlike for tappable.
    return object && object->Active() && screen.Contains(Ui::CenterOf(object).Pixel);
  }
  std::string FieldComplaint() const {
    Object* object = Scenes::FindObject(_thing);
    if (!object) return format("there is no {}", _thing);
    for (Component* component : object->Components()) {
      if (component->Info()->Name != _component) continue;
      const engine::Field* field = component->Info()->FindField(_field);
      // A missing object or component is a complaint, because `until` may wait for it to appear. A
      // wrong field name won't mend itself, so it throws and ends the wait at once.
      if (!field) throw std::runtime_error(format("{} has no field {}", _component, _field));
      const Kind& kind = *field->Kind;
      // The wanted value goes through a field of the same kind, so that names, numbers and roundings meet in one form.
      std::unique_ptr<std::byte[]> wanted(new std::byte[kind.Size]);
      // The array is raw bytes to C++ and frees its memory without running a destructor, so the
      // value in it is constructed and destroyed by hand.
      kind.Construct(wanted.get());
      ReadValue(kind, wanted.get(), _value, {.Content = true, .Base = object});
      engine::Value is = WriteValue(kind, field->In(component->Info()->As(component, component->Info()->Id))),
                    want = WriteValue(kind, wanted.get());
      kind.Destroy(wanted.get());
      return is == want ? "" : format("{} is {}", _field, WriteJson(is));
    }
    return format("{} has no {}", _thing, _component);
  }

  // Inside this class these names hide the engine's types Scene, Text and Field, which is why the
  // code above writes engine::Text and engine::Field.
  enum { Scene, Tappable, Visible, Hidden, Text, Field } _asked;
  std::string _thing, _component, _field;
  engine::Value _value;
};

// --- playing ---
ScriptPlayer::ScriptPlayer(const std::filesystem::path& file) : ScriptPlayer(file.string(), ReadFile(file)) {}

ScriptPlayer::ScriptPlayer(std::string name, std::string_view text) : _name(std::move(name)), _text(text) {}

void ScriptPlayer::Start() {
  // RefusesConsole has to be set before Start, as it is passed on to the console here, once.
  DebugConsole::CanCall = !RefusesConsole;
  Routines::Start(nullptr, Play());
}

Routine ScriptPlayer::Play() {
  // Puts the first line at the end of a frame, like those that follow a wait.
  co_await EndOfFrame();
  try {
    co_await PlayLines(_name, _text);
  } catch (const std::exception& error) {
    _error = error.what();
  }
  // Reached after an error as well; Program's loop waits for this flag and reads the error
  // afterwards.
  _done = true;
}

Routine ScriptPlayer::PlayLines(std::string name, std::string text) {
  // A script that plays itself through `do`, directly or by way of another, would go on without
  // end. The name is taken off again when the last line is done; an error leaves it there, as it
  // ends the outer scripts too.
  if (std::ranges::count(_playing, name)) throw std::runtime_error(format("{} is being played already", name));
  _playing.push_back(name);
  std::istringstream lines(text);
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    try {
      // The line itself is shortened, not just a view of it, because the console gets the same
      // string further down.
      line.resize(WithoutComment(line).size());
      Words words(line);
      if (words.Empty()) continue;
      // Set anew for each command, so `finger 2` holds for one line and the next is back at finger
      // 1.
      _finger = words.Skip("finger") ? int(words.Number("the finger")) : 1;
      const std::string& first = words.Next("the command");
      const Command* command = std::find_if(std::begin(Command::Table), std::end(Command::Table),
                                            [&](const Command& each) { return each.Name == first; });
      if (command == std::end(Command::Table)) {
        if (RefusesConsole)
          throw std::runtime_error("the console doesn't work on a player's own saves; --player chooses another folder");
        if (!DebugConsole::Run(line)) throw std::runtime_error("this didn't work; the message before says why");
        continue;
      }
      co_await (this->*command->Run)(words);
      // Words left over are reported after the command has run, since only then is it known what
      // it took.
      words.End();
    } catch (const std::exception& error) {
      // Nested scripts put their places one before the other: main.txt:3: steps/buy.txt:7: and
      // then the reason.
      throw std::runtime_error(format("{}:{}: {}", name, number, error.what()));
    }
  }
  _playing.pop_back();
}

Routine ScriptPlayer::Pass(float seconds) {
  // The margin absorbs rounding. 0.1f is slightly more than 0.1, so after five frames of 0.02 s
  // the time would still seem short and a sixth would follow. Even with 0 seconds one frame
  // passes.
  double end = Clock::Real() + seconds - 1e-6;
  do co_await EndOfFrame();
  while (Clock::Real() < end);
}

// --- commands ---
Routine ScriptPlayer::Do(Words& words) {
  // The last name in _playing is the script this line stands in, so paths are relative to it, also
  // in nested scripts. Normalizing gives a file one spelling, which the check in PlayLines
  // compares.
  const std::filesystem::path folder = std::filesystem::path(_playing.back()).parent_path();
  const std::string file = (folder / words.Next("the script")).lexically_normal().string();
  std::string text = ReadFile(file);
  for (int number = 1; !words.Empty(); ++number) {
    const std::string mark = format("${}", number), &word = words.Next("the word");
    // Goes on behind the inserted word, so a word that contains its own mark isn't replaced again
    // and again.
    for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += word.size()) text.replace(at, mark.size(), word);
  }
  co_await PlayLines(file, text);
}

void ScriptPlayer::Put(Vec2 point) {
  // insert changes nothing when the finger is there already, and the throw comes before Input
  // hears of a second press.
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
  Vec2 to;
  if (words.Skip("by")) {
    std::optional<Vec2> by = words.Pair();
    if (!by) throw std::runtime_error("`by` needs two numbers");
    // From where the finger is now: `by 0 10%` on a screen 960 high moves it up 96 pixels.
    to = at->second + *by;
  } else {
    words.Skip("to");
    to = words.Where();
  }
  co_await Slide(to, words.Time(DragTime));
}

Routine ScriptPlayer::Slide(Vec2 to, float seconds) {
  const Vec2 from = _fingers.at(_finger);
  const double start = Clock::Real();
  for (float done = 0; done < 1;) {
    // The share of the way covered. Adding the coming step lets the finger move in the first frame
    // already, when no time has passed since start. The loop ends once the share reaches 1.
    done = Advance(0, float(Clock::Real() - start) + Pictures::RealStep(), seconds);
    Input::MoveTo(_finger, Lerp(from, to, done));
    co_await EndOfFrame();
  }
  // Noted at the end of the way, so that a later `by` counts from here.
  _fingers[_finger] = to;
}

Routine ScriptPlayer::Release(Words&) {
  if (!_fingers.erase(_finger)) throw std::runtime_error(format("finger {} is not down", _finger));
  Input::Release(_finger);
  co_await EndOfFrame();
}

Routine ScriptPlayer::TapAt(Vec2 point, float seconds) {
  Put(point);
  co_await Pass(seconds);
  _fingers.erase(_finger);
  Input::Release(_finger);
  co_await EndOfFrame();
}

Routine ScriptPlayer::Tap(Words& words) {
  std::optional<Vec2> point = words.Pair();
  if (!point) {
    const std::string& name = words.Next("the place");
    // Without `in` the time is 0 and the loop doesn't run. If the thing is still out of reach
    // afterwards, PixelOf throws and says why.
    for (const double end = Clock::Real() + words.Time(0); Clock::Real() < end && !IsTappable(name);)
      co_await EndOfFrame();
    point = PixelOf(name);
  }
  co_await TapAt(*point, TapTime);
}

Routine ScriptPlayer::Hold(Words& words) {
  // Read in a statement of its own, so that the place is taken from the line before the time.
  const Vec2 point = words.Where();
  co_await TapAt(point, words.Number("the time"));
}

Routine ScriptPlayer::Scroll(Words& words) {
  const std::string& name = words.Next("the thing");
  for (int drags = 0; drags < MostDrags && !IsTappable(name); ++drags) {
    const Object* thing = Scenes::FindObject(name);
    const ScrollView* list = thing ? thing->GetInParents<ScrollView>() : nullptr;
    if (!list) break;
    // Dragging by the way from the thing to the middle of the list brings the thing there. A drag
    // covers at most 0.4 of the screen's width: at 540 that is 216 pixels, so a thing 500 away
    // takes drags of 216, 216 and 68.
    const Vec2 middle = Ui::CenterOf(list->Self()).Pixel, way = middle - Ui::CenterOf(thing).Pixel;
    Put(middle);
    co_await EndOfFrame();
    co_await Slide(middle + way.Normalized() * std::min(way.Length(), 0.4f * float(Screen::Width())), DragTime);
    co_await Pass(DragTime);  // or the list would roll on
    co_await Release(words);
  }
  // Called for its exception: still out of reach after the drags, or in no list, ends the script
  // with the reason.
  PixelOf(name);
}

Routine ScriptPlayer::Answer(Words& words) {
  std::vector<std::string> answers;
  do answers.push_back(words.Next("what to tap"));
  while (!words.Empty() && !words.AtTime());
  const float quiet = words.Time(1);
  // With `in 2` the command ends 2 seconds after the last tap, as each tap starts the quiet time
  // again. Something that can still be tapped after 32 seconds in all is an error, or a popup that
  // returns would hold the script for good.
  const double limit = Clock::Real() + quiet + Patience;
  for (double end = Clock::Real() + quiet; Clock::Real() < end;) {
    if (const auto found = std::ranges::find_if(answers, IsTappable); found != answers.end()) {
      if (Clock::Real() > limit) throw std::runtime_error(format("{} keeps coming", *found));
      co_await TapAt(PixelOf(*found), TapTime);
      end = Clock::Real() + quiet;
    }
    co_await EndOfFrame();
  }
}

Routine ScriptPlayer::Drag(Words& words) {
  // The three share one line: in `drag /Hud/Stick by 0 10% in 0.3` Press takes the place and Move
  // the rest.
  co_await Press(words);
  co_await Move(words);
  co_await Release(words);
}

Routine ScriptPlayer::Key(Words& words) {
  const std::string key = words.Next("the key");
  // Read before the key goes down, so a wrong number can't leave it pressed.
  const float time = words.NumberOr(TapTime);
  Input::PressKey(key, true);
  co_await Pass(time);
  Input::PressKey(key, false);
  co_await EndOfFrame();
}

Routine ScriptPlayer::Fight(Words& words) {
  using enum Hand::Styles;
  const Hand::Styles style = words.Skip("lazy")       ? Lazy
                             : words.Skip("reckless") ? Reckless
                             : words.Skip("clumsy")   ? Clumsy
                                                      : Fair;
  const bool declines = words.Skip("declining");
  int tries = words.Skip("stubborn") ? 3 : 1;
  // Checked here already, or a misspelt word would show only after the whole fight. The words have
  // a fixed order: style, declining, stubborn.
  words.End();
  for (;;) {
    Hand hand(style, _finger);
    hand.DeclinesOffers = declines;
    co_await hand.Fight();
    const std::string result = hand.Won() ? "won" : "lost";
    std::puts(format("fight: {} \"{}\", lowest health {:.0f} %, lost {:.0f} % in all", result, Scenes::Active()->Name,
                     hand.LowestHealth() * 100, hand.HealthLost() * 100)
                  .c_str());
    // Shows the line at once even when the output goes to a file or a pipe.
    std::fflush(stdout);
    // A lost fight is no error. Stubborn counts 3, 2, 1 and returns after the third loss;
    // otherwise the first is the last.
    if (hand.Won() || !--tries) co_return;
    const Ref<Button> again = Scenes::FindFirst<FailScreen>()->RestartButton;
    for (const double end = Clock::Real() + Patience; again; co_await EndOfFrame()) {  // it leaves with the level
      if (Clock::Real() > end) throw std::runtime_error("the lost level doesn't start again");
      // Tapped again as long as the button is there and can be reached, in case one tap doesn't
      // take.
      if (const Ui::Reach reach = Ui::CenterOf(again->Self()); reach.Tappable) co_await TapAt(reach.Pixel, TapTime);
    }
  }
}

Routine ScriptPlayer::Fumble(Words& words) {
  Fumbler fumbler;
  co_await fumbler.Fumble(words.Number("the time"));
}

Routine ScriptPlayer::Wait(Words& words) { co_await Pass(words.Number("the time")); }

Routine ScriptPlayer::Until(Words& words) {
  const Condition condition(words);
  // The condition has taken its words by now, so what remains is the `in`. If time runs out, the
  // latest complaint becomes the error.
  const double end = Clock::Real() + words.Time(Patience);
  for (std::string otherwise; !(otherwise = condition.Complaint()).empty();) {
    if (Clock::Real() > end) throw std::runtime_error(otherwise);
    co_await EndOfFrame();
  }
}

Routine ScriptPlayer::Expect(Words& words) {
  const std::string otherwise = Condition(words).Complaint();
  if (!otherwise.empty()) throw std::runtime_error(otherwise);
  // Nothing here waits, but without a co_return this would be no coroutine and would have to
  // return a Routine itself.
  co_return;
}

Routine ScriptPlayer::Picture(Words& words) {
  // Passed on as written, not joined to the script's folder as in Do.
  const std::string& file = words.Next("the file");
  if (!Window::SavePicture(file)) throw std::runtime_error("there is no picture");
  co_return;
}

Routine ScriptPlayer::Inspect(Words&) {
  std::string all;
  // Gathers the faults into one error, so a single run shows them together.
  for (const std::string& fault : Inspection::Faults()) all += (all.empty() ? "" : "\n  ") + fault;
  if (!all.empty()) throw std::runtime_error(all);
  co_return;
}

Routine ScriptPlayer::Notch(Words& words) {
  float top = 0;
  if (!ParseLength(words.Next("the height"), Screen::Height(), top))
    throw std::runtime_error("the height must be pixels, or a share like 5%");
  // The rectangle counts from the lower left. 5% of 960 is 48: it begins at 24 and is 888 high, so
  // it ends at 912 and leaves 48 at the top.
  Screen::SetSafeArea({0, top / 2, float(Screen::Width()), float(Screen::Height()) - 1.5f * top});
  co_await EndOfFrame();
}
