#pragma once

#include <cstdint>
#include <vector>

#include "engine/data/Assets.h"

namespace engine {

// A sound: content/sounds/KEY.ogg, .wav or .flac. What is to sound from a place in the world has one channel. The
// length is known at once; the samples are read when there is something to hear them with.
class AudioClip : public Asset {
 public:
  int Samples() const { return _samples; }  // of each channel
  int Rate() const { return _rate; }        // samples a second
  int Channels() const { return _channels; }
  float Seconds() const { return float(_samples) / float(_rate); }
  // All samples of the file, the channels in turn; on any thread. Throws a text when it is damaged.
  static std::vector<int16_t> Read(const std::filesystem::path& file);
  const std::filesystem::path& File() const { return _file; }

  static Referable* Make(const std::string& key, const std::filesystem::path& file);  // for Assets
  static void Describe(Type<AudioClip>& type) { type.Base<Asset>(); }

 private:
  std::filesystem::path _file;
  int _samples = 0, _rate = 1, _channels = 1;
};

}  // namespace engine
