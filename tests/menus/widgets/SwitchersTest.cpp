/*
 * Checks the components that switch other things: state switchers for objects and components, a
 * controller that hides a view while requests are held, and a panel that folds and unfolds. The
 * tests open a scene, select states, push and release requests or show and hide, then look at what
 * is active, enabled or how high it is. Wrong names, indices and requests are expected to be
 * logged and otherwise change nothing.
 */
#include "menus/widgets/CanvasGroupFader.h"
#include "menus/widgets/ShowableView.h"
#include "menus/widgets/StateSwitchers.h"
#include "menus/widgets/VisibilityController.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct SwitchersTest : UiTest {
  ObjectsActiveStateSwitcher& OpenTile() {
    Open(R"({"name": "Tile", "objects": [{"name": "Lock"}, {"name": "Price"}, {"name": "Tick"}],
             "components": [{"type": "ObjectsActiveStateSwitcher", "States": [
      {"Name": "locked", "EnableOnActive": ["Lock"], "EventsEnabled": true},
      {"Name": "purchased", "EnableOnActive": ["Tick"], "DisableOnActive": ["Price"]}]}]})");
    return Part<ObjectsActiveStateSwitcher>("Tile");
  }
  static std::string On() {
    std::string names;
    // Names come in child order, each followed by a space, which the expected strings depend on.
    for (Object* child : At("Tile")->Children())
      if (child->Active()) names += child->Name + " ";
    return names;
  }
};

TEST_F(SwitchersTest, AStateSwitchesItsOwnObjectsAndThoseOfTheOthers) {
  auto& tile = OpenTile();
  std::string heard;
  tile.States[0].Events.CallOnActive.Add(nullptr, [&] { heard += "on "; });
  tile.States[0].Events.CallOnDisable.Add(nullptr, [&] { heard += "off "; });
  EXPECT_EQ(On(), "Lock Price Tick ");
  tile.SelectState("locked");
  // Choosing the same state again changes no object but tells its listeners again.
  tile.SelectState("locked");
  // Tick goes off because it belongs to the other state; Price stays on because only that state
  // would disable it.
  EXPECT_EQ(On(), "Lock Price ");
  tile.SelectState(1);
  LogCatcher log;
  // Names are case-sensitive and only 0 and 1 exist, so both calls leave state 1 selected.
  tile.SelectState("Locked");
  tile.SelectState(2);
  EXPECT_TRUE(log.Has("State Locked not exist") && log.Has("State 2 not exist"));
  EXPECT_EQ(On(), "Tick ");
  EXPECT_EQ(tile.SelectedState(), 1);
  // -1 selects no state: Lock and Tick go off, and Price, no longer disabled by a state, comes
  // back. The first state tells its end again although it was already off.
  tile.SelectState(-1);
  EXPECT_EQ(On(), "Price ");
  EXPECT_EQ(heard, "on on off off ");
}

TEST_F(SwitchersTest, AListenersChoiceStands) {
  auto& tile = OpenTile();
  // Selects another state while the first selection is still under way; the outer call must not
  // then put its own objects back.
  tile.States[0].Events.CallOnActive.Add(nullptr, [&] { tile.SelectState("purchased"); });
  tile.SelectState("locked");
  EXPECT_EQ(On(), "Tick ");
}

TEST_F(SwitchersTest, ComponentsAreSwitchedToo) {
  Open(R"({"name": "Tile", "components": [{"type": "Image"}, {"type": "CanvasGroup"},
    {"type": "ComponentsActiveStateSwitcher", "States": [
      {"Name": "lit", "EnableOnActive": [":Image", null], "DisableOnActive": [":CanvasGroup"]}, {"Name": "dark"}]}]})");
  for (bool lit : {false, true}) {
    Part<ComponentsActiveStateSwitcher>("Tile").SelectState(lit ? "lit" : "dark");
    EXPECT_EQ(Part<Graphic>("Tile").Enabled(), lit);
    EXPECT_EQ(Part<CanvasGroup>("Tile").Enabled(), !lit);
  }
}

TEST_F(SwitchersTest, AViewStaysHiddenUntilTheLastRequestIsReleased) {
  Open(R"({"name": "Tabs", "components": [{"type": "CanvasGroup"}, {"type": "CanvasGroupFader", "Target": "."},
           {"type": "VisibilityTargetCanvasFader", "Fader": "."}, {"type": "VisibilityController", "_targetView": "."}]})");
  auto& visibility = Part<VisibilityController>("Tabs");
  VisibilityRequest first, second;
  LogCatcher log;
  // The repeated push is not counted, so one release of first is enough; the second release finds
  // nothing. That makes one message of each kind.
  for (VisibilityRequest* request : {&first, &second, &first, (VisibilityRequest*)nullptr}) visibility.Push(request);
  visibility.Release(&first);
  visibility.Release(&first);
  RunFor(0.4f);
  EXPECT_FALSE(At("Tabs")->Active() || visibility.HasRequest(&first));
  for (const char* text : {"is already pushed.", "is null.", "does not exist."}) EXPECT_EQ(log.Count(text), 1) << text;
  visibility.Release(&second);
  EXPECT_TRUE(At("Tabs")->Active() && Part<CanvasGroupFader>("Tabs").IsShowed);

  Open(R"({"name": "Tabs", "components": [{"type": "VisibilityController"}]})");
  // Without a target the push is refused, and the request is not kept.
  Part<VisibilityController>("Tabs").Push(&first);
  EXPECT_TRUE(log.Has("Visibility target is not assigned."));
  EXPECT_FALSE(Part<VisibilityController>("Tabs").HasRequest(&first));
}

TEST_F(SwitchersTest, APanelTurnsRoundWhereItStands) {
  Open(R"({"name": "Panel", "components": [{"type": "RectTransform", "Size": [300, 500]}, {"type": "ShowableView"}]})");
  auto& panel = Part<ShowableView>("Panel");
  panel.Hide(false);
  Frame::Run(4);
  // The first step is taken within Hide, so with four frames there are five steps of 40: 500 - 200
  // = 300. Show then adds one step at once, giving 340.
  EXPECT_NEAR(Pixels("Panel").height, 300, 0.1f);
  panel.Show(false);
  EXPECT_NEAR(Pixels("Panel").height, 340, 0.1f);
  panel.Hide(true);  // ends what was under way
  RunFor(0.3f);
  EXPECT_EQ(Pixels("Panel").Size(), Vec2(300, 0));
  panel.Show(false);
  RunFor(0.3f);
  // The full height must be remembered from the start, since the panel now stands at 0.
  EXPECT_EQ(Pixels("Panel").Size(), Vec2(300, 500));
}

}  // namespace
