/*
 * Checks what hits, flames and a helmet do to a bot's health, and which events follow in which
 * order. Most tests open a rifleman with a few settings in JSON, strike him through Hit or
 * OnDamage, and compare his health, the result of the hit and the words that listeners have added
 * to Told. Ignition is also run alone in an empty scene, and the arithmetic of the adaptive health
 * needs no scene.
 */
#include "enemies/health/BotHealth.h"

#include "characters/feedback/DamageNumber.h"
#include "core/events/GameEvents.h"
#include "enemies/burning/IgnitionHandler.h"
#include "enemies/health/AdaptiveHealthTableSO.h"
#include "enemies/health/Helmet.h"
#include "engine/physics/Rigidbody.h"
#include "engine/ui/Text.h"
#include "tests/enemies/Rifleman.h"

namespace {

using BotWounds = Rifleman;

// One touch of fire. Its Value of 1 isn't what he loses: with LethalFireContact at 30, the first
// touch takes 0.333 of his 100.
DamageData Flame() {
  DamageData damage;
  damage.Type = DamageTypes::Fire;
  damage.Phase = DamageData::DamagePhase::Contact;
  damage.Value = 1;
  return damage;
}

TEST_F(BotWounds, WeighsEachHit) {
  // MinHits 4 means that no single hit of a listed type may take more than a quarter of his 100,
  // so 80 becomes 25. The head's factor of 3.5 comes after the clamp: 25 * 3.5 = 87.5. A type that
  // isn't listed, such as the shotgun, passes whole.
  constexpr const char* Clamp =
      R"("DamageClamp": { "Entries": [ { "DamageType": { "_types": ["rifle_light"] }, "MinHits": 4 } ] })";
  struct Case {
    const char *Settings, *Part;
    DamageType Type;
    float Value, Taken;
    bool Headshot;
  };
  for (const Case& each : {Case{"", "head", DamageTypes::RifleLight, 10, 35, true},
                           {R"("HeadshotEnable": false)", "head", DamageTypes::RifleLight, 10, 35, false},
                           {"", "head", DamageTypes::Explosion, 10, 10, false},
                           {Clamp, "chest", DamageTypes::RifleLight, 80, 25, false},
                           {Clamp, "head", DamageTypes::RifleLight, 80, 87.5f, true},
                           {Clamp, "chest", DamageTypes::Shotgun, 80, 80, false},
                           {R"("_canReceiveDamage": false)", "head", DamageTypes::RifleLight, 10, 0, false}}) {
    Open(format(R"("Bot:HumanoidBotHealth": {{ {} }})", each.Settings));
    bool headshot = false;
    Health->DamageEvent.Add(nullptr, [&](DamageData hit) { headshot = hit.IsHeadshot; });
    EXPECT_EQ(Hit(Shot(each.Value, each.Part, each.Type)).IsApplied, each.Taken > 0);
    EXPECT_NEAR(100 - Health->Health(), each.Taken, 0.01f) << each.Settings << each.Part;
    EXPECT_EQ(headshot, each.Headshot);
    // FirstDamageTime stays at -1 until a hit has really cost him something; a refused hit doesn't
    // set it.
    EXPECT_EQ(Health->FirstDamageTime(), each.Taken ? Clock::Game() : -1);
  }
}

TEST_F(BotWounds, IsHeldAtHisMinimumAndDiesBelowOne) {
  Open();
  Health->IHealthChangedEvent.Add(nullptr, [&](float health) { Told += format("{} ", health); });
  Hear(Health->MinimumHealthReachedEvent, "held");
  Hear(Health->DamageEvent, "hit");
  Hear(Health->HeadshotEvent, "head");
  Hear(GameEvents::ActorHeadshotted, "game");
  Hear(Health->DeadEvent, "dead");
  // Half of 100 is a floor of 50. The shot of 90 stops there and reports the floor; the Kill after
  // it also leaves 50, and the floor isn't reported a second time.
  Health->SetMinimumHealthNormalized(0.5f);
  Hit(Shot(90));
  It->Kill();
  EXPECT_EQ(std::exchange(Told, ""), "50 held hit 50 hit ");
  Health->SetMinimumHealth(0);
  // 14.125 * 3.5 = 49.4375 leaves 0.5625 of the 50. What is below one counts as dead, so the
  // health is reported once as 0.5625 and then as 0, and DeadEvent comes last, after both headshot
  // events.
  Hit(Shot(14.125f, "head"));
  EXPECT_EQ(Hit(Shot(5)), DamageResult::Rejected);
  EXPECT_EQ(Told, "0.5625 hit 0 head game dead ");
}

TEST_F(BotWounds, DiesOnceWhenAListenerOfTheHitKillsHim) {
  Open();
  int deaths = 0;
  Health->DeadEvent.Add(nullptr, [&](DamageData) { ++deaths; });
  Health->DamageEvent.Add(nullptr, [&](DamageData hit) {
    // Kill raises DamageEvent too, so the listener answers only a hit that carries an object;
    // otherwise it would call Kill again from within its own Kill.
    if (hit.HitObject) It->Kill();
  });
  Hit(Shot(200));
  EXPECT_EQ(deaths, 1);
}

TEST_F(BotWounds, EachPelletShowsANumberWhereItStruck) {
  Open();
  DamageData pellet = Shot(2.4f, "chest", DamageTypes::Shotgun);
  for (float x : {-1.f, 1.f}) {
    pellet.Point = {x, 1, 9};
    Hit(pellet);
  }
  std::vector<float> places;
  for (const DamageNumber* number : Scenes::FindAll<DamageNumber>()) places.push_back(number->Self()->Position().x);
  // Sorted because the order in which the numbers are found is of no interest, only that neither
  // pellet's number has swallowed the other's.
  std::ranges::sort(places);
  EXPECT_EQ(places, std::vector({-1.f, 1.f}));
}

TEST_F(BotWounds, WhoIsKilledWithoutAHitShowsNoNumber) {
  Open();
  It->Kill();
  RunFor(0.1f);
  EXPECT_FALSE(He->IsAlive());
  EXPECT_TRUE(Scenes::FindAll<DamageNumber>().empty());
}

TEST_F(BotWounds, FlamesLightHimOnlyWhenTheyKeepTouching) {
  for (int every : {5, 25}) {  // frames
    Open(R"("Bot:IgnitionHandler": { "TimeToIgnite": 1.5, "LethalFireContact": 30 })");
    const double start = Clock::Game();
    // The loop ends when he catches fire or after 300 frames, which are 6 s. A touch every 5
    // frames lights him after TimeToIgnite, 1.5 s; with 25 frames between touches he doesn't catch
    // fire, and the 6 s expected below are the loop running out.
    for (int frame = 0; frame < 300 && !Health->IsBurning(); ++frame, Frame::Run()) {
      if (frame % every == 0) Health->OnDamage(Flame());
      if (frame == 0) {
        EXPECT_NEAR(Health->Health(), 99.667f, 0.001f);
      }
    }
    EXPECT_NEAR(Clock::Game() - start, every == 5 ? 1.5 : 6, 0.05);
  }
}

TEST_F(BotWounds, WhoDiesOnTheBrinkOfCatchingFireDoesNotBurnForEver) {
  Open(R"("Bot:IgnitionHandler": { "TimeToIgnite": 1.5, "LethalFireContact": 3 })");
  // Brings him to the edge of ignition, so that the next contact both lights him and kills him in
  // one call. The fire has to end by itself within 4.2 s although he is dead.
  for (; Health->Ignition->Exposure() < 0.95f; RunFor(0.1f)) Health->OnDamage(Flame());
  DamageData last = Flame();
  last.Value = 100;
  Health->OnDamage(last);
  EXPECT_TRUE(Health->IsBurning());
  RunFor(4.2f);
  EXPECT_FALSE(Health->IsBurning());
}

TEST(Ignition, TicksAtItsOwnRateAndAnIntervalOfNothingHangsNothing) {
  // Ticks expected in 1.01 s. 0.1 gives 10 and 0.015 gives about 66; zero and a negative interval
  // are treated as about 0.01 s, hence 100. Stepping by nothing would never catch up with the
  // clock.
  for (auto [interval, expected] : {std::pair(0.1f, 10), {0.015f, 66}, {0.f, 100}, {-1.f, 100}}) {
    Scenes::Open("{}");
    auto* fire = Object::Create("Fire")->Add<IgnitionHandler>();
    fire->BurnTickInterval = interval;
    int ticks = 0, starts = 0, stops = 0;
    fire->BurnTick.Add(nullptr, [&] { ++ticks; });
    fire->IgnitionEvent.Add(nullptr, [&] { ++starts; });
    fire->BurnStopEvent.Add(nullptr, [&] { ++stops; });
    // Stopping a fire that isn't lit raises nothing. The second Burn doesn't raise IgnitionEvent
    // again, yet its 1.01 s set the end, which is why there is one start and one stop.
    fire->BurnStop();
    fire->Burn(-1);
    fire->Burn(1.01f);
    RunFor(2);
    EXPECT_NEAR(ticks, expected, 1) << interval;
    EXPECT_EQ(std::pair(starts, stops), std::pair(1, 1));
  }
}

TEST_F(BotWounds, AHelmetSoaksUpWhatItIsMadeForAndFliesOff) {
  Open(R"("*Headgear:Helmet": { "Health": 60, "DamageApplyFilter": { "_types": ["rifle_light"] } })");
  auto* helmet = He->Self()->FindDeep("Headgear")->Get<Helmet>();
  const DamageData shot = Shot(40, "Headgear");
  // Tier 0 is too weak for the helmet, and the shotgun isn't in its filter, so neither uses up any
  // of its 60. Two rifle shots of 40 then break it: 20 is left after the first, and the second
  // finishes it.
  DamageData weak = shot;
  weak.DestructionTier = 0;
  EXPECT_EQ(Hit(weak), DamageResult::Rejected);
  EXPECT_EQ(Hit(Shot(40, "Headgear", DamageTypes::Shotgun)), DamageResult::Rejected);
  EXPECT_EQ(Hit(shot), DamageResult::Applied);
  EXPECT_FALSE(helmet->IsBroken());
  DamageData last = shot;
  last.Point = helmet->Self()->Position();
  EXPECT_EQ(Hit(last), DamageResult::Applied);
  // Once broken it refuses what it took before. None of the five shots has reached the man, whose
  // health is still 100.
  EXPECT_EQ(Hit(shot), DamageResult::Rejected);
  EXPECT_EQ(Health->Health(), 100);
  RunFor(5);
  EXPECT_LT(helmet->Self()->Position().y, 0.5f);
  EXPECT_GT(helmet->Self()->Position().z, 10.5f) << "the way of the shot";
  EXPECT_EQ(helmet->Get<Rigidbody>()->Damping, 5);
}

TEST_F(BotWounds, APlainHealthCountsTheHeadLikeAnyPart) {
  Open(
      "",
      R"({ "name": "Figure", "components": [ { "type": "BotHealth", "Health": 150, "PlayerTarget": "." }, { "type": "SelectableAttackTarget" } ] })");
  auto* plain = Find<BotHealth>("/Figure");
  plain->IHealthChangedEvent.Add(nullptr, [&](float health) { Told += format("{} ", health); });
  Hear(plain->DeadEvent, "dead");
  Hear(plain->HeadshotEvent, "head");
  Hear(plain->AfterDeadDamageEvent, "after");
  // 150 - 100 = 50, with no factor for the head. The second shot kills, and here DeadEvent comes
  // before the headshot and the health of 0, unlike with the humanoid health above. The third shot
  // finds him dead and raises only AfterDeadDamageEvent.
  for (int i = 0; i < 3; ++i) plain->OnDamage(Shot(100, "head"));
  EXPECT_EQ(Told, "50 dead head 0 after ");
  EXPECT_EQ(plain->MaxHealth(), 150);
  EXPECT_FALSE(plain->PlayerTarget->IsActive());
}

TEST(AdaptiveHealth, StraysWithinItsShareAndFallsBackWithoutAWeapon) {
  const AdaptiveHealthTableSO::ConfigItem config{
      .HealthMultiplier = 2, .HealthDeviationPercent = 0.25f, .FireContactInterval = 0.1f};
  // A quarter either way of 2 gives 1.5 to 2.5. The draws are random, so it takes many of them to
  // come within 0.05 of both ends.
  std::vector<float> drawn(200);
  std::ranges::generate(drawn, [&] { return config.GetHealthMultiplier(); });
  EXPECT_NEAR(std::ranges::min(drawn), 1.5f, 0.05f);
  EXPECT_NEAR(std::ranges::max(drawn), 2.5f, 0.05f);
  // Without a weapon the multiplier has nothing to multiply and the health falls back to 100. The
  // fire damage is the health over the contact interval: 100 / 0.1 = 1000.
  EXPECT_EQ(config.GetHealth(), 100);
  EXPECT_FLOAT_EQ(config.GetFireDamage(100), 1000);
}

}  // namespace
