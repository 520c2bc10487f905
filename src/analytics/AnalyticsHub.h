#pragma once

#include <map>

#include "analytics/framework/IAnalytics.h"

class ItemDataSO;
class UserAnalytics;
namespace GamePurchases {
struct TransactionData;
}

// The one place through which the game reports what players do; the listeners in game/ call most of it. Nothing here
// throws: a service that is missing or fails costs that one event. Operations are called as their events are.
class AnalyticsHub : public Component {
 public:
  Ref<UserAnalytics> User;

  void Initialize();  // as the last step of the start-up

  // --- to one service ---
  static void SendEvent_Velotrace(const std::string& eventName, EventProperties properties);
  static void SendEvent_AppMetrica(const std::string& eventName, EventProperties properties);
  static void SendEvent_AppMetrica(const std::string& eventName, const std::string& placement = "");
  static void SendEvent_AppsFlyer(const std::string& eventName);

  // The player's groups by "service$test". While there are some, what is sent to AppMetrica from here carries them.
  using AbProperties = std::map<std::string, std::string>;
  static constexpr std::string_view AbPropertiesKey = "ab_properties";
  static inline AbProperties AppMetricaAbProperties;
  static void SetAppMetricaAbProperties(AbProperties properties) { AppMetricaAbProperties = std::move(properties); }
  static void RemoveAppMetricaAbProperties() { AppMetricaAbProperties.clear(); }

  // --- how far he gets ---
  static void game_ready();  // he sees the game
  struct Level {
    int GlobalLevelIndex = 0;
    int LevelNumber = 0;  // within its mission, from 1; it goes on counting when the mission is played again
    std::string LevelName, MissionKey;
  };
  struct Attempt {
    int LevelTime = 0;  // seconds
    int DamageTaken = 0;
    float PlayerHpStart = 0;
    int MedkitUsedCount = 0;
  };
  static void game_start_level(const Level& level);
  static void game_complete_level(const Level& level, const Attempt& attempt);
  static void game_fail_level(const Level& level, const Attempt& attempt);
  static void game_quit_level(const Level& level, const Attempt& attempt);
  static void af_level_achieved(int globalLevelIndex);  // only every fifth from 25 on
  static void sidemission_click(const std::string& missionKey, const std::string& levelName);
  static void EnemyThrowedGrenade() { SendEvent_AppMetrica("EnemyThrowedGrenade"); }
  static void PlayerKilledGrenade() { SendEvent_AppMetrica("PlayerKilledGrenade"); }

  // --- what he earns and buys ---
  static void virtual_currency_earn(const GamePurchases::TransactionData& transaction);
  static void virtual_currency_spend(const GamePurchases::TransactionData& transaction);
  // After the upgrade, as in update_weapon(gun, "upgrade", "buy", "weapon_dialog").
  static void update_equipment(const ItemDataSO& outfit, std::string_view updateType, std::string_view how,
                               std::string_view source);
  static void update_weapon(const ItemDataSO& weapon, std::string_view updateType, std::string_view how,
                            std::string_view source);
  static void AchievementReward(const std::string& achievementId) {
    SendEvent_AppMetrica("AchievementReward", achievementId);
  }
  static void Purchase(const std::string& itemKey) { SendEvent_AppMetrica("Purchase", itemKey); }

  static void Describe(Type<AnalyticsHub>& type);

 private:
  void OnSceneLoaded(engine::Scene* scene);
};
