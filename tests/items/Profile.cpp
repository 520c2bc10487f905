/*
 * Writes a small catalogue into a content folder of the tests' own, loads it, and builds a
 * player's profile on top of it. The catalogue has to be written before a Profile is made, since
 * Start loads its configs from there. Start creates the storage first, hands it to the modules,
 * and calls Init on the profile once they are all attached. Restart tears this down and runs Start
 * again over the same preferences folder.
 */
#include "tests/items/Profile.h"

#include <fstream>

#include "core/save/AppDataMigrations.h"
#include "core/save/PlayerPrefsDataStorage.h"
#include "engine/data/Assets.h"
#include "engine/data/Preferences.h"
#include "items/catalogue/VariableType.h"

namespace {

// Lies inside the preferences folder, so the content stays apart from the project's own.
std::filesystem::path ContentFolder() { return Preferences::Folder() / "content"; }

// Pairs of a key, which is the path below data without its ending, and the JSON to store there.
// Entries refer to each other by these keys, so renaming one means changing its users: rifle and
// carbine share one upgrade table, mask and vest another. Some entries are odd on purpose and
// tests may count on them: the empty place in the item list, a twin with the rifle's Key, and a
// rarity whose colour can't be read. LedgerTest repeats the started counts, 3 grenades and 2
// medkits, so change both together.
constexpr std::pair<std::string_view, std::string_view> Catalogue[] = {
    {"ItemsDatabase", R"({ "type": "ItemsListSO",
      "Items": [ "rifle", "carbine", "", "flamer", "grenade", "medkit", "mask", "vest", "skin", "charm", "twin" ] })"},
    {"rifle", R"({ "type": "WeaponDataSO", "Key": "Weapon_Rifle", "AllowedSlot": "Main",
      "ShopData": { "Name": "RIFLE", "RarityType": "RARE", "Price": { "Type": "Money", "Value": 300 } },
      "Upgrades": { "UpgradeTable": "upgrades/rifle" } })"},
    {"carbine", R"({ "type": "WeaponDataSO", "Key": "Weapon_Carbine", "AllowedSlot": "Main",
      "ShopData": { "Price": { "Type": "Gold", "Value": 4 }, "UnlockLocationIndex": 1 },
      "Upgrades": { "UpgradeTable": "upgrades/rifle" } })"},
    {"flamer", R"({ "type": "WeaponDataSO", "Key": "Weapon_Flamer", "AllowedSlot": "Special", "IsFireType": true,
      "ShopData": { "Price": { "Type": "Money", "Value": 150 }, "States": "CanBeHidden|CanBeLocked" },
      "Upgrades": { "UpgradeTable": "upgrades/flame" } })"},
    {"grenade", R"({ "type": "WeaponDataSO", "Key": "Weapon_Grenade", "AllowedSlot": "Throwable1",
      "ShopData": { "Price": { "Type": "Money", "Value": 20 } } })"},
    {"medkit", R"({ "type": "ItemDataSO", "Key": "UsageItem_AIDKit",
      "StaticParameters": [ { "Key": "Heal", "ValueI": 50 }, { "Key": "Speed", "ValueType": "Float", "ValueF": 0.5 } ],
      "ShopData": { "Price": { "Type": "Money", "Value": 15 } } })"},
    {"mask", R"({ "type": "OutfitDataSO", "Key": "Outfit_Mask", "OutfitType": "Headgear", "Armor": "armor",
      "StaticParameters": [ { "Key": "GasFilter" } ], "ShopData": { "Price": { "Type": "Money", "Value": 80 } },
      "Upgrades": { "UpgradeTable": "upgrades/cloth" } })"},
    {"vest", R"({ "type": "OutfitDataSO", "Key": "Outfit_Vest", "OutfitType": "BodyArmor",
      "ShopData": { "Price": { "Type": "Money", "Value": 90 } }, "Upgrades": { "UpgradeTable": "upgrades/cloth" } })"},
    {"skin", R"({ "type": "ClothSkinDataSO", "Key": "Skin_Green", "ShopData": { "States": "AlwaysPurchased" } })"},
    {"charm", R"({ "type": "ItemDataSO", "Key": "Charm_Bear",
      "ShopData": { "Price": { "Type": "Gold", "Value": 2 } } })"},
    {"twin", R"({ "type": "ItemDataSO", "Key": "Weapon_Rifle" })"},  // by mistake

    {"upgrades/rifle", R"({ "type": "UpgradeTableSO",
      "Stages": [ {}, { "Prices": [ { "Type": "Money", "Value": 100 } ] },
                  { "Prices": [ { "Type": "Gold", "Value": 1 }, { "Type": "Money", "Value": 250 } ] } ],
      "Parameters": [ { "PPKey": "Damage", "Items": [25, 30, 40] }, { "PPKey": "FireRate", "Items": [600] },
                      { "PPKey": "Ammo", "Items": [30] }, { "PPKey": "AmmoReserve", "Items": [5] } ] })"},
    {"upgrades/flame", R"({ "type": "UpgradeTableSO",
      "Parameters": [ { "PPKey": "FireIntensity", "ValueType": "Float", "Items": [3, 4.5] },
                      { "PPKey": "Ammo", "Items": [ { "ValueI": 5 } ] }, { "PPKey": "AmmoReserve", "Items": [-1] },
                      { "PPKey": "Note", "ValueType": "String", "Items": ["hot"] } ] })"},
    {"upgrades/cloth", R"({ "type": "UpgradeTableSO",
      "Stages": [ {}, { "Prices": [ { "Type": "Money", "Value": 60 } ] } ],
      "Parameters": [ { "PPKey": "Health", "Items": [10, 25] } ] })"},
    {"armor", R"({ "type": "ArmorDataSO", "AbsorptionTable": "armor-table" })"},
    {"armor-table", R"({ "type": "ArmorAbsorptionTableSO",
      "Items": [ { "DamageType": "fire", "AbsorptionValue": 0.25 }, { "DamageType": "gas", "AbsorptionValue": 1.5 } ] })"},
    {"ItemsRarityConfig", R"({ "type": "ItemRarityConfigSO",
      "Items": [ { "Type": "COMMON", "HEXColor": "#F00" }, { "Type": "RARE", "HEXColor": "#00FF0080" },
                 { "Type": "ELITE", "HEXColor": "no colour" } ] })"},

    {"equipment", R"({ "type": "PlayerEquipmentConfigSO",
      "CharacterDefinitions": [ { "Key": "Soldier", "SlotMain": "rifle", "SlotThrowable1": "grenade",
                                  "SlotUtility1": "medkit", "EquipBody": "vest", "Skin": "skin" },
                                { "Key": "Guard" } ],
      "StartedItems": [ { "Item": "grenade", "Count": 3 }, { "Item": "medkit", "Count": 2 } ] })"},
    {"levels", R"({ "type": "UserLevelsDataSO",
      "Levels": [ { "Experience": 100 }, { "Experience": 200 }, { "Experience": 300 } ] })"},
    {"season", R"({ "type": "BattlePassDataSO", "DefaultData": { "Key": "Season_1" }, "Items": [ "tier" ] })"},
    {"tier", R"({ "type": "BattlePassItemSO", "Key": "Tier_1", "RequiredPoints": 10 })"},
    {"days", R"({ "type": "DailyMissionsCollectionSO", "Groups": [ { "Missions": [ "day" ] } ] })"},
    {"day", R"({ "type": "DailyMissionRefSO", "ReferenceKey": "Day_Kill", "ProgressKey": "dm_kill" })"},
};

