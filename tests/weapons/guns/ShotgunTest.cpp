/*
 * Checks the pump shotgun and the DP12 with its two chambers: their pace, how damage and scatter
 * are shared among pellets, and what an item changes. Make builds a bare gun whose ShootEvent
 * writes the time since the pull into Volleys, and ExpectVolleys holds the trigger and compares
 * those times. CastShoot is called directly where the number of pellets, the spread or the reach
 * must be known. The last test uses the real weapons and items.
 */
#include <gtest/gtest.h>

#include "tests/characters/Targets.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/guns/Weapon_Shotgun.h"
#include "weapons/impacts/BulletTracer.h"

namespace {

class Shotgun : public testing::Test {
 protected:
  // A bare gun at the origin, looking along z, a second into the game.
  template <class Kind>
  Kind* Make(int shells) {
    RunFor(1);
    Object* object = Object::Create("Gun");
    // The gun is switched off while it is set up, so its shells and its listener are in place when
    // it becomes active.
    object->SetActive(false);
    Kind* gun = object->Add<Kind>();
    Gun = gun;
    gun->SetBullets(shells);
    gun->ShootEvent.Add(gun, [this] { Volleys.push_back(float(Clock::Game() - _pulled)); });
    object->SetActive(true);
    return gun;
  }
  // Holds the trigger, and expects volleys at about these seconds from now.
  void ExpectVolleys(float seconds, const std::vector<float>& times) {
    Volleys.clear();
    for (_pulled = Clock::Game(); Clock::Game() < _pulled + seconds; Frame::Run()) Gun->ActionPress();
    ASSERT_EQ(Volleys.size(), times.size()) << testing::PrintToString(Volleys);
    for (size_t i = 0; i < times.size(); ++i) EXPECT_NEAR(Volleys[i], times[i], 0.15f);
  }
  Weapon_ShotgunBase* Gun = nullptr;
  std::vector<float> Volleys;

