#include "engine/ui/widgets/Button.h"
#include "tests/StartUp.h"
#include "tests/engine/ui/UiTest.h"

// What tests/scripts/menu.txt can't see from outside.
namespace {

class MainMenuTest : public UiTest {};

TEST_F(MainMenuTest, NoButtonLiesUnderANotch) {
  const Rect safe{0, 90, 1080, 2160};
  Screen::SetSize(1080, 2400);
  Screen::SetSafeArea(safe);
  Play("MainMenu");
  Frame::Run(30);
  std::vector<Button*> buttons = At("/Menu")->GetAllInChildren<Button>();
  EXPECT_GE(buttons.size(), 5u);
  for (const Button* button : buttons) {
    Rect place = button->Get<RectTransform>()->ScreenRect();
    EXPECT_TRUE(place.y > safe.y - 0.5f && place.Top() < safe.Top()) << button->Self()->Path();
  }
}

}  // namespace
