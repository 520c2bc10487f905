/*
 * Plays the weapon shop as a customer would: choosing cards, buying, upgrading, equipping and
 * changing tabs. Ledger holds what should be owned and counted, and comparing it with the data on
 * disk closes the longer tests. Choosing a card only tries a weapon on, buying it also puts it
 * into its slot, and supplies go by rules of their own. The later tests disturb this order with
 * second fingers, listeners, failed loads and random taps, and the last one counts objects after
 * many visits.
 */
#include "engine/ui/Image.h"
#include "engine/ui/widgets/Button.h"
#include "items/catalogue/ItemsListSO.h"
#include "shop/weapons/AmmoPage.h"
#include "tests/shop/Armoury.h"

namespace {

using State = WeaponShop::ControlsState;

struct WeaponShopTest : Armoury {
  // In the dialog that the button opens, from the item's level to its last.
  void UpgradeFully(const std::string& button, const ItemDataSO& item) {
    Touch(button);
    // The level counted is the one being bought, so the item must still be at level 0 on entry;
    // otherwise the first price compared would be that of a level already passed.
    for (int level = 1; level <= item.Upgrades.UpgradeTable->GetMaxLevel(); ++level) {
      // Read before paying, because the figure promised for the next level must be the current one
      // afterwards, and must stay so after the extra tap.
      const std::string promised = Words(Dialog + "Front/Main/Next");
      const int price = item.Upgrades.GetUpgradeStage(level).Prices.at(0).Value;
      EXPECT_EQ(Words(UpgradeButton + "/Row/Sum"), std::to_string(price));
      Pay(UpgradeButton);
      EXPECT_EQ(Charges, format("{} money for {} at store; ", price, item.Key));
      EXPECT_EQ(Words(Dialog + "Front/Main/Now"), promised);
      Inspect();
      Tap(UpgradeButton);  // the second half of a double tap
      EXPECT_EQ(Words(Dialog + "Front/Main/Now"), promised);
      // Lets the time for double taps run out, or the next round's payment would be ignored too.
      Rest();
    }
    EXPECT_FALSE(Shows(UpgradeButton));
    Touch(Dialog + "Front/Close");
  }
};

struct EveryWeapon : WeaponShopTest, testing::WithParamInterface<EquipmentSlotTypes> {};

TEST_P(EveryWeapon, IsTriedOnBoughtUpgradedAndEquippedByTaps) {
  // The slot's name is also the name of its tab and part of the paths to its cards.
  const std::string tab = NameOf(GetParam());
  std::vector<WeaponDataSO*> weapons = ItemsRepository::GetAllFromType<WeaponDataSO>();
  std::erase_if(weapons, [](WeaponDataSO* weapon) {
    return weapon->AllowedSlot != GetParam() || !weapon->Prefab->Get<Weapon>();  // those can't be carried yet
  });
  // Stops here if the filter left too little, since the loops below would pass on an empty list.
  ASSERT_GE(weapons.size(), 3u);
  MakeRich();
  for (WeaponDataSO* weapon : weapons)  // a mission gives it, nobody sells it
    if (!ItemsRepository::Availability->IsUnlocked(weapon)) {
      // Done before the shop is entered and past its buttons, so the ledger has to be told by hand
      // or the comparison at the end would find a weapon too many.
      ItemsRepository::Availability->Buy(weapon);
      Ledger.Owned.insert(weapon->Key);
    }
  Enter(tab);
  for (WeaponDataSO* weapon : weapons) {
    SCOPED_TRACE(weapon->Key);
    // The carried weapon is noted before the choice. Afterwards the figure holds the chosen one
    // while the slot is unchanged.
    const std::string card = Card(tab, weapon->Key), carried = Till::Equipment().GetItemFromSlot(GetParam());
    Choose(card);
    EXPECT_EQ(HeldKey(), weapon->Key);
    EXPECT_EQ(Till::Equipment().GetItemFromSlot(GetParam()), carried);
    Inspect();
    // Weapons owned already skip the purchase and go straight to the upgrades.
    if (!Owns(weapon->Key)) {
      Pay(BuyButton(Controls, *weapon));
      EXPECT_EQ(Charges, format("{} {} for {} at store; ", weapon->ShopData.Price.Value,
                                ToLower(NameOf(weapon->ShopData.Price.Type)), weapon->Key));
      // Buying equips at once, without a tap on Equip.
      EXPECT_EQ(Till::Equipment().GetItemFromSlot(GetParam()), weapon->Key);
      EXPECT_TRUE(Shows(card + "/Bought") && Shows(card + "/Equipped"));
      EXPECT_EQ(HeldKey(), weapon->Key);
    }
    UpgradeFully(Controls + "Purchased/Upgrade", *weapon);
    // The card and the plate beside the figure are two separate labels, and both must follow the
    // upgrades.
    EXPECT_EQ(Words(card + "/Figure/Value"), std::to_string(weapon->GetTotalDamage()));
    EXPECT_EQ(Words(Sections + "Weapons/Turn/Pointer/Plate/Firepower"), std::to_string(weapon->GetTotalDamage()));
  }
  // By now everything in the tab is owned, so each weapon can be put into the slot by its own
  // button, which disappears once the weapon is carried.
  for (WeaponDataSO* weapon : weapons) {
    Choose(Card(tab, weapon->Key));
    Touch(Controls + "Purchased/Equip");
    EXPECT_EQ(Till::Equipment().GetItemFromSlot(GetParam()), weapon->Key);
    EXPECT_FALSE(Shows(Controls + "Purchased/Equip"));
  }
  Ledger.Compare(OnDisk());
}
INSTANTIATE_TEST_SUITE_P(Slots, EveryWeapon,
                         testing::Values(EquipmentSlotTypes::Main, EquipmentSlotTypes::Special,
                                         EquipmentSlotTypes::Sidearm),
                         [](const auto& row) { return NameOf(row.param); });

TEST_F(WeaponShopTest, WhoCarriesNoSuppliesHasChosenNoneToUpgrade) {
  Ref<ItemDataSO> item;
  // With both taken off, no supply is selected when the tab opens, and the upgrade button stays
  // hidden until a card is touched.
  for (const char* key : {"Weapon_Grenade_FR1", "UsageItem_AIDKit"})
    if (ItemsRepository::GetFromKey(key, item)) Till::Equipment().RemoveItemFromEquip(item.Get());
  Enter("Supplies");
  EXPECT_FALSE(Shows(Controls + "Buy/Upgrade"));
  Touch(Card("Supplies", "Weapon_Grenade_FR1") + "/Icon");
  EXPECT_TRUE(Shows(Controls + "Buy/Upgrade"));
}

TEST_F(WeaponShopTest, SuppliesAreBoughtByThePieceAndTakenAlongByTheirOwnButton) {
  // The order of the rows matters. Each supply must still be out of its slot when its turn comes,
  // or the check after OnEquipSelected would fail: the Stick is taken first, so FR1 is out when
  // its row begins. A null Figure means that the card's first value is not compared.
  const struct {
    const char* Key;
    EquipmentSlotTypes Slot;
    const char* Figure;
  } rows[] = {{"Weapon_Grenade_Stick", EquipmentSlotTypes::Throwable1, nullptr},
              {"Weapon_Grenade_FR1", EquipmentSlotTypes::Throwable1, "150"},
              {"UsageItem_FieldKit", EquipmentSlotTypes::Utility1, "150"},
              {"UsageItem_AIDKit", EquipmentSlotTypes::Utility1, "50"}};
  MakeRich();
  Enter("Supplies");
  // A rifle does not belong on this page, which answers with no slot.
  EXPECT_EQ(Shop().CurrentPage()->GetItemSlotType(Item("Weapon_MP5")), EquipmentSlotTypes::None);
  Rect place = Part<RectTransform>(Controls + "Buy/Money").ScreenRect();
  for (const auto& row : rows) {
    SCOPED_TRACE(row.Key);
    const std::string card = Card("Supplies", row.Key);
    // A key that the ledger lacks counts as 0, and such a card must not offer Take yet.
    const int before = Ledger.Counts[row.Key];
    Choose(card + "/Icon");
    if (row.Figure) {
      EXPECT_EQ(Words(card + "/First/Value"), row.Figure);
    }
    EXPECT_EQ(Shows(card + "/Take"), before > 0);
    // The upgrade button is judged by whether it can be pressed, not by whether it is shown.
    EXPECT_EQ(Part<engine::Button>(Controls + "Buy/Upgrade").Interactable,
              Owns(row.Key) && Item(row.Key)->Upgrades.IsUpgradeable());
    const Rect buy = Part<RectTransform>(Controls + "Buy/Money").ScreenRect();
    // The exchange compares with the previous row and stores this row's place for the next, so the
    // buy button must stand still through all the cards.
    EXPECT_EQ(buy, std::exchange(place, buy)) << "it slips under a finger that meant UPGRADE";
    for (int bought = 1; bought <= 2; ++bought) {
      Pay(Controls + "Buy/Money");
      // The count rises by one per payment: from 3 it would read x4 and then x5.
      EXPECT_EQ(Words(card + "/Count"), format("x{}", before + bought));
      Rest();  // not a double tap
    }
    // The shop's general equip call must leave supplies alone. Only the card's own Take button
    // brings them along.
    Shop().OnEquipSelected();
    EXPECT_NE(Till::Equipment().GetItemFromSlot(row.Slot), row.Key);
    Rest();
    Inspect();
    Touch(card + "/Take");
    EXPECT_EQ(Till::Equipment().GetItemFromSlot(row.Slot), row.Key);
    EXPECT_TRUE(Shows(card + "/Equipped"));
    if (!Item(row.Key)->Upgrades.IsUpgradeable()) continue;
    UpgradeFully(Controls + "Buy/Upgrade", *Item(row.Key));
    // The damage on the card has to match the upgraded parameter and not the starting figure in
    // the row.
    EXPECT_EQ(Words(card + "/First/Value"),
              std::to_string(Item(row.Key)->Upgrades.GetParameterI(Item(row.Key), "Damage")));
  }
  // The last row left another supply selected. Taking the Stick along must move the selection to
  // it, since the buy button acts on what is selected.
  Touch(Card("Supplies", "Weapon_Grenade_Stick") + "/Take");
  EXPECT_EQ(Shop().SelectedItem(), Item("Weapon_Grenade_Stick")) << "BUY is for another";
  EXPECT_FALSE(AppNotifications::Instance->IsActive("new_weapon/Throwable1"));
  // The charm shop was never open, and has left him alone.
  EXPECT_FALSE(Scenes::FindFirst<PlayerPreview>()->Humanoid->Animation->GetAnimator()->GetBool("WeaponPreview"));
}

TEST_F(WeaponShopTest, WhatIsBoughtByThePieceTakesASlotThatHasRunOut) {
  MakeRich();
  // The slot's supply is used up, so the purchase fills the slot by itself. With supplies left,
  // the new piece would have waited for Take, as in the test above.
  Till::Equipment().SetItemCount("UsageItem_AIDKit", 0, true);
  Item("UsageItem_FieldKit")->StaticParameters.clear();  // what it does decides nothing here
  Enter("Supplies");
  Choose(Card("Supplies", "UsageItem_FieldKit") + "/Icon");
  Touch(Controls + "Buy/Money");
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Utility1), "UsageItem_FieldKit");
  EXPECT_EQ(Till::Equipment().GetItemCount("UsageItem_FieldKit"), 1);
}

