#include "core/audio/GlobalAudio.h"

#include "engine/audio/AudioMixer.h"

Ref<GlobalAudio> GlobalAudio::Instance;

void GlobalAudio::Describe(Type<GlobalAudio>& type) {
  type.Field("System", &GlobalAudio::System);
  type.Field("UI", &GlobalAudio::UI);
  type.Field("DefaultClickSound", &GlobalAudio::DefaultClickSound);
  type.Field("Output", &GlobalAudio::Output);
  type.Operation("PlayDefaultClick", &GlobalAudio::PlayDefaultClick);
}

void GlobalAudio::OnCreate() {
  if (!Instance) Instance = this;
  Apply();
}

void GlobalAudio::SetEnabled(bool isEnabled) {
  PlayerPrefsEx::SetBool("sound_enabled", isEnabled);
  Apply();
}

void GlobalAudio::Apply() {
  if (Output) Output->Volume = IsEnabled() ? 0 : -80;
}
