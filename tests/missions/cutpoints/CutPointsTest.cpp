/*
 * Plays the scripted moments of a level in a running game: a vault, a door kicked in, a charge on
 * a lorry, and some smaller cut points and cutscenes. Tests on Moments use the practice scene,
 * where the player runs from stop to stop by himself; Staged puts him beside a single object
 * described by the test. Within advances the game frame by frame until something holds. What a
 * moment tells is gathered from its events, then compared with camera, controls, weapon and place.
 */
#include "characters/animation/AnimatorEventsListener.h"
#include "characters/covers/Shelter.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/RootmotionHook.h"
#include "core/scenetools/SceneTools.h"
#include "core/screens/UIScreenView.h"
#include "core/startup/AppLoader.h"
#include "engine/ui/widgets/Button.h"
#include "menus/pause/GameMenu.h"
#include "missions/cutpoints/AnimationCutPoints.h"
#include "missions/cutpoints/CutPoint_C4.h"
#include "missions/cutpoints/Cutscene.h"
#include "missions/level/LevelManager.h"
#include "missions/level/LevelResult.h"
#include "player/cameras/MainCameraSM.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "tests/StartUp.h"
#include "world/explosives/ExplodingObject.h"
#include "world/modules/ModulesController.h"

namespace {

using Groups = MainCameraSM::CameraGroups;

// Tests the condition before each frame and once more after the last, so it costs no frame if it
// holds already. It counts frames of 0.02 seconds, which lets it also wait for things that happen
// while the game is paused.
bool Within(float seconds, const std::function<bool()>& holds) {
  for (int frames = int(seconds / 0.02f); frames > 0 && !holds(); --frames) Frame::Run();
  return holds();
}
// Asked for anew each time, since a restart replaces the level and its player.
Humanoid& Soldier() { return *LevelManager::Current->PlayerActor(); }
Vec3 Place() { return Soldier().Self()->Position(); }
bool HasControls() { return Scenes::FindFirst<PlayerControllsUI>(true)->ControlsEnabled(); }
Groups Shown() { return MainCameraSM::Instance->GetActiveGroup(); }
Object* Stop(std::string_view name) { return Scenes::FindObject(format("/Level/Stops/{}", name)); }

// The practice scene, in which nothing may log an error.
class Moments : public testing::Test {
 protected:
  void SetUp() override {
    Vask::AppBootSystem::AppBootstrap::SetEntryScene("Moments", true);
    Play("Moments");
  }
  void TearDown() override {
    // The catcher is a member and so exists before SetUp, which means that errors logged while the
    // game starts also fail the test.
    for (const LogMessage& message : _log.Messages) EXPECT_LT(message.Level, LogLevel::Error) << message.Text;
  }
  static bool Reaches(std::string_view stop) {
    // Being in a cutscene is not enough: he must also stand at this stop, as others may come
    // before it.
    return Within(20, [stop] { return Soldier().IsInCutScene() && Distance(Place(), Stop(stop)->Position()) < 0.3f; });
  }
  static void ExpectAWin() {
    Stop("Rest")->Parent()->Get<Brakkel::LevelGenerator::ModulesController>()->LastPlayableModuleIndex = 3;
    // The failed ASSERT leaves just this helper, so the result is not read when there is none.
    ASSERT_TRUE(Within(30, [] { return bool(LevelManager::Current->LastResult()); }));
    EXPECT_TRUE(LevelManager::Current->LastResult()->Context.IsWon);
  }