TEST_F(WeaponShopTest, ASidearmsPictureIsntTurnedAsARiflesIs) {
  Enter();
  for (auto [tab, key, picture] :
       {std::tuple{"Main", "Weapon_KrissVector", "Long"}, {"Sidearm", "Weapon_Hornet", "Short"}}) {
    Touch(Panel + "Tabs/" + tab);
    EXPECT_TRUE(Shows(Card(tab, key) + "/Icon/" + picture)) << "it would reach into the name";
  }
}

TEST_F(WeaponShopTest, AWeaponIsChargedOnceAndOnlyWhenItCanBePaid) {
  Enter();
  Touch(Card("Main", "Weapon_MP5"));
  Touch(Controls + "Buy/Money");
  EXPECT_EQ(Shortages, 1);
  EXPECT_FALSE(Owns("Weapon_MP5"));
  CloseDialogs();

  // Enough for the price of 700 twice over, so a second charge would go through and show in
  // Charges instead of being stopped by an empty purse.
  Till::Wallet().Earn(2000, TransactionData::CreateEarn("money", "test"));
  Touch(Controls + "Buy/Money", 2);
  Shop().OnBuySelected();
  EXPECT_EQ(Charges, "700 money for Weapon_MP5 at store; ");
  Ledger.Compare(OnDisk());
}

