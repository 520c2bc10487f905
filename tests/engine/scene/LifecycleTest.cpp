/*
 * Opens small scenes from JSON and checks the life of their objects: when components are created,
 * enabled, started, disabled and destroyed, how references and scene events are bound, copied and
 * cut, and how mistakes in a scene are reported. Teller writes each of its callbacks into one
 * shared list, which a test empties with Take and compares in full, so a call too many fails as
 * surely as one that is missing. Steps that a test doesn't care about are thrown away with a bare
 * Take before the part that matters.
 */
#include <gtest/gtest.h>

#include "engine/navigation/NavSurface.h"
#include "tests/World.h"

namespace {

std::vector<std::string> told;  // what the test components did, in order

class Teller : public Component {
 public:
  std::string Word = "?";
  Ref<Object> Other;
  std::vector<Ref<Teller>> Friends;
  SceneEvent<int> Rang;
  int Heard = 0;

  void Ring(int times) { Rang.Raise(times); }
  // Adds up instead of overwriting, so that one number shows how many calls came through and with
  // which values.
  void Hear(int times) { Heard += times; }
  // Takes no argument although Rang carries a number: a scene may bind such an operation too.
  void Quiet() { told.push_back("quiet"); }
  void Fail() { throw std::runtime_error("it broke"); }

  // A scene can set or call only what is named here, and these names are also what a misspelt one
  // is compared with. Heard is left out, so it is reached from code alone.
  static void Describe(Type<Teller>& type) {
    type.Field("Word", &Teller::Word);
    type.Field("Other", &Teller::Other);
    type.Field("Friends", &Teller::Friends);
    type.Field("Rang", &Teller::Rang);
    type.Operation("Hear", &Teller::Hear);
    type.Operation("Quiet", &Teller::Quiet);
    type.Operation("Fail", &Teller::Fail);
  }

 protected:
  void Tell(const char* what) { told.push_back(Word + " " + what); }
  void OnCreate() override { Tell("create"); }
  void OnEnable() override { Tell("enable"); }
  void OnStart() override { Tell("start"); }
  void OnFrame() override { Tell("frame"); }
  void OnLateFrame() override { Tell("late"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"); }
};

// Looks for a teller whenever it wakes or goes.
class Seeker : public Component {
 protected:
  void Seek() { told.push_back(Scenes::FindFirst<Teller>(!Self()->Active()) ? "found" : "none"); }
  void OnCreate() override { Seek(); }
  void OnDestroy() override { Seek(); }
};

class SceneTest : public testing::Test {
 protected:
  void SetUp() override {
    // The scenes name these types as text, so they must be known before a test opens one. The list
    // is shared by all tests here and has to start empty.
    Types::Add<Teller, Seeker>();
    told.clear();
  }
  // Empties the list as it hands it over, so each check sees only what happened since the last
  // one.
  std::vector<std::string> Take() { return std::exchange(told, {}); }
};

using Told = std::vector<std::string>;

TEST_F(SceneTest, ParentsWakeBeforeChildrenAndStartBeforeTheirFirstFrame) {
  Scenes::Open(R"({"objects": [
    {"name": "A", "components": [{"type": "Teller", "Word": "a"}],
     "objects": [{"name": "B", "components": [{"type": "Teller", "Word": "b"}]},
                 {"name": "C", "active": false, "components": [{"type": "Teller", "Word": "c"}]}]}]})");
  // Create and enable come together for each object, before its child's. C is inactive and tells
  // nothing at all, not even "create".
  EXPECT_EQ(Take(), (Told{"a create", "a enable", "b create", "b enable"}));
  Frame::Run();
  EXPECT_EQ(Take(), (Told{"a start", "b start", "a frame", "b frame", "a late", "b late"}));
  Scenes::FindObject("/A/C")->SetActive(true);
  // C is created only now, when it first becomes active. Switching it off and on again through its
  // parent later gives "enable" without a second "create".
  EXPECT_EQ(Take(), (Told{"c create", "c enable"}));
  Scenes::FindObject("/A")->SetActive(false);
  EXPECT_EQ(Take(), (Told{"a disable", "b disable", "c disable"}));
  Scenes::FindObject("/A")->SetActive(true);
  EXPECT_EQ(Take(), (Told{"a enable", "b enable", "c enable"}));
}

TEST_F(SceneTest, AWholeSceneIsThereFromItsFirstOnCreateToItsLastOnDestroy) {
  Scenes::Open(R"({"objects": [{"components": [{"type": "Seeker"}]}, {"components": [{"type": "Teller", "Word": "a"}]},
                               {"components": [{"type": "Seeker"}]}]})");
  // The first seeker stands before the teller and still finds it, so all objects exist before the
  // first OnCreate runs.
  EXPECT_EQ(Take(), (Told{"found", "a create", "a enable", "found"}));
  Scenes::Open(R"({"objects": [{"components": [{"type": "Teller", "Word": "new"}]}]})");
  // The old scene is gone completely before the new one wakes. The last seeker finds the teller
  // even after "a destroy": objects are taken away only when all have heard OnDestroy.
  EXPECT_EQ(Take(), (Told{"a disable", "found", "a destroy", "found", "new create", "new enable"}));
}

