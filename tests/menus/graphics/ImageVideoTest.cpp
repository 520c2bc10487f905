/*
 * Plays a short clip through the menu's video components and checks the order of their start and
 * end events, the frame at which their listeners are called, and when the film takes the place of
 * the still. The clip needs a moment to prepare, so nothing has started right after opening, and
 * the waits leave room for that. The last test turns to two image helpers, one that fits a
 * picture's shape and one that highlights it.
 */
#include "menus/graphics/ImageVideo.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/video/VideoPlayer.h"
#include "menus/effects/ImageHighlight.h"
#include "menus/graphics/ImageAdaptor.h"
#include "menus/graphics/UiVideoPlayer.h"
#include "tests/engine/ui/UiTest.h"

namespace {

struct ImageVideoTest : UiTest {
  // At this speed the clip takes 0.2 s.
  ImageVideo& OpenVideo(std::string_view fields, std::string_view eventFields = "") {
    Open(format(R"({{"name": "Video", "active": false, "components": [
        {{"type": "ImageVideo", "Viewport": "Film", "Preview": "Still", "_videoClip": "case-opening", "PlaySpeed": 11, {}}},
        {{"type": "ImageVideoEvent", "TargetImage": "." {}}}], "objects": [
          {{"name": "Still", "components": [{{"type": "Image"}}]}}, {{"name": "Film", "components": [{{"type": "RawImage"}}]}}]}})",
                fields, eventFields));
    auto& video = Part<ImageVideo>("Video");
    video.Self()->SetActive(true);
    // A test may open several videos, and what the last one told must not count for the next.
    Told.clear();
    video.StartEvent.Add(nullptr, [this] { Told += "start "; });
    video.LoopPointReachedEvent.Add(nullptr, [this](int64_t) { Told += "end "; });
    return video;
  }
  // Either the film or the still is on, not both. The film counts as shown only once it has a
  // texture.
  static bool FilmShows() {
    EXPECT_NE(At("Film")->ActiveSelf(), At("Still")->ActiveSelf());
    return At("Film")->ActiveSelf() && Part<RawImage>("Film").Texture;
  }
  std::string Told;
};

TEST_F(ImageVideoTest, TheModeSaysWhatFollowsTheEnd) {
  // In 0.62 s a loop of 0.2 s gets through two ends and into its third turn. With a delay of 0.25
  // s the second start comes at about 0.45 s, and its end would fall after the check.
  for (auto [mode, told] : {std::pair{R"("PlaybackMode": "PlayOnce")", "start end "},
                            {R"("PlaybackMode": "Loop")", "start end start end start "},
                            {R"("PlaybackMode": "LoopWithDelay")", "start end start end start "},
                            {R"("PlaybackMode": "LoopWithDelay", "LoopDelay": 0.25)", "start end start "}}) {
    SCOPED_TRACE(mode);
    ImageVideo& video = OpenVideo(mode);
    EXPECT_FALSE(FilmShows());
    RunFor(0.62f);
    EXPECT_EQ(Told, told);
    EXPECT_TRUE(FilmShows());
    // Playing again goes back to the first frame, also after the clip has ended.
    video.Play();
    Frame::Run();
    EXPECT_EQ(video.Player->Frame(), 0);
  }
}

TEST_F(ImageVideoTest, WhatStopsItHoldsWhileItPreparesAtItsEndAndInItsDelay) {
  const std::function<void(ImageVideo&)> stops[] = {&ImageVideo::Stop, &ImageVideo::Pause,
                                                    [](ImageVideo& video) { video.SetEnabled(false); },
                                                    [](ImageVideo& video) { video.SetVideo(nullptr); }};
  for (const auto& stop : stops) {
    // Stopped before the clip is ready: when it becomes ready later, it must not start by itself.
    stop(OpenVideo(R"("PlaybackMode": "Loop")"));
    RunFor(0.3f);
    EXPECT_EQ(Told, "");
    EXPECT_FALSE(FilmShows());

    ImageVideo& looping = OpenVideo(R"("PlaybackMode": "Loop")");
    // Stopped from inside the end event, which must win over the loop's own restart.
    looping.LoopPointReachedEvent.Add(nullptr, [&](int64_t) { stop(looping); });
    RunFor(0.5f);
    EXPECT_EQ(Told, "start end ");

    ImageVideo& waiting = OpenVideo(R"("PlaybackMode": "LoopWithDelay", "LoopDelay": 0.2)");
    // By now the clip has ended and its delay of 0.2 s is still running. The 0.3 s after the stop
    // would be enough for another start.
    RunFor(0.34f);
    stop(waiting);
    RunFor(0.3f);
    EXPECT_EQ(Told, "start end ");
  }
}

