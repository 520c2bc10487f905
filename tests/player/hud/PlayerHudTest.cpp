/*
 * Checks the signs on the screen that tell a player about his shooting and his health. The
 * crosshair tests open a small scene with two rifles and measure the width of the cross in pixels
 * after shots. The others start the full game screen, change the hero's health and read the alpha
 * of the red and healing overlays, the health number and the bar. Most readings need a frame to
 * run after the change, because the overlays are animated frame by frame.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "player/character/PlayerHealer.h"
#include "player/hud/DefaultCrosshairView.h"
#include "player/hud/PlayerHealthUI.h"
#include "player/hud/ScreenDamageEffect.h"
#include "tests/player/Hud.h"

namespace {

struct Showing : Hud {
  static float AlphaOf(std::string_view path) { return In(path)->Get<Image>()->Color.a; }
  void Blast(float value) {
    DamageData damage;
    damage.Type = DamageTypes::Explosion;
    damage.Value = value;
    Health->OnDamage(damage);
  }
};

using Crosshairs = UiTest;

}  // namespace

TEST_F(Crosshairs, OpenUnderTheFireOfTheHeldWeaponAloneAndCloseAgain) {
  Open(
      R"({ "name": "Cross", "components": [ { "type": "RectTransform", "Width": 100, "Height": 100 }, { "type": "Image" },
                                            { "type": "DefaultCrosshairView", "View": "." } ] },
          { "name": "A", "template": "weapons/rifle" }, { "name": "B", "template": "weapons/rifle" })");
  auto& view = Part<DefaultCrosshairView>("Cross");
  // Returns the width one frame after the shots, then waits until the cross is back at 100, so
  // that the next call starts from rest.
  auto widthAfter = [&](const char* gun, int shots) {
    for (int i = 0; i < shots; ++i) Part<Weapon>(gun).ShootEvent.Raise();
    Frame::Run();
    float width = Pixels("Cross").width;
    RunFor(1.1f);
    EXPECT_NEAR(Pixels("Cross").width, 100, 0.01f);
    return width;
  };
  view.SetWeapon(&Part<Weapon>("A"));
  EXPECT_NEAR(widthAfter("A", 1), 150, 0.01f);
  // Fifteen shots at 50 each would make 850, so 330 shows that the opening is capped.
  EXPECT_NEAR(widthAfter("A", 15), 330, 0.01f);
  view.SetWeapon(&Part<Weapon>("B"));
  // A is no longer the held weapon, so its shot leaves the cross at 100.
  EXPECT_NEAR(widthAfter("A", 1), 100, 0.01f);
  EXPECT_NEAR(widthAfter("B", 1), 150, 0.01f);
  view.SetWeapon(nullptr);
  EXPECT_NEAR(widthAfter("B", 1), 100, 0.01f);
}

TEST_F(Showing, AHitReddensTheEdgeAndLowHealthKeepsItBeating) {
  Start();
  const PlayerHealthUI& stats = *Screens->PlayerStats();
  Blast(5);
  Frame::Run();
  EXPECT_GT(AlphaOf("*Edge/Pulse"), 0.05f);
  RunFor(4);
  EXPECT_EQ(AlphaOf("*Edge/Pulse"), 0);
  Health->CriticalDamage = 0.75f;
  Health->CriticalDamageReduce = 0;
  Frame::Run();
  EXPECT_NEAR(AlphaOf("*Edge/Pulse"), 0.25f, 0.001f);
  Health->CriticalDamage = 0;

  // The number is rounded to 11 while the bar keeps the exact share of 10.6.
  Health->SetHealth(10.6f);
  EXPECT_EQ(stats.HealthValueView->Value, "11");
  EXPECT_FLOAT_EQ(stats.HealthBar->FillAmount, 10.6f / Health->MaxHealth());
  // One reading can't show a beat, so the lowest and highest alpha of 50 frames are compared: the
  // red must stay above 0.5 and swing by more than 0.3.
  float least = 1, most = 0;
  for (int frame = 0; frame < 50; ++frame) {
    Frame::Run();
    least = std::min(least, AlphaOf("*Edge/Pulse"));
    most = std::max(most, AlphaOf("*Edge/Pulse"));
  }
  EXPECT_TRUE(least > 0.5f && most > least + 0.3f) << least << " " << most;

  Health->AddHealth(60);
  Frame::Run();
  EXPECT_EQ(AlphaOf("*Edge/Pulse"), 0);
}

TEST_F(Showing, EveryHealFlashesFullyAndBeginsAnew) {
  Start();
  Health->SetHealth(10);
  // The second heal comes while the flash is at its full 1. An alpha below 0.5 one frame later
  // proves that it starts from the beginning instead of staying lit.
  for (int heal = 0; heal < 2; ++heal) {
    Health->AddHealth(1);
    Frame::Run();
    EXPECT_LT(AlphaOf("*Edge/Heal"), 0.5f);
    RunFor(0.3f);
    EXPECT_EQ(AlphaOf("*Edge/Heal"), 1);
  }
  RunFor(2);
  EXPECT_EQ(AlphaOf("*Edge/Heal"), 0);
}

TEST_F(Showing, NoOutfitMeansAnEmptyBarAndNoBrokenNumber) {
  Start();
  // Maximum health comes from the worn pieces, so without them a share of health has nothing to
  // divide by. The bar must read 0 and the alpha must stay a finite number.
  for (OutfitTypes piece : {OutfitTypes::Headgear, OutfitTypes::BodyArmor, OutfitTypes::Pants, OutfitTypes::Boots})
    Health->SetArmor(nullptr, piece);
  Frame::Run();
  EXPECT_EQ(Screens->PlayerStats()->HealthBar->FillAmount, 0);
  EXPECT_TRUE(std::isfinite(AlphaOf("*Edge/Pulse")));
  // Both views accept one Initialize, which Start has already caused; a second one has to throw.
  EXPECT_THROW(Screens->PlayerStats()->Initialize(Health.Get()), std::logic_error);
  EXPECT_THROW(In("*Edge")->Get<ScreenDamageEffect>()->Initialize(Health.Get()), std::logic_error);
}
