#include "Game.h"
#include "characters/AnimatorClipListSO.h"
#include "characters/AnimatorEventsReader.h"
#include "characters/AnimatorParameterSetter.h"
#include "characters/AnimatorStateEvent.h"
#include "characters/ArmorDataSO.h"
#include "characters/AttackTarget.h"
#include "characters/CollisionDamage.h"
#include "characters/CombatStates.h"
#include "characters/DamageArea.h"
#include "characters/DamageNumber.h"
#include "characters/DamageReceiver.h"
#include "characters/DestructibleView.h"
#include "characters/ExplosionUtil.h"
#include "characters/FactionData.h"
#include "characters/FingerPose.h"
#include "characters/FingerPoser.h"
#include "characters/HeadshotNotification.h"
#include "characters/HealthListener.h"
#include "characters/HumanoidBodyPart.h"
#include "characters/HumanoidCoverStateBehaviour.h"
#include "characters/HumanoidLookOutStateBehaviour.h"
#include "characters/HumanoidMotionNav.h"
#include "characters/HumanoidOverheadViews.h"
#include "characters/HumanoidParts.h"
#include "characters/HumanoidShelterSetter.h"
#include "characters/IntArraySO.h"
#include "characters/MotionDataSO.h"
#include "characters/PlayablesTag.h"
#include "characters/RagdollController.h"
#include "characters/RootmotionHook.h"
#include "characters/ShotThrough.h"

void RegisterCharacters() {
  Types::Add<ArmorDataSO, ArmorAbsorptionTableSO>();
  Types::Add<DamageReceiver, DamageRetarget, Hitbox, HumanoidBodyPart, ShotThrough, IntArraySO>();
  Types::Add<SphereRayCast, DamageArea, CollisionDamage>();
  Types::Add<AttackTarget, SelectableAttackTarget, AttackTargetHighlight, FactionDataSO>();
  Types::Add<Destructible, DestructibleRuleOnlyExplosion, DestructibleView, DestructibleStagesView, DestructableLock>();
  Types::Add<DamageNumber, DamageNumberSystem, HeadshotNotification, HealthListener>();
  Types::Add<AnimatorClipListSO, MotionDataSO>();
  Types::Add<FingerBones, FingerPose, FingerPoseDataSO>();
  Types::Add<AnimatorEventsListener, AnimatorEventsReader, AnimatorParameterSetter, RootmotionHook>();
  Types::Add<AnimatorStateEvent, HumanoidCoverStateBehaviour, HumanoidLookOutStateBehaviour>();
  Types::Add<PlayablesTagReceiver>();
  // The humanoid
  Types::Add<Humanoid, HumanoidInput, HumanoidMotion, HumanoidMotionNav, HumanoidShelterSetter, HumanoidAnimation>();
  Types::Add<HumanoidCombatController, CombatIdleState, CombatMainState, CombatReloadState, CombatTeaseState>();
  Types::Add<HumanoidCoverController, LookOutController, HumanoidLookOutController>();
  Types::Add<HumanoidWeaponsController, HumanoidEquipController, HumanoidBodyCanvas, HumanoidReloadIndicator>();
  // Its model
  Types::Add<HumanoidBody, HumanoidBodySetup, HumanoidBones, HumanoidThrowPoints, HumanoidIK, FingerPoser>();
  Types::Add<WeaponAnimatorController, RagdollController, RagdollControllerConfig>();
  Types::Add<HumanoidLayersConfigSO, HumanoidWeaponEventsSO, AimPoseOffsetSO, AimPoseProfileSO>();
}
