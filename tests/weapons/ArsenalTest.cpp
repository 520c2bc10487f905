// What the shop sells, in the player's hands.
#include <set>

#include "engine/render/renderers/LineRenderer.h"
#include "items/carried/Charm.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/ownership/ItemAvailabilityService.h"
#include "tests/characters/Targets.h"
#include "tests/player/Hero.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/grenades/GrenadeTrajectoryPreview.h"
#include "weapons/grenades/Weapon_Grenade.h"
#include "weapons/visuals/WeaponVisuals.h"

namespace {

// Puts one item from the shop into the player's first slot and a dummy 8 units ahead, so that
// tests can compare the damage done with the item's own data.
struct Arsenal : Hero {
  WeaponDataSO* Hold(const std::string& name, int level = 0) {
    auto* item = Assets::Load<WeaponDataSO>("items/" + name);
    // Set before the level is entered, so that the weapon is built with its upgrades.
    ItemsRepository::Availability->SetUpgradeLevel(item, level);
    Enter(format(R"(":PlayerEquipmentLoader": {{ "SlotsConfig": [
                      {{ "Source": "ItemData", "OverrideItem": "items/{}", "InfiniteReserve": true }} ] }})",
                 name));
    Target = PlaceDummy("Target", {0, 1.4f, 8});
    // Made large, so that spread doesn't turn shots into misses and spoil the sum.
    Target->Self()->SetLocalScale({6, 6, 4});
    He->Body->IKController->LookAtPoint->SetPosition({0, 1.4f, 6});
    return item;
  }
  Dummy* Target = nullptr;
};

struct Gun : Arsenal, testing::WithParamInterface<const char*> {};

TEST_P(Gun, DealsWhatTheShopSaysAndIsReloadedIntoBothHands) {
  struct Case {
    int Level, FramesASecond;
  };
  for (const Case& each : {Case{0, 30}, {4, 60}}) {
    // Two frame rates, because a rate of fire that is rounded to whole frames would differ between
    // them.
    Clock::SetStep(1.0 / each.FramesASecond);
    const WeaponDataSO* item = Hold(format("weapons/{}", GetParam()), each.Level);
    const WeaponContext& held = He->WeaponController->Context;
    ASSERT_TRUE(held.Reloadable);
    const int magazine = item->Upgrades.GetParameterI(item, WeaponDataSO::AmmoKey);
    EXPECT_EQ(held.Reloadable->Bullets(), magazine);
    if (held.Scope) held.Scope->EnterScopeMode();

    // A magazine's worth, or three rockets, by a thumb that loses no time.
    const size_t wanted = magazine > 1 ? size_t(magazine) : 3;
    std::vector<double> shots;
    held.Weapon->ShootEvent.Add(nullptr, [&] { shots.push_back(Clock::Game()); });
    Fire(true);
    Wait([&] {
      // Where an action locks the weapon, the trigger is let go during it and pressed again at
      // once, as each shot needs a new press.
      if (held.ActionsLocker) He->Input->Shooting = !held.IsWeaponAction() && !held.IsNeedReload();
      if (held.IsNeedReload() && shots.size() < wanted) He->Reload();
      return shots.size() == wanted;
    });
    He->Input->Shooting = false;
    // Gives the last projectile time to land; the rate is taken from the shots' times, so this
    // pause doesn't count.
    RunFor(1);
    // Shots span one interval fewer than their number, so the time is stretched to a full one for
    // each: three shots at 0, 2 and 4 s give 4 / 2 * 3 = 6 s.
    const double seconds = (shots.back() - shots.front()) / double(wanted - 1) * double(wanted);
    EXPECT_NEAR(Target->Total() / seconds / item->GetDPS(), 1, 0.08) << "at level " << each.Level;

    He->Reload();
    Wait([&] { return !He->CombatController->IsActionPlaying(); });
    RunFor(1);
    EXPECT_EQ(held.Reloadable->Bullets(), magazine);
    // After the reload the left hand must be back on the weapon, not where the magazine was
    // fetched.
    EXPECT_LT(Distance(He->Body->LeftItemSocket->Position(), held.Sokets->LeftHandPoint()->Position()), 0.02f);
    EXPECT_TRUE(He->Animation->GetAnimator()->HasState(held.Weapon->RecoilTypeName));
    // Clears the level while shots, which the weapon's listener writes to, still exists.
    Scenes::Open(R"({ "objects": [] })");
  }
}
INSTANTIATE_TEST_SUITE_P(Sold, Gun,
                         testing::Values("heron", "swift", "boar", "corvus", "mongoose", "ox", "wren", "bishop",
                                         "hornet", "porter", "drummer", "gemini", "mule", "longbow", "harrier", "anvil",
                                         "salamander"),
                         [](const auto& gun) { return std::string(gun.param); });

