/*
 * Keeps the enabled listeners in the order they were switched on; when the last goes, the one
 * before it hears again.
 */
#include "engine/audio/AudioListener.h"

#include <vector>

namespace engine {

namespace {

std::vector<AudioListener*> listeners;

}  // namespace

AudioListener* AudioListener::Current() { return listeners.empty() ? nullptr : listeners.back(); }
void AudioListener::OnEnable() { listeners.push_back(this); }
void AudioListener::OnDisable() { std::erase(listeners, this); }

}  // namespace engine
