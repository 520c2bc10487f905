/*
 * Plays the yard scene and checks a soldier's orders by where his body ends up and what his
 * animator reports. It also checks that the scene is repeatable: PlayOut runs it in a child
 * process and returns a hash of the final poses, which must agree between runs, drawn or not.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "devtools/YardSoldier.h"
#include "engine/animation/Animator.h"
#include "engine/device/Screen.h"
#include "engine/render/Window.h"
#include "tests/World.h"

namespace {

YardSoldier* OpenYard() {
  Scenes::Load("Yard");
  Frame::Run(2);
  return Scenes::FindObject("/Soldier")->Get<YardSoldier>();
}

TEST(Yard, ASoldierObeysEveryOrder) {
  YardSoldier* soldier = OpenYard();
  auto* body = soldier->Self()->GetInChildren<engine::Animator>();
  Object* barrier = Scenes::FindObject("/Places/Barrier");
  soldier->GoTo(barrier);
  RunFor(1);
  EXPECT_TRUE(body->GetBool("IsMove"));
  RunFor(5);
  EXPECT_LT(Distance(soldier->Self()->Position(), barrier->Position()), 0.3f);
  EXPECT_LT(Angle(soldier->Self()->Rotation(), barrier->Rotation()), 3);

  soldier->Crouch();
  RunFor(0.5f);
  EXPECT_LT(Scenes::FindObject("/Soldier/Body/hips")->Position().y, 0.75f);
  soldier->LeanOut();
  RunFor(0.7f);
  EXPECT_TRUE(body->CurrentState(0).Is("Cover.SitRight.Out"));

  soldier->Reload();
  RunFor(0.3f);
  EXPECT_TRUE(body->GetBool("ExitReloadLock"));
  RunFor(3);
  EXPECT_FALSE(body->GetBool("ExitReloadLock"));

  soldier->Fall();
  RunFor(3);
  EXPECT_LT(Scenes::FindObject("/Soldier/Body/*head")->Position().y, 0.6f);
  // Fall works both ways: this second order makes him stand up again.
  soldier->Fall();
  RunFor(1);
  EXPECT_GT(Scenes::FindObject("/Soldier/Body/*head")->Position().y, 1.3f);
}

// What became of every object after three seconds of orders, in a process of its own.
uint64_t PlayOut(bool draw) {
  int pipes[2];
  if (pipe(pipes) != 0) return 0;
  // The child starts with a copy of the parent's state, and whatever the run changes ends with it,
  // so one run can't influence the next.
  pid_t child = fork();
  if (child == 0) {
    if (draw && !Window::Open({.Size = {64, 96}, .Offscreen = true})) _exit(1);
    engine::Screen::SetSize(64, 96);
    Random::Seed(7);
    YardSoldier* soldier = OpenYard();
    Scenes::FindObject("/Load")->SetActive(true);
    soldier->GoToNext();
    RunFor(1.5f);
    soldier->Fall();
    RunFor(1.5f);
    uint64_t hash = 1469598103934665603u;
    for (Object* root : Scenes::Active()->Roots())
      for (Component* component : root->GetAllInChildren<Component>(true)) {
        Pose pose = component->Self()->World();
        const auto* bytes = reinterpret_cast<const unsigned char*>(&pose);
        // Each byte is mixed in before the multiplication, so the order of the poses counts, and
        // so does the smallest difference in a float.
        for (size_t i = 0; i < sizeof pose; ++i) hash = (hash ^ bytes[i]) * 1099511628211u;
      }
    if (write(pipes[1], &hash, sizeof hash) != sizeof hash) _exit(1);
    // _exit skips the exit handlers and static destructors that the child inherited from the test
    // program.
    _exit(0);
  }
  // With this end still open here, read would wait forever for a child that ended without writing.
  close(pipes[1]);
  uint64_t hash = 0;
  // A failed run gives 0, which the test refuses for its first run, so two failures can't pass as
  // equal.
  if (read(pipes[0], &hash, sizeof hash) != sizeof hash) hash = 0;
  close(pipes[0]);
  waitpid(child, nullptr, 0);
  return hash;
}

TEST(Yard, EndsTheSameTwiceWithAndWithoutDrawing) {
  uint64_t first = PlayOut(false);
  EXPECT_NE(first, 0u);
  EXPECT_EQ(PlayOut(false), first);
  EXPECT_EQ(PlayOut(true), first);
}

}  // namespace
