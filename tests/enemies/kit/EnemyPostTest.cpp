/*
 * Sends bots to the posts of a level and checks what a level's author sets on a post: the delay or
 * the bot to wait for, the kind of cover, the moves to other posts and what sets them off. Further
 * tests cover what the player sees of him, such as the glint before a burst, the looks after a
 * hit, his fall and his burning. Many tests run for both kinds of bot, which have to behave alike
 * although they are built differently. Times and distances count from the post, at which the bot's
 * own place is relative.
 */
#include "enemies/burning/IgnitionHandler.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/simplebot/SimpleBotSetup.h"
#include "engine/physics/Physics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "world/explosives/ExplodingObject.h"
// Last, for the short names that it brings.
#include "tests/enemies/Yard.h"

namespace {

using Kit = Yard;
// A simple bot and a humanoid one. Tests that loop over both reach them through the same members
// of the fixture.
constexpr const char* Kinds[] = {"yard/recruit", "yard/rifleman"};

TEST_F(Kit, EntersAfterHisDelayRunsToHisPostFightsAndIsMetWhenDead) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind, R"(":EnemyPost": { "Cover": "Low", "Delay": 1 }, "Bot": { "at": [-4, 0, 2] })");
    Hear(Post->ConditionEvent, "met");
    RunFor(0.8f);
    EXPECT_FALSE(He->Self()->Active());
    EXPECT_FALSE(Post->IsComplete());
    ASSERT_TRUE(Fires(8));
    EXPECT_LT(Distance(He->Self()->Position(), Vec3{0, 0, 10}), 0.1f);
    // Leaves him a single point: wounded to the last, he still doesn't meet the post's condition.
    // The next point does.
    Hit(Shot(He->Health()->Health() - 1));
    EXPECT_EQ(Told, "");
    Hit(Shot(1));
    EXPECT_EQ(Told, "met ");
    EXPECT_TRUE(Post->IsComplete());
    EXPECT_FALSE(Fires(6));
  }
}

TEST_F(Kit, ShowsHimselfAsHisCoverSays) {
  struct Case {
    const char* Cover;
    bool Hides;
    // The sign is that of x, so that head.x * Side is positive on the right side for either
    // corner: at -1 the head must be left of -0.3. Zero skips the check.
    float Side;  // at which the player sees him come out
  };
  for (const char* kind : Kinds)
    for (Case each : {Case{"Open", false, 0},
                      {"Kneeling", true, 0},
                      {"Low", true, 0},
                      {"CornerLeft", true, -1},
                      {"CornerRight", true, 1}}) {
      SCOPED_TRACE(format("{} {}", kind, each.Cover));
      Open(kind, format(R"(":EnemyPost": {{ "Cover": "{}" }})", each.Cover));
      ASSERT_TRUE(Fires(4));
      if (each.Side) {
        EXPECT_GT(He->Body->Head->Position().x * each.Side, 0.3f);
      }
      // In an open post he must not hide within 30 s; in any other he has to go back at some time.
      EXPECT_EQ(Comes([&] { return !Leans(); }, 30), each.Hides);
    }
}

TEST_F(Kit, TheFallenShieldNobody) {
  Open(Kinds[0], R"(":EnemyPost": { "Cover": "Open" })");
  ASSERT_TRUE(Fires(4));
  // Looks straight down from 3 m above his chest. The chest is looked up at each call, so the ray
  // follows him as he falls.
  auto stopsShots = [this] {
    engine::RayHit hit;
    return engine::Physics::Raycast(He->Self()->FindDeep("chest")->Position() + Vec3::Up * 3, -Vec3::Up, hit, 5) &&
           hit.Self()->IsBelow(He->Self());
  };
  Hit(Shot(100));
  // After a second his body still stops shots; after two it no longer does.
  RunFor(1);
  EXPECT_TRUE(stopsShots());
  RunFor(1);
  EXPECT_FALSE(stopsShots());
}

