/*
 * Fires the flamethrower and the fire gun at dummies, raiders and empty air, and checks reach,
 * fuel, pace, burning and what is left in the scene. Place opens a scene with the weapon in it and
 * moves it to a known muzzle point, so targets can be set at exact distances. Shots are counted in
 * Heard, which Place feeds from the weapon's ShootEvent. Time passes only through Frame::Run and
 * RunFor, so the expected numbers depend on the clock's step.
 */
#include <set>

#include "enemies/burning/IgnitionHandler.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "tests/characters/Targets.h"
#include "tests/player/Hero.h"
#include "weapons/flames/Weapon_Firegun.h"
#include "weapons/flames/Weapon_Flamethrower.h"
#include "weapons/impacts/MaterialImpact.h"

namespace {

struct Flames : Hero {
  // It floats beside him with its muzzle at Muzzle, and looks along z.
  template <class Kind>
  Kind* Place(std::string_view name, std::string_view more = R"({ "name": "Nothing" })") {
    // The gun's entry ends in a comma, so a further object has to follow; the default one named
    // Nothing fills that place.
    Enter("", format(R"({{ "name": "Gun", "template": "weapons/{}" }}, {})", name, more));
    Kind* gun = At<Kind>("/Gun");
    // The gun still stands where the scene put it, at the origin, so its shoot point's position is
    // the offset to take away.
    gun->Self()->SetPosition(Muzzle - gun->template Get<IWeaponSockets>()->ShootPoint()->Position());
    Hear(gun->ShootEvent, "shot");
    return gun;
  }
  static constexpr Vec3 Muzzle{5, 1.2f, 0};
};

TEST_F(Flames, TheJetGrowsEndsAtAWallAndBeginsAnew) {
  auto* gun = Place<Weapon_Flamethrower>("salamander");
  // The jet's reach is read back from the speed given to its particles.
  auto length = [gun] { return gun->FlameView->SpeedFactor / gun->FlameViewLengthFactor; };
  gun->ActionStart();
  Frame::Run(6);
  // After six frames the jet has 2.8 of its full 7, which is 0.4, and the volume has risen by the
  // same share.
  EXPECT_NEAR(length(), 2.8f, 0.01f);
  EXPECT_NEAR(gun->FlameAudio->Volume, 0.4f, 0.01f);
  RunFor(0.5f);
  EXPECT_FLOAT_EQ(length(), 7);

  // A dummy's face is half a unit before its centre, so this wall begins at 7.1, just past the
  // full reach of 7. Moved to 1.7 it begins at 1.2, which is then the length of the jet.
  Dummy* wall = PlaceDummy("Wall", Muzzle + Vec3{0, 0, 7.6f});
  RunFor(0.5f);
  EXPECT_TRUE(wall->Hits.empty());
  wall->Self()->SetPosition(Muzzle + Vec3{0, 0, 1.7f});
  RunFor(0.5f);
  EXPECT_NEAR(length(), 1.2f, 0.01f);
  ASSERT_FALSE(wall->Hits.empty());
  EXPECT_EQ(wall->Hits[0].Type, DamageTypes::Fire);
  EXPECT_EQ(wall->Hits[0].Phase, DamageData::DamagePhase::Contact);

  gun->ActionEnd(false);
  Frame::Run();
  EXPECT_FALSE(gun->FlameAudio->IsPlaying());
  gun->ActionStart();  // while its last flames still fly
  Frame::Run();
  // The new jet grows from nothing again instead of going on from the 1.2 it had.
  EXPECT_LT(length(), 0.5f);
  RunFor(1);
  EXPECT_FALSE(gun->FlameView->Particles().empty());
}

TEST_F(Flames, FuelBurnsAlsoInTheOpenAirUntilThereIsNone) {
  auto* gun = Place<Weapon_Flamethrower>("salamander");
  // The flamethrower burns its fuel in spite of this. Ten units go in a second, so 15 last a
  // second and a half, and the four seconds give exactly 15 shots.
  gun->SetIgnoreConsumption(true);
  gun->SetBullets(15);
  gun->ActionStart();
  RunFor(1);
  EXPECT_NEAR(gun->Bullets(), 5, 1);
  RunFor(3);
  EXPECT_EQ(Heard.size(), 15u);
  EXPECT_FALSE(gun->FlameView->IsPlaying() || gun->FlameAudio->IsPlaying());
}

TEST_F(Flames, PelletsFollowTheBarrelAndBurnByChance) {
  auto* gun = Place<Weapon_Firegun>("fire-gun");
  gun->Spread = 1;
  gun->ShotDelay = 0;
  // The aim lies off to the side while the dummy stands straight ahead, so hits on it prove that
  // pellets follow the barrel.
  gun->SetAimTarget(Muzzle + Vec3{2, 0, 10});
  Dummy* dummy = PlaceDummy("Dummy", Muzzle + Vec3{0, 0, 20.5f});
  // At 0 and 100 percent chance plays no part, so fire hits can be compared exactly: none, or one
  // for each pellet.
  for (float probability : {0.f, 100.f}) {
    gun->FireProbability = probability;
    std::set<size_t> counts;
    gun->SetBullets(40);
    while (gun->Bullets() > 0) {
      dummy->Hits.clear();
      gun->ShootingUpdate();
      // Takes the fire hits out of the list and counts them, which leaves the pellets' own hits
      // for the checks below.
      const size_t fires =
          std::erase_if(dummy->Hits, [](const DamageData& hit) { return hit.Type == DamageTypes::Fire; });
      EXPECT_EQ(fires, probability > 0 ? dummy->Hits.size() : 0);
      counts.insert(dummy->Hits.size());
      for (const DamageData& hit : dummy->Hits) EXPECT_NEAR(hit.Value / float(gun->Damage), 0.4625f, 0.0376f);
    }
    // A shot lands 7 to 10 pellets, and 40 shots are enough for each of these counts to turn up.
    EXPECT_EQ(counts, (std::set<size_t>{7, 8, 9, 10}));
  }
}

TEST_F(Flames, FireAsOftenOnASlowPhone) {
  for (int framesASecond : {14, 60}) {
    auto* gun = Place<Weapon_Firegun>("fire-gun");
    gun->SetBullets(100);
    Heard.clear();
    // A frame of 1/14 second does not divide the delay between shots evenly. Time left over has to
    // carry into the next shot, or the slow run would fall behind over 30 seconds.
    Clock::SetStep(1.0 / framesASecond);
    gun->ActionStart();
    RunFor(30);
    EXPECT_NEAR(float(Heard.size()), 30 / gun->ShotDelay, 1) << framesASecond;
  }
}

TEST_F(Flames, BothSetRaidersAlight) {
  for (const char* weapon : {"salamander", "fire-gun"})
    for (const char* raider : {"recruit", "rusher"}) {
      auto* gun =
          Place<Weapon>(weapon, format(R"({{ "name": "It", "template": "enemy/yard/{}", "at": [5, 0, 5] }})", raider));
      // Pellets of damage 1 leave the raider alive long enough to be seen burning, so that it is
      // the fire that kills him.
      if (auto* pellets = dynamic_cast<Weapon_Firegun*>(gun)) pellets->FireProbability = 100, pellets->Damage = 1;
      RunFor(0.5f);
      gun->ActionStart();
      RunFor(0.6f);
      gun->ActionEnd(false);
      EXPECT_TRUE(At<IgnitionHandler>("/It/Bot")->IsBurning()) << weapon << raider;
      RunFor(8);
      EXPECT_FALSE(At<Humanoid>("/It/Bot")->IsAlive() || At<IgnitionHandler>("/It/Bot")->IsBurning())
          << weapon << raider;
    }
}

TEST_F(Flames, AMinuteOfFireLeavesNothing) {
  auto* gun = Place<Weapon_Firegun>("fire-gun");
  PlaceDummy("Wall", Muzzle + Vec3{0, 0, 3});
  Clock::SetStep(0.05);
  gun->SetBullets(1000);
  gun->ActionStart();
  RunFor(20);
  // With true the search also finds impacts that are switched off and wait for their next use.
  // Without reuse their number would triple between 20 and 60 seconds; here it may grow by a
  // quarter at most.
  const size_t early = Scenes::FindAll<MaterialImpact>(true).size();
  EXPECT_GT(Scenes::FindAll<MaterialImpact>().size(), 20u);
  RunFor(40);
  gun->ActionEnd(false);
  RunFor(10);
  EXPECT_TRUE(Scenes::FindAll<MaterialImpact>().empty());
  EXPECT_LT(Scenes::FindAll<MaterialImpact>(true).size(), early * 5 / 4);  // they are used again
}

}  // namespace
