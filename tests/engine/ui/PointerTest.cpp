/*
 * Touches scenes with simulated fingers and checks which objects are told, and in which order.
 * Small listener components append their events to one shared string, which a test takes and
 * empties after a group of touches before it goes on. The scenes cover how events climb to
 * parents, when a tap turns into a drag, what blocks a touch, and how buttons and triggers react.
 * Tests that depend on time, such as those of held-back taps and of the sinking button, run
 * further frames in between.
 */
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/EventTrigger.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Toggle.h"
#include "tests/engine/ui/UiTest.h"

namespace {

std::string heard;  // what the listeners below were told

// Events are parted by one space, as in "Item.down Item.up".
void Hear(const Component* component, std::string_view what) {
  heard += (heard.empty() ? "" : " ") + component->Self()->Name + "." + std::string(what);
}

class Presses : public Component {
 protected:
  void OnPointerDown(const PointerEvent&) override { Hear(this, "down"); }
  void OnPointerUp(const PointerEvent&) override { Hear(this, "up"); }
  void OnPointerClick(const PointerEvent&) override { Hear(this, "click"); }
};

class Drags : public Component {
 public:
  Vec2 Sum;

 protected:
  void OnBeginDrag(const PointerEvent&) override { Hear(this, "begin"); }
  // Moves are summed but not written to heard, so the expected texts show only where a drag begins
  // and ends.
  void OnDrag(const PointerEvent& event) override { Sum += event.Move; }
  void OnEndDrag(const PointerEvent&) override { Hear(this, "end"); }
};

class Hovers : public Component {
 protected:
  void OnPointerEnter(const PointerEvent&) override { Hear(this, "enter"); }
  void OnPointerExit(const PointerEvent&) override { Hear(this, "exit"); }
};

class PointerTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    // The types must be registered before a scene names them. The string is global and would
    // otherwise carry events over from an earlier test.
    Types::Add<Presses, Drags, Hovers>();
    heard.clear();
  }
  // Leaves the string empty, so the next check sees only what came after this one.
  static std::string Take() { return std::exchange(heard, ""); }
};

TEST_F(PointerTest, EventsGoToTheNearestObjectThatTakesThem) {
  Open(R"({"name": "Panel", "components": [{"type": "Image"}, {"type": "Drags"}], "objects": [
            {"name": "Item", "components": [{"type": "RectTransform", "Width": 200, "Height": 200}, {"type": "Presses"}], "objects": [
              {"name": "Icon", "components": [{"type": "Image"}]}]}]})");
  // The finger hits "Icon", which listens to nothing, and the events climb to "Item". At 100, 100
  // only the panel is hit, which takes drags but no presses.
  Tap({540, 960});
  EXPECT_EQ(Take(), "Item.down Item.up Item.click");
  Tap({100, 100});
  EXPECT_EQ(Take(), "");
  // A short way is still a tap; a longer one is the panel's, and no click any more.
  Press({540, 960}), Move({546, 960}), Release();
  EXPECT_EQ(Take(), "Item.down Item.up Item.click");
  // 40 pixels begin a drag where 6 did not. As the panel takes the drag, the item gets its up
  // without a click. The sum includes the way before the drag began: 40 + 5 and 0 + 3.
  Press({540, 960}), Move({580, 960}), Move({585, 963}), Release();
  EXPECT_EQ(Take(), "Item.down Panel.begin Item.up Panel.end");
  EXPECT_EQ(Part<Drags>("Panel").Sum, (Vec2{45, 3}));
}

TEST_F(PointerTest, TheReleaseGoesToWhoTookThePressAndAClickNeedsBothOnOneObject) {
  Open(
      R"({"name": "A", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0}, {"type": "Image"}, {"type": "Presses"}]},
          {"name": "B", "components": [{"type": "RectTransform", "Left": 200, "Bottom": 0}, {"type": "Image"}, {"type": "Presses"}]})");
  // The up goes to A although the finger is over B by then.
  Press({50, 50}), Move({250, 50}), Release();
  EXPECT_EQ(Take(), "A.down A.up");
  // Each finger remembers its own pressed object, so the two taps don't disturb each other.
  Press({50, 50}, 1), Press({250, 50}, 2), Release(1), Release(2);
  EXPECT_EQ(Take(), "A.down B.down A.up A.click B.up B.click");
}

