/*
 * Follows a destructible object from its first hit to its end, together with what listens to it.
 * Hits lower the health or are judged by a rule, and the events drive the views, the lock and the
 * health listener. The tests use the default health of 100 unless the scene sets another, and read
 * the results from answers, event order and the objects that are shown.
 */
#include <gtest/gtest.h>

#include "characters/damage/DestructibleView.h"
#include "characters/feedback/HealthListener.h"
#include "engine/physics/Rigidbody.h"
#include "tests/World.h"

namespace {

DamageData Hit(float value, int tier = 0, DamageType type = DamageTypes::RifleHard) {
  DamageData damage;
  damage.Type = type;
  damage.Value = value;
  damage.DestructionTier = tier;
  damage.Direction = {0, 0, 1};
  return damage;
}

TEST(Destructible, BreaksOnceItsHealthIsGone) {
  Scenes::Open(R"({ "objects": [ { "name": "Crate", "components": [ { "type": "Destructible" } ] } ] })");
  auto* crate = Scenes::FindFirst<Destructible>();
  std::string told;
  crate->IHealthChangedEvent.Add(crate, [&](float health) { told += std::to_string(int(health)) + " "; });
  crate->DestructionEvent.Add(
      crate, [&](DamageData damage) { told += "broken by " + std::to_string(int(damage.Value)) + " "; });
  crate->ConditionEvent.Add(crate,
                            [&](ICondition* condition) { told += condition->IsComplete() ? "done" : "not done"; });
  // Hits of zero or less are turned away, so negative damage can't heal the crate.
  EXPECT_EQ(crate->OnDamage(Hit(0)), DamageResult::Rejected);
  EXPECT_EQ(crate->OnDamage(Hit(-5)), DamageResult::Rejected);
  EXPECT_EQ(crate->GetProgress(), 0);
  // Health goes 70, 40, 10 and then 0, not -20. The last hit still answers Applied, though it
  // breaks the crate.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(crate->OnDamage(Hit(30)), DamageResult::Applied);
  EXPECT_EQ(crate->OnDamage(Hit(30)), DamageResult::Rejected);
  crate->ApplyDestroy(Hit(1));
  // The text also fixes the order of events: health first, then destruction, then the condition,
  // which is complete by then. The fifth hit and ApplyDestroy add nothing, as the crate is already
  // broken.
  EXPECT_EQ(told, "70 40 10 0 broken by 30 done");
  EXPECT_EQ(crate->GetProgress(), 1);
  EXPECT_EQ(crate->MaxHealth(), 100);
}

TEST(Destructible, NeedsStrongEnoughHits) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Wall", "components": [ { "type": "Destructible", "DestructionTier": 2 } ] } ] })");
  auto* wall = Scenes::FindFirst<Destructible>();
  // A hit needs at least the wall's own tier, 2. Two of the three get through, which leaves 100 -
  // 20 = 80.
  for (auto [tier, taken] : {std::pair{1, false}, {2, true}, {3, true}})
    EXPECT_EQ(wall->OnDamage(Hit(10, tier)).IsApplied, taken) << tier;
  EXPECT_EQ(wall->Health(), 80);
}

TEST(Destructible, MayGoByARule) {
  Scenes::Open(R"({ "objects": [
    { "name": "Wall", "components": [ { "type": "Destructible", "_destructibleRule": ":DestructibleRuleOnlyExplosion" },
                                      { "type": "DestructibleRuleOnlyExplosion" } ] } ] })");
  auto* wall = Scenes::FindFirst<Destructible>();
  // With a rule, Applied doesn't mean harm: a rifle hit of 500 and an explosion of 99 are both
  // answered so, and the wall stands. An explosion of 100 destroys it, while the health stays at
  // 100 throughout.
  EXPECT_EQ(wall->OnDamage(Hit(500)), DamageResult::Applied);
  EXPECT_EQ(wall->OnDamage(Hit(99, 0, DamageTypes::Explosion)), DamageResult::Applied);
  EXPECT_TRUE(wall->IsAlive());
  EXPECT_EQ(wall->OnDamage(Hit(100, 0, DamageTypes::Explosion)), DamageResult::Destroyed);
  EXPECT_FALSE(wall->IsAlive());
  EXPECT_EQ(wall->Health(), 100);

  // The catcher must be there before the scene opens, as the message is logged during opening. The
  // reference names a Destructible, which is no rule, so the wall falls back to its health.
  LogCatcher log;
  Scenes::Open(
      R"({ "objects": [ { "name": "Wall", "components": [ { "type": "Destructible", "_destructibleRule": ":Destructible" } ] } ] })");
  EXPECT_EQ(log.Count("Invalid destroy rule"), 1);
  EXPECT_EQ(Scenes::FindFirst<Destructible>()->OnDamage(Hit(500)), DamageResult::Applied);
  EXPECT_FALSE(Scenes::FindFirst<Destructible>()->IsAlive());
}

