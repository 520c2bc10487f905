/*
 * Checks the soldier on the menu's stage: what he wears and holds while items are tried on, how he
 * turns, and which camera looks at him. Two sources compete for his looks, the ShowPreview calls
 * and the saved equipment, and RestoreLoadout() lets the save win again. PlayerPreviewController
 * owns the stage and its focus, PlayerPreview the soldier, and the tests drive both directly.
 * SetUp() opens the stage as a scene of its own and runs three frames before it takes hold of
 * them.
 */
#include "characters/humanoid/HumanoidParts.h"
#include "items/carried/Charm.h"
#include "items/catalogue/OutfitDataSO.h"
#include "menus/preview/PlayerPreview.h"
#include "menus/preview/PlayerPreviewCamera.h"
#include "menus/preview/PlayerPreviewController.h"
#include "player/cameras/MainCameraSM.h"
#include "player/loadout/SavedEquipment.h"
#include "tests/menus/LevelScreensTest.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

using Focus = PlayerPreviewController::FocusTypes;

struct PlayerPreviewTest : LevelScreensTest {
  void SetUp() override {
    LevelScreensTest::SetUp();
    Scenes::Open(R"({"objects": [{"name": "Stage", "template": "menu/stage"}]})");
    Frame::Run(3);
    Stage = &Part<PlayerPreviewController>("/Stage");
    Soldier = Stage->Preview;
  }
  Weapon* Held() { return Soldier->Humanoid->EquipController->SelectedWeapon(); }
  static ItemDataSO* Gun(std::string_view name) { return Assets::Load<ItemDataSO>(format("items/weapons/{}", name)); }
  Ref<PlayerPreviewController> Stage;
  Ref<PlayerPreview> Soldier;
};

TEST_F(PlayerPreviewTest, WhatHeTriesOnLastsUntilHeIsDressedFromTheSave) {
  auto worn = [&] { return Soldier->GetCurrentOutfitByType(OutfitTypes::Headgear)->Name; };
  const std::string helmet = worn();
  const Ref<Weapon> first = Held();
  // Neither call may change what he holds: the first names the Sniper slot, the second brings no
  // charm.
  Soldier->ShowPreviewWeapon(EquipmentSlotTypes::Sniper, Gun("boar"));
  Soldier->ShowPreviewCharm(EquipmentSlotTypes::Special, nullptr);
  EXPECT_EQ(Held(), first);

  Soldier->ShowPreviewWeapon(EquipmentSlotTypes::Main, Gun("boar"));
  Soldier->ShowPreviewWeapon(EquipmentSlotTypes::Sidearm, Gun("bishop"));
  Soldier->ShowPreviewOutfit(OutfitTypes::Headgear, Assets::Load<OutfitDataSO>("items/outfits/ghost-mask"));
  Frame::Run();
  // The replaced rifle is destroyed, not just hidden, so a reference to it turns false after the
  // frame.
  EXPECT_FALSE(first);
  EXPECT_EQ(Held()->WeaponData.Get(), Gun("bishop"));
  EXPECT_NE(worn(), helmet);

  Soldier->RestoreLoadout();
  EXPECT_EQ(Held()->WeaponData.Get(), Gun("heron"));
  EXPECT_EQ(worn(), helmet);
  EXPECT_TRUE(Soldier->Humanoid->Animation->GetAnimator()->GetBool("WeaponPreview"));

  // A change in the save reaches him at once, without a frame in between, but only while
  // UpdateEquip is on.
  SavedEquipment()->SetItemToSlot("Weapon_MP5", EquipmentSlotTypes::Main);
  EXPECT_EQ(Held()->WeaponData.Get(), Gun("swift"));
  Soldier->UpdateEquip = false;
  SavedEquipment()->SetItemToSlot("Weapon_AKM", EquipmentSlotTypes::Main);
  EXPECT_EQ(Held()->WeaponData.Get(), Gun("swift"));
}

// The charm is looked for among the weapon's children, so each of these models needs a place where
// it can hang.
TEST_F(PlayerPreviewTest, EveryKindOfGunShowsTheCharmThatHeTriesOn) {
  for (const char* gun : {"porter", "salamander", "mule"}) {
    Soldier->ShowPreviewWeapon(EquipmentSlotTypes::Special, Gun(gun));
    Soldier->ShowPreviewCharm(EquipmentSlotTypes::Special, Assets::Load<ItemDataSO>("items/charms/charm-duck"));
    EXPECT_TRUE(Held()->Self()->GetInChildren<CharmObject>()) << gun;
  }
}

TEST_F(PlayerPreviewTest, NothingLooksOutBehindTheWeaponThatHeHoldsUp) {
  const Ref<Weapon> rifle = Held();
  // An empty slot leaves the rifle in his hands and in sight.
  Soldier->ShowPreviewWeapon(PlayerPreview::SpecialSlot);
  EXPECT_TRUE(Held() == rifle && rifle->Self()->Active()) << "he has no other";
  Soldier->ShowPreviewWeapon(PlayerPreview::SidearmSlot);
  EXPECT_FALSE(rifle->Self()->Active());
  // The sidearm only hid the rifle, so ending the preview brings the same one back.
  Soldier->HideWeaponPreview();
  EXPECT_TRUE(rifle->Self()->Active());
}

TEST_F(PlayerPreviewTest, TheLastTurnCountsAndWaitsWhileTimeStands) {
  auto yaw = [&] { return Soldier->Model->LocalAngles().y; };
  Soldier->RotateToAngle(10, 0);
  EXPECT_NEAR(yaw(), 10, 0.01);
  Clock::SetScale(0);
  Frame::Run();
  Soldier->RotateToAngle(170, 1);
  // The later turn replaces the earlier. Both would be over after 1.2 seconds, so if the first
  // still ran, it could end at 170 instead of 90.
  Soldier->RotateToAngle(90, 0.5f);
  Frame::Run(20);
  EXPECT_NEAR(yaw(), 10, 0.01);
  Clock::SetScale(1);
  RunFor(1.2f);
  EXPECT_NEAR(yaw(), 90, 0.01);
}

TEST_F(PlayerPreviewTest, AFocusComesAFrameLaterAndGoesAtOnce) {
  auto shown = [] { return MainCameraSM::Instance->GetActiveLayerCamera(); };
  Stage->SetFocus(Focus::Head);
  Stage->SetFocus(Focus::Weapon);
  EXPECT_FALSE(shown());
  // The gun changes after the focus was asked for, yet the camera must look at the new one, so the
  // target has to be taken when the focus comes, not when it is set.
  Soldier->ShowPreviewWeapon(EquipmentSlotTypes::Main, Gun("boar"));
  Frame::Run(2);
  // An ASSERT, because the next line reads through this pointer.
  ASSERT_EQ(Stage->Camera->MainWeaponCamera, shown());
  EXPECT_EQ(shown()->LookAt, Held()->Self());
  Stage->FocusReset();
  EXPECT_FALSE(shown());
}

}  // namespace
