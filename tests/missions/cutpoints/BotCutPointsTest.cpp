/*
 * Plays the two moments in which the player and a bot act together: a takedown from behind and a
 * rocket fired at a mark. Both fixtures build on WithABot, which finds the bot below the stop and
 * can pause the game through its menu. The takedown is followed by the tags its animation sends,
 * collected in Tags; the rocket by camera group, controls and health. Pauses and deaths at awkward
 * times must leave camera, weapons and controls as they belong.
 */
#include "missions/cutpoints/BotCutPoints.h"

#include "characters/animation/PlayablesTag.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/ui/widgets/Button.h"
#include "menus/pause/GameMenu.h"
#include "player/character/PlayerHealth.h"
#include "tests/missions/cutpoints/Stage.h"
#include "weapons/launchers/ExplodingCollisionRocket.h"

namespace {

class WithABot : public Stage {
 protected:
  static SimpleBot& Bot() { return *It()->GetInChildren<SimpleBot>(true); }
  static void Pause(float seconds) {
    Scenes::FindFirst<GameMenu>()->HomeClick();
    ASSERT_TRUE(Within(1, [] { return Clock::Scale() == 0; }));
    // The frames run while game time stands still, so the seconds here are a number of frames and
    // not time in the game.
    Frame::Run(int(seconds / Step));
  }
  static void Continue() { Scenes::FindObject("Continue")->Get<Button>()->Click.Raise(); }
};

class Takedown : public WithABot {
 protected:
  void Open(std::string_view set = "") {
    Stage::Open("takedown", set)->Get<PlayablesTagReceiver>()->Event.Add(nullptr, [this](std::string tag) {
      Tags += tag + " ";
    });
  }
  bool Hears(std::string_view tag) {
    return Within(10, [&] { return Tags.find(tag) != std::string::npos; });
  }
  std::string Tags;
};

TEST_F(Takedown, HeHoldsTheSentryByTheHeadAndAPauseChangesNothing) {
  Open();
  ASSERT_TRUE(Hears("target_weapon_drop"));
  // Lets the drop finish, so that both have empty hands when the pause comes.
  RunFor(0.6f);
  EXPECT_FALSE(Soldier().EquipController->SelectedWeapon() || Bot().Controlled->EquipController->SelectedWeapon());
  EXPECT_EQ(Shown(), Groups::Cinematic);
  Pause(0);
  const Vec3 hand = Soldier().Body->RightItemSocket->Position(), camera = It("Dolly/Shot")->Position();
  // The positions are compared exactly: a held animation may not move by even a fraction while the
  // menu is open.
  Frame::Run(120);
  EXPECT_EQ(Soldier().Body->RightItemSocket->Position(), hand);
  EXPECT_EQ(It("Dolly/Shot")->Position(), camera);
  EXPECT_LT(Distance(hand, Bot().Controlled->Body->Head->Position()), 0.2f);
  EXPECT_TRUE(Bot().IsAlive());
  Continue();
  ExpectHimToGoOn();
  EXPECT_FALSE(Bot().IsAlive());
  // The tags have to come once each and in this order, also across the pause; the sentry dies
  // between the drop and the end, not before.
  EXPECT_EQ(Tags, "cam_kill weapon_hide start target_weapon_drop target_kill weapon_show cam_return end ");
}

TEST_F(Takedown, HeCreepsUpAllTheWay) {
  Open();
  // Just short of the stop he must still be crouching, rather than having straightened up on the
  // way.
  ASSERT_TRUE(Within(6, [] { return Soldier().Self()->Position().z > -0.4f; }));
  EXPECT_TRUE(Soldier().Animation->GetAnimator()->CurrentState(0).Is("MoveCrouch"));
}

TEST_F(Takedown, WithoutItsCameraTrackItBeginsHalfASecondIn) {
  Open(R"(":CutPoint_KillByHand": { "KillCameraAnimation": false })");
  const Vec3 camera = It("Dolly/Shot")->Position();
  ASSERT_TRUE(Hears("start"));
  const Animator::StateInfo state = Soldier().Animation->GetAnimator()->CurrentState(0);
  // Time is a share of the clip, so multiplied by its length it gives seconds. The clip begins at
  // a later point, which leaves out the two tags before start.
  EXPECT_NEAR(state.Time * state.Length, 0.74f, 0.06f);
  ExpectHimToGoOn();
  EXPECT_TRUE(Tags.starts_with("start"));
  EXPECT_EQ(It("Dolly/Shot")->Position(), camera);
}

TEST_F(Takedown, ASentryWhoIsDeadAlreadyIsPassed) {
  Open();
  Frame::Run(10);
  // He dies while the player is still on his way, so the moment must not begin and sends no tag.
  Bot().ForceKill();
  ExpectHimToGoOn();
  EXPECT_EQ(Tags, "");
}

TEST_F(Takedown, HisOwnDeathEndsItAndKeepsItsCamera) {
  Open();
  ASSERT_TRUE(Hears("start"));
  Scenes::FindFirst<PlayerHealth>()->Kill();
  Frame::Run(150);
  EXPECT_FALSE(Soldier().IsInCutScene());
  // The end of the moment must not bring the usual camera back over the one that shows his death.
  EXPECT_EQ(MainCameraSM::Instance->GetActiveLayerCamera()->Self()->Name, "DeathCamera");
}

class Rocket : public WithABot {
 protected:
  void SetUp() override {
    WithABot::SetUp();
    Open("rocket");
    ASSERT_TRUE(Within(8, [] { return Shown() == Groups::Cinematic; }));
    EXPECT_FALSE(HasControls());
  }
};

TEST_F(Rocket, HitsItsMarkAlsoAfterAPauseAndLetsGoOfCameraAndBot) {
  RunFor(2.5f);
  Pause(5);
  Continue();
  ASSERT_TRUE(Within(4, [] { return bool(Scenes::FindFirst<ExplodingCollisionRocket>()); }));
  // The camera is let go once the rocket flies, the controls when the barrel has become a wreck.
  EXPECT_EQ(Shown(), Groups::Base);
  ASSERT_TRUE(Within(2, [] { return HasControls() && It("Mark/Barrel/Wreck")->Active(); }));
  EXPECT_EQ(Scenes::FindFirst<PlayerHealth>()->HealthFraction(), 1);
  EXPECT_TRUE(Within(15, [] { return Scenes::FindFirst<PlayerHealth>()->HealthFraction() < 1; })) << "he fights on";

  Scenes::FindFirst<PlayerControllsUI>()->Deactivate();  // as a later moment would
  Bot().ForceKill();
  // The cut point must no longer listen to the bot: if it did, his death would hand back controls
  // that something else has taken.
  EXPECT_FALSE(HasControls());
}

TEST_F(Rocket, TheBotsDeathEndsItAtOnce) {
  RunFor(1);
  Bot().ForceKill();
  // Asked without a frame in between, as the controls have to return within the call that kills
  // him.
  EXPECT_TRUE(HasControls());
  EXPECT_EQ(Shown(), Groups::Base);
  ExpectHimToGoOn();
}

}  // namespace
