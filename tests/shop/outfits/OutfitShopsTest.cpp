/*
 * Tries on, buys and wears outfits and skins by tapping cards, and checks the model, the loadout,
 * the save and the log of charges against each other. Cards lie in scrolling lists, so their paths
 * come from Card, which first brings them into view. Trying on touches only the preview: what is
 * worn changes when something is bought or equipped, and leaving the section puts the worn thing
 * back.
 */
#include "core/attention/AppNotifications.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "menus/preview/PlayerPreview.h"
#include "shop/equipment/EquipmentPreviewController.h"
#include "shop/outfits/BodyShop.h"
#include "shop/outfits/OutfitPage.h"
#include "shop/outfits/OutfitShop.h"
#include "tests/shop/Outfitting.h"

namespace {

struct OutfitShopsTest : Outfitting {
  // The frame after scrolling lets the layout move the card before anyone asks where to tap.
  std::string Card(const std::string& page, const std::string& key) {  // scrolled into sight
    const std::string card = page + "/Content/" + key;
    Part<ScrollView>(page).ScrollTo(&Part<RectTransform>(card));
    Frame::Run();
    return card;
  }
  // The start of the name is enough, because an instance carries a suffix after the prefab's name.
  // Nothing worn of that type gives false.
  static bool Wears(const OutfitDataSO& outfit) {
    Object* model = Equipment().EquipmentPreview->GetCurrentOutfitByType(outfit.OutfitType);
    return model && model->Name.starts_with(outfit.Prefab->Name);
  }
  // A skin covers body and trousers, so both must show the very same material in their first slot.
  // A change that reaches only one of them fails.
  static bool WearsSkin(std::string_view key) {
    Object* body = Equipment().EquipmentPreview->GetPreviewTransform()->Find("Model/Body");
    Object* trousers = Equipment().EquipmentPreview->GetCurrentOutfitByType(OutfitTypes::Pants);
    const Ref<Material> skin = static_cast<ClothSkinDataSO*>(Item(key))->Skin;
    return body->Get<Renderer>()->Materials[0] == skin && trousers->GetInChildren<Renderer>()->Materials[0] == skin;
  }
  // Builds one entry as the charge log writes it, such as "12 gold for Outfit_FilterMask at store;
  // ". Compared with the whole log, it also proves that there was no second charge.
  static std::string Charge(const ItemDataSO& item, std::string_view place) {
    return format("{} {} for {} at {}; ", item.ShopData.Price.Value, ToLower(NameOf(item.ShopData.Price.Type)),
                  item.Key, place);
  }
  const std::string Controls = Outfits + "Panel/Controls/", SkinControls = Skins + "Panel/Controls/";
  const std::string SkinList = Skins + "Panel/Pages/Skins";
};

TEST_F(OutfitShopsTest, EveryOutfitIsTriedOnBoughtOnceAndWornAgainByTaps) {
  const std::map<OutfitTypes, std::string> tabs = {{OutfitTypes::Headgear, "Head"},
                                                   {OutfitTypes::BodyArmor, "Body"},
                                                   {OutfitTypes::Pants, "Legs"},
                                                   {OutfitTypes::Boots, "Feet"}};
  OpenLocations(3);
  SetPurse(99999, 999);
  Touch(Tabs + "Outfit"), Touch(Inventory + "Sides/Head");
  // The first round buys what is not owned yet. The second goes over all outfits again, those
  // owned from the start included, and puts them on without paying.
  for (bool buying : {true, false})
    for (OutfitDataSO* outfit : ItemsRepository::GetAllFromType<OutfitDataSO>()) {
      SCOPED_TRACE(outfit->Key);
      if (buying && Owns(outfit->Key)) continue;
      // Remembered before the tap, to show that trying on leaves the loadout alone.
      const std::string tab = tabs.at(outfit->OutfitType), worn = Till::Equipment().GetOutfit(outfit->OutfitType);
      Touch(Outfits + "Panel/Tabs/" + tab);
      const std::string card = Card(Outfits + "Panel/Pages/" + tab, outfit->Key);
      Tap(card);
      EXPECT_TRUE(Wears(*outfit) && Shows(card + "/Selected"));
      EXPECT_EQ(Till::Equipment().GetOutfit(outfit->OutfitType), worn);

      Charges.clear();
      if (buying) {
        // The buy button is named after the currency of the price, so a price in gold leads to
        // Buy/Gold.
        const std::string button = Controls + "Buy/" + NameOf(outfit->ShopData.Price.Type);
        Tap(button);
        // Read back right after the tap: money, loadout and ownership must all be saved by the
        // purchase itself and not by some later step.
        const AppData saved = OnDisk();
        EXPECT_EQ(std::pair(saved.Wallet->Get("money"), saved.Wallet->Get("gold")), Purse());
        EXPECT_EQ(saved.Equipment->Characters[0].GetOutfit(outfit->OutfitType), outfit->Key);
        EXPECT_EQ(saved.Purchases->Items.back(), outfit->Key);
        EXPECT_TRUE(Shows(card + "/Bought"));
        // Presses the button once more in code, even if it can no longer be tapped. The log
        // compared below may hold one charge only.
        Part<Button>(button).Invoke();
      } else {
        Touch(Controls + "Purchased/Equip");
      }
      EXPECT_EQ(Charges, buying ? Charge(*outfit, "store") : "");
      EXPECT_EQ(Till::Equipment().GetOutfit(outfit->OutfitType), outfit->Key);
      EXPECT_TRUE(Wears(*outfit) && Shows(card + "/Equipped") && !Shows(Controls + "Purchased/Equip"));
    }
  // By now each outfit that was for sale has been looked at, so the mark for new ones has to be
  // gone.
  EXPECT_FALSE(AppNotifications::Instance->IsActive("new_outfit"));
}

TEST_F(OutfitShopsTest, WhatIsLockedOrTooDearSaysSoAndChangesNothing) {
  Touch(Tabs + "Outfit"), Touch(Inventory + "Sides/Head");
  OutfitShop& shop = *Equipment().EquipSection;
  const std::string ghost = Card(Outfits + "Panel/Pages/Head", "Outfit_GhostMask");
  Touch(ghost);
  EXPECT_EQ(Words(ghost + "/Lock/Why"), "UNLOCKS AT\nLOCATION 2");
  // A tap on a locked card only explains itself and leaves the selection with the helmet that is
  // worn.
  EXPECT_EQ(shop.SelectedItem(), Item("Outfit_YardHelmet"));

  // Neither the call nor the tap may leave the head tab while legs and feet are locked.
  shop.ShowLegs();
  Touch(Outfits + "Panel/Tabs/Feet");
  EXPECT_EQ(shop.TabMenu->SelectedIndex(), shop.HeadIndex);

  Touch(Card(Outfits + "Panel/Pages/Head", "Outfit_FilterMask")), Touch(Controls + "Buy/Gold");
  EXPECT_EQ(Shortages, 1);
  CloseDialogs();
  Touch(Outfits + "Back");
  // The mask was tried on but not paid for, so going back must return the helmet to the model.
  EXPECT_TRUE(Wears(*static_cast<OutfitDataSO*>(Item("Outfit_YardHelmet"))));
  EXPECT_FALSE(Owns("Outfit_FilterMask"));
  EXPECT_EQ(Charges, "");
}

TEST_F(OutfitShopsTest, AnUpgradeShowsOnCardPointerAndInventory) {
  Touch(Tabs + "Outfit"), Touch(Inventory + "Sides/Head");
  // Two presses before a frame has passed may open one dialog only.
  for (int i = 0; i < 2; ++i) Part<Button>(Controls + "Purchased/Upgrade").Invoke();
  Rest();
  // Stops the test here if it fails, because the next line takes the first popup without looking.
  ASSERT_EQ(Dialogs(), 1u);
  Touch(At("/Popups")->Child(0)->Path() + "/View/Window/Front/Foot/Upgrade");
  CloseDialogs();
  // Levels count from 0, so 1 is the level after one upgrade. Card, pointer, tile and total must
  // all show it without being reopened.
  const std::string health = std::to_string(static_cast<OutfitDataSO*>(Item("Outfit_YardHelmet"))->GetHealth(1));
  EXPECT_EQ(Words(Outfits + "Turn/Pointer/Label/Health/Value"), health);
  EXPECT_EQ(Words(Outfits + "Panel/Pages/Head/Content/Outfit_YardHelmet/Figure/Value"), health);
  Touch(Outfits + "Back");
  EXPECT_EQ(Words(Inventory + "Sides/Head/Filled/Figure/Value"), health);
  EXPECT_EQ(Words(Inventory + "Totals/Health/Value"), "104");
}

TEST_F(OutfitShopsTest, AFingerOnBuyPaysForNoSkinThatAnotherOneHasChosenSince) {
  OpenLocations(1), SetPurse(9999, 99);
  Touch(Tabs + "Outfit"), Touch(Inventory + "Sides/Skin");
  Touch(Card(SkinList, "Skin_Pine"));
  // The second finger rests on the button while Skin_Pine is chosen, and the first picks
  // Skin_Frost before it lets go. That release must pay for neither. The purse is full, so a
  // shortage cannot be what stops it.
  Press(Ui::CenterOf(At(SkinControls + "Buy/Money")).Pixel, 1);
  Touch(Card(SkinList, "Skin_Frost"));
  Charges.clear();
  Release(1);
  EXPECT_EQ(Charges, "");
}

TEST_F(OutfitShopsTest, EverySkinIsTriedOnAndThoseForSaleAreBoughtOnce) {
  OpenLocations(1);
  Touch(Tabs + "Outfit"), Touch(Inventory + "Sides/Skin");
  EXPECT_TRUE(Shows(SkinList + "/Content/Skin_Sand/Selected") && Shows(SkinControls + "Purchased/Equipped"));
  Touch(Card(SkinList, "Skin_Pine")), Touch(SkinControls + "Buy/Money");
  EXPECT_EQ(Shortages, 1);
  CloseDialogs();
  // Being short of money does not end the trying on. Only leaving the section brings Skin_Sand
  // back.
  EXPECT_TRUE(WearsSkin("Skin_Pine"));
  Touch(Skins + "Back");
  EXPECT_TRUE(WearsSkin("Skin_Sand"));

  SetPurse(9999, 99);
  Touch(Inventory + "Sides/Skin");
  for (ClothSkinDataSO* skin : ItemsRepository::GetAllFromType<ClothSkinDataSO>()) {
    SCOPED_TRACE(skin->Key);
    // Ownership is read before the purchase. A skin that has no price and is not owned must show
    // the lock, one that has a price the button, and one that is owned without a price neither.
    const bool forSale = skin->ShopData.Price.Value > 0, owned = Owns(skin->Key);
    const std::string card = Card(SkinList, skin->Key);
    Tap(card);
    EXPECT_TRUE(WearsSkin(skin->Key));
    EXPECT_EQ(Shows(SkinControls + "Locked"), !forSale && !owned);
    EXPECT_EQ(Shows(SkinControls + "Buy/Money"), forSale);
    Charges.clear();
    if (forSale) Touch(SkinControls + "Buy/Money", 2);
    // Calls the handler once more past the button. It may not charge a second time, nor hand out a
    // skin that is not for sale.
    Equipment().ClothStore->OnBuyClick();
    EXPECT_EQ(Charges, forSale ? Charge(*skin, "body_store") : "");
    EXPECT_EQ(Owns(skin->Key), forSale || owned);
    if (!forSale) continue;
    EXPECT_EQ(OnDisk().Equipment->Characters[0].Skin, skin->Key);
    EXPECT_TRUE(Shows(card + "/Equipped") && Shows(card + "/Selected") && Shows(card + "/Bought"));
  }

  ItemsRepository::Availability->Buy(Item("Skin_Night"));  // as a reward does
  // The skin came without a purchase, so it is owned but not worn until Equip is tapped.
  Touch(Card(SkinList, "Skin_Night")), Touch(SkinControls + "Purchased/Equip");
  EXPECT_TRUE(Shows(SkinControls + "Purchased/Equipped"));
  Touch(Skins + "Back");
  EXPECT_TRUE(WearsSkin("Skin_Night"));
}

}  // namespace