TEST_F(ImageVideoTest, ItPlaysNothingBeforeItIsInitialised) {
  LogCatcher log;
  ImageVideo& video = OpenVideo(R"("InitOnAwake": false)");
  video.Play();
  RunFor(0.1f);
  // The test calls Play once but expects two messages, so the catcher has to stand before
  // OpenVideo switches the object on.
  EXPECT_EQ(log.Count("ImageVideo is not initialized"), 2);
  EXPECT_EQ(Told, "");
}

TEST_F(ImageVideoTest, ItsEventComesAtItsPointOnceOrInEachLoop) {
  // With both set, Progress wins over Frame: the first case expects the event at 33 and not at 3.
  const struct {
    const char* Fields;
    int Least, Times;
  } cases[] = {{R"(, "Progress": 0.5, "Frame": 3)", 33, 1},
               {R"(, "Progress": 0.5, "Single": false)", 33, 3},
               {R"(, "Frame": 65, "Single": false)", 65, 3}};
  for (const auto& [fields, least, times] : cases) {
    SCOPED_TRACE(fields);
    ImageVideo& video = OpenVideo(R"("PlaybackMode": "Loop")", fields);
    std::vector<int64_t> frames;
    Part<ImageVideoEvent>("Video").Event.Add(nullptr, [&] { frames.push_back(video.Player->Frame()); });
    // Long enough for two loops; the part after Stop and Play brings one more. A single event
    // stays at one even then.
    RunFor(0.52f);
    video.Stop();
    video.Play();
    RunFor(0.26f);
    EXPECT_EQ(int(frames.size()), times);
    // The clip moves several frames in one frame of the game, so the event may come a little late
    // but not early.
    for (int64_t frame : frames) EXPECT_TRUE(frame >= least && frame < least + 14) << frame;
  }
}

TEST_F(ImageVideoTest, ThePlainPlayerShowsOnlyRealFramesAndItsListenerIsArmedAnew) {
  Open(
      R"({"name": "Video", "active": false, "components": [{"type": "VideoPlayer", "Clip": "case-opening", "Speed": 11},
      {"type": "UiVideoPlayer", "Video": ".", "TargetImage": "Film", "PlayOnEnable": true},
      {"type": "VideoPlayerListener", "TargetVideoPlayer": ".", "TargetFrame": 40}],
      "objects": [{"name": "Film", "components": [{"type": "RawImage"}]}]})");
  int called = 0;
  Part<VideoPlayerListener>("Video").OnTargerFrame.Add(nullptr, [&] { ++called; });
  for (int round = 0; round < 2; ++round) {
    At("Video")->SetActive(true);
    // Before the first picture is ready the player's frame is below 0, and the film must stay
    // hidden until then.
    for (int frame = 0; frame < 4; ++frame, Frame::Run())
      EXPECT_TRUE(!At("Film")->ActiveSelf() || Part<VideoPlayer>("Video").Frame() >= 0);
    EXPECT_TRUE(At("Film")->ActiveSelf() && Part<RawImage>("Film").Texture);
    // Four frames are too few to reach frame 40, so this round's call is still to come.
    EXPECT_EQ(called, round);
    RunFor(0.3f);
    EXPECT_EQ(called, round + 1);
    // Switching off arms the listener again for the next round.
    At("Video")->SetActive(false);
  }
}

TEST_F(ImageVideoTest, AnImageFitsItsTextureAndAHighlightBeginsAnew) {
  Open(
      R"({"name": "Picture", "components": [{"type": "RawImage"}, {"type": "AspectRatioFitter"}, {"type": "ImageAdaptor", "View": "."},
      {"type": "CanvasGroup"}, {"type": "CanvasGroupFader", "Target": "."}, {"type": "ImageHighlight", "Fader": "."}]})");
  auto wide = Texture::Create({200, 100});
  Part<ImageAdaptor>("Picture").SetImage(wide.get());
  Part<ImageAdaptor>("Picture").SetImage(nullptr);
  // The ratio is height by width, 100 / 200. Taking the image away hides the picture but leaves
  // the ratio.
  EXPECT_EQ(Part<AspectRatioFitter>("Picture").Ratio, 0.5f);
  EXPECT_FALSE(Part<RawImage>("Picture").Enabled());

  // The first round ends in the middle of the fade, and the second must still get its full time
  // from there.
  for (int round = 0; round < 2; ++round) {
    Part<ImageHighlight>("Picture").Highlight();
    RunFor(0.9f);
    EXPECT_EQ(Part<CanvasGroup>("Picture").Alpha, 1);
    RunFor(0.22f);
    EXPECT_NEAR(Part<CanvasGroup>("Picture").Alpha, 0.5f, 0.3f);
  }
}

}  // namespace
