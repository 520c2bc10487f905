/*
 * Sounds a random alarm and blinks a light when the car is damaged, until a timer runs out. Damage
 * and outside callers both go through Call, which starts the routine or, while it runs, only
 * refills its timer. Stop ends everything at once, and the routine calls it too when its time is
 * up.
 */
#include "world/props/CarAlarm.h"

#include "characters/damage/DamageReceiver.h"
#include "core/scenetools/SceneTools.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"

void CarAlarm::OnCreate() {
  if (LightObject) LightObject->SetActive(false);
  if (AlarmSource) AlarmSource->Loop = true;
  auto* collider = Self()->GetInParents<engine::Collider>(true);
  // With the collider on this very object no detour is needed; on a parent, damage is sent on to
  // here.
  if (!collider || collider->Self() == Self()) return;
  auto* retarget = collider->Get<DamageRetarget>();
  if (!retarget) retarget = collider->Self()->Add<DamageRetarget>();
  retarget->SetTarget(Self());
}

DamageResult CarAlarm::OnDamage(DamageData) {
  Call();
  return DamageResult::Applied;
}

void CarAlarm::Call() {
  // A hit during the alarm prolongs it, even with PlayOnce, which only bars a second start.
  if (_isEnabled) _timer = TimeToOff;
  else if (!(PlayOnce && _isPlayed)) StartRoutine(StartIE());
}

void CarAlarm::Stop() {
  _timer = 0;
  _isEnabled = false;
  if (AlarmSource) AlarmSource->Stop();
  if (LightObject) LightObject->SetActive(false);
  StopAllRoutines();
}

Routine CarAlarm::StartIE() {
  _isPlayed = true;
  _timer = TimeToOff;
  _isEnabled = true;
  // With no items the alarm still runs its time, silent and dark, and counts as played.
  if (!AlarmItems.empty()) {
    const AlarmItemData& item = AlarmItems[size_t(Random::Range(0, int(AlarmItems.size())))];
    if (AlarmSource) {
      AlarmSource->Clip = item.Audio;
      AlarmSource->Play();
    }
    if (LightObject) StartRoutine(Blinker::Blink(LightObject, item.BlinkDelay));
  }
  for (; _timer > 0; _timer -= Clock::GameStep()) co_await NextFrame();
  // Also ends the blinking, which runs as a routine of its own beside this one.
  Stop();
}

void CarAlarm::AlarmItemData::Describe(Type<AlarmItemData>& type) {
  type.Field("Audio", &AlarmItemData::Audio);
  type.Field("BlinkDelay", &AlarmItemData::BlinkDelay);
  type.Field("Duration", &AlarmItemData::Duration);
}

void CarAlarm::Describe(Type<CarAlarm>& type) {
  type.Implements<IDamageable>();
  type.Field("PlayOnce", &CarAlarm::PlayOnce);
  type.Field("TimeToOff", &CarAlarm::TimeToOff);
  type.Field("LightObject", &CarAlarm::LightObject);
  type.Field("AlarmSource", &CarAlarm::AlarmSource);
  type.Field("AlarmItems", &CarAlarm::AlarmItems);
  type.Operation("Call", &CarAlarm::Call);
  type.Operation("Stop", &CarAlarm::Stop);
}