TEST_F(Kit, RunsRoundABarrel) {
  // He starts 6 m to the side of his post with the barrel halfway, right on the straight line
  // between the two.
  Open(Kinds[0], R"("Bot": { "at": [-6, 0, 0] })",
       R"({ "name": "Barrel", "template": "props/barrel-explosive", "at": [-3, 0, 10] })");
  float nearest = 9;
  // The condition also measures: it runs as time goes on and keeps the least distance to the
  // barrel's middle until he has arrived.
  EXPECT_TRUE(Comes(
      [&] {
        nearest = std::min(nearest, Distance(He->Self()->Position(), Vec3{-3, 0, 10}));
        return Post->HasArrived();
      },
      8));
  EXPECT_GT(nearest, 0.6f);
}

TEST_F(Kit, StaysOnALedgeWhereNobodyCouldWalk) {
  for (const char* kind : Kinds) {
    // The floor to walk on is far below. He must stay where he was put and not be drawn down to
    // it.
    Open(kind, R"("": { "at": [0, 2.6, 10] })");
    ASSERT_TRUE(Fires(4));
    EXPECT_NEAR(He->Self()->Position().y, 2.6f, 0.01f) << kind;
  }
}

constexpr std::string_view Surroundings =
    R"({ "name": "Wall", "template": "enemy/parts/post", "at": [4, 0, 12], "set": { ":EnemyPost": { "Cover": "Low" } } },
  { "name": "Barrel", "template": "props/barrel-explosive", "at": [-9, 0, 18] }, { "name": "Gas", "template": "props/gas-cylinder", "at": [-9, 0, 2] },
  { "name": "B", "template": "enemy/yard/recruit", "at": [-6, 0, 10], "set": { "Bot:SimpleBot": { "PlayOnStart": false } } })";

TEST_F(Kit, MovesOnWhenItIsTimeAndFiresFromThere) {
  struct Case {
    const char* Upon;
    std::function<void()> Happens;
  };
  // Each text is pasted behind "To" in the move, and Happens then brings about what it names. "."
  // is the bot himself, who moves on when he is hit; with no "Upon" he goes on without a cause
  // from outside.
  const Case cases[] = {{R"(, "Upon": "/B")", [] { Find<SimpleBot>("/B/Bot")->ForceKill(); }},
                        {R"(, "Upon": "/Barrel")", [] { Find<ExplodingObject>("/Barrel")->Explode(); }},
                        {R"(, "Upon": "/Gas")", [this] { Find<IDamageable>("/Gas")->OnDamage(Shot(1)); }},
                        {R"(, "Upon": ".")", [this] { Hit(Shot(1)); }},
                        {"", [] {}}};
  for (const char* kind : Kinds)
    for (const Case& each : cases) {
      SCOPED_TRACE(format("{}{}", kind, each.Upon));
      Open(
          kind,
          format(
              R"(":EnemyPost": {{ "Cover": "Low", "Moves": [ {{ "To": "/Wall"{} }} ] }}, "Bot": {{ "at": [-4, 0, 2] }})",
              each.Upon),
          Surroundings);
      ASSERT_TRUE(Fires());
      // He must still be at his first post after his first shots, or the cause below would prove
      // nothing.
      EXPECT_TRUE(IsAt("/A/Cover"));
      each.Happens();
      ASSERT_TRUE(Comes([this] { return IsAt("/Wall/Cover"); }, 8));
      EXPECT_TRUE(Fires());
      EXPECT_TRUE(IsAt("/Wall/Cover"));
    }
}

TEST_F(Kit, WhatHappensBeforeHeHasComeSendsHimOnFromHisPost) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(
        kind,
        R"(":EnemyPost": { "Delay": 1, "Moves": [ { "To": "/Wall", "Upon": "/Barrel" } ] }, "Bot": { "at": [-4, 0, 2] })",
        Surroundings);
    // The barrel blows up within his delay, before he has even appeared. The post has to remember
    // it: he first comes to his own cover and goes on from there.
    Find<ExplodingObject>("/Barrel")->Explode();
    EXPECT_TRUE(Comes([this] { return IsAt("/A/Cover"); }, 8));
    EXPECT_TRUE(Comes([this] { return IsAt("/Wall/Cover"); }, 8));
  }
}

