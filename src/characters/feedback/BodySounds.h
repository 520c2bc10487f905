#pragma once

#include "characters/rig/HumanoidBodyPart.h"

namespace engine {
class PhysicsMaterial;
}

// The sound of a hit on a body, by the part that was struck.
class BodyHitSound : public Component {
 public:
  struct SoundCollection {
    HumanoidBodyPart::PartTypes Part = HumanoidBodyPart::PartTypes::None;  // "Head|Body"
    std::vector<Ref<AudioClip>> Sounds;                                    // one of them, by chance

    static void Describe(Type<SoundCollection>& type);
  };
  Ref<AudioSource> Source;
  float MinPlayDelay = 0.1f;                 // seconds between two sounds
  std::vector<SoundCollection> Collections;  // the first that has the part counts

  void Hit(HumanoidBodyPart::PartTypes part);

  static void Describe(Type<BodyHitSound>& type);

 private:
  double _lastPlayTime = -1e9;
};

// Footsteps, when a foot comes down on the ground.
class FootstepEmitter : public Component {
 public:
  struct FootData {
    Ref<Object> CastPoint;  // the foot: looks for ground against its up direction
    bool IsPlayed = false;  // it is on the ground
    Vec3 LookedFrom{INFINITY, INFINITY, INFINITY};

    static void Describe(Type<FootData>& type);
  };
  struct SurfaceData {
    Ref<engine::PhysicsMaterial> Surface;
    std::vector<Ref<AudioClip>> Footsteps;

    static void Describe(Type<SurfaceData>& type);
  };
  float CastLenght = 0.2f;  // metres
  std::vector<FootData> Foots;
  Ref<AudioSource> Source;
  std::vector<Ref<AudioClip>> Footsteps;  // in turn, from the second on
  std::vector<SurfaceData> Surfaces;      // those that sound otherwise
  SceneEvent<> StepEvent;

  static void Describe(Type<FootstepEmitter>& type);

 protected:
  void OnFixedStep() override;

 private:
  void PlayFootstep(const engine::PhysicsMaterial* surface);

  size_t _lastSoundIndex = 0;
  double _lastPlayTime = -1e9;
};
