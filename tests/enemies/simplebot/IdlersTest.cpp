/*
 * Checks what enemies do before and around a fight: sitting at cards, walking a round, keeping
 * lookout, talking and dying. Most cases open a scene, disturb the man by a player's shot, a blast
 * or a wound, and then wait to see whether he joins the fight. Shots and blasts reach him as game
 * events, raised here by hand, while wounds go through Hit. Hear appends a word to Told each time
 * an event is raised, so one string proves both the order and the number of calls.
 */
#include "core/events/GameEvents.h"
#include "enemies/burning/BotBodyFire.h"
#include "enemies/common/BotEventDetector.h"
#include "enemies/simplebot/BotStartIdle.h"
#include "enemies/simplebot/PatrolBotController.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/simplebot/SimpleBotSetup.h"
#include "enemies/simplebot/SimpleBotSounds.h"
#include "enemies/simplebot/SimplePatrolBot.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "player/character/PlayerHumanoid.h"
#include "tests/enemies/Yard.h"
#include "weapons/grenades/Weapon_BotGrenade.h"

namespace {

// A player who is nothing but a soldier with something in his hands.
class Shooter : public PlayerHumanoid {
 public:
  static void Describe(Type<Shooter>& type) { type.Base<PlayerHumanoid>(); }

 protected:
  // The empty overrides keep the base class from doing its own work at creation, at the start and
  // in each frame, so PlayerUses has to set up what is needed.
  void OnCreate() override {}
  void OnStart() override {}
  void OnFrame() override {}
};

struct Recruit : Yard {
  enum Arms { Shoot, Throw };
  // Announces that the player has used a weapon, without firing anything. Listeners can tell a
  // shot from a throw by what the soldier holds, so the weapon must be in his hands before the
  // event is raised.
  static void PlayerUses(Arms arms) {
    Types::Add<Shooter>();
    Object* soldier = Object::Instantiate(Assets::Load<Object>("humanoid"), {-9, 0, -3}, {});
    auto* player = soldier->Add<Shooter>();
    // Set before Initialize is called through it; with OnCreate empty, the base class does not
    // fill it in then.
    player->Controlled = soldier->Get<Humanoid>();
    player->Controlled->Initialize();
    Object* held = Object::Create("Weapon");
    if (arms == Throw) held->Add<Weapon_BotGrenade>();
    else held->Add<Weapon_Rifle>();
    player->Controlled->EquipController->ForceSelectWeapon(held->Get<Weapon>());
    GameEvents::RaisePlayerShoot(player);
  }
};

TEST_F(Recruit, SitsAtCardsThroughAThrowUntilAShotABlastOrAWound) {
  const std::function<void()> ways[] = {[] { PlayerUses(Shoot); }, [] { GameEvents::RaiseExplosion({}); },
                                        [&] { Hit(Shot(1)); }};
  for (const auto& wake : ways) {
    Open("yard/recruit-at-cards", R"("Bot": { "at": [-3, 0, 2] })");
    const Object* stool = Scenes::FindObject("/A/Stool");
    // A throw must leave him sitting, so this comes before the real disturbance and is followed by
    // 4 quiet seconds.
    PlayerUses(Throw);
    EXPECT_FALSE(Fires(4));
    EXPECT_EQ(Playing(), "Cut.Cards");
    // Found while the cards are still in his hand. The pointer is kept because they are to lie
    // near the ground once he is roused.
    const Object* cards = He->Body->HandLeft->FindDeep("Cards");
    ASSERT_TRUE(cards);
    wake();
    ASSERT_TRUE(Fires(7));
    EXPECT_TRUE(IsAt("/A/Cover"));
    EXPECT_LT(cards->Position().y, 0.3f);
    // The stool has to stay where he sat and not go with him to the cover.
    EXPECT_LT(Distance(stool->Position(), Vec3{-3, 0, 12}), 0.01f);
  }
}

TEST_F(Recruit, KilledAtCardsHeStaysDead) {
  Open("yard/recruit-at-cards", R"("Bot:SimpleBot": { "DamageEvent": [], "DropWeaponOnDead": false })");
  RunFor(1);
  Hit(Shot(200));
  // Listening begins after the fatal shot, so a word in Told could come only from a dead man being
  // woken.
  Hear(He->ExitCutSceneEvent, "woken");
  GameEvents::RaiseExplosion({});
  EXPECT_FALSE(Fires(4));
  EXPECT_EQ(Told, "");
  EXPECT_FALSE(He->Self()->FindDeep("Cards"));
}

TEST_F(Recruit, IsTakenOutOfTheFightAndLeftToAScene) {
  Open("yard/recruit", "", R"({ "name": "Rest", "components": [ { "type": "IdleBotController", "Bot": "/A/Bot" } ] })");
  auto* rest = Find<IdleBotController>("/Rest");
  // The controller has no IdleName yet and must leave him to fight as usual.
  ASSERT_TRUE(Fires()) << "without a pose it does nothing";
  rest->IdleName = "Cards";
  rest->ToIdleState();
  EXPECT_FALSE(Fires(6));
  // This ends the controller's hold but not the cut scene. The blast that follows must not rouse
  // him either, since he now belongs to the scene.
  rest->ToNormalStateWithoutAnim();
  GameEvents::RaiseExplosion({});
  EXPECT_FALSE(Fires(6));
  EXPECT_TRUE(He->IsInCutScene());
}

TEST_F(Recruit, AControllerThatStandsApartWaitsUntilHeHasEntered) {
  // He enters a second late, while the controller is a separate object that is there from the
  // start. It has to wait for him instead of acting at once.
  Open("yard/recruit", R"(":EnemyPost": { "Delay": 1 })",
       R"({ "components": [ { "type": "IdleBotController", "Bot": "/A/Bot", "IdleName": "Cards" } ] })");
  EXPECT_FALSE(Fires(5));
  EXPECT_EQ(Playing(), "Cut.Cards");
  GameEvents::RaiseExplosion({});
  EXPECT_TRUE(Fires(5));

  Open("yard/recruit", R"(":EnemyPost": { "Delay": 1 })",
       R"({ "components": [ { "type": "PatrolBotController", "Bot": "/A/Bot", "WayPoints": ["/Next"] } ] })");
  EXPECT_TRUE(Comes([&] { return IsAt("/Next"); }, 8));
}

TEST_F(Recruit, SetOnFireAtCardsHeBurnsToDeathWhateverHeHears) {
  Open("yard/recruit-at-cards");
  RunFor(1);
  He->Get<BotBodyFire>()->ForceBurn();
  RunFor(0.5f);
  // The blast that would normally wake him arrives half a second into the fire and may not save
  // him: he has to be dead within 4 seconds.
  GameEvents::RaiseExplosion({});
  EXPECT_TRUE(Comes([&] { return !He->IsAlive(); }, 4));
}

TEST_F(Recruit, InTheOpenHeDrawsHisGunAgainAfterAThrowThatWasStopped) {
  Open("yard/recruit", R"("Bot": { "objects": [ { "name": "Grenade", "template": "weapons/bot-grenade" } ] })");
  auto* bot = He->Get<SimpleBot>();
  bot->ActivateGrenadeState();
  ASSERT_TRUE(Comes([&] { return He->WeaponController->Context.IsThrowingAction(); }));
  // Stopped in the middle of the throw, when the gun is out of use. He can fire after Play only if
  // he has taken it up again.
  bot->Stop();
  RunFor(2);
  bot->Play();
  EXPECT_TRUE(Fires(6));
}

TEST_F(Recruit, WalksHisRoundUntilAnythingDisturbsHim) {
  // Unlike the man at cards, one on patrol is roused even by a throw.
  const std::function<void()> ways[] = {[] { PlayerUses(Throw); }, [] { GameEvents::RaiseExplosion({}); },
                                        [&] { Hit(Shot(1)); }};
  for (const auto& wake : ways) {
    Open("yard/recruit-on-patrol");
    for (const char* point : {"From", "To"}) Hear(Find<WayPoint>(format("/A/{}", point))->EnterEvent, point);
    ASSERT_TRUE(Comes([&] { return Told == "To From To "; }));
    EXPECT_TRUE(Player->Hits.empty());
    wake();
    ASSERT_TRUE(Fires(6));
    EXPECT_TRUE(IsAt("/A/Cover"));
    He->Get<PatrolBotController>()->StartPatrol();
    // Just one word is added to the earlier three. So he passed neither point during the fight,
    // and the patrol goes on with the point that was next instead of starting over.
    EXPECT_TRUE(Comes([&] { return Told == "To From To From "; }, 4));
  }
}

TEST_F(Recruit, ALookoutRunsFromPointToPointAndDies) {
  // The delay of 99 seconds keeps the post's own recruit out of the test.
  Open("yard/recruit", R"(":EnemyPost": { "Delay": 99 })",
       R"({ "name": "Lookout", "template": "humanoid", "at": [0, 0, 5], "set": { ":Humanoid": { "_iHealth": "." } },
            "components": [ { "type": "SimplePatrolBot", "Controlled": ".", "TargetPoints": ["/Next", "/A/Cover"], "StayTime": 2, "Health": 120 } ] })");
  auto* lookout = Find<SimplePatrolBot>("/Lookout");
  // He now means the lookout, so that the shared helpers such as IsAt and Hit work on him.
  He = lookout->Controlled;
  for (const char* point : {"/Next", "/A/Cover", "/Next"}) {
    ASSERT_TRUE(Comes([&] { return IsAt(point); }, 6)) << point;
    // He stays 2 seconds at each point; 1.4 falls inside that and leaves room for the moment at
    // which his arrival is noticed.
    EXPECT_FALSE(Comes([&] { return !IsAt(point); }, 1.4f));
  }
  Hear(lookout->OnDamageEvent, "hit");
  Hear(lookout->DeadEventPhysics, "falls");
  Hear(lookout->ConditionEvent, "met");
  // Four shots are fired, yet each event may be told just once: hits on a dead man raise nothing
  // more.
  for (int i = 0; i < 4; ++i) Hit(Shot(50, "head"));
  EXPECT_EQ(Told, "hit falls met ");
  EXPECT_FALSE(Comes([&] { return He->Motion->InProcess(); }, 4));
}