TEST_F(Kit, WhatHappensWhileHeBurnsSendsHimOnAfterwards) {
  Open("yard/rifleman", R"(":EnemyPost": { "Cover": "Low", "Moves": [ { "To": "/Wall", "Upon": "/Barrel" } ] })",
       Surroundings);
  ASSERT_TRUE(Fires());
  // He can't obey while he burns, so the explosion must be kept until the fire has gone out.
  He->Get<IgnitionHandler>()->Burn(0.5f);
  Find<ExplodingObject>("/Barrel")->Explode();
  EXPECT_TRUE(Comes([this] { return IsAt("/Wall/Cover"); }, 8));
}

TEST_F(Kit, TwoWhomOneDeathSendsToOnePlaceDoNotShareIt) {
  constexpr std::string_view moves =
      R"(":EnemyPost": { "Cover": "Low", "Moves": [ { "To": "/Wall", "Upon": "/B" } ] })";
  Open("yard/rifleman", moves,
       format(R"({}, {{ "name": "C", "template": "enemy/yard/rifleman", "at": [7, 0, 10], "set": {{ {} }} }})",
              Surroundings, moves));
  ASSERT_TRUE(Fires());
  Find<SimpleBot>("/B/Bot")->ForceKill();
  RunFor(8);
  const Vec3 wall = Find<EnemyPost>("/Wall")->Self()->Position(), his = He->Self()->Position(),
             others = Find<EnemyPost>("/C")->Bot->Self()->Position();
  // One of the two has the place, no matter which. The other must be more than 1.5 m away from
  // him.
  EXPECT_LT(std::min(Distance(his, wall), Distance(others, wall)), 1);
  EXPECT_GT(Distance(his, others), 1.5f);
}

TEST_F(Kit, SetsOffOnceTheOtherHasArrived) {
  Open(
      Kinds[0], R"(":EnemyPost": { "After": "/C", "Delay": 0.5 })",
      R"({ "name": "C", "template": "enemy/yard/recruit", "at": [6, 0, 10], "set": { "Bot": { "at": [-4, 0, 4] } } })");
  const Ref<EnemyPost> other = Find<EnemyPost>("/C");
  ASSERT_TRUE(Comes([&] { return other->HasArrived(); }, 8));
  // The half second counts from the other's arrival and not from the start of the level: he is
  // still absent at that moment and there 0.6 s later.
  EXPECT_FALSE(He->Self()->Active());
  RunFor(0.6f);
  EXPECT_TRUE(He->Self()->Active());
}

TEST_F(Kit, FiresWhileHeWalksIn) {
  Open("yard/rifleman", R"(":EnemyPost": { "WalksIn": true }, "Bot": { "at": [-6, 0, 4] })");
  ASSERT_TRUE(Fires(2));
  // Still on the move after the first shots, so he didn't fire them from his post.
  EXPECT_TRUE(He->Motion->IsMoving());
  ASSERT_TRUE(Comes([this] { return IsAt("/A/Cover"); }, 8));
  EXPECT_TRUE(Fires());
}

TEST_F(Kit, TellsTheAuthorWhenNoWayLeadsToHisPost) {
  for (const char* kind : Kinds) {
    // The post is 4 m up and the bot starts 4 m below it, on the ground. The message must come
    // once and not with each new attempt to find a way.
    Open(kind, R"("": { "at": [0, 4, 10] }, "Bot": { "at": [3, -4, 0] })");
    RunFor(1);
    EXPECT_EQ(Logged.Count("No way leads"), 1) << kind;
    ExpectError("No way leads");
  }
}