TEST_F(PointerTest, AQuickSecondTapNeverHitsTheButtonThatCameInThePlaceOfTheFirst) {
  Open(
      R"({"name": "Buy", "components": [{"type": "RectTransform", "Width": 300, "Height": 90}, {"type": "Image"}, {"type": "Button"}, {"type": "Presses"}]},
          {"name": "More", "components": [{"type": "RectTransform", "Width": 300, "Height": 90}, {"type": "Image"}, {"type": "Button"}, {"type": "Presses"}]},
          {"name": "Next", "components": [{"type": "RectTransform", "Position": [0, 92], "Width": 300, "Height": 90}, {"type": "Image"}, {"type": "Button"}, {"type": "Presses"}]})");
  // "More" comes later in the scene and so covers "Buy" at the same place. Repeated taps on one
  // button all count.
  Tap("More"), Tap("More"), Tap("Next");
  EXPECT_EQ(Take(), "More.down More.up More.click More.down More.up More.click Next.down Next.up Next.click");
  Tap("More"), Take();
  // This uncovers "Buy" right where the last tap fell, so it is held back for a while; "Next", 92
  // units higher, is not.
  At("More")->SetActive(false);
  EXPECT_FALSE(Ui::CenterOf(At("Buy")).Tappable);
  Tap("Next"), Tap("Buy");
  EXPECT_EQ(Take(), "Next.down Next.up Next.click");
  RunFor(0.5f);
  Tap("Buy");
  EXPECT_EQ(Take(), "Buy.down Buy.up Buy.click");
}

TEST_F(PointerTest, NoFingerThatWasMeantForWhatStoodThereBeforeAnswersAWindow) {
  Open(
      R"({"name": "Fire", "components": [{"type": "Image"}, {"type": "Presses"}]},
          {"name": "Window", "components": [{"type": "TapGuard"}], "objects": [
            {"name": "Ok", "components": [{"type": "RectTransform", "Height": 900}, {"type": "Image"}, {"type": "Button"}, {"type": "Presses"}]}]},
          {"name": "Advert", "active": false, "components": [{"type": "TapGuard"}]})");
  // Taps soon after the window appears are swallowed, and "Fire" behind it doesn't get them
  // either. A press that begins in this time stays without events even if it is released half a
  // second later; the next tap counts.
  auto expectHeld = [] {
    for (int i = 0; i < 4; ++i) Tap({540, 960});
    Press({540, 960}), RunFor(0.5f), Release();
    EXPECT_EQ(Take(), "");
    Tap({540, 960});
    EXPECT_EQ(Take(), "Ok.down Ok.up Ok.click");
  };
  expectHeld();
  // When the advert goes, the window is in front again and its wait starts anew. "Ok" covers y 510
  // to 1410 and the window itself has no image, so the tap at y 100 reaches "Fire".
  At("Advert")->SetActive(true);  // over it
  RunFor(1);
  At("Advert")->SetActive(false);
  Tap({540, 100});
  EXPECT_EQ(Take(), "Fire.down Fire.up Fire.click") << "a fight waits for no window";
  expectHeld();
}

TEST_F(PointerTest, NothingIsClickedWhenTheProgramGoesToTheBackground) {
  Open(R"({"name": "Buy", "components": [{"type": "Image"}, {"type": "Presses"}]})");
  Press({500, 500});
  // Pausing ends the press with an up but without a click; no Release is sent here.
  Frame::PauseApp(true);
  Frame::PauseApp(false);
  Frame::Run(2);
  EXPECT_EQ(Take(), "Buy.down Buy.up");
}

TEST_F(PointerTest, ADragOnItsOwnObjectStillEndsWithAClick) {
  Open(R"({"name": "Map", "components": [{"type": "Image"}, {"type": "Presses"}, {"type": "Drags"}]})");
  // The object that took the press takes the drag as well, so the click is kept, unlike when a
  // parent takes the drag.
  Press({500, 500}), Move({600, 500}), Release();
  EXPECT_EQ(Take(), "Map.down Map.begin Map.up Map.click Map.end");
}

TEST_F(PointerTest, EntersAndLeavesAsTheFingerMoves) {
  Open(
      R"({"name": "A", "components": [{"type": "RectTransform", "Left": 0, "Bottom": 0}, {"type": "Image"}, {"type": "Hovers"}]},
          {"name": "B", "components": [{"type": "RectTransform", "Left": 100, "Bottom": 0}, {"type": "Image"}, {"type": "Hovers"}]})");
  // The first move crosses from A to B, the second stays inside B and tells nothing, and lifting
  // the finger counts as leaving.
  Press({50, 50}), Move({150, 50}), Move({160, 50}), Release();
  EXPECT_EQ(Take(), "A.enter A.exit B.enter B.exit");
}

