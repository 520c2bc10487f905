/*
 * Checks a ride in which the train stands still and blocks of land move past it. Open builds the
 * scene from default settings with changes laid over them, and BlockOf writes each block of land.
 * The ride component takes the orders to start and stop and keeps the distance, while the scroller
 * on the same object lays out, raises and recycles the blocks. Land reads the shown blocks back as
 * stretches along the direction of travel, which is how the tests look for gaps, jumps and
 * repeats. Other tests cover sound, shaking, materials, the navigation mesh and wrong settings.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/audio/AudioSource.h"
#include "engine/navigation/NavSurface.h"
#include "engine/render/cameras/VirtualCamera.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "world/trains/StationaryTrainEnvironmentScroller.h"
#include "world/trains/StationaryTrainRideController.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

using Ride = StationaryTrainRideController;
using Scroller = StationaryTrainEnvironmentScroller;
using Block = StationaryTrainEnvironmentBlock;
using State = Ride::RideState;

// Its ground, a piece of track of 10 m, is stretched to that length and begins 3 m behind it.
std::string BlockOf(std::string_view name, float length) {
  // The track is centred on its origin, so a length of 20.3 gives a middle at 7.15 and a scale of
  // 2.03, and the ground reaches from -3 to 17.3.
  return format(
      R"({{ "name": "{}", "components": [ {{ "type": "StationaryTrainEnvironmentBlock", "_ground": "Ground" }} ],
    "objects": [ {{ "name": "Ground", "template": "models/rail/track", "at": [0, 0, {}], "scale": [1, 1, {}] }} ] }})",
      name, length / 2 - 3, length / 10);
}

// With changes to the settings of the ride and of its scroller.
Ride& Open(std::string_view ride = "", std::string_view scroller = "") {
  // Lays the changes over the settings name by name: a name that is already there gets the new
  // value, null included, and a new name is added.
  auto with = [](std::string_view settings, std::string_view changes) {
    Value all = ReadJson(settings);
    // The parsed changes get a name in the loop's head so that they live as long as their fields
    // are walked.
    for (const Value changed = ReadJson(format("{{{}}}", changes)); const auto& [name, value] : changed.Fields())
      all.Set(name, value);
    return WriteJson(all);
  };
  // The ride stands away from the origin and is turned, so its local places and axes differ from
  // those of the world, and travel runs along world x. Mute has neither a clip nor a ground, which
  // the test of faults uses. The changes reach the ride and the scroller separately, since both
  // sit on one object.
  Scenes::Open(format(
      R"({{ "objects": [ {{ "name": "Ride", "at": [5, 0, 7], "turn": [0, 90, 0], "components": [ {{ "type": "ImpulseSource", "Range": 0 }},
        {{ "type": "AudioSource", "Clip": "rail/rolling", "Volume": 0.8 }}, {}, {} ],
      "objects": [ {}, {}, {}, {}, {}, {{ "name": "Mute", "components": [ {{ "type": "AudioSource" }},
        {{ "type": "StationaryTrainEnvironmentBlock" }} ] }} ] }} ] }})",
      with(R"({ "type": "StationaryTrainRideController", "_environmentScroller": ".", "_movementImpulseSource": ".",
        "_movementAudioSource": ".", "_cruisingSpeed": 14, "_acceleration": 3, "_braking": 2.5 })",
           ride),
      with(R"({ "type": "StationaryTrainEnvironmentScroller", "_sceneBlocks": ["A", "B", "C"], "_startBlock": "Start",
        "_finishBlock": "Finish", "_poolSize": 12, "_activeBlockCount": 7, "_risingBlockCount": 2, "_recycleDistance": 30 })",
           scroller),
      BlockOf("A", 20.3f), BlockOf("B", 17.7f), BlockOf("C", 25.1f), BlockOf("Start", 12), BlockOf("Finish", 33)));
  return *Scenes::FindFirst<Ride>();
}

// One shown block as seen from the train. Top is the block's own object, by which it is recognised
// from one frame to the next.
struct Stretch {
  float Start, End, Height;
  const Object* Top;
};

// The blocks that are shown, from the rear, in metres ahead of the train.
std::vector<Stretch> Land(const Ride& ride) {
  std::vector<Stretch> land;
  // Without an argument the search passes over inactive objects, so blocks that wait in the pool
  // are left out.
  for (const MeshRenderer* ground : Scenes::FindAll<MeshRenderer>()) {
    const Bounds box = ground->WorldBounds();
    // The projection on the direction of travel makes "ahead" positive for a reversed ride as
    // well. The half length can be taken from x in both cases, because the turned ride travels
    // along that world axis.
    const float middle = Dot(box.Center - ride.Self()->Position(), ride.TravelDirection());
    land.push_back(
        {middle - box.Extents.x, middle + box.Extents.x, ground->Self()->Position().y, ground->Self()->Parent()});
  }
  std::ranges::sort(land, {}, &Stretch::Start);
  return land;
}

TEST(TrainRide, StandsAtThePlatformAtTheSameMomentAtEveryFrameRate) {
  for (float stopAt : {1.f, 12.f}) {  // while it gathers speed, and while it cruises
    std::optional<double> distance;
    for (int rate : {20, 30, 60, 144}) {
      SCOPED_TRACE(format("{} frames a second, stopped at {} s", rate, stopAt));
      Clock::SetStep(1.0 / rate);
      // The same seed for each rate repeats the same random draws, so the distances to the finish
      // can be compared.
      Random::Seed(3);
      Ride& ride = Open("", R"("_activeBlockCount": 3, "_risingBlockCount": 0, "_recycleDistance": 0)");
      int arrivals = 0, brakings = 0, frames = int(stopAt) * rate;
      ride.ConditionEvent.Add(nullptr, [&](ICondition*) { ++arrivals; });
      ride.BrakingEvent.Add(nullptr, [&] { ++brakings; });
      Frame::Run(frames);
      ride.StopTrain();
      // The frames before the order to stop are already counted, so the total gives the time since
      // the start. The limit of 60 s ends the loop if the train doesn't arrive.
      for (double way = 0; !ride.IsComplete() && frames < 60 * rate; ++frames) {
        const double before = ride.Distance();
        Frame::Run();
        const double lastWay = std::exchange(way, ride.Distance() - before);
        // The change in way between two frames, times the rate squared, is the acceleration. It
        // may be 3 at most here, which at 20 frames a second is 0.0075 m a frame. The first pass
        // has no earlier way to compare with and is let through by the zero.
        ASSERT_TRUE(lastWay == 0 || std::abs(way - lastWay) * rate * rate < 3.1) << "a jerk at frame " << frames;
      }
      EXPECT_LT(Distance(ride.Self()->Find("Finish")->Position(), ride.Self()->Position()), 1e-4f);
      // The first rate stores its distance and is compared with itself; the later rates are
      // compared with that stored value.
      EXPECT_NEAR(ride.Distance(), distance.emplace(distance.value_or(ride.Distance())), 1e-9);
      // As if at full speed, and half the times of gathering and losing it on top.
      EXPECT_NEAR(double(frames) / rate, ride.Distance() / 14 + 14 / 6. + 14 / 5., 1.01 / rate);
      // Once arrived, the ride must ignore both orders: the distance stays exactly the same and
      // neither event is raised again.
      ride.StartTrain();
      ride.StopTrain();
      RunFor(1);
      EXPECT_EQ(ride.Distance(), *distance);
      EXPECT_EQ(arrivals, 1);
      EXPECT_EQ(brakings, 1);
    }
  }
}

TEST(TrainRide, TheLandHasNoGapsAndNothingComesOrGoesNearTheTrain) {
  struct Case {
    const char* Ride;
    float Behind, Ahead;  // metres that are always level
  };
  // The view decides how the level land is shared out: looking to the side asks for 18 m behind
  // and 30 m ahead, where the first case has 3 and 55.
  for (const Case& c :
       {Case{"", 3, 55}, Case{R"("_isTravelReversed": true, "_localPlayerViewDirection": [0, 0, -1])", 9, 45},
        Case{R"("_localPlayerViewDirection": [1, 0, 0])", 18, 30}}) {
    SCOPED_TRACE(c.Ride);
    Clock::SetStep(0.05);
    Ride& ride = Open(c.Ride);
    // Inactive blocks are counted too. The same number at the end means that blocks are reused and
    // not made or lost on the way.
    const size_t blocks = Scenes::FindAll<Block>(true).size();
    std::vector<Stretch> before = Land(ride);
    for (int frame = 0; frame < 1500 && !ride.IsComplete(); ++frame) {
      // With steps of 0.05 s the order comes after 25 s, and the loop allows 75 s in all.
      if (frame == 500) ride.StopTrain();
      Frame::Run();
      const std::vector<Stretch> land = Land(ride);
      ASSERT_LT(land.front().Start, -c.Behind);
      ASSERT_GT(land.back().End, c.Ahead);
      for (size_t i = 0; i < land.size(); ++i) {
        const Stretch& block = land[i];
        // Each block must begin where the one behind it ends. The rearmost has no such neighbour
        // and is compared with itself.
        ASSERT_NEAR(block.Start, i ? land[i - 1].End : block.Start, 1e-3f) << frame;
        // The first letter of the name stands for the kind, so two copies of one block count as
        // equal whatever follows that letter.
        ASSERT_FALSE(i && block.Top->Name[0] == land[i - 1].Top->Name[0]) << "twice the same kind";
        ASSERT_TRUE(block.Start > c.Ahead || block.Height == 0) << block.Start;
        const auto was = std::ranges::find(before, block.Top, &Stretch::Top);
        // A block that was not shown a frame ago must come in about 20 m down; the others may
        // change height by 0.7 m at most, which is also how far the land moves in a frame at 14
        // m/s.
        ASSERT_NEAR(block.Height, was == before.end() ? -20 : was->Height, 0.7f) << "it pops at frame " << frame;
      }
      before = land;
    }
    EXPECT_TRUE(ride.IsComplete());
    EXPECT_FALSE(ride.Self()->Find("Start")->Active());
    EXPECT_EQ(Scenes::FindAll<Block>(true).size(), blocks);
  }
}

TEST(TrainRide, BlocksLieWhereThePlayerLooks) {
  const Scroller& scroller = *Open("", R"("_sceneBlocks": ["A"], "_risingBlockCount": 0)").Get<Scroller>();
  // Seven blocks are active. Looking ahead they begin at the train with index 0, looking sideways
  // at -3, which leaves as many in front as behind, and looking back at -5.
  EXPECT_EQ(scroller.GetFirstSegmentIndex(1, false), 0);
  EXPECT_EQ(scroller.GetFirstSegmentIndex(0, false), -3);
  EXPECT_EQ(scroller.GetFirstSegmentIndex(-1, false), -5);
  LogCatcher log;
  RunFor(20);                                                 // one kind alone has to follow itself
  EXPECT_EQ(Scenes::FindAll<MeshRenderer>().size(), 7u + 2);  // B and C stand by
  EXPECT_TRUE(log.Messages.empty());
}

TEST(TrainRide, GroundPicturesGoAlongOnCopiesOfTheirMaterials) {
  Ride& ride = Open("", R"("_materials": ["materials/plain", "materials/plain"])");
  Material* shared = Assets::Load<Material>("materials/plain");
  RunFor(10);
  // Blocks in the pool are included, since they too must carry the copy before they are shown.
  const std::vector<MeshRenderer*> grounds = Scenes::FindAll<MeshRenderer>(true);
  for (const MeshRenderer* ground : grounds) {
    EXPECT_EQ(ground->SharedMaterial()->Key, "materials/plain (Train)");
    EXPECT_NEAR(ground->SharedMaterial()->GetVector("_TriplanarProjectionOffset").x, ride.Distance(), 1e-3);
  }
  EXPECT_EQ(shared->GetVector("_TriplanarProjectionOffset"), Vec4());
  // The scroller has to hand back the shared materials when it goes. The frames let the removal
  // take effect, and the grounds gathered above are still read afterwards.
  Object::Destroy(ride.Get<Scroller>());
  Frame::Run(2);
  for (const MeshRenderer* ground : grounds) EXPECT_EQ(ground->SharedMaterial(), shared);
}

TEST(TrainRide, IsHeardAndFeltOnlyWhileItGoes) {
  Ride& ride = Open(R"("_startMode": "Manual", "_movementFadeOutSeconds": 0)");
  const AudioSource& sound = *ride.Get<AudioSource>();
  auto shakeIn = [](int frames) {
    float most = 0;
    while (frames--) Frame::Run(), most = std::max(most, ImpulseSource::Shake({}).Length());
    return most;
  };
  // An order to stop before the start must neither shake nor sound.
  ride.StopTrain();
  EXPECT_EQ(shakeIn(50), 0);
  EXPECT_FALSE(sound.IsPlaying());
  ride.StartTrain();
  const float slow = shakeIn(50);
  // Half of the volume of 0.8 that Open gives the source.
  EXPECT_NEAR(sound.Volume, 0.4f, 0.01f);
  RunFor(5);
  EXPECT_GT(shakeIn(50), 3 * slow);
  EXPECT_FLOAT_EQ(sound.Pitch, 1.2f);

  // Two halts are covered by one exact comparison: time scaled to zero, then the component
  // switched off. Switching it off also silences the sound, and switching it on must bring the
  // sound back without waiting for a frame.
  const double distance = ride.Distance();
  Clock::SetScale(0);
  Frame::Run(10);
  Clock::SetScale(1);
  ride.SetEnabled(false);
  Frame::Run(10);
  EXPECT_EQ(ride.Distance(), distance);
  EXPECT_FALSE(sound.IsPlaying());
  ride.SetEnabled(true);
  EXPECT_TRUE(sound.IsPlaying());

  ride.StopTrain();
  while (ride.CurrentSpeedNormalized() > 0.03f) Frame::Run();
  // At 3 percent the speed is 0.42 m/s, which braking at 2.5 m/s² takes away in about 0.17 s. The
  // shaking has to die down with it and not break off. The fade of zero seconds lets the silence
  // be checked right after the arrival.
  EXPECT_LT(shakeIn(20), 0.002f);
  EXPECT_TRUE(ride.IsComplete());
  EXPECT_FALSE(sound.IsPlaying());
}

TEST(TrainRide, ItsStartSwapsTheGround) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Ride", "active": false, "components": [ { "type": "ImpulseSource" }, { "type": "NavSurface" },
    { "type": "StationaryTrainRideController", "_movementImpulseSource": ".", "_navMeshSurface": ".", "_startMode": "Manual" } ] } ] })");
  // The object starts inactive, so both meshes can be put into its fields by reflection before it
  // wakes. Waking must apply the first, and StartTrain the second at once, with no frame in
  // between.
  Ride& ride = *Scenes::FindFirst<Ride>(true);
  NavMesh withPlatform, without;
  *static_cast<Ref<NavMesh>*>(ride.Info()->FindField("_startNavMeshData")->In(&ride)) = &withPlatform;
  *static_cast<Ref<NavMesh>*>(ride.Info()->FindField("_finishNavMeshData")->In(&ride)) = &without;
  ride.Self()->SetActive(true);
  EXPECT_EQ(ride.Get<NavSurface>()->Mesh(), &withPlatform);
  ride.StartTrain();
  EXPECT_EQ(ride.Get<NavSurface>()->Mesh(), &without);
}

TEST(TrainRide, FaultsAreNamedAndKeepItStanding) {
  struct Case {
    const char *Ride, *Scroller, *Says;
  };
  // Each case spoils one setting of the ride or of the scroller. A pool of 7 is no larger than the
  // 7 active blocks of Open, and 7 rising blocks would leave none of them level.
  for (const Case& c : {
           Case{R"("_movementImpulseSource": null)", "", "Assign a movement impulse source"},
           Case{R"("_localPlayerViewDirection": [0, 0, 0])", "", "non-zero view direction"},
           Case{R"("_movementAudioSource": "Mute")", "", "must have an audio clip"},
           Case{"", R"("_sceneBlocks": [])", "at least one scene block"},
           Case{"", R"("_recycleDistance": -1)", "Recycle margin"},
           Case{"", R"("_poolSize": 7)", "The pool must"},
           Case{"", R"("_risingBlockCount": 7)", "Rising blocks must"},
           Case{"", R"("_materials": ["materials/fx/glow"])", "must support"},
           Case{"", R"("_sceneBlocks": ["A", "A"])", "assigned and unique"},
           Case{"", R"("_startBlock": "Finish")", "separate objects"},
           Case{"", R"("_startBlock": "Mute")", "Block 'Mute': Assign the module's ground"},
           Case{"", R"("_recycleDistance": 100)", "must cover the train"},
           Case{"", R"("_riseDepth": 0)", "must cover the train"},
       }) {
    LogCatcher log;
    Ride& ride = Open(c.Ride, c.Scroller);
    ride.StartTrain();
    RunFor(0.1f);
    // Exactly one message is wanted, although the train is also told to start and frames go by
    // after the fault was found.
    EXPECT_EQ(log.Count(c.Says), 1) << c.Says;
    EXPECT_EQ(ride.State(), State::Ready) << c.Says;
  }
}

TEST(TrainRide, WithoutAFinishItRidesOn) {
  Ride& ride = Open(R"("_startMode": "Cruising")", R"("_finishBlock": null)");
  // Catching begins after the scene has opened, so the message must come from the order to stop.
  // The ride answers with a log entry and keeps cruising, while the scroller throws when asked
  // directly.
  LogCatcher log;
  Frame::Run();
  ride.StopTrain();
  EXPECT_TRUE(log.Has("Cannot stop the train"));
  EXPECT_EQ(ride.State(), State::Cruising);
  EXPECT_THROW(ride.Get<Scroller>()->ScheduleFinish(0, 10), std::logic_error);
}

}  // namespace