TEST_F(Kit, GlintsBeforeEachBurstAndNotOnceHeIsDead) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind, R"(":EnemyPost": { "Cover": "Low" })");
    auto glints = [&] { return !Gun->Self()->Find("Glint")->Get<ParticleEffect>()->Particles().empty(); };
    Hear(Gun->ShootEvent, "fire");
    ASSERT_TRUE(Comes(glints, 3));
    // He is already leaning out when the gun glints, so the player can see the warning. The shot
    // follows between 0.5 and 0.8 s later.
    EXPECT_TRUE(Leans());
    EXPECT_FALSE(Comes([&] { return !Told.empty(); }, 0.5f));
    EXPECT_TRUE(Comes([&] { return !Told.empty(); }, 0.3f));
    EXPECT_FALSE(glints());
    // Kills him during the glint before a later burst. One frame lets that glint go out; after
    // that none may follow.
    ASSERT_TRUE(Comes(glints));
    Hit(Shot(200));
    Frame::Run();
    EXPECT_FALSE(Comes(glints, 2));
  }
}

TEST_F(Kit, AHitAHeadshotAndAKillEachShowInTheirOwnFrame) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind);
    ASSERT_TRUE(Fires());
    const SkinnedMeshRenderer& body = *He->Body->BaseRenderer;
    // Every bone that his body's mesh needs must be in his own figure; a bone left over from
    // elsewhere wouldn't follow his movements.
    EXPECT_EQ(std::ranges::count_if(body.Bones, [&](Ref<Object> bone) { return bone && bone->IsBelow(He->Self()); }),
              std::ssize(body.Mesh->Bones()));
    const Object *headgear = He->Self()->FindDeep("Headgear"), *bar = He->Self()->Find("Overhead/Health/Bar");
    auto look = [&] { return body.SharedMaterial()->Name(); };
    EXPECT_FALSE(bar->Active());

    const Vec3 head = He->Body->Head->Position();
    Hit(Shot(10));
    EXPECT_EQ(look(), "hit");
    // The jolt moves his head at once and has worn off a second later, together with the "hit"
    // look.
    EXPECT_GT(Distance(He->Body->Head->Position(), head), 0.05f);
    RunFor(1);
    EXPECT_EQ(look(), "living");
    EXPECT_LT(Distance(He->Body->Head->Position(), head), 0.04f);
    EXPECT_TRUE(bar->Active());

    Hit(Shot(10, "head"));
    EXPECT_EQ(look(), "headshot");
    Clock::SetScale(0);  // the jolt must not add up while the game is paused
    Frame::Run();
    const Vec3 chin = He->Body->Head->Forward();
    // With time standing still, the first frame shows the jolt and the next five must leave the
    // head where it is. A jolt added to the last pose in each frame would turn it further and
    // further.
    for (int frame = 0; frame < 5; ++frame) Frame::Run();
    EXPECT_LT(Angle(He->Body->Head->Forward(), chin), 0.5f);
    Clock::SetScale(1);
    Hit(Shot(50, "head"));
    // The deadly shot is a headshot too, and the kill's look wins. It gives way to the usual one
    // while he falls, and he turns "dead" in the second after that.
    EXPECT_EQ(look(), "kill");
    RunFor(0.5f);
    EXPECT_EQ(look(), "living") << "his fall is to be seen";
    RunFor(1);
    EXPECT_EQ(look(), "dead");
    EXPECT_FALSE(headgear->IsBelow(He->Self()));
    EXPECT_FALSE(bar->Active());
  }
}

TEST_F(Kit, FiresPastHisComrades) {
  Open(
      "yard/rifleman", R"("Bot/Gun:Weapon_Rifle": { "Spread": 0 })",
      R"({ "name": "B", "template": "enemy/yard/recruit", "at": [0, 0, 7], "set": { "Bot/Gun:Weapon_Rifle": { "Bullets": 0, "BulletMax": 0 } } })");
  EXPECT_TRUE(Fires(4));
  RunFor(10);
  EXPECT_EQ(Find<IAlive>("/B/Bot")->Health(), Find<IAlive>("/B/Bot")->MaxHealth());
}

