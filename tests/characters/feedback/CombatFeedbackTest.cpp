/*
 * Checks two kinds of feedback that appear over the fight: damage numbers that rise, fade and
 * return to a pool, and the badge for a headshot. The scenes are built from JSON, the display is
 * set off by a spawn or a raised death event, and game time is then moved on in steps to look at
 * scale, colour and visibility at each stage.
 */
#include <gtest/gtest.h>

#include "characters/feedback/DamageNumber.h"
#include "characters/feedback/HeadshotNotification.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "tests/World.h"

namespace {

// The template is inactive and has a scale of 2, so sizes are checked as multiples of 2. The
// camera is turned by 30 degrees, which shows whether numbers turn with it.
class DamageNumbers : public testing::Test {
 protected:
  void SetUp() override {
    Scenes::Open(R"({ "objects": [
      { "name": "Camera", "at": [0, 0, -10], "turn": [0, 30, 0], "components": [ { "type": "Camera" } ] },
      { "name": "Numbers", "components": [ { "type": "DamageNumberSystem" } ] },
      { "name": "Number", "active": false, "scale": 2, "components": [ { "type": "Canvas", "Mode": "World" }, { "type": "DamageNumber" } ],
        "objects": [ { "name": "Text", "components": [ { "type": "Text", "Color": "#FF0000" } ] } ] } ] })");
    Template = Scenes::FindObject("/Number")->Get<DamageNumber>();
    Frame::Run();
  }
  // Numbers in the air are active roots; waiting ones hang below the system's object, and the
  // template is inactive, so neither is counted.
  std::vector<Object*> Shown() {
    std::vector<Object*> all;
    for (Object* root : Scenes::Active()->Roots())
      if (root->Active() && root->Get<DamageNumber>()) all.push_back(root);
    return all;
  }
  Text* TextOf(Object* number) { return number->GetInChildren<Text>(); }
  DamageNumber* Template = nullptr;
};

TEST_F(DamageNumbers, RiseGrowAndFade) {
  DamageNumberSystem::Spawn(Template, {0, 1, 0}, -25);
  ASSERT_EQ(Shown().size(), 1u);
  Object* number = Shown()[0];
  EXPECT_EQ(TextOf(number)->Value, "-25");
  EXPECT_EQ(TextOf(number)->Color, Color(1, 0, 0, 1));
  EXPECT_NEAR(number->LocalScale().x, 2 * 0.7f, 1e-4f);
  EXPECT_EQ(number->Position(), Vec3(0, 1, 0));
  EXPECT_LT(Angle(number->Rotation(), Quat::Euler(0, 30, 0)), 0.1f);
  // Times add up from the spawn: at 0.16 s it is at its largest, at 0.46 s still opaque, at 0.7 s
  // mostly faded and at 0.8 s gone.
  RunFor(0.16f);
  EXPECT_NEAR(number->LocalScale().x, 2 * 1.1f, 0.02f);
  EXPECT_GT(number->Position().y, 1.1f);
  RunFor(0.3f);
  EXPECT_NEAR(TextOf(number)->Color.a, 1, 1e-3f);
  RunFor(0.24f);
  EXPECT_LT(TextOf(number)->Color.a, 0.3f);
  RunFor(0.1f);
  EXPECT_TRUE(Shown().empty());

  // The lowest int has no positive counterpart, so the text can't be made by negating it. The
  // reused number must also lose its faded look and take the colour given here.
  DamageNumberSystem::Spawn(Template, {}, INT32_MIN, Color(0, 0, 1, 0.5f));
  ASSERT_EQ(Shown().size(), 1u);
  EXPECT_EQ(Shown()[0], number);  // the same one again
  EXPECT_EQ(TextOf(number)->Value, "-2147483648");
  EXPECT_EQ(TextOf(number)->Color, Color(0, 0, 1, 0.5f));
}

TEST_F(DamageNumbers, StaySmallRightBeforeTheCamera) {
  for (float distance : {0.5f, 9.f}) {
    // The starting scale of 1.4 seen from 3.5 m gives 1.4 / 3.5 = 0.4. At 0.5 m the number must
    // therefore shrink to about 0.2, while at 9 m it keeps its size.
    DamageNumberSystem::Spawn(Template, {0, 0, distance - 10}, -25);
    EXPECT_LT(Shown().back()->LocalScale().x / distance, 0.41f);  // no larger than at 3.5 m
  }
}