 private:
  LogCatcher _log;
};

TEST_F(Moments, HeVaultsWithHisHandOnTheBarrierAndCanDoSoAgain) {
  int ends = 0;
  Stop("Vault")->Get<CutPoint_BarrierJump>()->EndEvent.Add(nullptr, [&] {
    ++ends;
    // Measured inside the event, before he runs on from the place where he lands.
    EXPECT_NEAR(Distance(Place(), Vec3(0, 0, 1.9f)), 0, 0.05f);
  });
  ASSERT_TRUE(Reaches("Vault"));
  // Events of other animations pass through the same listener; the vault may react to its own key
  // alone.
  Soldier().Animation->EventsListener()->Call("End");  // not its key
  RunFor(0.5f);
  EXPECT_EQ(Shown(), Groups::Override);
  EXPECT_TRUE(HasControls());
  Scenes::FindFirst<PlayerControllsUI>()->DownShootButton();  // which changes nothing
  EXPECT_LT(Distance(Soldier().Body->LeftItemSocket->Position(), Vec3(-0.27f, 1, 0.95f)), 0.08f);
  ASSERT_TRUE(Within(1, [&] { return ends == 1; }));
  EXPECT_EQ(Shown(), Groups::Base);
  RunFor(0.5f);

  Soldier().GoTeleport(Stop("Vault/Cover")->Get<WayPoint>());
  ASSERT_TRUE(Within(2, [&] { return ends == 2; })) << "also one who is put there";
  const Vec3 landed = Place();
  // Movement from an animation is raised by hand after the end. If the vault were still listening,
  // he would be pushed 5 forward.
  Soldier().Animation->Rootmotion()->MoveEvent.Raise({0, 0, 5}, {});
  EXPECT_EQ(Place(), landed);
}

TEST_F(Moments, TheDoorFallsAtHisBootAndHeRunsThroughIt) {
  Object* door = Stop("Kick/Doorway/Door");
  int kicks = 0;
  Stop("Kick")->Get<CutPoint_Kick>()->KickEvent.Add(nullptr, [&] {
    ++kicks;
    // The door has to give way at the instant when his foot is there, hence the look from within
    // the event.
    EXPECT_NEAR(Soldier().Body->FootRight->Position().z, door->Position().z, 0.25f);
  });
  ASSERT_TRUE(Reaches("Kick"));
  EXPECT_FALSE(HasControls());
  ASSERT_TRUE(Within(2, [] { return !Soldier().IsInCutScene(); }));
  EXPECT_EQ(kicks, 1);
  // The door's own up axis now points along z, so it lies flat in the direction of the kick.
  EXPECT_GT((door->Rotation() * Vec3::Up).z, 0.9f);
  EXPECT_TRUE(HasControls());
  ASSERT_TRUE(Within(2, [] { return Place().z > 9.5f; }));
  EXPECT_NEAR(Place().x, 0, 0.2f);
  EXPECT_TRUE(Within(2, [] { return Shown() == Groups::Base; }));
  ExpectAWin();
}

// Notes what the charge's stop tells; a star marks what happens while the player has his controls.
class Charge : public Moments {
 protected:
  void SetUp() override {
    Moments::SetUp();
    Point = Stop("Charge")->Get<CutPoint_C4>();
    // The word is copied into each listener, because the loop's variables are gone by the time the
    // event is raised.
    for (auto [event, name] : {std::pair{&Point->StartEvent, "start"},
                               {&Point->TakeEvent, "take"},
                               {&Point->PlaceEvent, "place"},
                               {&Point->PlaceEndEvent, "armed"},
                               {&Point->BombPlacedEvent, "placed"},
                               {&Point->ExplodeEvent, "bang"},
                               {&Point->EndEvent, "end"}})
      event->Add(Point, [this, word = name] { Heard += format("{}{} ", word, HasControls() ? "*" : ""); });
    Point->ConditionEvent.Add(Point, [this](ICondition* it) { Heard += it->IsComplete() ? "met" : "?"; });
  }
  bool Hears(std::string_view word) {
    // Finds a word anywhere in the text. That works for place although placed contains it, since
    // place is told first.
    return Within(30, [&] { return Heard.find(word) != std::string::npos; });
  }
  // The charge in play is a copy of the prefab, found through the bomb camera that looks at it.
  ExplodingObject* Planted() const { return Point->BombCamera->LookAt->Get<ExplodingObject>(); }

