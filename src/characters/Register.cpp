/*
 * Adds the character types to the type registry, all from RegisterCharacters. Damage, targets,
 * feedback and animation come first, then the humanoid with its controllers and states, and last
 * the parts of its model. The function keeps no state and returns nothing; each call to Add takes
 * a group of related types as template arguments, which is why their headers are included here.
 */
#include "Game.h"
#include "characters/animation/AnimatorClipListSO.h"
#include "characters/animation/AnimatorEventsReader.h"
#include "characters/animation/AnimatorParameterSetter.h"
#include "characters/animation/AnimatorStateEvent.h"
#include "characters/animation/IntArraySO.h"
#include "characters/animation/PlayablesTag.h"
#include "characters/combat/CombatStates.h"
#include "characters/combat/HumanoidCoverStateBehaviour.h"
#include "characters/combat/HumanoidLookOutStateBehaviour.h"
#include "characters/covers/Shelter.h"
#include "characters/damage/ArmorDataSO.h"
#include "characters/damage/CollisionDamage.h"
#include "characters/damage/DamageArea.h"
#include "characters/damage/DamageReceiver.h"
#include "characters/damage/DestructibleView.h"
#include "characters/damage/ExplosionUtil.h"
#include "characters/damage/ShotThrough.h"
#include "characters/feedback/BodySounds.h"
#include "characters/feedback/DamageNumber.h"
#include "characters/feedback/HeadshotNotification.h"
#include "characters/feedback/HealthListener.h"
#include "characters/feedback/HumanoidOverheadViews.h"
#include "characters/humanoid/HumanoidMotionNav.h"
#include "characters/humanoid/HumanoidParts.h"
#include "characters/humanoid/HumanoidShelterSetter.h"
#include "characters/humanoid/MotionDataSO.h"
#include "characters/humanoid/RootmotionHook.h"
#include "characters/rig/FingerPose.h"
#include "characters/rig/FingerPoser.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "characters/rig/RagdollController.h"
#include "characters/targets/AttackTarget.h"
#include "characters/targets/FactionData.h"

// A type that is written as a plain value inside another, such as AnimatorClipData in
// AnimatorClipListSO, isn't named here; its owner's Describe leads to it through the field.
void RegisterCharacters() {
  // Only the track is named. Its markers are held by value in its Markers field, and the receiver
  // that gets them follows further down.
  Types::Add<PlayablesTagTrack>();
  Types::Add<ArmorDataSO, ArmorAbsorptionTableSO>();
  // HumanoidBodyPart names Hitbox as its base in its Describe, and both are listed, so a plain
  // Hitbox is a registered type as well.
  Types::Add<DamageReceiver, DamageRetarget, Hitbox, HumanoidBodyPart, ShotThrough, IntArraySO>();
  Types::Add<SphereRayCast, DamageArea, CollisionDamage>();
  Types::Add<AttackTarget, SelectableAttackTarget, AttackTargetHighlight, FactionDataSO>();
  Types::Add<Destructible, DestructibleRuleOnlyExplosion, DestructibleView, DestructibleStagesView, DestructableLock>();
  Types::Add<DamageNumber, DamageNumberSystem, HeadshotNotification, HealthListener>();
  Types::Add<BodyHitSound, FootstepEmitter>();
  Types::Add<AnimatorClipListSO, MotionDataSO>();
  Types::Add<FingerBones, FingerPose, FingerPoseDataSO>();
  Types::Add<AnimatorEventsListener, AnimatorEventsReader, AnimatorParameterSetter, RootmotionHook>();
  // These belong to states of the animator, unlike the combat states below, which are components
  // that a HumanoidCombatController runs.
  Types::Add<AnimatorStateEvent, HumanoidCoverStateBehaviour, HumanoidLookOutStateBehaviour>();
  Types::Add<PlayablesTagReceiver>();
  Types::Add<WayPoint, Shelter, ShelterGhost>();
  // The humanoid
  Types::Add<Humanoid, HumanoidInput, HumanoidMotion, HumanoidMotionNav, HumanoidShelterSetter, HumanoidAnimation>();
  // The controller stands with the four states it can run. Their common base,
  // CombatControllerState, isn't listed.
  Types::Add<HumanoidCombatController, CombatIdleState, CombatMainState, CombatReloadState, CombatTeaseState>();
  Types::Add<HumanoidCoverController, LookOutController, HumanoidLookOutController>();
  Types::Add<HumanoidWeaponsController, HumanoidEquipController, HumanoidBodyCanvas, HumanoidReloadIndicator>();
  // Its model
  Types::Add<HumanoidBody, HumanoidBodySetup, HumanoidBones, HumanoidThrowPoints, HumanoidIK, FingerPoser>();
  Types::Add<WeaponAnimatorController, RagdollController, RagdollControllerConfig>();
  // Data rather than components of the humanoid: WeaponAnimatorController reads layer numbers and
  // change times from the layers config.
  Types::Add<HumanoidLayersConfigSO, HumanoidWeaponEventsSO, AimPoseOffsetSO, AimPoseProfileSO>();
}
