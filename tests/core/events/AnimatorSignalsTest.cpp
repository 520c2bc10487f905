/*
 * Checks how an animation state turns its progress into signals. The fixture calls the enter,
 * update and exit methods of the state behaviour by hand, with a progress in loops, where 2.6 is
 * the third time round. The signals travel through the AnimatorSignalDispatcher on the animator's
 * object to a handler that notes them as "tag:signal". Taken empties those notes, so a test can
 * drop what its preparation caused.
 */
#include "core/events/AnimatorSignals.h"

#include "engine/animation/Animator.h"
#include "tests/World.h"

using namespace Vask::AnimatorSignals;

namespace {

struct Signals : testing::Test {
  Signals() {
    Scenes::Open("{}");
    Object* body = Object::Create("Body");
    Animator = body->Add<engine::Animator>();
    auto* dispatcher = body->Add<AnimatorSignalDispatcher>();
    dispatcher->SignalEvent.Add(
        nullptr, [this](const AnimatorSignal& signal) { Heard.push_back(signal.Tag + ":" + signal.Signal); });
    State.Enter = {"weapon", "start"};
    State.Exit = {"weapon", "stop"};
  }
  std::vector<std::string> Taken() { return std::exchange(Heard, {}); }

  engine::Animator* Animator;
  AnimatorSignalStateBehaviour State;
  std::vector<std::string> Heard;
};
using Lines = std::vector<std::string>;

TEST_F(Signals, MarkersFireOnceALoop) {
  struct Case {
    float Marker, From, To;
    int Times;
  };
  // A marker at the start of a step doesn't count and one at its end does. From 0.4 to 2.6 the
  // marker 0.5 is passed at 0.5, 1.5 and 2.5, hence 3. Markers outside 0 to 1 are moved to the
  // nearer end: 1.2 fires at 1, and -0.3 fires at 1 and 2 on the way from 0.9 to 2. Going back
  // fires nothing.
  for (auto [marker, from, to, times] : {Case{0.5f, 0.4f, 2.6f, 3},
                                         {0.5f, 0.5f, 0.9f, 0},
                                         {0.5f, 0.2f, 0.5f, 1},
                                         {1.2f, 0.9f, 1, 1},
                                         {-0.3f, 0, 0.9f, 0},
                                         {-0.3f, 0.9f, 2, 2},
                                         {0.5f, 0.7f, 0.6f, 0}}) {
    // The second marker has an empty signal and must never be heard.
    State.Markers = {{{"weapon", "put"}, marker}, {{"weapon", ""}, marker}};
    State.OnStateEnter(*Animator, 0);
    // Brings the state to the beginning of the step; what that fires is thrown away.
    State.OnStateUpdate(*Animator, from);
    Taken();
    State.OnStateUpdate(*Animator, to);
    EXPECT_EQ(Taken(), Lines(size_t(times), "weapon:put")) << marker << " from " << from << " to " << to;
  }
}

TEST_F(Signals, AVisitIsToldWhole) {
  State.Markers = {{{"weapon", "late"}, 0.9f}, {{"weapon", "early"}, 0.1f}};
  // Entering at 0.2 makes up for the marker at 0.1, after the enter signal, though it stands
  // second in the list.
  State.OnStateEnter(*Animator, 0.2f);
  EXPECT_EQ(Taken(), (Lines{"weapon:start", "weapon:early"}));
  // Leaving first sends the markers passed since the last call, then the exit signal. In the
  // second visit, which ends at 0.5, the marker at 0.9 isn't reached and stays silent.
  State.OnStateExit(*Animator, 1);
  EXPECT_EQ(Taken(), (Lines{"weapon:late", "weapon:stop"}));
  State.OnStateEnter(*Animator, 0);  // starts anew
  State.OnStateExit(*Animator, 0.5f);
  EXPECT_EQ(Taken(), (Lines{"weapon:start", "weapon:early", "weapon:stop"}));

  // The dispatcher goes with the body, and the new animator has none, so the signal must vanish
  // without harm.
  Object::DestroyNow(Animator->Self());
  Animator = Object::Create("Silent")->Add<engine::Animator>();
  State.OnStateEnter(*Animator, 0);  // nobody to tell
  EXPECT_EQ(Taken(), Lines());
}

}  // namespace
