/*
 * Breaks into running levels and matches at awkward moments, such as a throw, a reload or a slow
 * motion, then pauses, restarts or leaves, and checks that play goes on or begins afresh. The
 * engine runs inside this process and is driven frame by frame. A set-up opens the scene, lets the
 * hand play, takes a shortcut where there is one, waits for the moment and takes the hand away.
 * The current level, the clock and the input are global, so the order of these steps matters. Two
 * staged stories and a run of random touches follow.
 */
#include "app/Fumbler.h"
#include "characters/combat/HumanoidCombatController.h"
#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/damage/IDamageable.h"
#include "characters/humanoid/Humanoid.h"
#include "core/startup/AppContext.h"
#include "core/startup/AppLoader.h"
#include "enemies/burning/IgnitionHandler.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "items/profile/UserData.h"
#include "items/wallet/WalletManager.h"
#include "menus/pause/GameMenu.h"
#include "missions/campaign/LocationsService.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"
#include "player/character/PlayerHealth.h"
#include "teammatch/fighter/PVPPlayerController.h"
#include "teammatch/manager/MatchGrenades.h"
#include "teammatch/manager/PVPBotEquipmentPresets.h"
#include "tests/StartUp.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/GrenadeProjectile.h"
#include "weapons/launchers/DroneProjectile.h"
#include "weapons/launchers/ExplodingCollisionRocket.h"
#include "world/grid/GridDestructionObject.h"
#include "world/modules/ModulesController.h"
#include "world/post/GrayscaleFeature.h"

namespace {

using namespace Brakkel::LevelGenerator;

// The real levels, played by the hand or by chance. Nothing in them may log an error.
class InLevel : public testing::Test {
 protected:
  // Game seconds in one frame. Waits are given in seconds and turned into frames with it: 2
  // seconds make 2 / 0.05 = 40 frames.
  static constexpr float Step = 0.05f;

