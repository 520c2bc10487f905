/*
 * Plays a timeline with a track that notes the times it passes, to check how tracks are found and
 * that each time is heard once. SetUp reads the tracks from JSON and hands the director the
 * address of the fixture's own timeline.
 */
#include "engine/animation/Timeline.h"

#include <gtest/gtest.h>

#include "tests/World.h"

namespace {

// Notes each of its times as it is passed.
struct NotingTrack : TimelineTrack {
  std::vector<float> Times;
  mutable std::vector<float> Passed;

  void Pass(Object&, float from, float to) const override {
    // The start counts and the end doesn't, so a time where two steps meet is noted once.
    std::ranges::copy_if(Times, std::back_inserter(Passed), [&](float time) { return time >= from && time < to; });
  }
  // Needs Times to be filled and in rising order.
  float LastTime() const override { return Times.back(); }
  static void Describe(Type<NotingTrack>& type) {
    type.Base<TimelineTrack>();
    type.Field("Times", &NotingTrack::Times);
  }
};

struct TimelineTest : testing::Test {
  void SetUp() override {
    Types::Add<NotingTrack>();
    Scenes::Open(R"({ "objects": [] })");
    ReadValue(*KindOf<TimelineAsset::TrackList>(), &Timeline.Tracks, ReadJson(R"([
        { "type": "AnimationTrack", "Name": "Marks" }, { "type": "NotingTrack", "Name": "Marks", "Times": [0, 0.3, 1] },
        { "type": "NotingTrack", "Name": "Loose", "Times": [0.5] } ])"),
              {.Content = true});
    Director = Object::Create("director")->Add<TimelineDirector>();
    Director->Timeline = &Timeline;
  }
  NotingTrack* Track(std::string_view name) { return TimelineAssetExtensions::FindTrack<NotingTrack>(*Director, name); }

  TimelineAsset Timeline;
  TimelineDirector* Director = nullptr;
};

TEST_F(TimelineTest, TracksAreFoundByKindAndExactName) {
  // The AnimationTrack of the same name at 0 has to be passed over.
  EXPECT_EQ(Track("Marks"), Timeline.Tracks.at(1).get());
  EXPECT_FALSE(Track("marks"));
  Director->Timeline = nullptr;
  EXPECT_FALSE(Track("Marks"));
}

TEST_F(TimelineTest, BoundTracksHearEachTimeOnceFromTheInitialOneOn) {
  Director->Bind(Track("Marks"), Director->Self());
  for (auto [step, initial] : {std::pair{0.007f, 0.f}, {0.1f, 0.f}, {0.02f, 0.5f}}) {
    Clock::SetStep(step);
    Director->InitialTime = initial;
    Director->Play();
    RunFor(1.3f);
    EXPECT_FALSE(Director->IsPlaying());
  }
  // One list holds all three runs. The third starts at 0.5, past 0 and 0.3, and adds just the 1.
  // Loose was never bound and hears nothing.
  EXPECT_EQ(Track("Marks")->Passed, (std::vector{0.f, 0.3f, 1.f, 0.f, 0.3f, 1.f, 1.f}));
  EXPECT_TRUE(Track("Loose")->Passed.empty());
}

}  // namespace
