/*
 * Follows a rifleman through his states: going to cover, fighting, waiting, idling, burning and
 * dying. Orders reach him through the handler, while hits, explosions and fire come from outside,
 * often in the middle of something else. After most of these a test waits for him to fire again,
 * which shows that no order or interruption has left him stuck. The last test turns to the list of
 * targets that steers his aim during bursts.
 */
#include "characters/animation/AnimatorEventsListener.h"
#include "core/events/GameEvents.h"
#include "enemies/burning/IgnitionHandler.h"
#include "enemies/humanoidbot/HumanoidBotTargetSetter.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "tests/enemies/Rifleman.h"

namespace {

using StateBot = Rifleman;

TEST_F(StateBot, GoesToHisNextCoverInEveryWayAndFightsThere) {
  struct Case {
    void (HBotHandler::*Order)(WayPoint*);
    float Least, Most;  // seconds for 5 m
  };
  // The spans don't overlap, so the time alone tells the three ways apart: a run takes at most 2.6
  // s for the 5 m and a walk at least 2.7 s.
  for (Case each : {Case{&HBotHandler::GoToTeleport, 0, 0.3f},
                    {&HBotHandler::GoToRun, 1.2f, 2.6f},
                    {&HBotHandler::GoToWalk, 2.7f, 4.5f}}) {
    Open();
    ASSERT_TRUE(Fires());
    (Handler.Get()->*each.Order)(Find<WayPoint>("/Next"));
    const double start = Clock::Game();
    // Forgets the hits from before the order, so that the check below speaks only of the way: he
    // must not fire until he is there.
    Player->Hits.clear();
    ASSERT_TRUE(Comes([&] { return IsAt("/Next"); }, each.Most));
    EXPECT_GE(Clock::Game() - start, each.Least);
    EXPECT_TRUE(Player->Hits.empty());
    EXPECT_TRUE(Fires(3));
  }
}

TEST_F(StateBot, FiresAsHeWalksOnlyAtWhatLiesAhead) {
  for (bool towards : {true, false}) {
    // From 8 m behind his post he walks with the player ahead of him; from 8 m to the side the
    // player lies far off his path. The doubled braces are those that format leaves as single ones
    // in the JSON.
    Open(format(
        R"("Bot": {{ "at": [{}, 0, {}], "turn": [0, {}, 0] }}, "Bot/States:HumanoidBotGoToModule": {{ "CanWhileShoting": true }},
                   "Bot:HBotHandler": {{ "InitContext": {{ "MoveMode": "Walk" }} }})",
        towards ? 0 : 8, towards ? 8 : 0, towards ? 180 : -90));
    Handler->SetAimToPlayer();
    EXPECT_EQ(Fires(3), towards);
    // In the first case this shows that he fired on the way and not from his post; in the second,
    // that he was still walking when the 3 s were over.
    EXPECT_TRUE(He->Motion->IsMoving());
  }
}

TEST_F(StateBot, WaitsWhenToldAndTakesUpAMoveThatIsUnderWay) {
  Open();
  ASSERT_TRUE(Fires());
  Handler->ToWait();
  EXPECT_FALSE(Fires(6));
  // Sends the body off directly, past the handler and the states. ToEntry must notice the move and
  // take it up in GoToState instead of beginning a fight halfway.
  He->GoTo(Find<WayPoint>("/Next"));
  RunFor(0.3f);
  Handler->ToEntry();
  EXPECT_TRUE(It->GoToState->IsCurrent());
  EXPECT_TRUE(Fires(6));
}

TEST_F(StateBot, FightsOnAfterAnyOrderAtAnyMoment) {
  Open(R"("Bot/States:HumanoidBotCombatModule": { "TeaseFactor": 0.4 })");
  WayPoint* covers[] = {Find<WayPoint>("/A/Cover"), Find<WayPoint>("/Next")};
  // Ninety orders in all, each after a random wait of up to 1.2 s, so that they also fall into
  // moves, bursts and reloads. For whole numbers the upper end isn't drawn: Range(0, 6) gives 0 to
  // 5 and Range(0, 2) an index into the two covers.
  for (int round = 0; round < 30; ++round) {
    for (int i = 0; i < 3; ++i) {
      RunFor(Random::Range(0.f, 1.2f));
      switch (Random::Range(0, 6)) {
        case 0: Handler->GoToRun(covers[Random::Range(0, 2)]); break;
        case 1: Handler->GoToTeleport(covers[Random::Range(0, 2)]); break;
        case 2: Handler->Tease(); break;
        case 3: Handler->Reload(); break;
        case 4: Handler->ToEntry(); break;
        case 5:
          // Switches off the post and the bot with it for a frame, which interrupts whatever he is
          // doing.
          Post->Self()->SetActive(false);
          Frame::Run();
          Post->Self()->SetActive(true);
      }
    }
    ASSERT_TRUE(Fires(15)) << round;
  }
}

