#include "core/attention/AttentionController.h"
#include "core/screens/DialogPopupBuilder.h"
#include "engine/ui/widgets/Button.h"
#include "menus/guides/CaseTutorial.h"
#include "menus/tutorials/TutorialObject.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/LootboxDataSO.h"
#include "tests/shop/Outfitting.h"

// The ways off their paths. tests/app/MenuTutorialsTest.cpp walks the paths themselves.
namespace {

class MenuTutorials : public Outfitting {
 protected:
  static void ComeBackWith(int wins) {
    LocationsService::SetGlobalLevelIndex(wins + 1);
    Scenes::Load("MainMenu");
    RunFor(2.5f);
  }
  static std::string Order() {
    for (TutorialPointer* pointer : At("/Tutorials")->GetAllInChildren<TutorialPointer>())
      return pointer->Self()->Find("../Words/Order")->Get<Text>()->Value;
    return "none";
  }
  static void Follow(int taps) {
    while (taps--) Touch(At("/Tutorials")->GetInChildren<TutorialPointer>()->Self()->Path());
  }
  static bool Done(std::string_view id) { return Preferences::GetInt(format("Tutorial_{}", id)); }
};

TEST_F(MenuTutorials, TheUpgradeWaitsForTheMoneyAndTakesTheWeaponThatHeHas) {
  SetPurse(149, 0), ComeBackWith(2);
  EXPECT_EQ(Order(), "none");
  EXPECT_FALSE(Done("UpgradeWeapon") || AttentionController::IsBusy);
  EXPECT_TRUE(Done("BuyArmour"));  // he wears some
  SetPurse(150, 0), ComeBackWith(3);
  EXPECT_FALSE(Ui::CenterOf(At(Tabs + "Store")).Tappable);
  Follow(4);
  EXPECT_EQ(Charges, "150 money for Weapon_Heron at store; ");
  EXPECT_TRUE(Done("UpgradeWeapon"));
}

TEST_F(MenuTutorials, OneWhoseDialogIsClosedMakesWayAndOneThatIsSkippedStaysAway) {
  ComeBackWith(2), Follow(2), CloseDialogs();
  EXPECT_EQ(Order(), "none");
  Touch(Sections + "Weapons/Back");
  ComeBackWith(2);
  EXPECT_EQ(Order(), "TO THE ARMOURY");
  Touch("/Tutorials/Upgrade/*Skip");
  Touch(Tabs + "Store");
  ComeBackWith(2);
  EXPECT_EQ(Order(), "none");
}

TEST_F(MenuTutorials, ItFindsItsWayFromWhereverHeHasGoneMeanwhile) {
  ItemsRepository::Availability->Buy(Item("Weapon_Porter"));
  Touch(Tabs + "Armoury");
  Touch("/Menu/Safe/Options");
  Part<TutorialObject>("/Tutorials/Equip").Activate(), RunFor(1);
  EXPECT_EQ(Order(), "none");
  CloseDialogs();
  Follow(6);
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Special), "Weapon_Porter");
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Missions"));
}

TEST_F(MenuTutorials, APlayerWithoutArmourIsLedToIt) {
  Till::Equipment().SetOutfit("NONE", OutfitTypes::BodyArmor);
  Part<TutorialObject>("/Tutorials/Armour").Activate(), Rest();
  Follow(2);
  EXPECT_TRUE(Shows(Outfits) && Done("BuyArmour"));
}

// A slot that opens the three popups one after the other.
TEST_F(MenuTutorials, TheFirstCaseIsUnlockedAndOpened) {
  Scenes::Open(R"({ "objects": [ { "components": [ { "type": "AttentionController" } ] },
    { "name": "Cases", "components": [ { "type": "Canvas" }, { "type": "CaseStorageController", "SlotViews": ["Slot"] } ], "objects": [
      { "name": "Slot", "components": [ { "type": "RectTransform", "Size": [200, 200] }, { "type": "CaseSlotView", "_lootData": "items/cases/case-yard" } ] } ] },
    { "name": "Popups", "components": [ { "type": "Canvas", "SortOrder": 10 }, { "type": "PopupContainer" } ] },
    { "name": "Tutorials", "objects": [
      { "name": "Case", "template": "tutorial/menu-case", "set": { "Content:CaseTutorial": { "CaseStorage": "/Cases" } } },
      { "name": "Other", "template": "tutorial/menu-case",
        "set": { ":TutorialObject": { "ID": "Other" }, "Content:CaseTutorial": { "CaseStorage": "/Cases", "CaseDataRef": "items/cases/case-field" } } } ] } ] })");
  int stage = 0;
  Part<CaseSlotView>("Slot").ClickEvent.Add(nullptr, [&] {
    Vask::UISystem::DialogPopup* dialog = nullptr;
    Vask::UISystem::DialogPopupBuilder::TryBuild("dialogs/rewards", dialog);
    Part<CaseStorageController>("Cases").CurrentPopup = dialog;
    Object& view = *dialog->PopupView->Self();
    dialog->Show();
    if (stage == 2) return void(view.Add<OpenLootboxScreen>());
    CasePopup* popup =
        stage == 0 ? static_cast<CasePopup*>(view.Add<CasePopupStartOpening>()) : view.Add<CasePopupUnlocking>();
    popup->MainButton = view.FindDeep("Claim")->Get<Button>();
    popup->MainClickEvent.Add(nullptr, [&stage, dialog] { ++stage, dialog->Hide(); });
  });
  Part<TutorialObject>("Other").Activate(), RunFor(1);
  EXPECT_TRUE(Done("Other") && Order() == "none");
  Part<TutorialObject>("Case").Activate(), RunFor(1);
  Follow(5);
  EXPECT_EQ(stage, 2);
  EXPECT_FALSE(Done("OpenCase"));
  Touch("/Popups/*Claim");
  EXPECT_TRUE(Done("OpenCase"));
}

}  // namespace
