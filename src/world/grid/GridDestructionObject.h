#pragma once

#include "characters/damage/IAlive.h"
#include "core/control/ICondition.h"
#include "core/damage/DamageData.h"

class GridDestructionBlock;
class IgnitionHandler;

// A structure of linked blocks that are broken out one by one. What no longer hangs on an anchored block falls as one
// body, and fire eats it bit by bit. Its health is the share of blocks that stand; as a condition it is met at 0.
class GridDestructionObject : public Component, public IAlive, public ICondition {
 public:
  enum class DamageFilterTypes { Include = 0, Exclude = 1 };  // only the filter's kinds break blocks, or all others
  enum class GridBlockDestroyReason { Damage = 0, Collapse = 1 };

  int DestructionTier = 2;  // this, the filter and DamageOfFireContact go to the blocks that ask for them
  DamageFilterTypes DamageFilterType = DamageFilterTypes::Include;
  DamageTypeSet DamageFilter{{DamageTypes::Explosion, DamageTypes::Heavy}};
  Ref<IgnitionHandler> Ignition;    // none: it doesn't burn
  float BurnTimeAfterEnd = 2;       // seconds
  int BurnTicksToDestroyPart = 10;  // that pass; the next one takes a part
  bool DamageOfFireContact = true;
  float _destructionThreshold = 0;   // the share of standing blocks at which its health is 0
  bool EnableDebrisDamage = false;   // what collapses kills what it hits
  int MinDebrisBlocksForDamage = 2;  // makes no difference
  LayerMask DebrisDamageMask;
  bool SetDestroyedLayer = false;  // blocks that are broken out go to DestroyedLayer
  int DestroyedLayer = 2;
  SceneEvent<> DestroyedEvent;
  std::vector<Ref<GridDestructionBlock>> _blocks;

  void ReportBlockDamaged(GridDestructionBlock* block, const DamageData& damage);  // flames may set it alight

  bool IsAlive() const override { return _isAlive; }
  float Health() const override { return _health; }
  float MaxHealth() const override { return _blocksAliveRegistered > 0 ? 1 : 0; }
  bool IsComplete() const override { return !_isAlive; }

  static void Describe(Type<GridDestructionObject>& type);

 protected:
  void OnValidate() override { _destructionThreshold = engine::Clamp(_destructionThreshold, 0.f, 1.f); }
  void OnStart() override;

 private:
  using Blocks = std::vector<Ref<GridDestructionBlock>>;

  void UpdateHealth();
  void OnBlockDestroyed(bool counted, GridBlockDestroyReason reason);
  void CheckStability();
  void CollapseToGroup(const Blocks& group);
  void BurnTick();
  void DisableBurnAfterDead();

  bool _isAlive = true;
  float _health = 0;
  int _blocksAlive = 0, _blocksAliveRegistered = 0;
  int _burnTicks = 0;
  Blocks _burnCandidates;
};
constexpr auto EnumNames(GridDestructionObject::DamageFilterTypes) {
  return std::to_array<EnumName>({{"Include", 0}, {"Exclude", 1}});
}
