/*
 * Plays small clips through a VideoPlayer and checks the frames it shows, the events it raises and
 * how it takes damaged data. Open writes the bytes as a clip file, loads it into a new scene and
 * hooks the events to Told, so their order and frames can be compared as one string. The tests
 * then step through time by counted frames.
 */
#include <gtest/gtest.h>

#include "engine/base/Random.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/render/resources/Texture.h"
#include "engine/video/VideoPlayer.h"
#include "tests/World.h"

namespace {

// stripes.ivf has ten frames of 48 x 32 in a second: red above, and below a blue whose red part is 20 a frame.
struct VideoTest : testing::Test {
  VideoPlayer* Open(std::string_view bytes) {
    static int count = 0;
    // A new number for each call keeps the clips apart; it is also the key for Load, without
    // folder or ending.
    File = Preferences::Folder() / format("content/videos/{}.ivf", ++count);
    std::filesystem::create_directories(File.parent_path());
    ReplaceFile(File, bytes);
    Assets::SetRoot(Preferences::Folder() / "content");
    Scenes::Open(R"({"objects": [{"name": "Film", "components": [{"type": "VideoPlayer"}]}]})");
    auto* player = Scenes::FindObject("/Film")->Get<VideoPlayer>();
    player->SetClip(Assets::Load<VideoClip>(std::to_string(count)));
    // One test may open many clips, so what the last one told is dropped first.
    Told.clear();
    player->Prepared.Add(nullptr, [this] { Told += "prepared "; });
    player->Started.Add(nullptr, [this, player] { Told += format("started@{} ", player->Frame()); });
    player->EndReached.Add(nullptr, [this, player] { Told += format("end@{} ", player->Frame()); });
    return player;
  }
  static void ExpectColour(const VideoPlayer& player, int y, std::array<int, 4> colour) {
    // A derived type may name a protected member, and the pointer to member it yields fits any
    // Texture.
    struct Open : Texture {
      using Texture::_pixels;
    };
    // Row 0 is the lowest. At y = 3 the pixel starts at byte (3 * 48 + 20) * 4 = 656.
    const uint8_t* pixel = &(player.Picture()->*&Open::_pixels)[size_t(y * 48 + 20) * 4];
    for (size_t part = 0; part < 4; ++part) EXPECT_NEAR(pixel[part], colour[part], 5) << "part " << part;
  }

  const std::string Stripes = ReadFile("tests/engine/video/stripes.ivf");
  std::filesystem::path File;
  std::string Told;
};

TEST_F(VideoTest, ShowsEachFrameAtItsTimeTheRightWayUp) {
  VideoPlayer& player = *Open(Stripes);
  Clock::SetScale(0);
  player.Play();
  EXPECT_FALSE(player.IsPlaying());
  // One frame to get going, then 27 more: at 0.02 s each they come to 0.54 s, within frame 5,
  // whose lower half has a red part of 5 * 20 = 100.
  Frame::Run(1 + 27);
  EXPECT_EQ(player.Frame(), 5);
  ExpectColour(player, 28, {200, 40, 40, 255});
  ExpectColour(player, 3, {100, 100, 220, 255});

  player.Pause();
  Frame::Run(100);
  EXPECT_EQ(player.Frame(), 5);
  // 0.25 s lies in frame 2, so the second start is told with 2 and the red part is 40.
  player.SetTime(0.25);
  player.Play();
  Frame::Run();
  ExpectColour(player, 3, {40, 40, 220, 255});
  Frame::Run(36);
  EXPECT_TRUE(player.IsPlaying());
  Frame::Run(3);
  EXPECT_EQ(Told, "prepared started@0 started@2 end@9 ");
  ExpectColour(player, 3, {180, 180, 220, 255});
}

TEST_F(VideoTest, HoweverLateItIsTheFirstAndTheLastFrameAreSeenInEachLoop) {
  VideoPlayer& player = *Open(Stripes);
  // A step of 0.02 s now covers 20 s, or 20 loops, yet frames 0 and 9 must both turn up.
  player.Speed = 1000;
  player.Loop = true;
  player.Play();
  Frame::Run(3);
  EXPECT_EQ(Told, "prepared started@0 end@9 ");
  player.Speed = 1;
  Frame::Run();
  ExpectColour(player, 3, {0, 0, 220, 255});
}

TEST_F(VideoTest, AClipThatIsReplacedOrEndedWhileItIsReadIsDropped) {
  VideoPlayer& player = *Open(Stripes);
  VideoClip* clip = player.Clip();
  player.Play();
  // No frame has run since Play, so the clip is taken away before it could tell anything.
  player.SetClip(nullptr);
  Frame::Run(2);
  EXPECT_FALSE(player.IsPrepared());
  player.SetClip(clip);
  player.Play();
  Object::DestroyNow(player.Self());
  Frame::Run(2);
  EXPECT_EQ(Told, "");
}

TEST_F(VideoTest, ADamagedFileIsRefusedOrPlaysToItsEnd) {
  auto with = [&](size_t at, std::string_view bytes) { return std::string(Stripes).replace(at, bytes.size(), bytes); };
  const struct {
    const char* What;
    std::string Bytes;
    int Frames, Complaints;
  } cases[] = {
      {"empty", "", 0, 0},
      {"another codec", with(8, "VP90"), 0, 0},
      {"huge", with(12, "\xFF\xFF"), 0, 0},
      {"no rate", with(16, std::string(4, 0)), 0, 0},
      {"a first frame longer than the file", with(32, "\xFF\xFF\xFF\xFF"), 0, 0},
      {"cut short", Stripes.substr(0, Stripes.size() - 3), 9, 0},
      {"larger than its pictures", with(12, "\x60"), 10, 1},
      {"no key frame", with(47, "???"), 10, 1},
  };
  for (const auto& [what, bytes, frames, complaints] : cases) {
    SCOPED_TRACE(what);
    LogCatcher log;
    VideoPlayer& player = *Open(bytes);
    player.Play();
    Frame::Run(55);
    EXPECT_EQ(Told, frames ? format("prepared started@0 end@{} ", frames - 1) : "");
    EXPECT_EQ(log.Count("is damaged at frame"), complaints);
    // A refused clip, with 0 frames, tells no event but must log something; one that plays without
    // complaints must log nothing.
    EXPECT_EQ(log.Messages.empty(), frames && !complaints);
  }

  LogCatcher log;
  for (int round = 0; round < 100; ++round) {
    std::string bytes = Stripes;
    // Damage starts at byte 44, behind the header and the first frame's length, so the clip can
    // still be opened.
    for (int i = 0; i < 4; ++i) bytes[size_t(Random::Range(44, int(bytes.size())))] = char(Random::Range(0, 256));
    VideoPlayer& player = *Open(bytes);
    // Once loaded, a clip must reach its end even if its file is gone.
    if (round == 0) std::filesystem::remove(File);
    player.Play();
    Frame::Run(55);
    EXPECT_NE(Told.find("end@"), Told.npos) << round;
  }
}

}  // namespace