TEST_F(Kit, AGunThatHeIsHandedGlintsToo) {
  Open("yard/rifleman", R"("Bot/Gun": { "active": false },
    "Bot:HBotHandler": { "UseDefaultEquipment": true, "DefaultEquipment": { "PrimaryWeapon": "enemy/parts/rifle" } })");
  ASSERT_TRUE(Fires());
  // Looked up on the weapon that he has selected, because the gun he came with is switched off.
  const auto* glint = He->EquipController->SelectedWeapon()->Self()->Find("Glint")->Get<ParticleEffect>();
  EXPECT_TRUE(Comes([&] { return glint->IsPlaying(); }, 10));
}

TEST_F(Kit, KeepsAPaintOfHisOwnThroughHits) {
  Open("yard/recruit",
       R"("Bot": { "components": [ { "type": "BotConfigurator", "RenderedsForMaterialSwap": ["Model/Body"],
    "SwappedMaterials": ["materials/fx/burnt", "materials/fx/debris"] } ] })");
  auto* looks = He->Get<BotConfigurator>();
  EXPECT_EQ(looks->GetSelectedMaterialIndex(), -1);
  looks->SetRandomMaterial();
  const int drawn = looks->GetSelectedMaterialIndex();
  ASSERT_GE(drawn, 0);
  Hit(Shot(1));
  // If this hit took the look of the first one for his own paint, he would be left with it for
  // good.
  Hit(Shot(1));  // while he is lit up
  RunFor(0.5f);
  EXPECT_EQ(looks->GetSelectedMaterialIndex(), drawn);
  // The headgear isn't among the parts to be painted and must have gone back to its usual look.
  EXPECT_EQ(He->Self()->FindDeep("Headgear")->Get<Renderer>()->SharedMaterial()->Name(), "living");
}

TEST_F(Kit, SetOnFireHeFiresWildlyForASecond) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind, R"("Bot/Gun:Weapon_Rifle": { "Spread": 0, "UseMuzzleAimAngleLimit": false })");
    // Waits for a pause, so that the bullets counted below are those that he fires while burning.
    ASSERT_TRUE(Fires() && Comes([&] { return !He->Input->Shooting; }));
    const int before = Gun->Bullets();
    Player->Hits.clear();
    He->Get<IgnitionHandler>()->Burn(-1);
    RunFor(2);
    // FireRate is per minute, so a sixtieth of it is one second of fire. He burns for the whole 2
    // s but stops shooting after the first. With no spread, the misses must come from his
    // flailing.
    EXPECT_NEAR(before - Gun->Bullets(), Gun->FireRate / 60, 1);
    EXPECT_LT(std::ssize(Player->Hits), before - Gun->Bullets());
  }
}

TEST_F(Kit, FallsWhereHeLeanedOutAndComesToRest) {
  for (const char* kind : Kinds) {
    SCOPED_TRACE(kind);
    Open(kind, R"(":EnemyPost": { "Cover": "CornerLeft" })");
    ASSERT_TRUE(Fires());
    Vec3 last = He->Body->SpineMid->Position();
    Hit(Shot(500));
    for (int frame = 0; frame < 200; ++frame) {
      Frame::Run();
      const Vec3 now = He->Body->SpineMid->Position();
      // The exchange hands over the place of the frame before and stores the new one. A jump of 15
      // cm in one frame fails the test, and in the last 20 of the 200 frames he may not stir by
      // more than 5 mm.
      ASSERT_LT(Distance(now, std::exchange(last, now)), frame < 180 ? 0.15f : 0.005f) << frame;
    }
    EXPECT_LT(last.y, 0.6f);
  }
}

}  // namespace