  CutPoint_C4* Point = nullptr;
  std::string Heard;
};

TEST_F(Charge, IsPlantedByHandAndBlowsTheLorryOnceHeHasHidden) {
  EXPECT_FALSE(Point->C4Prefab->Self()->Active());
  ASSERT_TRUE(Hears("take"));
  EXPECT_FALSE(Soldier().EquipController->SelectedWeapon());
  EXPECT_EQ(Planted()->Self()->Parent(), Soldier().Body->LeftItemSocket.Get());
  // Lifts the mark far out of reach while he holds the charge. The charge must then take its place
  // on the ground plan from the mark but its height from his hand.
  Point->BombPlace->SetPosition(Point->BombPlace->Position() + Vec3::Up * 5);
  ASSERT_TRUE(Hears("place"));
  EXPECT_LT(Distance(Planted()->Self()->Position(), Soldier().Body->LeftItemSocket->Position()), 0.05f);
  EXPECT_LT((Planted()->Self()->Position() - Point->BombPlace->Position()).Flat().Length(), 0.001f);
  ASSERT_TRUE(Hears("placed"));
  EXPECT_TRUE(Planted()->GetBlinker->Self()->Active());
  EXPECT_TRUE(Soldier().EquipController->SelectedWeapon());
  ASSERT_TRUE(Hears("bang"));
  EXPECT_LT(Distance(Place(), Point->NextWaypoint->Self()->Position()), 0.2f);
  ASSERT_TRUE(Hears("met"));
  EXPECT_FALSE(Scenes::FindFirst<PlayerControllsUI>(true)->ControllsScreen->Self()->Active()) << "they flash up";
  ExpectAWin();
  EXPECT_EQ(Heard, "start take place armed placed bang end met");
  EXPECT_TRUE(Stop("Charge/Prop/Wreck")->Active());
  EXPECT_EQ(Shown(), Groups::Base);
  // The escape takes exactly four digits, so the 4 after it is a character of its own. The letter
  // before it is the Cyrillic one that looks like a Latin C, and the type must be found under that
  // spelling too.
  EXPECT_TRUE(Types::Find(std::string_view("CutPoint_\u04214")));
}

TEST_F(Charge, GivesTheControlsBackToOneWhoIsInHisCoverAlready) {
  Point->UnlockControlAfterExplode = false;
  // The next waypoint is the cover he is standing in, so there is no run whose end could return
  // the controls. The star shows that he has them at the bang.
  Point->NextWaypoint = Stop("Charge/Cover")->Get<WayPoint>();
  ASSERT_TRUE(Hears("met"));
  EXPECT_EQ(Heard, "start take place armed placed bang* end met");
}

TEST_F(Charge, GoesOffAlsoWhenHeIsSentElsewhere) {
  ASSERT_TRUE(Hears("placed"));
  // He doesn't reach the waypoint that the moment expects, and the explosion may not wait for it.
  Soldier().GoTo(Stop("Rest/Cover")->Get<WayPoint>());
  ASSERT_TRUE(Hears("met"));
  EXPECT_TRUE(Within(3, HasControls));
  EXPECT_TRUE(Soldier().IsAlive());
}

TEST_F(Charge, OneWhoMayNotChangeWeaponsHasHisHandsFreeForItAndHisWeaponAfterIt) {
  // The ban on changing weapons holds for the player's wishes; the moment must put the weapon away
  // and bring it back regardless.
  Soldier().EquipController->CanSwapWeapon = false;
  ASSERT_TRUE(Hears("take"));
  EXPECT_FALSE(Soldier().EquipController->SelectedWeapon());
  ASSERT_TRUE(Hears("placed"));
  EXPECT_TRUE(Soldier().EquipController->SelectedWeapon());
}

TEST_F(Charge, WithATimerWaitsToBeStartedAndEndsAlsoWhenItWentOffEarly) {
  Point->UseBombTimer = true;
  Point->BombTimer = 2;
  // Before the charge is placed this must do nothing, or the bomb would run while it is still in
  // his hand.
  Point->StartBombTimer();  // too soon
  ASSERT_TRUE(Hears("placed"));
  Soldier().GoTo(Point->NextWaypoint.Get());
  // Twice the timer's length passes without a bang, which shows that placing the charge doesn't
  // start the timer.
  RunFor(4);
  EXPECT_EQ(Heard, "start take place armed placed* ");
  Point->StartBombTimer();
  // Blown up at once, but the moment still ends with the timer: nothing is complete after 1.9
  // seconds, everything after 2.1.
  Planted()->Explode();
  RunFor(1.9f);
  EXPECT_EQ(Point->GetProgress(), 0);
  RunFor(0.2f);
  EXPECT_EQ(Heard, "start take place armed placed* bang* end met");
}

class InAMoment : public Moments, public testing::WithParamInterface<const char*> {
 protected:
  void SetUp() override {
    Moments::SetUp();
    ASSERT_TRUE(Reaches(GetParam()));
    // Far enough in for the moment to be under way, and short enough that none of the three is
    // over.
    RunFor(0.45f);
  }
  static void Pause() {
    Scenes::FindFirst<GameMenu>()->HomeClick();
    ASSERT_TRUE(Within(1, [] { return Clock::Scale() == 0; }));
  }
};

TEST_P(InAMoment, APauseHoldsItAndThenItGoesOn) {
  Pause();
  const Vec3 held = Place();
  Frame::Run(250);
  EXPECT_EQ(Place(), held);
  EXPECT_TRUE(Soldier().IsInCutScene());
  Scenes::FindObject("Continue")->Get<Button>()->Click.Raise();
  ExpectAWin();
}

TEST_P(InAMoment, ARestartGivesALevelThatCanBeWon) {
  Pause();
  const Ref<LevelManager> old = LevelManager::Current;
  old->RestartLevel();
  // The reference turns false when the old level is destroyed, so this waits until that is gone
  // and a new one has taken its place.
  ASSERT_TRUE(Within(10, [old] { return !old && LevelManager::Current; }));
  Frame::Run(20);
  EXPECT_TRUE(HasControls());
  EXPECT_EQ(Shown(), Groups::Base);
  ExpectAWin();
}

TEST_P(InAMoment, DeathEndsItAndKeepsItsOwnCamera) {
  Scenes::FindFirst<PlayerHealth>()->Kill();
  ASSERT_TRUE(Within(10, [] { return !Soldier().IsInCutScene(); }));
  Frame::Run(50);
  EXPECT_TRUE(HasControls());
  // The view stays on the camera of his death, although the moment would otherwise return it to
  // the base group.
  EXPECT_EQ(Shown(), Groups::Cinematic);
  EXPECT_FALSE(LevelManager::Current->LastResult()->Context.IsWon);
}

// The stop's name becomes part of the test's name, where GoogleTest allows letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Stops, InAMoment, testing::Values("Vault", "Kick", "Charge"),
                         [](auto& info) { return info.param; });

