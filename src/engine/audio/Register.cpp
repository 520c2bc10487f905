/*
 * Makes the audio types known to the engine, has Assets build clips from sound files with
 * AudioClip::Make, and hooks Audio into the frame loop: Update before drawing, PauseApp when
 * AppPaused is raised.
 */
#include "engine/Engine.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterAudio() {
  Types::Add<AudioClip, AudioMixer, AudioListener, AudioSource>();
  Assets::AddLoader({.Type = IdOf<AudioClip>(),
                     .Folder = "sounds",
                     .Endings = {".ogg", ".wav", ".flac"},
                     .Make = &AudioClip::Make,
                     .Prefix = ""});
  Frame::At(Step::BeforeDraw, &Audio::Update, 100);  // everything stands where it will be seen
  Frame::AppPaused.Add(nullptr, &Audio::PauseApp);
}

}  // namespace engine
