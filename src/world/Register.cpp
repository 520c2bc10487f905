/*
 * Hands the types of the game world to Types, from level modules and doors to trains, glass, grass
 * and the killfeed. RegisterWorld takes nothing, returns nothing and keeps no state of its own.
 * The types are template arguments, so a name that isn't declared stops the build instead of
 * failing in the game. A new type needs its header above and its name in one of the calls, where
 * each type stands once.
 */
#include "Game.h"
#include "world/baking/RuntimeBakedGroup.h"
#include "world/destructables/DestructableObject.h"
#include "world/destructables/DestructablePartial.h"
#include "world/effects/LightEffects.h"
#include "world/explosives/BlastView.h"
#include "world/explosives/ExplodingObject.h"
#include "world/explosives/HangingLoad.h"
#include "world/explosives/HitReceivers.h"
#include "world/explosives/PhysicsEffectors.h"
#include "world/explosives/SkinnedBodyFire.h"
#include "world/fades/CameraOcclusionFadeController.h"
#include "world/fades/GroundFade.h"
#include "world/glass/DamagableGlass.h"
#include "world/glass/GlassCascade.h"
#include "world/grass/GrassFieldPainter.h"
#include "world/grid/GridDestructionBlock.h"
#include "world/grid/GridFlames.h"
#include "world/killseries/KillSeriesController.h"
#include "world/killseries/KillfeedItem.h"
#include "world/modules/ModulesGenerator.h"
#include "world/post/DepthSkyBleedFeature.h"
#include "world/post/GrayscaleFeature.h"
#include "world/post/MobileAOLiteFeature.h"
#include "world/props/CarAlarm.h"
#include "world/props/Doors.h"
#include "world/props/OilPump.h"
#include "world/props/PlayerRadio.h"
#include "world/trains/ParallelTrainController.h"
#include "world/trains/RollingWheels.h"
#include "world/trains/StationaryTrainEnvironmentScroller.h"
#include "world/trains/StationaryTrainRideController.h"
#include "world/trains/TrainBody.h"
#include "world/trains/TrainMovementSimulator.h"
#include "world/triggers/TriggerEvent.h"
#include "world/vehicles/Transport_Motorcycle.h"
#include "world/vehicles/Transport_Pickup.h"
#include "world/vehicles/VehicleEffects.h"

void RegisterWorld() {
  using namespace Brakkel::LevelGenerator;
  // The using directive above is confined to this function, so the short names don't spread to the
  // rest of the source.
  Types::Add<Module, ModulesController, ModulesGenerator, ModuleVariationSO, ModulesSetSO>();
  Types::Add<CarAlarm, GarageDoor, OpenableDoor, SimpleDoor, OilPump, PlayerRadio>();
  Types::Add<LaserFlare, LightFader, WorldspaceParticleFixer>();
  Types::Add<CameraOcclusionFadeController, GrayscaleFeature>();
  Types::Add<DepthSkyBleedFeature, MobileAOLiteFeature>();
  Types::Add<GroundFade, GroundFadeController, GroundFadeGroupController, GPUIFadeController>();
  Types::Add<StationaryTrainRideController, StationaryTrainEnvironmentScroller, StationaryTrainEnvironmentBlock>();
  Types::Add<ParallelTrainController, TrainBody, TrainMovementSimulator, RollingWheels>();
  Types::Add<TriggerEvent>();
  // Not every type has a header of its own name: this one and Downwash, for instance, have none
  // above. An include whose name isn't in the list, such as Doors.h, may therefore still be
  // needed.
  Types::Add<TriggerCollider>();
  Types::Add<TransportBase, Transport_Pickup, Transport_Motorcycle, DrivingEffects, Downwash>();
  Types::Add<ExplodingObject, ExplodingGasObject, HitDamageDetector, PhysicsShootTarget, SkinnedBodyFire>();
  Types::Add<HangingLoad>();
  Types::Add<BlastView, PhysicsEffector, PhysicsThrustEffector>();
  Types::Add<DestructableObject, DestructableImpulseObjectParticle, DestructableObjectOptimizer>();
  Types::Add<DestructablePartialObject, DestructablePartialRoot, DestructablePartialDoor>();
  Types::Add<DestructablePartialPart, DestructablePartialChild_Impulse, DestructablePartialDoorPart>();
  Types::Add<DamagableGlass, GlassCascadeBlock, GlassCascadeController>();
  Types::Add<GrassSettingsSO, GrassField, GrassFieldInitializer, GrassSower>();
  Types::Add<GridDestructionObject, GridDestructionBlock, GridFlames>();
  // These two work as a pair: the baker looks up the groups and calls Bake on each.
  Types::Add<RuntimeBakedGroup, RuntimeMeshBaker>();
  Types::Add<KillSeriesController, KillfeedItem, KillfeedItemView>();
}
