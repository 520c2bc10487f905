/*
 * Opens the options dialog through its caller and checks that its toggles act on the real services
 * and show the same choices at the next opening. One object carries the app's context, its config
 * and the two controllers, and SetUp has to register that context and hand over the frame rates
 * before a dialog is opened.
 */
#include "core/device/GraphicsController.h"
#include "core/device/VibrationController.h"
#include "core/startup/AppContext.h"
#include "core/startup/GameConfig.h"
#include "engine/data/Preferences.h"
#include "engine/render/Graphics.h"
#include "engine/ui/widgets/Toggle.h"
#include "menus/widgets/PopupCaller.h"
#include "tests/engine/ui/UiTest.h"
#include "tests/sdk/Sdk.h"

namespace {

// The menu's own dialog, over the real services.
struct OptionsTest : UiTest {
  void SetUp() override {
    UiTest::SetUp();
    Open(R"({"name": "Popups", "components": [{"type": "PopupContainer"}]},
            {"name": "Caller", "components": [
              {"type": "PopupCaller", "OneInstance": true, "Reference": "dialogs/options"}]},
            {"name": "App", "components": [
              {"type": "AppContext", "GameConfigModule": "."},
              {"type": "GameConfig", "Graphics": ".", "Vibration": "."},
              {"type": "GraphicsController"}, {"type": "VibrationController"}]})");
    AppContext::Instance = &Part<AppContext>("App");
    auto* profiles = static_cast<GraphicsControllerDataSO*>(Types::Of<GraphicsControllerDataSO>().Make());
    // One profile for each quality level. The lowest offers 30 alone and the others 30 and 60, so
    // index 1 stands for 60.
    profiles->QualityProfiles.resize(Graphics::Settings().Levels.size());
    for (GraphicsQualityProfile& profile : profiles->QualityProfiles) profile.TargetFrameRates = {30, 60};
    profiles->QualityProfiles[0].TargetFrameRates = {30};
    Part<GraphicsController>("App").Config = profiles;
  }
  static void OpenOptions() {
    Part<PopupCaller>("Caller").CallReference();
    RunFor(1);
  }
  static void Close() {
    Tap("Close");
    RunFor(1);
    // The caller keeps to one instance, so it has to let go of the closed one before the next call
    // can bring a fresh dialog.
    EXPECT_FALSE(Part<PopupCaller>("Caller").Instance);
  }
  static bool IsOn(std::string_view toggle) { return Part<Toggle>(toggle).IsOn(); }
};

TEST_F(OptionsTest, WhatIsChosenIsAppliedAndRemembered) {
  OpenOptions();
  EXPECT_TRUE(IsOn("GraphicsHigh")) << "also when nothing was ever chosen";
  EXPECT_FALSE(IsOn("GraphicsLow") || IsOn("HighFrameRate") || IsOn("Vibration"));
  Tap("HighFrameRate");
  EXPECT_EQ(GraphicsController::SelectedTargetFrameRateIndex(), 1);
  Tap("GraphicsLow");
  EXPECT_FALSE(IsOn("GraphicsHigh"));
  EXPECT_EQ(Graphics::Level(), 0);
  Tap("GraphicsLow");  // one of the two is always on
  EXPECT_TRUE(IsOn("GraphicsLow"));
  Tap("Vibration");
  EXPECT_TRUE(IsOn("Vibration"));
  EXPECT_EQ(Preferences::GetInt("vibration_enabled"), 1);
  Close();

  OpenOptions();
  // The higher frame rate stays chosen although the lowest level, now in use, offers just 30.
  EXPECT_TRUE(IsOn("GraphicsLow") && IsOn("HighFrameRate"));
  EXPECT_FALSE(IsOn("GraphicsHigh") || IsOn("Vibration")) << "the game never vibrates, whatever was chosen";
  Tap("GraphicsHigh");
  EXPECT_EQ(Graphics::Level(), int(Graphics::Settings().Levels.size()) - 1);
}

TEST_F(OptionsTest, TheConsentFormIsOfferedWhereThereIsOne) {
  OpenOptions();
  EXPECT_FALSE(At("Consent")->Active());
  EXPECT_TRUE(At("Privacy")->Active());
  Close();
  // The answer is scripted before the start, because it is asked for during initialisation. The
  // dialog is then opened anew, and the button that was hidden before can be tapped.
  Script("Ump.Update", R"({ "region": "asks" })");
  Tessaro::Initialize();
  RunUntil(Tessaro::IsInitialized);
  OpenOptions();
  Tap("Consent");
  RunFor(0.2f);
  EXPECT_EQ(Standins::Count("Ump.ShowOptions"), 1);
}

}  // namespace
