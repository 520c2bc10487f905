/*
 * Plays the charm section through taps and checks the loadout, the save and the charges
 * afterwards. The fixture opens the section for one slot and builds card and button paths from the
 * live shop, so a path is asked for after Visit has put its page up. What the soldier holds is
 * looked at apart from what the loadout says, because trying a charm on changes only the first.
 */
#include "items/carried/Charm.h"
#include "missions/adverts/RewardedVideoController.h"
#include "shop/charms/CharmsShop.h"
#include "tests/shop/Armoury.h"

namespace {

struct CharmsShopTest : Armoury {
  void Visit(EquipmentSlotTypes slot = EquipmentSlotTypes::Main) {
    Equipment().ShowTab();
    Equipment().ShowCharms(slot);
    Rest();
  }
  static CharmsShop& Charms() { return *Scenes::FindFirst<CharmsShop>(true); }
  std::string CharmCard(std::string_view key) const {
    return format("{}/{}", Charms().CurrentPage()->ContentRoot->Path(), key);
  }
  static std::string Buttons() { return Charms().Self()->Path() + "/Panel/Controls/"; }
  // Compares names, since an instance is named after its prefab with "(Clone)" behind it. A weapon
  // without a charm gives null and so false.
  static bool Hangs(const ItemDataSO& charm) {
    const CharmObject* hanging = Held()->Self()->GetInChildren<CharmObject>();
    return hanging && hanging->Self()->Name == charm.Prefab->Name + "(Clone)";
  }
};

TEST_F(CharmsShopTest, EveryPricedCharmIsTriedOnBoughtOnceAndHungOnTheSlotsWeapon) {
  MakeRich();
  Till::Equipment().SetItemToSlot("Weapon_Porter", EquipmentSlotTypes::Special);
  Visit(EquipmentSlotTypes::Special);
  for (const char* key : {"Charm_Tags", "Charm_Dice", "Charm_Cartridge"}) {
    SCOPED_TRACE(key);
    Choose(CharmCard(key));
    EXPECT_EQ(HeldKey(), "Weapon_Porter");
    EXPECT_TRUE(Hangs(*Item(key)));
    // Choosing a card hangs the charm on the model but must not write it to the loadout before it
    // is paid for.
    EXPECT_NE(Till::Equipment().GetCharm("Weapon_Porter"), key);
    Inspect();
    Pay(BuyButton(Buttons(), *Item(key)));
    // Buys again past the button, which Pay has just used. The ledger must still agree with the
    // save.
    Charms().OnBuySelected();
    Ledger.Compare(OnDisk());
    EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Porter"), key);
  }
  // The purchases went to the slot that was visited, so the weapon in the main slot stays bare.
  EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Heron"), "");

  Rest();
  Touch(Buttons() + "Purchased/Unequip");
  EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Porter"), "");
  Choose(CharmCard("Charm_Dice"));
  Touch(Buttons() + "Purchased/Equip");
  Inspect();
  Charms().TryClose();
  Visit(EquipmentSlotTypes::Special);
  EXPECT_EQ(Charms().SelectedItem(), Item("Charm_Dice"));
}

TEST_F(CharmsShopTest, ADoubleTapLeavesTheCharmOnTheWeapon) {
  OpenLocations(1);
  Visit();
  // Measured once before any purchase, because the buttons change places when the charm is owned.
  const Vec2 right = Ui::CenterOf(At(Buttons() + "Buy/Money")).Pixel + Vec2{350, 0};  // where TAKE OFF will be
  // The first pair of taps buys and hangs Charm_Tags, the second takes it off, the third hangs it
  // again. In each pair the second tap comes 0.15 seconds later and must not undo the first. Only
  // the purchase costs the 400.
  for (const char* hanging : {"Charm_Tags", "", "Charm_Tags"}) {
    Tap(right), RunFor(0.15f), Tap(right), Rest();
    EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Heron"), hanging);
  }
  EXPECT_EQ(Charges, "400 money for Charm_Tags at store; ");
}

TEST_F(CharmsShopTest, ThreeVideosEarnTheDuckAndMoneyDoesNot) {
  RewardedVideoController::SkipVideo = true;
  OpenLocations(1);
  Visit();
  // No video was asked for, so the completion may only log an error. The count that still starts
  // at 0/3 below shows that it earned nothing.
  Charms().RewardedVideo->EndVideoComplete.Raise();
  EXPECT_EQ(TakeErrors("reward completion without pending item"), 1u);
  Choose(CharmCard("Charm_Duck"));
  Charms().OnBuySelected();
  EXPECT_EQ(TakeErrors("must be started from RewardButton"), 1u);
  // Count and ownership are read before each tap, so the third tap, made at 2/3, is the one that
  // gives the duck and hangs it.
  for (const char* count : {"0/3", "1/3", "2/3"}) {
    EXPECT_EQ(Charms().SummaryRewardView->Value, count);
    EXPECT_FALSE(Owns("Charm_Duck"));
    Inspect();
    Touch(Buttons() + "Buy/Video");
  }
  EXPECT_TRUE(Owns("Charm_Duck"));
  EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Heron"), "Charm_Duck");
  EXPECT_EQ(Charms().GetControlsState(), CharmsShop::ControlsState::Purchased);
  EXPECT_EQ(Charges, "");
}

TEST_F(CharmsShopTest, TheSeasonsCharmHasOneCardThoughHiddenAndIsWornOnceItWasGiven) {
  // The list is extended before the visit, so the page has the entry when it opens. The exact
  // number of children would betray a second card for the same charm.
  Assets::Load<ItemsListSO>("shop/charms")->Items.push_back({"items/charms/charm-star"});
  Visit();
  EXPECT_EQ(Charms().CurrentPage()->ContentRoot->Children().size(), 5u);
  Touch(CharmCard("Charm_Star"));
  EXPECT_EQ(Charms().GetControlsState(), CharmsShop::ControlsState::NonSelected);
  Inspect();

  // Gives the charm without the shop, after which the same card can be chosen and worn.
  ItemsRepository::Availability->Buy(Item("Charm_Star"));
  Touch(CharmCard("Charm_Star"));
  Touch(Buttons() + "Purchased/Equip");
  EXPECT_EQ(Till::Equipment().GetCharm("Weapon_Heron"), "Charm_Star");
}

}  // namespace
