#include "characters/feedback/BodySounds.h"

#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"

// --- BodyHitSound ---
void BodyHitSound::Hit(HumanoidBodyPart::PartTypes part) {
  if (Clock::Game() < _lastPlayTime + MinPlayDelay) return;
  _lastPlayTime = Clock::Game();
  for (const SoundCollection& each : Collections) {
    if ((int(each.Part) & int(part)) != int(part)) continue;
    if (!each.Sounds.empty()) Source->PlayOneShot(each.Sounds[size_t(Random::Range(0, int(each.Sounds.size())))]);
    return;
  }
}

void BodyHitSound::SoundCollection::Describe(Type<SoundCollection>& type) {
  type.Field("Part", &SoundCollection::Part);
  type.Field("Sounds", &SoundCollection::Sounds);
}

void BodyHitSound::Describe(Type<BodyHitSound>& type) {
  type.Field("Source", &BodyHitSound::Source);
  type.Field("MinPlayDelay", &BodyHitSound::MinPlayDelay);
  type.Field("Collections", &BodyHitSound::Collections);
  type.Operation("Hit", &BodyHitSound::Hit);
}

// --- FootstepEmitter ---
void FootstepEmitter::OnFixedStep() {
  for (FootData& foot : Foots) {
    if (!foot.CastPoint) continue;
    bool onGround = engine::Physics::Raycast(foot.CastPoint->Position(), -foot.CastPoint->Up(), CastLenght);
    if (onGround && !foot.IsPlayed) PlayFootstep();
    foot.IsPlayed = onGround;
  }
}

void FootstepEmitter::PlayFootstep() {
  if (Clock::Game() <= _lastPlayTime + 0.25) return;
  if (!Footsteps.empty()) {
    _lastSoundIndex = (_lastSoundIndex + 1) % Footsteps.size();
    Source->PlayOneShot(Footsteps[_lastSoundIndex]);
  }
  _lastPlayTime = Clock::Game();
  StepEvent.Raise();
}

void FootstepEmitter::FootData::Describe(Type<FootData>& type) {
  type.Field("CastPoint", &FootData::CastPoint);
  type.Field("IsPlayed", &FootData::IsPlayed);
}

void FootstepEmitter::Describe(Type<FootstepEmitter>& type) {
  type.Field("CastLenght", &FootstepEmitter::CastLenght);
  type.Field("Foots", &FootstepEmitter::Foots);
  type.Field("Source", &FootstepEmitter::Source);
  type.Field("Footsteps", &FootstepEmitter::Footsteps);
  type.Field("StepEvent", &FootstepEmitter::StepEvent);
}
