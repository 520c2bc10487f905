/*
 * Checks the two components that play sound tracks through an AudioSource. The first test follows
 * the fade of MusicPlayer by reading the source's volume. The Radio fixture opens a level, a
 * player and a radio whose probabilities are all 0, so it stays silent until a test hands it
 * tracks and raises a probability. Heard then runs the game for a while and tells whether a line
 * began.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/events/GameEvents.h"
#include "engine/audio/AudioSource.h"
#include "player/character/PlayerHealth.h"
#include "tests/World.h"
#include "tests/missions/PlayersLevel.h"
#include "world/props/PlayerRadio.h"

namespace {

TEST(MusicPlayer, FadesIn) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Music", "components": [ { "type": "AudioSource", "Loop": true, "PlayOnEnable": false },
    { "type": "MusicPlayer", "Source": ".", "Volume": 0.5, "CurrentTrack": { "Volume": 0.8, "Clip": "music/yard" } } ] } ] })");
  auto* player = Scenes::FindFirst<MusicPlayer>();
  auto* source = Scenes::FindFirst<AudioSource>();
  Frame::Run();
  EXPECT_TRUE(source->IsPlaying());
  RunFor(0.48f);
  // The full volume is 0.5 * 0.8 = 0.4, player times track. About half a second into the fade it
  // is near 0.2, and well after a second it stays at 0.4.
  EXPECT_NEAR(source->Volume, 0.2f, 0.01f);
  RunFor(1);
  EXPECT_FLOAT_EQ(source->Volume, 0.4f);
  // Setting a track stops the sound; the new clip reaches the source with Play, which starts the
  // fade from 0 again.
  player->SetTrack({1, Assets::Load<AudioClip>("music/menu")});
  EXPECT_FALSE(source->IsPlaying());
  player->Play();
  EXPECT_EQ(source->Clip, player->CurrentTrack.Clip);
  EXPECT_EQ(source->Volume, 0);
  LogCatcher log;
  player->SetTrack({});
  player->Play();
  EXPECT_TRUE(log.Has("Clip is null"));
}

class Radio : public testing::Test {
 protected:
  void SetUp() override {
    // The type has to be known before the scene below names it.
    Types::Add<PlayersLevel>();
    Scenes::Open(R"({ "objects": [ { "name": "Level", "components": [ { "type": "PlayersLevel" } ] },
      { "name": "Player", "components": [ { "type": "PlayerHealth", "_health": 100, "MaxHealth": 100 }, { "type": "PlayerHumanoid", "HealthController": "." } ] },
      { "name": "Radio", "components": [ { "type": "AudioSource" }, { "type": "PlayerRadio", "Source": ".",
        "StartLevelProbability": 0, "EndLevelProbability": 0, "RadioStartDelay": 1, "RadioCooldown": 0.02, "RadioProbability": 0 } ] } ] })");
    Player = Scenes::FindFirst<PlayerRadio>();
    Source = Scenes::FindFirst<AudioSource>();
    Health = Scenes::FindFirst<PlayerHealth>();
    for (const char* key : {"impact/dirt-1", "impact/dirt-2", "impact/metal-1"})
      Lines.push_back({1, Assets::Load<AudioClip>(key)});
    Frame::Run();
  }
  bool Heard(float seconds = 0.04f) {
    RunFor(seconds);
    bool heard = Source->IsPlaying();
    // Stopping the source makes the next call report just what began after this one. With 0
    // seconds no time passes, so it tells of a line that the last event started at once.
    Source->Stop();
    return heard;
  }
  PlayerRadio* Player = nullptr;
  AudioSource* Source = nullptr;
  PlayerHealth* Health = nullptr;
  std::vector<MusicTrack> Lines;
};

TEST_F(Radio, SpeaksAtTheStartAndAtTheEnd) {
  Player->StartLevelTracks = Player->EndLevelTracks = Lines;
  // A probability above 1 leaves nothing to chance.
  Player->StartLevelProbability = Player->EndLevelProbability = 2;
  // The start delay is 1 second: at 0.9 it is still silent, and at 1.02 the line is heard.
  EXPECT_FALSE(Heard(0.9f));
  EXPECT_TRUE(Heard(0.12f));
  GameEvents::RaiseFailLevel();
  EXPECT_TRUE(Heard(0));
  // Once the level has ended, neither the low health nor the radio lines may sound, although both
  // now have tracks and the health is low.
  Player->LowHealthTracks = Player->RadioTracks = Lines;
  Player->RadioProbability = 2;
  Health->SetHealth(10);
  EXPECT_FALSE(Heard(2));
  LogCatcher log;
  // One track without a clip, so the message names index 0.
  Player->EndLevelTracks = {{}};
  GameEvents::RaiseWinLevel();
  EXPECT_TRUE(log.Has("End level audio clip is null: index 0"));
}

TEST_F(Radio, WarnsOnceWhenThePlayerIsHurt) {
  Player->LowHealthTracks = Lines;
  // Exactly half of the health isn't low yet, and 49 of 100 is. The warning doesn't return, even
  // after a full recovery and a second fall.
  Health->SetHealth(50);
  EXPECT_FALSE(Heard(0));
  Health->SetHealth(49);
  EXPECT_TRUE(Heard(0));
  Health->SetHealth(100);
  Health->SetHealth(10);
  EXPECT_FALSE(Heard(0));
}

// Which line it was is known by its length.
TEST_F(Radio, SaysEachLineBeforeItRepeatsOne) {
  // The first entry has no clip and must be passed over; the other three differ in length, which
  // is how the loop below tells them apart.
  Player->RadioTracks = {{},
                         {1, Assets::Load<AudioClip>("explosion")},
                         {1, Assets::Load<AudioClip>("step/dirt-1")},
                         {1, Assets::Load<AudioClip>("music/menu")}};
  Player->RadioProbability = 2;
  Player->RadioCooldown = 100;
  std::vector<int> said;
  while (said.size() < 15) {
    while (!Source->IsPlaying()) Frame::Run();
    // Listening ends after 5 seconds, so the length of the clip is capped at 5 in the comparison
    // as well. The tolerance of 0.1 allows for the frames in which the sound begins and ends.
    double begin = Clock::Game();
    while (Source->IsPlaying() && Clock::Game() < begin + 5) Frame::Run();
    Source->Stop();
    for (int i = 1; i < 4; ++i)
      if (std::abs(std::min(Player->RadioTracks[size_t(i)].Clip->Seconds(), 5.f) - float(Clock::Game() - begin)) < 0.1f)
        said.push_back(i);
  }
  // The first three lines are all different. After that, two neighbours must differ, also where
  // one round ends and the next begins.
  EXPECT_EQ(std::set<int>(said.begin(), said.begin() + 3).size(), 3u);
  for (size_t i = 1; i < said.size(); ++i) EXPECT_NE(said[i], said[i - 1]) << i;
}

}  // namespace
