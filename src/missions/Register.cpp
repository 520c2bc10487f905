/*
 * Hands the mission types to Types::Add from a single function. It has no conditions and keeps no
 * state of its own, so a call offers the same set whatever the level or the configuration.
 * Components and data assets go through the same call; the headers above are there to declare the
 * names used in the lists. A new mission type needs its header here and its name in one of the
 * lists.
 */
#include "Game.h"
#include "missions/adverts/AdsController.h"
#include "missions/adverts/InterstitialAdsController.h"
#include "missions/adverts/InterstitialAdsSceneLoaderJob.h"
#include "missions/adverts/RewardedVideoController.h"
#include "missions/adverts/SpecialOfferDialog.h"
#include "missions/adverts/SummaryReward.h"
#include "missions/areas/LevelAmbienceController.h"
#include "missions/areas/LocationArea.h"
#include "missions/campaign/LocationsDataSO.h"
#include "missions/conditions/ConditionObject.h"
#include "missions/conditions/ConditionsController.h"
#include "missions/conditions/SimpleCondition.h"
#include "missions/cutpoints/AnimationCutPoints.h"
#include "missions/cutpoints/BotCutPoints.h"
#include "missions/cutpoints/CutPoint_C4.h"
#include "missions/cutpoints/CutPoint_CharmTake.h"
#include "missions/cutpoints/CutPoint_OpenCase.h"
#include "missions/cutpoints/CutPoint_SeaContainer.h"
#include "missions/cutpoints/CutPoint_TakeWeaponFromCase.h"
#include "missions/cutpoints/CutPoint_WendingMachine.h"
#include "missions/cutpoints/Cutscene.h"
#include "missions/cutpoints/DogCutPoints.h"
#include "missions/cutpoints/DroppedWeapon.h"
#include "missions/difficulty/AbHooks.h"
#include "missions/difficulty/LevelDifficultyConfigSO.h"
#include "missions/level/LastFight.h"
#include "missions/level/LevelInitializer.h"
#include "missions/level/SingleLevelManager.h"
#include "missions/loading/SceneLoaderBootstrap.h"
#include "missions/loading/SceneLoaderController.h"
#include "missions/sceneconditions/FeatureLevels.h"
#include "missions/sceneconditions/OwnershipConditions.h"
#include "missions/sceneconditions/ProgressConditions.h"
#include "missions/sceneconditions/StartCalls.h"
#include "missions/scenesave/Entity.h"
#include "missions/scenesave/EntitySerializer.h"
#include "missions/scenesave/SceneSaveManager.h"
#include "missions/scope/ScopeControllsScreen.h"
#include "missions/scope/ScopePoint.h"
#include "missions/scope/ScopePointController.h"
#include "missions/scope/ScopeWeaponRig.h"
#include "missions/scripting/CinematicSequence.h"
#include "missions/scripting/ModulePlayerActions.h"
#include "missions/scripting/SimpleTimer.h"
#include "missions/scripting/WeaponLoan.h"
#include "missions/targets/ShootTarget.h"

// Only class names are given here. What scenes and data may set or call on a type is told by the
// type itself in its Describe, so a new field or operation needs no change in this function.
void RegisterMissions() {
  Types::Add<LocationAreaController, LocationAreaBounds, LocationAreaTrackable, LevelAmbienceController>();
  Types::Add<LocationsDataSO, LocationSO, MissionSO, LevelInfoSO, LevelDifficultyConfigSO>();
  // RewardAdsController is declared in AdsController.h, InterstitialAdsRequester in
  // InterstitialAdsSceneLoaderJob.h, and InterstitialAdsConfig comes in through
  // InterstitialAdsController.h. InterstitialAdsConfig is a data asset among components;
  // AdFactorTimePair, the element of its list, has a Describe but is not listed here.
  Types::Add<AdsController, RewardAdsController, InterstitialAdsConfig, InterstitialAdsController,
             InterstitialAdsRequester, InterstitialAdsSceneLoaderJob>();
  Types::Add<RewardedVideoButton, RewardedVideoController, SummaryReward>();
  Types::Add<SpecialOfferDialog, SpecialOfferDialog_VideoReward>();
  Types::Add<LevelManager, SingleLevelManager, LevelInitializer, LastFight>();
  Types::Add<SceneLoaderController, SceneLoaderView, SceneLoaderBootstrap>();
  Types::Add<ConditionsController, ConditionObject, SimpleCondition>();
  Types::Add<SimpleTimer, ModulePlayerActions, CinematicSequence, CinematicCameraTarget>();
  Types::Add<CutPoint, CutPoint_Enter, CutPoint_Kick, CutPoint_BarrierJump, Cutscene, Cutscene_FocusPoint>();
  // These are two different classes. The escape takes exactly four hex digits, 0421, which is the
  // Cyrillic capital that looks like a Latin C; the last 4 is an ordinary digit of the name. Typed
  // out, both names look alike, so a search for one does not find the other.
  Types::Add<CutPoint_C4, CutPoint_\u04214>();
  Types::Add<OfferCutPoint, CutPoint_OpenCase, CutPoint_OpenBag, CutPoint_WendingMachine, CutPoint_CharmTake>();
  Types::Add<CutPoint_DogFree, DogUnlockCutscene, CutPoint_BotRPG, CutPoint_KillByHand>();
  Types::Add<CutPoint_TakeWeaponFromCase, CutPoint_PickUpWeaponFromFloor, Cutscene_BotDropWeaponAfterDeath>();
  Types::Add<CutPoint_SeaContainer>();
  Types::Add<EnableOnAwake, CallOnEnable, CallOnStart, PreferenceActivator, OnFirstRunSpawner, EnableIsRewardExist>();
  Types::Add<LevelIndexMatch, CallWhenLevelIndex, CallWhenLevelIndexOnce, EnableOnLevelIndex, EnableLevelRange>();
  Types::Add<FeatureLevelsSO, FeatureLevelText>();
  Types::Add<EnableOnPlayerLevel, SceneCondition, Condition_IsMissionComplete, Condition_IfNotPurchasedItem>();
  // EnableIsMissionComplete and EnableIsMissionsComplete differ by one letter and are separate
  // types.
  Types::Add<MissionsSnapshot, EnableIsMissionComplete, EnableIsMissionsComplete>();
  // The names with and without Item at the end are separate types too, so both forms have to stay.
  Types::Add<PurchaseWatcher, EnableIfPurchased, ItemPurchaseWatcher, EnableIfPurchasedItem,
             EnableIfNotPurchasedItem>();
  Types::Add<AbAnalytics, AbSideMissionView>();
  Types::Add<ShootTarget, ShootTargetDestructible, SimpleTargetAddforce>();
  Types::Add<ScopePoint, ScopePointController, ScopeWeaponRig, WeaponLoan>();
  Types::Add<ScopeControllsScreen, ScopeAimInputArea, ScopeEnemyPointer, ScopeEnemyCount>();
  Types::Add<Entity, EntitySerializer, SceneSaveManager>();
}