  // The screen size and the step are set before the scene starts, so that its first frame already
  // runs with them.
  void Open(std::string_view level) {
    Screen::SetSize(540, 1200);
    Clock::SetStep(Step);
    Vask::AppBootSystem::AppBootstrap::SetEntryScene(std::string(level), true);
    Play(level);
  }
  void TearDown() override {
    TakeHandAway();
    // Messages below Error pass; one at Error or above fails the test and shows its text. This
    // check applies to each test built on this fixture, even if its body expects nothing.
    for (const LogMessage& message : _log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  }

  // Asks before each frame and once more after the last, so a condition that already holds costs
  // no frame and one that comes true in the last frame still counts. On success it is asked twice
  // in a row, so it must not change anything.
  static bool Until(const std::function<bool()>& holds, float seconds) {
    for (int frames = int(seconds / Step); frames > 0 && !holds(); --frames) Frame::Run();
    return holds();
  }
  // Stops the old routine before emplace destroys the hand it belongs to, and lifts the fingers
  // that TakeHandAway leaves down. The new hand thus starts with a clean screen.
  void LetHandPlay() {
    TakeHandAway();
    Input::ReleaseAll();
    _fight = Routines::Start(nullptr, _hand.emplace(Hand::Styles::Fair, 1).Fight());
  }
  void TakeHandAway() { Routines::Stop(_fight); }  // its finger stays where it is
  // Waits up to 8 seconds for the object to become tappable, and reports the reason given by the
  // Ui if it doesn't. It uses touch 2 because touch 1 may still be down from the hand. The press
  // lasts two frames, and one more frame lets the release be seen.
  static void Tap(std::string_view name) {
    auto reach = [name] { return Ui::CenterOf(Scenes::FindObject(name)); };
    ASSERT_TRUE(Until([&] { return reach().Tappable; }, 8)) << name << ": " << reach().Why;
    Input::Press(2, reach().Pixel);
    Frame::Run(2);
    Input::Release(2);
    Frame::Run();
  }

  // False when the level has ended: there is nothing left to pause.
  static bool Pause() {
    Scenes::FindFirst<GameMenu>()->HomeClick();  // its button isn't there at all of these moments
    const bool goesOn = !LevelManager::Current->LastResult();
    // Works both ways: the clock has to stop within 0.3 seconds if the level goes on, and must not
    // stop if it has ended.
    EXPECT_EQ(Until([] { return Clock::Scale() == 0; }, 0.3f), goesOn);
    return goesOn;
  }

 private:
  LogCatcher _log;
  // Empty until the hand first plays, and filled anew each time, so no plan of an earlier hand is
  // carried on.
  std::optional<Hand> _hand;
  RoutineHandle _fight;
};

// --- pausing, restarting and leaving ---
bool Shown(std::string_view name) { return Scenes::FindObject(name) && Scenes::FindObject(name)->Active(); }
LevelManager& Level() { return *LevelManager::Current; }
ModulesController& Stops() { return *Scenes::FindFirst<ModulesController>(); }
// The first stop in order that isn't completed, or null when none is left.
Ref<Module> CurrentStop() {
  for (Ref<Module> stop : Stops().Modules())
    if (!stop->IsCompleted()) return stop;
  return nullptr;
}
int Money() { return AppContext::Instance->UserDataModule->Wallet->GetCount("money"); }

// Completes the last stop directly, even while earlier ones are still open.
void Win() { Stops().LastModule()->CallComplete(); }
// Leaves just the last stop to be played.
void ToTheCase() {
  for (const Ref<Module>& stop : Stops().Modules())
    if (stop != Stops().LastModule()) stop->CallComplete();
}
void ToTheBoss() {
  for (const char* stop : {"/Level/Stops/Guard", "/Level/Stops/Aid"})
    Scenes::FindObject(stop)->Get<Module>()->CallComplete();
}
// Goes through the stops in order and breaks off at "Through", so that this one and those after it
// remain. If no stop had that name, the whole level would be completed.
void ToTheWalk() {
  for (const Ref<Module>& stop : Stops().Modules()) {
    if (stop->Self()->Name == "Through") break;
    stop->CallComplete();
  }
}
void Die() { Scenes::FindFirst<PlayerHealth>()->Kill(); }

// One row of the table below. The two functions are plain pointers, so the lambdas given for them
// can't capture anything and have to find what they need through the globals.
struct Moment {
  const char *Name, *Scene;
  void (*Shortcut)();  // taken as soon as the level runs
  // Asked frame after frame for up to 90 seconds; the set-up fails if it stays false.
  bool (*HasCome)();
};
// Rows with a null shortcut count on the hand to bring the moment about by playing. The slow
// motion after a win and the one while dying are told by the clock's scale, below 0.5 and below
// 0.9.
const Moment Moments[] = {
    {"InALesson", "1 Tutorial", nullptr, [] { return Shown("/Lessons/Basics/Hold"); }},
    {"WhileAiming", "1 Tutorial", nullptr, [] { return Shown("/Lessons/Grenade/Release"); }},
    {"InAThrow", "1 Tutorial", nullptr, [] { return bool(Scenes::FindFirst<GrenadeProjectile>()); }},
    {"InAReload", "2 Fuel Dump", nullptr, [] { return Level().PlayerActor()->WeaponController->IsReloading(); }},
    {"WithARocketInTheAir", "Weapons", nullptr, [] { return bool(Scenes::FindFirst<ExplodingCollisionRocket>()); }},
    {"AtAWeaponCase", "Flames", nullptr, [] { return Shown("/Level/Stops/Case/Close"); }},
    {"WhileABarricadeBurns", "Flames", nullptr,
     [] {
       // Looks for the barricade first, because its fire can be asked about only while the object
       // exists.
       return bool(Scenes::FindFirst<GridDestructionObject>()) &&
              Scenes::FindFirst<GridDestructionObject>()->Ignition->IsBurning();
     }},
    {"BehindAScope", "Overwatch Depot", nullptr, [] { return Shown("/Level/Stops/Wagons/Controls/Content"); }},
    {"InAVault", "2 Fuel Dump", nullptr, [] { return Level().PlayerActor()->IsInCutScene(); }},
    {"InAnIntro", "6 Sidings", nullptr, [] { return Shown("/Level/Stops/Intro/Sequence"); }},
    {"InARide", "6 Sidings", nullptr, [] { return Shown("/Level/Stops/Ride/Pickup/Body/Seat/Player"); }},
    {"WithADroneInTheAir", "Veterans", nullptr, [] { return bool(Scenes::FindFirst<DroneProjectile>()); }},
    {"AtTheBossEntrance", "20 Flare", ToTheBoss, [] { return Shown("/Level/Stops/Low/Entrance/Name"); }},
    {"OnAWalk", "17 Tank Farm", ToTheWalk, [] { return Shown("/Level/Stops/Through/Wave1/A/Bot"); }},
    {"AtAnOffer", "2 Fuel Dump", ToTheCase, [] { return Shown("TargetPointer"); }},
    {"OpeningACase", "2 Fuel Dump", ToTheCase, [] { return Shown("/Level/Stops/Case/Find"); }},
    {"InTheSlowMotion", "2 Fuel Dump", Win, [] { return Clock::Scale() < 0.5f; }},
    {"OnTheWinScreen", "2 Fuel Dump", Win, [] { return Shown("/Level/Results/Win/Safe/Rewards"); }},
    {"WhileDying", "2 Fuel Dump", Die, [] { return Clock::Scale() < 0.9f; }},
};

class Interrupted : public InLevel, public testing::WithParamInterface<Moment> {
 protected:
  void SetUp() override {
    UnlockMenu();
    Open(GetParam().Scene);
    // A fatal failure in the set-up keeps GoogleTest from running the test's body, so the tests
    // may rely on a running level.
    ASSERT_TRUE(Until([] { return Level().State() == LevelManager::States::Run; }, 2));
    // Money and level number are noted before the hand or a shortcut can earn anything;
    // ExpectAFreshLevel compares with them.
    _money = Money();
    _levelNumber = LocationsService::GetGlobalLevelIndex();
    LetHandPlay();
    if (GetParam().Shortcut) GetParam().Shortcut();
    ASSERT_TRUE(Until(GetParam().HasCome, 90));
    // From here on only the test acts. A finger that the hand had down remains down, as it would
    // for a player who is interrupted.
    TakeHandAway();
  }

