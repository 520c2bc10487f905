/*
 * Opens the dialogs that offer a single weapon or outfit, buys through them and reads the text of
 * their upgrade rows. Offer builds a dialog, gives it item and slot, shows it and keeps the path
 * of its foot, where the buttons are. The dialog closes itself after a sale and also when the
 * money is short, so each try needs a new one.
 */
#include "shop/store/GetItemDialog.h"

#include "core/screens/DialogPopupBuilder.h"
#include "shop/upgrades/UpgradeParameterView.h"
#include "tests/shop/Outfitting.h"
#include "weapons/base/WeaponDataSO.h"

namespace {

struct GetItemDialogTest : Outfitting {
  // The data has to be set before the popup is shown. Foot is overwritten by each call, so paths
  // built from it always mean the dialog opened last.
  template <class Dialog, class Data, class Slot>
  Dialog& Offer(std::string_view dialog, Data* item, Slot slot) {
    Vask::UISystem::DialogPopup* popup = nullptr;
    EXPECT_TRUE(Vask::UISystem::DialogPopupBuilder::TryBuild(dialog, popup));
    popup->Get<Dialog>()->SetData(item, slot);
    popup->Show();
    Rest();
    Foot = popup->Self()->Path() + "/View/Window/Front/Foot/";
    return *popup->Get<Dialog>();
  }
  GetItemDialog& OfferSwift() {
    return Offer<GetWeaponDialog>("shop/get-weapon", static_cast<WeaponDataSO*>(Item("Weapon_MP5")),
                                  EquipmentSlotTypes::Main);
  }
  std::string Foot;
};

TEST_F(GetItemDialogTest, ItSellsOnceAndEquipsOrClosesWhenHeIsShort) {
  Ref<GetItemDialog> dialog = &OfferSwift();
  EXPECT_FALSE(Shows(Foot + "Gold"));
  Touch(Foot + "Money");
  EXPECT_EQ(Shortages, 1);
  // The reference turns false once the dialog is gone, so this line checks that it closed as well
  // as that nothing was sold.
  EXPECT_FALSE(dialog || Owns("Weapon_MP5"));
  CloseDialogs();

  SetPurse(5000, 50);
  dialog = &OfferSwift();
  // Two clicks before a frame has passed. The log at the end may hold the 700 only once.
  dialog->BuyClick(), dialog->BuyClick();
  Rest();
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Main), "Weapon_MP5");
  Offer<GetOutfitDialog>("shop/get-outfit", static_cast<OutfitDataSO*>(Item("Outfit_FilterMask")),
                         OutfitTypes::Headgear);
  EXPECT_FALSE(Shows(Foot + "Money"));
  Touch(Foot + "Gold");
  EXPECT_EQ(Till::Equipment().GetOutfit(OutfitTypes::Headgear), "Outfit_FilterMask");
  EXPECT_TRUE(Owns("Weapon_MP5") && Owns("Outfit_FilterMask"));
  EXPECT_EQ(Charges, "700 money for Weapon_MP5 at store; 12 gold for Outfit_FilterMask at store; ");

  Offer<GetWeaponDialog>("shop/get-weapon", static_cast<WeaponDataSO*>(Item("Weapon_AKM")), EquipmentSlotTypes::Main);
  Touch(Foot + "Money");
  EXPECT_TRUE(Owns("Weapon_AKM")) << "it sells what it offers, also before a shop does";
  EXPECT_EQ(Dialogs(), 0u);
}

TEST_F(GetItemDialogTest, ItsRowsSayWhatTheNextLevelChanges) {
  using Kind = UpgradeableParameter::ValueTypes;
  ItemDataSO* swift = Item("Weapon_MP5");
  // Harm grows by 12 and spread falls by 0.25 from the first level to the second. Ammo has a
  // single level and mode is text, so neither has a difference to show. An empty name makes the
  // row use the key.
  swift->Upgrades.UpgradeTable->Parameters = {{"Damage", "Harm", Kind::Int, {{20, 0, ""}, {32, 0, ""}}},
                                              {"Spread", "", Kind::Float, {{0, 1.75f, ""}, {0, 1.5f, ""}}},
                                              {"Ammo", "", Kind::Int, {{30, 0, ""}}},
                                              {"Mode", "", Kind::String, {{0, 0, "a"}, {0, 0, "b"}}}};
  auto shown = [&] {
    GetItemDialog& dialog = OfferSwift();
    // Level and power of the upgrade are printed without a space, hence "MAXMAX" below. A star
    // marks a row whose frame is on.
    std::string text = format("{} to {}{}: ", dialog.CurrentLevelView->Value, dialog.UpgradeLevelView->Value,
                              dialog.UpgradePowerView->Value);
    for (auto* row : dialog.ParemetersContent->GetAllInChildren<UpgradeParameterView>())
      text += format("{}{} {} [{}] ", row->SelectionFrame->Active() ? "*" : "", row->NameView->Value,
                     row->ValueView->Value, row->NextValueView->Value);
    CloseDialogs();
    return text;
  };
  EXPECT_EQ(shown(), "LEVEL 1 to LEVEL 2: *HARM 20 [+ 12] SPREAD 1.75 [- 0.25] *AMMO 30 [] MODE a [] ");
  // Level 4 lies beyond the table, and each row must fall back on its last entry: 32, 1.5, 30 and
  // b.
  swift->Upgrades.SetUpgradeLevel(swift, 4);
  EXPECT_EQ(shown(), "LEVEL 5 to MAXMAX: *HARM 32 [MAX] SPREAD 1.5 [MAX] *AMMO 30 [MAX] MODE b [MAX] ");
  swift->Upgrades.SetUpgradeLevel(swift, 0);
  // An item without a table must still open, with no rows and nothing left to upgrade.
  swift->Upgrades.UpgradeTable = nullptr;
  EXPECT_EQ(shown(), "LEVEL 1 to MAXMAX: ");
}

}  // namespace