TEST_F(SceneTest, DestroyedThingsLiveToTheEndOfTheFrameAndThenReadAsNone) {
  Scenes::Open(
      R"({"objects": [{"name": "A", "components": [{"type": "Teller", "Word": "a"}], "objects": [{"name": "B"}]}]})");
  Frame::Run();
  Take();
  Ref<Object> a = Scenes::FindObject("A");
  Ref<Object> b = a->Child(0);
  Object::Destroy(a.Get());
  // Destroy only marks the object and all below it. Until the frame ends they can be found and
  // used, and "a" still gets its frame and late frame.
  EXPECT_TRUE(a && b && a->Doomed() && b->Doomed());
  EXPECT_EQ(Scenes::FindObject("/A/B"), b.Get());
  Frame::Run();
  EXPECT_EQ(Take(), (Told{"a frame", "a late", "a disable", "a destroy"}));
  EXPECT_FALSE(a || b);
  // Reading through a reference to something gone throws instead of touching freed memory.
  EXPECT_THROW(b->Name, std::runtime_error);
  Object* late = Object::Create("Late");
  Object::Destroy(late, 0.1f);
  Ref<Object> still = late;
  // 0.08 s is short of the delay of 0.1 s; with the next 0.06 s it is 0.14 s and past it.
  RunFor(0.08f);
  EXPECT_TRUE(still);
  RunFor(0.06f);
  EXPECT_FALSE(still);
}

TEST_F(SceneTest, CopiesPointIntoThemselvesAndWakeWithTheirPlace) {
  // The friends cover the three cases that a copy has to tell apart: the object itself, one
  // outside the copied tree, and a component on a child.
  Scenes::Open(R"({"objects": [
    {"name": "Far"},
    {"name": "A", "active": false, "components": [
       {"type": "Teller", "Word": "a", "Other": "In", "Friends": [".", "/Far2", "In:Teller"],
        "Rang": [{"target": "In", "call": "Hear"}]}],
     "objects": [{"name": "In", "components": [{"type": "Teller", "Word": "in"}]}]},
    {"name": "Far2", "components": [{"type": "Teller", "Word": "far"}]}]})");
  Take();
  Object* original = Scenes::FindObject("/A");
  Object* holder = Object::Create("Holder");
  holder->SetActive(false);
  Object* copy = Object::Instantiate(original, {1, 2, 3}, Quat::Identity, holder);
  // Active by itself, but the holder above it is not, so nothing wakes. This leaves time to set
  // fields before OnCreate, and the new Word shows up in its very first message.
  copy->SetActive(true);
  EXPECT_TRUE(Take().empty());
  auto* teller = copy->Get<Teller>();
  teller->Word = "copy";
  copy->SetParent(nullptr);
  EXPECT_EQ(Take(), (Told{"copy create", "copy enable", "in create", "in enable"}));
  EXPECT_EQ(copy->Name, "A(Clone)");
  EXPECT_EQ(copy->Position(), (Vec3{1, 2, 3}));
  // What pointed into the original tree now points into the copy, while "/Far2" lies outside and
  // stays the same object. The event is bound anew as well: ringing the copy reaches its own child
  // and not the original's.
  EXPECT_EQ(teller->Other, copy->Child(0));
  EXPECT_EQ(teller->Friends[0], teller);
  EXPECT_EQ(teller->Friends[1]->Word, "far");
  EXPECT_EQ(teller->Friends[2], copy->Child(0)->Get<Teller>());
  teller->Ring(3);
  EXPECT_EQ(copy->Child(0)->Get<Teller>()->Heard, 3);
  EXPECT_EQ(original->Child(0)->Get<Teller>()->Heard, 0);
}

TEST_F(SceneTest, WhoeverNamedSomethingInATemplateNamesWhatTakesItsPlace) {
  // The template's NavPart refers to its "Prop", which is replaced here by another template. The
  // reference has to follow to the replacement.
  Scenes::Open(R"({"objects": [
    {"name": "Stop", "template": "stop/fight", "set": {"Prop": {"template": "props/barrier"}}}]})");
  Object* stop = Scenes::FindObject("/Stop");
  ASSERT_EQ(stop->Get<NavPart>()->Objects.size(), 1u);
  EXPECT_EQ(stop->Get<NavPart>()->Objects[0], stop->Find("Prop"));
}

