/*
 * Turns what happens in the game into named events with properties and hands them to the analytics
 * services. The event methods build the properties; the SendEvent methods look up their service at
 * each call and pass both on to SendTo, which guards the sending. The start and end of a level and
 * the game's readiness go through CommonEvents instead, the levels additionally to AppMetrica. The
 * shared state is the map of test groups, which is added to AppMetrica events on their way
 * through. Initialize must have run for the readiness to be reported by itself.
 */
#include "analytics/AnalyticsHub.h"

#include "analytics/appsflyer/IAppsFlyerAnalytics.h"
#include "analytics/framework/Guarded.h"
#include "analytics/game/UserAnalytics.h"
#include "analytics/gameevents/CommonEvents.h"
#include "analytics/providers/AppMetricaAnalyticsService.h"
#include "analytics/velotrace/VelotraceService.h"
#include "items/catalogue/ItemDataSO.h"
#include "items/wallet/TransactionData.h"
#include "missions/campaign/LocationsService.h"
#include "missions/loading/SceneLoaderController.h"

using GamePurchases::TransactionData;
using Members = engine::Value::Members;

namespace {

// Where the SDK hasn't been started, as in a scene that is opened by itself, a missing service is no error.
void SendTo(IAnalytics* service, std::string_view serviceName, const std::string& eventName,
            EventProperties properties) {
  if (service) Guarded([&] { service->SendEvent(eventName, std::move(properties), {}, false); });
  else if (Tessaro::IsInitialized()) Log::Error(format("{} is not sent: there is no {}", eventName, serviceName));
}

// Shared by won, failed and quit levels, so a key renamed here changes in the reports of all
// three.
Members CreateLevelCustomParameters(const AnalyticsHub::Attempt& attempt) {
  return {{"damage_taken", attempt.DamageTaken},
          {"player_hp_start", attempt.PlayerHpStart},
          {"medkit_used_count", attempt.MedkitUsedCount}};
}

// The mission's key becomes part of the event's name: "game_fail_level" and a key "depot" give
// "game_fail_leveldepot". The number sent is the one within the mission, not the global index.
void SendLevelOfMission(std::string_view prefix, const AnalyticsHub::Level& level) {
  AnalyticsHub::SendEvent_AppMetrica(format("{}{}", prefix, level.MissionKey),
                                     Members{{"level_number", level.LevelNumber}});
}

void SendLevelEnd(const AnalyticsHub::Level& level, const AnalyticsHub::Attempt& attempt, bool isWin) {
  // Guarded apart from the second report, so that a failure in CommonEvents doesn't cost
  // AppMetrica its event.
  Guarded([&] {
    CommonEvents::NotifyLevelCompleted(
        LevelAnalyticsParams(level.GlobalLevelIndex, level.LevelName).WithTime(attempt.LevelTime), isWin,
        CommonEvents::Custom().Add(CreateLevelCustomParameters(attempt), AnalyticsServicesMask::All));
  });
  SendLevelOfMission(isWin ? "game_complete_level" : "game_fail_level", level);
}

void SendUpdate(const std::string& eventName, const ItemDataSO& item, std::string_view updateType, std::string_view how,
                std::string_view source) {
  // SendTo's own guard begins only after the properties are built, so this one covers reading the
  // item's upgrades and the level index. The upgrade has already happened by now: "level" is the
  // new index, "level_before" the one it came from.
  Guarded([&] {
    AnalyticsHub::SendEvent_Velotrace(eventName, Members{{"name", item.Key},
                                                         {"update", updateType},
                                                         {"level", item.Upgrades.GetUpgradeIndex(&item)},
                                                         {"level_before", item.Upgrades.GetUpgradeIndexPrev(&item)},
                                                         {"how", how},
                                                         {"source", source},
                                                         {"level_number", LocationsService::GetGlobalLevelIndex()}});
  });
}

// A transaction holds the balance before it.
int BalanceAfter(const TransactionData& transaction, int64_t change) {
  // A balance of 100 gives 150 after earning 50, and 0 rather than -20 after spending 120. A sum
  // beyond the largest int stays at that int.
  return std::max(AddCapped(transaction.CurrentValue, change), 0);
}

}  // namespace

void AnalyticsHub::Describe(Type<AnalyticsHub>& type) { type.Field("User", &AnalyticsHub::User); }

void AnalyticsHub::Initialize() {
  // User has to be set by now, as it is used without a check.
  User->Initialize();
  Scenes::Loaded.Add(this, &AnalyticsHub::OnSceneLoaded);
}

void AnalyticsHub::OnSceneLoaded(engine::Scene* scene) {
  if (scene->Name != SceneLoaderContext::NextSceneName) return;  // it only leads there, as after a restart
  // Stops listening at the first scene that counts, so later scene changes don't report the game
  // as ready again. Scenes passed over above leave the listener in place.
  Scenes::Loaded.Remove(this, &AnalyticsHub::OnSceneLoaded);
  game_ready();
}

// --- to one service ---
void AnalyticsHub::SendEvent_Velotrace(const std::string& eventName, EventProperties properties) {
  SendTo(Tessaro::ServiceLocator().Resolve<VelotraceService>(), "Velotrace", eventName, std::move(properties));
}

