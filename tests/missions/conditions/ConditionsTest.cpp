/*
 * Tests conditions that are made up of others. Watch opens a scene with two switches and a
 * watcher, and notes the watcher's events in one string, which After hands out and empties. The
 * same list of conditions is given to a ConditionsController, which looks by itself as frames
 * pass, and to a composite ConditionObject, which follows its parts at once. The string shows
 * whether something was told, how often and in which order.
 */
#include <gtest/gtest.h>

#include "missions/conditions/ConditionObject.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/conditions/SimpleCondition.h"
#include "tests/World.h"

namespace {

// Two switches, A and B, and one who watches them and himself.
class Conditions : public testing::Test {
 protected:
  // The fields are pasted in behind the list of conditions and so have to begin with a comma. The
  // list also holds a null and the watcher itself, neither of which may count.
  template <class T>
  T* Watch(std::string_view fields = "") {
    Scenes::Open(format(R"({{ "objects": [
      {{ "name": "A", "components": [ {{ "type": "ConditionObject" }} ] }}, {{ "name": "B", "components": [ {{ "type": "ConditionObject" }} ] }},
      {{ "name": "All", "active": false, "components": [ {{ "type": "{}", "Conditions": ["/A", null, ".", "/B"] {} }} ] }} ] }})",
                        Types::Of<T>().Name, fields));
    A = Scenes::FindObject("/A")->Get<ConditionObject>();
    B = Scenes::FindObject("/B")->Get<ConditionObject>();
    T* watcher = Scenes::FindObject("/All")->Get<T>();
    // The watcher is still inactive here, so that what it tells on being switched on is heard as
    // well.
    watcher->ConditionEvent.Add(nullptr, [this](ICondition* all) { Told += all->IsComplete() ? "+ " : "- "; });
    // The two types name their completion events differently and pass different arguments, hence
    // the choice at compile time.
    if constexpr (std::is_same_v<T, ConditionsController>) {
      watcher->OnComplete.Add(nullptr, [this] { Told += "complete "; });
      watcher->UnCompleteEvent.Add(nullptr, [this] { Told += "not "; });
    } else {
      watcher->CompleteEvent.Add(nullptr, [this](T*) { Told += "complete "; });
      watcher->UnCompleteEvent.Add(nullptr, [this](T*) { Told += "not "; });
    }
    watcher->Self()->SetActive(true);
    return watcher;
  }
  // With 0 frames it returns what was told in direct response to the calls before it.
  std::string After(int frames) { return Frame::Run(frames), std::exchange(Told, {}); }

  ConditionObject *A = nullptr, *B = nullptr;
  std::string Told;
};

TEST_F(Conditions, AControllerCompletesOnceUnlessItKeepsLooking) {
  for (bool looking : {false, true}) {
    auto* all = Watch<ConditionsController>(format(R"(, "CheckUncomplete": {})", looking));
    A->Complete();
    EXPECT_EQ(After(1), "not - ");
    // One frame is not enough for the controller to take A into account; after three more it
    // stands at one of two.
    EXPECT_EQ(all->GetProgress(), 0);
    EXPECT_EQ(After(3), "");
    EXPECT_EQ(all->GetProgress(), 0.5f);
    B->Complete();
    EXPECT_EQ(After(3), "complete + ");
    A->UnComplete();
    // Unless it keeps looking, a completed controller ignores that A is undone, and so also has
    // nothing to tell when A returns.
    EXPECT_EQ(After(3), looking ? "not - " : "");
    A->Complete();
    EXPECT_EQ(After(3), looking ? "complete + " : "");
  }
}

TEST_F(Conditions, AControllerDoesNotWaitForWhatIsGone) {
  Watch<ConditionsController>(R"(, "CheckOnAwake": true)");
  EXPECT_EQ(After(0), "not - ");
  A->Complete();
  Object::DestroyNow(B->Self());
  EXPECT_EQ(After(1), "complete + ");
}

TEST_F(Conditions, WhatIsGoneCountsAsDone) {
  auto* controller = Watch<ConditionsController>();
  Frame::Run();
  Object::DestroyNow(B->Self());
  Frame::Run();
  EXPECT_EQ(controller->GetProgress(), 0.5f);

  auto* composite = Watch<ConditionObject>();
  Object::DestroyNow(B->Self());
  // Raised by hand to make the composite count again without a frame having run.
  A->ConditionEvent.Raise(A);
  EXPECT_EQ(composite->GetProgress(), 0.5f);
}

TEST_F(Conditions, AControllerWithoutAnyIsCompleteAndStaysANumber) {
  Scenes::Open(
      R"({ "objects": [ { "components": [ { "type": "ConditionsController", "CheckUncomplete": true } ] } ] })");
  Frame::Run(3);
  EXPECT_TRUE(Scenes::FindFirst<ConditionsController>()->IsComplete());
  // No conditions means none is open, so the progress is 1 and not the result of dividing 0 by 0.
  EXPECT_EQ(Scenes::FindFirst<ConditionsController>()->GetProgress(), 1);
}

TEST_F(Conditions, ACompositeObjectFollowsAtOnceAndBothWays) {
  auto* all = Watch<ConditionObject>();
  // The state of a composite follows from its parts: completing it directly has no effect, nor has
  // undoing it further down.
  all->Complete();
  A->Complete();
  EXPECT_EQ(After(0), "");
  B->Complete();
  all->UnComplete();
  // The general event precedes the special one here, the reverse of the controller's order.
  EXPECT_EQ(After(0), "+ complete ");
  A->UnComplete();
  EXPECT_EQ(After(0), "- not ");
  EXPECT_EQ(all->GetProgress(), 0.5f);
  Object::DestroyNow(A->Self());
  EXPECT_EQ(After(2), "+ complete ");
}

TEST_F(Conditions, ASimpleOneCompletesOnceEvenWhenItsListenerAsksAgain) {
  Scenes::Open("{}");
  auto* simple = Object::Create("Simple")->Add<SimpleCondition>();
  // This listener runs before the condition counts as complete, and asks again from inside the
  // event. The second request must be dropped, or the two would call each other without end.
  simple->CompliteEvent.Add(nullptr, [&] { Told += format("{} ", simple->IsComplete()), simple->Complete(); });
  simple->ConditionEvent.Add(nullptr, [&](ICondition*) { Told += format("{} ", simple->IsComplete()); });
  simple->Complete();
  simple->Complete();
  EXPECT_EQ(Told, "false true ");
}

}  // namespace
