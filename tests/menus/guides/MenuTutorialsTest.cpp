/*
 * Takes the menu's lessons through detours: too little money, a closed dialog, a skip, a visit to
 * another page. A case sets purse, outfit or wins, starts a lesson by reloading the menu or by
 * activating the lesson's object, and then follows the pointer tap by tap. It checks the
 * instruction on show, the saved flag of the lesson and whether AttentionController is free again.
 * The steps of a case build on each other, since what was bought or marked as done earlier decides
 * what may start later.
 */
#include "core/attention/AttentionController.h"
#include "engine/ui/widgets/Button.h"
#include "menus/tutorials/TutorialBasedPointer.h"
#include "menus/tutorials/TutorialObject.h"
#include "progression/cases/CasesManager.h"
#include "shop/weapons/WeaponShop.h"
#include "tests/shop/Outfitting.h"

// The ways off their paths. tests/app/MenuTutorialsTest.cpp walks the paths themselves.
namespace {

class MenuTutorials : public Outfitting {
 protected:
  // The level index is one more than the wins, so two wins give 3. The wait after the reload gives
  // a lesson time to begin; without it "none" would prove nothing.
  static void ComeBackWith(int wins) {
    LocationsService::SetGlobalLevelIndex(wins + 1);
    Scenes::Load("MainMenu");
    RunFor(2.5f);
  }
  static std::string Order() {
    // Returns in the first pass, so just the first pointer counts. Without a pointer the loop is
    // passed over and the answer is "none".
    for (TutorialPointer* pointer : At("/Tutorials")->GetAllInChildren<TutorialPointer>())
      return pointer->Self()->Find("../Words/Order")->Get<Text>()->Value;
    return "none";
  }
  // Needs a pointer on show for every tap. It is looked up anew each time, because a tap may end
  // one step and bring the pointer of the next.
  static void Follow(int taps) {
    while (taps--) {
      const std::string pointer = At("/Tutorials")->GetInChildren<TutorialPointer>()->Self()->Path();
      // Both coordinates are divided by the width, so the margin is equally wide at the sides and
      // below: 0.09 of 1080 is about 97 pixels.
      const Vec2 hand = Part<RectTransform>(pointer + "/Hand/Finger").ScreenRect().Center() / float(Screen::Width());
      EXPECT_TRUE(hand.x > 0.09f && hand.x < 0.91f && hand.y > 0.09f) << Order() << " " << hand.x << " " << hand.y;
      Touch(pointer);
    }
  }
  static bool Done(std::string_view id) { return Preferences::GetInt(format("Tutorial_{}", id)); }
};

TEST_F(MenuTutorials, TheFirstHandLeavesAMissionsPayAndDangerReadable) {
  Part<TutorialObject>("/Tutorials/Mission").Activate(), RunFor(2);
  const Rect hand = Part<RectTransform>("/Tutorials/Mission/*Finger").ScreenRect();
  for (const char* words : {"Name", "Hard", "Pay"})
    EXPECT_LT(hand.Right(),
              Part<RectTransform>(format("/Menu/Safe/Pages/Missions/Info/Card/{}", words)).ScreenRect().x);
}

TEST_F(MenuTutorials, TheUpgradeWaitsForTheMoneyAndForAWeaponThatIsWorthIt) {
  // 699 would pay for an upgrade, which costs 250, so here it is the weapon that holds the lesson
  // back. It is also one short of the 700 with which the lesson about a new gun begins in another
  // case.
  SetPurse(699, 0), ComeBackWith(2);
  EXPECT_EQ(Order(), "none") << "a better one comes soon";
  ItemsRepository::Availability->Buy(Item("Weapon_MP5"));
  // Now the weapon is worth it and one coin is missing.
  SetPurse(249, 0), ComeBackWith(2);
  EXPECT_EQ(Order(), "none");
  // A lesson that could not start must neither count as done nor keep the attention to itself.
  EXPECT_FALSE(Done("UpgradeWeapon") || AttentionController::IsBusy);
  EXPECT_TRUE(Done("BuyArmour"));  // he wears some
  SetPurse(250, 0), ComeBackWith(3);
  EXPECT_FALSE(Ui::CenterOf(At(Tabs + "Store")).Tappable);
  Follow(2);
  const Rect lit = Part<RectTransform>("/Tutorials/Upgrade/*Dark").ScreenRect();
  EXPECT_FALSE(lit.Contains(Part<RectTransform>("/Popups/*Foot/Upgrade").ScreenRect().Center())) << "it is dead yet";
  Follow(2);
  EXPECT_EQ(Charges, "250 money for Weapon_MP5 at store; ");
  EXPECT_TRUE(Done("UpgradeWeapon"));
}

TEST_F(MenuTutorials, OneWhoseDialogIsClosedMakesWayAndOneThatIsSkippedStaysAway) {
  ItemsRepository::Availability->Buy(Item("Weapon_MP5"));
  // Closing the dialog ends the lesson without marking it as done, so the next return brings it
  // again from its first step. Skipping, further down, is for good.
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

TEST_F(MenuTutorials, ATapThatComesWithTheHandGoesToWhatItPointsTo) {
  // Whoever wears armour gets this lesson marked as done unseen, so it has to come off first.
  Till::Equipment().SetOutfit("NONE", OutfitTypes::BodyArmor);
  Part<TutorialObject>("/Tutorials/Armour").Activate();
  // Stops at the first frame with a pointer, at most 60 on, so that the tap falls as early as it
  // can. By then the target takes taps, but Skip does not yet.
  for (int i = 0; i < 60 && Order() == "none"; ++i) Frame::Run();
  Frame::Run();
  EXPECT_FALSE(Ui::CenterOf(At("/Tutorials/Armour/*Skip")).Tappable) << "that one wasn't there before";
  Follow(1);
  EXPECT_EQ(Order(), "TAP THE BODY SLOT");
}

TEST_F(MenuTutorials, ItFindsItsWayFromWhereverHeHasGoneMeanwhile) {
  ItemsRepository::Availability->Buy(Item("Weapon_Porter"));
  Touch(Tabs + "Armoury");
  Touch("/Menu/Safe/Options");
  // The lesson is started beneath the open options dialog. It has to hold back until that is
  // closed, and then lead on from the Armoury.
  Part<TutorialObject>("/Tutorials/Equip").Activate(), RunFor(1);
  EXPECT_EQ(Order(), "none");
  CloseDialogs(), RunFor(1);
  Follow(4);
  EXPECT_EQ(Till::Equipment().GetItemFromSlot(EquipmentSlotTypes::Special), "Weapon_Porter");
  EXPECT_EQ(Order(), "YOU ARE READY");
  Follow(2);
  EXPECT_TRUE(Shows("/Menu/Safe/Pages/Missions"));
}

TEST_F(MenuTutorials, ThoseInTheArmouryStartAmongTheRiflesAlsoForWhoLeftItAtThePistols) {
  for (const char* lesson : {"Gun", "Upgrade"}) {
    // Fetched in every round, since the reload at the end of a round replaces the shop.
    const auto& shop = Part<WeaponShop>(Sections + "Weapons");
    SetPurse(700, 0);
    Touch(Tabs + "Armoury"), Touch(Sections + "Weapons/Panel/Tabs/Sidearm");
    Part<TutorialObject>(format("/Tutorials/{}", lesson)).Activate(), RunFor(1);
    Follow(1), RunFor(0.2f);
    EXPECT_EQ(shop.State.TabIndex, shop.MainIndex) << lesson;
    EXPECT_NE(shop.SelectedItem(), Item("Weapon_Wren")) << lesson;
    // Prepares the second round: the upgrade lesson needs a weapon that is worth it.
    ItemsRepository::Availability->Buy(Item("Weapon_MP5"));
    ComeBackWith(0);
  }
}

TEST_F(MenuTutorials, APlayerWithoutArmourIsLedToIt) {
  Till::Equipment().SetOutfit("NONE", OutfitTypes::BodyArmor);
  Part<TutorialObject>("/Tutorials/Armour").Activate(), Rest();
  Follow(2);
  EXPECT_TRUE(Shows(Outfits) && Done("BuyArmour"));
}

TEST_F(MenuTutorials, HisFirstPayLeadsHimToANewGunAndFromThereToHisNextMission) {
  SetPurse(700, 0), ComeBackWith(1);
  EXPECT_EQ(Order(), "SPEND YOUR PAY");
  // The lesson is done once it has brought him to the gun. The purchase is left to him, so the
  // attention must be free before he pays.
  Follow(2), RunFor(2);
  EXPECT_TRUE(Done("BuyWeapon") && !AttentionController::IsBusy);
  Touch(Sections + "Weapons/Panel/Controls/Buy/Money");
  Touch(Sections + "Weapons/Back"), Touch(Tabs + "Missions"), RunFor(1);
  EXPECT_EQ(Order(), "YOUR NEXT MISSION");
}

// A slot that opens the three popups one after the other.
TEST_F(MenuTutorials, TheFirstCaseIsUnlockedAndOpenedOrWaitsWhenHeHasNoGold) {
  auto winCase = [](std::string_view key, int wins = 3) {
    Part<CasesManager>("/Cases").ClearAll();
    // With the manager gone, nothing notices the new case until the menu is loaded again, which
    // then offers it in a popup.
    Object::Destroy(At("/Cases")), Frame::Run();  // he is away
    Till::Equipment().AddItemCount(key, 1, true);
    ComeBackWith(wins);
    Touch("/Popups/*Take"), RunFor(1);
  };
  // These two would otherwise be due after three wins as well and could take the place of the
  // lesson on the case.
  for (const char* other : {"UpgradeWeapon", "BuyShotgunTutorial"})
    Preferences::SetInt(format("Tutorial_{}", other), 1);
  SetPurse(0, 1), winCase("Case_Yard");
  EXPECT_EQ(Order(), "none") << "he can't pay for it";
  EXPECT_FALSE(Done("OpenCase") || AttentionController::IsBusy);

  // Opening costs 2 gold, so the single coin before was just too little.
  SetPurse(0, 2), winCase("Case_Yard");
  Follow(5), RunFor(3);
  Touch("/Popups/*Skip");
  Touch("/Popups/*Claim"), Rest();
  EXPECT_TRUE(Done("OpenCase") && !AttentionController::IsBusy);
  EXPECT_EQ(Charges, "2 gold for Case_Yard at cases; ");

  Preferences::Delete("Tutorial_OpenCase"), winCase("Case_Field");  // not the one that it is about
  EXPECT_TRUE(Done("OpenCase") && Order() == "none");

  Preferences::Delete("Tutorial_OpenCase"), winCase("Case_Yard", 6);
  EXPECT_NE(Order(), "YOUR FIRST CASE") << "he has had others";
}

}  // namespace