TEST_F(SceneTest, SceneCallsComeBeforeCodesAndAnErrorEndsOnlyItsCall) {
  Scenes::Open(R"({"objects": [
    {"name": "Bell", "components": [{"type": "Teller", "Word": "bell", "Rang": [
      {"target": "/Ear", "call": "Fail"},
      {"target": "/Ear", "call": "Quiet"},
      {"target": "/Ear", "call": "Hear"},
      {"target": "/Ear", "call": "Hear", "value": 10},
      {"target": "/Lamp", "call": "SetActive", "value": false}]}]},
    {"name": "Ear", "components": [{"type": "Teller", "Word": "ear"}]},
    {"name": "Lamp"}]})");
  Take();
  LogCatcher log;
  auto* bell = Scenes::FindObject("Bell")->Get<Teller>();
  auto* ear = Scenes::FindObject("Ear")->Get<Teller>();
  bell->Rang.Add(ear, [&](int) { told.push_back("code " + std::to_string(ear->Heard)); });
  bell->Ring(2);
  // The first Hear has no value of its own and gets the 2 that was rung, the second has 10, which
  // makes 12. The listener added in code reads 12 and so ran after both, and the call that failed
  // first stopped none of them.
  EXPECT_EQ(Take(), (Told{"quiet", "code 12"}));
  EXPECT_FALSE(Scenes::FindObject("Lamp")->ActiveSelf());
  EXPECT_TRUE(log.Has("it broke"));
  // Gone at once, without waiting for the frame to end. The listener in code reads ear, so being
  // bound to it is what keeps it from running now.
  Object::DestroyNow(ear->Self());
  Take();
  bell->Ring(2);  // bound to what is gone: nothing happens
  EXPECT_TRUE(told.empty());
}

TEST_F(SceneTest, WhatIsWrongInASceneIsSaidWithItsLineAndTheNearestName) {
  LogCatcher log;
  // The line numbers below count from the first line of this text, so moving a line in it changes
  // what is expected. One mistake doesn't end the reading: all seven are reported from a single
  // opening.
  Scenes::Open(R"({"objects": [
    {"name": "A", "componets": [],
     "components": [
       {"type": "Tellr"},
       {"type": "Teller", "Wrd": "x"},
       {"type": "Teller", "Other": "/a", "Friends": [".:Teler"]},
       {"type": "Teller", "Word": 5},
       {"type": "Teller", "Rang": [{"target": ".", "call": "Hera"}]}]}]})");
  for (const char* expected :
       {"Test:2: an object has no \"componets\"; did you mean \"components\"?",
        "Test:4: there is no component \"Tellr\"; did you mean \"Teller\"?",
        "Test:5: Teller has no field \"Wrd\"; did you mean \"Word\"?",
        "Test:6: there is no object and no template \"/a\"; did you mean \"/A\"?",
        "Test:6: \".\" has no component Teler; did you mean \"Teller\"?",
        "Test:7: a text is wanted, not a whole number", "has no operation \"Hera\"; did you mean \"Hear\"?"})
    EXPECT_TRUE(log.Has(expected)) << expected;
}

TEST_F(SceneTest, WorldAndLocalPlacesAgreeThroughReparenting) {
  Object* a = Object::Create("A");
  Object* b = Object::Create("B", a);
  a->SetPose({10, 0, 0}, Quat::Euler(0, 90, 0));
  a->SetLocalScale({2, 2, 2});
  b->SetLocalPosition({0, 0, 1});
  // One unit forward, doubled by the parent's scale, is 2, and 10 + 2 = 12.
  EXPECT_NEAR(b->Position().x, 12, 1e-4);  // forward of the turned parent is +x
  // Leaving the parent keeps the place, turn and size in the world, so B takes over the scale of 2
  // as its own. Moving A afterwards no longer moves it.
  b->SetParent(nullptr);
  EXPECT_NEAR(b->Position().x, 12, 1e-4);
  EXPECT_NEAR(b->Forward().x, 1, 1e-4);
  EXPECT_NEAR(b->WorldScale().x, 2, 1e-4);
  a->SetPosition({0, 0, 0});
  EXPECT_NEAR(b->Position().x, 12, 1e-4);
  // C is created below A first, so putting A below C would close a ring.
  EXPECT_THROW(a->SetParent(Object::Create("C", a)), std::runtime_error);
}

}  // namespace
