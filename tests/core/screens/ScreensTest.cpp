/*
 * Checks how views take turns on a screen and how dialogs are built, answered and removed. For the
 * views, a menu of three is opened and listeners write down the stages they pass; a listener can
 * also start another switch in the middle of one, which is where the order of events matters. For
 * the dialogs, templates are written to a temporary folder and built from there, at once or a
 * frame later. Tests start a transition, run the simulated clock for part or all of its duration,
 * and compare what is visible, touchable and heard.
 */
#include <filesystem>
#include <fstream>

#include "core/attention/AttentionController.h"
#include "core/screens/DialogPopupBuilder.h"
#include "core/screens/PopupContainer.h"
#include "engine/data/Assets.h"
#include "tests/engine/ui/UiTest.h"

using namespace Vask::UISystem;

namespace {

using Stage = UIScreenView::VisibleStateType;
using Lines = std::vector<std::string>;

// A menu with the views A (shown), B and C.
struct ScreensTest : UiTest {
  // Both arguments are pieces of JSON: the members of each view's transition settings, and further
  // members of the controller, which begin with a comma.
  void OpenMenu(const std::string& transition, const std::string& controller = "") {
    // Ends with a comma after C, which is why the overlay has to follow in the list.
    std::string views;
    for (const char* name : {"A", "B", "C"})
      views += format(R"({{"name": "{}", "components": [{{"type": "Canvas"}}, {{"type": "CanvasGroup"}},
                        {{"type": "UIScreenView", "_transitionSettings": {{{}}}}}]}},)",
                      name, transition);
    Open(R"({"name": "Menu", "components": [{"type": "CanvasGroup"}, {"type": "UIScreenController", "ActiveView": "A",
            "InteractionLocker": "."  )" +
         controller + "}], \"objects\": [" + views +
         R"({"name": "Overlay", "components": [{"type": "RectTransform"}]}]})");
    for (const char* name : {"A", "B", "C"}) {
      UIScreenView& view = View(name);
      view.ShowingEvent.Add(&view, [this, name] { Told(name, "showing"); });
      view.ShowedEvent.Add(&view, [this, name] { Told(name, "showed"); });
      view.HidingEvent.Add(&view, [this, name] { Told(name, "hiding"); });
      view.HidedEvent.Add(&view, [this, name] { Told(name, "hided"); });
    }
  }
  void Told(const std::string& view, const std::string& stage) {
    Heard.push_back(view + " " + stage);
    // The cue is cleared before C is shown, because Show calls listeners again and the cue must
    // work once. An empty cue matches nothing, as an entry holds at least the view's name.
    if (Heard.back() == Cue) Cue.clear(), View("C").Show();
  }
  static UIScreenView& View(std::string_view name) { return Part<UIScreenView>(name); }
  static UIScreenController& Menu() { return Part<UIScreenController>("Menu"); }
  static float X(std::string_view name) { return Part<RectTransform>(name).AnchoredPosition().x; }
  static bool Locked() { return !Part<CanvasGroup>("Menu").BlocksTouches; }
  // Looks at the object and its canvas, since a hidden view may have either of them turned off.
  // The names come in the order A, B, C, whatever lies on top.
  static std::string Shown() {
    std::string names;
    for (const char* name : {"A", "B", "C"})
      if (At(name)->Active() && Part<Canvas>(name).Enabled()) names += name;
    return names;
  }

  Lines Heard;
  std::string Cue;  // at this stage a listener shows C
};