TEST_F(Arsenal, GrenadesDealWhatTheShopSays) {
  for (const char* name : {"supplies/frag-grenade", "supplies/stick-grenade", "supplies/attack-drone"}) {
    const WeaponDataSO* item = Hold(name, 2);
    // Held for 1.5 s and let go to throw; the 6 s after that leave time for the damage to be done.
    Fire(true);
    RunFor(1.5f);
    Fire(false);
    RunFor(6);
    EXPECT_EQ(Target->Total(), item->GetDamage()) << name;
  }
}

// However far it was improved, and from whatever cover: the nearest throw that the yellow line allows, and one at a man
// who has run up to him.
TEST_F(Arsenal, NoGrenadeReachesItsThrowerYetAllReachWhoRushesHim) {
  for (const char* name : {"supplies/frag-grenade", "supplies/stick-grenade"})
    for (ShelterType pose : {ShelterType::Sit, ShelterType::Stay})
      for (DirectionType side : {DirectionType::Left, DirectionType::Right}) {
        SCOPED_TRACE(format("{} from pose {}, side {}", name, int(pose), int(side)));
        Hold(name, 4);
        TakeCover(pose, side);
        const auto& preview = *InSlot<Weapon_Grenade>(0)->TrajectoryPreview;
        // Aims 35 degrees to the right from a left cover and to the left from a right one.
        const Vec3 across = Quat::Euler(0, side == DirectionType::Left ? 35 : -35, 0) * Vec3::Forward;
        auto aim = [&](Vec3 point) { He->Body->IKController->LookAtPoint->SetPosition(point); };
        // The preview tells a refused throw only by its colour, so the end of the line is compared
        // with the blocked gradient.
        auto forbidden = [&] {
          return preview.Get<LineRenderer>()->Colors.Evaluate(1) == preview.TrajectoryBlockedColor.Evaluate(1);
        };
        Target->Self()->SetActive(false);
        Fire(true);
        float distance = 3;
        // Moves the aim outwards by 0.05 until the line allows the throw. Ending beyond 3.1 proves
        // that nearer points were refused.
        do aim(across * (distance += 0.05f)), RunFor(0.05f);
        while (forbidden());
        EXPECT_GT(distance, 3.1f);
        Fire(false);
        RunFor(3);
        EXPECT_EQ(Health->Health(), Health->MaxHealth());

        Target->Self()->SetActive(true);
        Target->Self()->Layer = Layers::Find("Actors");
        // From here the dummy has a man's size and stands close to the cover.
        Target->Self()->SetLocalScale({0.5f, 1.8f, 0.5f});
        Target->Self()->SetPosition({1, 0.9f, 5.5f});
        aim({1, 1.3f, 5.5f});
        Fire(true);
        RunFor(0.2f);
        Fire(false);
        RunFor(2);
        EXPECT_EQ(Target->Hits.size(), 1u);
        EXPECT_EQ(Health->Health(), Health->MaxHealth());
      }
}

TEST_F(Arsenal, NoTwoGunsSoundOrReloadAlikeAndEachShowsItsCharm) {
  std::set<const AudioClip*> voices;
  std::set<std::string> reloads;
  for (const std::string& key : Assets::Keys(IdOf<WeaponDataSO>())) {
    const WeaponDataSO* item = key.starts_with("items/weapons/") ? Assets::Load<WeaponDataSO>(key) : nullptr;
    if (!item) continue;
    Saved->SetCharm(item->Key, "Charm_Dice");
    // Drops "items/", which Hold puts in front again: "items/weapons/heron" becomes
    // "weapons/heron". The charm is saved before this, as Hold builds the weapon.
    Hold(key.substr(6));
    const Weapon& gun = *InSlot(0);
    // The insert fails on a sound that another gun already has; weapons of the fire type are let
    // off.
    EXPECT_TRUE(item->IsFireType || voices.insert(gun.Get<WeaponVisuals>()->ShootSounds.at(0).Get()).second) << key;
    EXPECT_TRUE(gun.Self()->GetInChildren<CharmObject>()) << key;
    if (gun.Get<IWeaponScope>()) {
      EXPECT_EQ(item->Upgrades.UpgradeTable->GetMaxLevel(), 0) << key << " sells upgrades that change nothing";
      // Guns with a scope are left out of the comparison of reloads.
      continue;
    }
    EXPECT_TRUE(reloads.insert(gun.ReloadAnimation).second) << key;
  }
}

}  // namespace
