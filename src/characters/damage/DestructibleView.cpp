/*
 * Turns the events of a Destructible into something seen. One component swaps two objects at the
 * break, one picks a form at each change of health, and one frees a rigid body and pushes it. When
 * health runs out, the health listeners hear 0 before the break listeners are called.
 */
#include "characters/damage/DestructibleView.h"

#include <algorithm>

#include "engine/physics/Rigidbody.h"

// --- DestructibleView ---
void DestructibleView::OnEnable() {
  if (Owner) Owner->DestructionEvent.Add(this, &DestructibleView::OnDestructed);
}

void DestructibleView::OnDisable() {
  if (Owner) Owner->DestructionEvent.Remove(this, &DestructibleView::OnDestructed);
}

void DestructibleView::OnDestructed(DamageData) {
  if (NormalView) NormalView->SetActive(false);
  if (DestroyView) DestroyView->SetActive(true);
}

void DestructibleView::Describe(Type<DestructibleView>& type) {
  type.Field("Owner", &DestructibleView::Owner);
  type.Field("NormalView", &DestructibleView::NormalView);
  type.Field("DestroyView", &DestructibleView::DestroyView);
}

// --- DestructibleStagesView ---
void DestructibleStagesView::OnCreate() {
  // UpdateStage keeps the last match, so it needs ascending order. Stable: of stages with equal
  // MinHealth the later in the list wins.
  std::stable_sort(_stages.begin(), _stages.end(),
                   [](const Stage& a, const Stage& b) { return a.MinHealth < b.MinHealth; });
}

void DestructibleStagesView::OnEnable() {
  if (_destructible) _destructible->IHealthChangedEvent.Add(this, &DestructibleStagesView::UpdateStage);
}

void DestructibleStagesView::OnStart() {
  // The event tells only of changes, so the first form has to be set here.
  if (_destructible) UpdateStage(_destructible->Health());
}

void DestructibleStagesView::OnDisable() {
  if (_destructible) _destructible->IHealthChangedEvent.Remove(this, &DestructibleStagesView::UpdateStage);
}

void DestructibleStagesView::UpdateStage(float currentHealth) {
  size_t shown = 0;
  // With stages at 0, 30 and 70, a health of 50 ends on index 1. Below all of them index 0 stays.
  for (size_t i = 0; i < _stages.size(); ++i)
    if (_stages[i].MinHealth <= currentHealth) shown = i;
  // A stage without Root still takes its turn, and then nothing is shown.
  for (size_t i = 0; i < _stages.size(); ++i)
    if (_stages[i].Root) _stages[i].Root->SetActive(i == shown);
}

void DestructibleStagesView::Stage::Describe(Type<Stage>& type) {
  type.Field("Root", &Stage::Root);
  type.Field("MinHealth", &Stage::MinHealth);
}

void DestructibleStagesView::Describe(Type<DestructibleStagesView>& type) {
  type.Field("_destructible", &DestructibleStagesView::_destructible);
  type.Field("_stages", &DestructibleStagesView::_stages);
  type.Operation("UpdateStage", &DestructibleStagesView::UpdateStage);
}

// --- DestructableLock ---
void DestructableLock::OnCreate() {
  if (_destructible) _destructible->DestructionEvent.Add(this, &DestructableLock::OnDestructed);
}

void DestructableLock::OnDestructed(DamageData damage) {
  OnBreak.Raise();
  if (!LockRig) return;
  // A kinematic body ignores forces, so this comes before the push.
  LockRig->Kinematic = false;
  LockRig->AddForceAt(damage.Direction * BreakForce, damage.Point, engine::ForceMode::Impulse);
}

void DestructableLock::Describe(Type<DestructableLock>& type) {
  type.Field("_destructible", &DestructableLock::_destructible);
  type.Field("LockRig", &DestructableLock::LockRig);
  type.Field("BreakForce", &DestructableLock::BreakForce);
  type.Field("OnBreak", &DestructableLock::OnBreak);
}
