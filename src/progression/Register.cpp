#include "Game.h"
#include "progression/AchievementsSystem.h"
#include "progression/BattlePassManager.h"
#include "progression/DailyMissionsManager.h"
#include "progression/LootboxDataSO.h"
#include "progression/NextDayPushes.h"

void RegisterProgression() {
  using namespace BattlePassModule;
  Types::Add<BattlePassDataSO, BattlePassItemSO, DailyMissionsCollectionSO, DailyMissionRefSO, LootboxDataSO>();
  Types::Add<AchievementsSystem, BattlePassManager, DailyMissionsManager>();
  Types::Add<PushNotificationDataSO, PushNotificationsController, NextDayPushes>();
}