// The player stands about, beside one more object.
class Staged : public testing::Test {
 protected:
  // The fields become part of the object It, 3 to the right of the player. The app is started
  // through the menu first, and the second that runs lets him settle.
  static Object* Open(std::string_view fields) {
    Play("MainMenu");
    Scenes::Open(
        format(R"({{ "objects": [ {{ "name": "Level", "template": "level/shell", "set": {{ "Stops": {{ "objects": [
        {{ "template": "stop/moment" }} ] }} }} }}, {{ "template": "props/field", "components": [ {{ "type": "NavSurface" }} ] }},
        {{ "name": "It", "at": [3, 0, 0], {} }} ] }})",
               fields));
    RunFor(1);
    return Scenes::FindObject("/It");
  }
};

TEST_F(Staged, TheFirstOfTheRightKindIsSlidOntoAPointThatMoves) {
  Object* point = Open(R"("components": [ { "type": "Shelter" }, { "type": "CutPoint_Enter", "GetShelter": "." } ])");
  auto* enter = point->Get<CutPoint_Enter>();
  std::vector<Humanoid*> entered;
  enter->EnterEvent.Add(nullptr, [&](Humanoid* actor) { entered.push_back(actor); });
  auto take = [point](const char* id) {
    Soldier().ID = id;
    point->Get<Shelter>()->OnEnter(Soldier().Self());
  };
  // None of the first three may be taken: an object that is no humanoid, one with another ID, and
  // one whose ID differs in its case.
  point->Get<Shelter>()->OnEnter(point);
  take("Bot");
  take("player");
  RunFor(0.5f);
  EXPECT_LT(Place().x, 0.1f);

  take("Player");
  // Entering twice during the slide must still give one entry.
  take("Player");
  RunFor(0.2f);
  EXPECT_TRUE(entered.empty());
  // Moved while he is sliding, so that he has to arrive where the point is now and not where it
  // was at the start.
  point->SetPosition({4, 0, 1});
  RunFor(0.1f);
  EXPECT_EQ(entered, std::vector{&Soldier()});
  EXPECT_LT(Distance(Place(), point->Position()), 0.001f);

  // False has to come first: he stays near x 4, as his motion is left off. The second round
  // switches it on and he walks past 7; in the other order he would be there already.
  for (bool enableMotion : {false, true}) {
    EXPECT_FALSE(Routines::Start(enter, enter->MoveUserOnNavmeshIE(4, enableMotion)).Running());
    Soldier().Motion->MoveToPoint(Vec3(8, 0, 1));
    RunFor(2);
    EXPECT_EQ(Place().x > 7, enableMotion);
  }
}

