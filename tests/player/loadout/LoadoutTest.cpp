/*
 * Checks how the hero gets his weapons and clothes when a level starts. Tests change the save or
 * the catalogue first and then call Enter, because the loader reads them on entry; settings of the
 * loader itself are handed to Enter as overrides in JSON. Weapons are then looked at by slot, with
 * 0 for the main weapon, 2 for grenades and 3 for the sidearm, and their reserves through the
 * weapon controller. The outfit tests swap pieces on a hero who is already in the level and follow
 * the effect on his bones, his slings and his health.
 */
#include "engine/data/Preferences.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "items/carried/Charm.h"
#include "items/carried/OutfitItem.h"
#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/ItemsRepository.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "player/loadout/PlayerOutfitController.h"
#include "tests/player/Hero.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

struct HisLoadout : Hero {
  // Dereferences the entry without asking, so it is for weapons that have one. A weapon lent as a
  // prefab has none, and the test of lent items asks the controller directly.
  AmmoEntry& ReserveOf(int slot) { return *He->WeaponController->GetAmmoEntry(InSlot(slot)); }
};

TEST_F(HisLoadout, ComesFromTheSaveWithUpgradesCharmsAndReserves) {
  Ref<ItemDataSO> heron = Assets::Load<ItemDataSO>("items/weapons/heron");
  heron->Upgrades.SetUpgradeLevel(heron.Get(), 3);
  Saved->SetCharm(heron->Key, Assets::Load<ItemDataSO>("items/charms/charm-duck")->Key);
  // No item has this key. The slot must simply stay empty, without stopping the load.
  Saved->SetItemToSlot("Weapon_Gone", EquipmentSlotTypes::Special);
  Enter();
  EXPECT_EQ(InSlot<Weapon_Rifle>(0)->Damage, 26);
  EXPECT_EQ(InSlot<Weapon_Rifle>(0)->Bullets(), 33);
  // The reserve is counted in full magazines of the upgraded weapon: four times 33 is 132.
  EXPECT_EQ(ReserveOf(0).Reserve(), 4 * 33);
  EXPECT_FALSE(ReserveOf(0).Infinity());
  EXPECT_TRUE(InSlot(0)->Self()->GetInChildren<CharmObject>());
  EXPECT_FALSE(InSlot(1));
  EXPECT_EQ(InSlot<Weapon_Rifle>(3)->Damage, 14);
  EXPECT_TRUE(ReserveOf(3).Infinity());
  EXPECT_EQ(InSlot(3)->Self()->Parent()->Name, "hip");
}

TEST_F(HisLoadout, EveryGunOfTheCatalogueShowsItsOwnModelAndFires) {
  for (WeaponDataSO* gun : ItemsRepository::GetAllFromType<WeaponDataSO>()) {
    bool isMain = gun->AllowedSlot == EquipmentSlotTypes::Main;
    // Grenades and special weapons are passed over, since only slots 0 and 3 are tried here.
    if (!isMain && gun->AllowedSlot != EquipmentSlotTypes::Sidearm) continue;
    SCOPED_TRACE(gun->Key);
    Saved->SetItemToSlot(gun->Key, gun->AllowedSlot);
    Enter(format(R"(":PlayerHumanoid": {{ "TakeWeaponFromSlot": {} }})", isMain ? 0 : 3));
    Ref<Weapon_Rifle> held = InSlot<Weapon_Rifle>(isMain ? 0 : 3);
    ASSERT_TRUE(held && held->WeaponData == gun);
    TakeCover();
    Fire(true);
    // Waits for at least two shots: a magazine of 30 has to fall to 28. One shot alone wouldn't
    // show that the gun keeps firing.
    Wait([&] { return held->Bullets() < held->BulletMax() - 1; });
  }
  const Object *swift = Object::Instantiate(Assets::Load<Object>("weapons/swift")),
               *model = Assets::Load<Object>("models/weapons/swift");
  // The weapon's template must use the mesh of the imported model and have its muzzle in the same
  // place, or shots would leave from beside the barrel.
  EXPECT_EQ(swift->Find("Body")->Get<MeshRenderer>()->Mesh, model->Find("Body")->Get<MeshRenderer>()->Mesh);
  EXPECT_LT(Distance(swift->Find("Muzzle")->LocalPosition(), model->Find("Muzzle")->LocalPosition()), 0.001f);
}

