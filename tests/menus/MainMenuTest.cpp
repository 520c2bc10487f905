/*
 * Plays the MainMenu scene and checks, by object path, where its buttons lie, when the deploy
 * button begins to take taps, and how the sums in the top bar follow the wallet and the energy.
 * The tests change the running services through AppContext and then let time pass, because a sum
 * counts to its new value over about a second.
 */
#include "core/startup/AppContext.h"
#include "engine/ui/Text.h"
#include "engine/ui/widgets/Button.h"
#include "items/energy/EnergySystem.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"
#include "menus/main/MenuTopBar.h"
#include "tests/StartUp.h"
#include "tests/engine/ui/UiTest.h"

// What tests/scripts/menu.txt can't see from outside.
namespace {

class MainMenuTest : public UiTest {};

TEST_F(MainMenuTest, NoButtonLiesUnderANotch) {
  // 90 pixels are cut off below and 150 above, since 90 + 2160 is 2250 of 2400.
  const Rect safe{0, 90, 1080, 2160};
  Screen::SetSize(1080, 2400);
  Screen::SetSafeArea(safe);
  Play("MainMenu");
  Frame::Run(30);
  std::vector<Button*> buttons = At("/Menu")->GetAllInChildren<Button>();
  // With an empty list the loop below would pass without checking anything.
  EXPECT_GE(buttons.size(), 5u);
  for (const Button* button : buttons) {
    Rect place = button->Get<RectTransform>()->ScreenRect();
    EXPECT_TRUE(place.y > safe.y - 0.5f && place.Top() < safe.Top()) << button->Self()->Path();
  }
}

TEST_F(MainMenuTest, ATapThatWasMeantForTheScreenBeforeDeploysNobodyAndAButtonThatLooksReadyIs) {
  Play("MainMenu");
  const std::string button = "/Menu/Safe/Pages/Missions/Info/Card/Play";
  const auto canDeploy = [&] { return Ui::CenterOf(At(button)).Tappable; };
  // look is a reference and follows the live tint, while unready is a copy of its first value.
  const Color &look = Part<RectTransform>(button).DrawTint, unready = look;
  const auto& curtain = Part<CanvasGroup>("/Curtains/Coming");
  while (curtain.Alpha == 1) Frame::Run();
  // Counts the frames until the button takes a tap; the limit of 60 ends the loop if it doesn't.
  int held = 0;
  for (; !canDeploy() && held < 60; ++held, Frame::Run()) EXPECT_EQ(look, unready) << held;
  EXPECT_NEAR(held, 17, 2);
  EXPECT_NE(unready, Color::White);
  RunFor(0.15f);
  EXPECT_EQ(look, Color::White);
}

TEST_F(MainMenuTest, TheBalancesCountToEveryChange) {
  Play("MainMenu");
  const std::string &money = Part<Text>("/Menu/Safe/Balances/Money/Sum").Value,
                    &gold = Part<Text>("/Menu/Safe/Balances/Gold/Sum").Value;
  EXPECT_EQ(money, "500");
  AppContext::Instance->UserDataModule->Wallet->SetSystem("money", 100);
  RunFor(0.5f);
  // Half a second is half of the way from 500 to 100, so about 300.
  EXPECT_NEAR(std::stoi(money), 300, 20);
  AppContext::Instance->UserDataModule->Wallet->SetSystem("gold", 77);
  RunFor(1.1f);
  EXPECT_EQ(money + " " + gold, "100 77");
}

TEST_F(MainMenuTest, AnEnergyCounterStandsStillUntilItIsTold) {
  Play("MainMenu");
  MenuTopBar& bar = Part<MenuTopBar>("/Menu/Safe/Balances");
  bar.OnEnergyChanged();  // it has none
  // The gold counter is borrowed, so the energy will appear where the gold's 10 stood.
  bar.EnergyCounter = bar.GoldCounter;
  const std::string& shown = Part<Text>("/Menu/Safe/Balances/Gold/Sum").Value;
  Brakkel::Energy::EnergySystem& energy = *AppContext::Instance->UserDataModule->Energy;
  energy.Add(33, {});
  RunFor(1.1f);
  EXPECT_EQ(shown, "10");
  bar.OnEnergyChanged();
  RunFor(1.1f);
  EXPECT_EQ(shown, std::to_string(energy.GetCount()));
}

}  // namespace
