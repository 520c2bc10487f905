#include "Game.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementsHooks.h"
#include "progression/achievements/AchievementsSystem.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/LootboxDataSO.h"
#include "progression/chains/RewardSequenceHandler.h"
#include "progression/daily/DailyMissionsManager.h"
#include "progression/homebase/DogBot.h"
#include "progression/levelend/DynamicRewardModules.h"
#include "progression/notifications/NextDayPushes.h"
#include "progression/offers/SpecialOfferDialog.h"
#include "progression/offers/SpecialOfferViews.h"

void RegisterProgression() {
  using namespace BattlePassModule;
  Types::Add<CaseSlotView, CaseStorageController, CasePopup, CasePopupStartOpening, CasePopupUnlocking,
             OpenLootboxScreen>();
  Types::Add<AchievementDataSO, AchievementsListSO, AchievementsTrigger, HBotAchievements, AchievementsListener>();
  Types::Add<BattlePassDataSO, BattlePassItemSO, DailyMissionsCollectionSO, DailyMissionRefSO, LootboxDataSO>();
  Types::Add<AchievementsSystem, BattlePassManager, DailyMissionsManager>();
  Types::Add<RewardSequenceConfigSO, RewardSequenceHandler, Watchdog_RewardSequence>();
  Types::Add<DynamicRewardModule, DynamicRewardModule_Manual, DynamicRewardModule_Kills,
             DynamicRewardModule_Headshots>();
  Types::Add<SpecialOfferDialog, SpecialOfferDialog_VideoReward, SpecialOfferCloseButtonController>();
  Types::Add<SpecialOfferRandomCharmDialog, SpecialOfferWeaponItem, DogBot>();
  Types::Add<PushNotificationDataSO, PushNotificationsController, NextDayPushes>();
}
