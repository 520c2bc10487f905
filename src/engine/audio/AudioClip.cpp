/*
 * Makes clips in two stages: Make takes just length, rate and channels from a file, and Read
 * decodes the samples later. Ogg Vorbis files are measured by their first and last bytes, others
 * by opening them with libsndfile. Both ways pass through Check before a clip is built.
 */
#include "engine/audio/AudioClip.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "engine/audio/Audio.h"

namespace engine {

namespace {

using Sound = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

void Check(const SF_INFO& info) {
  if (info.channels > 2) throw std::runtime_error("a sound has one or two channels");
  // A count up to 2^29 fits the clip's int, and so does twice that for two channels.
  if (info.frames <= 0 || info.frames > (1 << 29)) throw std::runtime_error("there is no sound in it");
}

Sound OpenSound(const std::filesystem::path& file, SF_INFO& info) {
  Sound sound(sf_open(file.c_str(), SFM_READ, &info), &sf_close);
  if (!sound) throw std::runtime_error(sf_strerror(nullptr));
  Check(info);
  return sound;
}

// What the first and the last page of an Ogg Vorbis file say: opening it would build the decoder's tables, which takes
// half a millisecond for each of a level's hundred sounds. False: it is something else, or too odd to judge here.
bool ReadEnds(const std::filesystem::path& file, SF_INFO& info) {
  std::ifstream stream(file, std::ios::binary | std::ios::ate);
  const std::streamoff size = stream.tellg();
  constexpr std::streamoff LongestPage = 65307;
  std::string head(44, 0), tail(size_t(std::clamp<std::streamoff>(size, 0, LongestPage)), 0);
  stream.seekg(0).read(head.data(), std::streamsize(head.size()));
  stream.seekg(-std::streamoff(tail.size()), std::ios::end).read(tail.data(), std::streamsize(tail.size()));
  const size_t page = tail.rfind("OggS");
  if (!stream || !head.starts_with("OggS") || head.compare(28, 7, "\1vorbis") || page + 14 > tail.size()) return false;
  int64_t samples = 0;
  // The last page tells how many samples of each channel end with it, which is the length. The
  // field needn't be aligned, hence memcpy.
  std::memcpy(&samples, &tail[page + 6], sizeof samples);
  // 28 bytes of page header, 7 of signature and 4 of version come before the channels at 39; the
  // rate fills 40 to 43.
  std::memcpy(&info.samplerate, &head[40], sizeof info.samplerate);
  info.channels = uint8_t(head[39]);
  info.frames = samples;
  return info.samplerate > 0 && info.channels > 0;
}

}  // namespace

Referable* AudioClip::Make(const std::string&, const std::filesystem::path& file) {
  SF_INFO info{};
  if (ReadEnds(file, info)) Check(info);
  else OpenSound(file, info);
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
  // Without this, decoded values beyond full scale could wrap around to the other sign instead of
  // stopping at the limit.
  sf_command(sound.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
  std::vector<int16_t> samples(size_t(info.frames * info.channels));
  // Fewer frames may come than the header promised, and the vector shrinks to them: 900 frames in
  // stereo leave 1800 values.
  samples.resize(size_t(sf_readf_short(sound.get(), samples.data(), info.frames) * info.channels));
  return samples;
}

}  // namespace engine
