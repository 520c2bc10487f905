/*
 * Spreads a break from piece to piece along their neighbour lists, one wave after another. A block
 * passes its hit to the controller, which shows the pieces in place of the whole pane, lets the
 * block fall and queues its neighbours. RunWave empties the queue, lets pieces fall and queues
 * their neighbours in turn, and LaterWaves repeats this after each delay until nothing is queued.
 * The lists are shared by these steps, so a new cascade begins with StopCascade.
 */
#include "world/glass/GlassCascade.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/renderers/MeshRenderer.h"

using engine::MeshRenderer;

static bool Holds(const std::vector<Ref<GlassCascadeBlock>>& blocks, const Ref<GlassCascadeBlock>& block) {
  return std::find(blocks.begin(), blocks.end(), block) != blocks.end();
}

// --- GlassCascadeBlock ---
void GlassCascadeBlock::OnCreate() {
  if (!controller) controller = Self()->GetInParents<GlassCascadeController>();
  cachedRenderer = Get<MeshRenderer>();
  cachedCollider = Get<engine::Collider>();
}

DamageResult GlassCascadeBlock::OnDamage(DamageData) {
  // A piece that has already collapsed may be hit again before its component is gone.
  if (!IsIntact()) return DamageResult::Rejected;
  if (controller) controller->OnBlockDirectHit(this);
  else CollapseToDebrisOrVanish();
  return DamageResult::Applied;
}

void GlassCascadeBlock::CollapseToDebrisOrVanish() {
  // Set at once, because QueueNeighbors and RunWave go by it to pass over fallen pieces.
  state = BlockState::Destroyed;
  if (cachedRenderer) cachedRenderer->SetEnabled(usePhysicsDebris);
  if (cachedCollider) cachedCollider->SetEnabled(usePhysicsDebris);
  if (!usePhysicsDebris) return Object::Destroy(Self());

  auto* body = Get<engine::Rigidbody>();
  if (!body) body = Self()->Add<engine::Rigidbody>();
  body->Mass = debrisMass;
  // A hundred that fall at once needn't ring against each other.
  Self()->Layer = engine::Layers::IgnoreRaycast;
  body->Passes = {1u << engine::Layers::IgnoreRaycast};
  body->AddForce(Random::InsideSphere().Normalized() * debrisImpulse, engine::ForceMode::Impulse);
  body->AddTorque(Random::InsideSphere().Normalized() * debrisTorque, engine::ForceMode::Impulse);
  Object::Destroy(Self(), debrisLifetime);
  // The debris stays for its lifetime but stops being a block now. The controller still reads the
  // neighbours after this call, so it relies on the destruction taking effect later.
  Object::Destroy(this);
}

void GlassCascadeBlock::Describe(Type<GlassCascadeBlock>& type) {
  type.Implements<IDamageable>();
  type.Field("GizmoVisual", &GlassCascadeBlock::GizmoVisual);
  type.Field("controller", &GlassCascadeBlock::controller);
  type.Field("isAnchor", &GlassCascadeBlock::isAnchor);
  type.Field("anchorSurvivalChance", &GlassCascadeBlock::anchorSurvivalChance);
  type.Field("usePhysicsDebris", &GlassCascadeBlock::usePhysicsDebris);
  type.Field("debrisImpulse", &GlassCascadeBlock::debrisImpulse);
  type.Field("debrisTorque", &GlassCascadeBlock::debrisTorque);
  type.Field("debrisLifetime", &GlassCascadeBlock::debrisLifetime);
  type.Field("debrisMass", &GlassCascadeBlock::debrisMass);
  type.Field("neighborBoundsOffset", &GlassCascadeBlock::neighborBoundsOffset);
  type.Field("neighborLayerMask", &GlassCascadeBlock::neighborLayerMask);
  type.Field("neighbors", &GlassCascadeBlock::neighbors);
}

// --- GlassCascadeController ---
void GlassCascadeController::OnCreate() {
  if (!wholeGlassRenderer) wholeGlassRenderer = Get<MeshRenderer>();
}

void GlassCascadeController::OnStart() {
  // A hit may come before the start. Then the pieces are already on show and must stay so.
  if (!shattered) ShowPieces(false);
}

void GlassCascadeController::ShowPieces(bool show) {
  const auto blocks = Self()->GetAllInChildren<GlassCascadeBlock>(true);
  // Room for each piece below, so that the waves among them needn't allocate. RunWave swaps two of
  // these lists, which keeps both buffers in use.
  for (auto* list : {&queue, &processed, &currentWave}) list->reserve(blocks.size());
  for (GlassCascadeBlock* block : blocks)
    if (auto* renderer = block->Get<MeshRenderer>()) renderer->SetEnabled(show);
}