TEST_F(HisLoadout, ASidearmMayTakeItsDamageFromTheMainWeapon) {
  auto damageWith = [&](float share) {
    Enter(format(R"(":PlayerEquipmentLoader": {{ "SidearmMainDamageMultiplier": {} }})", share));
    return InSlot<Weapon_Rifle>(3)->Damage;
  };
  EXPECT_EQ(damageWith(0.625f), 12);  // of 20: halves go to the even side
  EXPECT_EQ(damageWith(0.875f), 18);
  Saved->SetItemToSlot("", EquipmentSlotTypes::Main);
  // Expects the sidearm's own 14, as in the first test, and not half of the main weapon's 20.
  EXPECT_EQ(damageWith(0.5f), 14);
}

TEST_F(HisLoadout, IsLoadedOnceAndStartsOverWithAReloadWhoseEndlessReserveLeavesGrenadesOut) {
  Enter();
  Ref<Weapon> rifle = InSlot(0);
  ReserveOf(0).Take(50);
  // Must do nothing, as the loadout is already there: the reserve stays at 70, which is 120 less
  // the 50 taken.
  Player->EquipmentLoader->Load(true);
  EXPECT_EQ(ReserveOf(0).Reserve(), 70);
  Player->EquipmentLoader->Reload(true);
  // The old rifle is gone only after a frame has run; then its Ref turns false.
  Frame::Run();
  EXPECT_FALSE(rifle);
  EXPECT_EQ(ReserveOf(0).Reserve(), 120);
  EXPECT_TRUE(ReserveOf(0).Infinity());
  ASSERT_TRUE(InSlot(2));
  // The endless reserve that Reload was asked for doesn't cover grenades: taking one still lowers
  // the saved count, here to 2.
  ReserveOf(2).Take(1);
  EXPECT_EQ(Saved->GetItemCount(EquipmentSlotTypes::Throwable1), 2);
}

TEST_F(HisLoadout, ALevelMayLendItemsTemplatesAndItsOwnObjects) {
  Enter(R"(":PlayerEquipmentLoader": { "SlotsConfig": [
      { "Source": "ItemData", "OverrideItem": "items/weapons/heron", "InfiniteReserve": true },
      { "Source": "Prefab", "OverridePrefab": "/Lent" },
      { "Source": "Prefab", "OverridePrefab": "weapons/pistol" },
      { "Source": "UserData", "SlotType": "Sidearm", "Enabled": false },
      { "Source": "Prefab", "OverridePrefab": "props/crate", "InstantiatePrefab": true } ] })",
        R"({ "name": "Lent", "template": "weapons/rifle" })");
  EXPECT_TRUE(ReserveOf(0).Infinity());
  // An object that already stands in the scene is used as it is, so its name has no "(Clone)". The
  // pistol is a template and has to be copied first, which the check two lines below is for.
  EXPECT_EQ(InSlot(1)->Self()->Name, "Lent");
  EXPECT_FALSE(He->WeaponController->GetAmmoEntry(InSlot(1)));
  EXPECT_FALSE(InSlot(2)->Self()->IsTemplate());
  // Slot 3 is switched off, and a crate is no weapon. Its copy must not be left lying in the scene
  // either.
  EXPECT_FALSE(InSlot(3) || InSlot(4) || Scenes::FindObject("crate(Clone)"));
}

using HisOutfit = Hero;

TEST_F(HisLoadout, ALevelMayLendABagThatEachLoadFillsAnewAndThatCostsHimNothing) {
  Enter();
  // The stored text from before the loan, to compare with at the end: lending must not write to
  // the player's own save.
  const std::string stored = engine::Preferences::GetText("user_data");
  PlayerEquipmentLoader& loader = *Player->EquipmentLoader;
  loader.Bag = {{"Weapon_Grenade_FR1", 2}, {"UsageItem_AIDKit", 1}};
  loader.Reload();
  EXPECT_TRUE(Saved->TryUseItem("UsageItem_AIDKit", 1));
  // The lent bag holds one kit. The second use fails although he owns two himself, so his own
  // things are out of reach meanwhile.
  EXPECT_FALSE(Saved->TryUseItem("UsageItem_AIDKit", 1));
  loader.Reload();
  EXPECT_EQ(Saved->GetItemCount("UsageItem_AIDKit"), 1);
  EXPECT_EQ(Saved->GetItemCount("Weapon_Grenade_FR1"), 2);
  // Leaving the level ends the loan, and his own two kits and three grenades are back untouched.
  Scenes::Open(R"({ "objects": [ { "name": "Menu" } ] })");
  Frame::Run();
  EXPECT_EQ(Saved->GetItemCount("UsageItem_AIDKit"), 2);
  EXPECT_EQ(Saved->GetItemCount("Weapon_Grenade_FR1"), 3);
  EXPECT_EQ(engine::Preferences::GetText("user_data"), stored);
}

