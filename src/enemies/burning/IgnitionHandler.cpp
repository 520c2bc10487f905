/*
 * Turns touches of fire into exposure, exposure into burning, and burning into evenly spaced
 * ticks. OnContact merely extends a deadline; OnFrame compares it with the game clock and calls
 * Burn when exposure reaches 1. Burn and BurnStop may also be called from outside, and their
 * events are raised only when the state really changes.
 */
#include "enemies/burning/IgnitionHandler.h"

constexpr float ShortestTick = 0.01f;  // seconds

void IgnitionHandler::OnFrame() {
  if (!_contactBurnTriggered) UpdateExposure();
  if (_isBurning) UpdateBurning();
}

// --- catching fire ---
float IgnitionHandler::GetTickDamage(float maxHealth, float intensity) const {
  // By default, 100 health at strength 1 gives 0.1 * (100 / 3), about 3.33 a tick, so 30 ticks in
  // 3 seconds take it all. The floor keeps a LethalFireContact of 0 from dividing by zero.
  return BurnTickInterval * (maxHealth / std::max(LethalFireContact, 0.01f)) * intensity;
}

void IgnitionHandler::OnContact(const DamageData& damage) {
  if (CanIgnition && damage.Type == DamageTypes::Fire && damage.Phase == DamageData::DamagePhase::Contact)
    _contactUntil = Clock::Game() + FireContactGraceWindowSec;
}

void IgnitionHandler::IgnoreContact() {
  CanIgnition = false;
  _contactUntil = -1;
}

void IgnitionHandler::UpdateExposure() {
  // Touches that come at least every 0.2 seconds count as one unbroken touch. After that, exposure
  // falls at a steady rate: 0.5 is gone in about 0.83 seconds at 0.6.
  _fireExposure = Clock::Game() <= _contactUntil
                      ? engine::Advance(_fireExposure, Clock::GameStep(), TimeToIgnite)
                      : engine::MoveTowards(_fireExposure, 0, ExposureDecayPerSec * Clock::GameStep());
  if (_fireExposure < 1) return;
  // Set before Burn, so that listeners to IgnitionEvent already see it. It also ends the exposure
  // updates.
  _contactBurnTriggered = true;
  Burn(-1);
}

// --- burning ---
void IgnitionHandler::Burn(float burnTime) {
  // Taken over even while it burns, without a new event: Burn(2) after Burn(-1) leaves 2 seconds.
  _endTime = burnTime;
  if (!std::exchange(_isBurning, true)) IgnitionEvent.Raise();
}

void IgnitionHandler::BurnStop() {
  if (std::exchange(_isBurning, false)) BurnStopEvent.Raise();
}

void IgnitionHandler::UpdateBurning() {
  // The frame in which time runs out ticks no more, and a time of 0 ends without a tick.
  if (_endTime >= 0 && (_endTime -= Clock::GameStep()) <= 0) return BurnStop();
  // An interval of 0 would never use up the timer, and the loop would not end.
  const float interval = std::max(BurnTickInterval, ShortestTick);
  // A long frame makes up for its ticks: 0.25 seconds at 0.1 give two and carry 0.05 over.
  // _isBurning is tested again because a listener to BurnTick may call BurnStop, for instance when
  // the damage kills.
  for (_burnTimer += Clock::GameStep(); _isBurning && _burnTimer >= interval;) {
    _burnTimer -= interval;
    BurnTick.Raise();
  }
}

void IgnitionHandler::Describe(Type<IgnitionHandler>& type) {
  type.Field("CanIgnition", &IgnitionHandler::CanIgnition);
  type.Field("BurnTickInterval", &IgnitionHandler::BurnTickInterval);
  type.Field("LethalFireContact", &IgnitionHandler::LethalFireContact);
  type.Field("TimeToIgnite", &IgnitionHandler::TimeToIgnite);
  type.Field("FireContactGraceWindowSec", &IgnitionHandler::FireContactGraceWindowSec);
  type.Field("ExposureDecayPerSec", &IgnitionHandler::ExposureDecayPerSec);
  type.Field("IgnitionEvent", &IgnitionHandler::IgnitionEvent);
  type.Field("BurnTick", &IgnitionHandler::BurnTick);
  type.Field("BurnStopEvent", &IgnitionHandler::BurnStopEvent);
  type.Operation("Burn", &IgnitionHandler::Burn);
  type.Operation("BurnStop", &IgnitionHandler::BurnStop);
}
