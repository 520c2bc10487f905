/*
 * Turns what happens to the player into vibrations of a given length. While enabled it listens to
 * weapon hits, headshots, impulses and three steps of reloading; the listeners choose a preset,
 * and Play makes seconds of it for the device. The hit and headshot listeners share _headshotTime,
 * so that one shot is not felt twice.
 */
#include "player/character/PlayerHaptics.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "core/device/VibrationController.h"
#include "core/events/GameEvents.h"
#include "engine/device/Device.h"
#include "player/character/PlayerHumanoid.h"

namespace {

// A preset without a case of its own, such as the RigidImpact of a headshot, lasts 0.05 seconds.
float SecondsOf(HapticPreset preset) {
  switch (preset) {
    case HapticPreset::None: return 0;
    case HapticPreset::Selection: return 0.01f;
    case HapticPreset::LightImpact: return 0.02f;
    case HapticPreset::HeavyImpact: return 0.12f;
    default: return 0.05f;
  }
}

std::array<Event<>*, 3> ReloadSteps(const PlayerHumanoid& player) {
  HumanoidWeaponsController& weapons = *player.Controlled->WeaponController;
  return {&weapons.ReloadDumpEvent, &weapons.ReloadPutEvent, &weapons.ShutterReloadEvent};
}

}  // namespace

bool PlayerHaptics::IsEnabled() const { return VibrationController::IsEnabled(); }

void PlayerHaptics::Play(HapticClip*, float level, HapticPreset fallbackPreset) {
  // HeavyImpact at level 0.5 gives 0.06 seconds. None, or a level of 0, gives nothing to play.
  if (float seconds = SecondsOf(fallbackPreset) * level; IsEnabled() && seconds > 0) engine::Device::Vibrate(seconds);
}

void PlayerHaptics::OnEnable() {
  GameEvents::WeaponHitWithDamage.Add(this, &PlayerHaptics::OnWeaponHit);
  GameEvents::ActorHeadshotted.Add(this, &PlayerHaptics::OnHeadshot);
  HapticImpulseSource::ImpulseEvent.Add(this, &PlayerHaptics::OnImpulse);
  for (Event<>* step : ReloadSteps(*_player)) step->Add(this, &PlayerHaptics::OnReloadStep);
}

void PlayerHaptics::OnDisable() {
  GameEvents::WeaponHitWithDamage.Remove(this, &PlayerHaptics::OnWeaponHit);
  GameEvents::ActorHeadshotted.Remove(this, &PlayerHaptics::OnHeadshot);
  HapticImpulseSource::ImpulseEvent.Remove(this, &PlayerHaptics::OnImpulse);
  // The listeners above hang on shared events and must go even when he is gone; the reload steps
  // can only be reached through his weapons controller.
  if (!_player || !_player->Controlled || !_player->Controlled->WeaponController) return;  // they end with him
  for (Event<>* step : ReloadSteps(*_player)) step->Remove(this, &PlayerHaptics::OnReloadStep);
}

// The victim tells of a headshot first, and marks only his own copy of the record.
void PlayerHaptics::OnWeaponHit(Weapon*, std::string, DamageData damage) {
  // The flag may be missing from this copy, so the time decides as well: a headshot at the same
  // game time has been felt already.
  if (damage.ByPlayer() && !damage.IsHeadshot && _headshotTime != Clock::Game()) Hit();
}

void PlayerHaptics::OnHeadshot(DamageData damage) {
  if (!damage.ByPlayer()) return;
  _headshotTime = Clock::Game();
  Headshot();
}

void PlayerHaptics::OnImpulse(HapticImpulse impulse) {
  float level = 0;
  HapticPreset preset = HapticPreset::None;
  // The distance from the player to the impulse settles whether it is felt, and fills in level and
  // preset.
  if (impulse.TryGetPlayback(Distance(_player->Self()->Position(), impulse.Position), level, preset))
    Play(impulse.Clip.Get(), level, preset);
}

void PlayerHaptics::Describe(Type<PlayerHaptics>& type) {
  type.Field("_player", &PlayerHaptics::_player);
  type.Operation("Hit", &PlayerHaptics::Hit);
  type.Operation("Headshot", &PlayerHaptics::Headshot);
}
