/*
 * Tests what is seen and heard of a weapon: flash and sound, charm, shadow, magazine and moving
 * parts. Open loads one gun into a fresh scene, runs a frame and returns it, and the tests then
 * raise the weapon's events or call its parts directly. The numbers follow from game time, so they
 * hold only as long as the frames are run as written.
 */
#include "weapons/visuals/WeaponVisuals.h"

#include <gtest/gtest.h>

#include "engine/audio/AudioSource.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/lighting/Light.h"
#include "engine/render/renderers/ParticleEffect.h"
#include "items/carried/Charm.h"
#include "items/catalogue/ItemsRepository.h"
#include "tests/World.h"
#include "weapons/guns/Weapon_Rifle.h"
#include "weapons/visuals/MovingParts.h"
#include "weapons/visuals/WeaponMagazine.h"

namespace {

Weapon_Rifle* Open(std::string_view weapon, std::string_view changes = "") {
  Scenes::Open(
      format(R"({{ "objects": [ {{ "name": "Gun", "template": "weapons/{}", "at": [0, 1, 0], "set": {{ {} }} }} ] }})",
             weapon, changes));
  Frame::Run();
  return Scenes::FindFirst<Weapon_Rifle>();
}
// One Rigidbody is there before a magazine has been dropped, and is left out of the count.
int Dropped() { return int(Scenes::FindAll<Rigidbody>().size()) - 1; }

TEST(WeaponVisuals, ShowAndSoundShotsAndReloads) {
  for (const char* name : {"rifle", "pistol"}) {
    Weapon_Rifle* gun = Open(name);
    auto* visuals = gun->Get<WeaponVisuals>();
    auto busy = [&] {
      return std::tuple(visuals->Particles[0]->IsPlaying(), visuals->Particles[1]->IsPlaying(), !Light::All().empty(),
                        visuals->ShootSource->IsPlaying());
    };
    gun->CallOneShoot();
    EXPECT_EQ(busy(), std::tuple(true, true, true, true));
    // Long enough for the particles, the light and the sound to end, so that what is busy
    // afterwards comes from the reload.
    RunFor(4);
    gun->StartReloadEvent.Raise();  // has no sound
    EXPECT_EQ(busy(), std::tuple(false, false, false, false));
    gun->DumpReloadEvent.Raise();
    EXPECT_TRUE(visuals->ShootSource->IsPlaying());
  }
}

TEST(WeaponVisuals, HangOneCharmAtATime) {
  Weapon_Rifle* gun = Open("rifle");
  ItemsRepository::InitDefault(gun, [](bool) {});
  while (ItemsRepository::State == ItemsRepository::States::Loading) Frame::Run();
  auto* visuals = gun->Get<WeaponVisuals>();
  // The same key twice must not hang two charms, and an unknown one takes the old charm away. The
  // search includes objects that are switched off, so a charm that was merely hidden would be
  // found.
  for (auto [key, hangs] : {std::pair{"Charm_Duck", true},
                            {"Charm_Duck", true},
                            {"Unheard_Of", false},
                            {"Charm_Duck", true},
                            {"", false}}) {
    visuals->SetCharm(key);
    Frame::Run();
    EXPECT_EQ(Scenes::FindAll<CharmObject>(true).size(), size_t(hangs)) << key;
    EXPECT_EQ(visuals->CharmPoint0->Self()->Active(), hangs) << key;
  }
}

TEST(WeaponShadowController, GivesNoShadowToWhatIsPutAway) {
  Weapon_Rifle* gun = Open("rifle");
  auto shadow = [&] { return gun->Self()->Find("Body")->Get<Renderer>()->CastShadows == ShadowMode::On; };
  gun->Attached();
  EXPECT_FALSE(shadow());
  gun->Grip();
  EXPECT_TRUE(shadow());
  gun->UnGrip();
  EXPECT_FALSE(shadow());
  // Once it is off its owner, the gun casts a shadow again although nobody grips it.
  gun->Deattached();
  EXPECT_TRUE(shadow());
}

TEST(WeaponMagazine, GoesThroughTheHandAndBack) {
  auto* magazine = Open("rifle")->Get<WeaponMagazine>();
  Vec3 place = magazine->Magazine->Position();
  Object* taken = magazine->OnPullOut();
  EXPECT_FALSE(taken->Active());
  // The magazine now moves with the hand and is away from its place in the gun. Detach has to
  // bring it back there, while a copy with a Rigidbody falls from the same spot.
  taken->SetParent(Object::Create("Hand"), false);
  magazine->TakeNew();
  EXPECT_TRUE(taken->Active());
  magazine->Detach();
  EXPECT_LT(Distance(taken->Position(), place), 1e-5f);

  Object* empty = Scenes::FindAll<Rigidbody>().back()->Self();
  EXPECT_LT(Distance(empty->Position(), place), 1e-5f);
  RunFor(0.5f);
  // Half a second of free fall is 9.81 * 0.5² / 2, about 1.2 m.
  EXPECT_NEAR(empty->Position().y, place.y - 1.2f, 0.1f);
}

TEST(WeaponMagazine, LeavesAFewLyingAndTakesThemWithIt) {
  Weapon_Rifle* gun = Open("rifle", R"(":WeaponMagazine": { "FirstLoadEnable": true })");
  auto* magazine = gun->Get<WeaponMagazine>();
  EXPECT_FALSE(magazine->Magazine->Active());
  // FirstLoadEnable starts the gun without a magazine, so the first reload drops nothing. After
  // that one more lies there each time, up to five.
  for (int lying : {0, 1, 2, 3, 4, 5, 5, 5}) {
    magazine->OnPullOut();
    magazine->Detach();
    RunFor(0.2f);
    EXPECT_EQ(Dropped(), lying);
  }
  // The oldest of the five has fallen for 1 s, from about 1 m to -3.9. One dropped 0.2 s earlier
  // would be near -6.
  for (Rigidbody* body : Scenes::FindAll<Rigidbody>())
    EXPECT_GT(body->Self()->Position().y, -4.5f);  // the oldest are gone

  Object* hand = Object::Create("Hand");
  // The magazine is in the hand and no longer below the gun, yet it must go with the gun, as must
  // those on the ground.
  magazine->OnPullOut()->SetParent(hand);
  Object::Destroy(gun->Self());
  Frame::Run(2);
  EXPECT_TRUE(Scenes::FindAll<Rigidbody>(true).empty());
  EXPECT_TRUE(hand->Children().empty());
}

TEST(BarrelRotator, TurnsAChamberAShotAndRunsDown) {
  Open("rifle", R"("Body": { "components": [ { "type": "BarrelRotator", "OwnerWeapon": "..", "StopTime": 1 } ] })");
  auto* barrel = Scenes::FindFirst<BarrelRotator>();
  barrel->NextTrunk();
  Frame::Run(4);
  // A chamber is 60 degrees and a shot takes 0.1 s, which makes 600 degrees a second. NextTrunk
  // turns the first 12 itself, and four frames add 48.
  EXPECT_NEAR(barrel->Self()->LocalAngles().z, 60, 0.1f);  // 600 shots a minute
  RunFor(2);
  // Slowing evenly from 600 degrees a second to rest within StopTime covers 600 * 1 / 2 = 300.
  EXPECT_NEAR(barrel->Angle, 60 + 300, 13);
  barrel->NextTrunk();
  // The angle starts again from 0 with the new shot, so the first step gives 12 and not 372.
  EXPECT_NEAR(barrel->Angle, 12, 0.1f);
}

TEST(ShotgunPump, SlidesBackAndForth) {
  Open("rifle", R"("Bolt:ShotgunPump": { "StartDelay": 0.1, "SlideTime": 0.2, "SlideOffset": [0, 0, -1] })");
  auto* pump = Scenes::FindFirst<ShotgunPump>();
  std::string told;
  auto pulled = [&] { return Distance(pump->Self()->LocalPosition(), pump->OriginPos); };
  for (SceneEvent<>* event : {&pump->StartActionEvent, &pump->MidActionEvent, &pump->EndActionEvent})
    event->Add(pump, [&] { told += format("{:.1f} ", pulled()); });
  pump->Action();
  RunFor(0.16f);
  EXPECT_GT(pulled(), 0.3f);
  // A new action puts the pump back to rest at once and drops the old one.
  pump->Action();
  EXPECT_EQ(pulled(), 0);
  RunFor(0.4f);
  // Both starts are told, but only the second action gets to its middle, fully pulled, and to its
  // end.
  EXPECT_EQ(told, "0.0 0.0 1.0 0.0 ");

  pump->Action();
  RunFor(0.16f);
  // Switched off in the middle of a slide, the pump must not stay pulled.
  pump->Self()->SetActive(false);
  pump->Self()->SetActive(true);
  EXPECT_EQ(pulled(), 0);
}

}  // namespace
