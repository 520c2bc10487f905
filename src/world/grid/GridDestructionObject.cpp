/*
 * Keeps count of a structure's blocks and works out its health, what falls and what burns. OnStart
 * readies the blocks and listens to their Destroyed events. Each event updates the health where
 * the block counts, and one that comes from damage starts CheckStability, which walks the links
 * and hands groups without an anchor to CollapseToGroup. Blocks that fall there raise the same
 * event as collapsed, which starts no further check. BurnTick feeds the same path from the fire,
 * one block at a time.
 */
#include "world/grid/GridDestructionObject.h"

#include <unordered_set>

#include "characters/damage/CollisionDamage.h"
#include "enemies/burning/IgnitionHandler.h"
#include "engine/physics/Rigidbody.h"
#include "world/grid/GridDestructionBlock.h"

using engine::Rigidbody;

namespace {

using Block = Ref<GridDestructionBlock>;
using Visited = std::unordered_set<uint32_t>;  // ids

bool Stands(const Block& block) { return block && block->Self()->Active() && !block->IsDestroyed(); }

bool RidesOnABody(const Block& block) { return block->Self()->Parent() && block->Self()->Parent()->Get<Rigidbody>(); }

// Adds all that hangs together with a block to the group. True when one of them is anchored.
bool CollectConnected(const Block& start, Visited& visited, std::vector<Block>& group) {
  // Goes on after it finds an anchor, so that the whole group is visited and no other block of it
  // starts a walk. This is why links need both ends: if only B lists the anchored A, and A's walk
  // comes first, B's own walk finds A visited and B falls.
  bool anchored = false;
  for (std::vector<Block> stack{start}; !stack.empty();) {
    const Block block = stack.back();
    stack.pop_back();
    if (!Stands(block) || !visited.insert(block.Id()).second) continue;
    group.push_back(block);
    anchored = anchored || block->IsAnchored;
    stack.insert(stack.end(), block->Neighbors.begin(), block->Neighbors.end());
  }
  return anchored;
}

}  // namespace

// --- health ---
void GridDestructionObject::OnStart() {
  for (const Block& block : _blocks) {
    if (!block) continue;
    block->Init(this);
    // Settled now and kept for the event, so that a later change of IsIndestructible can't upset
    // the count.
    const bool counted = !block->IsIndestructible && !block->IsDestroyed();
    block->Destroyed.Add(this, [this, counted](GridDestructionBlock*, GridBlockDestroyReason reason) {
      OnBlockDestroyed(counted, reason);
    });
    _blocksAliveRegistered += counted;
  }
  _blocksAlive = _blocksAliveRegistered;
  // With no counted blocks, UpdateHealth would divide by zero. Blocks can still collapse, as their
  // events are already heard.
  if (_blocksAlive == 0) return;
  UpdateHealth();
  _burnCandidates.reserve(_blocks.size());
  if (Ignition) Ignition->BurnTick.Add(this, &GridDestructionObject::BurnTick);
}

void GridDestructionObject::UpdateHealth() {
  const float share = float(_blocksAlive) / float(_blocksAliveRegistered);
  // With a threshold of 0.25 and 8 blocks, 5 standing give (0.625 - 0.25) / 0.75 = 0.5, and 2 give
  // 0. A threshold of 1 takes the first branch, so the divisor is not 0.
  _health = share <= _destructionThreshold ? 0 : (share - _destructionThreshold) / (1 - _destructionThreshold);
}

void GridDestructionObject::OnBlockDestroyed(bool counted, GridBlockDestroyReason reason) {
  if (counted) {
    --_blocksAlive;
    UpdateHealth();
    if (_isAlive && _health == 0) {
      _isAlive = false;
      DisableBurnAfterDead();
      DestroyedEvent.Raise();
      ConditionEvent.Raise(this);
    }
  }
  IHealthChangedEvent.Raise(_health);
  // A collapse takes a whole group, so nothing else loses its hold. A check after each of its
  // blocks would put the rest on a body of their own.
  if (reason == GridBlockDestroyReason::Damage) CheckStability();
}