TEST_F(PointerTest, WhatLiesInFrontDecidesWhoIsTouched) {
  struct Hole : Image {
    // False at the tested x of 100, so the touch falls through to "Back".
    bool AcceptsTouch(Vec2 pixel) const override { return pixel.x > 500; }
    static void Describe(Type<Hole>& type) { type.Base<Image>(); }
  };
  Types::Add<Hole>();
  struct Case {
    const char* Front;
    const char* Touched;  // at 100, 100
  };
  // Being visible or usable is not what counts: a fully transparent image and a button that can't
  // be used still stop the touch. Disabled images, texts and groups that don't block let it
  // through. The last image covers only x 980 to 1080 and y 1820 to 1920, far from the touch.
  const Case cases[] = {
      {R"({"type": "Image"})", "Front"},
      {R"({"type": "Image", "Color": "#00000000"})", "Front"},
      {R"({"type": "Image", "enabled": false})", "Back"},
      {R"({"type": "Image", "TakesTouches": false})", "Back"},
      {R"({"type": "Text", "Text": "words"})", "Back"},
      {R"({"type": "Image"}, {"type": "CanvasGroup", "Interactable": false})", "Front"},
      {R"({"type": "Image"}, {"type": "CanvasGroup", "BlocksTouches": false})", "Back"},
      {R"({"type": "Image"}, {"type": "Button", "Interactable": false})", "Front"},
      {R"({"type": "Hole"})", "Back"},
      {R"({"type": "RectTransform", "Right": 0, "Top": 0, "Width": 100, "Height": 100}, {"type": "Image"})", "Back"},
  };
  for (const Case& each : cases) {
    Open(R"({"name": "Back", "components": [{"type": "Image"}]}, {"name": "Front", "components": [)" +
         std::string(each.Front) + "]}");
    EXPECT_EQ(Ui::At({100, 100})->Name, each.Touched) << each.Front;
  }
}

TEST_F(PointerTest, ButtonsClickOnlyWhileTheyCanBeUsed) {
  Open(R"({"name": "Dialog", "components": [{"type": "CanvasGroup"}], "objects": [
            {"name": "Ok", "components": [{"type": "Image"}, {"type": "Button", "Click": [{"target": "/Canvas/Light", "call": "SetActive", "value": true}]}]}]},
          {"name": "Light", "active": false})");
  Button& button = Part<Button>("Ok");
  int clicks = 0;
  button.Click.Add(nullptr, [&] { ++clicks; });
  button.Interactable = false;
  Tap("Ok");
  // Now the group alone forbids the click: both the button and the group above it must be
  // interactable.
  Part<CanvasGroup>("Dialog").Interactable = false;
  button.Interactable = true;
  Tap("Ok");
  EXPECT_EQ(clicks, 0);
  Part<CanvasGroup>("Dialog").Interactable = true;
  Tap("Ok");
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(At("Light")->Active());
  // Clear drops the listener added in code, so Invoke, which needs no finger, leaves the count at
  // 1 but still lights "Light".
  button.Click.Clear();
  At("Light")->SetActive(false);
  button.Invoke();
  EXPECT_EQ(clicks, 1);
  EXPECT_TRUE(At("Light")->Active());  // what the scene bound stays
}

TEST_F(PointerTest, APressedButtonSinksInAndSpringsBackWhileItsPlaceStays) {
  Open(
      R"({"name": "Ok", "components": [{"type": "RectTransform", "Width": 400, "Height": 100}, {"type": "Image"}, {"type": "Button", "PressedScale": 0.9}]})");
  auto width = [&] { return Drawing()[0].Bounds().width; };
  // Press and release both arrive before the same frame. The button must sink to 400 * 0.9 = 360
  // all the same before it springs back.
  Input::Press(0, {345, 960});  // at its edge, for less than a frame
  Input::Release(0);
  Frame::Run();
  float least = 400;
  for (int i = 0; i < 30; ++i) Frame::Run(), least = std::min(least, width());
  EXPECT_NEAR(least, 360, 1);
  EXPECT_NEAR(width(), 400, 0.01f);
  // The sunk button is drawn from x 360 to 720, so the finger at 345 is outside the drawing. Touch
  // and layout keep to 340 to 740, or the button would slip away from under the finger.
  Press({345, 960});
  Frame::Run(10);
  EXPECT_NEAR(width(), 360, 0.01f);
  EXPECT_EQ(Ui::At({345, 960}), At("Ok"));
  ExpectNear(Pixels("Ok"), {340, 910, 400, 100});
  Release();
}

TEST_F(PointerTest, ThePressedControlIsKnownInTheSameFrame) {
  // Static, because a local class can't use the automatic variables of its function.
  static std::string seen;
  struct Watcher : Component {
    void OnFrame() override {
      Selectable* pressed = Ui::LastPressed();
      seen += pressed ? pressed->Self()->Name : "-";
    }
  };
  Types::Add<Watcher>();
  Open(
      R"({"name": "Ok", "components": [{"type": "RectTransform", "Width": 400}, {"type": "Image"}, {"type": "Button"}]}, {"name": "W", "components": [{"type": "Watcher"}]})");
  seen.clear();
  // The name is there from the frame of the press and stays after the release; the press beside
  // the button clears it at once.
  Press({540, 960}), Release(), Press({10, 10}), Release();
  EXPECT_EQ(seen, "OkOk--");
}

