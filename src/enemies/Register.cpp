/*
 * Makes the enemy types known to the engine by name, in one function that does nothing else. What
 * a type offers to scenes is told by its own static Describe; here it is merely listed. A new
 * component needs its header above and its name in one of the calls. Several types come in through
 * the header of another: IgnitionHandler through BotBodyFire.h, BotBase through Bot_Boss_1.h. So
 * dropping an include that looks spare can break a line which doesn't mention it.
 */
#include "Game.h"
#include "enemies/boss/Bot_Boss_1.h"
#include "enemies/burning/BotBodyFire.h"
#include "enemies/burning/HumanoidBurnFX.h"
#include "enemies/common/AbLevelBot.h"
#include "enemies/common/BossCombat.h"
#include "enemies/common/BotEventDetector.h"
#include "enemies/health/AdaptiveHealthTableSO.h"
#include "enemies/health/BotDamageNumberView.h"
#include "enemies/health/BotHealth.h"
#include "enemies/health/Helmet.h"
#include "enemies/health/HumanoidBotHealth.h"
#include "enemies/humanoidbot/BotOutfitController.h"
#include "enemies/humanoidbot/HBotHandler.h"
#include "enemies/humanoidbot/HBotReplacer.h"
#include "enemies/humanoidbot/HumanoidBotLoadout.h"
#include "enemies/humanoidbot/HumanoidBotTargetSetter.h"
#include "enemies/humanoidbot/HumanoidBotVoice.h"
#include "enemies/kit/BlastSign.h"
#include "enemies/kit/BlastWarning.h"
#include "enemies/kit/EnemyPost.h"
#include "enemies/kit/HitFeedback.h"
#include "enemies/kit/ShotMaskFilter.h"
#include "enemies/kit/ShotWarning.h"
#include "enemies/machines/AutoTurret.h"
#include "enemies/machines/Quadrocopter.h"
#include "enemies/machines/QuadrocopterBot.h"
#include "enemies/simplebot/BotStartIdle.h"
#include "enemies/simplebot/PatrolBotController.h"
#include "enemies/simplebot/SimpleBot.h"
#include "enemies/simplebot/SimpleBotSetup.h"
#include "enemies/simplebot/SimpleBotSounds.h"
#include "enemies/simplebot/SimplePatrolBot.h"
#include "enemies/states/HumanoidBotBurnModule.h"
#include "enemies/states/HumanoidBotCombatModule.h"
#include "enemies/states/HumanoidBotDeadModules.h"
#include "enemies/vehicles/BotCarController.h"
#include "enemies/vehicles/Helicopter.h"
#include "enemies/vehicles/HelicopterMover.h"

void RegisterEnemies() {
  // BotBase is abstract, as ApplyDifficulty has no body there, so it can't stand in a scene by
  // itself. It is listed because Bot_Boss_1 names it as his base in Describe. Of the two classes
  // in BossCombat.h, Boss_1_LookOutController is the one listed; CombatControllerBase is abstract
  // and is left out.
  Types::Add<BotBase, BotVoiceProfileSO, BotEventDetector, AbLevelBot, Boss_1_LookOutController>();
  Types::Add<HumanoidBotHealth, BotHealth, Helmet, HBot_Helmet, HelmetSimpleBot, AdaptiveHealthTableSO>();
  Types::Add<BotDamageNumberView, SimpleBotDamageNumberView, HBotDamageNumberView>();
  // IgnitionHandler is a base and also a whole component: BotBodyFire derives from it, while
  // HumanoidBurnFX just refers to one and listens to its events.
  Types::Add<IgnitionHandler, BotBodyFire, HumanoidBurnFX>();
  Types::Add<SimpleBot, SimpleBotSounds, SimpleBotPreset, BotConfigurator, SimpleBot_ShadowsController, EnemyLevelID>();
  Types::Add<BotIdleBase, BotStartIdle, IdleBotController, PatrolBotController, SimplePatrolBot>();
  Types::Add<HumanoidBot, BotInput, HumanoidBotVoice, HumanoidBotLoadout, BotOutfitController>();
  Types::Add<HBotHandler, HBotReplacer, HBotPrefabSetSO, HumanoidBotTargetSetter>();
  Types::Add<HumanoidBotStateModule, HumanoidBotStartModule, HumanoidBotCutIdleModule, HumanoidBotEntryModule>();
  Types::Add<HumanoidBotWaitModule, HumanoidBotGoToModule, HumanoidBotCombatModule, HumanoidBotBurnModule>();
  Types::Add<HumanoidBotDeadModule, HumanoidBotDeadAnimModule>();
  Types::Add<EnemyPost, HitFeedback, ShotMaskFilter, ShotWarning>();
  Types::Add<BlastSign, BlastWarning>();
  // Bot_Boss_1 shares this call with the machines, but he is a BotBase and steers a humanoid as
  // the soldiers do.
  Types::Add<Machine, AutoTurret, Quadrocopter, QuadrocopterBot, QuadrocopterCombatPoint, Bot_Boss_1>();
  Types::Add<BotCarController, CarGunnerController>();
  Types::Add<Helicopter, HelicopterMover, HelicopterWayPoint, HelicopterSmoke, HelicopterTrigger>();
}