TEST_F(WeaponShopTest, AFingerOnBuyPaysForNothingThatAnotherOneHasChosenSince) {
  MakeRich(), Enter();
  Choose(Card("Main", "Famas"));
  // This finger goes down while the Famas is chosen and comes up after the Ox has been. The
  // release may buy neither of them.
  Press(Ui::CenterOf(At(Controls + "Buy/Money")).Pixel, 1);
  Choose(Card("Main", "Weapon_Ox"));
  // The button is still there for the second weapon, so the release does not miss simply because
  // its target has gone.
  EXPECT_TRUE(Shows(Controls + "Buy/Money"));
  Charges.clear();
  Release(1);
  EXPECT_EQ(Charges, "");
}

TEST_F(WeaponShopTest, AListenerThatChangesTheTabInTheMiddleOfAPurchaseMisplacesNothing) {
  MakeRich();
  Enter();
  Touch(Card("Main", "Weapon_MP5"));
  // The event is raised in the middle of the purchase, so the steps after it run with another tab
  // open. The rifle must still go to the main slot and the sidearm must stay where it is.
  ItemAvailabilityService::BuyEvent.Add(nullptr, [](ItemDataSO*) { Shop().ShowTab(Shop().SidearmIndex); });
  Touch(Controls + "Buy/Money");
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Main), "Weapon_MP5");
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Sidearm), "Weapon_Wren");
}

