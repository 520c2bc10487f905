/*
 * Opens the file before it switches Audio to the recorder, so a path that can't be written leaves
 * the output as it was. Add then fetches the mix for each stretch of time and writes it as stereo
 * pairs.
 */
#include "engine/audio/Recording.h"

#include <sndfile.h>

#include <stdexcept>

#include "engine/audio/Audio.h"
#include "engine/base/Text.h"

namespace engine {

Recording::Recording(const std::filesystem::path& file) {
  SF_INFO info{};
  info.samplerate = Rate;
  info.channels = 2;
  info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
  _file = sf_open(file.c_str(), SFM_WRITE, &info);
  if (!_file) throw std::runtime_error(format("{} can't be written: {}", file.string(), sf_strerror(nullptr)));
  Audio::OpenRecorder(Rate);
}

Recording::~Recording() { sf_close(_file); }

void Recording::Add(double seconds) {
  _due += seconds * Rate;
  const std::vector<float> mix = Audio::Record(_due / Rate);
  const auto count = sf_count_t(mix.size() / 2);
  // 0.01001 seconds are 480.48 samples; when 480 pairs come, 0.48 waits for the next call.
  _due -= double(count);
  if (sf_writef_float(_file, mix.data(), count) != count)
    throw std::runtime_error(format("The recording breaks off: {}", sf_strerror(_file)));
}

}  // namespace engine
