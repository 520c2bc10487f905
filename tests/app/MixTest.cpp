/*
 * Records the sound of whole levels played by the hand and measures whether the mix is loud enough
 * without going over the limit. ReadWav fetches the samples, Loudness filters and averages them in
 * blocks, and Peak finds the loudest ones. They work on left and right samples in turn.
 */
#include <algorithm>
#include <cmath>
#include <numeric>
#include <span>

#include "engine/audio/Recording.h"
#include "tests/app/Program.h"

namespace {

// Dividing before doubling keeps it even, so a tenth always begins with a left sample. A rate of
// 48000 would give 9600.
constexpr size_t Tenth = engine::Recording::Rate / 10 * 2;  // of a second, in samples of left and right in turn

std::vector<float> ReadWav(const fs::path& file) {
  std::stringstream stream;
  stream << std::ifstream(file, std::ios::binary).rdbuf();
  const std::string bytes = stream.str();
  // The samples follow the tag and its length, 4 bytes each, hence the 8. They are taken as 32-bit
  // floats without conversion; without the tag the result is empty.
  const size_t start = bytes.find("data");
  if (start == bytes.npos) return {};
  std::vector<float> samples((bytes.size() - start - 8) / sizeof(float));
  bytes.copy(reinterpret_cast<char*>(samples.data()), samples.size() * sizeof(float), start + 8);
  return samples;
}

// A second-order filter that carries Z1 and Z2 from one sample to the next, so it must get one
// channel only, in order.
struct Filter {
  double B0, B1, B2, A1, A2, Z1 = 0, Z2 = 0;

  double operator()(double in) {
    double out = B0 * in + Z1;
    // Z1 needs the old Z2, so it has to be updated first.
    Z1 = B1 * in - A1 * out + Z2;
    Z2 = B2 * in - A2 * out;
    return out;
  }
};

// Integrated loudness in LUFS after ITU-R BS.1770: K-weighted, in blocks of 0.4 s, of which the quiet ones don't count.
double Loudness(std::span<const float> samples) {
  const Filter head{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
  const Filter lowCut{1, -2, 1, -1.99004745483398, 0.99007225036621};
  // Left and right each have their own pair, picked by i % 2, because the filters remember their
  // past.
  Filter heads[] = {head, head}, lowCuts[] = {lowCut, lowCut};
  std::vector<double> tenths(samples.size() / Tenth), blocks;
  // A tenth holds Tenth / 2 samples per channel. Dividing by that gives the mean square of the
  // left plus that of the right.
  for (size_t i = 0; i < tenths.size() * Tenth; ++i)
    tenths[i / Tenth] += std::pow(lowCuts[i % 2](heads[i % 2](samples[i])), 2) * 2 / Tenth;
  // Blocks overlap: a new one starts every tenth, so 10 tenths make 7 blocks.
  for (size_t i = 3; i < tenths.size(); ++i)
    blocks.push_back((tenths[i - 3] + tenths[i - 2] + tenths[i - 1] + tenths[i]) / 4);
  auto meanAbove = [&](double gate) {
    std::erase_if(blocks, [gate](double power) { return power <= gate; });
    return std::accumulate(blocks.begin(), blocks.end(), 0.0) / double(blocks.size());
  };
  // The inner call comes first and drops blocks for good. Its gate lies at -0.691 + 10 *
  // log10(1.17e-7), about -70; the outer one lies 10 dB below the mean of what is left.
  return -0.691 + 10 * std::log10(meanAbove(meanAbove(1.17e-7) / 10));
}

// Decibels that all but the loudest samples keep below.
double Peak(std::vector<float> samples, std::ptrdiff_t allBut = 0) {
  for (float& sample : samples) sample = std::fabs(sample);
  // Puts the sample with allBut louder ones before it in its place: 0 gives the loudest, 10 the
  // eleventh. Full scale, 1, is 0 dB.
  std::ranges::nth_element(samples, samples.begin() + allBut, std::greater());
  return 20 * std::log10(samples[size_t(allBut)]);
}

struct TheMix : ProgramTest, testing::WithParamInterface<const char*> {};

TEST_P(TheMix, OfAWholeLevelIsLoudEnoughAndLeavesRoomForItsPeaks) {
  std::ofstream(Folder / "script") << "fight\nwait 4\n";
  ASSERT_EQ(Run(engine::format("--scene '{1}' --offscreen 432x960 --no-drawing --step 0.0333 --seed 1 "
                               "--script {0}/script --sound {0}/mix.wav",
                               Folder.string(), GetParam())),
            0)
      << Output;
  const std::vector<float> mix = ReadWav(Folder / "mix.wav");
  // At least 20 seconds, so that an empty or broken-off recording fails here and not in the sums
  // below.
  ASSERT_GT(mix.size(), 200 * Tenth);
  EXPECT_NEAR(Loudness(mix), -18, 2);
  EXPECT_LT(Peak(mix), 0);
  EXPECT_LT(Peak(mix, 10), -1) << "a blast is over the limit for a tenth of a millisecond before it is turned down";
}
INSTANTIATE_TEST_SUITE_P(Places, TheMix,
                         testing::Values("2 Fuel Dump", "4 Desert", "Sweep Depot", "Sweep Refinery",
                                         "Overwatch Harbour"));

}  // namespace
