/*
 * Gives orders to a soldier through the buttons of practice scenes and measures the result in the
 * world: positions, head heights, aim and ammunition. Open loads a scene and returns its soldier,
 * and Order presses one control and lets time pass. The last test plays the same orders in
 * separate processes and compares hashes of all poses, so it fails on anything that makes two runs
 * differ, drawing included.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "characters/humanoid/HumanoidParts.h"
#include "engine/device/Screen.h"
#include "engine/render/Window.h"
#include "engine/ui/widgets/Toggle.h"
#include "tests/World.h"

namespace {

Humanoid* Open(std::string_view scene) {
  Scenes::Load(scene);
  Frame::Run(2);
  return Scenes::FindObject("/Soldier")->Get<Humanoid>();
}

// A toggle is flipped, not set, so giving the same order twice takes it back. A wait of 0 lets the
// next order follow at once.
void Order(std::string_view name, float wait) {
  Object* control = Scenes::FindObject("/Hud/Orders")->Find(name);
  if (auto* toggle = control->Get<Toggle>()) toggle->SetIsOn(!toggle->IsOn());
  else control->Get<Button>()->Invoke();
  RunFor(wait);
}

TEST(Yard, ASoldierObeysEveryOrder) {
  Humanoid* soldier = Open("Yard");
  const Object* head = soldier->Body->Head.Get();
  Order("Run", 3);
  EXPECT_LT(Distance(soldier->Self()->Position(), Scenes::FindObject("/Places/Lane")->Position()), 0.1f);
  Order("Cover", 3);
  EXPECT_LT(head->Position().y, 0.9f);
  Order("Lean", 1);
  // Behind cover the head is below 0.9, and leaning out lifts it above 1.1, so the two postures
  // can't be confused.
  EXPECT_GT(head->Position().y, 1.1f);

  Order("Fire", 3);
  auto* rifle = static_cast<Weapon_Rifle*>(soldier->EquipController->SelectedWeapon());
  const Object* muzzle = rifle->ShootPoint();
  EXPECT_LT(Angle(muzzle->Forward(), Scenes::FindObject("/Dummy/Heart")->Position() - muzzle->Position()), 2);
  // Three seconds of fire empty the magazine. The second Fire order comes before the reload, which
  // then brings it to 30.
  EXPECT_EQ(rifle->Bullets(), 0);
  Order("Fire", 0);
  Order("Reload", 3);
  EXPECT_EQ(rifle->Bullets(), 30);

  Order("Fall", 3);
  EXPECT_LT(head->Position().y, 0.6f);
  Order("Rise", 0);
  // Given while he is still getting up; the order must not be lost, so a second later he is
  // upright and moving.
  Order("Run", 1);
  EXPECT_GT(head->Position().y, 1.3f);
  EXPECT_TRUE(soldier->Motion->IsMoving());
}

TEST(Range, TheWayToTheDeckLeadsOverThePlank) {
  Humanoid* soldier = Open("Range");
  Order("Next", 0);
  Order("Next", 0);
  Order("Next", 0);
  const Object* crossing = Scenes::FindObject("/Ground/Crossing");
  int framesOnThePlank = 0;
  for (int frame = 0; frame < 400; ++frame, Frame::Run())
    if (Vec3 at = crossing->ToLocal(soldier->Self()->Position()); at.z > 5 && at.z < 7.6f && at.y > 1) {
      ++framesOnThePlank;
      EXPECT_LT(std::abs(at.x), 0.15f);
      // In the crossing's own space he must keep to its middle and at its height, neither floating
      // nor sinking in.
      EXPECT_NEAR(at.y, 1.2f, 0.03f);
    }
  // The stretch is 7.6 - 5 = 2.6 long. Divided by 4.1 and by 0.02 that gives about 31.7, so 30 to
  // 33 frames pass; a stop on the plank or a way around it falls outside.
  EXPECT_NEAR(framesOnThePlank, 2.6 / 4.1 / 0.02, 2);
  EXPECT_TRUE(
      soldier->CombatController->Cover->IsInShelter(Scenes::FindObject("/Covers/Deck/Shelter")->Get<Shelter>()));
}

// What became of every object after three seconds of orders, in a process of its own.
uint64_t PlayOut(bool draw) {
  int pipes[2];
  if (pipe(pipes) != 0) return 0;
  // The child starts from a copy of this process, so what it loads and changes there can't
  // influence the next run.
  pid_t child = fork();
  if (child == 0) {
    if (draw && !Window::Open({.Size = {64, 96}, .Offscreen = true})) _exit(1);
    engine::Screen::SetSize(64, 96);
    // A fixed seed, set before the scene is loaded, gives every run the same random numbers.
    Random::Seed(7);
    Open("Yard");
    Order("Crates", 0);
    Order("Fire", 1);
    Order("Run", 1);
    Order("Fall", 1);
    uint64_t hash = 1469598103934665603u;
    for (Object* root : Scenes::Active()->Roots())
      for (Component* component : root->GetAllInChildren<Component>(true)) {
        // The exact bytes of the pose go into the hash, so even the smallest difference in
        // rounding counts, as does the order of the objects.
        Pose pose = component->Self()->World();
        const auto* bytes = reinterpret_cast<const unsigned char*>(&pose);
        for (size_t i = 0; i < sizeof pose; ++i) hash = (hash ^ bytes[i]) * 1099511628211u;
      }
    if (write(pipes[1], &hash, sizeof hash) != sizeof hash) _exit(1);
    // Leaves without the usual cleaning up, so that the child doesn't go on with the test run or
    // write out buffered output it inherited.
    _exit(0);
  }
  // While this end stays open here, the read below would wait forever for a child that died
  // without writing.
  close(pipes[1]);
  uint64_t hash = 0;
  // A missing or partial result becomes 0, the sign of failure that the test rules out first.
  if (read(pipes[0], &hash, sizeof hash) != sizeof hash) hash = 0;
  close(pipes[0]);
  waitpid(child, nullptr, 0);
  return hash;
}

TEST(Yard, EndsTheSameTwiceWithAndWithoutDrawing) {
  uint64_t first = PlayOut(false);
  // Without this, runs that all failed would be equal and pass.
  EXPECT_NE(first, 0u);
  EXPECT_EQ(PlayOut(false), first);
  EXPECT_EQ(PlayOut(true), first);
}

}  // namespace
