/*
 * Turns what happens to a bot into voice clips on one audio source. A profile index is drawn at
 * creation, and OnStart hooks the events and starts the loop of combat shouts. Talk stamps the
 * time that CanTalk compares, so reload and combat shouts respect the cooldown, while the rousing
 * shout, taunts and the death cry don't wait for it. Taunts and death also cut off whatever is
 * playing.
 */
#include "enemies/simplebot/SimpleBotSounds.h"

#include "characters/combat/HumanoidCombatController.h"
#include "characters/humanoid/Humanoid.h"
#include "enemies/simplebot/BotStartIdle.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/audio/AudioSource.h"

namespace {

// The comparison is inclusive: 30 passes on 31 of the 100 draws, 0 still passes on a draw of 0,
// and 99 or more always passes.
bool Passes(float percent) { return percent >= float(Random::Range(0, 100)); }

}  // namespace

void SimpleBotSounds::OnCreate() { SelectedProfileIndex = Random::Range(0, int(VoiceProfiles.size())); }

void SimpleBotSounds::OnStart() {
  const Humanoid& he = *TargetBot->Controlled;
  if (auto* idle = he.Get<BotStartIdle>()) idle->EndEvent.Add(this, &SimpleBotSounds::OnCombatStart);
  he.WeaponController->StartReloadEvent.Add(this, &SimpleBotSounds::OnReload);
  TargetBot->DeadEvent.Add(this, &SimpleBotSounds::OnDeath);
  TargetBot->TeaseEvent.Add(this, &SimpleBotSounds::OnTease);
  const BotVoiceProfileSO* voice = GetSelectedProfile();
  _shoutsInCombat = voice && voice->CombatExist();
  // Until the line above, _shoutsInCombat is false and OnEnable starts nothing, so the loop needs
  // this call. Later enables start it again by themselves.
  OnEnable();
}

void SimpleBotSounds::OnEnable() {
  if (_shoutsInCombat) _combat.Start(this, CombatIE());
}

BotVoiceProfileSO* SimpleBotSounds::GetSelectedProfile() const {
  // The cast turns a negative index into a huge one, so one comparison catches both ends.
  if (size_t(SelectedProfileIndex) < VoiceProfiles.size()) return VoiceProfiles[size_t(SelectedProfileIndex)].Get();
  Log::Error(format("Voice Profile Index = {} Not Exist", SelectedProfileIndex), this);
  return nullptr;
}

void SimpleBotSounds::Talk(Ref<AudioClip> clip) {
  // The cooldown runs from the start of a clip, not its end: with 3 seconds, a clip begun at 10
  // blocks others through 13.
  LastTimeTalked = Clock::Game();
  Source->PlayOneShot(clip);
}

void SimpleBotSounds::CancelTalk() { Source->Stop(); }

void SimpleBotSounds::OnCombatStart() {
  const BotVoiceProfileSO* voice = GetSelectedProfile();
  if (voice && voice->CombatStartExist() && TargetBot->IsAlive() && Passes(StartCombatProbability))
    Talk(voice->GetCombatStart());
}

void SimpleBotSounds::OnReload() {
  const BotVoiceProfileSO* voice = GetSelectedProfile();
  if (voice && CanTalk() && voice->ReloadExist() && !Source->IsPlaying() && Passes(ReloadProbability))
    Talk(voice->GetReload());
}

void SimpleBotSounds::OnTease() {
  const BotVoiceProfileSO* voice = GetSelectedProfile();
  if (!voice || !voice->TeaseExist()) return;
  CancelTalk();
  Talk(voice->GetTease());
}

void SimpleBotSounds::OnDeath(DamageData) {
  // The loop goes first, so that no combat shout can begin over the death cry.
  _combat.Stop();
  CancelTalk();
  const BotVoiceProfileSO* voice = GetSelectedProfile();
  if (!voice || !voice->DeathExist()) return;
  Source->SetEnabled(true);
  if (Passes(DeathProbability)) Source->PlayOneShot(voice->GetDeath());
}

Routine SimpleBotSounds::CombatIE() {
  for (; TargetBot->IsAlive(); co_await NextFrame()) {
    // Continue still passes through the NextFrame in the loop's header, so this is asked once a
    // frame and the delay begins only when he is ready to fight.
    if (!TargetBot->BrainIsRun() || !TargetBot->Controlled->CombatController->IsCombatReady()) continue;
    co_await Seconds(Random::Range(CombatDelayMin, CombatDelayMax));
    while (Source->IsPlaying()) co_await NextFrame();
    // Asked after both waits, because a reload shout or taunt may have restarted the cooldown
    // meanwhile. A failed chance costs him a whole new delay.
    if (!CanTalk() || !Passes(CombatProbability)) continue;
    if (const BotVoiceProfileSO* voice = GetSelectedProfile()) Talk(voice->GetCombat());
  }
}

void SimpleBotSounds::Describe(Type<SimpleBotSounds>& type) {
  type.Field("TargetBot", &SimpleBotSounds::TargetBot);
  type.Field("Source", &SimpleBotSounds::Source);
  type.Field("VoiceProfiles", &SimpleBotSounds::VoiceProfiles);
  type.Field("TalkCooldown", &SimpleBotSounds::TalkCooldown);
  type.Field("StartCombatProbability", &SimpleBotSounds::StartCombatProbability);
  type.Field("CombatProbability", &SimpleBotSounds::CombatProbability);
  type.Field("ReloadProbability", &SimpleBotSounds::ReloadProbability);
  type.Field("DeathProbability", &SimpleBotSounds::DeathProbability);
  type.Field("CombatDelayMin", &SimpleBotSounds::CombatDelayMin);
  type.Field("CombatDelayMax", &SimpleBotSounds::CombatDelayMax);
  type.Operation("Talk", &SimpleBotSounds::Talk);
  type.Operation("CancelTalk", &SimpleBotSounds::CancelTalk);
  type.Operation("OnCombatStart", &SimpleBotSounds::OnCombatStart);
}