TEST_F(ScreensTest, AViewSlidesInOverTheOneThatIsShown) {
  OpenMenu(R"("Animation": "Motion", "Side": "Right", "Duration": 0.5)", R"(, "Overlay": "Overlay")");
  Clock::SetScale(0);  // menus work while the game is paused
  View("B").Show();
  // For the time of the switch the menu takes no touches, so a second tap can't start another.
  EXPECT_TRUE(Locked());
  EXPECT_EQ(Shown(), "AB");
  Frame::Run(12);
  // After 0.26 of 0.5 seconds 48 % of the width is still to go, about 518 units.
  EXPECT_NEAR(X("B"), 1080 * (1 - 0.26 / 0.5), 1);
  // The old view stays where it is and is covered; the new one lies above it but below the
  // overlay.
  EXPECT_EQ(X("A"), 0);
  EXPECT_LT(At("A")->SiblingIndex(), At("B")->SiblingIndex());
  EXPECT_LT(At("B")->SiblingIndex(), At("Overlay")->SiblingIndex());
  EXPECT_FALSE(Part<CanvasGroup>("B").BlocksTouches);
  Frame::Run(14);
  EXPECT_EQ(X("B"), 0);
  EXPECT_EQ(Shown(), "B");
  EXPECT_FALSE(Locked());
  EXPECT_TRUE(Part<CanvasGroup>("B").BlocksTouches);
  // The old view is told first at both ends: it is hiding before the new one shows, and hidden
  // before that one has arrived.
  EXPECT_EQ(Heard, (Lines{"A hiding", "B showing", "A hided", "B showed"}));
  Clock::SetScale(1);
}

TEST_F(ScreensTest, TheWayBackIsRemembered) {
  OpenMenu(R"("Animation": "Motion|Fade", "Side": "Top", "Duration": 0.2, "CrossFade": true)");
  View("B").Show();
  Frame::Run(5);
  // In a cross fade one gains what the other loses.
  EXPECT_NEAR(Part<CanvasGroup>("A").Alpha + Part<CanvasGroup>("B").Alpha, 1, 0.001);
  RunFor(0.3f);
  View("C").Show();
  RunFor(0.3f);
  Menu().Back();
  Frame::Run(3);
  EXPECT_EQ(At("B")->SiblingIndex() + 1, At("C")->SiblingIndex())
      << "what goes back slides away above what was there before";
  // Leaves by the top, the side it came in from.
  EXPECT_GT(Part<RectTransform>("C").AnchoredPosition().y, 0);
  RunFor(0.3f);
  EXPECT_EQ(Shown(), "B");
  Menu().Back();
  RunFor(0.3f);
  EXPECT_EQ(Shown(), "A");
  Heard.clear();
  // Nothing is left to go back to: A stays, and no listener is called.
  Menu().Back();
  RunFor(0.3f);
  EXPECT_EQ(Shown(), "A");
  EXPECT_EQ(Heard, Lines());
}

TEST_F(ScreensTest, SwitchingInTheMiddleOfASwitchEndsItFirst) {
  for (const char* animation : {"Immediate", "Fade"})
    for (const char* cue : {"", "A hiding", "B showing", "A hided", "B showed"}) {  // also out of a listener
      OpenMenu(format(R"("Animation": "{}", "Duration": 0.3)", animation));
      Cue = cue;
      View("B").Show();
      Frame::Run(4);
      if (!*cue) View("C").Show();
      RunFor(1);
      EXPECT_EQ(Shown(), "C") << animation << " " << cue;
      EXPECT_EQ(View("A").VisibleState, Stage::Hided);
      EXPECT_EQ(View("B").VisibleState, Stage::Hided);
      EXPECT_EQ(View("C").VisibleState, Stage::Showed);
      EXPECT_FALSE(Locked() || Menu().InTransition());
    }
}

TEST_F(ScreensTest, WhatAListenerShowsDuringAnInterruptionGoesToo) {
  for (const char* cue : {"A hided", "B showed"}) {
    OpenMenu(R"("Animation": "Fade", "Duration": 0.3)");
    View("B").Show();
    Frame::Run(4);
    // Set only now, after B has begun to show. Showing A ends that switch early, which brings
    // about the two stages awaited here, and the listener then asks for C in the midst of the call
    // for A. The outer call has the last word.
    Cue = cue;
    View("A").Show();
    RunFor(1);
    EXPECT_EQ(Shown(), "A") << cue;
  }
}

