/*
 * Plays a whole bot in a small scene and judges him by the hits that land on an enemy dummy and by
 * the order of his events. Bot::Open builds the scene from JSON, merges a test's settings into it
 * and keeps the references that the tests use. Waits such as Hits run the game until something
 * happens or the time is up, while Told gathers event names into one text to compare. Grenadier
 * puts another bot in his place, who is already in the middle of a throw when its tests begin.
 */
#include "enemies/simplebot/SimpleBot.h"

#include "characters/damage/ArmorDataSO.h"
#include "characters/feedback/DamageNumber.h"
#include "core/events/GameEvents.h"
#include "enemies/burning/BotBodyFire.h"
#include "engine/animation/AimSolver.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/ui/Text.h"
#include "tests/enemies/Yard.h"
#include "weapons/grenades/RigidbodyProjectile.h"
#include "weapons/grenades/Weapon_BotGrenade.h"
#include "weapons/guns/WeaponStand.h"

namespace {

// A bot on his way to a low cover 3 m ahead, and a dummy of the other side 12 m beyond it.
class Bot : public EnemyTest {
 protected:
  // The three texts fill slots in the JSON: inCover goes among the objects below the cover, more
  // among the bot's components, settings among his SimpleBot fields, where it can override the
  // TeaseFactor of 0. Braces of the JSON itself are doubled because format takes single ones as
  // slots.
  void Open(std::string_view settings = "", std::string_view more = "", std::string_view inCover = "") {
    Types::Add<Dummy>();
    Scenes::Open(format(R"({{ "objects": [
      {{ "template": "fx/level-services" }}, {{ "components": [ {{ "type": "Camera" }} ] }},
      {{ "components": [ {{ "type": "NavSurface" }}, {{ "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [20, 1, 20] }} ] }},
      {{ "name": "Cover", "at": [0, 0, 3], "components": [ {{ "type": "WayPoint" }}, {{ "type": "Shelter", "Type": "Sit" }} ], "objects": [ {} ] }},
      {{ "name": "Next", "at": [5, 0, 3], "components": [ {{ "type": "WayPoint" }}, {{ "type": "Shelter", "Type": "Stay" }} ] }},
      {{ "name": "Enemy", "at": [2, 1, 15], "components": [ {{ "type": "BoxCollider" }}, {{ "type": "Dummy" }}, {{ "type": "AttackTarget", "Tag": 0 }} ] }},
      {{ "name": "Bot", "template": "bot", "components": [ {} ],
         "set": {{ ":SimpleBot": {{ "TargetPoint": "/Cover", "TeaseFactor": 0 }}, "": {{ "set": {{ ":SimpleBot": {{ {} }} }} }} }} }} ] }})",
                        inCover, more, settings));
    It = Scenes::FindFirst<SimpleBot>();
    He = It->Controlled;
    Enemy = Scenes::FindFirst<Dummy>();
    Rifle = He->Inventory->Slots[1].Item->Get<Weapon_Rifle>();
    Rifle->Spread = 0;
    Frame::Run();
  }
  // Clears the list first, so that true means a new hit, and the count afterwards starts from this
  // call.
  bool Hits(float seconds = 20) {
    Enemy->Hits.clear();
    return Comes([&] { return !Enemy->Hits.empty(); }, seconds);
  }

  Ref<SimpleBot> It;
  Ref<Dummy> Enemy;
  Ref<Weapon_Rifle> Rifle;
};

TEST_F(Bot, TakesCoverLeansOutFiresReloadsTauntsAndHides) {
  Open(R"("TeaseFactor": 1, "BurstIfTargetHide": false)");
  Rifle->SetBullets(3);
  Hear(He->CombatController->Cover->EnterCoverEvent, "cover");
  He->CombatController->LookOut->LookOutEvent.Add(nullptr, [&](bool out) { Told += out ? "out " : "back "; });
  Hear(Rifle->ShootEvent, "fire");
  Hear(Rifle->EndReloadEvent, "reload");
  Hear(It->TeaseEvent, "taunt");
  ASSERT_TRUE(Comes([&] { return Told.ends_with("back "); }));
  // The three shots leave a single "fire " here: Told shows the order, and the number is checked
  // by the hits below.
  EXPECT_EQ(Told, "cover out fire reload taunt back ");
  ASSERT_EQ(Enemy->Hits.size(), 3u);
  EXPECT_EQ(Enemy->Hits[0].SourceTag, "Bot");

  Told.clear();
  RunFor(30);
  EXPECT_EQ(Told.find("taunt"), std::string::npos);  // once in his life
  // The hits were not cleared with Told, so the first 3 count too and at least 28 must be new.
  EXPECT_GT(Enemy->Hits.size(), 30u);
}

TEST_F(Bot, FiresInBurstsAtWhatDoesNotLeanOut) {
  for (bool bursts : {false, true}) {
    Open(R"("ShootDuration": 2)");
    It->BurstIfTargetHide = bursts;
    ASSERT_TRUE(Hits());
    // Waiting until he is back behind his cover lets the whole lean-out be counted. The accepted
    // ranges, 7 to 13 with bursts and 16 to 22 without, don't overlap, so one way of firing can't
    // pass for the other.
    ASSERT_TRUE(Comes([&] { return !Leans(); }));
    EXPECT_NEAR(double(Enemy->Hits.size()), bursts ? 10 : 19, 3);
  }
}

TEST_F(Bot, WaitsForAnEnemyAndTakesTheNextWhenHeIsGone) {
  Open();
  auto* target = Enemy->Get<AttackTarget>();
  target->Tag = 1;  // his own side
  EXPECT_FALSE(Comes([&] { return Leans(); }, 6));
  target->Tag = 0;
  Object* second = Object::Instantiate(Enemy->Self(), {-4, 1, 20}, {});
  ASSERT_TRUE(Hits());
  EXPECT_TRUE(second->Get<Dummy>()->Hits.empty());
  Object::Destroy(Enemy->Self());
  // Hits() reads Enemy, whose object has just been destroyed, so this wait looks at the second
  // dummy itself.
  EXPECT_TRUE(Comes([&] { return !second->Get<Dummy>()->Hits.empty(); }));
}

TEST_F(Bot, FightsOnAfterEveryKindOfBreakAtAnyMoment) {
  Open(R"("TeaseFactor": 1, "TeaseCount": 1000, "ShelterDuration": 0.2)");
  WayPoint* covers[] = {Scenes::FindObject("/Next")->Get<WayPoint>(), Scenes::FindObject("/Cover")->Get<WayPoint>()};
  for (int round = 0; round < 40; ++round) {
    RunFor(Random::Range(0.f, 5.f));
    // The 40 rounds give each kind of break ten random moments. Whatever was done to him, he must
    // hit the enemy again at the end of the round, or the test stops and prints its number.
    switch (round % 4) {
      case 0:
        It->Stop();
        RunFor(0.5f);
        EXPECT_FALSE(Hits(3));
        It->Play();
        // A second Play on a bot who already runs must do no harm.
        It->Play();
        break;
      case 1:
        It->DisableCombat();
        RunFor(0.5f);
        EXPECT_FALSE(Hits(3));
        It->EnableCombat();
        break;
      case 2:
        // Rounds 2, 6, 10 and 14 give the indices 0, 1, 0 and 1, so he is sent to the other cover
        // each time. If he has arrived before the random wait is over, there is no walk left to
        // interrupt.
        He->GoTo(covers[round / 4 % 2]);
        RunFor(Random::Range(0.f, 3.f));
        if (!He->Motion->InProcess()) break;
        It->Self()->SetActive(false);  // on his way
        Frame::Run();
        It->Self()->SetActive(true);
        break;
      case 3:
        It->Self()->SetActive(false);
        RunFor(0.1f);
        It->Self()->SetActive(true);
        if (Random::Range(0, 2)) It->Play();
        break;
    }
    ASSERT_TRUE(Hits()) << round;
  }
}

TEST_F(Bot, SentOnWhileHeFiresHeTakesAimAnewInHisNextCover) {
  Open(R"("BeforeShootDelay": 1, "ShootDuration": 5, "BurstIfTargetHide": false)");
  ASSERT_TRUE(Hits());
  double aims = 0;
  It->TakeAimEvent.Add(nullptr, [&](float) { aims = Clock::Game(); });
  He->GoTo(Scenes::FindObject("/Next")->Get<WayPoint>());
  RunFor(0.5f);
  ASSERT_TRUE(Hits());
  // The last aim must lie nearly the whole BeforeShootDelay of 1 s before the hit. A bot who
  // carried his old aim into the new cover would fire sooner.
  EXPECT_GT(Clock::Game() - aims, 0.8);
}

TEST_F(Bot, ServesTheMountedWeaponOfHisFirstCover) {
  Open(R"("ShootAllBullets": true)", "", R"({ "at": [0, 1, 1],
    "components": [ { "type": "WeaponStand", "TargetWeapon": "Gun", "WeaponPivot": "Gun", "AngleLimit": [20, 40] } ],
    "objects": [ { "name": "Gun", "template": "weapons/rifle" } ] })");
  auto* gun = Scenes::FindFirst<WeaponStand>()->TargetWeapon->Get<Weapon_Rifle>();
  ASSERT_TRUE(Comes([&] { return gun->Bullets() == 0; }));
  EXPECT_GT(Enemy->Hits.size(), 25u);
  EXPECT_LT(Angle(gun->Self()->Forward(), Enemy->Self()->Position() - gun->Self()->Position()), 0.5f);
  EXPECT_EQ(Rifle->Bullets(), 30);

