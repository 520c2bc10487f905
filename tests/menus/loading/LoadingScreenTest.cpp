#include "menus/loading/LoadingScreen.h"

#include "engine/ui/Image.h"
#include "sdk/kernel/Tessaro.h"
#include "tests/StartUp.h"
#include "tests/engine/ui/UiTest.h"

namespace {

// The game's own start: the screen stays until there is something to see behind it.
TEST(LoadingScreen, StaysUntilTheMenuIsThere) {
  Screen::SetSize(1080, 2400);
  UnlockMenu();
  Scenes::Load(0);
  std::string opened;
  Scenes::Loaded.Add(nullptr, [&](Scene* scene) { opened = scene->Name; });
  float last = 0;
  for (int i = 0; i < 500 && opened != "MainMenu"; ++i) {
    if (i == 10) Scenes::Load(0);  // as after a repair of the save
    Frame::Run();
    ASSERT_LE(Scenes::FindAll<LoadingScreen>().size(), 1u);
    auto* screen = Scenes::FindFirst<LoadingScreen>();
    ASSERT_TRUE(screen) << opened;
    EXPECT_GE(screen->Bar->FillAmount, last);
    last = screen->Bar->FillAmount;
    Rect picture = screen->Picture->ScreenRect();
    EXPECT_TRUE(picture.x <= 0 && picture.y <= 0 && picture.Right() >= 1080 && picture.Top() >= 2400);
  }
  EXPECT_EQ(opened, "MainMenu");
  EXPECT_GT(last, 0.3f);
  RunFor(0.5f);
  EXPECT_FALSE(Scenes::FindFirst<LoadingScreen>(true));
}

}  // namespace
