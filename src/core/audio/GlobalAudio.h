#pragma once

#include "Common.h"
#include "engine/audio/AudioSource.h"

// The sounds that every menu shares.
class GlobalAudio : public Component {
 public:
  static Ref<GlobalAudio> Instance;  // the first one

  Ref<AudioSource> System, UI;
  Ref<AudioClip> DefaultClickSound;

  void PlayDefaultClick() { UI->PlayOneShot(DefaultClickSound); }

  static void Describe(Type<GlobalAudio>& type);

 protected:
  void OnCreate() override;
};