  It->ForceKill();
  // Seen from the gun at (0, 1, 4), the enemy jumps from about 10 degrees on one side to 20 on the
  // other. A gun still served by the dead bot would turn after him by far more than the half
  // degree allowed.
  Enemy->Self()->SetPosition({-4, 1, 15});
  const Vec3 aim = gun->Self()->Forward();
  RunFor(1);
  EXPECT_LT(Angle(gun->Self()->Forward(), aim), 0.5f);
}

TEST_F(Bot, FiresAMountedWeaponThatHasNoMagazine) {
  // Derives straight from Weapon and so has no bullets to run out, although ShootAllBullets is
  // set. More than one pull shows that he ends one spell of fire and begins another.
  struct Torch : Weapon {
    int Pulls = 0;
    void OnActionStart() override { ++Pulls; }
    void OnActionPress() override {}
    void OnActionEnd(bool) override {}
    void OnGrip() override {}
    void OnUnGrip() override {}
    static void Describe(Type<Torch>& type) { type.Base<Weapon>(); }
  };
  Types::Add<Torch>();
  Open(R"("ShootAllBullets": true)", "",
       R"({ "name": "Stand", "components": [ { "type": "WeaponStand", "WeaponPivot": "Gun" } ],
    "objects": [ { "name": "Gun" } ] })");
  auto* stand = Scenes::FindFirst<WeaponStand>();
  Torch* torch = stand->WeaponPivot->Add<Torch>();
  torch->WeaponOnStand = true;
  stand->TargetWeapon = torch;
  EXPECT_TRUE(Comes([&] { return torch->Pulls > 1; }));
}

