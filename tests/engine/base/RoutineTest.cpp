/*
 * Checks when coroutines of a component go on, and what ends them. The worker's routines leave
 * numbers in a list as they pass each point, and the tests compare that list after a known count
 * of frames. A second counter rises when a nested routine's locals are destroyed, which shows that
 * stopping cleans up. The fixture makes a fresh worker for each test.
 */
#include <gtest/gtest.h>

#include "tests/World.h"

namespace {

class Worker : public Component {
 public:
  std::vector<int> Marks;
  bool Free = false;
  int Ended = 0;
  // Filled only after the start has returned, so the routine must not use it before its first
  // wait.
  RoutineHandle Own;

  // Lives inside a nested routine and counts its end, whether that ran through or was cut off in a
  // wait.
  struct Goodbye {
    int& Count;
    ~Goodbye() { ++Count; }
  };

  Routine Steps() {
    Marks.push_back(1);
    co_await NextFrame();
    Marks.push_back(2);
    co_await Inner();
    Marks.push_back(5);
    co_await Until([this] { return Free; });
    Marks.push_back(6);
  }
  Routine Inner() {
    Goodbye goodbye{Ended};
    Marks.push_back(3);
    co_await Seconds(0.1f);
    Marks.push_back(4);
  }
  Routine Moments() {
    for (;;) {
      co_await EndOfFrame();
      Marks.push_back(int(Frame::Current()));
      co_await NextFixedStep();
      Marks.push_back(int(Frame::Current()));
      co_await NextFrame();
      Marks.push_back(int(Frame::Current()));
    }
  }
  Routine Nothing() { co_return; }
  Routine Endless() {
    for (;;) {
      // The awaited routine ends at once, so this loop never gives the frame back by itself.
      co_await Nothing();
      ++Ended;
    }
  }
  Routine StopsItself() {
    co_await NextFrame();
    // The running code cannot be cut off here. It goes on to the next wait, so 1 is still noted
    // and 2 never is.
    StopRoutine(Own);
    Marks.push_back(1);
    co_await NextFrame();
    Marks.push_back(2);
  }
  Routine Fails() {
    co_await NextFrame();
    // The error passes from the inner routine through this wait, so the line after it is not
    // reached.
    co_await Throws();
    Marks.push_back(1);
  }
  Routine Throws() {
    co_await NextFrame();
    throw std::runtime_error("a routine broke");
  }
};

class RoutineTest : public testing::Test {
 protected:
  void SetUp() override {
    Types::Add<Worker>();
    worker = Object::Create("Worker")->Add<Worker>();
    Frame::Run();
  }
  void TearDown() override { Object::DestroyNow(worker->Self()); }
  Worker* worker = nullptr;
};

TEST_F(RoutineTest, RunsToItsFirstWaitAtOnceAndThenFrameByFrame) {
  RoutineHandle handle = worker->StartRoutine(worker->Steps());
  EXPECT_EQ(worker->Marks, (std::vector{1}));
  Frame::Run();
  EXPECT_EQ(worker->Marks, (std::vector{1, 2, 3}));
  // Four frames of 0.02 s are short of the 0.1 s waited for. Two more are enough, and the outer
  // routine goes on in the same frame as the inner one ends, so 5 follows 4 at once.
  RunFor(0.08f);
  EXPECT_EQ(worker->Marks.back(), 3);
  Frame::Run(2);
  EXPECT_EQ(worker->Marks.back(), 5);
  worker->Free = true;
  Frame::Run();
  EXPECT_EQ(worker->Marks.back(), 6);
  EXPECT_FALSE(handle.Running());
  // Stopping a routine that has already ended must do no harm.
  worker->StopRoutine(handle);
}

TEST_F(RoutineTest, GoesOnInTheMomentThatItWaitsFor) {
  worker->StartRoutine(worker->Moments());
  Frame::Run(4);
  const int end = int(Step::FrameEnd), fixed = int(Step::Fixed), routines = int(Step::Routines);
  // From a fixed step on, the next frame is the one after this.
  EXPECT_EQ(worker->Marks, (std::vector{end, fixed, routines, end, fixed}));
}

TEST_F(RoutineTest, StoppingTakesTheNestedOneAlongAndRunsItsDestructors) {
  RoutineHandle handle = worker->StartRoutine(worker->Steps());
  Frame::Run();
  worker->StopRoutine(handle);
  EXPECT_EQ(worker->Ended, 1);
  RunFor(0.3f);
  EXPECT_EQ(worker->Marks.back(), 3);
}

TEST_F(RoutineTest, EndsWithTheObjectsActivityNotWithTheComponentsSwitch) {
  worker->StartRoutine(worker->Steps());
  worker->SetEnabled(false);
  Frame::Run();
  EXPECT_EQ(worker->Marks.back(), 3);
  worker->Self()->SetActive(false);
  EXPECT_EQ(worker->Ended, 1);
  // On an inactive object a start gives a handle that does not run.
  EXPECT_FALSE(worker->StartRoutine(worker->Steps()).Running());
}

TEST_F(RoutineTest, OneThatStopsItselfRunsOnToItsNextWait) {
  worker->Own = worker->StartRoutine(worker->StopsItself());
  RunFor(0.1f);
  EXPECT_EQ(worker->Marks, (std::vector{1}));
  EXPECT_FALSE(worker->Own.Running());
}

TEST_F(RoutineTest, AnEndlessLoopWithoutWaitsIsSlowedDownAndReported) {
  LogCatcher log;
  worker->StartRoutine(worker->Endless());
  int first = worker->Ended;
  EXPECT_GT(first, 9000);
  EXPECT_TRUE(log.Has("10000 steps"));
  Frame::Run();
  // The loop is broken off for this frame only and goes on in the next.
  EXPECT_GT(worker->Ended, first);
}

TEST_F(RoutineTest, AnErrorEndsTheRoutineAndIsLoggedOnce) {
  LogCatcher log;
  worker->StartRoutine(worker->Fails());
  RunFor(0.1f);
  // Two routines were open when it was thrown, yet there is one message, and neither is left
  // behind.
  EXPECT_EQ(log.Count("a routine broke"), 1);
  EXPECT_TRUE(worker->Marks.empty());
  EXPECT_EQ(Routines::Count(), 0);
}

}  // namespace
