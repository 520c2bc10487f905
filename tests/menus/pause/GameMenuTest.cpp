/*
 * Checks that the pause dialog and the stopped clock come and go together, whether the dialog ends
 * by a button, a tap beside it, a change of scene, a failed load or a win. Pause() opens it as an
 * impatient player would, and Dialogs() counts what hangs under /Popups. Once things have settled
 * without a dialog, the clock must run at 1 again.
 */
#include "menus/pause/GameMenu.h"

#include "core/events/GameEvents.h"

#include "tests/menus/LevelScreensTest.h"

namespace {

struct GameMenuTest : LevelScreensTest {
  static void Pause() {
    // The second click comes while the first dialog is still on its way and must not bring
    // another.
    Part<GameMenu>("/Pause").HomeClick();
    Part<GameMenu>("/Pause").HomeClick();
    Frame::Run(30);
  }
  static size_t Dialogs() { return At("/Popups")->Children().size(); }
};

TEST_F(GameMenuTest, TimeStandsForAsLongAsTheDialogIsThere) {
  OpenLevel();
  for (auto [button, asked] : {std::pair{"Continue", ""}, {"Beside", ""}, {"Leave", "leave "}}) {
    Pause();
    EXPECT_EQ(Dialogs(), 1u);
    EXPECT_EQ(Clock::Scale(), 0);
    // Kept in pixels, because at the second tap the button may be gone and its path no longer
    // found.
    Rect place = Pixels(At("/Popups")->FindDeep(button)->Path());
    for (int taps = 0; taps < 2; ++taps) Tap(Vec2{place.x + 20, place.y + 20});
    Frame::Run(20);
    EXPECT_EQ(Dialogs(), 0u) << button;
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_EQ(Asked(), asked);
  }
}

TEST_F(GameMenuTest, NothingStaysPausedWhenTheSceneGoesOrTheDialogIsMissing) {
  OpenLevel();
  Pause();
  OpenLevel();
  EXPECT_EQ(Clock::Scale(), 1);
  Part<GameMenu>("/Pause").HomeClick();  // its dialog comes too late
  EXPECT_TRUE(GameTime::IsPaused());
  OpenLevel();
  Frame::Run(5);
  EXPECT_EQ(Clock::Scale(), 1);

  LogCatcher log;
  AssetReference real = std::exchange(Part<GameMenu>("/Pause").LeaveLevelDialog, {"dialogs/missing"});
  Pause();
  EXPECT_EQ(Clock::Scale(), 1);
  Part<GameMenu>("/Pause").LeaveLevelDialog = real;
  Pause();
  EXPECT_EQ(Dialogs(), 1u);
}

TEST_F(GameMenuTest, WhoPausesInTheVeryMomentOfTheWinSeesHisVictory) {
  for (int frames : {0, 1, 2, 20}) {  // from the tap to the win
    OpenLevel();
    Part<GameMenu>("/Pause").HomeClick();
    Frame::Run(frames);
    GameEvents::RaiseWinLevel();
    Frame::Run(30);
    EXPECT_TRUE(Dialogs() == 0 && Clock::Scale() == 1) << frames;
    // After the win a click on the menu must do nothing.
    Pause();
    EXPECT_EQ(Dialogs(), 0u);
  }
}

TEST_F(GameMenuTest, ItsButtonComesWithTheMenu) {
  for (bool menuIsOpen : {false, true}) {
    OpenLevel(menuIsOpen);
    EXPECT_EQ(At("/Home")->Active(), menuIsOpen);
  }
}

}  // namespace
