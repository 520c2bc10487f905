#include "devtools/autoplayer/AutoPlayerController.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/widgets/Button.h"
#include "menus/tutorials/TutorialBasedPointer.h"
#include "tests/StartUp.h"

namespace {

// --- what it may touch -----------------------------------------------------------------------------------------------
// Buttons that note their names when they are tapped, each with a target.
class Targets : public testing::Test {
 protected:
  void Open(std::string_view json) {
    Scenes::Open(json);
    for (Button* button : Scenes::FindAll<Button>(true))
      button->Click.Add(nullptr, [this, button] { _tapped += button->Self()->Name; });
    Frame::Run();
  }
  // What it taps by itself before it finds nothing more, at most four times.
  std::string AutoTaps() {
    _tapped.clear();
    for (int i = 0; i < 4 && Finger.TryAutoTapNext(); ++i) Frame::Run();
    return _tapped;
  }
  AutoPlayerInput Finger;

 private:
  std::string _tapped;
};

TEST_F(Targets, TheHighestPriorityIsTappedFirstAndOfEqualOnesTheLast) {
  Open(R"({ "objects": [ { "name": "Screen", "components": [ { "type": "Canvas" } ], "objects": [
    { "name": "A", "components": [ { "type": "Button" }, { "type": "AutoPlayerTarget", "AutoTap": true, "Priority": 5, "DisableAfterTap": true, "_control": "." } ] },
    { "name": "B", "components": [ { "type": "Button" }, { "type": "AutoPlayerTarget", "AutoTap": true, "DisableAfterTap": true, "_control": "." } ] },
    { "name": "C", "components": [ { "type": "Button" }, { "type": "AutoPlayerTarget", "AutoTap": true, "DisableAfterTap": true, "_control": "." } ] },
    { "name": "D", "components": [ { "type": "Button", "Interactable": false }, { "type": "AutoPlayerTarget", "AutoTap": true, "Priority": 9, "_control": "." } ] } ] } ] })");
  EXPECT_EQ(AutoTaps(), "ACB");
  Scenes::FindObject("/Screen/B")->Get<AutoPlayerTarget>()->Restore();
  EXPECT_EQ(AutoTaps(), "B");
}

TEST_F(Targets, AGroupThatLetsTouchesPassHidesWhatIsBelowItUnlessThatIgnoresIt) {
  Open(
      R"({ "objects": [ { "name": "Screen", "components": [ { "type": "Canvas" }, { "type": "CanvasGroup", "BlocksTouches": false } ], "objects": [
    { "name": "A", "components": [ { "type": "Button" }, { "type": "AutoPlayerTarget", "ID": "a", "_control": "." } ] },
    { "name": "B", "components": [ { "type": "Button" }, { "type": "CanvasGroup", "IgnoreParents": true }, { "type": "AutoPlayerTarget", "ID": "b", "_control": "." } ] },
    { "name": "C", "components": [ { "type": "AutoPlayerTarget", "ID": "c" } ] } ] } ] })");
  EXPECT_FALSE(Finger.Exists("a"));
  EXPECT_TRUE(Finger.Exists("b") && Finger.Exists("c"));  // c only marks something
  Scenes::FindObject("/Screen")->Get<CanvasGroup>()->BlocksTouches = true;
  EXPECT_TRUE(Finger.Tap("a"));
}

TEST_F(Targets, ALessonsPointerCountsWhileItWaitsForItsTap) {
  Open(R"({ "objects": [ { "name": "Screen", "components": [ { "type": "Canvas" } ], "objects": [
    { "name": "A", "components": [ { "type": "Button" }, { "type": "TutorialPointer", "State": "Wait" },
      { "type": "AutoPlayerTarget", "AutoTap": true, "DisableAfterTap": true, "_control": ".", "_tutorialPointer": "." } ] } ] } ] })");
  EXPECT_EQ(AutoTaps(), "");
  Object* pointer = Scenes::FindObject("/Screen/A");
  pointer->Get<TutorialPointer>()->Ready();
  EXPECT_EQ(AutoTaps(), "");  // it was given up, until it is shown anew
  pointer->SetActive(false);
  pointer->SetActive(true);
  EXPECT_EQ(AutoTaps(), "A");
}

// --- the real game ---------------------------------------------------------------------------------------------------
// Lets it play from that scene on, until so many levels have ended. Which it has won, or where it is stuck.
std::string PlayByItself(std::string_view scene, size_t levels) {
  Screen::SetSize(540, 1200);
  Clock::SetStep(0.025);
  Play(scene);
  Object* player = Scenes::FindObject("/AppRoot/GameConfig/AdminTools/AutoPlayer");
  player->SetActive(true);
  auto& controller = *player->Get<AutoPlayerController>();
  const std::vector<AutoPlayerReport::Entry>& entries = controller.Report().Entries();
  for (int seconds = 0; seconds < 600 && entries.size() < levels; ++seconds) Frame::Run(40);
  const std::string stuckIn = Scenes::Active()->Name + ", " + controller.DebugCurrentState;
  player->SetActive(false);

  std::string won;
  for (const AutoPlayerReport::Entry& entry : entries) {
    won += format("{}{}, ", entry.SceneName, entry.IsWon ? "" : " lost");
    EXPECT_GT(entry.LevelTime, 20) << entry.SceneName;
  }
  return entries.size() < levels ? won + "stuck in " + stuckIn : won;
}

// A new player's first four levels: both that have a flow of their own, and the menu between them.
TEST(AutoPlayer, PlaysFromANewSaveThroughTheMenuAndFourLevels) {
  LogCatcher log;
  EXPECT_EQ(PlayByItself("1 Tutorial", 4), "1 Tutorial, 2 Fuel Dump, 3 Barracks, 4 Desert, ");
  EXPECT_TRUE(log.Has("\"SceneName\": \"4 Desert\""));  // the report
  EXPECT_FALSE(log.Has("Error on "));
}

}  // namespace
