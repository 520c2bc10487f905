/*
 * Looks at shop pages from below: which tiles a list gives and in what order, what a card shows as
 * its item changes, and how the list scrolls. Item data is changed in place, mostly before Enter
 * opens the shop or before a refresh, because tiles are built from it then. The last test needs no
 * shop and builds a small screen of its own to record the calls it gets.
 */
#include "shop/pages/ItemCardView.h"
#include "shop/pages/ShopItemSwitches.h"
#include "shop/pages/ShopSectionScreen.h"
#include "shop/weapons/WeaponPage.h"
#include "tests/shop/Armoury.h"

namespace {

struct ShopPageTest : Armoury {
  WeaponPage& Page() { return Part<WeaponPage>(Panel + "Pages/Main"); }
  std::string Tiles() {  // after a rebuild: keys, and what the placeholders say
    Page().RefreshView();
    Frame::Run();
    std::string tiles;
    for (Object* tile : Page().ContentRoot->Children()) {
      // A placeholder has no key to show, so its text stands in. Eleven characters are cut off, as
      // many as "UNLOCKS AT" and a line break take, which leaves "LOCATION 11". A shorter text
      // would make substr throw.
      auto* locked = tile->Get<ShopItemViewAlwaysLocked>();
      tiles += (locked ? locked->LockInfoView->Value.substr(11) : tile->Name) + ", ";
    }
    return tiles;
  }
};

TEST_F(ShopPageTest, TilesFollowTheListAndPlaceholdersComeLast) {
  Enter();
  int rebuilds = 0;
  Page().ItemViewsRebuilt.Add(nullptr, [&](ShopPage*) { ++rebuilds; });
  Item("Weapon_MP5")->ShopData.States = Item("Weapon_KrissVector")->ShopData.States = ItemShopStateFlags::AlwaysLocked;
  Item("Famas")->ShopData.States = ItemShopStateFlags::CanBeHidden;
  Page().RefreshView();
  // Both locked weapons move behind the real tiles as placeholders, and the hidden Famas has no
  // tile. That leaves three item views, though five tiles stand in the row.
  EXPECT_EQ(Tiles(), "Weapon_Heron, Weapon_AKM, Weapon_Ox, LOCATION 11, LOCATION 12, ");
  EXPECT_EQ(Page().ItemViews().size(), 3u);
  // One rebuild comes from the refresh above and one from Tiles. Enter ran before the listener was
  // added.
  EXPECT_EQ(rebuilds, 2);
  Inspect();

  auto* unhider = Object::Create("Switch")->Add<ShopItemUnhider>();
  // The switch has no key yet, so it must report that and change nothing.
  unhider->SetHidden(false);
  EXPECT_EQ(TakeErrors("Item Key not found"), 1u);
  unhider->Key = "Famas";
  unhider->SetHidden(false);
  EXPECT_TRUE(Tiles().find("Famas") != std::string::npos);
  unhider->SetHidden(true);
  EXPECT_FALSE(Tiles().find("Famas") != std::string::npos);
}

TEST_F(ShopPageTest, ARarityWithoutATemplateCostsItsTileAndOneError) {
  Enter();
  Item("Weapon_MP5")->ShopData.RarityType = ItemRarityTypes::NONE;
  Page().ItemTemplates.resize(3);
  // Weapon_MP5 has no rarity and Weapon_Ox finds no template among the three left. Both tiles are
  // missing, with one error each, and the others keep their order.
  EXPECT_EQ(Tiles(), "Weapon_Heron, Weapon_AKM, Famas, Weapon_KrissVector, ");
  EXPECT_EQ(TakeErrors("no template for rarity"), 2u);
}

TEST_F(ShopPageTest, ALockedCardSaysWhatGivesItsItem) {
  Touch(Tabs + "Armoury");
  Touch(Panel + "Tabs/Special");
  EXPECT_EQ(Words(Card("Special", "Weapon_Porter") + "/Lock/Where"), "WIN DESERT");
  Scenes::FindFirst<EquipmentScreen>(true)->ShowCloth();
  Frame::Run();
  EXPECT_EQ(Words(Sections + "Skins/Panel/Pages/Skins/Content/Skin_Night/Lock/Where"), "IN THE PASS");
}

TEST_F(ShopPageTest, ACardFollowsItsItemAndRefusesAnotherKind) {
  Item("Weapon_MP5")->ShopData.States = ItemShopStateFlags::CanBeLocked;
  AppNotifications::Instance->Show("new_weapon/Main/Weapon_MP5");
  Enter();
  const std::string card = Card("Main", "Weapon_MP5");
  EXPECT_EQ(Words(card + "/Lock/Why"), "LOCKED");
  // A locked item cannot be selected, so the page offers the weapon that is held in its place.
  EXPECT_EQ(Page().GetSelection(Item("Weapon_MP5")), Item("Weapon_Heron"));

  auto* unlocker = Object::Create("Switch")->Add<ShopItemUnlocker>();
  unlocker->Key = "Weapon_MP5";
  // No refresh is called: the card already on the page has to drop its lock and show price and
  // mark by itself.
  unlocker->SetUnlocked(true);
  EXPECT_TRUE(!Shows(card + "/Lock") && Shows(card + "/Price") && Shows(card + "/New/Mark"));

  Touch(card);
  EXPECT_TRUE(Shows(card + "/Selected") && !Shows(card + "/New/Mark"));
  Page().SetSelectedItem(nullptr);
  EXPECT_FALSE(Shows(card + "/Selected"));

  Part<ItemCardView>(card).SetData(Item("Charm_Dice"));
  EXPECT_EQ(TakeErrors("Weapon item view requires WeaponDataSO"), 1u);
  // The refused charm must leave the card with the weapon it had, not half changed.
  EXPECT_EQ(Part<ItemCardView>(card).ItemData, Item("Weapon_MP5"));
}

TEST_F(ShopPageTest, ALongListScrollsToATileAndOpensAtItsTop) {
  ItemsListSO& list = *Assets::Load<ItemsListSO>("shop/main-weapons");
  // Six entries go in front and six behind the six of the list, which makes 18 tiles, so index 17
  // below is the last. Repeated items get a tile each.
  list.Items.insert(list.Items.begin(), 6, {"items/weapons/wren"});
  list.Items.insert(list.Items.end(), 6, {"items/weapons/bishop"});
  Enter();
  Shop().SelectItem(Item("Weapon_MP5"));
  // The chosen tile must stop 60 pixels below the top edge of the page, not merely somewhere in
  // view.
  EXPECT_NEAR(Pixels(Panel + "Pages/Main").Top() - Pixels(Card("Main", "Weapon_MP5")).Top(), 60, 0.5);
  Page().ScrollToItemView(17);
  EXPECT_NEAR(Page().Scroll->VerticalNormalizedPosition(), 0, 0.001);
  Touch(Sections + "Weapons/Back");
  Touch(Tabs + "Armoury");
  // The list was left at its end, position 0, and must open again at the top, position 1.
  EXPECT_EQ(Page().Scroll->VerticalNormalizedPosition(), 1);
}

// Writes each call into one string, so that order and number can be compared at once.
struct NotingSection : ShopSectionScreen {
  std::string Said;
  void OnShow() override { Said += "show "; }
  void OnShowTab(int index) override { Said += format("tab{} ", index); }
  void OnClose() override { Said += "close "; }
  static void Describe(Type<NotingSection>& type) { type.Base<ShopSectionScreen>(); }
};

TEST_F(UiTest, AShopScreenHearsOfEachTabOnceHoweverOftenItIsShown) {
  Types::Add<NotingSection>();
  Open(
      R"({"components": [{"type": "UIScreenController"}], "objects": [{"name": "Shop", "components": [{"type": "Canvas"},
    {"type": "CanvasGroup"}, {"type": "UIScreenView"}, {"type": "TabMenu", "PreInitTabs": [{}, {}]}, {"type": "NotingSection", "TabMenu": "."}]}]})");
  NotingSection& shop = *Scenes::FindFirst<NotingSection>(true);
  shop.Show(1);
  shop.Close();
  Frame::Run();
  EXPECT_FALSE(shop.Self()->Active());
  shop.Show(0);
  // Show(1) may tell of tab 1 only, without passing through tab 0 first. After the close, the
  // second Show has to tell of its tab again.
  EXPECT_EQ(shop.Said, "show tab1 close show tab0 ");
}

}  // namespace
