#pragma once

#include "characters/damage/IDamageable.h"

namespace engine {
class MeshRenderer;
}
class GlassCascadeController;

// One piece of a cascading pane. Any hit breaks it out.
class GlassCascadeBlock : public Component, public IDamageable {
 public:
  enum class BlockState { Intact = 0, Destroyed = 1 };

  bool GizmoVisual = true;                 // for level tools
  Ref<GlassCascadeController> controller;  // none: the nearest above it; without any it falls alone
  bool isAnchor = false;                   // may hold when a cascade reaches it,
  float anchorSurvivalChance = 0.7f;       // this often
  bool usePhysicsDebris = true;            // off: it vanishes in place of falling
  float debrisImpulse = 3, debrisTorque = 3;
  float debrisLifetime = 4;                        // seconds
  float debrisMass = 1;                            // kilograms
  Vec3 neighborBoundsOffset{0.02f, 0.02f, 0.02f};  // for level tools, as the next
  LayerMask neighborLayerMask = LayerMask::All;
  std::vector<Ref<GlassCascadeBlock>> neighbors;  // to which its break spreads

  const std::vector<Ref<GlassCascadeBlock>>& Neighbors() const { return neighbors; }
  bool IsIntact() const { return state == BlockState::Intact; }

  Object* GetDamagedObject() const override { return Self(); }
  DamageResult OnDamage(DamageData damage) override;

  static void Describe(Type<GlassCascadeBlock>& type);

 protected:
  void OnCreate() override;

 private:
  friend class GlassCascadeController;
  void CollapseToDebrisOrVanish();

  BlockState state = BlockState::Intact;
  Ref<engine::MeshRenderer> cachedRenderer;
  Ref<engine::Collider> cachedCollider;
};

// A pane that looks whole until its first hit. Then it shows the pieces below it, and the break runs through them in
// waves.
class GlassCascadeController : public Component {
 public:
  Ref<engine::MeshRenderer> wholeGlassRenderer;  // none: its own
  float cascadeStepDelay = 0.1f;                 // seconds from wave to wave
  bool debugLog = false;
  SceneEvent<> WaveEvent;  // pieces have fallen, by a hit or in a wave: for their sound

  void OnBlockDirectHit(GlassCascadeBlock* block);  // it falls; its neighbours follow unless a cascade is running
  void StartCascadeFrom(GlassCascadeBlock* block);  // in place of the running one; an anchor may hold
  void StopCascade();

  static void Describe(Type<GlassCascadeController>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void ShowPieces(bool show);
  void ShatterVisual();
  void QueueNeighbors(const GlassCascadeBlock& block);
  bool StartCascade();  // both say whether anything fell
  bool RunWave();
  Routine LaterWaves(float delay);

  bool shattered = false;
  std::vector<Ref<GlassCascadeBlock>> queue, processed, currentWave;  // none holds a piece twice
  RoutineHandle cascadeRoutine;
};
