/*
 * Holds the helicopter rifle's trigger for a second in five setups, then compares the times of its
 * shots and the hits on a far target. Each setup opens its own scene from the JSON fields in the
 * table.
 */
#include <gtest/gtest.h>

#include "core/events/GameEvents.h"
#include "weapons/guns/WeaponHelicopterRifle.h"
// Last, for the short names that it brings.
#include "tests/characters/Targets.h"

TEST(HelicopterRifle, KeepsItsPaceUntilItIsEmptyAndTellsNobodyOfItsHits) {
  // Steps this short let gaps between shots be measured to within 0.003 seconds.
  Clock::SetStep(0.002);
  GameEvents::WeaponHit.Add(nullptr, [](PhysicsMaterial*) { ADD_FAILURE(); });
  // Four shots' times, and how many there are in a second.
  for (auto [fields, gaps, count] :
       {std::tuple{R"("Bullets": 6)", std::array{0.085, 0.085, 0.085}, 6},
        {R"("Bullets": 6, "FireMode": "Single")", {0.085, 0.085, 0.085}, 6},
        {R"("Bullets": 5, "FireMode": "Burst")", {0.068, 0.218, 0.068}, 5},
        {R"("Bullets": 5, "FireMode": "Burst", "BurstCount": 0)", {0.068, 0.068, 0.068}, 5},
        {R"("Bullets": 2, "BulletMax": 2, "_ignoreConsumption": true)", {0.085, 0.085, 0.085}, 12}}) {
    Scenes::Open(format(R"({{ "objects": [ {{ "components": [
      {{ "type": "WeaponHelicopterRifle", "ShootPoint": ".", "BulletTracer": "fx/tracer-raider", "DamageMultiplier": 2, {} }} ] }} ] }})",
                        fields));
    Dummy* wall = PlaceDummy("Wall", {0, 9, 0});
    // The wall stands off the line of fire and only this child, 2000 away, is struck, yet the hits
    // arrive at the parent's Dummy.
    Object* part = Object::Create("Part", wall->Self());
    part->SetPosition({0, 0, 2000});
    part->Add<BoxCollider>();
    auto* gun = Scenes::FindFirst<WeaponHelicopterRifle>();
    gun->OwnerID = "Hawk";
    std::vector<double> shots;
    gun->ShootEvent.Add(nullptr, [&] { shots.push_back(Clock::Game()); });
    gun->SelectFireMode(1);  // it may not be switched
    gun->ActionStart();
    RunFor(1);
    gun->ActionEnd(false);
    // Longer than any gap, so a shot after the release would spoil the count.
    RunFor(0.3f);

    ASSERT_EQ(int(shots.size()), count) << fields;
    for (size_t i = 0; i < gaps.size(); ++i) EXPECT_NEAR(shots[i + 1] - shots[i], gaps[i], 0.003) << fields;
    ASSERT_EQ(wall->Hits.size(), shots.size());
    for (const DamageData& hit : wall->Hits) {
      // From about 25.5 to 30, which is 12.75 to 15 doubled.
      EXPECT_NEAR(hit.Value, 27.75f, 2.26f);
      EXPECT_TRUE(hit.HitObject == part && hit.SourceTag == "Hawk" && hit.Type == DamageTypes::RifleLight);
    }
  }
}