TEST_F(WeaponShopTest, TheSelectionFollowsTheTabsAndWhatWasOnlyTriedOnIsPutAway) {
  Enter();
  Tap(Card("Main", "Weapon_MP5"));  // it shows in the same frame
  EXPECT_EQ(HeldKey(), "Weapon_MP5");
  EXPECT_EQ(Words(Controls + "Buy/Money/Row/Sum"), "700");

  Touch(Card("Main", "Weapon_AKM"));
  // A tap on a locked card leaves the selection alone. SelectItem, called below past the card,
  // does select it and puts the controls into their locked state.
  EXPECT_EQ(Shop().SelectedItem(), Item("Weapon_MP5"));
  EXPECT_EQ(Words(Card("Main", "Weapon_AKM/Lock/Why")), "UNLOCKS AT\nLOCATION 2");
  EXPECT_EQ(Words(Card("Main", "Weapon_AKM/Lock/Where")), "RAIL DEPOT");
  Shop().SelectItem(Item("Weapon_AKM"));
  EXPECT_EQ(Shop().GetControlsState(), State::Locked);

  Touch(Panel + "Tabs/Sidearm");
  // A tab opens on the item carried in its slot.
  EXPECT_EQ(Shop().SelectedItem(), Item("Weapon_Wren"));
  EXPECT_EQ(Shop().State.TabIndex, Shop().SidearmIndex);
  Touch(Panel + "Tabs/Special");
  EXPECT_TRUE(Shows(Controls + "NonSelected")) << "all its weapons are locked";
  EXPECT_FALSE(Shows(Sections + "Weapons/Turn/Pointer"));
  // The MP5 was only tried on, so the figure is back to the rifle that is really carried.
  EXPECT_EQ(HeldKey(), "Weapon_Heron");

  Touch(Card("Special", "Weapon_Porter"));
  Shop().ShowSpecial();  // on the tab that is open already
  EXPECT_EQ(Shop().GetControlsState(), State::NonSelected);
  EXPECT_EQ(HeldKey(), "Weapon_Heron");
}