void AnalyticsHub::SendEvent_AppMetrica(const std::string& eventName, EventProperties properties) {
  // The groups go in as one nested value, and without groups the key is left out altogether.
  // Events sent through CommonEvents don't pass here and get nothing added.
  if (!AppMetricaAbProperties.empty())
    properties.Set(AbPropertiesKey, Members(AppMetricaAbProperties.begin(), AppMetricaAbProperties.end()));
  SendTo(Tessaro::ServiceLocator().Resolve<AppMetricaAnalyticsService>(), "AppMetrica", eventName,
         std::move(properties));
}

void AnalyticsHub::SendEvent_AppMetrica(const std::string& eventName, const std::string& placement) {
  // An empty placement sends no property instead of a blank one. AchievementReward and Purchase
  // use this overload too, so their id or item key arrives as "placement".
  SendEvent_AppMetrica(eventName, placement.empty() ? Members() : Members{{"placement", placement}});
}

void AnalyticsHub::SendEvent_AppsFlyer(const std::string& eventName) {
  // The service is found by its AppsFlyer interface and cast across to IAnalytics. The cast gives
  // null for a missing service as well as for one that isn't an IAnalytics, and SendTo treats both
  // as missing.
  SendTo(dynamic_cast<IAnalytics*>(Tessaro::ServiceLocator().ResolveInterface<IAppsFlyerAnalytics>()), "AppsFlyer",
         eventName, {});
}

// --- how far he gets ---
void AnalyticsHub::game_ready() {
  Guarded([] { CommonEvents::NotifyGameReady(); });
}

void AnalyticsHub::game_start_level(const Level& level) {
  Guarded([&] { CommonEvents::NotifyLevelStart(LevelAnalyticsParams(level.GlobalLevelIndex, level.LevelName)); });
  SendLevelOfMission("game_start_level_", level);  // reports rely on this one having an underscore, and the others none
}

void AnalyticsHub::game_complete_level(const Level& level, const Attempt& attempt) {
  SendLevelEnd(level, attempt, true);
}

void AnalyticsHub::game_fail_level(const Level& level, const Attempt& attempt) { SendLevelEnd(level, attempt, false); }

void AnalyticsHub::game_quit_level(const Level& level, const Attempt& attempt) {
  Members properties = CreateLevelCustomParameters(attempt);
  // Here "level_number" is the global index, as in the other Velotrace events, while
  // SendLevelOfMission sends the number within the mission under the same key.
  properties.insert(properties.begin(), {{"level_number", level.GlobalLevelIndex}, {"level_name", level.LevelName}});
  SendEvent_Velotrace("game_quit_level", std::move(properties));
}

void AnalyticsHub::af_level_achieved(int globalLevelIndex) {
  // 20 is a multiple of five but too low, 26 is no multiple; 25 sends "af_level_achieved25" and 30
  // "af_level_achieved30". The number is part of the name, and no properties go along.
  if (globalLevelIndex > 24 && globalLevelIndex % 5 == 0)
    SendEvent_AppsFlyer(format("af_level_achieved{}", globalLevelIndex));
}

void AnalyticsHub::sidemission_click(const std::string& missionKey, const std::string& levelName) {
  SendEvent_AppMetrica("sidemission_click", Members{{"mission_key", missionKey}, {"level_name", levelName}});
}

// --- what he earns and buys ---
void AnalyticsHub::virtual_currency_earn(const TransactionData& transaction) {
  SendEvent_Velotrace("virtual_currency_earn", Members{{"name", transaction.CurrencyType},
                                                       {"placement", transaction.Source},
                                                       {"current_value", BalanceAfter(transaction, transaction.Value)},
                                                       {"value", transaction.Value},
                                                       {"level_number", LocationsService::GetGlobalLevelIndex()}});
  // AppMetrica gets the same transaction under other keys, "currency" and "amount" for "name" and
  // "value", and without the balance.
  SendEvent_AppMetrica("currency_earn", Members{{"placement", transaction.Source},
                                                {"currency", transaction.CurrencyType},
                                                {"amount", transaction.Value}});
}

void AnalyticsHub::virtual_currency_spend(const TransactionData& transaction) {
  // The value is widened before it is negated, because the smallest int has no positive
  // counterpart in 32 bits.
  SendEvent_Velotrace("virtual_currency_spend",
                      Members{{"name", transaction.CurrencyType},
                              {"product", transaction.Product},
                              {"action", transaction.Action},
                              {"current_value", BalanceAfter(transaction, -int64_t(transaction.Value))},
                              {"value", transaction.Value},
                              {"level_number", LocationsService::GetGlobalLevelIndex()}});
  SendEvent_AppMetrica(
      "currency_spend",
      Members{{"product", transaction.Product}, {"currency", transaction.CurrencyType}, {"amount", transaction.Value}});
}

void AnalyticsHub::update_equipment(const ItemDataSO& outfit, std::string_view updateType, std::string_view how,
                                    std::string_view source) {
  SendUpdate("update_equipment", outfit, updateType, how, source);
}

void AnalyticsHub::update_weapon(const ItemDataSO& weapon, std::string_view updateType, std::string_view how,
                                 std::string_view source) {
  SendUpdate("update_weapon", weapon, updateType, how, source);
}
