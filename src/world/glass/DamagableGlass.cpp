/*
 * Notes the pieces of a pane once and lets them fly as particles when it is hit. OnCreate reads
 * them from PartsRoot, and Recover sets the pane whole. OnDamage leads to Hit, which hides the
 * pane, emits a particle for each noted piece and raises BrokeEvent. The notes are kept, so that
 * the pane can burst again after Recover.
 */
#include "world/glass/DamagableGlass.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/renderers/MeshRenderer.h"

void DamagableGlass::OnCreate() {
  _collider = Get<engine::Collider>();
  _particlesSystem->Loop = _particlesSystem->PlayOnEnable = false;
  _particlesSystem->InWorld = true;
  // The order counts: the pieces are read before their root is destroyed, and Recover takes the
  // size of the effect from their number.
  NoteShards();
  Object::Destroy(PartsRoot.Get());
  Recover();
}

void DamagableGlass::NoteShards() {
  auto& meshes = _particlesSystem->Meshes;
  meshes.clear();
  for (const Object* part : PartsRoot->Children()) {
    const auto* renderer = part->Get<engine::MeshRenderer>();
    if (!renderer) continue;
    // Pieces of the same mesh share an entry: meshes A, B, A get the indices 0, 1, 0. A new mesh
    // is found at the end, which is the index it gets when it is added.
    const size_t mesh = size_t(std::find(meshes.begin(), meshes.end(), renderer->Mesh) - meshes.begin());
    if (mesh == meshes.size()) meshes.push_back(renderer->Mesh);
    _emmitBuffer.push_back({Self()->ToLocal(part->Position()), Self()->Rotation().Inverse() * part->Rotation(),
                            part->LocalScale(), int(mesh)});
  }
}

#ifndef NDEBUG
void DamagableGlass::OnFrame() {
  if (engine::Input::KeyDown("H")) Recover();
}
#endif

void DamagableGlass::SetWhole(bool whole) {
  if (_collider) _collider->SetEnabled(whole);
  if (NormalView) NormalView->SetActive(whole);
}

void DamagableGlass::Recover() {
  SetWhole(true);
  _particlesSystem->Stop();
  _particlesSystem->Clear();
  _particlesSystem->Most = int(_emmitBuffer.size());
}

DamageResult DamagableGlass::OnDamage(DamageData damage) {
  Hit(damage.Point, damage.Direction);
  return DamageResult::Applied;
}

void DamagableGlass::Hit(Vec3 position, Vec3 direction, float) {
  SetWhole(false);
  engine::ParticleEffect& effect = *_particlesSystem;
  // The effect wants the centre in its own space, whereas the particles below are placed in the
  // world.
  effect.Center = effect.Self()->ToLocal(position);
  effect.Wind = direction;
  effect.RadialSpeed = BrokePower;
  auto pick = [&](Vec2 range) { return _random.Range(range.x, range.y); };
  auto pickThree = [&](Vec2 range) { return Vec3{pick(range), pick(range), pick(range)}; };
  for (const Shard& shard : _emmitBuffer) {
    engine::ParticleEffect::Particle particle;
    particle.Position = Self()->ToWorld(shard.Position);
    particle.Angles = (Self()->Rotation() * shard.Rotation).EulerAngles();
    particle.Scale = shard.Scale;
    particle.Mesh = shard.Mesh;
    // Gives the direction alone; its length is drawn apart from this, from the effect's Speed.
    particle.Velocity = pickThree({-1, 1}).Normalized();
    particle.Velocity = particle.Velocity * pick(effect.Speed);
    particle.Spins = pickThree(effect.Spin);
    particle.Life = pick(effect.Lifetime);
    particle.Tint = effect.Colors.Evaluate(_random.Value());
    effect.Emit(particle);
  }
  // Comes last, so that a listener that calls Recover also clears the pieces just emitted.
  BrokeEvent.Raise();
}

void DamagableGlass::Describe(Type<DamagableGlass>& type) {
  type.Implements<IDamageable>();
  type.Field("NormalView", &DamagableGlass::NormalView);
  type.Field("PartsRoot", &DamagableGlass::PartsRoot);
  type.Field("BrokePower", &DamagableGlass::BrokePower);
  type.Field("_particlesSystem", &DamagableGlass::_particlesSystem);
  type.Field("BrokeEvent", &DamagableGlass::BrokeEvent);
  type.Operation("Recover", &DamagableGlass::Recover);
}