TEST_F(Recruit, ShoutsWhenRousedInTheFightAndAsHeDies) {
  // A chance of 100 with no delay makes his combat lines certain, and -1 rules out the reload
  // lines, so the times below do not depend on luck.
  Open("yard/recruit-at-cards",
       R"("Bot:SimpleBot": { "TeaseFactor": 0 }, "Bot:SimpleBotSounds": { "StartCombatProbability": 100,
    "CombatProbability": 100, "ReloadProbability": -1, "CombatDelayMin": 0, "CombatDelayMax": 0 })");
  auto* voice = He->Get<SimpleBotSounds>();
  auto talks = [&] { return voice->Source->IsPlaying(); };
  EXPECT_FALSE(Comes(talks, 5));
  GameEvents::RaiseExplosion({});
  // No frame has run since the blast, so he must start to shout within the event itself.
  EXPECT_TRUE(talks());
  const double roused = Clock::Game();
  // Waits for the end of the first line and then for the start of the second. The cooldown is thus
  // measured from start to start, not from the end of a line.
  ASSERT_TRUE(Comes([&] { return !talks(); }) && Comes(talks));
  EXPECT_NEAR(Clock::Game() - roused, voice->TalkCooldown, 0.1);
  // He has to be silent before the fatal shot, or a line still playing would pass for his death
  // cry.
  ASSERT_TRUE(Comes([&] { return !talks(); }));
  Hit(Shot(200));
  EXPECT_TRUE(talks());
  ASSERT_TRUE(Comes([&] { return !talks(); }));
  EXPECT_FALSE(Comes(talks, 8));

  // An index without a profile must be reported as an error.
  voice->SelectedProfileIndex = 3;
  voice->OnCombatStart();
  ExpectError("Voice Profile Index = 3 Not Exist");
}