TEST_F(HisOutfit, MovesWithHisOwnBonesOverTheSavedSkin) {
  Ref<ClothSkinDataSO> pine = Assets::Load<ClothSkinDataSO>("items/skins/skin-pine");
  Saved->SetSkin(pine->Key);
  Enter();
  EXPECT_EQ(He->Body->BaseRenderer->SharedMaterial(), pine->Skin.Get());
  for (OutfitTypes type : {OutfitTypes::Headgear, OutfitTypes::BodyArmor, OutfitTypes::Pants, OutfitTypes::Boots}) {
    Object* worn = Player->OutfitController->GetOutfitByType(type);
    ASSERT_TRUE(worn);
    // The piece must have lost the skeleton it was made with, since its renderer is bound to the
    // hero's bones instead.
    EXPECT_FALSE(worn->FindDeep("hips"));
    const auto& bones = worn->GetInChildren<SkinnedMeshRenderer>()->Bones;
    // Without this the loop below would pass on a renderer that has no bones.
    EXPECT_FALSE(bones.empty());
    for (Ref<Object> bone : bones) EXPECT_TRUE(bone && bone->IsBelow(He->Body->Hips.Get()));
  }
}

TEST_F(HisOutfit, APieceTakenOffBaresWhatItHidAndTakesItsHealthWithIt) {
  Enter();
  PlayerOutfitController& outfit = *Player->OutfitController;
  Object* hair = Object::Create("Hair");
  outfit.Slots[0].DefaultRenderer = hair;
  Ref<Object> old = outfit.GetOutfitByType(OutfitTypes::Headgear);
  outfit.LoadFromItemData(0, Outfit("ridge-helmet"));
  // The old piece is destroyed at the end of the frame, so its Ref can't be checked earlier.
  Frame::Run();
  EXPECT_FALSE(old || hair->Active());
  // 75 is what the other pieces give together; the helmet adds its own health and takes it away
  // again when it comes off.
  EXPECT_EQ(Health->MaxHealth(), float(75 + Outfit("ridge-helmet")->GetHealth()));
  outfit.LoadFromItemData(0, nullptr);
  EXPECT_TRUE(hair->Active());
  EXPECT_EQ(Health->MaxHealth(), 75);
}

TEST_F(HisOutfit, MovesHisSlingsUntilTheSlotIsEmptiedAndHangsItsPointerOnHisBone) {
  Enter("", R"({ "name": "Pack", "components": [ { "type": "OutfitItem", "SlotPoint0": "Sling", "RigRoot": "head",
                                                   "PointerBone": "head", "Pointer": "head/Lamp" } ],
    "objects": [ { "name": "Sling", "at": [1, 2, 3] }, { "name": "head", "objects": [ { "name": "Lamp" } ] } ] })");
  PlayerOutfitController& outfit = *Player->OutfitController;
  Ref<Object> sling = He->Inventory->Slots[0].AttachPoint;
  const Vec3 bare = sling->LocalPosition();
  // Borrows the bastion item but points it at the Pack object of this scene, so that the sling and
  // the lamp have known places.
  OutfitDataSO* pack = Outfit("bastion");
  pack->ModelType = OutfitDataSO::ConnectTypes::Object;
  pack->Prefab = Scenes::FindObject("/Pack");
  outfit.LoadFromItemData(1, pack);
  Frame::Run();
  EXPECT_EQ(outfit.GetOutfitByType(OutfitTypes::BodyArmor)->Parent()->Name, "chest");
  EXPECT_TRUE(He->Body->Head->Find("Lamp"));
  // Bulwark replaces the pack in the same slot. The lamp leaves with the pack, but the sling stays
  // at 1, 2, 3: neither another piece nor emptying the headgear slot puts it back, only emptying
  // slot 1 does.
  outfit.LoadFromItemData(1, Outfit("bulwark"));
  outfit.LoadFromItemData(0, nullptr);
  Frame::Run();
  EXPECT_FALSE(He->Body->Head->Find("Lamp"));
  EXPECT_EQ(sling->LocalPosition(), (Vec3{1, 2, 3}));
  outfit.LoadFromItemData(1, nullptr);
  EXPECT_EQ(sling->LocalPosition(), bare);
}

}  // namespace