TEST_F(Bot, OnlyTheWeaponInHisHandsCastsAShadow) {
  Open();
  auto shadow = [&](int slot) {
    return He->Inventory->Slots[size_t(slot)].Item->Self()->Find("Body")->Get<engine::Renderer>()->CastShadows;
  };
  EXPECT_EQ(shadow(0), engine::ShadowMode::Off);
  EXPECT_EQ(shadow(1), engine::ShadowMode::On);
}

TEST_F(Bot, GivesHisDifficultyToEveryWeaponThatHeDraws) {
  Open(R"("PlayOnStart": false)");
  It->ApplyDifficulty(1, 9, 9);
  // The second call must replace the first, not multiply it: the spread factor ends at 2, not 18.
  // The weapon in slot 0 gets its damage factor of 3 although it is drawn only later.
  It->ApplyDifficulty(1, 2, 3);
  EXPECT_EQ(Rifle->SpreadMultiplier, 2);
  He->EquipController->ForceSelectWeapon(0);
  EXPECT_EQ(He->EquipController->SelectedWeapon()->DamageMultiplier, 3);
}

TEST_F(Bot, WeighsEachHit) {
  Open(
      R"("Health": 900, "Ignition": ".", "DamageClamp": { "Entries": [ { "DamageType": { "_types": ["heavy"] }, "MinHits": 30 } ] })",
      R"({ "type": "BotBodyFire", "Bot": "." })");
  ArmorAbsorptionTableSO table;
  table.Items = {{DamageTypes::Shotgun, 0.5f}};
  ArmorDataSO armor;
  armor.AbsorptionTable = &table;
  It->Armor = &armor;
  DamageData touch = Shot(1, "head", DamageTypes::Fire);
  touch.Phase = DamageData::DamagePhase::Contact;
  // A head hit counts 2.25 times, so 20 costs 45, but an explosion at the head gets no such
  // factor. The clamp for heavy damage cuts 500 to 900 / 30 = 30 before the head factor makes it
  // 67.5, and the armor halves the shotgun's 20. All six cost 192.5 together, so he outlives them
  // with his 900.
  for (auto& [hit, lost] : {std::pair{Shot(20), 20.f},
                            {Shot(20, "head"), 45},
                            {Shot(20, "head", DamageTypes::Explosion), 20},
                            {Shot(500, "head", DamageTypes::Heavy), 67.5f},
                            {Shot(20, "chest", DamageTypes::Shotgun), 10},
                            {touch, 30}}) {
    float before = It->Health();
    EXPECT_EQ(hit.HitObject->Get<IDamageable>()->OnDamage(hit), DamageResult::Applied);
    EXPECT_NEAR(before - It->Health(), lost, 0.01f) << hit.Type.Key;
  }
  It->DisableReceiveDamage();
  // With damage switched off, even ForceKill must leave him alive.
  It->ForceKill();
  EXPECT_TRUE(It->IsAlive());
}