// Takes the same keys as WriteContent: "levels" is the file data/levels.json.
template <class T>
T* Load(std::string_view key) {
  return Assets::Load<T>(key);
}

}  // namespace

void WriteContent(std::string_view key, std::string_view json) {
  std::filesystem::path file = ContentFolder() / "data" / (std::string(key) + ".json");
  // A key may contain folders: "upgrades/rifle" needs data/upgrades to exist before the stream can
  // create its file.
  std::filesystem::create_directories(file.parent_path());
  // The stream is a temporary, so the file is written out and closed before Assets is pointed at
  // the folder.
  std::ofstream(file) << json;
  Assets::SetRoot(ContentFolder());
}

void WriteCatalogue() {
  for (auto [key, json] : Catalogue) WriteContent(key, json);
}

// Loading goes on over several frames, so this runs them until the repository is Ready. The limit
// of 100 keeps a load that never gets there from hanging the tests.
void LoadCatalogue() {
  WriteCatalogue();
  Scenes::Open("{}");
  ItemsRepository::InitDefault(Object::Create("Loader")->Add<VariableType>(), [](bool loaded) { EXPECT_TRUE(loaded); });
  for (int i = 0; i < 100 && ItemsRepository::State != ItemsRepository::States::Ready; ++i) Frame::Run();
}

