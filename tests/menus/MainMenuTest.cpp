#include "engine/audio/AudioMixer.h"
#include "engine/base/Clock.h"
#include "engine/ui/widgets/Button.h"
#include "tests/engine/ui/UiTest.h"

// What tests/scripts/menu.txt can't see from outside.
namespace {

class MainMenuTest : public UiTest {
 protected:
  static void WaitFor(std::string_view scene) {
    for (int i = 0; i < 500 && !(Scenes::Active() && Scenes::Active()->Name == scene); ++i) Frame::Run();
    ASSERT_EQ(Scenes::Active()->Name, scene);
    Frame::Run(30);
  }
  static void TapAndWait(std::string_view name) { Tap(name), Frame::Run(30); }
};

TEST_F(MainMenuTest, TheCampSlowsDownAndStandsStillUntilItIsLeft) {
  Scenes::Load(0);
  WaitFor("MainMenu");
  TapAndWait("/Menu/Safe/Pages/Base/Slow");
  EXPECT_FLOAT_EQ(Clock::Scale(), 0.2f);
  EXPECT_NEAR(Assets::Load<AudioMixer>("audio/world")->Pitch, 0.2f, 0.001f);
  TapAndWait("/Menu/Safe/Pages/Base/Pause");
  EXPECT_EQ(Clock::Scale(), 0);
  TapAndWait("/Menu/Safe/Tabs/Missions");
  TapAndWait("/Menu/Safe/Pages/Missions/Map/Picture/Depot");
  Tap("/Popups/Depot/View/Window/Yes");
  WaitFor("Props");
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_EQ(Assets::Load<AudioMixer>("audio/world")->Pitch, 1);
}

TEST_F(MainMenuTest, NoButtonLiesUnderANotch) {
  const Rect safe{0, 90, 1080, 2160};
  Screen::SetSize(1080, 2400);
  Screen::SetSafeArea(safe);
  Scenes::Load(0);
  WaitFor("MainMenu");
  std::vector<Button*> buttons = At("/Menu")->GetAllInChildren<Button>();
  EXPECT_GT(buttons.size(), 5u);
  for (const Button* button : buttons) {
    Rect place = button->Get<RectTransform>()->ScreenRect();
    EXPECT_TRUE(place.y > safe.y - 0.5f && place.Top() < safe.Top()) << button->Self()->Path();
  }
}

}  // namespace