  // The level that is on its way is as good as new, and the broken one has paid nothing.
  void ExpectAFreshLevel() {
    // Holds on to the level being left, to see it go. The wait ends only when this reference has
    // turned empty and another level is current, so the checks below can't pass on the old level
    // while it is closing.
    const Ref<LevelManager> old = LevelManager::Current;
    ASSERT_TRUE(Until([old] { return !old && LevelManager::Current; }, 5));
    EXPECT_EQ(Scenes::Active()->Name, GetParam().Scene);
    EXPECT_EQ(Money(), _money);
    EXPECT_EQ(LocationsService::GetGlobalLevelIndex(), _levelNumber);
    // Gives the new level half a second of game time. After that a slow motion, a pause or a grey
    // picture from the old one would show in the next checks.
    Frame::Run(10);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_FALSE(GrayscaleFeature::IsEnabled);
    EXPECT_TRUE(Camera::Main());
    // Playing is the last proof: a hand must be able to complete the first stop within 40 seconds.
    LetHandPlay();
    EXPECT_TRUE(Until([] { return Stops().FirstModule()->IsCompleted(); }, 40));
  }

  int _money = 0, _levelNumber = 0;
};

TEST_P(Interrupted, APauseHoldsAllAndThenItGoesOn) {
  const bool paused = Pause();
  // Lifts the hand's finger only after the pause was asked for, so the pause meets a touch that
  // may still be held.
  Input::Release(1);
  if (paused) {
    // The game's clock must read exactly the same after 60 frames, not just nearly so.
    const double time = Clock::Game();
    Frame::Run(int(3 / Step));
    EXPECT_EQ(Clock::Game(), time);
    Tap("Continue");
    // Taken before the hand plays again, so its completion shows progress made after the pause.
    const Ref<Module> stop = CurrentStop();
    LetHandPlay();
    EXPECT_TRUE(Until([stop] { return stop->IsCompleted(); }, 40));
  } else if (Level().LastResult()->Context.IsWon) {
    Tap("/Level/Results/Win/Safe/Controls/Claim");
    // The claim pays 350 on top of what was there when the level began.
    EXPECT_EQ(Money(), _money + 350);
  } else {
    // A lost level can't go on; it has to start afresh from its result screen.
    Tap("/Level/Results/Fail/Safe/Controls/Restart");
    ExpectAFreshLevel();
  }
}

TEST_P(Interrupted, ARestartLeavesNothingBehind) {
  // Straight from the moment, with no pause and no finger lifted before it.
  Level().RestartLevel();
  ExpectAFreshLevel();
}

TEST_P(Interrupted, NorDoesLeaving) {
  // A level that has ended can't be left through the pause menu, so there is nothing to check.
  if (!Pause()) return;
  Tap("Leave");
  ASSERT_TRUE(Until([] { return Scenes::Active()->Name == "MainMenu"; }, 5));
  EXPECT_EQ(Clock::Scale(), 1);
  EXPECT_FALSE(GrayscaleFeature::IsEnabled);
  if (!std::isdigit(GetParam().Scene[0])) return;  // only a main level is the one that the menu offers next
  // When this level is next, the Gun lesson has to be skipped before Play can be tapped.
  if (GetParam().Scene == std::string_view("2 Fuel Dump")) Tap("/Tutorials/Gun/*Skip");
  Tap("/Menu/Safe/Pages/Missions/Info/Card/Play");
  ExpectAFreshLevel();
}

// The names become part of the test names, so they must be unique and consist of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Level, Interrupted, testing::ValuesIn(Moments), [](auto each) { return each.param.Name; });
void PrintTo(const Moment& moment, std::ostream* out) { *out << moment.Scene; }

// --- the same in a match ---
PVPmanager& Match() { return dynamic_cast<PVPmanager&>(*LevelManager::Current); }

// Like Moment, but without a scene, as the matches all run in the same one.
struct MatchMoment {
  const char* Name;
  void (*Shortcut)();
  bool (*HasCome)();
};
// The grenade rows wait for a throw in the match itself, which the set-up makes likely. The other
// three are forced by a shortcut.
const MatchMoment MatchMoments[] = {
    {"WithAGrenadeInTheAir", nullptr, [] { return Match().Grenades->ActiveGrenadeCount() > 0; }},
    {"WithAGrenadeInHand", nullptr, [] { return Match().Grenades->PendingGrenadeThrowCount() > 0; }},
    {"WhileThePlayerIsDown", Die, [] { return !Level().PlayerActor()->IsAlive(); }},
    {"WhenItIsWon", [] { Match().WinLevel(); }, [] { return Shown("/Match/Results/Win/Safe/Controls/Again"); }},
    {"WhenItIsLost", [] { Match().LoseLevel(); }, [] { return Shown("/Match/Results/Fail/Safe/Controls/Restart"); }},
};

class MatchInterrupted : public InLevel, public testing::WithParamInterface<MatchMoment> {
 protected:
  void SetUp() override {
    UnlockMenu();
    // Gives each preset a grenade before the match opens, since two of the moments can't come
    // without one.
    for (BotEquipmentPreset& preset : Assets::Load<PVPBotEquipmentPresets>("match/fighters")->Presets)
      preset.Equipment.GrenadeData = Assets::Load<WeaponDataSO>("match/weapons/grenade");
    Open("PVP_Scene");
    ExpectAFight();
    LetHandPlay();
    if (GetParam().Shortcut) GetParam().Shortcut();
    ASSERT_TRUE(Until(GetParam().HasCome, 90));
    TakeHandAway();
  }

