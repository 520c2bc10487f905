/*
 * Runs the home base scene as a player would meet it, and checks payments, camera, dialogs,
 * drawing cost and the people walking about. The fixture supplies a time server on this machine, a
 * fixed step of 0.1 seconds a frame, and a log that must hold no errors at the end. Run moves the
 * game on and can record each saved state on the way, from which the first test restarts the game
 * again and again.
 */
#include <map>

#include "core/network/NetworkTime.h"
#include "core/startup/AppContext.h"
#include "engine/data/Files.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "items/ownership/PurchasesManager.h"
#include "missions/campaign/LocationsService.h"
#include "player/cameras/IsoCameraMover.h"
#include "progression/homebase/MetaBaseModule.h"
#include "progression/population/PopulationPoint.h"
#include "progression/population/PopulationUnit.h"
#include "shop/pages/Till.h"
#include "tests/StartUp.h"
#include "tests/core/network/TimeServer.h"

using namespace BasePopulation;

namespace {

class HomeBaseTest : public testing::Test {
 protected:
  void SetUp() override {
    // Network time is asked of the test's own server, so a test decides with Say which day it is.
    // This has to be set before Play starts the game.
    NetworkTime::ServersList = {"127.0.0.1"};
    NetworkTime::NtpPort = Server.Port;
    Clock::SetStep(0.1);
    Play("MainMenu");
    Preferences::SetInt("activator_player_prefs_base_welcome", 1);
  }
  void TearDown() override {
    for (const LogMessage& message : Log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  }

  void Run(float seconds) {
    // Ten frames make a second only because SetUp sets the clock's step to 0.1.
    for (int i = 0; i < seconds * 10; ++i) {
      Frame::Run();
      if (!Recording) continue;
      // Finishing the writes after each frame lets no saved state slip by; a file equal to the
      // last one isn't kept.
      Preferences::Finish();
      std::string file = ReadFile(Preferences::Folder() / "preferences.json");
      if (Files.empty() || Files.back() != file) Files.push_back(std::move(file));
    }
  }
  void Go(std::string_view scene) {
    Scenes::Load(scene);
    Run(2);
    ASSERT_EQ(Scenes::Active()->Name, scene);
  }
  static bool Shown(std::string_view path) { return Scenes::FindObject(path)->Active(); }
  void Tap(std::string_view path) {
    ASSERT_TRUE(Shown(path)) << path;
    // Raises the click directly, so neither touch input nor anything lying over the button plays a
    // part.
    Scenes::FindObject(path)->Get<Button>()->Click.Raise();
    Run(0.6f);
  }
  static int Has(std::string_view currency) { return Till::Wallet().GetCount(currency); }

  TimeServer Server{"127.0.0.1", {}};
  LogCatcher Log;
  bool Recording = false;
  std::vector<std::string> Files;  // all that a killed program may leave behind
  const std::string Slides = "/Hud/Safe/Lessons/Research/Due/Slides";
};

TEST_F(HomeBaseTest, KilledAtAnyMomentHeHasPaidOnceAndIsPaidOnce) {
  LocationsService::SetGlobalLevelIndex(11);
  Preferences::SetInt("TimeItem_TankGold_COUNT", 2);  // a tank that isn't his keeps none
  Recording = true;
  Go("HomeBase");
  Run(2);
  Tap(Slides + "/Take/Next");
  Run(3);
  Tap(Slides + "/Paid/Next");
  Tap("/Hud/Safe/Tank/Restore");
  Tap("/Popups/tank(Clone)/View/Window/Yes");
  // 90,000 seconds are 25 hours, so the server's time is more than a day past Noon.
  Server.Say({.Time = Noon + 90'000});
  Run(16);
  // The last state before the claim: from here on the gold is either waiting in the tank or
  // already in the wallet.
  const size_t beforeGold = Files.size() - 1;
  Tap("/Hud/Safe/Tank/Open/Claim");
  Recording = false;
  ASSERT_EQ(Has("gold"), 12);

  for (size_t i = 0; i < Files.size(); ++i) {
    SCOPED_TRACE(i);
    // The order matters: the scene is closed and pending writes are finished before the file is
    // swapped, or they could overwrite it, and the preferences are opened only after that.
    Scenes::Close();
    Preferences::Finish();
    ReplaceFile(Preferences::Folder() / "preferences.json", Files[i]);
    Preferences::Open(Preferences::Folder());
    Device::SetReach(NetworkReach::None);
    Play("MainMenu");
    Go("HomeBase");
    Run(2);
    // The day that the server skips fills the stock once more.
    const int blueprints = Preferences::GetInt("TimeItem_Blueprints_COUNT"),
              drawn = Preferences::GetText("TimeItem_Blueprints_TIME") > std::to_string(Noon) ? 20 : 10;
    // Money, unclaimed blueprints at 20 each and the tank at 600 must add up in each state. With
    // 10 drawn the sum is 700: first 500 and 10 in stock, then 700 and none, then 100 and the
    // tank. The stamp is compared as text, which works because both times have the same number of
    // digits.
    EXPECT_EQ(Has("money") + 20 * blueprints + 600 * AppContext::Instance->Purchases->IsPurchased("MetaTank"),
              500 + 20 * drawn);
    if (i >= beforeGold) {
      // Gold lost by the claim, or both paid and left in stock, would break this sum.
      EXPECT_EQ(Has("gold") + Preferences::GetInt("TimeItem_TankGold_COUNT"), 12);
    }
  }
}

TEST_F(HomeBaseTest, ATapOnSomebodyFollowsHimAndADragPansWhereverItBegins) {
  Go("HomeBase");
  // Without the HUD the touches reach the scene.
  Scenes::FindObject("/Hud")->SetActive(false);
  Run(2);
  auto& rig = *Scenes::FindFirst<IsoCameraMover>();
  const Object* man = Scenes::FindFirst<NavMeshUnit>()->Self();
  auto touch = [&](Vec2 way) {
    const Vec3 seen = Camera::Main()->WorldToScreen(man->Position() + Vec3::Up);
    Input::Press(0, {seen.x, seen.y}), Frame::Run();
    // Three moves of 1 pixel still count as a tap, while three of 40 make a drag of 120. The man's
    // place on the screen is worked out anew for each touch, so both drags begin on him.
    for (int i = 1; i < 4; ++i) Input::MoveTo(0, Vec2{seen.x, seen.y} + way * float(i)), Frame::Run();
    Input::Release(0), Frame::Run(2);
  };
  rig.MoveToPoint(man->Position());
  Frame::Run();
  touch({1, 0});
  EXPECT_TRUE(rig.IsMoveToTarget());
  for (const char* drag : {"while it follows him", "after that"}) {
    const Vec3 before = rig.Root->Position();
    touch({-40, 0});
    EXPECT_FALSE(rig.IsMoveToTarget());
    EXPECT_GT(Distance(rig.Root->Position(), before), 0.5f) << drag;
  }
}

TEST_F(HomeBaseTest, NoBoxIsSwappedUnderTheFingerThatClosesIt) {
  LocationsService::SetGlobalLevelIndex(11);
  Go("HomeBase");
  Run(4);
  Tap(Slides + "/Take/Next");
  Run(2.2f);
  const Vec2 at = Ui::CenterOf(Scenes::FindObject(Slides + "/Paid/Next")).Pixel;
  // Held for half a second through real input, unlike Tap, so that a box put in place of this one
  // meanwhile would receive the release.
  Input::Press(0, at), Run(0.5f);
  Input::Release(0), Run(1);
  EXPECT_FALSE(Shown(Slides));
}

TEST_F(HomeBaseTest, TheKennelComesWithTheDog) {
  for (bool owned : {false, true}) {
    // Bought before the scene is loaded again, so the second round starts with the dog already
    // owned.
    if (owned) AppContext::Instance->Purchases->Buy("MetaDog");
    Go("HomeBase");
    EXPECT_EQ(Shown("/Scenery/Camp/Buildings/Kennel"), owned);
    EXPECT_EQ(Shown("/Kennel/Dog"), owned);
  }
}

TEST_F(HomeBaseTest, FitsAPhonesDrawsAndTrianglesWhereverHeLooks) {
  for (const char* key : {"MetaTank", "MetaDog"}) AppContext::Instance->Purchases->Buy(key);
  Go("HomeBase");
  Scenes::FindFirst<MetaBaseModule>()->Unlock();
  Run(8);  // the camera is back from the dog, and as far up as it goes
  ASSERT_TRUE(Window::Open({.Size = {96, 128}, .Offscreen = true}));
  for (Vec3 point : {Vec3{0, 0, 2}, {0, 0, -20}, {0, 0, 20}, {-20, 0, 0}, {20, 0, 0}}) {
    Scenes::FindFirst<IsoCameraMover>()->MoveToPoint(point);
    Frame::Run();
    // The lower bound keeps an empty picture from passing as a cheap one.
    EXPECT_TRUE(Graphics::LastFrame().Draws > 30 && Graphics::LastFrame().Draws <= 200) << Graphics::LastFrame().Draws;
    EXPECT_LE(Graphics::LastFrame().Triangles, 250'000);
  }
}

// Half of it before the research room opens.
TEST_F(HomeBaseTest, AnHourLeavesNobodyStuck) {
  AppContext::Instance->Purchases->Buy("MetaTank");
  Device::SetReach(NetworkReach::None);
  Go("HomeBase");
  Scenes::FindObject("/Hud")->SetActive(false);
  Scenes::FindObject("/Evening")->SetActive(false);
  std::map<const PopulationPoint*, int> uses;
  // Includes inactive points, since some may only open with the room halfway through; those too
  // must be used more than twice by the end.
  for (PopulationPoint* point : Scenes::FindAll<PopulationPoint>(true)) {
    uses[point] = 0;
    point->EndUsingEvent.Add(nullptr, [&uses, point] { ++uses[point]; });
  }
  std::map<const NavMeshUnit*, std::pair<Ref<PopulationPoint>, int>> held;  // and since when
  const std::vector<NavMeshUnit*> people = Scenes::FindAll<NavMeshUnit>();
  for (int second = 0; second < 3600; ++second) {
    if (second == 1800) Scenes::FindFirst<MetaBaseModule>()->Unlock();
    Run(1);
    for (const NavMeshUnit* unit : people) {
      auto& [point, since] = held[unit];
      // Stores the present target and compares the one before it: a change restarts the count.
      // Whoever keeps the same target for 90 seconds is taken to be stuck.
      if (std::exchange(point, unit->TargetPoint) != unit->TargetPoint) since = second;
      ASSERT_LT(second - since, 90) << unit->Self()->Name << " at " << point->Self()->Path() << " after " << second
                                    << " s, " << Distance(unit->Self()->Position(), unit->StayPoint->Position())
                                    << " m off";
    }
  }
  for (const auto& [point, count] : uses) EXPECT_GT(count, 2) << point->Self()->Path();
}

}  // namespace
