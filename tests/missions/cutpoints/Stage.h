/*
 * Sets up a repeatable level for the stop tests and steps it frame by frame until a condition
 * holds. Open starts a fresh level and may be called many times in a test, while Heard collects
 * log messages across them and TearDown judges them at the end. The helpers look things up anew at
 * each call and need Open to have run first.
 */
#pragma once

#include "characters/humanoid/HumanoidParts.h"
#include "engine/device/Screen.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"
#include "player/cameras/MainCameraSM.h"
#include "player/controls/PlayerControllsUI.h"
#include "tests/StartUp.h"

// A level of one stop of the kit and an empty fight after it. Nothing in it may log an error.
class Stage : public testing::Test {
 protected:
  using Groups = MainCameraSM::CameraGroups;

  void SetUp() override {
    Screen::SetSize(540, 1200);
    Clock::SetStep(Step);
    Play("MainMenu");
  }
  void TearDown() override {
    for (const LogMessage& message : Heard.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  }

  static Object* Open(std::string_view stop, std::string_view set = "") {
    // The set text is pasted between braces, so it must be JSON members without outer braces.
    // Doubled braces are format's escape for single ones.
    Scenes::Open(format(R"({{ "objects": [ {{ "name": "Level", "template": "level/shell", "set": {{
        "Player": {{ "at": [0, 0, -4] }}, "Stops": {{ "objects": [ {{ "name": "It", "template": "stop/{}", "set": {{ {} }} }},
          {{ "name": "Next", "template": "stop/fight", "at": [4, 0, 3] }} ] }} }} }},
        {{ "template": "props/field", "components": [ {{ "type": "NavSurface" }} ] }} ] }})",
                        stop, set));
    return It();
  }
  static Object* It(std::string_view path = ".") { return Scenes::FindObject("/Level/Stops/It")->Find(path); }
  static bool Within(float seconds, const std::function<bool()>& holds) {
    // Five seconds give about 125 frames. The condition is tested before each frame and again for
    // the return value, so it must bear repeated calls.
    for (int frames = int(seconds / Step); frames > 0 && !holds(); --frames) Frame::Run();
    return holds();
  }
  static Humanoid& Soldier() { return *LevelManager::Current->PlayerActor(); }
  static bool HasControls() { return Scenes::FindFirst<PlayerControllsUI>(true)->ControlsEnabled(); }
  static Groups Shown() { return MainCameraSM::Instance->GetActiveGroup(); }
  static const LevelResult* Result() { return LevelManager::Current->LastResult(); }

  // He has run on to the next stop, with all that is his.
  static void ExpectHimToGoOn() {
    // This point is where Open places Next; the two must change together.
    ASSERT_TRUE(Within(25, [] { return Distance(Soldier().Self()->Position(), Vec3(4, 0, 3)) < 1; }));
    EXPECT_TRUE(HasControls());
    EXPECT_EQ(Shown(), Groups::Base);
    EXPECT_TRUE(Soldier().EquipController->SelectedWeapon());
    ASSERT_TRUE(Within(5, Result));
    EXPECT_TRUE(Result()->Context.IsWon);
  }

  static constexpr float Step = 0.04f;
  LogCatcher Heard;
};