TEST_F(StateBot, AListenerOfHisArrivalMaySendHimOnOrKillHim) {
  Open(
      R"("Bot": { "at": [-4, 0, 2] }, "Cover:WayPoint": { "EnterEvent": [ { "target": "../Bot:HBotHandler", "call": "GoToRun", "value": "/Next" } ] })");
  // The new order comes from inside his arrival. What is left of the arrival must not overwrite
  // it, or he would stay at the first cover.
  ASSERT_TRUE(Fires());
  EXPECT_TRUE(IsAt("/Next"));

  Open(
      R"("Bot": { "at": [-4, 0, 2] }, "Cover:WayPoint": { "IncomingEvent": [ { "target": "../Bot:HBotHandler", "call": "Kill" } ] })");
  EXPECT_FALSE(Fires(6));
  EXPECT_TRUE(It->DeadState->IsCurrent());
}

TEST_F(StateBot, DiesOnceDropsHisGunByChanceAndTakesNoMoreOrders) {
  // Added once, before the first Open, since a game-wide event outlives the scene. The listeners
  // on the bot and the handler have to be added anew for each bot.
  Hear(GameEvents::ActorDead, "game");
  for (bool drops : {true, false}) {
    Open(format(R"("Bot:HumanoidBot": {{ "DropWeaponOnDeadProbability": {} }})", drops ? 100 : 0));
    ASSERT_TRUE(Fires());
    Hear(It->ConditionEvent, "bot");
    Hear(Handler->ConditionEvent, "handler");
    Handler->Kill();
    // The second Kill must leave no trace in Told.
    Handler->Kill();
    EXPECT_EQ(Told, "game handler bot ");
    EXPECT_TRUE(Handler->IsComplete());
    EXPECT_FALSE(It->SelfTarget->IsActive());
    EXPECT_TRUE(It->VoiceModule->AudioSource->IsPlaying());
    // Neither an order nor a direct change of state may bring him back.
    Handler->GoToRun(Find<WayPoint>("/Next"));
    It->ChangeState(Combat.Get(), nullptr);
    EXPECT_FALSE(Fires(4));
    EXPECT_LT(He->Body->Head->Position().y, 0.6f);
    EXPECT_EQ(Held() == nullptr, drops);
    // A dropped gun has to collide in order to lie on the ground; one that he keeps in his hand
    // must not.
    EXPECT_EQ(Gun->Get<Rigidbody>()->Collides, drops);
  }
}

TEST_F(StateBot, MayDieByAnAnimationThatTheLevelGivesHim) {
  Open(
      R"("Bot:HBotHandler": { "DeadModule": "/Death" })",
      R"({ "name": "Death", "components": [ { "type": "HumanoidBotDeadAnimModule", "Animation": { "Name": "Dead", "BlendTime": 0.2 } } ] })");
  ASSERT_TRUE(Fires());
  Handler->Kill();
  // The module of his death belongs to the level and not to him. He must go on playing it when its
  // object is destroyed in the middle.
  Object::Destroy(Scenes::FindObject("/Death"));
  EXPECT_FALSE(Fires(2));
  EXPECT_EQ(Playing(), "Cut.Dead");
  EXPECT_FALSE(It->SelfTarget->IsActive());
}