TEST(BotVoices, EachSaysAllItsOwnLinesBeforeItRepeatsOne) {
  auto *young = Assets::Load<BotVoiceProfileSO>("voices/young"),
       *gruff = Assets::Load<BotVoiceProfileSO>("voices/gruff");
  // Each round draws as many lines as there are and must yield every one once, in whatever order.
  // The two voices draw in turn, which would show if they shared their state. The loop counts the
  // young lines only, so both lists need the same length.
  for (int round = 0; round < 5; ++round) {
    BotVoiceProfileSO::Clips youngs, gruffs;
    while (youngs.size() < young->Tease.size()) {
      youngs.push_back(young->GetTease());
      gruffs.push_back(gruff->GetTease());
    }
    EXPECT_TRUE(std::ranges::is_permutation(youngs, young->Tease));
    EXPECT_TRUE(std::ranges::is_permutation(gruffs, gruff->Tease));
  }
  // A voice without combat lines gives back an empty result.
  EXPECT_FALSE(gruff->GetCombat());
}

TEST_F(Recruit, ASceneHearsWhatHeWouldHear) {
  Open("yard/recruit", "", R"({ "name": "Ear", "components": [ { "type": "BotEventDetector" } ] })");
  auto* ear = Find<BotEventDetector>("/Ear");
  Hear(ear->PlayerShootEvent, "shot");
  Hear(ear->ExplosionEvent, "blast");
  // The throw goes unheard, the blast and the shot are told in that order, and a second blast
  // finds the detector switched off.
  PlayerUses(Throw);
  GameEvents::RaiseExplosion({});
  PlayerUses(Shoot);
  ear->SetEnabled(false);
  GameEvents::RaiseExplosion({});
  EXPECT_EQ(Told, "blast shot ");
}

TEST_F(Recruit, HisBodyLosesItsShadowASecondAfterHisDeath) {
  Open("yard/recruit", R"("Bot": { "components": [ { "type": "BotConfigurator", "DisableShadowsOnDead": true } ] })");
  Hit(Shot(200));
  auto lost = [&] { return He->Body->BaseRenderer->CastShadows == ShadowMode::Off; };
  // The shadow has to last for 0.9 seconds and be gone within 0.2 more, that is by 1.1 seconds
  // after the shot.
  EXPECT_FALSE(Comes(lost, 0.9f));
  EXPECT_TRUE(Comes(lost, 0.2f));
}

}  // namespace
