/*
 * Decides which hits harm a block and what becomes of it. OnDamage filters a hit, takes a part or
 * the whole block, and then tells the owner, which must have called Init before. Hits, burning and
 * collapse all end a block through DestroyBlock: it marks the block, lets OnDestroyCompletely
 * change its looks, and raises the events by which the owner counts it and looks for what has lost
 * its hold.
 */
#include "world/grid/GridDestructionBlock.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/ParticleEffect.h"

using Reason = GridDestructionObject::GridBlockDestroyReason;

constexpr float BlastFactor = 3;  // on DebrisImpulse

void GridDestructionBlock::Init(GridDestructionObject* owner) {
  _owner = owner;
  if (!OverrideFromOwner) return;
  DestructionTier = owner->DestructionTier;
  DamageFilterType = owner->DamageFilterType;
  DamageFilter = owner->DamageFilter;
  DestroyOfFireContact = owner->DamageOfFireContact;
}

DamageResult GridDestructionBlock::OnDamage(DamageData damage) {
  if (!_owner) {
    Log::Error("Block not inited", Self());
    return DamageResult::Rejected;
  }
  if (_isDestroyed || IsIndestructible) return DamageResult::Rejected;
  // Lets through a listed kind with Include, and an unlisted one with Exclude.
  if (DamageFilter.Contains(damage.Type) != (DamageFilterType == DamageFilterTypes::Include))
    return DamageResult::Rejected;

  DamageResult result = DamageResult::Applied;
  if (damage.Type == DamageTypes::Explosion) {
    DestroyAllPartsImmediate();
    // Must come before DestroyBlock, which may throw the debris at once with this value: 2 becomes
    // 6.
    DebrisImpulse *= BlastFactor;
    DestroyBlock(false, false);
  } else if (damage.DestructionTier < DestructionTier) {
    return DamageResult::Rejected;
  } else if (damage.Phase == DamageData::DamagePhase::Contact && !DestroyOfFireContact) {
    // No return here: the flames break nothing, but the owner still hears of them and may catch
    // fire.
    result = DamageResult::Rejected;
  } else {
    BreakOnce();
  }
  // Listeners to the block's end may have removed the owner, so it is tested again.
  if (_owner) _owner->ReportBlockDamaged(this, damage);
  return result;
}

// --- parts ---
void GridDestructionBlock::BreakOnce() {
  // With two parts, the third call takes the block. OnBurnDamage comes here directly, past tier
  // and filter.
  if (!DestroyNextPart()) DestroyBlock(false, true);
}

bool GridDestructionBlock::DestroyNextPart() {
  if (Parts.empty()) return false;
  Object* part = Parts.back().Get();
  Parts.pop_back();
  // A part that is already gone still uses up the hit, but shows nothing.
  if (part) {
    ShowBreak(part->Position());
    Object::Destroy(part);
  }
  return true;
}

void GridDestructionBlock::DestroyAllPartsImmediate() {
  for (; !Parts.empty(); Parts.pop_back())
    if (Parts.back()) Object::Destroy(Parts.back().Get());
}

void GridDestructionBlock::ShowBreak(Vec3 position) {
  if (!BreakEffect) return;
  if (BreakEffect->IsTemplate()) {
    Object::Instantiate(BreakEffect.Get(), position, Quat::Identity);
    return;
  }
  BreakEffect->SetPose(position, Quat::Identity);
  if (auto* particles = BreakEffect->Get<engine::ParticleEffect>()) particles->Play();
  if (auto* sound = BreakEffect->Get<AudioSource>()) sound->Play();
}

// --- the block itself ---
void GridDestructionBlock::CollapseTo(Object* target) {
  // A listener can break a block of a falling group before its turn comes. It must then not be
  // hung on this body.
  if (_isDestroyed || !target) return;
  Self()->SetParent(target);
  DestroyBlock(true, false);
}

