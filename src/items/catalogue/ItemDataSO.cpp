/*
 * Finds an item's fixed values and attached assets by key, and ties the fields of items and their
 * shop data to the names that content uses. Both kinds of lookup run through FindKey, and the Try
 * forms wrap the Get forms. An item read without a key is reported once it is loaded. The rarity
 * colour isn't stored with the item but fetched from the configuration that ItemsRepository holds.
 */
#include "items/catalogue/ItemDataSO.h"

#include <algorithm>

#include "engine/data/Problems.h"
#include "items/catalogue/ItemRarityConfigSO.h"
#include "items/catalogue/ItemsRepository.h"

namespace {

// Searches from the front, so the first of several equal keys wins. The result points into the
// vector and is good only until that vector changes.
template <class T>
const T* FindKey(const std::vector<T>& entries, std::string_view key) {
  auto found = std::find_if(entries.begin(), entries.end(), [&](const T& entry) { return entry.Key == key; });
  return found == entries.end() ? nullptr : &*found;
}

}  // namespace

const StaticParameter* ItemDataSO::GetStaticParameter(std::string_view key) const {
  return FindKey(StaticParameters, key);
}

bool ItemDataSO::TryGetStaticParameter(std::string_view key, const StaticParameter*& parameter) const {
  // Assigns and tests in one step, so a miss also overwrites the caller's pointer with null.
  return (parameter = GetStaticParameter(key));
}

const StaticData* ItemDataSO::GetStaticData(std::string_view key) const { return FindKey(StaticData, key); }

// The leading :: is needed because the member StaticData hides the type of that name inside the
// class.
bool ItemDataSO::TryGetStaticData(std::string_view key, const ::StaticData*& data) const {
  return (data = GetStaticData(key));
}

void ItemDataSO::OnLoaded() {
  if (!Key.empty()) return;
  // The item's own Key hides the one inherited from Asset, which names the file and is wanted for
  // the message.
  const std::string& file = Asset::Key;
  engine::Problems(format("content/data/{}.json", file)).Add(0, "the item has no \"Key\": nobody can own it");
}

Color ItemShopData::GetRarityColor() const {
  // Until the repository has loaded its rarities there is no configuration, and every item shows
  // white.
  const ItemRarityConfigSO* config = ItemsRepository::GetRarityConfig();
  return config ? config->GetColor(RarityType) : Color::White;
}

void ItemShopData::Describe(Type<ItemShopData>& type) {
  type.Field("IsActive", &ItemShopData::IsActive);
  type.Field("Name", &ItemShopData::Name);
  type.Field("Icon", &ItemShopData::Icon);
  type.Field("Description", &ItemShopData::Description);
  type.Field("RarityType", &ItemShopData::RarityType);
  type.Field("Price", &ItemShopData::Price);
  type.Field("UnlockPrice", &ItemShopData::UnlockPrice);
  type.Field("IsVip", &ItemShopData::IsVip);
  type.Field("UnlockLocationIndex", &ItemShopData::UnlockLocationIndex);
  type.Field("States", &ItemShopData::States);
  type.Field("CustomShopView", &ItemShopData::CustomShopView);
}

void StaticParameter::Describe(Type<StaticParameter>& type) {
  type.Field("Key", &StaticParameter::Key);
  type.Field("ValueType", &StaticParameter::ValueType);
  type.Field("ValueI", &StaticParameter::ValueI);
  type.Field("ValueF", &StaticParameter::ValueF);
  type.Field("ValueS", &StaticParameter::ValueS);
}

void StaticData::Describe(Type<StaticData>& type) {
  type.Field("Key", &StaticData::Key);
  type.Field("Value", &StaticData::Value);
}

void ItemDataSO::Describe(Type<ItemDataSO>& type) {
  // Takes in the base's fields as well; the classes derived from this one do the same with
  // ItemDataSO.
  type.Base<DataAsset>();
  type.Field("Key", &ItemDataSO::Key);
  type.Field("Icon", &ItemDataSO::Icon);
  type.Field("Prefab", &ItemDataSO::Prefab);
  type.Field("StaticParameters", &ItemDataSO::StaticParameters);
  type.Field("StaticData", &ItemDataSO::StaticData);
  type.Field("ShopData", &ItemDataSO::ShopData);
  type.Field("Upgrades", &ItemDataSO::Upgrades);
}
