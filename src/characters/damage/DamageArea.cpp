/*
 * Runs a timed or endless spell of damage. Activate sets the time left and restarts the tick
 * timer, OnFrame advances both and casts the damage, and Deactive ends the spell, by call or when
 * the time runs out. Disabling the component stops it without an EndEvent.
 */
#include "characters/damage/DamageArea.h"

#include "characters/damage/ExplosionUtil.h"

constexpr float Rounding = 0.001f;  // seconds by which the last tick may seem to come after the end

void DamageArea::OnEnable() {
  if (ActiveOnEnable) ActivateInfinity();
}

void DamageArea::Activate(float duration) {
  if (!EnabledAndActive()) return;
  // Only a spell with more than half a second left is extended: with 2 left, 5 gives 5 and 1
  // leaves 2. Otherwise it starts afresh.
  if (_isActive && duration > 0 && _endTime > 0.5f) {
    _endTime = std::max(_endTime, duration);
    return;
  }
  _endTime = duration;
  _tickTimer = 0;
  _isActive = true;
  StartEvent.Raise();
}

void DamageArea::Deactive() {
  if (!_isActive) return;
  _isActive = false;
  EndEvent.Raise();
}

void DamageArea::OnFrame() {
  if (!_isActive) return;
  _tickTimer += Clock::GameStep();
  const bool last = _endTime >= 0 && _endTime <= Clock::GameStep();
  if (_tickTimer >= DamageTickDelay - (last ? Rounding : 0)) {
    // The surplus carries over: 1.02 at a delay of 1 leaves 0.02, so the ticks don't drift.
    _tickTimer -= DamageTickDelay;
    ExplosionUtil::Cast(Self()->Position(), Radius, DamagePerTick, DamageType, Self());
    TickEvent.Raise();
  }
  // A listener of TickEvent may already have ended the spell.
  if (!_isActive || _endTime < 0) return;
  _endTime = std::max(0.f, _endTime - Clock::GameStep());
  if (_endTime == 0) Deactive();
}

void DamageArea::Describe(Type<DamageArea>& type) {
  type.Field("ActiveOnEnable", &DamageArea::ActiveOnEnable);
  type.Field("DamageType", &DamageArea::DamageType);
  type.Field("Radius", &DamageArea::Radius);
  type.Field("DamagePerTick", &DamageArea::DamagePerTick);
  type.Field("DamageTickDelay", &DamageArea::DamageTickDelay);
  type.Field("StartEvent", &DamageArea::StartEvent);
  type.Field("TickEvent", &DamageArea::TickEvent);
  type.Field("EndEvent", &DamageArea::EndEvent);
  type.Operation("Activate", &DamageArea::Activate);
  type.Operation("ActivateInfinity", &DamageArea::ActivateInfinity);
  type.Operation("Deactive", &DamageArea::Deactive);
}
