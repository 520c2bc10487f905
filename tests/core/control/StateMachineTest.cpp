/*
 * Covers three independent helpers: a state machine, a store of values by key and a process that
 * ticks. Noted writes each call it gets into a shared string, so one comparison checks both which
 * calls came and in what order. The other two tests use the static RuntimeData store and a
 * TickingProcess that runs with frames of different length.
 */
#include <gtest/gtest.h>

#include "core/control/StateMachine.h"
#include "core/save/RuntimeData.h"
#include "core/time/TickingProcess.h"
#include "tests/World.h"

namespace {

// Writes "+a" on entering, "a" on an update, "-a" on leaving after finishing and "!a" when
// interrupted.
struct Noted : IState {
  Noted(std::string& notes, std::string name) : Notes(notes), Name(std::move(name)) {}
  void OnStateEnter() override { Notes += "+" + Name; }
  void OnStateUpdate(StateMachine& sm) override {
    Notes += Name;
    // Force is cleared before the change, so the state doesn't ask for it again if it is entered
    // later.
    if (Force) sm.ChangeState(std::exchange(Force, nullptr));
    IsFinished |= Finish;
  }
  void OnStateExit(bool wasInterrupted) override { Notes += (wasInterrupted ? "!" : "-") + Name; }

  std::string& Notes;
  std::string Name;
  bool Finish = false;
  IState* Force = nullptr;
};

TEST(StateMachine, GoesOnFromStateToState) {
  std::string notes;
  Noted a(notes, "a"), b(notes, "b"), c(notes, "c");
  StateMachine machine(nullptr);
  // Without a state an update must do nothing.
  machine.Update();
  machine.SetInitial(&a);
  // A null doesn't take the place of the state already set: a is still entered below.
  machine.SetInitial(nullptr);
  a.NextState = &b;
  a.Finish = true;
  machine.Update();  // entered, updated and left in one call
  EXPECT_EQ(std::exchange(notes, ""), "+aa-a+b");
  b.Force = &c;
  // b is updated, interrupts itself from inside that update, and c is entered; c gets its first
  // update in the next call.
  machine.Update();
  EXPECT_EQ(std::exchange(notes, ""), "b!b+c");
  c.Finish = true;  // with nothing behind it, it stays
  machine.Update();
  machine.Update();
  // Changing to the current state leaves it as interrupted and enters it again, which also resets
  // IsFinished.
  machine.ChangeState(&c);
  EXPECT_EQ(notes, "cc!c+c");
  EXPECT_FALSE(c.IsFinished);
  EXPECT_EQ(machine.CurrentState(), &c);
}

TEST(RuntimeData, HandsValuesOnByTypeAndKey) {
  RuntimeData::Add("tab", 3);
  EXPECT_THROW(RuntimeData::Add("tab", 4), std::invalid_argument);
  EXPECT_FALSE(RuntimeData::TryAdd("tab", 4));
  EXPECT_EQ(RuntimeData::GetValue("tab", 0), 3);
  // A key that exists with another type throws and doesn't fall back to the default.
  EXPECT_THROW(RuntimeData::GetValue("tab", std::string()), std::bad_any_cast);
  RuntimeData::Update("name", "yard");
  // The value was given as a literal and is read as a std::string.
  EXPECT_EQ(RuntimeData::GetValue("name", std::string()), "yard");
  EXPECT_EQ(RuntimeData::GetValue("name", "camp"), "yard");
  RuntimeData::Remove("tab");
  RuntimeData::Remove("tab");
  int value = 9;
  EXPECT_FALSE(RuntimeData::TryGetValue("tab", value));
  // A failed lookup overwrites the output with 0; the 9 doesn't survive.
  EXPECT_EQ(value, 0);
  EXPECT_EQ(RuntimeData::GetValue("tab", 5), 5);
}

TEST(TickingProcess, TicksEvenlyAlsoInLongFrames) {
  struct Case {
    float Delay, Duration, Step;
    int Ticks;
  };
  // Whole delays that fit in the duration: 2.1 / 0.5 gives 4, and 0.2 / 0.03 gives 6, although
  // just two frames of 0.1 pass, so one frame ticks several times. A delay of 0 ticks once a
  // frame: 0.1 / 0.02 is 5.
  for (Case each : {Case{0.5f, 2.1f, 0.02f, 4}, {0.03f, 0.2f, 0.1f, 6}, {0, 0.1f, 0.02f, 5}}) {
    Clock::SetStep(each.Step);
    Scenes::Open("{}");
    auto* process = Object::Create("Process")->Add<TickingProcess>();
    process->TickDelay = each.Delay;
    int ticks = 0, ends = 0;
    process->TickEvent.Add(nullptr, [&] { ++ticks; });
    process->EndEvent.Add(nullptr, [&] { ++ends; });
    process->StartProcess(each.Duration);
    process->StartProcess(0);  // never shortens it
    // Two spare frames let the end arrive, and would also show a tick or an end too many.
    RunFor(each.Duration + 2 * each.Step);
    EXPECT_EQ(ticks, each.Ticks) << each.Delay;
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(process->IsRunning());
  }
}

}  // namespace