TEST(DestructibleViews, FollowTheHealth) {
  Scenes::Open(R"({ "objects": [ { "name": "Car", "components": [
      { "type": "Destructible" },
      { "type": "DestructibleView", "Owner": ".", "NormalView": "Whole" },
      { "type": "DestructibleStagesView", "_destructible": ".", "_stages": [
        { "Root": "Dented", "MinHealth": 50 }, { "Root": "New", "MinHealth": 80 }, { "Root": "Wreck", "MinHealth": 20 } ] },
      { "type": "DestructableLock", "_destructible": ".", "LockRig": "/Lock", "BreakForce": 3 } ],
      "objects": [ { "name": "Whole" }, { "name": "New" }, { "name": "Dented" }, { "name": "Wreck" } ] },
    { "name": "Lock", "at": [3, 0, 0], "components": [ { "type": "BoxCollider" }, { "type": "Rigidbody", "Kinematic": true, "Gravity": false } ] } ] })");
  auto* car = Scenes::FindFirst<Destructible>();
  // Lists the visible children in scene order, not in the order of the stages.
  auto shown = [&] {
    std::string names;
    for (Object* child : car->Self()->Children())
      if (child->ActiveSelf()) names += child->Name + " ";
    return names;
  };
  Frame::Run();
  EXPECT_EQ(shown(), "Whole New ");
  // The stages are listed unsorted on purpose of the check: 50 left shows Dented, as the limit
  // itself counts, and 30 shows Wreck. At 10, below every limit, the lowest stage stays. At 0 the
  // car breaks and Whole goes away too.
  for (auto [damage, names] :
       {std::pair{50.f, "Whole Dented "}, {20, "Whole Wreck "}, {20, "Whole Wreck "}, {10, "Wreck "}}) {
    car->OnDamage(Hit(damage));
    EXPECT_EQ(shown(), names);
  }
  Object* lock = Scenes::FindObject("/Lock");
  RunFor(1);
  EXPECT_GT(lock->Position().z, 1);  // knocked along the hit
}

TEST(HealthListener, FiresWhereItIsSet) {
  struct Case {
    HealthListener::TriggerTypes Type;
    bool Percent, Once;
    std::vector<float> Losses;
    int Calls;
  };
  using enum HealthListener::TriggerTypes;
  // Health starts at 200. The losses 90, 10, 1 and 50 leave 55, 50, 49.5 and 24.5 percent, so Less
  // fires on the last two, or once with Once. For Equal the health is 50.5, 50.3, 49.7 and 49.5,
  // and only the middle two are close enough to 50.
  for (const Case& each : {Case{Less, true, true, {90, 10, 1, 50}, 1},
                           {Less, true, false, {90, 10, 1, 50}, 2},
                           {Greater, true, true, {90}, 1},
                           {Equal, false, false, {149.5f, 0.2f, 0.6f, 0.2f}, 2}}) {
    Scenes::Open(
        R"({ "objects": [ { "name": "Gate", "components": [ { "type": "HealthListener", "Target": "." }, { "type": "Destructible", "StartHealth": 200 } ] } ] })");
    auto* listener = Scenes::FindFirst<HealthListener>();
    listener->TriggerType = each.Type;
    listener->UsePercent = each.Percent;
    listener->Once = each.Once;
    int calls = 0;
    listener->Event.Add(listener, [&] { ++calls; });
    for (float loss : each.Losses) Scenes::FindFirst<Destructible>()->OnDamage(Hit(loss));
    EXPECT_EQ(calls, each.Calls) << int(each.Type) << each.Once;
    // Without the reset a listener with Once set would stay silent, having fired already.
    listener->CalledReset();
    listener->CallEvent();
    EXPECT_EQ(calls, each.Calls + 1);
  }
}

}  // namespace
