#pragma once

#include "Common.h"
#include "core/save/PlayerPrefsEx.h"
#include "engine/audio/AudioSource.h"

// The sounds that every menu shares, and the option to hear anything at all.
class GlobalAudio : public Component {
 public:
  static Ref<GlobalAudio> Instance;  // the first one

  Ref<AudioSource> System, UI;
  Ref<AudioClip> DefaultClickSound;
  Ref<engine::AudioMixer> Output;  // all that is heard; silent while the option is off

  void PlayDefaultClick() { UI->PlayOneShot(DefaultClickSound); }
  static bool IsEnabled() { return PlayerPrefsEx::GetBool("sound_enabled", true); }
  void SetEnabled(bool isEnabled);

  static void Describe(Type<GlobalAudio>& type);

 protected:
  void OnCreate() override;

 private:
  void Apply();
};
