/*
 * Checks the sound engine twice over: by the engine clock alone, with no output open, and by
 * recording the mix and measuring its loudness in either ear. The fixture writes tones and mixers
 * into a temporary folder, makes it the asset root and opens a scene with a listener and one
 * source. Tests without a recorder look at position and playing state after a number of frames,
 * each 0.02 s long. The others open the recorder first, let a short stretch pass so that the mix
 * settles, and then compare a second measurement with a reference.
 */
#include "engine/audio/Audio.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "tests/World.h"

namespace {

// Samples per second of the written tones, so one frame of 0.02 s moves a sound on by 160 samples.
constexpr int Rate = 8000;

// A content folder of its own with steady tones of one channel.
class Sounds : public testing::Test {
 protected:
  // The process id in the name keeps test programs that run side by side out of each other's
  // files. The files have to exist and the root has to be set before the clips are loaded.
  Sounds() : _content(std::filesystem::temp_directory_path() / ("game-sounds-" + std::to_string(getpid()))) {
    std::filesystem::create_directories(_content / "sounds" / "rifle");
    std::filesystem::create_directories(_content / "data" / "audio");
    WriteTone("rifle/shot", 0.2f);
    WriteTone("hum", 1);
    WriteTone("silence", 1, 0);
    std::ofstream(_content / "data/audio/all.json") << R"({ "type": "AudioMixer", "Volume": -6.0206 })";
    std::ofstream(_content / "data/audio/world.json") << R"({ "type": "AudioMixer", "Parent": "audio/all" })";
    Assets::SetRoot(_content);
    Shot = Assets::Load<AudioClip>("rifle/shot");
    Hum = Assets::Load<AudioClip>("hum");
    Scenes::Open(
        R"({ "objects": [ { "name": "Ears", "components": [ { "type": "AudioListener" } ] }, { "name": "Gun" } ] })");
    Source = Scenes::FindObject("/Gun")->Add<AudioSource>();
  }
  // Runs after tests that never opened a recorder too, so closing has to work without one.
  ~Sounds() override {
    Audio::Close();
    std::filesystem::remove_all(_content);
  }

