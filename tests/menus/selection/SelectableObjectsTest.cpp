/*
 * Checks objects in the scene that can be selected by tap or by code: the controller that keeps at
 * most one selected, the effects that light it up, and the colliders and tap handler that tell a
 * tap from other touches. The controller's events are gathered in Told, "+" for a selection and
 * "-" for a deselection, and Take() returns and empties it. A selection first deselects all
 * objects, so the text begins with "-A-B" even if none was selected.
 */
#include "engine/render/renderers/MeshRenderer.h"
#include "menus/selection/SelectableCollider.h"
#include "tests/engine/ui/UiTest.h"

namespace {

// Two crates before a camera: A in the screen's middle, B to its right.
class SelectableObjects : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    Scenes::Open(R"({ "objects": [
      { "name": "Eye", "at": [0, 0, -10], "components": [ { "type": "Camera" }, { "type": "SelectableObjectTapHandler" } ] },
      { "name": "All", "components": [ { "type": "SelectableObjectsController", "AutoFind": true, "DeselectOnDisable": true } ], "objects": [
        { "name": "A", "components": [ { "type": "BoxCollider", "Size": [2, 2, 2] }, { "type": "SelectableCollider" }, { "type": "MeshRenderer" },
            { "type": "SelectableObjectCollider", "Activated": ["Lamp"] }, { "type": "SelectableObjectEffect_EmissionSmooth", "AutoRenderers": true },
            { "type": "SelectableObjectEffect_Outline", "AutoRenderers": true } ], "objects": [ { "name": "Lamp", "active": false } ] },
        { "name": "B", "at": [2, 0, 0], "components": [ { "type": "BoxCollider", "Size": [2, 2, 2] }, { "type": "MeshRenderer" },
            { "type": "SelectableObject" }, { "type": "SelectableObjectEffect_Emission", "AutoRenderers": true } ] } ] } ] })");
    Frame::Run();
    All = &Part<SelectableObjectsController>("All");
    A = &Part<SelectableObject>("A"), B = &Part<SelectableObject>("B");
    All->SelectEvent.Add(nullptr, [this](SelectableObject* it) { Told += "+" + it->Self()->Name; });
    All->DeselectEvent.Add(nullptr, [this](SelectableObject* it) { Told += "-" + it->Self()->Name; });
  }
  std::string Take() { return std::exchange(Told, ""); }
  static const PropertyBlock& Looks(std::string_view name) { return Part<MeshRenderer>(name).Block(); }

  // Points on the screen, each named after what lies under it.
  static constexpr Vec2 OnA{540, 960}, OnB{900, 960}, Beside{100, 100};
  Ref<SelectableObjectsController> All;
  Ref<SelectableObject> A, B;
  std::string Told;
};

TEST_F(SelectableObjects, OneAtMostIsSelected) {
  A->Select();
  // A is deselected too before it is selected, so listeners must bear a deselection of something
  // that wasn't selected.
  EXPECT_EQ(Take(), "-A-B+A");
  EXPECT_TRUE(At("Lamp")->Active());
  B->Select();
  EXPECT_FALSE(A->IsSelected() || At("Lamp")->Active());

  Take();
  // CanSelect stops only the selection by code.
  A->CanSelect = false;
  A->Select();
  EXPECT_EQ(Take(), "");
  Tap(OnA);  // a click doesn't ask
  EXPECT_EQ(Take(), "-A-B+A");

  // Switching selection off deselects all. After that B's call adds nothing, not even another
  // round of deselections.
  All->EnableSelection(false);
  B->Select();
  EXPECT_EQ(Take(), "-A-B");
}

TEST_F(SelectableObjects, AListenerThatSelectsAnotherHasTheLastWord) {
  A->SelectEvent.Add(nullptr, [&] { B->Select(); });
  A->Select();
  // A's own listener runs before the controller tells of A. B's selection is finished inside it,
  // and so "+A" is never told.
  EXPECT_EQ(Take(), "-A-B-A-B+B");
  EXPECT_FALSE(A->IsSelected() || At("Lamp")->Active());
}

TEST_F(SelectableObjects, TheSelectedOneLightsUp) {
  A->Select();
  RunFor(0.25f);
  // A's colour is still on its way here and is compared with some room. After the same time
  // without selection it must be back at exactly 0.
  EXPECT_NEAR(Looks("A").GetColor("_EmissionColor").r, 0.19f, 0.02f);
  EXPECT_EQ(Looks("A").GetFloat("_FresnelEnable"), 1);
  B->Select();
  RunFor(0.25f);
  EXPECT_EQ(Looks("A").GetColor("_EmissionColor").r, 0);
  EXPECT_EQ(Looks("A").GetFloat("_FresnelEnable"), 0);
  EXPECT_NEAR(Looks("B").GetColor("_EmissionColor").r, 0.095f, 0.01f);
}

TEST_F(SelectableObjects, AColliderTellsClicksFromLongPressesAndDrags) {
  auto& collider = Part<SelectableCollider>("A");
  std::string heard;
  collider.ClickEvent.Add(nullptr, [&] { heard += "click"; });
  collider.LongPressEvent.Add(nullptr, [&] { heard += "long"; });
  struct Case {
    Vec2 By;
    float Seconds;
    std::string Heard;
  };
  // A press of up to half a second is a click and one of 3 seconds a long press, while 1.5 is too
  // long for the one and too short for the other. A small move still allows a click but no longer
  // a long press, and a wide one allows neither.
  for (const Case& each : {Case{{}, 0.5f, "click"},
                           {{}, 1.5f, ""},
                           {{}, 3, "long"},
                           {{60, 0}, 0.2f, "click"},
                           {{60, 0}, 3, ""},
                           {{0, 600}, 0.2f, ""}}) {
    Press(OnA), Move(OnA + each.By), RunFor(each.Seconds), Release();
    EXPECT_EQ(std::exchange(heard, ""), each.Heard) << each.By.x << " " << each.By.y << " " << each.Seconds;
  }
}

TEST_F(SelectableObjects, AShortTapOfOneFingerNamesWhatItWasOn) {
  std::string heard;
  Part<SelectableObjectTapHandler>("Eye").ClickEvent.Add(nullptr, [&](Object* it) { heard += it ? it->Name : "0"; });
  Tap(OnB), Tap(Beside);
  // This press, the swipe and the touch with two fingers must add nothing to what is heard.
  Press(OnA), RunFor(0.6f), Release();
  Press(OnA), Move(OnA + Vec2{100, 0}), Release();  // a swipe
  Press(Beside, 1), Tap(OnA), RunFor(0.6f), Release(1);
  // Too short for a swipe, but the finger leaves A, so it counts as a tap on nothing. The text is
  // then B, 0 for the tap beside, and 0 for this.
  Press({700, 960}), Move({740, 960}), Release();  // from A to B
  EXPECT_EQ(heard, "B00");
  // The first component is the camera. Without it a tap isn't reported at all, not even as one on
  // nothing.
  At("Eye")->Components().front()->SetEnabled(false);
  Tap(OnA);
  EXPECT_EQ(heard, "B00");
}

}  // namespace