TEST_F(Staged, ABotsKickLeavesTheControlsAloneAndEndsWithoutItsKey) {
  Object* point = Open(R"("components": [ { "type": "Shelter" },
    { "type": "CutPoint_Kick", "GetShelter": ".", "ActorType": "Bot", "KickAnimation": "Kneel" } ])");
  std::string heard;
  point->Get<CutPoint_Kick>()->KickEvent.Add(nullptr, [&] { heard += "kick"; });
  point->Get<CutPoint_Kick>()->EndEvent.Add(nullptr, [&] { heard += "end"; });
  Soldier().ID = "Bot";
  point->Get<Shelter>()->OnEnter(Soldier().Self());
  EXPECT_TRUE(HasControls());
  // Switched off by hand during the bot's kick, to show that its end doesn't switch on controls it
  // had not taken.
  Scenes::FindFirst<PlayerControllsUI>()->Deactivate();
  RunFor(1.1f);
  // The animation has no key for the kick, so the kick event stays out, yet the moment has to end
  // with the clip.
  EXPECT_EQ(heard, "end");
  EXPECT_FALSE(HasControls());
}

TEST_F(Staged, WhoWaitsForARaidersKickOrJumpWaitsNoLongerThanHeLives) {
  for (const char* moment :
       {R"("CutPoint_Kick", "KickAnimation": "Kneel")", R"("CutPoint_BarrierJump", "JumpAnimation": "Kneel")"}) {
    Object* point = Open(format(R"("components": [ {{ "type": "Shelter" }},
      {{ "type": {}, "GetShelter": ".", "ActorType": "Bot" }} ])",
                                moment));
    int ends = 0;
    if (auto* kick = point->Get<CutPoint_Kick>()) kick->EndEvent.Add(nullptr, [&] { ++ends; });
    else point->Get<CutPoint_BarrierJump>()->EndEvent.Add(nullptr, [&] { ++ends; });
    Soldier().ID = "Bot";
    point->Get<Shelter>()->OnEnter(Soldier().Self());
    RunFor(0.5f);
    EXPECT_EQ(ends, 0) << moment;
    // Those waiting for the end event would be stuck if a dead actor did not raise it; it has to
    // come once.
    Soldier().Get<PlayerHealth>()->Kill();
    RunFor(1);
    EXPECT_EQ(ends, 1) << moment;
  }
}

TEST_F(Staged, AFocusPointShowsItsShotAndGivesTheViewBack) {
  auto* focus = Open(R"("components": [ { "type": "MainCameraAction" }, { "type": "GameCanvasAction" },
    { "type": "Cutscene_FocusPoint", "FocusCamera": "Shot", "FocusPoint": ".", "CameraAction": ".", "CanvasAction": "." } ],
    "objects": [ { "name": "Shot", "active": false, "components": [ { "type": "VirtualCamera" } ] } ])")
                    ->Get<Cutscene_FocusPoint>();
  for (float seconds : {1.f, 0.1f}) {  // the second time before his camera has turned
    focus->Show();
    RunFor(seconds);
    // After a tenth of a second the view has not switched yet, so Hide meets a Show that is still
    // on its way and must cancel it.
    EXPECT_EQ(Shown(), seconds > 0.5f ? Groups::Cinematic : Groups::Base);
    focus->Hide();
    RunFor(2);
    EXPECT_EQ(Shown(), Groups::Base);
    EXPECT_FALSE(MainCameraSM::Instance->GetActiveLayerCamera()->LookAt);
  }
}

class NotedCutscene : public Cutscene {
 public:
  std::string Heard;
  static void Describe(Type<NotedCutscene>& type) { type.Base<Cutscene>(); }

 protected:
  // A question mark in the text means that the base class called a hook without having the player
  // and his screens ready.
  void OnPlay() override { Heard += _player && _playerControlls && _playerStatsView ? "play " : "? "; }
  void OnEnd() override {
    Heard += _player ? "end " : "? ";
    // Calls End from within the hook that End itself leads to; a single end in the text shows that
    // this doesn't go round again.
    End();
  }
};

TEST_F(Staged, ACutscenePlaysAndEndsInTurn) {
  // The type has to be registered before an object can be given one.
  Types::Add<NotedCutscene>();
  auto* scene = Open(R"("components": [])")->Add<NotedCutscene>();
  LogCatcher log;
  scene->Play(nullptr);
  EXPECT_TRUE(log.Has("Player is null"));
  for (int i = 0; i < 2; ++i) {
    scene->End();
    scene->PlayWithPlayer();
    scene->PlayWithPlayer();
  }
  // The first End finds nothing playing and the second PlayWithPlayer of each round finds it
  // playing already, so neither leaves a word.
  EXPECT_EQ(scene->Heard, "play end play ");
  EXPECT_TRUE(scene->IsPlaying());
}

}  // namespace