// --- idling ---
TEST_F(StateBot, IdlesUntilHeIsDisturbedAndThenFights) {
  // The player's shot, a hit followed by an explosion, and a plain order: each has to end the
  // idling once, raise EndEvent once and let the mug fall.
  const std::function<void()> ways[] = {[] { GameEvents::RaisePlayerShoot(nullptr); },
                                        [&] { Hit(Shot(1)), GameEvents::RaiseExplosion({}); },
                                        [&] { Handler->GoToRun(Find<WayPoint>("/Next")); }};
  for (bool left : {true, false})
    for (const auto& disturb : ways) {
      Open(
          format(
              R"("Bot:HBotHandler": {{ "StartInitState": "InitCut", "InitCutContext": {{ "Action": "Cards", "DetectPlayerShooting": true,
                     "ObjectInHand": "/Mug", "LeftHanded": {} }} }})",
              left),
          R"({ "name": "Mug", "components": [ { "type": "Rigidbody", "Kinematic": true }, { "type": "SphereCollider", "Radius": 0.05 } ] })");
      Object* mug = It->GetStateModule<HumanoidBotCutIdleModule>()->StartContext.ObjectInHand.Get();
      It->GetStateModule<HumanoidBotCutIdleModule>()->EndEvent.Add(nullptr, [&] { Told += "end "; });
      EXPECT_FALSE(Fires(3));
      EXPECT_EQ(Playing(), "Cut.Cards");
      EXPECT_TRUE(mug->IsBelow((left ? He->Body->HandLeft : He->Body->HandRight).Get()));
      // A mug in his left hand leaves the right one free for the gun; a mug in the right hand
      // takes the gun's place.
      EXPECT_EQ(Held() != nullptr, left);
      disturb();
      EXPECT_TRUE(Fires(6));
      EXPECT_EQ(Told, "end ");
      EXPECT_LT(mug->Position().y, 0.2f);
    }
}

TEST_F(StateBot, AnOrderGivenAsHisIdlingIsCutShortIsTheOneThatCounts) {
  Open(R"("Bot:HBotHandler": { "StartInitState": "InitCut" },
          "Bot/States:HumanoidBotCutIdleModule": { "EndEvent": [ { "target": "..:HBotHandler", "call": "GoToRun", "value": "/Next" } ] })");
  // DetectPlayerShooting isn't set here, so the noise must not disturb him.
  GameEvents::RaiseExplosion({});
  RunFor(1);
  EXPECT_EQ(Playing(), "Cut.idle_fallback") << "he doesn't listen";
  // Ending the idling raises EndEvent, whose listener sends him to /Next from inside this call.
  // That later order wins, and ToWait must not overwrite it on its way out.
  Handler->ToWait();
  ASSERT_TRUE(Fires(6));
  EXPECT_TRUE(IsAt("/Next"));
}

// --- burning ---
TEST_F(StateBot, BurnsToDeathAndGoesOutFourSecondsLater) {
  Open(R"("Bot:IgnitionHandler": { "LethalFireContact": 3 })");
  ASSERT_TRUE(Fires());
  Handler->Burn();
  // Fire goes before orders: a second later he is still in the burning animation and has let go of
  // his gun.
  Handler->GoToRun(Find<WayPoint>("/Next"));
  RunFor(1.2f);
  EXPECT_EQ(Playing(), "Cut.Burning");
  EXPECT_TRUE(It->VoiceModule->AudioSource->IsPlaying());
  EXPECT_FALSE(Held());
  // Three seconds of fire would use up his 100, so 1.2 s take 40 and leave 60.
  EXPECT_NEAR(Health->Health(), 60, 4);
  EXPECT_FALSE(He->Body->SpineMid->Find("Flames")->Get<ParticleEffect>()->Particles().empty());
  ASSERT_TRUE(Comes([&] { return !Health->IsAlive(); }, 1.3f)) << "when the animation ends, before his health does";
  // The fire outlasts him by 4 s: it still burns after 3.9 s and is out by 4.1 s.
  EXPECT_FALSE(Comes([&] { return !Health->IsBurning(); }, 3.9f));
  EXPECT_TRUE(Comes([&] { return !Health->IsBurning(); }, 0.2f));
  EXPECT_TRUE(It->DeadState->IsCurrent());
}

TEST_F(StateBot, WhoSurvivesTheFireFightsOnAndOutlivesLaterClips) {
  Open();
  ASSERT_TRUE(Fires());
  for (float seconds : {0.5f, 1.5f}) {  // by the second he has let his gun fall
    Handler->Burn();
    RunFor(seconds);
    Handler->BurnStop();
    EXPECT_TRUE(Fires(4)) << seconds;
  }
  // The burning animation kills him when it ends. After the fire has been put out, an "End" from
  // some later clip must not be taken for that one.
  He->Animation->EventsListener()->Call("End");
  EXPECT_TRUE(Health->IsAlive());
  EXPECT_GT(He->Body->GetAnimator->LayerWeight(He->Body->AnimatorLayersConfig->HitIndex), 0) << "he flinches again";
}

