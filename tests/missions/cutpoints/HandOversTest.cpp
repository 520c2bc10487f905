/*
 * Plays stops where the soldier is handed something, such as a weapon or an injector, and checks
 * what he carries, his health and his camera. A test opens a stop through Stage, runs frames until
 * a chosen object or state appears, and then lets ExpectHimToGoOn follow him to a won level. The
 * last test kills him at chosen moments instead and expects a lost result.
 */
#include "enemies/humanoidbot/HumanoidBot.h"
#include "items/carried/Inventory.h"
#include "missions/adverts/SpecialOfferDialog.h"
#include "missions/cutpoints/CutPoint_TakeWeaponFromCase.h"
#include "player/character/PlayerHealth.h"
#include "tests/missions/cutpoints/Stage.h"
#include "weapons/flames/Weapon_Firegun.h"
#include "weapons/flames/Weapon_Flamethrower.h"

namespace {

class HandOvers : public Stage {
 protected:
  // Gives null for an empty slot as well as for an item that is not a Weapon.
  static Weapon* InSlot(size_t slot) { return dynamic_cast<Weapon*>(Soldier().Inventory->Slots[slot].Item.Get()); }
  static PlayerHealth& Health() { return *Scenes::FindFirst<PlayerHealth>(); }
  static void KillCaptain() {
    // A failed assertion returns from this helper alone, and the calling test runs on.
    ASSERT_TRUE(Within(5, [] { return It("Wave3/Captain/Bot")->Active(); }));
    Frame::Run(30);
    It("Wave3/Captain/Bot")->Get<HumanoidBot>()->Kill();
  }
};

TEST_F(HandOvers, TheCaseFillsItsSlotForThisLevelOnly) {
  for (auto [target, slot] : {std::pair{"Special", 1u}, {"Main", 0u}, {"Sniper", 0u}}) {
    SCOPED_TRACE(target);
    Open("weapon-case", format(R"(":CutPoint_TakeWeaponFromCase": {{ "TargetSlot": "{}" }})", target));
    Frame::Run(2);
    // These are held as Ref because the replaced weapon may be destroyed while he goes on, which
    // the last check of the turn accepts as well as a weapon lying low.
    const Ref<Weapon> replaced = InSlot(slot), kept = InSlot(1 - slot);
    // The turns share one game session, so a flamethrower left over from the turn before would be
    // caught here.
    ASSERT_FALSE(dynamic_cast<Weapon_Flamethrower*>(replaced.Get()) || dynamic_cast<Weapon_Flamethrower*>(kept.Get()));
    ExpectHimToGoOn();
    EXPECT_TRUE(dynamic_cast<Weapon_Flamethrower*>(InSlot(slot)));
    EXPECT_EQ(Soldier().EquipController->SelectedWeapon(), InSlot(slot));
    EXPECT_EQ(InSlot(1 - slot), kept.Get());
    EXPECT_TRUE(!replaced || replaced->Self()->Position().y < 0.4f);
  }
}

TEST_F(HandOvers, HeTakesTheCaptainsGunWhereItFell) {
  Open("drop");
  Frame::Run(2);
  const Ref<Weapon> own = InSlot(0);
  KillCaptain();
  ASSERT_TRUE(Within(8, [] { return Soldier().IsInCutScene(); }));
  EXPECT_FALSE(HasControls());
  EXPECT_LT(Distance(Soldier().Self()->Position(), It("Wave3/Captain")->Position()), 2);
  ExpectHimToGoOn();
  EXPECT_TRUE(dynamic_cast<Weapon_Firegun*>(InSlot(0)));
  EXPECT_FALSE(own->Self()->IsBelow(Soldier().Self()));
  // With a single firegun in the scene, the one in his slot must be the captain's and not a copy
  // of it.
  EXPECT_EQ(Scenes::FindAll<Weapon_Firegun>().size(), 1u);
}

TEST_F(HandOvers, TheInjectorWaitsForAPressAndHealsAll) {
  Open("injector");
  Frame::Run(2);
  const Ref<Weapon> own = InSlot(0);
  Health().SetHealth(10);
  // Six seconds without a press must leave his health at 10.
  EXPECT_FALSE(Within(6, [] { return Health().Health() > 10; }));
  Scenes::FindFirst<PlayerControllsUI>()->DownShootButton();
  ExpectHimToGoOn();
  EXPECT_EQ(Health().Health(), Health().MaxHealth());
  EXPECT_EQ(Soldier().EquipController->SelectedWeapon(), own.Get());
}

TEST_F(HandOvers, WhoDiesInOneKeepsHisOwnCamera) {
  struct Case {
    const char *Stop, *When;
  };
  for (const Case& each : {Case{"weapon-case", "Shot"},
                           {"weapon-case", "Close"},
                           {"drop", "Wave3/Captain/Fall"},
                           {"drop", "PickUp/Place/Found"},
                           {"drop", "PickUp/Place/InHand"},
                           {"container", "Shot"},
                           {"rocket", "Shot"},
                           {"injector", "Shot"}}) {
    SCOPED_TRACE(format("{} {}", each.Stop, each.When));
    Open(each.Stop);
    // Comparing through string_view compares the text; two const char pointers would compare
    // addresses.
    if (each.Stop == std::string_view("drop")) KillCaptain();
    ASSERT_TRUE(Within(10, [&] { return It(each.When)->Active(); }));
    Health().Kill();
    // At 0.04 seconds a frame this is 4.8 seconds, time for a cut scene that was not stopped to
    // take the camera back.
    Frame::Run(120);
    EXPECT_EQ(MainCameraSM::Instance->GetActiveLayerCamera()->Self()->Name, "DeathCamera");
    EXPECT_FALSE(Soldier().IsInCutScene() || Scenes::FindFirst<SpecialOfferDialog_VideoReward>());
    ASSERT_TRUE(Result());
    EXPECT_FALSE(Result()->Context.IsWon);
  }
}

}  // namespace
