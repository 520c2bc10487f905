/*
 * Pins down when a scoped rifle fires, whom its bullet hurts and how the dark mask around its
 * sight comes and goes. The fixture loads one longbow into a fresh scene and counts its ShootEvent
 * in Shots. PullAfter returns that running total, not the shots of the one pull.
 */
#include <gtest/gtest.h>

#include "engine/physics/Rigidbody.h"
#include "engine/render/Window.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/render/renderers/Renderer.h"
#include "tests/characters/Targets.h"
#include "weapons/guns/Weapon_Sniper.h"
#include "weapons/visuals/WeaponScopeView.h"

namespace {

struct Sniper : testing::Test {
  void SetUp() override {
    Scenes::Open(
        R"({ "objects": [ { "template": "weapons/longbow", "set": { ":Weapon_Sniper": { "FireRate": 1 } } } ] })");
    Rifle = Scenes::FindFirst<Weapon_Sniper>();
    Rifle->ShootEvent.Add(nullptr, [this] { ++Shots; });
    Frame::Run();
  }
  int PullAfter(float seconds) {
    RunFor(seconds);
    Rifle->ActionStart();
    Rifle->ActionEnd(false);
    return Shots;
  }
  Weapon_Sniper* Rifle = nullptr;
  int Shots = 0;
};

TEST_F(Sniper, NoBlastShinesThroughTheDarkAroundItsSight) {
  ASSERT_TRUE(Window::Open({.Size = {100, 200}, .Offscreen = true}));
  Rifle->EnterScopeView();
  auto* eye = Object::Create("Camera", Rifle->GetScopePoint())->Add<Camera>();
  eye->Background = Color{2, 2, 2, 1};
  // Reads one byte of the first pixel in the buffer, a corner of the picture, where the mask has
  // to cover a background brighter than white.
  auto isBright = [] {
    Frame::Run();
    std::vector<uint8_t> pixels(100 * 200 * 4);
    Gpu::ReadPixels({100, 200}, pixels.data());
    return pixels[0] > 128;
  };
  EXPECT_TRUE(isBright());
  Rifle->ShowScopeMask();
  RunFor(1);
  EXPECT_FALSE(isBright());
  Window::Close();
}

TEST_F(Sniper, FiresOnceAPullWhileItIsScopedAndArmed) {
  EXPECT_EQ(PullAfter(0), 0);
  Rifle->EnterScopeMode();
  Rifle->ShootEvent.Add(nullptr, [this] { Rifle->ActionStart(); });  // not even from within its own shot
  EXPECT_EQ(PullAfter(0), 1);
  // At FireRate 1 a shot needs a second: 0.6 s is too soon, but 0.45 s more makes 1.05 s. The
  // refused pull must not start the wait again.
  EXPECT_EQ(PullAfter(0.6f), 1);
  EXPECT_NEAR(Rifle->ReadyToShootProgress(), 0.6f, 0.03f);
  EXPECT_EQ(PullAfter(0.45f), 2);
  // Holding the trigger is no new pull, so 150 frames of it spend no bullet.
  for (int i = 0; i < 150; ++i, Frame::Run()) Rifle->ActionPress();
  EXPECT_EQ(std::pair(Shots, Rifle->Bullets()), std::pair(2, 5));
}

TEST_F(Sniper, HurtsTheBodyThatAColliderBelongsTo) {
  Dummy *body = PlaceDummy("Body", {5, 0, 50}), *part = PlaceDummy("Part", {0, 0, 50}, body->Self());
  body->Self()->Add<Rigidbody>()->Kinematic = true;
  Frame::Run();
  Rifle->DamageMultiplier = 2;
  Rifle->Shoot();
  // The bullet meets the part's collider, but the Dummy beside the Rigidbody above it takes the
  // doubled damage.
  ASSERT_EQ(std::pair(body->Total(), part->Total()), std::pair(2.f * float(Rifle->Damage), 0.f));
  EXPECT_EQ(body->Hits[0].HitObject, part->Self());
}

TEST_F(Sniper, ItsMaskFadesInFromWhereItIsAndGoesAtOnce) {
  auto* view = Rifle->Get<WeaponScopeView>();
  auto strength = [view] { return view->ScopeMaskRenderer->SharedMaterial()->GetFloat("_Strength"); };
  EXPECT_EQ(strength(), 0);
  view->SetScopeMaskStrength(0.5f);
  Rifle->ShowScopeMask();
  RunFor(0.11f);
  EXPECT_EQ(strength(), 1);
  // Hiding must also stop the fade that has just begun, or the mask would creep back.
  view->SetScopeMaskStrength(0);
  Rifle->ShowScopeMask();
  Rifle->HideScopeMask();
  RunFor(0.1f);
  EXPECT_EQ(strength(), 0);
}

}  // namespace
