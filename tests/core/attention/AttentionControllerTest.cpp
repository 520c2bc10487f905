/*
 * Checks the queue that hands the player's attention to one request at a time. Asking registers
 * itself when it is built, notes its name when its turn comes and keeps the completion callback,
 * so a test decides when the turn ends. Each test runs frames and then calls Taken, which empties
 * the list, so each check sees just the turns since the last one. The controller is reached
 * through static members and lives in the scene that the fixture opens, so it must exist before
 * the first Asking.
 */
#include "core/attention/AttentionController.h"

#include "tests/World.h"

namespace {

struct Asking : engine::Referable, IAttentionRequest {
  Asking(std::vector<std::string>& served, std::string name, int priority)
      : Served(served), Name(std::move(name)), Urgency(priority) {
    AttentionController::Register(this);
  }
  int Priority() const override { return Urgency; }
  bool CanRequestAttention() const override { return Ready; }
  void RequestFocus(std::function<void()> onComplete) override {
    Served.push_back(Name);
    Complete = onComplete;
    // Completes while the controller is still inside its call to RequestFocus, the hardest moment
    // for it to move on.
    if (AtOnce) onComplete();
  }
  std::vector<std::string>& Served;
  std::string Name;
  int Urgency;
  bool Ready = true, AtOnce = false;
  std::function<void()> Complete;
};

struct AttentionTest : testing::Test {
  AttentionTest() {
    Scenes::Open(R"({"objects": [{"name": "Attention", "components": [{"type": "AttentionController"}]}]})");
  }
  std::vector<std::string> Taken() { return std::exchange(Served, {}); }
  std::vector<std::string> Served;
};
using Lines = std::vector<std::string>;

TEST_F(AttentionTest, TheMostUrgentComesFirstAndOthersTakeABreath) {
  // The smaller number goes first, and equal ones keep their order of registration: a (0), b
  // (100), then c before d (both 200).
  Asking c(Served, "c", 200), b(Served, "b", 100), d(Served, "d", 200), a(Served, "a", 0);
  // The priority counts as it was at registration, so b still gets its turn second.
  b.Urgency = 900;  // too late
  Frame::Run();
  EXPECT_EQ(Taken(), Lines{"a"}) << "it doesn't wait for the scene to settle";
  EXPECT_TRUE(AttentionController::IsBusy);
  RunFor(1);
  EXPECT_EQ(Taken(), Lines());
  a.Complete();
  // Two frames after a has finished, b still waits; half a second more is enough.
  Frame::Run(2);
  EXPECT_EQ(Taken(), Lines());
  RunFor(0.5f);
  EXPECT_EQ(Taken(), Lines{"b"});
  AttentionController::Pause();  // b keeps the screen
  EXPECT_EQ(AttentionController::Current, &b);
  // Removing the current request ends its turn, but nobody follows until Resume, even after two
  // seconds.
  AttentionController::Unregister(&b);
  RunFor(2);
  EXPECT_EQ(Taken(), Lines());
  AttentionController::Resume();
  RunFor(0.1f);
  EXPECT_EQ(Taken(), Lines{"c"});
  // A callback from a finished turn must not end the turn of c.
  b.Complete();  // its turn was over long ago
  RunFor(1);
  EXPECT_EQ(AttentionController::Current, &c);
  AttentionController::ClearQueue();
  RunFor(1);
  EXPECT_EQ(Taken(), Lines());
}

TEST_F(AttentionTest, WaitsAfterTheSceneHasComeUp) {
  Asking a(Served, "a", 100);
  // The wait before a less urgent request goes on while game time stands still: after 24 frames it
  // isn't over, after 27 it is.
  Clock::SetScale(0);
  Frame::Run(24);
  EXPECT_EQ(Taken(), Lines());
  Frame::Run(3);
  EXPECT_EQ(Taken(), Lines{"a"});
  Clock::SetScale(1);
}

TEST_F(AttentionTest, NobodyIsLostWhateverTheyDoInTheirTurn) {
  Asking a(Served, "a", 0), b(Served, "b", 0), c(Served, "c", 0);
  // Both finish at once, and requests of priority 0 need no pause between them, so all three are
  // served within 0.2 seconds.
  a.AtOnce = b.AtOnce = true;
  RunFor(0.2f);
  EXPECT_EQ(Taken(), (Lines{"a", "b", "c"}));
  c.Complete();

  Asking late(Served, "late", 10);
  // A request that isn't ready keeps its place without blocking: urgent registers later and still
  // goes first.
  late.Ready = false;
  RunFor(1);
  Asking urgent(Served, "urgent", 0);
  late.Ready = true;
  RunFor(1);
  EXPECT_EQ(Taken(), Lines{"urgent"});
  urgent.Complete();
  RunFor(1);
  EXPECT_EQ(Taken(), Lines{"late"});
  late.Complete();

  {
    // Destroyed at the end of this block while still queued; the queue must get past it to reach
    // the last one.
    Asking never(Served, "never", 0);
    never.Ready = false;
    RunFor(0.1f);
  }  // gone while the queue waits for it
  Asking last(Served, "last", 0);
  RunFor(0.1f);
  EXPECT_EQ(Taken(), Lines{"last"});
}

TEST_F(AttentionTest, ThereIsOneInAScene) {
  Object::Create("Second")->Add<AttentionController>();
  Frame::Run();
  EXPECT_FALSE(Scenes::FindObject("Second"));
  Scenes::Open("{}");
  LogCatcher log;
  Asking a(Served, "a", 0);
  EXPECT_EQ(AttentionController::GetQueueCount(), 0);
  EXPECT_FALSE(AttentionController::IsProcessing);
  // The two calls made without a controller, Register and GetQueueCount, leave one line each.
  EXPECT_EQ(log.Count("AttentionController Not Exists"), 2);
}

}  // namespace