TEST_F(PointerTest, FingersThatBeginOnACanvasAreMarked) {
  Open(R"({"name": "Box", "components": [{"type": "RectTransform"}, {"type": "Image"}]})");
  Press({540, 960}, 1), Press({10, 10}, 2);
  EXPECT_TRUE(Input::Find(1)->OverUi);
  EXPECT_FALSE(Input::Find(2)->OverUi);
  Release(1), Release(2);
}

TEST_F(PointerTest, CollidersAreTouchedWhereNoElementLiesInFront) {
  // Opened without the usual helper, as the camera and the crate stand outside the canvas. The bar
  // covers y 1020 to 1920 and leaves the middle at 960 to the crate.
  Scenes::Open(R"({"objects": [
    {"name": "Eye", "at": [0, 0, -10], "components": [{"type": "Camera"}]},
    {"name": "Crate", "components": [{"type": "Presses"}, {"type": "Drags"}, {"type": "Hovers"}], "objects": [{"name": "Side", "components": [{"type": "BoxCollider", "Size": [2, 2, 2]}]}]},
    {"name": "Canvas", "components": [{"type": "Canvas"}], "objects": [{"name": "Bar", "components": [{"type": "RectTransform", "Left": 0, "Right": 0, "Top": 0, "Height": 900}, {"type": "Image"}]}]}]})");
  Frame::Run();
  EXPECT_TRUE(Ui::CenterOf(At("Side")).Tappable) << Ui::CenterOf(At("Side")).Why;
  // One pixel already begins a drag on a collider. The collider is on "Side", and its events climb
  // to "Crate".
  Press({540, 960}), Move({541, 960}), Release();
  EXPECT_EQ(Take(), "Crate.down Crate.begin Crate.enter Crate.up Crate.click Crate.end Crate.exit");
  Tap({540, 1050});  // on the bar
  Tap({10, 10});     // beside the crate
  EXPECT_EQ(Take(), "");
}

TEST_F(PointerTest, TriggersTakeOnlyWhatIsBound) {
  Open(R"({"name": "List", "components": [{"type": "Image"}, {"type": "Drags"}], "objects": [
            {"name": "Area", "components": [{"type": "Image"}, {"type": "EventTrigger", "Down": [{"target": "/Canvas/Light", "call": "SetActive", "value": true}]}]}]},
          {"name": "Light", "active": false})");
  int ups = 0;
  Part<EventTrigger>("Area").On(PointerKind::Up).Add(nullptr, [&] { ++ups; });
  Press({540, 960}), Release();
  EXPECT_TRUE(At("Light")->Active());
  EXPECT_EQ(ups, 1);
  // Only Down and Up have something bound, so the drag passes "Area" by and climbs to "List".
  Press({540, 960}), Move({640, 960}), Release();
  EXPECT_EQ(Take(), "List.begin List.end");
}

TEST_F(PointerTest, EventsCanBeSentWithoutAFinger) {
  Open(
      R"({"name": "Item", "components": [{"type": "Presses"}], "objects": [{"name": "Icon", "components": [{"type": "Image"}]}]}, {"name": "Locker", "components": [{"type": "Image"}]})");
  // Send climbs from the given object to the first that takes the event and returns it, or null if
  // there is none. "Locker" lies over "Icon" but doesn't stop it; only CenterOf reports the cover.
  EXPECT_EQ(Ui::Send(At("Icon"), PointerKind::Click), At("Item"));
  EXPECT_EQ(Ui::Send(At("Locker"), PointerKind::Click), nullptr);
  EXPECT_EQ(Take(), "Item.click");
  EXPECT_EQ(Ui::CenterOf(At("Icon")).Why, "covered by /Canvas/Locker");
}

TEST_F(PointerTest, AListenerMayEndWhatIsBeingTouched) {
  Open(R"({"name": "Ok", "components": [{"type": "Image"}, {"type": "Button"}]})");
  // The button is destroyed inside its own click, while the tap is still being delivered, and the
  // delivery has to survive that.
  Part<Button>("Ok").Click.Add(nullptr, [] { Object::Destroy(Scenes::FindObject("Ok")); });
  Tap("Ok");
  Frame::Run(2);
  EXPECT_EQ(Scenes::FindObject("Ok"), nullptr);
}

}  // namespace
