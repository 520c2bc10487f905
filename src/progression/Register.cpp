/*
 * Hands the progression classes to Types::Add, in calls grouped roughly by feature. It runs no
 * game logic and keeps no state: the classes appear only as template arguments, so a renamed or
 * deleted one stops the build here. Some have no header of their own name in the list of includes,
 * SpinWheel and CasesManager among them, and come in through another, so an include that looks
 * unrelated may still be needed.
 */
#include "Game.h"
#include "progression/achievements/AchievementDataSO.h"
#include "progression/achievements/AchievementView.h"
#include "progression/achievements/AchievementsHooks.h"
#include "progression/achievements/AchievementsScreen.h"
#include "progression/achievements/AchievementsSystem.h"
#include "progression/battlepass/BattlePassItemView.h"
#include "progression/battlepass/BattlePassManager.h"
#include "progression/battlepass/BattlePassRewardsScreen.h"
#include "progression/battlepass/BattlePassScreen.h"
#include "progression/cases/CaseSlotPopups.h"
#include "progression/cases/CaseSlotView.h"
#include "progression/cases/CaseStorageController.h"
#include "progression/cases/LootboxDataSO.h"
#include "progression/cases/OpenLootboxScreen.h"
#include "progression/cases/RewardCardView.h"
#include "progression/cases/TakeCaseBlock.h"
#include "progression/cases/WonCases.h"
#include "progression/chains/PrizeWheel.h"
#include "progression/chains/RewardSequenceHandler.h"
#include "progression/chains/VipStoreSequenceView.h"
#include "progression/daily/DailyMissionProgressors.h"
#include "progression/daily/DailyMissionViews.h"
#include "progression/daily/DailyMissionsLevelTracker.h"
#include "progression/daily/DailyMissionsManager.h"
#include "progression/daily/DailyMissionsScreen.h"
#include "progression/daily/DailyMissionsTester.h"
#include "progression/homebase/BaseTutorials.h"
#include "progression/homebase/DogBot.h"
#include "progression/homebase/LockedTank.h"
#include "progression/homebase/MetaBaseController.h"
#include "progression/homebase/MetaBaseModule.h"
#include "progression/homebase/ResearchRoom.h"
#include "progression/homebase/TimeItem.h"
#include "progression/homebase/TimeItemCollector.h"
#include "progression/homebase/UnlockObjectFromDialog.h"
#include "progression/levelend/DynamicRewardModules.h"
#include "progression/notifications/NextDayPushes.h"
#include "progression/offers/OfferCallers.h"
#include "progression/offers/OfferController.h"
#include "progression/offers/SpecialOfferViews.h"
#include "progression/population/DialogPoint.h"
#include "progression/population/PopulationRaySelector.h"
#include "progression/population/ResearchPoint.h"

void RegisterProgression() {
  using namespace BattlePassModule;
  // Add takes any number of classes, ten here and two in a later call. Each state's view is listed
  // by itself beside the plain CaseSlotStateView, so a new state needs an entry of its own.
  Types::Add<CasesManager, CaseStorageController, CaseSlotView, CaseView, CaseSlotStateView, CaseSlotStateView_Free,
             CaseSlotStateView_Locked, CaseSlotStateView_Blocked, CaseSlotStateView_Unlocked,
             CaseSlotStateView_Unlocking>();
  Types::Add<CasePopup, CaseSlotPopup, CasePopupBlocked, CasePopupStartOpening, CasePopupUnlocking, CasePopupReplace>();
  Types::Add<OpenLootboxScreen, CaseOpener, RewardCardView, TakeCaseBlock, WonCases>();
  Types::Add<RewardSequenceItemView, VipStoreSequenceView>();
  // SpinWheelTester, like the daily mission testers further down, is added without any build
  // condition, so it is registered wherever this function is compiled.
  Types::Add<SpinWheelSegmentView, SpinWheelView, SpinWheel, SpinWheelTester, PrizeWheel>();
  Types::Add<AchievementDataSO, AchievementsListSO, AchievementsTrigger, HBotAchievements, AchievementsListener>();
  Types::Add<BattlePassDataSO, BattlePassItemSO, DailyMissionsCollectionSO, DailyMissionRefSO, LootboxDataSO>();
  Types::Add<AchievementsSystem, BattlePassManager, DailyMissionsManager>();
  Types::Add<RewardSequenceConfigSO, RewardSequenceHandler, Watchdog_RewardSequence>();
  Types::Add<DynamicRewardModule, DynamicRewardModule_Manual, DynamicRewardModule_Kills,
             DynamicRewardModule_Headshots>();
  // The grouping is loose: DogBot comes from the homebase folder but is added with the offer
  // classes. Search the whole function before adding a class, as no class is listed twice now.
  Types::Add<SpecialOfferRandomCharmDialog, SpecialOfferWeaponItem, SpecialOfferCloseButtonController, DogBot>();
  Types::Add<PushNotificationDataSO, PushNotificationsController, NextDayPushes>();
  Types::Add<AchievementProgressView, AchievementsScreen, StoryAchievements>();
  Types::Add<RewardView, PremRewardView, BattlePassItemView, BattlePassRewardsScreen>();
  Types::Add<BattlePassScreen, BattlePassOpener, BattlePassNotificator>();
  // The DMProgressor family runs on into the next call. The plain class comes first and the
  // suffixed ones after it, as with the offer controllers, the offer callers and the reward
  // modules below and above.
  Types::Add<DMProgressor, DMProgressor_Kill, DMProgressor_Grenade, DMProgressor_Headshot, DMProgressor_PlayLevel>();
  Types::Add<DMProgressor_UpgradeItem, DMProgressor_WatchAds, DailyMissionProgressor, DailyMissionsLevelTracker>();
  Types::Add<DailyMissionItemPreView, DailyMissionItemView, DailyMissionsScreen, DailyMissionsOpener>();
  Types::Add<DailyMissionsNotificator, DailyMissionsTester, DailyMissionProgressorTest>();
  Types::Add<OfferController, OfferController_Simple, OfferController_ManualAvailable, OfferController_RandomCharm>();
  Types::Add<OfferController_VideoReward, OfferController_Timed, OfferExternalButtonController>();
  Types::Add<OfferCaller, OfferCallerOnLevels>();
  Types::Add<OfferCaller_StartSession, OfferCaller_PerLevel, OfferCaller_PerLevels, OfferCaller_MissionComplete>();
  Types::Add<MetaBaseModule, MetaBaseRenderer, LockedObject, LockedTank, UnlockObjectFromDialog, BaseObjectOffer>();
  // MetaBaseController has to be qualified, since only BattlePassModule is opened above; its
  // neighbours in this call are found without a prefix.
  Types::Add<MetaBase::MetaBaseController, MetaBaseUnlocker, TimeItem, TimeItemCollector, ResearchRoom>();
  Types::Add<SlidesTutorial, UnlockObjectTutorial, UnlockResearchTutorial>();
  Types::Add<BasePopulation::PopulationUnit, BasePopulation::NavMeshUnit, BasePopulation::PopulationManager>();
  Types::Add<BasePopulation::PopulationPoint, BasePopulation::DialogPoint, BasePopulation::ResearchPoint>();
  // These three are found without the BasePopulation prefix that the two calls before need,
  // although PopulationRaySelector's header lies in the same folder as theirs.
  Types::Add<DialogsController, PopulationRaySelector, GuitarPoint>();
}