// A key that isn't found fails the test and names the key, but doesn't stop it.
ItemDataSO* Item(std::string_view key) {
  Ref<ItemDataSO> item;
  EXPECT_TRUE(ItemsRepository::GetFromKey(key, item)) << key;
  return item.Get();
}

// Serves both the first start and each restart, so it sets every Ref and static pointer anew;
// pointers taken from an earlier start must not be used after it.
void Profile::Start() {
  Scenes::Open("{}");
  Object* root = Object::Create("Profile");
  // The profile owns the storage, while the modules below get a plain pointer to it, so it has to
  // outlive them.
  Storage = std::make_unique<AppDataStorage>(std::make_unique<PlayerPrefsDataStorage<AppData>>("user_data"));
  // The data is read and migrated before any module gets to see it.
  Storage->Load(&AppDataMigrations::Migrate);

  // Instance is static and would still refer to the context of the last start.
  AppContext::Instance = root->Add<AppContext>();
  AppContext::Instance->UserStorage = Storage.get();
  AppContext::Instance->Purchases = Purchases = root->Add<Vask::PurchasesSystem::PurchasesManager>();
  // The purchases need their storage before the availability service is built upon them.
  Purchases->Init(std::make_unique<Vask::PurchasesSystem::PurchasesAppDataStorage>(Storage.get()));
  ItemsRepository::InitAvailability(Storage.get(), Purchases.Get());

  auto* profile = root->Add<UserData>();
  AppContext::Instance->UserDataModule = profile;
  profile->Stats = Stats = root->Add<UserStats>();
  Stats->LevelsData = Load<UserLevelsDataSO>("levels");
  profile->Wallet = Wallet = root->Add<GamePurchases::WalletManager>();
  // What a new player begins with; it has to be set before Init. LedgerTest starts its books with
  // the same 500 and 10.
  Wallet->StartValues = {{GamePurchases::CurrencyTypes::Money, 500}, {GamePurchases::CurrencyTypes::Gold, 10}};
  profile->Equipment = Equipment = root->Add<PlayerEquipment>();
  Equipment->Config = Load<PlayerEquipmentConfigSO>("equipment");
  AchievementsSystem::Initialized = false;  // as in a new process
  profile->Achievements = root->Add<AchievementsSystem>();
  profile->GetBattlePassManager = BattlePass = root->Add<BattlePassModule::BattlePassManager>();
  BattlePass->BattlePassConfig = Load<BattlePassModule::BattlePassDataSO>("season");
  profile->GetDailyMissionsManager = root->Add<DailyMissionsManager>();
  profile->GetDailyMissionsManager->MissionsReferenceCollection = Load<DailyMissionsCollectionSO>("days");
  profile->Energy = Energy = root->Add<Brakkel::Energy::EnergySystem>();
  // Comes last, when each module is in place and has its config.
  profile->Init(Storage.get());
}

void Profile::Restart() {
  // The scene goes before the storage, because its modules still hold pointers to it.
  Scenes::Close();
  Storage = nullptr;
  // Opens the same folder again, so that the new start finds what the old one stored there.
  Preferences::Open(Preferences::Folder());
  Start();
}
