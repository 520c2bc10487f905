#include "characters/damage/IAlive.h"
#include "core/events/GameEvents.h"
#include "engine/ui/Image.h"
#include "menus/gameplay/CrosshairHitIndicator.h"
#include "menus/gameplay/HeadshotNearMiss.h"
#include "menus/gameplay/HealtbarView.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "tests/engine/ui/UiTest.h"

namespace {

class Patient : public Component, public IAlive {
 public:
  float Now = 100, Most = 100;

  // Stores the value before the event goes out, so a listener that asks Health() gets the new one.
  // Most stays as it is.
  void Set(float health) { IHealthChangedEvent.Raise(Now = health); }
  bool IsAlive() const override { return Now > 0; }
  float Health() const override { return Now; }
  float MaxHealth() const override { return Most; }
  static void Describe(Type<Patient>& type) { type.Implements<IAlive>(); }
};

struct HealthBar : UiTest {
  void SetUp() override {
    Types::Add<Patient>();
    // The sign hangs below the man and finds its target through "..". Its trail waits 1 s and then
    // moves by 0.2 of the bar a second.
    Scenes::Open(R"({ "objects": [ { "name": "Man", "components": [ { "type": "Patient" } ], "objects": [
      { "name": "Sign", "template": "hud/health-bar",
        "set": { ":HealtbarView": { "IHealthTarget": "..", "UpdateDelay": 1, "UpdateSpeed": 0.2 } } } ] } ] })");
    Man = At("Man")->Get<Patient>();
    View = At("Sign")->Get<HealtbarView>();
    Frame::Run();
  }
  bool Shown() const { return View->Fader->IsShowed; }

  Ref<Patient> Man;
  Ref<HealtbarView> View;
};

using HudWidgets = UiTest;

}  // namespace

TEST_F(HealthBar, ComesWithTheFirstWoundAndGoesAtDeath) {
  Man->Set(100);
  EXPECT_FALSE(Shown());
  Man->Set(60);
  EXPECT_TRUE(Shown());
  EXPECT_FLOAT_EQ(View->BarMain->FillAmount, 0.6f);
  Man->Set(1);
  // One of 100 would be 0.01, too thin to see, so this bar keeps a least width while its target
  // lives.
  EXPECT_GT(View->BarMain->FillAmount, 0.05f) << "seems dead, and still fights";
  // Past the delay of 1 s, so that death comes while the trail is already moving.
  RunFor(1.1f);
  Man->Set(0);
  Frame::Run();
  EXPECT_FALSE(Shown());
  EXPECT_FALSE(View->BarDelayed->Enabled());
}

TEST_F(HealthBar, AChiefsIsWideEnoughToShowThatTheNextShotWillDo) {
  Scenes::Open(R"({ "objects": [ { "name": "Chief", "components": [ { "type": "Patient" } ] },
    { "name": "Bar", "template": "hud/boss-bar", "active": true, "set": { ":HealtbarView": { "IHealthTarget": "/Chief" } } } ] })");
  Frame::Run();
  At("Chief")->Get<Patient>()->Set(2);
  // Here 2 of 100 is drawn as it is, without the least width of the small bar.
  EXPECT_FLOAT_EQ(At("Bar")->Get<HealtbarView>()->BarMain->FillAmount, 0.02f);
}

TEST_F(HealthBar, ItsTrailWaitsAnewAfterEveryHitAndThenCatchesUp) {
  Man->Set(80);
  Man->Set(40);
  RunFor(1.5f);
  // 1.5 s less the delay leaves 0.5 s at 0.2 a second, which takes 0.1 off a trail that stood at
  // 0.8.
  EXPECT_NEAR(View->BarDelayed->FillAmount, 0.7f, 0.01f);
  Man->Set(30);
  // The new hit starts the delay again, so after 0.9 s nothing has moved.
  RunFor(0.9f);
  EXPECT_NEAR(View->BarDelayed->FillAmount, 0.7f, 0.01f);
  EXPECT_TRUE(View->BarDelayed->Enabled());
  // 0.1 s of delay is left, then 2.1 s of movement, enough for 0.42. The way from 0.7 to 0.3 is
  // 0.4.
  RunFor(2.2f);
  EXPECT_EQ(View->BarDelayed->FillAmount, View->BarMain->FillAmount);
  EXPECT_FALSE(View->BarDelayed->Enabled());
}

TEST_F(HealthBar, CanStayOverAnUnhurtTargetAndDividesByNoZero) {
  View->UpdateAlways = true;
  Man->Most = 0;
  Frame::Run();
  EXPECT_TRUE(Shown());
  EXPECT_EQ(View->BarMain->FillAmount, 1);
}

TEST_F(HudWidgets, ASecondHitDoesNotKeepTheMarkerLonger) {
  Open(R"({ "name": "Hit", "template": "hud/marker", "set": { ":CrosshairHitIndicator": { "Delay": 0.5 } } })");
  auto& marker = Part<CrosshairHitIndicator>("Hit");
  marker.RaiseHit();
  RunFor(0.1f);
  marker.RaiseHit();
  // 0.46 s after the first hit it is still there, and at 0.52 s it is gone. Counted from the
  // second hit it would last until 0.6 s.
  RunFor(0.36f);
  EXPECT_TRUE(marker.Indicator->Active());
  RunFor(0.06f);
  EXPECT_FALSE(marker.Indicator->Active());

  marker.RaiseHit();
  marker.SetEnabled(false);
  EXPECT_FALSE(marker.Indicator->Active());
}

TEST_F(HudWidgets, TheBannerIsForThePlayersHeadshotsAndBeginsAnewWithEach) {
  Open(R"({ "name": "Headshot", "template": "hud/headshot-banner" })");
  CanvasGroup& banner = *Part<HeadshotNearMiss>("Headshot").Target;
  auto headshotBy = [](const char* shooter) {
    DamageData damage;
    damage.SourceTag = shooter;
    GameEvents::RaiseActorHeadshotted(damage);
  };
  headshotBy("Raider");
  EXPECT_FALSE(banner.Self()->Active());
  headshotBy("Player");
  RunFor(0.55f);
  EXPECT_EQ(banner.Alpha, 1);
  RunFor(0.35f);
  EXPECT_TRUE(banner.Alpha > 0.5f && banner.Alpha < 1) << banner.Alpha;
  headshotBy("Player");
  // No frame has run since the call, so the alpha must drop at once and not carry on from the old
  // fade.
  EXPECT_LT(banner.Alpha, 0.3f);
  RunFor(2);
  EXPECT_FALSE(banner.Self()->Active());

  headshotBy("Player");  // and the HUD is hidden in the middle of it
  At("Headshot")->SetActive(false);
  // Asks for the banner's own switch, so that it doesn't come back with the HUD.
  EXPECT_FALSE(banner.Self()->ActiveSelf());
}
