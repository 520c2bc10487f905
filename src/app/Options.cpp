#include "app/Options.h"

#include <stdexcept>
#include <vector>

#include "engine/base/Text.h"

using namespace engine;

namespace {

template <class T>
T Positive(T value) {
  return value > 0 ? value : throw std::invalid_argument("must be more than 0");
}

template <class T>
T UpTo(T most, T value) {
  return Positive(value) <= most ? value : throw std::invalid_argument(format("must be at most {}", most));
}

int ToInt(std::string_view text) {
  int value = 0;
  return ParseInt(text, value) ? value : throw std::invalid_argument("must be a whole number");
}
double ToNumber(std::string_view text) {
  double value = 0;
  return ParseDouble(text, value) ? value : throw std::invalid_argument("must be a number");
}
Int2 ToSize(std::string_view text) {
  size_t x = text.find('x');
  if (x == text.npos) throw std::invalid_argument("must be a size like 540x960");
  return {UpTo(8192, ToInt(text.substr(0, x))), UpTo(8192, ToInt(text.substr(x + 1)))};
}

void TakeTimeServer(Options& options, std::string_view text) {
  size_t colon = text.find(':');
  options.TimeServer = text.substr(0, colon);
  if (colon != text.npos) options.TimePort = ToInt(text.substr(colon + 1));
  if (options.TimeServer.empty() || options.TimePort < 1 || options.TimePort > 65535)
    throw std::invalid_argument("must be a name or an address like 127.0.0.1:4123");
}

struct Option {
  std::string_view Name, Argument, Help;
  void (*Take)(Options& options, std::string_view argument);
};

const Option Table[] = {
    {"--scene", "NAME", "opens this scene, with a throw-away save unless --player names one",
     [](Options& o, std::string_view a) { o.Scene = a; }},
    {"--offscreen", "WxH", "draws without a window, in this size",
     [](Options& o, std::string_view a) { o.Offscreen = ToSize(a); }},
    {"--no-drawing", "", "with --offscreen: draws only the frames of which a picture is asked",
     [](Options& o, std::string_view) { o.NoDrawing = true; }},
    {"--frames", "N", "ends after N frames", [](Options& o, std::string_view a) { o.Frames = Positive(ToInt(a)); }},
    {"--step", "S", "moves every clock by S seconds a frame; frames follow at once",
     [](Options& o, std::string_view a) { o.Step = UpTo(86400.0, ToNumber(a)); }},
    {"--picture", "FILE", "saves the last frame as a PNG", [](Options& o, std::string_view a) { o.Picture = a; }},
    {"--sound", "FILE", "with --offscreen and --step: saves all that is heard as a WAV",
     [](Options& o, std::string_view a) { o.Sound = a; }},
    {"--script", "FILE", "plays by this script and ends with it", [](Options& o, std::string_view a) { o.Script = a; }},
    {"--speed", "X", "lets game time run X times as fast",
     [](Options& o, std::string_view a) { o.Speed = float(UpTo(100.0, ToNumber(a))); }},
    {"--seed", "N", "starts the random numbers from N",
     [](Options& o, std::string_view a) { o.Seed = uint64_t(ToInt(a)); }},
    {"--player", "DIR", "keeps saves in this folder", [](Options& o, std::string_view a) { o.Player = a; }},
    {"--services", "NAME", "how outside services answer: player, quiet (the default off-screen) or as a file says",
     [](Options& o, std::string_view a) { o.Services = a; }},
    {"--time", "SERVER", "asks this server for the time: a name, or NAME:PORT", &TakeTimeServer},
    {"--check", "", "reads all content, says what is wrong and ends",
     [](Options& o, std::string_view) { o.Check = true; }},
    {"--profile", "", "plays flat out and prints what each step of the frame took",
     [](Options& o, std::string_view) { o.Profile = true; }},
    {"--help", "", "prints this", [](Options& o, std::string_view) { o.Help = true; }},
};

const Option& Find(std::string_view name) {
  std::vector<std::string_view> names;
  for (const Option& option : Table) {
    if (option.Name == name) return option;
    names.push_back(option.Name);
  }
  const std::string near = engine::Suggest(name, names);
  throw std::invalid_argument(format("There is no option {}{}", name, near.empty() ? "; see --help" : near));
}

}  // namespace

Options Options::Read(int count, const char* const* arguments) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const Option& option = Find(arguments[i]);
    bool takes = !option.Argument.empty();
    if (takes && ++i == count)
      throw std::invalid_argument(format("{} needs {} behind it.", option.Name, option.Argument));
    try {
      option.Take(options, takes ? arguments[i] : "");
    } catch (const std::invalid_argument& error) {
      throw std::invalid_argument(format("{} {}: {} {}.", option.Name, arguments[i], option.Argument, error.what()));
    }
  }
  if (options.NoDrawing && !options.Offscreen.x && !options.Profile)
    throw std::invalid_argument("--no-drawing needs --offscreen WxH beside it.");
  if (!options.Sound.empty() && !(options.Offscreen.x && options.Step))
    throw std::invalid_argument("--sound needs --offscreen WxH and --step S beside it.");
  return options;
}

std::string Options::HelpText() {
  std::string text = "game [OPTION...]\n";
  for (const Option& option : Table)
    text += format("  {:<17} {}\n", format("{} {}", option.Name, option.Argument), option.Help);
  return text;
}