TEST_F(Bot, MayBeKeptAlive) {
  Open(R"("MinimumHealth": 10)");
  int reached = 0;
  It->MinimumHealthReachedEvent.Add(nullptr, [&] { ++reached; });
  // From 100 the first shot leaves 30, the second would go below zero and is held at 10, and the
  // third changes nothing. The event must therefore come once, not with each shot that meets the
  // limit.
  for (int i = 0; i < 3; ++i) It->OnDamage(Shot(70));
  EXPECT_EQ(It->Health(), 10);
  EXPECT_EQ(reached, 1);
}

TEST_F(Bot, DiesOnceAndFallsWithTheShot) {
  for (bool drops : {true, false}) {
    Open();
    It->DropWeaponOnDeadProbability = drops ? 100 : 0;
    Told.clear();
    Hear(It->DamageEvent, "damage");
    Hear(It->HeadshotEvent, "headshot");
    Hear(GameEvents::ActorHeadshotted, "all:headshot");
    Hear(It->DeadEvent, "dead");
    Hear(GameEvents::ActorDead, "all:dead");
    Hear(It->ConditionEvent, "condition");
    Hear(It->IHealthChangedEvent, "health");
    ASSERT_TRUE(Hits());
    // Taken before the shot, so that the fall can be measured along x, the way the shot pushes
    // him.
    Vec3 head = He->Body->Head->Position();
    DamageData shot = Shot(44.2f, "head");  // leaves less than 1
    shot.Direction = {1, 0, 0};
    shot.Point = head;
    shot.Impulse = 100;
    // At the head 44.2 becomes 99.45, which leaves 0.55 of his 100. A rest below 1 already counts
    // as death, so the same shot again must be rejected and add no events.
    It->OnDamage(shot);
    EXPECT_EQ(It->OnDamage(shot), DamageResult::Rejected);
    EXPECT_EQ(Told, "damage headshot all:headshot dead all:dead condition health ");
    EXPECT_TRUE(It->IsComplete() && !It->SelfTarget->IsActive());

    // Play must not bring a dead bot back into the fight.
    It->Play();
    EXPECT_FALSE(Hits(5));
    EXPECT_NEAR(He->Body->Head->Position().y, 0.2f, 0.2f);
    EXPECT_GT(He->Body->Head->Position().x, head.x + 0.3f);
    EXPECT_EQ(Rifle->Self()->IsBelow(He->Self()), !drops);
    EXPECT_NEAR(Rifle->Self()->Position().y, 0.2f, 0.4f);
  }
}

TEST_F(Bot, ShowsEachHitAsANumber) {
  Open();
  struct Case {
    DamageData Hit;
    const char* Text;
    Color Shade;
  };
  Color usual = Assets::Load<Object>("fx/damage-number")->GetInChildren<Text>(true)->Color;
  // Halves are rounded to the even number: 2.5 shows 2 and 3.5 shows 4. Head hits show the amount
  // after the factor of 2.25, so 4 gives 9 and 100 gives 225, even though he has less health than
  // that left.
  for (const Case& each : {Case{Shot(2.5f), "-2", usual},
                           {Shot(3.5f), "-4", usual},
                           {Shot(4, "head"), "-9", {1, 0.92156863f, 0.015686275f}},
                           {Shot(100, "head"), "-225", {1, 0, 0}}}) {
    It->OnDamage(each.Hit);
    auto* text = Scenes::FindFirst<DamageNumber>()->Self()->GetInChildren<Text>();
    EXPECT_EQ(text->Value, each.Text);
    EXPECT_EQ(text->Color, each.Shade);
    // The old number needs time to go, or FindFirst could return it in place of the next one.
    RunFor(1);
  }
}

TEST_F(Bot, ShowsASignWhileHeReloads) {
  Open();
  Rifle->SetBullets(1);
  Object* sign = He->Self()->Find("Overhead/Sign");
  ASSERT_TRUE(Comes([&] { return sign->Active(); }));
  EXPECT_TRUE(He->WeaponController->IsReloading());
  EXPECT_LT(Distance(sign->Position(), He->Body->Head->Position() + Vec3::Up * 0.55f), 0.1f);
  EXPECT_LT(Angle(sign->Forward(), sign->Position()), 1);  // the camera stands at the origin
  EXPECT_TRUE(Comes([&] { return !sign->Active(); }, 3));
}

