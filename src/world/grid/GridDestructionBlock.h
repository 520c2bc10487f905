#pragma once

#include "characters/damage/IDamageable.h"
#include "world/grid/GridDestructionObject.h"

// One block of a GridDestructionObject. Each hit that can break it takes one of its parts, and the hit after the last
// the block itself; a blast takes all at once.
class GridDestructionBlock : public Component, public IDamageable {
 public:
  using DamageFilterTypes = GridDestructionObject::DamageFilterTypes;

  bool OverrideFromOwner = true;  // tier, filter and DestroyOfFireContact are the owner's
  int DestructionTier = 2;        // weaker hits don't harm it, blasts aside
  DamageFilterTypes DamageFilterType = DamageFilterTypes::Include;
  DamageTypeSet DamageFilter{{DamageTypes::Explosion, DamageTypes::Heavy}};
  bool CanIgnition = false;                          // it burns away with its owner
  bool DestroyOfFireContact = true;                  // flames break it as hits do
  bool IsAnchored = false;                           // holds all that hangs together with it
  bool IsIndestructible = false;                     // and no part of the owner's health; it can still fall
  std::vector<Ref<GridDestructionBlock>> Neighbors;  // list each link at both its ends
  std::vector<Ref<Object>> Parts;                    // the last goes first
  // A template is copied to where something breaks. An object of the scene is moved there and its particles and sound
  // are played, so that one serves all blocks.
  Ref<Object> BreakEffect;
  SceneEvent<> DestroyedEvent;
  Event<GridDestructionBlock*, GridDestructionObject::GridBlockDestroyReason> Destroyed;
  float DropAsRigidbodyChance = 0.3f;  // else it vanishes
  float DebrisImpulse = 2;             // metres a second; three times that in a blast
  Vec3 BoundsSize = Vec3::One;         // for level tools, as the next three
  Vec3 BoundsOffset;
  float BoundsPadding = 0.02f;
  bool GizmoActive = true;

  void Init(GridDestructionObject* owner);
  GridDestructionObject* Owner() const { return _owner.Get(); }
  bool IsDestroyed() const { return _isDestroyed; }

  void OnBurnDamage(const DamageData&) { BreakOnce(); }
  void DestroyBlock(bool byCollapse, bool withEffect);
  void CollapseTo(Object* target);  // rides on that from now on, and counts as destroyed
  void DestroyAllPartsImmediate();

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<GridDestructionBlock>& type);

 protected:
  virtual bool DestroyNextPart();  // false when none was left
  virtual void OnDestroyCompletely(bool byCollapse, bool withEffect);

 private:
  void BreakOnce();
  void ShowBreak(Vec3 position);
  void ConvertToPhysicalDebris(const Bounds& shape);

  Ref<GridDestructionObject> _owner;
  bool _isDestroyed = false;
};
