/*
 * Plays the developers' scenes and tries out what they offer: firing and reloading the listed
 * weapons, starting the pump's animation, picking gear for the player, lighting up touched things
 * and unlocking an item. Every test begins with the fixture's Open, which starts the game in a
 * given scene and lets it settle for four seconds. The fixture's catcher listens from before that
 * start, and TearDown fails the test for any error logged since, so loading is covered too.
 */
#include "characters/combat/HumanoidEquipController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/scenetools/SceneTools.h"
#include "core/screens/UIScreenView.h"
#include "core/startup/AppLoader.h"
#include "devtools/practice/WeaponTester.h"
#include "engine/device/Screen.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Dropdown.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "menus/selection/SelectableObject.h"
#include "missions/level/LevelManager.h"
#include "tests/StartUp.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponAbilities.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

// The developers' scenes, with all weapons that there are. Nothing in them may log an error.
class DevelopersScene : public testing::Test {
 protected:
  void Open(std::string_view scene) {
    Screen::SetSize(540, 1200);
    // Has to come before Play, so that the start already knows which scene it is meant to enter.
    Vask::AppBootSystem::AppBootstrap::SetEntryScene(std::string(scene), true);
    Play(scene);
    RunFor(4);
  }
  void TearDown() override {
    // Warnings are let through; only messages of level Error or above fail the test.
    for (const LogMessage& message : _log.Messages)
      EXPECT_LT(message.Level, LogLevel::Error) << message.Text << message.Context;
  }

 private:
  LogCatcher _log;
};

TEST_F(DevelopersScene, TheViceFiresEveryWeapon) {
  Open("Workbench");
  auto& tester = *Scenes::FindFirst<WeaponTester>();
  Dropdown& list = *tester.WeaponsDropDown;
  ASSERT_GT(list.Options.size(), 15u);
  for (int i = 0; i < int(list.Options.size()); ++i) {
    // This reference turns empty once its object is destroyed, which is how the loop sees that
    // picking a weapon removes the previous one. The first pick is exempt, as entry 0 need not
    // replace anything.
    const Ref<Object> before = tester.WeaponObject;
    list.SetValue(i);
    EXPECT_TRUE(i == 0 || !before) << list.Options[size_t(i)].Text;
    // Not every weapon can be reloaded. The cast then gives null, and the weapon is still fired,
    // to see that it logs no error.
    auto* gun = dynamic_cast<IWeaponReloadable*>(tester.Target.Get());
    const int loaded = gun ? gun->Bullets() : 0;
    tester.ShootDown();
    // Holds the trigger for 40 frames, with one press call before each frame, as a held button
    // would give.
    for (int frame = 0; frame < 40; ++frame, Frame::Run()) tester.ShootPress();
    tester.ShootUp();
    RunFor(0.4f);
    if (!gun || dynamic_cast<IWeaponScope*>(tester.Target.Get()))
      continue;  // those fire from behind their scopes alone
    EXPECT_LT(gun->Bullets(), loaded) << list.Options[size_t(i)].Text;
    tester.Reload();
    // No frame runs in between, so the tester's reload has to fill the magazine at once.
    EXPECT_EQ(gun->Bullets(), gun->BulletMax());
  }
}

TEST_F(DevelopersScene, ThePumpSparklesAsItsStateBegins) {
  Open("Workbench");
  Object* sparkle = Scenes::FindObject("/Pump/Sparkle");
  EXPECT_FALSE(sparkle->Active());
  Scenes::FindObject("/Pump")->Get<SimpleAnimationPlayer>()->Play();
  RunFor(0.1f);
  // The sparkle is off until the animation plays and must be on a tenth of a second later, so it
  // belongs to the beginning of the state.
  EXPECT_TRUE(sparkle->Active());
}

TEST_F(DevelopersScene, ThePlayerGetsWhateverIsPicked) {
  Open("Workshop");
  const Humanoid& soldier = *LevelManager::Current->PlayerActor();
  // Weapons with scopes are in the list too, and the soldier has to be allowed to hold them before
  // they are picked.
  soldier.EquipController->SetScopeWeaponAllowed(true);
  Scenes::FindObject("/Gear")->SetActive(true);
  Frame::Run(2);
  auto& list = *Scenes::FindObject("/Gear/Weapon")->Get<Dropdown>();
  for (int i = 0; i < int(list.Options.size()); ++i) {
    list.SetValue(i);
    // Asks anew at each call, because the selected weapon changes while frames run. Empty hands,
    // or a weapon without data, count as an empty key.
    auto held = [&] {
      const Weapon* weapon = soldier.EquipController->SelectedWeapon();
      return weapon && weapon->WeaponData ? weapon->WeaponData->Key : "";
    };
    // The change of weapons takes time, so this waits up to 300 frames; the check below then
    // reports a weapon that never came.
    for (int frame = 0; frame < 300 && held() != list.Options[size_t(i)].Text; ++frame) Frame::Run();
    EXPECT_EQ(held(), list.Options[size_t(i)].Text);
  }
}

TEST_F(DevelopersScene, WhatIsTouchedOnTheWorkbenchLightsUp) {
  Open("Workbench");
  for (const char* name : {"Glow", "Fade", "Rim"}) {
    const Object& thing = *Scenes::FindObject(format("/Touch/{}", name));
    const engine::Renderer& renderer = *thing.Get<engine::Renderer>();
    const bool rim = name == std::string_view("Rim");
    // The keyword is a matter of the shared material, whereas selecting writes values into the
    // renderer's own block. Both are needed for a visible glow, so both are checked.
    EXPECT_TRUE(renderer.SharedMaterial()->IsKeywordEnabled(rim ? "_FRESNEL" : "_EMISSION")) << name;
    thing.Get<SelectableObject>()->Select();
    RunFor(1);
    // Rim shows its light by a number of its own, the others by the red of their emission colour.
    EXPECT_GT(rim ? renderer.Block().GetFloat("_FresnelEnable") : renderer.Block().GetColor("_EmissionColor").r, 0.3f)
        << name;
  }
}

TEST_F(DevelopersScene, TheWorkbenchPutsTheStarOnTheShelves) {
  Open("Workbench");
  Ref<ItemDataSO> star;
  ItemsRepository::GetFromKey("Charm_Star", star);
  const ItemAvailabilityService& items = *ItemsRepository::Availability;
  // False for the whole expression means that the star is neither visible nor unlocked, so the
  // button alone must bring about both.
  EXPECT_FALSE(items.IsVisible(star.Get()) || items.IsUnlocked(star.Get()));
  // The screen is shown and given a second before its button is pressed.
  Scenes::FindObject("/Board/Facts")->Get<Vask::UISystem::UIScreenAdvancedView>()->Show();
  RunFor(1);
  Scenes::FindObject("/Board/*Star")->Get<engine::Button>()->Invoke();
  EXPECT_TRUE(items.IsVisible(star.Get()) && items.IsUnlocked(star.Get()));
}

}  // namespace