// --- falling ---
// Its lists are its own: whoever hears of a collapse may break the next block, which checks again.
void GridDestructionObject::CheckStability() {
  Visited visited;
  Blocks group;
  for (const Block& block : _blocks) {
    if (!Stands(block) || visited.contains(block.Id())) continue;
    group.clear();
    if (RidesOnABody(block)) visited.insert(block.Id());
    else if (!CollectConnected(block, visited, group)) CollapseToGroup(group);
  }
}

void GridDestructionObject::CollapseToGroup(const Blocks& group) {
  Vec3 sum;
  for (const Block& block : group) sum += block->Self()->Position();
  Object* whole = Object::Create("CollapsedGroup");
  // The body is placed before the blocks are hung on it, as moving it later would carry them
  // along. The group holds at least the block that its walk began with, so the size isn't 0.
  whole->SetPosition(sum / float(group.size()));
  auto* body = whole->Add<Rigidbody>();
  body->Mass = float(group.size());
  body->Interpolate = true;
  if (EnableDebrisDamage) {
    auto* damage = whole->Add<CollisionDamage>();
    damage->SetSettings(0.2f, 1, 1000, 1000, 0.2f);
    damage->DamageMask = DebrisDamageMask;
  }
  // Each collapse raises events, and a listener may remove a block that is still to come.
  for (const Block& block : group)
    if (block) block->CollapseTo(whole);
}

// --- burning ---
void GridDestructionObject::ReportBlockDamaged(GridDestructionBlock*, const DamageData& damage) {
  if (_isAlive && Ignition) Ignition->OnContact(damage);
}

void GridDestructionObject::BurnTick() {
  if (!Ignition || !_isAlive || ++_burnTicks <= BurnTicksToDestroyPart) return;
  _burnTicks = 0;
  _burnCandidates.clear();
  for (const Block& block : _blocks)
    if (block && block->CanIgnition && !block->IsIndestructible && !block->IsAnchored && !block->IsDestroyed())
      _burnCandidates.push_back(block);
  if (_burnCandidates.empty()) return DisableBurnAfterDead();
  // Empty damage will do, since burning passes by tier and filter.
  _burnCandidates[size_t(Random::Range(0, int(_burnCandidates.size())))]->OnBurnDamage({});
}

void GridDestructionObject::DisableBurnAfterDead() {
  if (!Ignition) return;
  // Blocks that still stand burn on for this long. Clearing CanIgnition afterwards keeps a second
  // call from renewing it.
  if (Ignition->IsBurning() && Ignition->CanIgnition && _blocksAlive > 0) Ignition->Burn(BurnTimeAfterEnd);
  Ignition->CanIgnition = false;
}

void GridDestructionObject::Describe(Type<GridDestructionObject>& type) {
  type.Implements<IAlive>();
  type.Implements<ICondition>();
  type.Field("DestructionTier", &GridDestructionObject::DestructionTier);
  type.Field("DamageFilterType", &GridDestructionObject::DamageFilterType);
  type.Field("DamageFilter", &GridDestructionObject::DamageFilter);
  type.Field("Ignition", &GridDestructionObject::Ignition);
  type.Field("BurnTimeAfterEnd", &GridDestructionObject::BurnTimeAfterEnd);
  type.Field("BurnTicksToDestroyPart", &GridDestructionObject::BurnTicksToDestroyPart);
  type.Field("DamageOfFireContact", &GridDestructionObject::DamageOfFireContact);
  type.Field("_destructionThreshold", &GridDestructionObject::_destructionThreshold);
  type.Field("IHealthChangedEvent", &GridDestructionObject::IHealthChangedEvent);
  type.Field("EnableDebrisDamage", &GridDestructionObject::EnableDebrisDamage);
  type.Field("MinDebrisBlocksForDamage", &GridDestructionObject::MinDebrisBlocksForDamage);
  type.Field("DebrisDamageMask", &GridDestructionObject::DebrisDamageMask);
  type.Field("SetDestroyedLayer", &GridDestructionObject::SetDestroyedLayer);
  type.Field("DestroyedLayer", &GridDestructionObject::DestroyedLayer);
  type.Field("DestroyedEvent", &GridDestructionObject::DestroyedEvent);
  type.Field("_blocks", &GridDestructionObject::_blocks);
}
