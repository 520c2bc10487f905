/*
 * Makes the first component created the shared Instance, later ones leaving it in place, and
 * describes the sources and click sound.
 */
#include "core/audio/GlobalAudio.h"

Ref<GlobalAudio> GlobalAudio::Instance;

void GlobalAudio::Describe(Type<GlobalAudio>& type) {
  type.Field("System", &GlobalAudio::System);
  type.Field("UI", &GlobalAudio::UI);
  type.Field("DefaultClickSound", &GlobalAudio::DefaultClickSound);
  type.Operation("PlayDefaultClick", &GlobalAudio::PlayDefaultClick);
}

void GlobalAudio::OnCreate() {
  if (!Instance) Instance = this;
}
