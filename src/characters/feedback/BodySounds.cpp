/*
 * Plays sounds for hits and steps, each kind behind a minimum delay on the game clock. Hit is told
 * the struck part; steps come from a ray at each foot that has moved, and only the change from no
 * ground to ground counts. A sound that falls within the delay is dropped, not put off.
 */
#include "characters/feedback/BodySounds.h"

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "engine/physics/Physics.h"

// --- BodyHitSound ---
void BodyHitSound::Hit(HumanoidBodyPart::PartTypes part) {
  if (Clock::Game() < _lastPlayTime + MinPlayDelay) return;
  // Set before the search, so a part without a sound also starts the delay.
  _lastPlayTime = Clock::Game();
  for (const SoundCollection& each : Collections) {
    // All bits of the part must be in the collection: 3 takes 1, but not 5, since 3 & 5 is 1.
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
  constexpr float Still = 0.01f;  // metres: most feet stand, and those of the dead lie
  for (FootData& foot : Foots) {
    if (!foot.CastPoint) continue;
    const Vec3 place = foot.CastPoint->Position();
    // Measured from the last look, not the last step, so slow movement adds up: at 3 mm a step the
    // fourth one looks.
    if ((place - foot.LookedFrom).SqrLength() < Still * Still) continue;
    foot.LookedFrom = place;
    engine::RayHit ground;
    bool onGround = engine::Physics::Raycast(place, -foot.CastPoint->Up(), ground, CastLenght);
    if (onGround && !foot.IsPlayed) PlayFootstep(ground.Material());
    // Set even if the delay kept the step silent, so it isn't made up for later.
    foot.IsPlayed = onGround;
  }
}

void FootstepEmitter::PlayFootstep(const engine::PhysicsMaterial* surface) {
  if (Clock::Game() <= _lastPlayTime + 0.25) return;
  auto special = std::ranges::find(Surfaces, surface, [](const SurfaceData& each) { return each.Surface.Get(); });
  const std::vector<Ref<AudioClip>>& sounds = special != Surfaces.end() ? special->Footsteps : Footsteps;
  if (!sounds.empty()) {
    // The index is shared by all surfaces: after 4, a list of three goes on with 5 % 3 = 2.
    _lastSoundIndex = (_lastSoundIndex + 1) % sounds.size();
    Source->PlayOneShot(sounds[_lastSoundIndex]);
  }
  _lastPlayTime = Clock::Game();
  StepEvent.Raise();
}

void FootstepEmitter::FootData::Describe(Type<FootData>& type) {
  type.Field("CastPoint", &FootData::CastPoint);
  type.Field("IsPlayed", &FootData::IsPlayed);
}

void FootstepEmitter::SurfaceData::Describe(Type<SurfaceData>& type) {
  type.Field("Surface", &SurfaceData::Surface);
  type.Field("Footsteps", &SurfaceData::Footsteps);
}

void FootstepEmitter::Describe(Type<FootstepEmitter>& type) {
  type.Field("CastLenght", &FootstepEmitter::CastLenght);
  type.Field("Foots", &FootstepEmitter::Foots);
  type.Field("Source", &FootstepEmitter::Source);
  type.Field("Footsteps", &FootstepEmitter::Footsteps);
  type.Field("Surfaces", &FootstepEmitter::Surfaces);
  type.Field("StepEvent", &FootstepEmitter::StepEvent);
}