  // One fighter who may attack and could shoot right now is enough.
  static bool IsFighting() {
    return std::ranges::any_of(*Match().Fighters(), [](auto& each) {
      return each->AttackAllowed && each->Controlled->CombatController->CanShoot();
    });
  }
  static void ExpectAFight() {
    ASSERT_TRUE(Until([] { return Level().State() == LevelManager::States::Run; }, 2));
    EXPECT_EQ(Match().Fighters()->size(), 8u);
    // Set again for each new match, because its fighters are new too. The interval of 1 to 2 lets
    // grenades come up well within the 90 seconds that the set-up waits.
    for (const auto& each : *Match().Fighters()) each->BotGrenadeInterval = {1, 2};
    EXPECT_TRUE(Until(IsFighting, 30));
  }
  // Waits for the old match to go and another to be current, as ExpectAFreshLevel does, but asks
  // for a fight in place of money and progress.
  static void ExpectAFreshMatch() {
    const Ref<LevelManager> old = LevelManager::Current;
    ASSERT_TRUE(Until([old] { return !old && LevelManager::Current; }, 5));
    EXPECT_EQ(Clock::Scale(), 1);
    ExpectAFight();
  }
};

TEST_P(MatchInterrupted, APauseHoldsAllAndThenItGoesOn) {
  if (Pause()) {
    const double time = Clock::Game();
    Frame::Run(int(5 / Step));  // the player may come back meanwhile
    EXPECT_EQ(Clock::Game(), time);
    Tap("Continue");
  }
  // A match that was over wasn't paused, and is followed by a new one from its result screen:
  // Again after a win, Restart after a loss.
  if (const LevelResult* result = Level().LastResult()) {
    Tap(result->Context.IsWon ? "/Match/Results/Win/Safe/Controls/Again" : "/Match/Results/Fail/Safe/Controls/Restart");
    ExpectAFreshMatch();
  } else {
    // A player who was down has to be back on his feet within 30 seconds, while the fight goes on
    // around him.
    EXPECT_TRUE(Until([] { return IsFighting() && Level().PlayerActor()->IsAlive(); }, 30));
  }
}

TEST_P(MatchInterrupted, ARestartLeavesNothingBehind) {
  Level().RestartLevel();
  ExpectAFreshMatch();
}

TEST_P(MatchInterrupted, NorDoesLeaving) {
  if (!Pause()) return;
  Tap("Leave");
  // A match leads back to its own menu, not to MainMenu.
  ASSERT_TRUE(Until([] { return Scenes::Active()->Name == "PvpMenu"; }, 5));
  EXPECT_EQ(Clock::Scale(), 1);
}

INSTANTIATE_TEST_SUITE_P(Level, MatchInterrupted, testing::ValuesIn(MatchMoments),
                         [](auto each) { return each.param.Name; });
void PrintTo(const MatchMoment& moment, std::ostream* out) { *out << moment.Name; }

// A launcher can do that.
TEST_F(InLevel, ABossWhoFallsOnHisFirstCatwalkStillLeadsToTheEnding) {
  UnlockMenu();
  Open("20 Flare");
  ASSERT_TRUE(Until([] { return Level().State() == LevelManager::States::Run; }, 2));
  ToTheBoss();
  ASSERT_TRUE(Until([] { return Shown("/BossBar"); }, 30));
  DamageData blast;
  blast.Value = 1e4f;
  // Strikes as soon as his bar shows, with a damage of 10000 and before the hand plays, so that he
  // falls where he first stands.
  Scenes::FindObject("/Boss")->Get<IDamageable>()->OnDamage(blast);
  LetHandPlay();
  ASSERT_TRUE(Until([] { return Shown("/Level/Stops/Valve/Ending/Words"); }, 80));
  ASSERT_TRUE(Until([] { return bool(Level().LastResult()); }, 6));
  EXPECT_TRUE(Level().LastResult()->Context.IsWon);
}

TEST_F(InLevel, WhoOnlyHidesLosesThePumpAndBreathesGasUntilHeHasClearedTheStop) {
  UnlockMenu();
  Open("19 Pump House");
  // Nobody plays yet: the pump bursts because the player does nothing.
  ASSERT_TRUE(Until([] { return Shown("/Scenery/Intake/Pump/Burst"); }, 30));
  const PlayerHealth& health = *Scenes::FindFirst<PlayerHealth>();
  // Health must still be full at the burst, so that the loss within the next 2 seconds can be put
  // down to it.
  EXPECT_EQ(health.HealthFraction(), 1);
  EXPECT_TRUE(Until([&] { return health.HealthFraction() < 1; }, 2));
  LetHandPlay();
  ASSERT_TRUE(Until([] { return Stops().FirstModule()->IsCompleted(); }, 30));
  // With the stop completed the gas has to be gone, and the watch over the next pump must begin
  // within 3 seconds.
  EXPECT_FALSE(Shown("/Scenery/Intake/Pump/Watch/Gas"));
  EXPECT_TRUE(Until([] { return Shown("/Scenery/Hall/Pump/Watch"); }, 3));
}

// --- chance ---
class RandomTouches : public InLevel, public testing::WithParamInterface<const char*> {};

// ./test touches goes on for longer, and everywhere.
TEST_P(RandomTouches, DoNoHarm) {
  // The same seed gives the same touches, so a failure can be repeated. The test expects nothing
  // itself; the log check in TearDown decides.
  Random::Seed(1);
  Open(GetParam());
  Fumbler fumbler;
  const RoutineHandle fumbling = Routines::Start(nullptr, fumbler.Fumble(60));
  while (fumbling) Frame::Run();
}

INSTANTIATE_TEST_SUITE_P(Level, RandomTouches, testing::Values("1 Tutorial", "2 Fuel Dump"));

}  // namespace