 private:
  double _pulled = 0;
};

TEST_F(Shotgun, PumpsUntilItIsEmptyWhateverItsHolderSays) {
  // The pump gun uses up its shells even when told to ignore consumption.
  Make<Weapon_Shotgun>(3)->SetIgnoreConsumption(true);
  ExpectVolleys(3, {0, 0.5f, 1});
  EXPECT_EQ(Gun->Bullets(), 0);
}

TEST_F(Shotgun, FiresAsOftenOnASlowPhone) {
  for (int framesASecond : {13, 60}) {
    Clock::SetStep(1.0 / framesASecond);
    Make<Weapon_Shotgun>(100)->FireRate = 170;
    Frame::Run();
    Volleys.clear();
    for (double end = Clock::Game() + 30; Clock::Game() < end; Frame::Run()) Gun->ActionPress();
    // 170 a minute make 85 in 30 seconds. One shot takes about 4.6 frames at 13 a second; rounded
    // up to 5 each time, only 78 would fall.
    EXPECT_NEAR(float(Volleys.size()), 85, 1) << framesASecond;
  }
}

TEST_F(Shotgun, SharesItsDamageAmongPelletsThatWeakenWithDistance) {
  Make<Weapon_Shotgun>(3)->DamageMultiplier = 2;
  Dummy* dummy = PlaceDummy("Dummy", {0, 0, 5.5f});
  struct Case {
    int Pellets;
    float Reach, Each;
  };
  // The damage of 15, doubled, is shared: 30 / 10 = 3 a pellet. The curve falls straight from 1 to
  // 0.2 over the reach, and the dummy's face is at 5. Half of a reach of 10 gives 3 * 0.6 = 1.8,
  // and beyond a reach of 2 it stays at 3 * 0.2 = 0.6. A reach of 0 weakens nothing: 30 / 4 = 7.5.
  // Without pellets the shot is still announced.
  for (const Case& each : {Case{10, 10, 1.8f}, {10, 2, 0.6f}, {4, 0, 7.5f}, {0, 10, 0}}) {
    dummy->Hits.clear();
    Volleys.clear();
    Gun->CastShoot(each.Pellets, 0, each.Reach, {{0, 1, -0.8f, -0.8f}, {1, 0.2f, -0.8f, -0.8f}});
    EXPECT_EQ(Volleys.size(), 1u);
    EXPECT_EQ(std::ssize(dummy->Hits), each.Pellets);
    for (const DamageData& hit : dummy->Hits) {
      EXPECT_NEAR(hit.Value, each.Each, 0.01f);
      EXPECT_EQ(hit.Type, DamageTypes::Shotgun);
    }
  }
}

TEST_F(Shotgun, KeepsItsFirstPelletsTogether) {
  Make<Weapon_Shotgun>(3);
  Dummy* dummy = PlaceDummy("Dummy", {0, 0, 10.5f});
  for (int i = 0; i < 300; ++i) Gun->CastShoot(4, 20, 10, Gun->DamageDecayCurve);
  ASSERT_EQ(dummy->Hits.size(), 1200u);
  float squares[4] = {};
  // Hits arrive in the order of the pellets, so the index modulo 4 tells which pellet it was. The
  // first two scatter 0.15 times as far as the others.
  for (size_t i = 0; i < 1200; ++i) squares[i % 4] += dummy->Hits[i].Point.x * dummy->Hits[i].Point.x;
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(std::sqrt(squares[i] / 300) / (i < 2 ? 0.15f : 1), 0.033f, 0.006f) << i;
}

TEST_F(Shotgun, WithTwoChambersFiresInPairsAndChambersAfterAReload) {
  auto* twin = Make<Weapon_DP12>(5);
  int cycles = 0;
  twin->InjectionStartEvent.Add(twin, [&] { ++cycles; });
  // Two shots come half a second apart, then a cycle of about 1.3 seconds loads the next pair: 1 +
  // 1.3 = 2.3 and 2.8 + 1.3 = 4.1. Five shells therefore need two cycles, and none starts after
  // the last shell.
  ExpectVolleys(7, {0.5f, 1, 2.3f, 2.8f, 4.1f});
  EXPECT_EQ(cycles, 2);
  twin->FillAmmo(4);
  // Gives the cycle that the reload started time to finish, so the next pull fires at once.
  RunFor(1.3f);
  ExpectVolleys(0.2f, {0});
  twin->FillAmmo(1);
  EXPECT_EQ(twin->State(), Weapon_DP12::InjectingState::Ready) << "one is still chambered";
  twin->SetBullets(0);
  ExpectVolleys(2, {});
}

TEST_F(Shotgun, WithTwoChambersStartsAnInterruptedCycleAnew) {
  auto* twin = Make<Weapon_DP12>(9);
  ExpectVolleys(1.8f, {0.5f, 1});
  // The cycle had run for 0.8 seconds. It does not go on during the pause, and the next shot waits
  // for a whole new cycle, not for the half second that was left. Switching the gun off and on
  // below does the same.
  twin->UnGrip();
  RunFor(2);
  ExpectVolleys(2.2f, {1.2f, 1.75f});
  twin->Self()->SetActive(false);
  twin->Self()->SetActive(true);
  ExpectVolleys(1.5f, {1.2f});
}

TEST_F(Shotgun, RefillsButKeepsItsNumbersWithAnItemThatHasNoUpgrades) {
  LogCatcher log;
  Make<Weapon_Shotgun>(3)->ApplyWeaponUserData({});
  EXPECT_TRUE(log.Has("WeaponData is null"));
  EXPECT_EQ(Gun->Bullets(), 3);
  WeaponDataSO item;
  Gun->BindWeaponData(&item);
  Gun->ApplyWeaponUserData({.CustomDamage = 99});
  // Without an upgrade table even the custom damage is not applied, but the magazine is filled.
  EXPECT_EQ(std::pair(Gun->Damage, Gun->Bullets()), std::pair(15, 30));
}

TEST_F(Shotgun, OfTheCatalogueFiresWithItsItemsNumbersAndLeavesNoTracers) {
  struct Case {
    std::string Name;
    int Damage, Shells;
  };
  for (const Case& each : {Case{"porter", 110, 6}, {"drummer", 90, 12}, {"gemini", 140, 13}}) {
    Scenes::Open(R"({ "objects": [ { "template": "fx/level-services" }, { "template": "weapons/)" + each.Name +
                 R"(" } ] })");
    Gun = Scenes::FindFirst<Weapon_ShotgunBase>();
    Ref<WeaponDataSO> item = Assets::Load<WeaponDataSO>("items/weapons/" + each.Name);
    Gun->BindWeaponData(item.Get());
    Gun->ApplyWeaponUserData({});
    RunFor(1);
    Gun->ActionPress();
    EXPECT_EQ(std::pair(Gun->Damage, Gun->Bullets()), std::pair(each.Damage, each.Shells - 1));
    // One tracer for each pellet of the single shot.
    EXPECT_EQ(std::ssize(Scenes::FindAll<BulletTracer>()), Gun->Buckshots);
    Object::Destroy(Gun->Self());
    RunFor(2);
    EXPECT_TRUE(Scenes::FindAll<BulletTracer>(true).empty());
  }
}

}  // namespace
