#include "engine/device/Platform.h"
#include "engine/ui/Image.h"
#include "sdk/review/RateUsPopup.h"
#include "tests/sdk/Finger.h"
#include "tests/sdk/Sdk.h"

namespace {

struct Config : IRateUsConfig {
  bool IsEnabled() const override { return Enabled; }
  int StartLevel() const override { return 0; }
  bool ShowNative() const override { return Native; }
  bool Enabled = true, Native = true;
};

// The game's own popup, without a host of its own.
struct RateUsTest : testing::Test {
  void SetUp() override {
    StartSdk();
    Scenes::Open(R"({ "objects": [
        { "name": "Rate", "template": "sdk/rate-us", "set": { ":ReviewControllerTS": { "enabled": false } } } ] })");
    Popup = Scenes::FindFirst<RateUsPopup>(true);
    Popup->OnRated.Add(nullptr, [this](int stars) { Heard += format("rated{} ", stars); });
    Popup->OnClose.Add(nullptr, [this] { Heard += "closed "; });
  }
  // Initialize comes before SetActive, so the popup has its settings when it is shown. Tests open
  // the same popup repeatedly, and it must start afresh.
  void Open() {
    Popup->Initialize(&Settings, nullptr, nullptr);
    Popup->Self()->SetActive(true);
    RunFor(0.6f);
  }
  static std::string Star(int number) { return format("/Rate/Popup/Window/Stars/{}", number); }
  static Vec2 PixelOf(int star) { return Ui::CenterOf(Scenes::FindObject(Star(star))).Pixel; }
  // Counts by the picture shown, which is what the player sees, and not by a state inside the
  // popup.
  static int Lit() {
    int lit = 0;
    for (int star = 1; star <= 5; ++star)
      lit += Scenes::FindObject(Star(star) + "/Picture")->Get<Image>()->Sprite->Key == "ui/icon-star";
    return lit;
  }

  Config Settings;
  Ref<RateUsPopup> Popup;
  std::string Heard;
};

TEST_F(RateUsTest, StarsFollowTheFingerAndCountWhereItIsLifted) {
  Open();
  Input::Press(1, PixelOf(2));
  Frame::Run();
  EXPECT_EQ(Lit(), 2);
  // The finger slides off the stars before it is lifted, so the two lit stars go out and no rating
  // follows.
  Input::MoveTo(1, {5, 5});
  Frame::Run();
  Input::Release(1);
  RunFor(2);
  EXPECT_EQ(Lit(), 0);
  EXPECT_EQ(Heard, "");

  Input::Press(1, PixelOf(3));  // so quick that no frame sees it down
  Input::Release(1);
  RunFor(0.4f);
  EXPECT_EQ(Lit(), 3);
  EXPECT_FALSE(Shows("/Rate/Popup/Window/Close"));
  RunFor(0.5f);
  EXPECT_EQ(Heard, "rated3 ");

  Open();
  EXPECT_EQ(Lit(), 0);
  TapOn("/Rate/Popup/Window/Close");
  // With the config switched off the popup stays hidden and raises neither event, so Heard keeps
  // its earlier text.
  Settings.Enabled = false;
  Open();
  EXPECT_FALSE(Shows("/Rate/Popup"));
  EXPECT_EQ(Heard, "rated3 closed ");
}

TEST_F(RateUsTest, AFingerThatWasBusyWithSomethingElseRatesNothing) {
  // The finger goes down before the popup opens, so sliding onto a star and lifting there must not
  // count.
  Input::Press(1, {5, 5});
  Open();
  Input::MoveTo(1, PixelOf(5));
  Frame::Run();
  EXPECT_EQ(Lit(), 0);
  Input::Release(1);
  RunFor(2);
  EXPECT_EQ(Heard, "");
}

TEST_F(RateUsTest, TheFirstStarCountsWhateverHeTouchesAfterIt) {
  Open();
  TapOn(Star(4));
  TapOn(Star(1));
  EXPECT_EQ(Lit(), 4);
  RunFor(2);
  EXPECT_EQ(Heard, "rated4 ");
  EXPECT_EQ(Standins::Count("Review.LaunchFlow"), 1);
}

TEST_F(RateUsTest, APleasedPlayerGetsToTheStoreOneWayOrAnother) {
  struct Case {
    int Stars;
    bool Native;
    const char *Request, *Launch;
    int Requests, Launches, Pages;
  };
  const char* fails = R"({ "fails": "PlayStoreNotFound" })";
  // Three stars ask for a review flow but launch none. From four on the flow is launched, or a
  // page opened if native is off. A failed request is tried once more, hence two requests; if that
  // fails too, or the launch does, the store page opens instead.
  const Case cases[] = {{3, true, "{}", "{}", 1, 0, 0},
                        {4, true, "{}", "{}", 1, 1, 0},
                        {5, false, "{}", "{}", 0, 0, 1},
                        {5, true, R"({ "after": 2 })", "{}", 1, 1, 0},
                        {5, true, R"([ { "fails": "Busy" }, {} ])", "{}", 2, 1, 0},
                        {5, true, fails, "{}", 2, 0, 1},
                        {5, true, "{}", fails, 1, 1, 1}};
  for (const Case& each : cases) {
    SCOPED_TRACE(&each - cases);
    const int requests = Standins::Count("Review.RequestFlow"), launches = Standins::Count("Review.LaunchFlow");
    Platform::Current().OpenedUrls.clear();
    Script("Review.RequestFlow", each.Request);
    Script("Review.LaunchFlow", each.Launch);
    Settings.Native = each.Native;
    Open();
    TapOn(Star(each.Stars));
    // Long enough for the reply that is delayed by two seconds.
    RunFor(4);
    EXPECT_EQ(std::exchange(Heard, ""), format("rated{} ", each.Stars));
    EXPECT_EQ(Standins::Count("Review.RequestFlow") - requests, each.Requests);
    EXPECT_EQ(Standins::Count("Review.LaunchFlow") - launches, each.Launches);
    EXPECT_EQ(int(Platform::Current().OpenedUrls.size()), each.Pages);
  }
}

}  // namespace