TEST_F(WeaponShopTest, ThereIsOneUpgradeDialogAtATimeAndNoneOnceTheShopIsLeft) {
  Enter();
  // The dialog's asset is swapped for one that cannot be loaded, and the real one is kept to be
  // put back. The failure must be logged and must not prevent a later opening.
  const AssetReference dialog = std::exchange(Shop().ItemDialogAsset, {"shop/nothing"});
  Touch(Controls + "Purchased/Upgrade");
  EXPECT_EQ(TakeErrors("Dialog can't load"), 1u);
  Logged.Messages.clear();

  Shop().ItemDialogAsset = dialog;
  // Two requests come before the first has finished loading, and only one dialog may result.
  Shop().OnUpgradeSelected();
  Shop().OnUpgradeSelected();
  Rest();
  EXPECT_EQ(Dialogs(), 1u);
  Shop().TryClose();
  Rest(), Rest();
  EXPECT_EQ(Dialogs(), 0u);

  Equipment().ShowTab(), Equipment().ShowMainWeapon();
  Rest();
  Shop().OnUpgradeSelected();
  Shop().Self()->SetActive(false);  // while it is being loaded
  Rest();
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(WeaponShopTest, RandomTapsKeepTheBooksWhileThePurseRunsEmpty) {
  OpenLocations(3);
  Till::Wallet().Earn(15000, TransactionData::CreateEarn("money", "test"));
  // Both supplies start in the ledger at 0. An entry that is there already is left as it is by
  // insert.
  Ledger.Counts.insert({{"Weapon_Grenade_Stick", 0}, {"UsageItem_FieldKit", 0}});
  for (int taps = 0; taps < 1500; ++taps) {
    if (!At("/Menu/Safe/Tabs")->Get<Vask::TabMenu::TabMenu>()->SelectedTab->Content->Get<EquipmentScreen>())
      Equipment().ShowTab(), Equipment().ShowMainWeapon(), Rest();                     // a shortage has led him away
    Tap({Random::Range(0.f, 1080.f), taps % 3 ? Random::Range(190.f, 1100.f) : 100});  // each third on the controls
    // Every fourth tap is followed by eight more frames. The others come in closer succession,
    // which mixes double taps into the run.
    if (taps % 4 == 0) Frame::Run(8);
  }
  // The run must have bought something and also run out of money, or the comparison below would
  // prove little.
  EXPECT_GT(Ledger.Owned.size(), 3u);
  EXPECT_GT(Shortages, 0);
  // Entries that stayed at 0 are dropped, so that the ledger lists only what there is at least one
  // of.
  std::erase_if(Ledger.Counts, [](const auto& entry) { return entry.second == 0; });
  Ledger.Compare(OnDisk());
}

TEST_F(WeaponShopTest, AHundredVisitsLeaveNoObjectBehind) {
  auto objects = [] { return Scenes::FindAll<Component>(true).size(); };
  auto visit = [&](int number) {
    Equipment().OpenShopItem(Item(number % 2 ? "Weapon_MP5" : "Weapon_Wren"));
    Frame::Run(2);
    Shop().OpenUpgradeDialog(Item("Weapon_Heron"));
    Frame::Run(2);
    Shop().ShowAmmo();
    Equipment().ShowCharms(EquipmentSlotTypes::Main);
    Frame::Run(2);
    Equipment().HideTab();
    Frame::Run(2);
  };
  // Longer steps let pauses and animations pass in fewer frames.
  Clock::SetStep(0.1);
  // One visit of each kind comes before the count, so whatever is made once and then kept is
  // already included in it.
  visit(0), visit(1), Rest(), Rest();
  const size_t before = objects();
  for (int number = 0; number < 100; ++number) visit(number);
  // Gives objects that are about to be destroyed the time to go. After that the number must be
  // exactly the same, so even one left over in a hundred visits is noticed.
  Rest(), Rest();
  EXPECT_EQ(objects(), before);
}

}  // namespace
