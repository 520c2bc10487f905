/*
 * Loads the game's items once and answers lookups by key, class or beginning of key. Init starts a
 * routine that reads the list, then the rarity colours, then the items in slices spread over
 * frames. State guards against a second run and tells whether the catalogue is whole. The lookups
 * read the same shared Catalogue, so they find nothing before loading and only part of the items
 * during it. InitAvailability is a separate step that sets up the service for what the player has.
 */
#include "items/catalogue/ItemsRepository.h"

#include <algorithm>
#include <unordered_map>

#include "items/catalogue/ItemRarityConfigSO.h"
#include "items/ownership/IPurchasesManager.h"
#include "items/ownership/ItemAvailabilityService.h"

ItemsRepository::States ItemsRepository::State = States::None;
Ref<ItemAvailabilityService> ItemsRepository::Availability;

namespace {

struct Catalogue {
  Ref<ItemsListSO> List;
  Ref<ItemRarityConfigSO> Rarities;
  std::vector<Ref<ItemDataSO>> Items;                           // without doubles
  std::unordered_map<std::string_view, Ref<ItemDataSO>> ByKey;  // the keys lie in the items
  std::unique_ptr<ItemAvailabilityService> Availability;
};

Catalogue& TheCatalogue() {
  // Never deleted, so it stays usable while other static objects are being destroyed at exit.
  static auto* catalogue = new Catalogue;
  return *catalogue;
}

template <class T>
T* Loaded(const engine::AssetLoad& load) {
  return dynamic_cast<T*>(load.Result());
}

}  // namespace

void ItemsRepository::InitDefault(Component* runner, std::function<void(bool)> result) {
  Init(runner, DefaultItemsDatabase, DefaultRarityConfig, DefaultFrameTimeBudget, std::move(result));
}

void ItemsRepository::Init(Component* runner, std::string_view dataResourcePath, std::string_view rarityResourcePath,
                           int frameBudgetMs, std::function<void(bool)> result) {
  if (State == States::Ready) {
    Log::Info("Database allready loaded");
    result(true);
  } else if (State == States::Loading) {
    Log::Info("Database allready loading");
  } else {
    // Set before the routine starts, so that a second call in the meantime doesn't start another.
    State = States::Loading;
    runner->StartRoutine(
        InitAsyncIE(std::string(dataResourcePath), std::string(rarityResourcePath), frameBudgetMs, std::move(result)));
  }
}

// The texts are taken by value because the routine runs on after Init has returned, when the
// caller's views may have ended.
Routine ItemsRepository::InitAsyncIE(std::string dataResourcePath, std::string rarityResourcePath, int frameBudgetMs,
                                     std::function<void(bool)> result) {
  Catalogue& catalogue = TheCatalogue();
  std::shared_ptr<engine::AssetLoad> load = engine::Assets::LoadAsync<ItemsListSO>(dataResourcePath);
  co_await load;
  catalogue.List = Loaded<ItemsListSO>(*load);
  if (!catalogue.List) {
    Log::Error("SourceList not loaded");
    State = States::None;
    result(false);
    co_return;
  }
  load = engine::Assets::LoadAsync<ItemRarityConfigSO>(rarityResourcePath);
  co_await load;
  catalogue.Rarities = Loaded<ItemRarityConfigSO>(*load);
  // Missing colours don't stop the loading: GetRarityColor falls back to white.
  if (!catalogue.Rarities) Log::Error("RarityConfig not loaded");

  // A new attempt after a failed one must begin empty, or the items kept from before would be
  // logged as doubles and left out.
  catalogue.Items.clear();
  catalogue.ByKey.clear();
  // Milliseconds to seconds: 200 gives 0.2. A budget of 0 or less counts as 1 ms.
  double budget = std::max(frameBudgetMs, 1) / 1000.0;
  double sliceStart = Clock::Live();
  bool whole = true;
  for (size_t index = 0; index < catalogue.List->Items.size(); ++index) {
    if (catalogue.List->Items[index].File.empty()) continue;
    Ref<ItemDataSO> item = catalogue.List->Items[index].Get();
    // An unreadable item makes the whole result false, but loading goes on. A double is only
    // logged: the first item keeps the key, and the result can still be true.
    if (!item) whole = false;
    else if (catalogue.ByKey.try_emplace(item->Key, item).second) catalogue.Items.push_back(item);
    else Log::Error(format("Double item key={} index={}", item->Key, index));
    // The time is checked after an item is read, so each slice gets through at least one, and a
    // slow item can overrun the budget.
    if (Clock::Live() - sliceStart >= budget) {
      co_await NextFrame();
      sliceStart = Clock::Live();
    }
  }
  co_await NextFrame();
  // State changes before the callback runs, so that code called from there already sees the
  // outcome.
  State = whole ? States::Ready : States::None;
  result(whole);
}

void ItemsRepository::InitAvailability(Ref<AppDataStorage> storage,
                                       Ref<Vask::PurchasesSystem::IPurchasesManager> purchasesManager) {
  // The old service is disposed of while it still exists; the assignment below destroys it. The
  // catalogue owns the service, and the public Availability only refers to it.
  if (Availability) Availability->Dispose();
  TheCatalogue().Availability = std::make_unique<ItemAvailabilityService>(storage, purchasesManager);
  Availability = TheCatalogue().Availability.get();
}

ItemDataSO* ItemsRepository::Find(std::string_view key) {
  const auto& items = TheCatalogue().ByKey;
  auto found = items.find(key);
  return found == items.end() ? nullptr : found->second.Get();
}

std::vector<ItemDataSO*> ItemsRepository::All() {
  std::vector<ItemDataSO*> all;
  for (const Ref<ItemDataSO>& item : TheCatalogue().Items)
    if (item) all.push_back(item.Get());
  return all;
}

std::vector<ItemDataSO*> ItemsRepository::GetAllFromFilter(std::string_view filter, bool toLower) {
  std::vector<ItemDataSO*> found = All();
  std::erase_if(found, [&](const ItemDataSO* item) {
    // Cuts the key to the filter's length: "Charm_Fox" gives "Charm_" for the filter "Charm_". A
    // key shorter than the filter can't match, and an empty filter keeps every item.
    std::string_view start = std::string_view(item->Key).substr(0, filter.size());
    return toLower ? !engine::EqualsIgnoreCase(start, filter) : start != filter;
  });
  return found;
}

ItemsListSO* ItemsRepository::GetSourceList() { return TheCatalogue().List.Get(); }

ItemRarityConfigSO* ItemsRepository::GetRarityConfig() { return TheCatalogue().Rarities.Get(); }
