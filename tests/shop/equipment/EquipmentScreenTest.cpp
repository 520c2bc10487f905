/*
 * Walks through the equipment screen as a player does, from the inventory tiles to the sections
 * and back, and compares the screen's state with the objects that are really active. Some tests
 * change the loadout or call the screen directly, to see that the view follows without a tap. The
 * tab bar is part of the check: it is hidden while a section is open and comes back with the
 * inventory.
 */
#include "core/startup/AppContext.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Inspection.h"
#include "items/ownership/PurchasesManager.h"
#include "menus/preview/PlayerPreview.h"
#include "progression/achievements/AchievementsSystem.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/outfits/OutfitShop.h"
#include "shop/weapons/WeaponShop.h"
#include "tests/shop/Outfitting.h"

namespace {

using Slot = EquipmentSlotTypes;
using Page = EquipmentPage;

struct EquipmentScreenTest : Outfitting {
  // Joins the names of all active sections, so a comparison with one name also proves that no
  // second section was left open.
  std::string OpenSections() const {
    std::string open;
    for (Object* section : At("/Menu/Safe/Pages/Equipment/Sections")->Children())
      if (section->Active()) open += section->Name;
    return open;
  }
  static bool BarShows() { return Shows("/Menu/Safe/Tabs"); }
};

TEST_F(EquipmentScreenTest, EachTileLeadsToItsSectionOrSaysWhatOpensIt) {
  // Without a weapon in the special slot its charm tile is not shown at all, and the row for it
  // below could not be tapped.
  Till::Equipment().SetItemToSlot("Weapon_Porter", Slot::Special);
  Touch(Tabs + "Outfit");
  const WeaponShop& weapons = *Equipment().WeaponSection;
  // Each row names a tile, the section it opens and the exact state expected then. Grenade and kit
  // share the ammo tab. A tab of -1 belongs to the sections opened without one, and only the charm
  // rows carry a slot. LockedAtFirst marks what stays shut until location 2 is reached.
  const struct {
    std::string Tile, Section;
    EquipmentViewState State;
    bool LockedAtFirst = false;
  } tiles[] = {{"Arms/Main", "Weapons", {Page::Weapons, weapons.MainIndex, Slot::None}},
               {"Arms/Special", "Weapons", {Page::Weapons, weapons.SpecialIndex, Slot::None}},
               {"Arms/Sidearm", "Weapons", {Page::Weapons, weapons.SidearmIndex, Slot::None}},
               {"Sides/Grenade", "Weapons", {Page::Weapons, weapons.AmmoIndex, Slot::None}},
               {"Sides/Kit", "Weapons", {Page::Weapons, weapons.AmmoIndex, Slot::None}},
               {"Arms/MainCharm", "Charms", {Page::Charms, -1, Slot::Main}, true},
               {"Arms/SpecialCharm", "Charms", {Page::Charms, -1, Slot::Special}, true},
               {"Sides/Head", "Outfits", {Page::Outfit, 0, Slot::None}},
               {"Sides/Body", "Outfits", {Page::Outfit, 1, Slot::None}},
               {"Sides/Pants", "Outfits", {Page::Outfit, 2, Slot::None}, true},
               {"Sides/Boots", "Outfits", {Page::Outfit, 3, Slot::None}, true},
               {"Sides/Skin", "Skins", {Page::Cloth, -1, Slot::None}, true}};
  // The first round runs before any location is opened. Open tiles are only checked for having no
  // lock, while locked ones are tapped and must answer with a dialog and leave the inventory where
  // it is.
  for (const auto& tile : tiles) {
    EXPECT_EQ(Shows(Inventory + tile.Tile + "/Locked"), tile.LockedAtFirst) << tile.Tile;
    if (!tile.LockedAtFirst) continue;
    EXPECT_FALSE(Shows(Inventory + tile.Tile + "/Filled"));
    Touch(Inventory + tile.Tile);
    EXPECT_EQ(Words("Message"), "UNLOCKS AT LOCATION 2");
    EXPECT_EQ(Words("/Popups/*Where"), "RAIL DEPOT");
    // The dialog is reached as the first child of the popups, so its own name does not matter
    // here.
    Touch(At("/Popups")->Child(0)->Path() + "/View/Window/Close");
    EXPECT_EQ(Dialogs(), 0u);
    EXPECT_EQ(OpenSections(), "Inventory");
  }
  // From here on every row must lead to its section, the ones that were locked included.
  OpenLocations(1);
  for (const auto& tile : tiles) {
    SCOPED_TRACE(tile.Tile);
    Touch(Inventory + tile.Tile);
    EXPECT_EQ(Equipment().State(), tile.State);
    EXPECT_EQ(OpenSections(), tile.Section);
    EXPECT_FALSE(BarShows());
    // Kit and grenade give the same state, so the selected item is what tells that the grenade
    // tile went to the grenade.
    if (tile.Tile == "Sides/Grenade") {
      EXPECT_EQ(weapons.SelectedItem(), Item("Weapon_Grenade_FR1"));
    }
    Touch(Sections + tile.Section + "/Back");
    EXPECT_EQ(OpenSections(), "Inventory");
    EXPECT_TRUE(BarShows());
  }
}

TEST_F(EquipmentScreenTest, TheInventoryFollowsTheLoadout) {
  Touch(Tabs + "Outfit");
  EXPECT_TRUE(Shows(Inventory + "Arms/Special/Empty") && Shows(Inventory + "Arms/MainAmmo/Locked"));
  EXPECT_FALSE(Ui::CenterOf(At(Inventory + "Arms/MainAmmo")).Tappable);  // nothing would ever open it
  EXPECT_FALSE(Shows(Inventory + "Arms/SpecialCharm") || Shows(Inventory + "Arms/SpecialAmmo"));
  // Taken before the special slot is filled, so that the total can be checked as the old value
  // plus the figure on the new weapon's tile.
  const int firepower = std::stoi(Words(Inventory + "Totals/Firepower/Value"));

  // The loadout is changed behind the open screen. No tap or reopening follows, so the tiles have
  // to hear of each change themselves.
  Till::Equipment().SetItemToSlot("Weapon_Porter", Slot::Special);
  Till::Equipment().SetOutfit("Outfit_YardVest", OutfitTypes::BodyArmor);
  Till::Equipment().SetItemToSlot("UsageItem_AIDKit", Slot::Sidearm);
  Till::Equipment().AddItemCount("UsageItem_AIDKit", 5, true);
  EXPECT_EQ(Words(Inventory + "Arms/Special/Filled/Name"), "PORTER 12");
  EXPECT_EQ(std::stoi(Words(Inventory + "Totals/Firepower/Value")),
            firepower + std::stoi(Words(Inventory + "Arms/Special/Filled/Figure/Value")));
  EXPECT_EQ(Words(Inventory + "Totals/Health/Value"), "125");
  // Name and count are joined without a space: AID KIT and 7, of which five were added above.
  EXPECT_EQ(Words(Inventory + "Sides/Kit/Filled/Name") + Words(Inventory + "Sides/Kit/Filled/Figure/Value"),
            "AID KIT7");
  // The kit was put in the sidearm slot, yet it belongs to its own tile, and the sidearm tile must
  // go on saying that it is empty.
  EXPECT_TRUE(Shows(Inventory + "Arms/SpecialCharm") && Shows(Inventory + "Arms/Sidearm/Empty"));

  Rest(), Rest();  // no shop that is closed has taken the camera meanwhile
  EXPECT_LT(Distance(At("/Stage/Camera")->Position(), At("/Stage/Views/Whole")->Position()), 0.01f);
}

TEST_F(EquipmentScreenTest, ItOpensOnAnItemFromAnotherPageAndComesBackWhereItWasLeft) {
  OpenLocations(1);
  // The screen was not shown before. The item alone has to decide on section and tab, here the
  // sidearms.
  Equipment().OpenShopItem(Item("Weapon_Bishop"));
  Rest();
  EXPECT_EQ(Equipment().State().TabIndex, Equipment().WeaponSection->SidearmIndex);
  EXPECT_EQ(Equipment().WeaponSection->SelectedItem(), Item("Weapon_Bishop"));

  Equipment().HideTab();
  Rest();
  EXPECT_TRUE(BarShows());
  // Two requests without a frame between them: the later one must win, and the first may leave
  // nothing open.
  Equipment().OpenShopItem(Item("Outfit_YardVest"));
  Equipment().OpenShopItem(Item("Outfit_MarchBoots"));
  Rest();
  EXPECT_EQ(OpenSections(), "Outfits");
  EXPECT_EQ(Equipment().EquipSection->SelectedItem(), Item("Outfit_MarchBoots"));

  // The tab is changed by hand after the item was opened, so coming back to Legs shows that the
  // last view is kept and not the last request.
  Touch(Outfits + "Panel/Tabs/Legs");
  Equipment().HideTab();
  Rest();
  Equipment().ShowTab();
  Rest();
  EXPECT_TRUE(Shows(Outfits + "Panel/Pages/Legs") && !BarShows());
  // A null item asks for no section and leads to the inventory, also when a section was
  // remembered.
  Equipment().OpenShopItem(nullptr);
  Rest();
  EXPECT_EQ(OpenSections(), "Inventory");
}

TEST_F(EquipmentScreenTest, ArmouryOpensTheMainWeaponsGearWhereHeLeftItAndBackTheInventory) {
  const WeaponShop& weapons = *Equipment().WeaponSection;
  // The bar is hidden while a section is open, so the gold balance serves as the way out. Outfit
  // then returns to the supplies that were left, but Armoury, pressed after the same detour,
  // starts at the main weapons again.
  Touch(Tabs + "Armoury"), Touch(Sections + "Weapons/Panel/Tabs/Supplies");
  Touch("/Menu/Safe/Balances/Gold"), Touch(Tabs + "Outfit");
  // The extra parentheses keep the commas inside the braces from splitting the macro's arguments.
  EXPECT_EQ(Equipment().State(), (EquipmentViewState{Page::Weapons, weapons.AmmoIndex, Slot::None}));
  Touch("/Menu/Safe/Balances/Gold"), Touch(Tabs + "Armoury");
  EXPECT_EQ(Equipment().State(), (EquipmentViewState{Page::Weapons, weapons.MainIndex, Slot::None}));
  EXPECT_TRUE(Shows(Sections + "Weapons/Panel/Pages/Main"));
  Touch(Sections + "Weapons/Back");
  EXPECT_EQ(OpenSections(), "Inventory");
  EXPECT_TRUE(BarShows());
}

TEST_F(EquipmentScreenTest, TheSoldierIsDrawnOnlyWhereHeIsSeen) {
  for (const char* tab : {"Missions", "Outfit", "Store"}) {
    Touch(Tabs + tab);
    // Compares two booleans, so a camera that stays on behind another tab fails just as a missing
    // one on Outfit does.
    EXPECT_EQ(bool(engine::Camera::Main()), Shows("/Menu/Safe/Pages/Equipment")) << tab;
  }
}

TEST_F(EquipmentScreenTest, ATapForATabThatIsCoveredBuysNothing) {
  Touch(Tabs + "Outfit");
  // The place of the Store tab is noted while it can be seen. The tap on the kit then opens a
  // section over it, and both later taps land on whatever lies there now.
  const Vec2 tab = Ui::CenterOf(At(Tabs + "Store")).Pixel;
  Tap(Ui::CenterOf(At(Inventory + "Sides/Kit")).Pixel);
  RunFor(0.25f);
  Tap(tab), Rest();
  Tap(tab), Rest();
  EXPECT_EQ(Charges, "");
}

TEST_F(EquipmentScreenTest, AFingerTurnsTheSoldierAndASectionTurnsHimBack) {
  Touch(Tabs + "Outfit"), Rest();
  const Object& soldier = *Equipment().EquipmentPreview->GetPreviewTransform();
  const Vec3 ahead = soldier.Forward();
  for (const char* tile : {"Sides/Head", "Sides/Body"}) {
    // The drag goes 260 pixels to the right in two moves. A dot product below 0.8 means a turn of
    // more than about 37 degrees, and one above 0.99 means less than about 8 from where he
    // started.
    Press({440, 1300}), Move({500, 1300}), Move({700, 1300}), Release();
    EXPECT_LT(Dot(soldier.Forward(), ahead), 0.8f);
    Touch(Inventory + tile), Rest();
    EXPECT_GT(Dot(soldier.Forward(), ahead), 0.99f);
    Press({440, 1300}), Move({500, 1300}), Move({700, 1300}), Release();
    EXPECT_LT(Dot(soldier.Forward(), ahead), 0.8f);
    Touch(Outfits + "Back"), Rest();
  }
}

TEST_F(EquipmentScreenTest, OnlyItemsThatAreBoughtCountForTheStatistic) {
  auto& purchases = *AppContext::Instance->Purchases;
  purchases.Buy("Outfit_YardVest");
  purchases.Buy("Outfit_YardVest");
  purchases.Restore("Weapon_MP5");
  // Of the four calls one counts: the second vest is owned already, a restored weapon was not
  // bought now, and NoAds is no item.
  purchases.Buy("NoAds");
  EXPECT_EQ(AchievementsSystem::GetStatG("BuyItems"), 1);
}

TEST_F(EquipmentScreenTest, AHundredVisitsLeaveNoObjectBehind) {
  OpenLocations(1);
  auto visit = [&] {
    // Runs through the screen's own methods with a single frame after each, so every change comes
    // before the last one had time to settle.
    for (auto open : {&EquipmentScreen::ShowTab, &EquipmentScreen::ShowBody, &EquipmentScreen::ShowCloth,
                      &EquipmentScreen::ShowInventory, &EquipmentScreen::HideTab})
      (Equipment().*open)(), Frame::Run();
  };
  // Waits first, so that objects about to be destroyed are gone, then walks the tree with a list
  // in place of recursion and counts each object once.
  auto objects = [] {
    Rest();
    size_t count = 0;
    for (std::vector<Object*> open = Scenes::Active()->Roots(); !open.empty(); ++count) {
      const Object* object = open.back();
      open.pop_back();
      open.insert(open.end(), object->Children().begin(), object->Children().end());
    }
    return count;
  };
  // One visit comes before the first count, since what is created once and kept is no leak.
  visit();
  const size_t before = objects();
  for (int i = 0; i < 100; ++i) visit();
  EXPECT_EQ(objects(), before);
  EXPECT_TRUE(BarShows());
}

}  // namespace