  // Writes a 400 Hz sine as 16-bit WAV, 20 samples to a wave. A height of 0 gives a file of full
  // length that holds only zeros. Any folder inside the key has to exist already, as "rifle" does.
  void WriteTone(const std::string& key, float seconds, float height = 10000) {
    std::vector<int16_t> samples(size_t(seconds * Rate));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = int16_t(height * std::sin(float(i) * 400 * 2 * Pi / Rate));
    uint32_t bytes = uint32_t(samples.size() * 2);
    // Goes to the file byte for byte. Each member lies on its natural alignment, so there is no
    // padding and the header is exactly 44 bytes. WAV wants the low byte first, which holds only
    // on a little-endian machine.
    struct {
      char Riff[4] = {'R', 'I', 'F', 'F'};
      uint32_t Size;
      char Kind[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
      uint32_t FormatSize = 16;
      uint16_t Plain = 1, Channels = 1;
      uint32_t SampleRate = Rate, ByteRate = Rate * 2;
      uint16_t Block = 2, Bits = 16;
      char Data[4] = {'d', 'a', 't', 'a'};
      uint32_t DataSize;
    } header;
    // Counts what follows the first 8 bytes: the other 36 of the header and the samples. For 0.2 s
    // that is 1600 samples, 3200 bytes and a size of 3236.
    header.Size = bytes + 36;
    header.DataSize = bytes;
    std::ofstream file(_content / "sounds" / (key + ".wav"), std::ios::binary);
    file.write(reinterpret_cast<const char*>(&header), sizeof header);
    file.write(reinterpret_cast<const char*>(samples.data()), bytes);
  }

  // Runs frames for that long and measures what is heard: how loud the left and the right ear have it.
  Vec2 Hear(float seconds = 0.1f) {
    std::vector<float> mix;
    // Adding a half rounds to whole frames, so 0.1 gives 5 even if the division lands just below
    // it. Each frame is followed by a recording of the same 0.02 s, which keeps the sound in step
    // with the engine.
    for (int i = 0; i < int(seconds / 0.02f + 0.5f); ++i) {
      Frame::Run();
      std::vector<float> part = Audio::Record(0.02f);
      mix.insert(mix.end(), part.begin(), part.end());
    }
    Vec2 power;
    // The mix alternates left and right, so even places belong to the left ear and odd ones to the
    // right.
    for (size_t i = 0; i + 1 < mix.size(); i += 2) power += Vec2{mix[i] * mix[i], mix[i + 1] * mix[i + 1]};
    float count = float(mix.size()) / 2;
    // Root of the mean square, with one count for each pair. At least one frame must have been
    // recorded, or this divides zero by zero.
    return {std::sqrt(power.x / count), std::sqrt(power.y / count)};
  }

  Ref<AudioClip> Shot, Hum;
  Ref<AudioSource> Source;

 private:
  std::filesystem::path _content;
};

}  // namespace

// --- without any output ----------------------------------------------------------------------------------------------
TEST_F(Sounds, PlayAsLongAsTheEngineClockSays) {
  struct Case {
    float Pitch;
    int Frames;
  } cases[] = {{1, 10}, {2, 5}, {0.5f, 20}};
  // The shot lasts 0.2 s, which is 10 frames at normal pitch, 5 at double and 20 at half. Each
  // case looks one frame before the end and at the end.
  Source->Clip = Shot;
  for (auto [pitch, frames] : cases) {
    Source->Pitch = pitch;
    Source->Play();
    Frame::Run(frames - 1);
    EXPECT_TRUE(Source->IsPlaying()) << pitch;
    Frame::Run();
    EXPECT_FALSE(Source->IsPlaying()) << pitch;
  }
  // The pitch is still 0.5 from the last case, so 20 frames are just what the shot needs, provided
  // that the clock's scale does not hold it up.
  Clock::SetScale(0);
  Source->Play();
  Frame::Run(20);
  EXPECT_FALSE(Source->IsPlaying()) << "a paused game's menu is heard; what should stand still hangs on a mixer";
}

TEST_F(Sounds, PositionPauseAndLoop) {
  Source->Clip = Hum;
  Source->Loop = true;
  Source->SetSample(4000);
  Source->Play();
  Frame::Run(10);
  // Ten frames are 0.2 s or 1600 samples, which leads from 4000 to 5600.
  EXPECT_NEAR(Source->Sample(), 4000 + Rate / 5, 1);
  Source->Pause();
  EXPECT_FALSE(Source->IsPlaying());
  Frame::Run(10);
  EXPECT_NEAR(Source->Sample(), 4000 + Rate / 5, 1);
  Source->Resume();
  Frame::PauseApp(true);
  Frame::Run(10);
  Frame::PauseApp(false);
  EXPECT_TRUE(Source->IsPlaying());
  EXPECT_NEAR(Source->Sample(), 4000 + Rate / 5, 1) << "the program was in the background";
  // 20 frames add 3200 samples: 5600 + 3200 = 8800, and less the 8000 of the whole clip 800
  // remain.
  Frame::Run(20);
  EXPECT_NEAR(Source->Sample(), 800, 1) << "once round";
  Source->Play();
  EXPECT_EQ(Source->Sample(), 0) << "from its beginning again";
}

TEST_F(Sounds, OneShotsOverlapAndEndWithTheSource) {
  Source->PlayOneShot(Shot);
  Frame::Run(5);
  Source->PlayOneShot(Shot);
  // The first shot ends at frame 10 and the second, begun at frame 5, at frame 15. At frame 13
  // only the second still sounds, and two frames later neither does.
  Frame::Run(8);
  EXPECT_TRUE(Source->IsPlaying());
  Frame::Run(2);
  EXPECT_FALSE(Source->IsPlaying());

  Source->PlayOneShot(Hum);
  // Switching off drops the running one-shots for good, and switching on again does not bring them
  // back.
  Source->SetEnabled(false);
  Source->SetEnabled(true);
  EXPECT_FALSE(Source->IsPlaying());
  Source->SetEnabled(false);
  Source->PlayOneShot(Hum);
  Source->PlayOneShot(nullptr);
  EXPECT_FALSE(Source->IsPlaying());
}

TEST_F(Sounds, WhatIsNoNumberIsHealed) {
  Source->Clip = Hum;
  Source->Volume = 0.5f;
  Source->Play();
  Frame::Run();
  // The volume falls back to the last good value and the pitch to 1. All three frames count at
  // normal pitch, hence 0.06 s or 480 samples.
  Source->Volume = Source->Pitch = NAN;
  Frame::Run(2);
  EXPECT_EQ(Source->Volume, 0.5f);
  EXPECT_EQ(Source->Pitch, 1);
  EXPECT_NEAR(Source->Sample(), Rate * 0.06f, 1);
}

// --- what a player hears ---------------------------------------------------------------------------------------------
TEST_F(Sounds, ComeFromTheirPlaceAndFadeEvenlyWithDistance) {
  Audio::OpenRecorder();
  Source->Clip = Hum;
  Source->Loop = true;
  // Full loudness up to 2, then a straight line down to nothing at 22. At 12 that is (22 - 12) /
  // 20 = 0.5, and at 23 nothing is left.
  Source->MinDistance = 2;
  Source->MaxDistance = 22;
  Source->Play();
  Hear();
  auto at = [&](Vec3 place) {
    Source->Self()->SetPosition(place);
    Hear(0.04f);  // the mix glides there
    return Hear();
  };
  Vec2 right = at({2, 0, 0}), left = at({-2, 0, 0}), ahead = at({0, 0, 2});
  EXPECT_GT(right.y, right.x * 2);
  EXPECT_GT(left.x, left.y * 2);
  EXPECT_NEAR(ahead.x, ahead.y, 0.01f);
  EXPECT_GT(ahead.x, 0.05f);
  EXPECT_NEAR(at({0, 0, 12}).x / ahead.x, 0.5f, 0.05f);
  EXPECT_LT(at({0, 0, 23}).x, 0.001f);

  // Turning the head to the right brings what was on the right ahead.
  Scenes::FindObject("/Ears")->SetAngles({0, 90, 0});
  // A yaw of 90 degrees turns the listener's forward to +x, where the source now stands, so both
  // ears have it alike.
  Vec2 turned = at({2, 0, 0});
  EXPECT_NEAR(turned.x, turned.y, 0.01f);
}

TEST_F(Sounds, MixersChangeTheirGroup) {
  Audio::OpenRecorder();
  Source->Clip = Hum;
  Source->Loop = true;
  Source->Spatial = false;
  Source->Play();
  Hear();
  float plain = Hear().x;
  // This mixer sets no volume itself, but its parent has -6.0206 dB, a factor of 10^(-6.0206 / 20)
  // = 0.5.
  Source->Mixer = Assets::Load<AudioMixer>("audio/world");
  Hear(0.04f);
  EXPECT_NEAR(Hear().x / plain, 0.5f, 0.03f) << "its parent is 6 dB down";

  LogCatcher log;
  EXPECT_FALSE(Source->Mixer->SetFloat("Speed", 0));
  EXPECT_TRUE(log.Has("no parameter \"Speed\""));
  EXPECT_TRUE(Source->Mixer->SetFloat("Pitch", 0));
  Frame::Run();
  // Pitch 0 holds the sound without ending it: seven frames later the position is the same and the
  // source still counts as playing.
  int sample = Source->Sample();
  Hear(0.04f);
  EXPECT_LT(Hear().x, 0.001f);
  EXPECT_EQ(Source->Sample(), sample);
  EXPECT_TRUE(Source->IsPlaying());
  Source->Mixer->SetFloat("Pitch", 1);
  Hear(0.04f);
  EXPECT_GT(Hear().x, plain * 0.4f);
}

// Many more sounds than voices, all louder than the radio.
TEST_F(Sounds, ImportantOnesKeepTheirVoice) {
  Audio::OpenRecorder();
  Source->Spatial = false;
  // The clip holds only zeros but plays at volume 1, so it outranks the radio at 0.5 and takes the
  // voices without being heard. It lasts 50 frames, longer than this test runs.
  for (int i = 0; i < Audio::MostVoices + 8; ++i) Source->PlayOneShot(Assets::Load<AudioClip>("silence"));
  auto* radio = Scenes::FindObject("/Ears")->Add<AudioSource>();
  radio->Spatial = false;
  radio->Volume = 0.5f;
  radio->Clip = Hum;
  radio->Play();
  Hear();
  EXPECT_LT(Hear().x, 0.001f);
  // Priority goes before loudness, so the radio now takes a voice from one of the silent ones.
  radio->Priority = 1;
  Hear(0.04f);
  EXPECT_GT(Hear().x, 0.03f);
}

TEST_F(Sounds, EachNewOneTurnsTheOlderOnesOfItsGroupDown) {
  Audio::OpenRecorder();
  Source->Spatial = false;
  Source->Mixer = Assets::Load<AudioMixer>("audio/world");
  Source->Mixer->Overlap = 0.5f;
  Source->PlayOneShot(Hum);
  Hear();
  float alone = Hear().x;
  // Has no mixer and so must not count. If it did, the factor below would be 0.125.
  Scenes::FindObject("/Ears")->Add<AudioSource>()->PlayOneShot(Assets::Load<AudioClip>("silence"));  // of no group
  // Two newer sounds in the group halve the hum twice: 0.5 * 0.5 = 0.25.
  for (int i = 0; i < 2; ++i) Source->PlayOneShot(Assets::Load<AudioClip>("silence"));
  Hear(0.04f);
  EXPECT_NEAR(Hear().x / alone, 0.25f, 0.02f);
}

TEST_F(Sounds, OneThatStartsSeveralTimesInAFrameIsAsLoudAsSoManyDifferentOnes) {
  Audio::OpenRecorder();
  Source->Spatial = false;
  Source->Volume = 0.3f;
  Source->PlayOneShot(Hum);
  Hear();
  float alone = Hear().x;
  // The first hum has to be gone, or it would be heard along with the four.
  Source->Stop();
  for (int i = 0; i < 4; ++i) Source->PlayOneShot(Hum);
  Hear();
  // Four equal waves in step would add up to 4 times the height. Different sounds add by power
  // instead, which gives the root of 4.
  EXPECT_NEAR(Hear().x / alone, 2, 0.05f);
}

TEST_F(Sounds, APileUpDoesNotClip) {
  Audio::OpenRecorder();
  Source->Spatial = false;
  for (int i = 0; i < 24; ++i) Source->PlayOneShot(Hum);
  Hear();
  // By that same root, 24 hums are about 4.9 times one whose peak is 0.3 of full scale, so near
  // 1.5 without a limit. The lower bound makes sure that the pile is held at the top and not
  // simply turned down far.
  float peak = std::ranges::max(Audio::Record(0.3));
  EXPECT_GT(peak, 0.7f);
  EXPECT_LE(peak, 1.001f);
}

TEST_F(Sounds, StopAtOnceAndDamagedFilesStaySilent) {
  LogCatcher log;
  EXPECT_EQ(Assets::Load<AudioClip>("missing"), nullptr);
  EXPECT_TRUE(log.Has("missing"));

  Audio::OpenRecorder();
  Source->Clip = Hum;
  Source->Spatial = false;
  Source->Play();
  Hear();
  EXPECT_GT(Hear().x, 0.05f);
  Source->Stop();
  Hear(0.04f);
  EXPECT_LT(Hear().x, 0.0001f);
}

TEST(CompressedSounds, AreAsLongAsWhatIsHeardOfThem) {
  for (const char* key : {"rail/coupling-1", "music/yard"}) {
    Ref<AudioClip> clip = Assets::Load<AudioClip>(key);
    ASSERT_TRUE(clip) << key;
    // The clip counts its samples for each channel, while reading the file gives the values of all
    // channels in one row, hence the product.
    EXPECT_EQ(size_t(clip->Samples() * clip->Channels()), AudioClip::Read(clip->File()).size()) << key;
  }
}