void GlassCascadeController::ShatterVisual() {
  if (std::exchange(shattered, true)) return;
  if (debugLog) Log::Info("[GlassCascadeController] ShatterVisual");
  if (wholeGlassRenderer) wholeGlassRenderer->SetEnabled(false);
  ShowPieces(true);
}

void GlassCascadeController::OnBlockDirectHit(GlassCascadeBlock* block) {
  if (!block) return;
  if (debugLog) Log::Info(format("[GlassCascadeController] Direct hit on '{}'", block->Self()->Name));
  ShatterVisual();
  // Asked before the collapse changes the answer. A piece that had fallen earlier raises no event
  // here, though its neighbours may still be queued.
  const bool falls = block->IsIntact();
  if (falls) block->CollapseToDebrisOrVanish();
  // During a cascade the piece falls but queues nothing. Otherwise the lists of the last cascade
  // are emptied first, or an anchor that held then would count as processed and not be tried
  // again.
  if (!cascadeRoutine) {
    StopCascade();
    QueueNeighbors(*block);
    // The answer can be dropped: when the piece itself falls, the one event below stands for it
    // and the first wave together.
    if (!queue.empty()) StartCascade();
  }
  if (falls) WaveEvent.Raise();
}

void GlassCascadeController::StartCascadeFrom(GlassCascadeBlock* block) {
  if (!block) return;
  ShatterVisual();
  StopCascade();
  // The block is the whole first wave. If it is an anchor and holds, nothing more is queued and no
  // event is raised.
  queue.push_back(block);
  if (StartCascade()) WaveEvent.Raise();
}

void GlassCascadeController::StopCascade() {
  // The handle is emptied along with the stop, so that the next direct hit can start a cascade.
  StopRoutine(std::exchange(cascadeRoutine, {}));
  queue.clear();
  processed.clear();
}

// A piece enters once per cascade, even if reached from two sides: when B and C both border on D,
// B queues it and C finds it there. Empty entries are pieces not set or gone since.
void GlassCascadeController::QueueNeighbors(const GlassCascadeBlock& block) {
  for (const Ref<GlassCascadeBlock>& next : block.Neighbors())
    if (next && next->IsIntact() && !Holds(processed, next) && !Holds(queue, next)) queue.push_back(next);
}

// The first wave is told of by the caller, so that a listener finds the cascade under way and can stop it.
bool GlassCascadeController::StartCascade() {
  if (debugLog) Log::Info("[GlassCascadeController] CascadeRoutine started");
  const bool fell = RunWave();
  // The delay is handed over by value, so a change to cascadeStepDelay counts from the next
  // cascade.
  cascadeRoutine = StartRoutine(LaterWaves(cascadeStepDelay));
  return fell;
}

bool GlassCascadeController::RunWave() {
  // The wave leaves the queue before the loop, which fills the queue with the next wave while it
  // goes through this one.
  currentWave.swap(queue);
  queue.clear();
  // Pieces can be destroyed while they wait for their wave.
  std::erase_if(currentWave, [](const Ref<GlassCascadeBlock>& block) { return !block; });
  if (debugLog && !currentWave.empty())
    Log::Info(format("[GlassCascadeController] Wave count = {}", currentWave.size()));
  bool fell = false;
  for (const Ref<GlassCascadeBlock>& block : currentWave) {
    if (Holds(processed, block)) continue;
    // Noted before the anchor's draw, so that an anchor gets one draw in a cascade, however many
    // neighbours fall later.
    processed.push_back(block);
    // With a chance of 0.7 a draw of 0.5 holds and one of 0.8 falls. An anchor that holds passes
    // nothing on, nor does a piece that a hit took out while it was queued.
    if (!block->IsIntact() || (block->isAnchor && Random::Value() <= block->anchorSurvivalChance)) continue;
    block->CollapseToDebrisOrVanish();
    QueueNeighbors(*block);
    fell = true;
  }
  return fell;
}

Routine GlassCascadeController::LaterWaves(float delay) {
  while (!queue.empty()) {
    // The wait comes first because StartCascade has already run the first wave.
    co_await Seconds(delay);
    if (RunWave()) WaveEvent.Raise();
  }
  if (debugLog) Log::Info("[GlassCascadeController] CascadeRoutine finished");
}

void GlassCascadeController::Describe(Type<GlassCascadeController>& type) {
  type.Field("wholeGlassRenderer", &GlassCascadeController::wholeGlassRenderer);
  type.Field("cascadeStepDelay", &GlassCascadeController::cascadeStepDelay);
  type.Field("debugLog", &GlassCascadeController::debugLog);
  type.Field("WaveEvent", &GlassCascadeController::WaveEvent);
  type.Operation("StartCascadeFrom", &GlassCascadeController::StartCascadeFrom);
  type.Operation("StopCascade", &GlassCascadeController::StopCascade);
}
