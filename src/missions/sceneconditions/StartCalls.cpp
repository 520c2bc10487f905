/*
 * Events are raised here as an object comes up: after a delay, by a flag in the preferences, on a
 * first run, or by whether a rewarded video is available. PreferenceActivator and
 * OnFirstRunSpawner remember by storing 1 under a key, and deleting that key starts them over.
 * EnableIsRewardExist stores nothing and asks the ads service each frame.
 */
#include "missions/sceneconditions/StartCalls.h"

#include "engine/data/Preferences.h"
#include "sdk/ads/TessaroAdvertising.h"

using engine::Preferences;

// --- CallOnStart ---
Routine CallOnStart::CallIE() {
  if (Delay > 0) co_await Seconds(Delay);
  Event.Raise();
}

void CallOnStart::Describe(Type<CallOnStart>& type) {
  type.Field("Delay", &CallOnStart::Delay);
  type.Field("Event", &CallOnStart::Event);
}

// --- PreferenceActivator ---
std::string PreferenceActivator::StoredKey() const { return engine::ToLower("activator_player_prefs_" + _key); }
// Reading, setting and resetting all go through StoredKey, which lowercases prefix and key
// together: "MyDoor" is kept as activator_player_prefs_mydoor.
bool PreferenceActivator::IsTriggered() const { return Preferences::GetInt(StoredKey()) == 1; }
void PreferenceActivator::ResetTrigger() { Preferences::Delete(StoredKey()); }

// Raises no event itself; the new state is told at the next Fire.
void PreferenceActivator::SetTrigger() {
  Preferences::SetInt(StoredKey(), 1);
  Log::Info("SetTrigger:" + _key, this);
}

void PreferenceActivator::OnEnable() {
  if (FireOnEnable) Fire();
}

// With FireOnEnable set too, both places fire as it comes up, so handlers must bear being called
// twice.
void PreferenceActivator::OnStart() {
  if (FireOnStart) Fire();
}

void PreferenceActivator::Describe(Type<PreferenceActivator>& type) {
  using Me = PreferenceActivator;
  type.Field("_key", &Me::_key);
  type.Field("FireOnEnable", &Me::FireOnEnable);
  type.Field("FireOnStart", &Me::FireOnStart);
  type.Field("ActivateEvent", &Me::ActivateEvent);
  type.Field("DeactivateEvent", &Me::DeactivateEvent);
  type.Operation("Fire", &Me::Fire);
  type.Operation("SetTrigger", &Me::SetTrigger);
  type.Operation("ResetTrigger", &Me::ResetTrigger);
}

// --- OnFirstRunSpawner ---
void OnFirstRunSpawner::OnCreate() {
  if (Preferences::GetInt(PPKey) != 0) {
    // A template is left as it is; only an object that isn't one is hidden.
    if (Target && !Target->IsTemplate()) Target->SetActive(false);
    return;
  }
  if (Target && Copy) Object::Instantiate(Target.Get(), Parent.Get());
  else if (Target) Target->SetActive(true);
  StartEvent.Raise();
  if (AutoSetAsSpawned) SetAsSpawned();
}

void OnFirstRunSpawner::SetAsSpawned() {
  Preferences::SetInt(PPKey, 1);
  // Flushed at once, so that the first run isn't repeated if the game ends soon after.
  Preferences::Flush();
}

void OnFirstRunSpawner::DeleteKey() { Preferences::Delete(PPKey); }

void OnFirstRunSpawner::Describe(Type<OnFirstRunSpawner>& type) {
  using Me = OnFirstRunSpawner;
  type.Field("PPKey", &Me::PPKey);
  type.Field("Copy", &Me::Copy);
  type.Field("Target", &Me::Target);
  type.Field("Parent", &Me::Parent);
  type.Field("AutoSetAsSpawned", &Me::AutoSetAsSpawned);
  type.Field("StartEvent", &Me::StartEvent);
  type.Operation("SetAsSpawned", &Me::SetAsSpawned);
  type.Operation("DeleteKey", &Me::DeleteKey);
}

// --- EnableIsRewardExist ---
void EnableIsRewardExist::OnEnable() {
  // May still be true from the last time. Cleared, it lets the next frame raise ExistEvent again
  // if a video is there.
  _available = false;
  NotExistEvent.Raise();
}

void EnableIsRewardExist::OnFrame() {
  const bool available = TessaroAdvertising::IsAdAvailable(AdType::RewardedVideo, _placement);
  // The new answer is stored before the event goes out. Answers of no, yes, yes, no raise
  // ExistEvent once, then NotExistEvent once.
  if (std::exchange(_available, available) != available) (available ? ExistEvent : NotExistEvent).Raise();
}

void EnableIsRewardExist::Describe(Type<EnableIsRewardExist>& type) {
  using Me = EnableIsRewardExist;
  type.Field("_placement", &Me::_placement);
  type.Field("ExistEvent", &Me::ExistEvent);
  type.Field("NotExistEvent", &Me::NotExistEvent);
}
