/*
 * Checks how tutorials take turns and how a pointer leads the player from place to place. Both
 * fixtures open a small scene from JSON and keep references to its components. The tutorial tests
 * then activate, complete or destroy tutorials and let two seconds pass before they read what is
 * shown. The pointer tests tap or run frames and compare positions, states and colours, reading
 * the results of a tap without a further frame.
 */
#include "engine/data/Preferences.h"
#include "engine/ui/Image.h"
#include "menus/tutorials/TutorialBasedPointer.h"
#include "menus/tutorials/TutorialObject.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct Lesson : UiTest {
  void SetUp() override {
    Scenes::Open(R"({ "objects": [ { "name": "Queue", "components": [ { "type": "AttentionController" } ], "objects": [
      { "name": "Buy", "objects": [ { "name": "Words", "active": false } ], "components": [
        { "type": "TutorialObject", "ID": "BuyShotgunTutorial", "Content": "Words", "HideContentAfterComplete": true } ] },
      { "name": "Upgrade", "components": [ { "type": "TutorialObject", "UseKey": false, "TutorialPriority": 5 } ] } ] } ] })");
    Buy = At("Buy")->Get<TutorialObject>();
    Upgrade = At("Upgrade")->Get<TutorialObject>();
  }
  Ref<TutorialObject> Buy, Upgrade;
};

struct Pointing : UiTest {
  void SetUp() override {
    UiTest::SetUp();
    // First and Second lie apart, so a position match tells which one is pointed at. Dark and
    // Pointer start switched off and have to be switched on by the guide.
    Open(
        R"({ "name": "First", "components": [ { "type": "RectTransform", "Left": 100, "Bottom": 200, "Width": 300, "Height": 150 } ] },
      { "name": "Second", "components": [ { "type": "RectTransform", "Left": 600, "Bottom": 900, "Width": 200, "Height": 200 } ] },
      { "name": "Guide", "components": [ { "type": "TutorialBasedPointer", "Pointer": "Pointer", "CutoutFrame": "Dark" } ], "objects": [
        { "name": "Dark", "active": false, "components": [ { "type": "RectTransform" }, { "type": "CutoutImage" } ] },
        { "name": "Pointer", "active": false,
          "components": [ { "type": "Image" }, { "type": "Button" }, { "type": "TutorialPointer", "GetButton": "." } ] } ] })");
    Guide = At("Guide")->Get<TutorialBasedPointer>();
  }
  static RectTransform* Area(std::string_view name) { return &Part<RectTransform>(name); }
  Ref<TutorialBasedPointer> Guide;
};

}  // namespace

TEST_F(Lesson, WaitsForItsTurnAndIsGivenOnce) {
  // Upgrade asks first, yet with priority 5 it has to wait for Buy, which keeps the default
  // priority.
  Upgrade->Activate();
  Buy->Activate();
  RunFor(2);
  EXPECT_TRUE(Buy->IsShowed() && Buy->Content->Active());

  // Storing the key does not end the showing: Buy stays up and Upgrade keeps waiting until
  // Complete is called.
  Buy->SetAsComplete();
  RunFor(2);
  EXPECT_EQ(Preferences::GetInt("Tutorial_BuyShotgunTutorial"), 1);
  EXPECT_FALSE(Upgrade->IsShowed());
  Buy->Complete();
  RunFor(2);
  EXPECT_FALSE(Buy->IsShowed() || Buy->Content->Active());
  EXPECT_TRUE(Upgrade->IsShowed());
  Upgrade->Complete();

  // The stored key now keeps Buy from coming again, until DeleteKey removes it.
  Buy->Activate();
  RunFor(2);
  EXPECT_FALSE(Buy->IsShowed());
  Buy->DeleteKey();
  Buy->Activate();
  RunFor(2);
  EXPECT_TRUE(Buy->IsShowed());
}

TEST_F(Lesson, WithoutAKeyComesAsOftenAsItIsAskedFor) {
  Upgrade->Activate();
  Upgrade->Activate();
  // Two requests give two showings, one after each Complete; the third round finds nothing left to
  // show.
  for (bool shown : {true, true, false}) {
    RunFor(2);
    EXPECT_EQ(Upgrade->IsShowed(), shown);
    Upgrade->Complete();
  }
  EXPECT_FALSE(Preferences::Has(Upgrade->GetTutorialKey()));
}

TEST_F(Lesson, ThatIsDestroyedOrEndedAtItsBeginningLetsTheNextOneCome) {
  // Buy completes itself from within its own activation, so its content must not be left on and
  // the turn must pass to Upgrade.
  Buy->ActivateEvent.Add(Buy.Get(), &TutorialObject::Complete);
  Buy->Activate();
  Upgrade->Activate();
  RunFor(2);
  EXPECT_FALSE(Buy->Content->Active());
  ASSERT_TRUE(Upgrade->IsShowed());

  // With the listener still there, Buy would end itself again and the last check could not hold.
  Buy->ActivateEvent.Clear();
  Buy->ForceActivate();
  Object::Destroy(Upgrade->Self());
  RunFor(2);
  EXPECT_TRUE(Buy->IsShowed());
}

TEST_F(Pointing, ATapPutsThePointerAwayBeforeTheTutorialMovesItOn) {
  int taps = 0;
  Guide->ShowPointer(Area("First"), [&] {
    EXPECT_EQ(Guide->Pointer->State, TutorialPointer::States::Wait);
    // Asked for from inside the first callback, this must survive the handling of the tap that is
    // still going on.
    Guide->ShowPointer(Area("Second"), [&] { taps += 10; });
    ++taps;
  });
  Frame::Run();
  ExpectNear(Pixels("Pointer"), Pixels("First"));
  Tap("First");
  EXPECT_EQ(Guide->Pointer->State, TutorialPointer::States::Ready);
  ExpectNear(Pixels("Pointer"), Pixels("Second"));

  RoutineHandle waiting = Guide->StartRoutine(Guide->WaitForPointerClick());
  Frame::Run();
  EXPECT_TRUE(waiting.Running());
  Tap("Second");
  EXPECT_FALSE(waiting.Running());
  // 1 from the first callback and 10 from the second, so each ran exactly once.
  EXPECT_EQ(taps, 11);
  EXPECT_FALSE(Guide->Pointer->Self()->Active());
}

TEST_F(Pointing, TheDarkAroundTheCutoutComesOnGameTime) {
  Guide->ShowCutout(Area("First"), true);
  const Image& dark = Part<Image>("Dark");
  ExpectNear(Pixels("Dark"), Pixels("First"));
  Clock::SetScale(0);
  Frame::Run();
  EXPECT_EQ(dark.Color, Color::Clear);
  Clock::SetScale(1);
  // 0.4 after 0.1 s fits an even fade of 0.25 s, which is over by the next check at 0.3 s.
  RunFor(0.1f);
  EXPECT_NEAR(dark.Color.a, 0.4f, 0.01f);
  RunFor(0.2f);
  EXPECT_EQ(dark.Color, Color::Black);
  Guide->HideCutout();
  EXPECT_TRUE(Drawing().empty());
}
