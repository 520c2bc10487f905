/*
 * Deals blows to the hero and checks what is left of his health and which events are heard. Cover,
 * armour, the state of the level and a limit per second decide how much of a blow gets through. He
 * starts with 100 points, and a Blow without a type counts as a blast, which the rules for bullets
 * don't hold back.
 */
#include "core/events/GameEvents.h"
#include "tests/player/Hero.h"

namespace {

struct HisHealth : Hero {
  HisHealth() { Enter(); }
};

TEST_F(HisHealth, BulletsReachHimOnlyWhereHeIsExposedButBlastsAndGasEverywhere) {
  struct Case {
    bool Covered, Out, InShelter, OutOfShelter, Hurts;
  };
  // Behind cover, leaning out or DamageInShelter lets a bullet through; without cover only
  // DamageOutOfShelter counts.
  for (Case each : {Case{true, false, false, true, false}, Case{true, true, false, false, true},
                    Case{true, false, true, false, true}, Case{false, true, true, false, false},
                    Case{false, false, false, true, true}}) {
    Health->IsProtectedByCover = each.Covered;
    Health->IsLookOut = each.Out;
    Health->DamageInShelter = each.InShelter;
    Health->DamageOutOfShelter = each.OutOfShelter;
    Health->SetHealth(100);
    EXPECT_EQ(Health->OnDamage(Blow(10, DamageTypes::RifleLight)),
              each.Hurts ? DamageResult::Applied : DamageResult::Ignored);
    Health->OnDamage(Blow(1, DamageTypes::Gas));
    Health->OnDamage(Blow(2, DamageTypes::Explosion));
    // Gas takes 1 and the explosion 2 in each case, the bullet 10 more if it hurts.
    EXPECT_EQ(Health->Health(), each.Hurts ? 87 : 97);
  }
}

TEST_F(HisHealth, NothingHurtsHimOnceTheLevelHasEnded) {
  At<HerosLevel>("/Level")->SetState(LevelManager::States::End);
  EXPECT_EQ(Health->OnDamage(Blow(1000)), DamageResult::Ignored);
  EXPECT_TRUE(Health->IsAlive());
}

TEST_F(HisHealth, ALevelMayHoldBackWhatBulletsTakeInASecond) {
  Health->DamageOutOfShelter = true;
  Health->MostInASecond = 0.6f;
  // 0.6 of 100 points allows 60 a second: the first bullet takes 50, the second the 10 that are
  // left, the third nothing.
  for (float left : {50.f, 40.f, 40.f}) {
    Health->OnDamage(Blow(50, DamageTypes::RifleLight));
    EXPECT_FLOAT_EQ(Health->Health(), left);
  }
  Health->OnDamage(Blow(10));  // a blast takes it all
  EXPECT_FLOAT_EQ(Health->Health(), 30);
  RunFor(1.1f);
  Health->OnDamage(Blow(50, DamageTypes::RifleLight));
  EXPECT_FALSE(Health->IsAlive());
}

TEST_F(HisHealth, WhatIsHeldBackDoesNotComeAllAtOnceWhenASecondIsOver) {
  Health->DamageOutOfShelter = true;
  Health->MostInASecond = 0.25f;
  Health->OnDamage(Blow(1, DamageTypes::RifleLight));
  RunFor(0.9f);
  // The limit of 25 holds for any stretch of a second. Up to 1.0 s only 24 fit beside the first 1,
  // then 1 more as that drops out, so 74 remain; a count restarted at 1.0 s would leave about 50.
  for (int shot = 0; shot < 30; ++shot) {
    Health->OnDamage(Blow(5, DamageTypes::RifleLight));
    RunFor(0.02f);
  }
  EXPECT_NEAR(Health->Health(), 74, 1.1f);
}

TEST_F(HisHealth, AMaskKeepsGasOffWithoutASign) {
  Health->SetArmor(Outfit("filter-mask"), OutfitTypes::Headgear);
  Hear(Health->HitEvent, "hit");
  Health->OnDamage(Blow(50, DamageTypes::Gas));
  EXPECT_EQ(Health->Health(), Health->MaxHealth());
  EXPECT_TRUE(Heard.empty());
}

TEST_F(HisHealth, BodyArmourTakesItsShareOfAllButHitsOnTheHead) {
  Health->DamageOutOfShelter = true;
  for (auto [bone, lost] : {std::pair{"head", 20.f}, {"shinL", 18.f}, {"Model", 18.f}}) {
    Health->SetArmor(Outfit("bulwark"), OutfitTypes::BodyArmor);  // which also fills him up
    DamageData shot = Blow(20, DamageTypes::RifleLight);
    shot.HitObject = Player->Self()->FindDeep(bone);
    // The blow goes to a damageable parent of the bone. On the head all 20 are lost, elsewhere a
    // tenth less, 18.
    shot.HitObject->GetInParents<IDamageable>()->OnDamage(shot);
    EXPECT_FLOAT_EQ(Health->MaxHealth() - Health->Health(), lost) << bone;
  }
}

TEST_F(HisHealth, HalfAPointIsDeathAndAllHearOfItInOrder) {
  Health->OnDamage(Blow(99.25f));
  EXPECT_TRUE(Health->IsAlive());
  Health->IHealthChangedEvent.Add(nullptr, [&](float health) { Heard.push_back(format("{}", health)); });
  Hear(Health->HealEvent, "healed");
  Hear(Health->HitEvent, "hit");
  Hear(GameEvents::HitToPlayerWithDamage, "all: hit");
  Hear(Health->DeadEvent, "dead");
  Hear(GameEvents::PlayerDead, "all: dead");
  Health->OnDamage(Blow(0.25f));
  EXPECT_EQ(Health->OnDamage(Blow(5)), DamageResult::Ignored);
  // 0.75 points are still life, 0.5 are death. Zero is reported last, after both death events, and
  // the blow at a dead man adds no line.
  EXPECT_EQ(Heard, (Lines{"0.5", "hit", "all: hit", "dead", "all: dead", "0"}));
}

TEST_F(HisHealth, OnlyARiseIsAHeal) {
  Hear(Health->HealEvent, "healed");
  Health->AddHealth(10);
  Health->SetHealth(40);
  EXPECT_TRUE(Heard.empty());
  Health->AddHealth(500);
  EXPECT_EQ(Heard, Lines{"healed"});
  EXPECT_EQ(Health->Health(), 100);
}

TEST_F(HisHealth, RevivedByOneWhoHearsOfHisDeathHeKeepsHisHealth) {
  // He gets up inside the death event, before the zeroing that follows it, which must then leave
  // his new health alone.
  Player->DeadEvent.Add(nullptr, [&](DamageData) { Player->GoToWork(); });
  Health->Kill();
  EXPECT_TRUE(Health->IsAlive());
  EXPECT_EQ(Health->Health(), 100);
}

TEST_F(HisHealth, TheShockOfAHitIsHeldAndThenSinks) {
  // The curve falls straight from 1 to 0, so half the health gives a shock of 0.5. It is held for
  // about 1.25 s and then sinks by 0.5 a second, to 0.25 at 1.75 s.
  Health->CriticalDamageLerp = {{0, 1, -1, -1}, {1, 0, -1, -1}};
  Health->CriticalDamageReduce = 0.5f;
  Health->OnDamage(Blow(50));
  RunFor(1.2f);
  EXPECT_FLOAT_EQ(Health->CriticalDamage, 0.5f);
  RunFor(0.55f);
  EXPECT_NEAR(Health->CriticalDamage, 0.25f, 0.02f);
}

TEST_F(HisHealth, WithoutAnOutfitAnyHitKillsAndNothingIsDividedByZero) {
  for (OutfitTypes type : {OutfitTypes::Headgear, OutfitTypes::BodyArmor, OutfitTypes::Pants, OutfitTypes::Boots})
    Health->SetArmor(nullptr, type);
  Health->OnDamage(Blow(0.01f));
  EXPECT_FALSE(Health->IsAlive());
  // His health comes from the outfits, so without them the fraction could be 0 / 0 and has to come
  // out as 0.
  EXPECT_EQ(Health->HealthFraction(), 0);
  EXPECT_TRUE(std::isfinite(Health->CriticalDamage));
}

}  // namespace