TEST_F(DamageNumbers, NeedOneSystem) {
  DamageNumberSystem::Prewarm(Template, 3);
  // Prewarm fills up to a count and doesn't add to it, so asking for 2 after 3 leaves 3.
  DamageNumberSystem::Prewarm(Template, 2);
  Object* home = Scenes::FindObject("/Numbers");
  EXPECT_EQ(home->Children().size(), 3u);
  auto* second = Object::Create("Second")->Add<DamageNumberSystem>();
  EXPECT_FALSE(second->Enabled());
  for (int i = 0; i < 3; ++i) DamageNumberSystem::Spawn(Template, {}, i);
  EXPECT_EQ(home->Children().size(), 0u);
  // Switching the system off calls the flying numbers home and leaves no system in charge, so both
  // calls throw until the second one is enabled.
  home->Get<DamageNumberSystem>()->SetEnabled(false);
  EXPECT_EQ(home->Children().size(), 3u);
  EXPECT_TRUE(Shown().empty());
  EXPECT_THROW(DamageNumberSystem::Spawn(Template, {}, 1), std::logic_error);
  EXPECT_THROW(DamageNumberSystem::Prewarm(Template, 1), std::logic_error);
  second->SetEnabled(true);
  EXPECT_THROW(DamageNumberSystem::Spawn(nullptr, {}, 1), std::invalid_argument);
  EXPECT_THROW(DamageNumberSystem::Prewarm(Template, -1), std::invalid_argument);
  DamageNumberSystem::Spawn(Template, {}, 1);
  Scenes::Open("{}");  // with one in the air
  EXPECT_THROW(DamageNumberSystem::Spawn(Template, {}, 1), std::logic_error);
}

TEST(HeadshotNotification, ShowsThePlayersKillsOnly) {
  Scenes::Open(R"({ "objects": [
    { "name": "Bot", "active": false, "components": [ { "type": "SimpleBot" } ], "objects": [ { "name": "Head", "at": [0, 1.7, 0] } ] },
    { "name": "Badge", "components": [ { "type": "HeadshotNotification", "_simpleBot": "/Bot", "_visual": "Panel/Skull", "_canvasGroup": "Panel" } ],
      "objects": [ { "name": "Panel", "active": false, "components": [ { "type": "CanvasGroup" } ], "objects": [ { "name": "Skull" } ] } ] } ] })");
  Frame::Run();
  Object* panel = Scenes::FindObject("/Badge/Panel");
  auto* group = panel->Get<CanvasGroup>();
  DamageData hit;
  hit.HitObject = Scenes::FindObject("/Bot/Head");
  auto* bot = Scenes::FindFirst<SimpleBot>(true);
  // Only a headshot by the player counts. The matching case comes last, so the badge is still
  // showing for the checks below.
  for (auto [head, source, shown] :
       {std::tuple{true, "Bot_2", false}, {false, "Player", false}, {true, "Player", true}}) {
    hit.IsHeadshot = head;
    hit.SourceTag = source;
    bot->DeadEvent.Raise(hit);
    EXPECT_EQ(panel->ActiveSelf(), shown) << source;
  }
  // The head is at 1.7 and the badge floats 0.5 above it.
  EXPECT_LT(Distance(panel->Position(), {0, 2.2f, 0}), 1e-4f);
  RunFor(0.2f);
  EXPECT_EQ(group->Alpha, 1);
  RunFor(1.2f);
  EXPECT_LT(panel->Child(0)->LocalScale().x, 0.9f);
  bot->DeadEvent.Raise(hit);  // from the beginning
  EXPECT_EQ(panel->Child(0)->LocalScale(), Vec3::One);
  // Counted from the second kill, the badge is still there at 1.55 s and gone by 1.75 s. Without a
  // restart it would have vanished much earlier.
  RunFor(1.55f);
  EXPECT_TRUE(panel->ActiveSelf());
  RunFor(0.2f);
  EXPECT_FALSE(panel->ActiveSelf());
  bot->DeadEvent.Raise(hit);
  Scenes::FindFirst<HeadshotNotification>()->SetEnabled(false);
  EXPECT_FALSE(panel->ActiveSelf());
}

}  // namespace