TEST_F(Bot, CatchesFireFromALongTouchAndBurnsToDeath) {
  Open(R"("Ignition": ".")", R"({ "type": "BotBodyFire", "Bot": ".", "DeathAnimations": [ { "Name": "Burning" } ] })");
  BotBodyFire& fire = *It->Ignition;
  DamageData flame = Shot(0.1f, "chest", DamageTypes::Fire);
  flame.Phase = DamageData::DamagePhase::Contact;
  auto touch = [&](int tenths) {
    while (tenths-- > 0) It->OnDamage(flame), Frame::Run(5);
  };
  // Ten touches, a rest and 14 more don't light him, yet 2 further ones do. Touches add up only
  // while they follow closely: without the cooling, the 24 would have been more than the 16 that
  // suffice.
  touch(10);
  RunFor(2);  // he cools off
  touch(14);
  EXPECT_FALSE(fire.IsBurning());
  touch(2);
  EXPECT_TRUE(fire.IsBurning());
  EXPECT_FALSE(It->BrainIsRun());
  ASSERT_TRUE(Comes([&] { return !It->IsAlive(); }, 4));
  EXPECT_FALSE(Rifle->Self()->IsBelow(He->Self()));

  int ticks = 0;
  fire.BurnTick.Add(nullptr, [&] { ++ticks; });
  RunFor(3);
  EXPECT_FALSE(fire.IsBurning());
  EXPECT_NEAR(ticks, 20, 1);
}

// He carries a grenade in place of his pistol, and is told to throw it.
class Grenadier : public Bot {
 protected:
  // The bot is made from the template by hand, so that the pistol is gone and the grenade in place
  // before he runs his first frame. He therefore lacks what the scene had set, and TargetPoint and
  // TeaseFactor are given again. Rifle still refers to the destroyed bot's gun, which is why these
  // tests tell his fire by the type of the hit. Each begins with the throw under way and the bot
  // leaning out.
  void SetUp() override {
    Open();
    Object* bot = Object::Instantiate(Assets::Load<Object>("bot"));
    Object::DestroyNow(It->Self());
    Object::DestroyNow(bot->FindDeep("Pistol"));
    Grenade = Object::Instantiate(Assets::Load<Object>("weapons/bot-grenade"), bot)->Get<Weapon_BotGrenade>();
    It = bot->Get<SimpleBot>();
    He = It->Controlled;
    It->TargetPoint = Scenes::FindObject("/Cover")->Get<WayPoint>();
    It->TeaseFactor = 0;
    Frame::Run();
    It->ActivateGrenadeState();
    ASSERT_TRUE(Comes([&] { return Grenade->ThrowingAction() && Leans(); }));
  }
  static bool Thrown() { return Scenes::FindFirst<GrenadeFuse>(); }

  Ref<Weapon_BotGrenade> Grenade;
};

TEST_F(Grenadier, ThrowsOnceAndGoesBackToHisGun) {
  // The throw must come between 1.2 s and 2.7 s from the start of the test.
  EXPECT_FALSE(Comes(Thrown, 1.2f));
  EXPECT_TRUE(Comes(Thrown, 1.5f));
  EXPECT_TRUE(Comes([&] { return !Enemy->Hits.empty() && Enemy->Hits.back().Type == DamageTypes::RifleLight; }));
}

TEST_F(Grenadier, KilledWithItInHisHandHeThrowsNothing) {
  It->ForceKill();
  // Comes waits the full 3 s when nothing is thrown, and by then the grenade object itself must be
  // gone.
  EXPECT_FALSE(Comes(Thrown, 3) || Grenade);
}

TEST_F(Grenadier, StoppedAtAnyMomentAndSetGoingAtOnceHeTakesUpHisGun) {
  // Stop interrupts the throw ordered at the end of the round before, so the 27 rounds try moments
  // 0.15 s apart; the first interrupts the throw from SetUp. A failure that prints 0.6 was thus
  // stopped 0.45 s after its order.
  for (float after = 0; after < 4; after += 0.15f) {
    It->Stop();
    It->Play();
    Enemy->Hits.clear();
    ASSERT_TRUE(Comes([&] { return !Enemy->Hits.empty() && Enemy->Hits.back().Type == DamageTypes::RifleLight; }))
        << after;
    It->ActivateGrenadeState();
    RunFor(after);
  }
}

TEST_F(Grenadier, StoppedHePutsItAway) {
  It->Stop();
  EXPECT_FALSE(Comes(Thrown, 3) || He->EquipController->SelectedWeapon());
}

}  // namespace
