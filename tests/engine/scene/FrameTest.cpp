/*
 * Runs whole frames through Frame::Run and checks what happens in them and in which order. The
 * first test lets two components and a draw hook append words to one shared string and compares
 * all of it, so a step that is lost, doubled or moved shows at once. The others check how
 * Pictures::BeginNext splits a slow picture into several frames, that a loaded scene waits until
 * it is allowed in, and that assets arrive with a frame and not inside the call that asks for
 * them.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Pictures.h"
#include "engine/data/Assets.h"
#include "engine/scene/Order.h"
#include "tests/World.h"

namespace {

std::string told;  // a word for everything that happened

class Busy : public Component {
 protected:
  void OnStart() override {
    told += "start ";
    StartRoutine(Wait());
  }
  void OnFixedStep() override { told += "fixed "; }
  void OnFrame() override { told += "frame "; }
  void OnLateFrame() override { told += "late "; }
  // Started in the first frame, it gets only as far as its first wait there, so that frame tells
  // neither "routine" nor "end". Each later frame tells both.
  Routine Wait() {
    while (true) {
      co_await NextFrame();
      told += "routine ";
      co_await EndOfFrame();
      told += "end ";
    }
  }
};

class Early : public Component {
 public:
  static void Describe(Type<Early>& type) { type.LateOrder(Order::AimSolver); }

 protected:
  void OnLateFrame() override {
    told += "early ";
    // Thrown in each frame, after the word is told: "late" from Busy must still follow.
    throw std::runtime_error("it broke");
  }
};

TEST(Frame, StepsKeepTheirOrderAtEverySpeedAndAfterAnError) {
  Types::Add<Busy, Early>();
  Scenes::Open(R"({"objects": [{"name": "A", "components": [{"type": "Busy"}, {"type": "Early"}]}]})");
  Frame::BeforeDraw.Add(nullptr, [] { told += "draw "; });
  LogCatcher log;
  Frame::Run();
  EXPECT_EQ(told, "start fixed frame early late draw ");
  EXPECT_EQ(log.Messages.at(0).Context, "/A:Early");

  struct Case {
    double Step;
    float Scale;
    int FixedSteps;
  };
  // A scale of 2 makes 0.04 s of a step and so two fixed steps of 0.02 s. A scale of 0 gives none,
  // though the frame itself still runs. Utc isn't cut: it moves on by the full 7 s.
  for (Case each : {Case{0.02, 1, 1}, {0.02, 0, 0}, {0.02, 2, 2}, {7, 1, 5}}) {  // a long frame counts as 0.1 s
    Clock::SetStep(each.Step);
    Clock::SetScale(each.Scale);
    const double utc = Clock::Utc(), game = Clock::Game();
    told.clear();
    Frame::Run();
    std::string fixed;
    for (int i = 0; i < each.FixedSteps; ++i) fixed += "fixed ";
    EXPECT_EQ(told, fixed + "frame routine early late draw end ");
    EXPECT_NEAR(Clock::Game() - game, each.FixedSteps * 0.02, 1e-6);
    EXPECT_NEAR(Clock::Utc() - utc, each.Step, 1e-5);
  }
}

// The same game on every phone: shots, springs and whoever acts a frame later depend on how long a frame is.
TEST(Frame, SeveralShortOnesArePlayedForEachPictureOfASlowDevice) {
  Frame::At(Step::Draw, [] { told += "picture"; });
  Clock::SetStep(0);
  for (int i = 0; i < 2; ++i) {
    Frame::Run();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  told.clear();
  const double before = Clock::Game();
  // The last picture took about 50 ms, which becomes three frames. Only the third draws, yet
  // together they move the game on by the whole time.
  const int frames = Pictures::BeginNext();
  EXPECT_EQ(frames, 3);
  for (int i = 1; i < frames; ++i) Frame::Run();
  EXPECT_EQ(told, "");
  Frame::Run();
  EXPECT_EQ(told, "picture");
  EXPECT_GE(Clock::Game() - before, 0.049);
  Frame::Run();  // begins the next by itself
  EXPECT_EQ(told, "picturepicture");
}

TEST(Frame, ADeviceThatWasSlowForAMomentIsNotKeptSlowByTheFramesThatThisBrought) {
  static int wait;
  // Each frame pays this wait, so three frames of 16 ms make a picture of 48 ms, which by itself
  // looks like a slow device.
  Frame::At(Step::Frame, [] { std::this_thread::sleep_for(std::chrono::milliseconds(wait)); });
  Clock::SetStep(0);
  auto play = [](int milliseconds) {
    wait = milliseconds;
    const int frames = Pictures::BeginNext();
    Frame::Run(frames);
    return frames;
  };
  for (int i = 0; i < 4; ++i) play(50);
  EXPECT_GT(play(16), 1);
  int fast = 0;
  // Three pictures of one frame in a row are wanted; a longer one starts the count again.
  for (int i = 0; i < 200 && fast < 3; ++i) fast = play(16) == 1 ? fast + 1 : 0;
  EXPECT_EQ(fast, 3);
}

TEST(Frame, ASceneComesBetweenTwoFramesOnceItMayAndKeptObjectsStay) {
  Ref<Object> kept = Object::Create("Kept"), old = Object::Create("Old");
  kept->KeepAcrossScenes();
  std::shared_ptr<SceneLoad> load = Scenes::Load("Boot");
  load->AllowActivation = false;
  Frame::Run(3);
  EXPECT_TRUE(old && !load->Done());
  EXPECT_EQ(load->Progress(), 0.9f);
  load->AllowActivation = true;
  Frame::Run();
  EXPECT_TRUE(kept && !old && load->Done());
  EXPECT_EQ(Scenes::Active()->Name, "Boot");
}

TEST(Frame, AssetsAskedForArriveInTheNextOneAndAMissingOneAsNone) {
  LogCatcher log;
  std::vector<Referable*> arrived;
  for (const char* key : {"models/crate", "props/crat"})
    Assets::LoadAsync<Object>(key, [&](Referable* asset) { arrived.push_back(asset); });
  EXPECT_TRUE(arrived.empty());
  Frame::Run();
  // Sorted because the order of arrival isn't promised here; the missing one comes as a null
  // pointer.
  std::ranges::sort(arrived);
  EXPECT_EQ(arrived, (std::vector<Referable*>{nullptr, Assets::Load<Object>("models/crate")}));
  ASSERT_EQ(log.Messages.size(), 1u);
  EXPECT_TRUE(log.Has("did you mean \"props/crate\"?"));
}

}  // namespace
