/*
 * Pins down the text in which a player is stored. The test makes a few changes to a new player and
 * then looks for the expected stretches of JSON in the saved entry, one after the other.
 */
#include "engine/data/Preferences.h"
#include "tests/items/Profile.h"

namespace {

// Stored games depend on every name and on their order.
TEST(Save, OfANewPlayerHasItsExactForm) {
  LoadCatalogue();
  Profile profile;
  // Without these three changes the lists of charms, item states and purchases would be empty, and
  // the form of their entries would go unchecked.
  profile.Equipment->SetCharm("Weapon_Rifle", "Charm_Bear");
  ItemsRepository::Availability->SetVisible(Item("Weapon_Flamer"), true);
  ItemsRepository::Availability->Buy(Item("Outfit_Mask"));
  std::string saved = Preferences::GetText("user_data");
  std::string_view parts[] = {
      R"("SchemaVersion":2,"Wallet":{"Currencies":[{"Id":"money","Value":500},{"Id":"gold","Value":10}]},"Stats":{"Expirience":0},)",
      R"("Equipment":{"SelectedCharacter":0,"Characters":[{"Key":"","SlotSidearm":"","SlotMain":"Weapon_Rifle","SlotSniper":"","SlotSpecial":"",)"
      R"("SlotThrowable1":"Weapon_Grenade","SlotThrowable2":"","SlotUtility1":"UsageItem_AIDKit","SlotUtility2":"",)"
      R"("EquipHead":"","EquipBody":"Outfit_Vest","EquipPants":"","EquipBoots":"","Skin":"Skin_Green"},)",
      R"("ItemCounts":[{"ItemKey":"Weapon_Grenade","Count":3},{"ItemKey":"UsageItem_AIDKit","Count":2}],)"
      R"("EquippedCharmByItem":[{"ItemKey":"Weapon_Rifle","CharmKey":"Charm_Bear"}]},)",
      R"("Purchases":{"Items":["Outfit_Mask"]},"ItemsState":{"Items":[{"Key":"Weapon_Flamer","IsUnlocked":false,"IsVisible":true,"UpgradeLevel":0}]},)"
      R"("Achievements":{"Stats":[],"Achievements":[]},"BattlePass":{"Key":"Season_1","ExistsPoints":0,"ClaimedRewards":[]},"Energy":null,)",
  };
  size_t at = 0;
  for (std::string_view part : parts) {
    // Each search begins where the last part ended, so the order counts, while text between the
    // parts may vary.
    size_t found = saved.find(part, at);
    ASSERT_NE(found, std::string::npos) << part << "\nin " << saved;
    at = found + part.size();
  }
}

}  // namespace