TEST_F(StateBot, OnceTheFireIsOutHeGoesOnToTheCoverThatHeWasRunningTo) {
  Open();
  ASSERT_TRUE(Fires());
  Handler->GoToRun(Find<WayPoint>("/Next"));
  // Long enough to be on his way, too short to arrive: the cover must be remembered throughout the
  // burning and reached afterwards.
  RunFor(0.8f);
  Handler->Burn();
  RunFor(0.5f);
  Handler->BurnStop();
  EXPECT_TRUE(Fires(6));
  EXPECT_TRUE(IsAt("/Next"));
}

TEST_F(StateBot, AnOrderWhileHeBurnsDoesNotLeaveHimFlailingForEver) {
  Open();
  ASSERT_TRUE(Fires());
  Handler->Burn();
  RunFor(0.3f);
  // The order changes his state while the burning animation plays. BurnStop has to end that
  // animation all the same and set him fighting.
  Handler->ToWait();
  RunFor(0.3f);
  Handler->BurnStop();
  EXPECT_FALSE(He->IsInCutScene());
  EXPECT_TRUE(Fires(6));
}

TEST_F(StateBot, WhoIsKeptAliveThroughHisBurningDeathGetsUpAgain) {
  Open();
  ASSERT_TRUE(Fires());
  // With a floor of 10 neither the fire nor the end of its animation can kill him. After 8 s he
  // still lives, and BurnStop must get him out of the cutscene.
  Health->SetMinimumHealth(10);
  Handler->Burn();
  RunFor(8);
  EXPECT_EQ(Health->Health(), 10);
  Handler->BurnStop();
  EXPECT_FALSE(He->IsInCutScene());
}

// --- things to shoot at ---
TEST_F(StateBot, FiresAtTheSelectedThingAndTurnsToThePlayerBetweenBursts) {
  Open("", R"({ "name": "Pump", "at": [3, 1, 3], "components": [ { "type": "AttackTarget", "Tag": 2 } ] },
              { "name": "Tank", "at": [-3, 1, 3], "components": [ { "type": "AttackTarget", "Tag": 2 } ] },
              { "name": "List", "components": [ { "type": "HumanoidBotTargetSetter", "Bot": "/A/Bot", "Targets": ["/Pump", "/Tank"],
                "TargetIndex": 0, "AimToPlayerIsPlayerLookOut": false } ] })");
  auto* list = Find<HumanoidBotTargetSetter>("/List");
  auto aimed = [&] { return He->CombatController->AimTarget()->Self()->Name; };
  // Before his first burst he looks at the player; the selected thing becomes his target when he
  // starts to shoot.
  RunFor(0.5f);
  EXPECT_EQ(aimed(), "Player");
  ASSERT_TRUE(Comes([&] { return aimed() == "Pump"; }));
  EXPECT_TRUE(He->Input->Shooting);
  // Previous stops at the first entry, whereas Next goes round from the last to the first.
  list->Previous();
  EXPECT_EQ(aimed(), "Pump");
  list->Next();
  EXPECT_EQ(aimed(), "Tank");
  list->Next();
  EXPECT_EQ(aimed(), "Pump");
  list->Select(7);
  ExpectError("7 out of range");
  // An entry whose object is gone must not be aimed at; the player takes its place.
  Object::DestroyNow(Scenes::FindObject("/Tank"));
  list->Select(1);
  EXPECT_EQ(aimed(), "Player");
  list->Select(0);
  EXPECT_TRUE(Comes([&] { return aimed() == "Player"; }, 2));

  // From here on the disabled list must not pull his aim back to the player, although he is
  // teasing and not shooting.
  list->SetEnabled(false);
  Handler->SetAimTarget(Find<AttackTarget>("/Pump"));
  Handler->Tease();
  RunFor(0.2f);
  ASSERT_TRUE(He->CombatController->IsActionPlaying());
  EXPECT_EQ(aimed(), "Pump") << "he is steered by others now";
}

}  // namespace