TEST_F(ScreensTest, SwitchesAtOnceWhereNothingIsSeen) {
  OpenMenu(R"("Animation": "Fade", "Duration": 3)", R"(, "DisableType": "DisableCanvas")");
  // With DisableCanvas a hidden view keeps its object active; only the canvas is off.
  EXPECT_TRUE(At("B")->Active());
  View("B").Show();
  // An inactive menu gets no frames to go on fading in, so the switch that has begun is completed
  // at once.
  At("Menu")->SetActive(false);  // in the middle of it
  EXPECT_EQ(View("B").VisibleState, Stage::Showed);
  // For the same reason a switch begun while the menu is off is done when Show returns.
  View("C").Show();
  EXPECT_EQ(Menu().ActiveView, &View("C"));
  EXPECT_EQ(View("C").VisibleState, Stage::Showed);
  At("Menu")->SetActive(true);
  EXPECT_EQ(Shown(), "C");
  View("A").ShowImmediate(true);
  EXPECT_EQ(Shown(), "A");
  // Hiding a view that isn't shown must not take away the one that is.
  View("B").Hide(false);  // isn't shown
  EXPECT_EQ(Shown(), "A");
}

TEST_F(ScreensTest, ADurationOfNothingTakesAFrame) {
  for (const char* duration : {"0", "-1"}) {
    OpenMenu(format(R"("Animation": "Fade", "Duration": {})", duration));
    LogCatcher log;
    View("B").Show();
    Frame::Run();
    EXPECT_EQ(Shown(), "B");
    // Both durations end after a frame, but only the negative one is reported.
    EXPECT_EQ(log.Has("Transition Time can't be negative"), *duration == '-');
  }
}

// --- dialogs ---------------------------------------------------------------------------------------------------------
struct DialogTest : UiTest {
  void SetUp() override {
    UiTest::SetUp();
    std::filesystem::create_directories(Content / "templates");
    // The stream is a temporary, closed at the end of the statement, so the file is complete
    // before it is read.
    std::ofstream(Content / "templates/ask.json") << R"({
      "components": [{"type": "DialogPopup", "PopupView": "View", "HideAfterReply": true, "DestroyAfterClose": true}],
      "objects": [{"name": "View", "components": [{"type": "Canvas"}, {"type": "CanvasGroup"},
        {"type": "UIScreenView", "_transitionSettings": {"Animation": "Fade", "Duration": 0.2}}]}]})";
    // A template that can be read but has no DialogPopup in it.
    std::ofstream(Content / "templates/crate.json") << "{}";
    Assets::SetRoot(Content);
    Open(R"({"name": "Popups", "components": [{"type": "PopupContainer"}]})");
  }
  void TearDown() override { std::filesystem::remove_all(Content); }

  // The process id keeps tests that run side by side out of each other's folder.
  const std::filesystem::path Content =
      std::filesystem::temp_directory_path() / ("game-dialogs-" + std::to_string(getpid()));
};

TEST_F(DialogTest, ADialogIsAskedAnsweredAndGone) {
  DialogPopup *first = nullptr, *second = nullptr;
  int answer = 0;
  ASSERT_TRUE(DialogPopupBuilder::TryBuild("ask", first, [&](int reply) { answer = reply; }));
  ASSERT_TRUE(DialogPopupBuilder::TryBuild("ask", second));
  EXPECT_FALSE(first->PopupView->Self()->Active()) << "it waits for Show";
  second->Show();
  // Shown last, so it moves in front of second, though it was built earlier.
  first->Show();
  EXPECT_EQ(At("Popups")->Children().back(), first->Self());
  EXPECT_TRUE(first->PopupView->CanvGroup()->BlocksTouches)
      << "what lies below can't be touched from the first frame on";
  bool seenAtTheEnd = false;
  // Tells whether the dialog still exists when its HideEvent comes. It is destroyed after closing,
  // and listeners must be called before that.
  first->HideEvent.Add(nullptr, [&, dialog = Ref<DialogPopup>(first)] { seenAtTheEnd = bool(dialog); });
  RunFor(0.3f);
  first->Reply(7);
  // The answer arrives within Reply, while the event waits for the fade of 0.2 seconds.
  EXPECT_EQ(answer, 7);
  EXPECT_FALSE(seenAtTheEnd);
  RunFor(0.3f);
  EXPECT_TRUE(seenAtTheEnd);
  EXPECT_EQ(At("Popups")->Children(), std::vector{second->Self()});
}

