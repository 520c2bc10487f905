/*
 * Goes through the item definitions in content and collects a message for each rule that one
 * breaks. It first gathers what the items are compared with: the files that the catalogue lists,
 * and the soldier's animator. Each item then passes the checks on its listing and key, those of
 * its class, and those of its upgrade table. No finding ends the run, so one call reports the
 * faults of all items together.
 */
#include "items/catalogue/CatalogueCheck.h"

#include <set>

#include "engine/animation/AnimatorController.h"
#include "engine/data/Assets.h"
#include "items/carried/Charm.h"
#include "items/carried/OutfitItem.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "weapons/base/Weapon.h"
#include "weapons/base/WeaponDataSO.h"

using engine::Assets;

std::vector<std::string> CheckCatalogue() {
  std::vector<std::string> found;
  std::set<std::string_view> listed;
  if (const auto* catalogue = Assets::Load<ItemsListSO>(ItemsRepository::DefaultItemsDatabase))
    for (const ItemsListSO::Entry& entry : catalogue->Items) listed.insert(entry.File);

  const auto* soldier = Assets::Load<engine::AnimatorController>("animators/soldier");
  std::map<std::string_view, const ItemDataSO*> known;  // by their own keys
  for (const std::string& file : Assets::Keys(engine::IdOf<DataAsset>())) {
    // Only files below "items/" are loaded; one that holds another class of asset, such as an
    // upgrade table, fails the cast and is passed over.
    const auto* item = file.starts_with("items/") ? dynamic_cast<ItemDataSO*>(Assets::Load<DataAsset>(file)) : nullptr;
    if (!item) continue;
    auto refuse = [&](std::string_view member, std::string_view fault) {
      found.push_back(Assets::FaultAt(*item, member, fault));
    };
    if (!listed.contains(file)) refuse("Key", "the game doesn't know it: name it in content/data/ItemsDatabase.json");
    // The first item with a key keeps its place in the map, so each later one is reported against
    // that first file. DataAsset::Key is the file's key, item->Key the item's own.
    if (const auto [other, isNew] = known.emplace(item->Key, item); !isNew)
      refuse("Key", format("{} has the Key \"{}\" already", other->second->DataAsset::Key, item->Key));

    const Object* prefab = item->Prefab.Get();
    if (auto* weapon = dynamic_cast<const WeaponDataSO*>(item)) {
      if (weapon->AllowedSlot == EquipmentSlotTypes::None) refuse("Key", "a weapon needs an AllowedSlot");
      if (prefab && !prefab->Get<Weapon>())
        refuse("Prefab", "a weapon's Prefab is a template of content/templates/weapons");
      // Without the soldier's animator held stays null, and the state names go unchecked.
      if (const Weapon* held = prefab && soldier ? prefab->Get<Weapon>() : nullptr)
        for (const std::string& state : {held->RecoilTypeName, held->ReloadAnimation})
          if (soldier->FindState(engine::HashOf(state)) < 0)
            refuse("Prefab",
                   format("its soldier would play \"{}\", which content/data/animators/soldier.json lacks", state));
    } else if (auto* outfit = dynamic_cast<const OutfitDataSO*>(item)) {
      if (outfit->OutfitType == OutfitTypes::None) refuse("Key", "an outfit needs an OutfitType");
      if (prefab && !prefab->Get<OutfitItem>())
        refuse("Prefab", "an outfit's Prefab is a template of content/templates/outfits");
    } else if (const bool hangs = prefab && prefab->Get<CharmObject>(); hangs != item->Key.starts_with("Charm_")) {
      // Reached only when prefab and key disagree: a charm's prefab under the key "Hat_1" faults
      // the Key, while "Charm_Fox" without such a prefab faults the Prefab.
      if (hangs) refuse("Key", "a charm's Key begins with \"Charm_\"");
      else refuse("Prefab", "a charm's Prefab is a template of content/templates/charms");
    }
    // With 5 Stages, a parameter may have 5 values, a single one or none; 3 are reported. The
    // fault is placed in the table, not in the item.
    if (const UpgradeTableSO* table = item->Upgrades.UpgradeTable.Get())
      for (const UpgradeableParameter& parameter : table->Parameters)
        if (parameter.Items.size() > 1 && parameter.Items.size() != table->Stages.size())
          found.push_back(Assets::FaultAt(
              *table, "Parameters",
              format("{} has {} values for {} Stages", parameter.PPKey, parameter.Items.size(), table->Stages.size())));
  }
  return found;
}
