/*
 * Runs residents on a small navigation mesh and watches how they choose points, walk to them, use
 * them and let them go. PopulationManager hands out free points by kind and order, while the
 * DialogsController brings two units together at a dialog point. Most tests wait with Comes until
 * a state is reached and then check animations, positions and who holds a point. The recurring
 * rule is that a point switched off or left behind has to release both its user and whatever he
 * carried.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/animation/Animator.h"
#include "progression/population/DialogPoint.h"
#include "progression/population/ResearchPoint.h"
#include "tests/World.h"

using namespace BasePopulation;

namespace {

// Two floors with a link between them, the second from z = 7 on.
void Open(std::string_view objects) {
  // The boxes are one high and centred at -0.5, so their tops lie at height 0. The first ends at z
  // = 5 and the second begins at 7, so the link is the only way across.
  Scenes::Open(
      format(R"({{ "objects": [ {{ "components": [ {{ "type": "DialogsController", "TimeToNextDialog": 2 }} ] }},
    {{ "components": [ {{ "type": "NavSurface" }}, {{ "type": "NavLink", "Start": [0, 0, 4.5], "End": [0, 0, 7.5] }},
      {{ "type": "BoxCollider", "Size": [10, 1, 10], "Center": [0, -0.5, 0] }}, {{ "type": "BoxCollider", "Size": [4, 1, 4], "Center": [0, -0.5, 9] }} ] }},
    {} ] }})",
             objects));
}
template <class T>
T* The(std::string_view name) {
  return Scenes::FindObject(name)->Get<T>();
}
// Looks at the animator's base layer only.
bool Plays(const PopulationUnit* unit, const char* state) { return unit->GetAnimator->CurrentState(0).Is(state); }

TEST(PopulationTest, ChoosesAmongTheBestFreePointsForHisKind) {
  Open(R"({ "name": "A", "components": [ { "type": "PopulationPoint", "Order": 5, "UserType": "Solder" } ] },
          { "name": "Lab", "components": [ { "type": "PopulationPoint", "Order": 9, "UserType": "Scientist" } ] },
          { "name": "B", "components": [ { "type": "PopulationPoint", "Order": 5, "UserType": "Solder|Scientist" } ] })");
  auto choices = [](PopulationType type, const PopulationPoint* except = nullptr) {
    std::set<std::string> names;
    // The choice among equals is random, so thirty draws are gathered to show every point that can
    // come up.
    for (int i = 0; i < 30; ++i)
      if (Ref<PopulationPoint> point; PopulationManager::GetPoint(type, point, except))
        names.insert(point->Self()->Name);
    return names;
  };
  using Names = std::set<std::string>;
  EXPECT_EQ(choices(PopulationType::Solder), (Names{"A", "B"}));
  EXPECT_EQ(choices(PopulationType::Solder, The<PopulationPoint>("A")), Names{"B"});
  // None fits any kind. The excepted point is still given here, because it alone has the highest
  // order: a worse point is not taken in its stead.
  EXPECT_EQ(choices(PopulationType::None, The<PopulationPoint>("Lab")), Names{"Lab"});
  EXPECT_EQ(choices(PopulationType::Animal), Names{});
  // Once the best point is taken, the choice falls to the next order, from 9 to 5.
  The<PopulationPoint>("Lab")->Take();
  EXPECT_EQ(choices(PopulationType::Scientist), Names{"B"});
}

TEST(PopulationTest, AnOrderFromAListenerTakesHimOverALinkAndHeStaysWithoutAnotherPoint) {
  // The listener fires while Near is starting to be used. It sends the man away and then switches
  // Near off, so the order has to survive the loss of the point he is standing at.
  Open(R"({ "name": "Man", "template": "base/resident" },
          { "name": "Near", "template": "base/seat", "at": [1, 0, 0], "set": { ":PopulationPoint": { "StartUsingEvent": [
            { "target": "/Man", "call": "GoTo", "value": "/Far" }, { "target": ".", "call": "SetActive", "value": false } ] } } },
          { "name": "Far", "template": "base/console", "at": [1, 0, 9], "turn": [0, 90, 0] })");
  auto* man = The<NavMeshUnit>("Man");
  auto *near = The<PopulationPoint>("Near"), *far = The<PopulationPoint>("Far");
  ASSERT_TRUE(Comes([&] { return far->IsUsing(); }, 16));
  EXPECT_TRUE(near->IsFree() && !near->IsUsing());
  EXPECT_LT(Distance(man->Self()->Position().Flat(), {1, 0, 9}), 0.11f);
  // Far is turned by 90 degrees, so facing as it does means looking along x.
  EXPECT_GT(man->Self()->Forward().x, 0.99f);
  RunFor(30);
  // His use is over, but with Near switched off there is nowhere else to go. He keeps the place,
  // so Far is neither free nor in use.
  EXPECT_TRUE(Plays(man, "MonitorInteractive") && !far->IsFree() && !far->IsUsing());
}

TEST(PopulationTest, TheRifleGoesIntoHisHandAndBackWithoutAJump) {
  // Away has the lower order, so the bench is chosen first, yet he has somewhere to go when it is
  // done.
  Open(
      R"({ "name": "Man", "template": "base/resident" }, { "name": "Bench", "template": "base/workbench", "at": [2, 0, 0] },
          { "name": "Away", "template": "base/point", "set": { ":PopulationPoint": { "Order": -1 } } })");
  auto* man = The<NavMeshUnit>("Man");
  auto* bench = The<ResearchPoint>("Bench");
  const Object* rifle = bench->ResearchObject.Get();
  const Vec3 cradle = rifle->Position();
  ASSERT_TRUE(Comes([&] { return rifle->Parent()->Name == "weaponR"; }, 6));
  // Changing the parent must not move the rifle visibly: it is still within 0.15 of its cradle
  // when the hand takes it.
  EXPECT_LT(Distance(rifle->Position(), cradle), 0.15f);
  man->GoTo(The<PopulationPoint>("Away"));  // not while the bench has him
  RunFor(3);
  EXPECT_TRUE(Plays(man, "ResearchWeapon"));
  ASSERT_TRUE(Comes([&] { return bench->IsFree(); }, 7));
  EXPECT_EQ(rifle->Position(), cradle);

  ASSERT_TRUE(Comes([&] { return rifle->Parent()->Name == "weaponR"; }, 40));
  // Switched off while he holds the rifle. It has to be back in its cradle at once, before another
  // frame runs.
  bench->Self()->SetActive(false);
  EXPECT_EQ(rifle->Position(), cradle) << "he doesn't walk off with it";
  EXPECT_TRUE(Comes([&] { return Plays(man, "Walk"); }, 2));
}

TEST(PopulationTest, PairsTalkInTurnsAtEachOpenPointOnce) {
  Open(R"({ "template": "base/resident" }, { "template": "base/scientist", "at": [1, 0, 1] },
          { "name": "A", "template": "base/chat", "at": [0, 0, 3] }, { "name": "B", "template": "base/chat", "at": [3, 0, 0] },
          { "name": "C", "template": "base/chat", "at": [0, 0, -3] }, { "name": "Off", "template": "base/chat" })");
  // Disabled before anyone can choose it. It must not turn up among the points used below.
  The<DialogPoint>("Off")->SetEnabled(false);
  std::set<std::string> used;
  DialogPoint* open = nullptr;
  auto talks = [&] {
    // Keeps the point it finds in open, so the checks that follow look at the pair that is talking
    // now.
    for (Ref<DialogPoint> point : DialogsController::AllDialogsPoints)
      if (point->IsUsing()) return bool(open = point.Get());
    return false;
  };
  // Three talks have to use three different points, so none is repeated while another is still
  // waiting. In each the first unit speaks at 2 seconds and the second at 7.
  for (int i = 0; i < 3; ++i) {
    ASSERT_TRUE(Comes(talks));
    used.insert(open->Self()->Name);
    RunFor(2);
    EXPECT_TRUE(Plays(open->Unit1.Get(), "Talk") && Plays(open->Unit2.Get(), "Idle"));
    RunFor(5);
    EXPECT_TRUE(Plays(open->Unit1.Get(), "Idle") && Plays(open->Unit2.Get(), "Talk"));
    ASSERT_TRUE(Comes([&] { return !open->Active; }, 14));
  }
  EXPECT_EQ(used, (std::set<std::string>{"A", "B", "C"}));

  ASSERT_TRUE(Comes(talks));
  // Broken off in the middle of a fourth talk. Both units have to be released, or no pair could be
  // formed at another point.
  open->Self()->SetActive(false);
  EXPECT_TRUE(Comes(talks)) << "a point that is switched off keeps nobody";
}

}  // namespace