TEST_F(DialogTest, WhatWouldComeByItselfWaitsUntilItIsGone) {
  At("Canvas")->Add<AttentionController>();
  Frame::Run();
  DialogPopup* popup = nullptr;
  ASSERT_TRUE(DialogPopupBuilder::TryBuild("ask", popup));
  popup->Show();
  Frame::Run();
  // An open dialog counts as busy, which holds back what would otherwise come up by itself; it is
  // over once the dialog has faded out.
  EXPECT_TRUE(AttentionController::IsBusy);
  popup->Hide();
  RunFor(0.3f);
  EXPECT_FALSE(AttentionController::IsBusy);
  EXPECT_EQ(AttentionController::GetQueueCount(), 0);
}

TEST_F(DialogTest, TheCallerAlwaysHearsWhatCameOfIt) {
  std::vector<int> heard;
  // Writes 1 only when both the flag and the dialog are there, so a success without a dialog would
  // show as 0.
  auto loaded = [&](bool found, DialogPopup* popup) { heard.push_back(found && popup); };
  DialogPopup* popup = nullptr;
  DialogPopupBuilder::TryBuildAsync({"ask"}, nullptr, loaded);
  // Even if the template is at hand, the callback comes a frame later and not from within the
  // call.
  EXPECT_EQ(heard, std::vector<int>());
  Frame::Run();
  // Takes the list and empties it, so each step sees its own calls alone.
  EXPECT_EQ(std::exchange(heard, {}), std::vector{1});

  LogCatcher log;
  // One has no file, the other has one without a dialog. The caller hears of both failures.
  DialogPopupBuilder::TryBuildAsync({"nothing"}, nullptr, loaded);
  DialogPopupBuilder::TryBuildAsync({"crate"}, nullptr, loaded);
  Frame::Run();
  EXPECT_EQ(std::exchange(heard, {}), (std::vector{0, 0}));
  EXPECT_EQ(log.Count("Error build"), 1);
  EXPECT_FALSE(DialogPopupBuilder::TryBuild("crate", popup) || popup);

  // Two requests are under way when the new scene takes their container away. The callback is
  // still called, with a failure, and the one without a callback becomes done without a dialog;
  // neither may be left waiting.
  DialogPopupBuilder::TryBuildAsync({"ask"}, nullptr, loaded);
  auto build = DialogPopupBuilder::BuildAsync({"ask"});
  Scenes::Open("{}");  // the scene changes before they are there
  Frame::Run();
  EXPECT_EQ(std::exchange(heard, {}), std::vector{0});
  EXPECT_TRUE(build->Done() && !build->Popup());

  // With no container from the start there is nothing to wait for, so this refusal comes within
  // the call, without a frame.
  DialogPopupBuilder::TryBuildAsync({"ask"}, nullptr, loaded);
  EXPECT_EQ(heard, std::vector{0});
  EXPECT_FALSE(DialogPopupBuilder::TryBuild("ask", popup));
  EXPECT_EQ(log.Count("Popup Container Not Found"), 2);
  // Without a callback to hear of it, the failure comes as an exception.
  EXPECT_THROW(DialogPopupBuilder::BuildAsync({"ask"})->Popup(), std::runtime_error);
}

}  // namespace
