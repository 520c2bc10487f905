/*
 * Plays short scripts against a small canvas inside the test's own process, and checks both what
 * they do to the widgets and how failures are worded. SetUp opens the scene, then Play runs frames
 * until the script is done and returns its error, with an empty text for success. Several scripts
 * played in one test share the scene, so what one has switched stays so for the next, unless the
 * test opens a new scene.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "app/ScriptPlayer.h"
#include "engine/base/Random.h"
#include "engine/device/Screen.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "tests/World.h"

namespace {

// A canvas with a switch, a slider and a second switch behind a panel.
class ScriptPlayerTest : public testing::Test {
 protected:
  void SetUp() override {
    // Positions count from the middle of the canvas, here 540, 960, with y upwards: Hidden at [0,
    // -300] lies around 540, 660. Panel has the same position, is larger and comes later in the
    // list, so it covers Hidden until it is switched off.
    Screen::SetSize(1080, 1920);
    Scenes::Open(R"({ "objects": [ { "name": "Menu", "components": [ { "type": "Canvas" } ], "objects": [
      { "name": "Sound", "components": [ { "type": "RectTransform", "Position": [0, 300], "Size": [400, 100] },
        { "type": "Image" }, { "type": "Toggle" } ], "objects": [
        { "name": "Label", "components": [ { "type": "RectTransform" }, { "type": "Text", "Text": "Sound" } ] } ] },
      { "name": "Volume", "components": [ { "type": "RectTransform", "Position": [0, 0], "Size": [400, 100] },
        { "type": "Image" }, { "type": "Slider" } ] },
      { "name": "Hidden", "components": [ { "type": "RectTransform", "Position": [0, -300], "Size": [400, 100] },
        { "type": "Image" }, { "type": "Toggle" } ] },
      { "name": "Panel", "components": [ { "type": "RectTransform", "Position": [0, -300], "Size": [600, 200] }, { "type": "Image" } ] }
    ] } ] })");
  }

  // What went wrong, or nothing.
  static std::string Play(std::string_view text, bool refusesConsole = false) {
    ScriptPlayer player("play.txt", text);
    player.RefusesConsole = refusesConsole;
    player.Start();
    // The limit turns a script that never ends into a failure of the check below, where the test
    // would otherwise hang.
    for (int frame = 0; frame < 5000 && !player.Done(); ++frame) Frame::Run();
    EXPECT_TRUE(player.Done());
    return player.Error();
  }
};

TEST_F(ScriptPlayerTest, PlaysAsAHandWould) {
  // Finger 1 presses at 540, 1800, away from all widgets, and stays down while finger 2 taps
  // Sound, which switches it back to false. Hidden can be tapped by its point, 50% of 1080 and
  // 660, once Panel is off.
  EXPECT_EQ(Play(R"(
    # by name, by point, and with two fingers at once
    expect /Menu/Sound text "Sound"
    expect /Menu/Sound:Toggle.IsOn false
    tap /Menu/Sound
    expect /Menu/Sound:Toggle.IsOn true
    drag /Menu/Volume by 20% 0 in 0.5     # 216 pixels
    finger 1 press 540 1800
    finger 2 tap /Menu/Sound
    finger 1 release
    expect /Menu/Sound:Toggle.IsOn false
    /Menu/Panel.SetActive off             # a line of the console
    until /Menu/Hidden tappable
    tap 50% 660
    expect /Menu/Hidden:Toggle.IsOn true
    expect scene Test
  )"),
            "");
  // Half of the slider's width is 200 pixels, so a drag of 216 from its middle passes the end.
  EXPECT_GT(Scenes::FindFirst<Slider>()->Value(), 0.9f);
}

TEST_F(ScriptPlayerTest, MayBeKeptFromTheConsole) {
  // The first line needs no console and must have worked, so Sound is on. The second is refused,
  // so Panel is still active.
  const std::string error = Play("tap /Menu/Sound\n/Menu/Panel.SetActive off", true);
  EXPECT_TRUE(error.starts_with("play.txt:2: the console doesn't work")) << error;
  EXPECT_TRUE(Scenes::FindObject("/Menu/Panel")->Active());
  EXPECT_TRUE(Scenes::FindObject("/Menu/Sound")->Get<Toggle>()->IsOn());
}

TEST_F(ScriptPlayerTest, FumblesAsTheSeedSays) {
  auto fumble = [](uint64_t seed) {
    std::vector<long> switched;  // milliseconds
    auto* sound = Scenes::FindObject("/Menu/Sound")->Get<Toggle>();
    const double start = Clock::Real();
    // Times count from the start of this run, since the clock has moved on by the second one, and
    // rounding to milliseconds hides tiny differences of the subtraction. The new value isn't
    // kept, because the switch may begin a run in either state.
    const int listener =
        sound->Changed.Add(nullptr, [&](bool) { switched.push_back(std::lround((Clock::Real() - start) * 1000)); });
    // The generator is seeded right before playing, so that nothing drawn earlier has a part in
    // the result.
    engine::Random::Seed(seed);
    EXPECT_EQ(Play("fumble 30"), "");
    // The listener refers to local variables of this call and has to go before they do.
    sound->Changed.Remove(listener);
    return switched;
  };
  const std::vector<long> first = fumble(7);
  // Two empty lists would be equal too, so the comparison below means something only if the switch
  // was hit several times.
  EXPECT_GT(first.size(), 3u);
  EXPECT_EQ(fumble(7), first);
  EXPECT_NE(fumble(8), first);
}

TEST_F(ScriptPlayerTest, SaysWhereItWentWrong) {
  struct Case {
    const char *Script, *Message;
  };
  // The cases run in this order in one scene. The one that expects IsOn to be true relies on no
  // earlier case having switched Sound on.
  for (const auto& [script, message] : std::initializer_list<Case>{
           {"wait 0.1\ntap /Menu/Hidden", "play.txt:2: /Menu/Hidden can't be reached: covered by /Menu/Panel"},
           {"tap /Menu/Nothing", "play.txt:1: /Menu/Nothing can't be reached: there is no such object"},
           {"expect /Menu/Sound text Music", "play.txt:1: /Menu/Sound shows \"Sound\""},
           {"expect /Menu/Sound:Toggle.IsOn true", "play.txt:1: IsOn is false"},
           {"until /Menu/Hidden tappable in 0.5", "play.txt:1: covered by /Menu/Panel"},
           {"tap /Menu/Hidden in 0.5", "play.txt:1: /Menu/Hidden can't be reached: covered by /Menu/Panel"},
           {"scroll /Menu/Hidden", "play.txt:1: /Menu/Hidden can't be reached: covered by /Menu/Panel"},
           {"answer /Menu/Hidden /Menu/Sound in 1", "play.txt:1: /Menu/Sound keeps coming"},
           {"wait soon", "play.txt:1: the time must be a number, not soon"},
           {"wait 1 2", "play.txt:1: \"2\" is too much"},
           {"release", "play.txt:1: finger 1 is not down"},
           {"tpa /Menu/Sound", "play.txt:1: this didn't work"},
       })
    EXPECT_EQ(Play(script).substr(0, std::string_view(message).size()), message);
}

TEST_F(ScriptPlayerTest, PlaysOtherScriptsWithItsWordsAndSaysWhereInThemItWentWrong) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / format("scripts-{}", getpid());
  std::filesystem::create_directory(folder);
  // $1 and $2 stand for the words after the script's name, and check is found beside the script
  // that calls it. "do switch Sound true" therefore taps /Menu/Sound and then expects its IsOn to
  // be true.
  std::ofstream(folder / "switch") << "tap /Menu/$1\ndo check $1 $2";
  std::ofstream(folder / "check") << "expect /Menu/$1:Toggle.IsOn $2";
  std::ofstream(folder / "circle") << "do ./circle";
  const std::string at = folder.string();
  EXPECT_EQ(Play(format("do {0}/switch Sound true\ndo {0}/switch Sound true", at)),
            format("play.txt:2: {0}/switch:2: {0}/check:1: IsOn is false", at));
  // A script that plays itself is stopped at its first repetition, before it can nest without end.
  EXPECT_EQ(Play(format("do {}/circle", at)),
            format("play.txt:1: {0}/circle:1: {0}/circle is being played already", at));
  std::filesystem::remove_all(folder);
}

TEST_F(ScriptPlayerTest, InspectNamesWhatAThumbOrAnEyeWouldMind) {
  struct Case {
    // Rect goes into the RectTransform of the object "It". Rest holds its further components,
    // including the bracket that closes their list, so that child objects can follow. An empty
    // Fault means that inspect must find nothing.
    const char *Rect, *Rest, *Fault;
  };
  const char* button = R"({ "type": "Image" }, { "type": "Button" } ])";
  Screen::SetSize(540, 1200);
  // Several cases stand on either side of a limit. A button 120 high fails where 128 is needed,
  // yet one of 60 x 60 passes with a transparent child of 130 x 130. Text of size 34 passes and 32
  // doesn't.
  for (const auto& [rect, rest, fault] : std::initializer_list<Case>{
           {R"("Size": [128, 128])", button, ""},
           {R"("Size": [400, 120])", button, "/Menu/It is 400 x 120: what can be tapped needs 128 each way"},
           {R"("Top": 40, "Width": 200, "Height": 200)", button, "reaches out of the safe area"},
           {R"("Anchors": "stretch")", button, ""},
           {R"("Size": [60, 60])", R"({ "type": "Image" }, { "type": "Button" } ], "objects": [ { "components": [
               { "type": "RectTransform", "Size": [130, 130] }, { "type": "Image", "Color": "#00000000" } ] } ])",
            ""},
           {R"("Size": [400, 60])", R"({ "type": "Text", "Text": "Deploy", "FontSize": 34 } ])", ""},
           {R"("Size": [400, 60])", R"({ "type": "Text", "Text": "Deploy", "FontSize": 32 } ])", "is 32 high"},
           {R"("Size": [400, 30])", R"({ "type": "Text", "Text": "Deploy", "AutoSize": true } ])", "text needs 34"},
           {R"("Size": [200, 60])", R"({ "type": "Text", "Text": "Deploy at once", "Ellipsis": true } ])",
            "doesn't fit"},
           {R"("Size": [90, 200])", R"({ "type": "Text", "Text": "Deploy" } ])", "doesn't fit its 90 x 200"},
           {R"("Position": [540, 0], "Size": [400, 60])", R"({ "type": "Text", "Text": "Deploy" } ])",
            "screen's edge"}}) {
    // Doubled braces come out of format as single ones; the two plain pairs take rect and rest.
    // Opening the scene anew gives each case an object of its own.
    Scenes::Open(format(R"({{ "objects": [ {{ "name": "Menu", "components": [ {{ "type": "Canvas" }} ], "objects": [
      {{ "name": "It", "components": [ {{ "type": "RectTransform", {} }}, {} }} ] }} ] }})",
                        rect, rest));
    const std::string error = Play("notch 5%\ninspect");
    EXPECT_TRUE(*fault ? error.find(fault) != error.npos : error.empty()) << rect << rest << "\n" << error;
  }
}

}  // namespace
