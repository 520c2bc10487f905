#include "engine/audio/AudioClip.h"

#include <sndfile.h>

#include <memory>
#include <stdexcept>

#include "engine/audio/Audio.h"

namespace engine {

namespace {

using Sound = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

Sound OpenSound(const std::filesystem::path& file, SF_INFO& info) {
  Sound sound(sf_open(file.c_str(), SFM_READ, &info), &sf_close);
  if (!sound) throw std::runtime_error(sf_strerror(nullptr));
  if (info.channels > 2) throw std::runtime_error("a sound has one or two channels");
  if (info.frames <= 0 || info.frames > (1 << 29)) throw std::runtime_error("there is no sound in it");
  return sound;
}

}  // namespace

Referable* AudioClip::Make(const std::string&, const std::filesystem::path& file) {
  SF_INFO info{};
  OpenSound(file, info);
  auto* clip = new AudioClip;
  clip->_file = file;
  clip->_samples = int(info.frames);
  clip->_rate = info.samplerate;
  clip->_channels = info.channels;
  if (Audio::IsOpen()) Audio::Load(*clip);
  return clip;
}

std::vector<int16_t> AudioClip::Read(const std::filesystem::path& file) {
  SF_INFO info{};
  Sound sound = OpenSound(file, info);
  sf_command(sound.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
  std::vector<int16_t> samples(size_t(info.frames * info.channels));
  samples.resize(size_t(sf_readf_short(sound.get(), samples.data(), info.frames) * info.channels));
  return samples;
}

}  // namespace engine