void GridDestructionBlock::DestroyBlock(bool byCollapse, bool withEffect) {
  // Set before anything is raised, so that a listener who hits the block again can't end it twice,
  // and the owner's stability check no longer takes it as standing.
  if (std::exchange(_isDestroyed, true)) return;
  OnDestroyCompletely(byCollapse, withEffect);
  Destroyed.Raise(this, byCollapse ? Reason::Collapse : Reason::Damage);
  DestroyedEvent.Raise();
}

void GridDestructionBlock::OnDestroyCompletely(bool byCollapse, bool withEffect) {
  // What collapses keeps its renderer and collider, and moves with the body it now hangs on.
  if (byCollapse) return;
  if (_owner && _owner->SetDestroyedLayer) Self()->Layer = _owner->DestroyedLayer;
  if (withEffect) ShowBreak(Self()->Position());
  auto* renderer = Get<engine::Renderer>();
  if (!renderer) return;
  if (Random::Value() < DropAsRigidbodyChance) {
    renderer->CastShadows = engine::ShadowMode::Off;
    return ConvertToPhysicalDebris(renderer->LocalBounds());
  }
  renderer->SetEnabled(false);
  if (auto* collider = Get<engine::Collider>()) collider->SetEnabled(false);
}

void GridDestructionBlock::ConvertToPhysicalDebris(const Bounds& shape) {
  if (!Get<engine::Collider>()) {
    auto* box = Self()->Add<engine::BoxCollider>();
    box->Center = shape.Center;
    box->Size = shape.Extents * 2;
  }
  auto* body = Self()->Add<engine::Rigidbody>();
  if (DebrisImpulse > 0) {
    const Vec3 way = Random::InsideSphere().Normalized();
    // The spin's axis is at right angles to the flight. VelocityChange leaves mass out, so
    // DebrisImpulse is a speed: 2 gives a spin between 0.8 and 2.4.
    const Vec3 axis = Cross(way, Random::InsideSphere()).Normalized();
    body->AddForce(way * DebrisImpulse, engine::ForceMode::VelocityChange);
    body->AddTorque(axis * (DebrisImpulse * Random::Range(0.4f, 1.2f)), engine::ForceMode::VelocityChange);
  }
  // Removes just this component, and the object goes on as debris. The owner still lists the
  // block, so its loops test for empty entries.
  Object::Destroy(this);
}

void GridDestructionBlock::Describe(Type<GridDestructionBlock>& type) {
  type.Implements<IDamageable>();
  type.Field("OverrideFromOwner", &GridDestructionBlock::OverrideFromOwner);
  type.Field("DestructionTier", &GridDestructionBlock::DestructionTier);
  type.Field("DamageFilterType", &GridDestructionBlock::DamageFilterType);
  type.Field("DamageFilter", &GridDestructionBlock::DamageFilter);
  type.Field("CanIgnition", &GridDestructionBlock::CanIgnition);
  type.Field("DestroyOfFireContact", &GridDestructionBlock::DestroyOfFireContact);
  type.Field("IsAnchored", &GridDestructionBlock::IsAnchored);
  type.Field("IsIndestructible", &GridDestructionBlock::IsIndestructible);
  type.Field("Neighbors", &GridDestructionBlock::Neighbors);
  type.Field("Parts", &GridDestructionBlock::Parts);
  type.Field("BreakEffect", &GridDestructionBlock::BreakEffect);
  type.Field("DestroyedEvent", &GridDestructionBlock::DestroyedEvent);
  type.Field("DropAsRigidbodyChance", &GridDestructionBlock::DropAsRigidbodyChance);
  type.Field("DebrisImpulse", &GridDestructionBlock::DebrisImpulse);
  type.Field("BoundsSize", &GridDestructionBlock::BoundsSize);
  type.Field("BoundsOffset", &GridDestructionBlock::BoundsOffset);
  type.Field("BoundsPadding", &GridDestructionBlock::BoundsPadding);
  type.Field("GizmoActive", &GridDestructionBlock::GizmoActive);
  type.Operation("OnBurnDamage", &GridDestructionBlock::OnBurnDamage);
}
