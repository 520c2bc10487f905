/*
 * Puts small level components into scenes written as JSON and watches what they do over time:
 * doors and an alarm, animators and faders, scene tools, sounds, footsteps and lights. A test
 * usually opens its scene, finds the component, calls or changes it, lets time pass and reads the
 * state back. Time passes only through Frame::Run and RunFor, so the waits add up, and many of
 * them are chosen to end just before or just after something is due.
 */
#include <gtest/gtest.h>

#include "characters/feedback/BodySounds.h"
#include "core/scenetools/FloatAnimator.h"
#include "core/scenetools/ManualBounds.h"
#include "core/scenetools/SceneTools.h"
#include "engine/audio/AudioSource.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/lighting/Light.h"
#include "engine/render/renderers/LineRenderer.h"
#include "tests/World.h"
#include "weapons/impacts/SurfaceEffects.h"
#include "world/effects/LightEffects.h"
#include "world/props/CarAlarm.h"
#include "world/props/Doors.h"

namespace {

// --- things that move ---
TEST(CarAlarm, SoundsWhenTheCarIsHit) {
  // The shots go to the car, while the alarm sits on a child of it and switches a sibling, the
  // lights.
  Scenes::Open(R"({ "objects": [ { "name": "Car", "components": [ { "type": "BoxCollider" } ], "objects": [
    { "name": "Alarm", "components": [ { "type": "CarAlarm", "LightObject": "../Lights", "AlarmSource": ".",
        "AlarmItems": [ { "Audio": "impact/metal-1", "BlinkDelay": 0.5 } ] }, { "type": "AudioSource", "PlayOnEnable": false } ] },
    { "name": "Lights" } ] } ] })");
  Object *car = Scenes::FindObject("/Car"), *lights = car->Find("Lights");
  auto* alarm = Scenes::FindFirst<CarAlarm>();
  auto* source = alarm->Get<AudioSource>();
  auto shoot = [&] { return car->Get<IDamageable>()->OnDamage({}); };
  EXPECT_FALSE(lights->ActiveSelf());
  EXPECT_EQ(shoot(), DamageResult::Applied);
  EXPECT_TRUE(alarm->IsEnabled() && source->IsPlaying() && lights->ActiveSelf());
  // With a blink delay of 0.5 the lights are on at first, off at 0.6 s and on again at 1.1 s.
  RunFor(0.6f);
  EXPECT_FALSE(lights->ActiveSelf());
  RunFor(0.5f);
  EXPECT_TRUE(lights->ActiveSelf());
  RunFor(6);
  shoot();  // ten more seconds
  // The alarm was hit again at 7.1 s. It is still on 9.5 s after that, long past the ten seconds
  // of the first hit, and off after 10.1 s.
  RunFor(9.5f);
  EXPECT_TRUE(alarm->IsEnabled());
  RunFor(0.6f);
  EXPECT_FALSE(alarm->IsEnabled() || source->IsPlaying() || lights->ActiveSelf());
  // It has had its one go, so another hit does nothing until PlayOnce is cleared.
  shoot();
  EXPECT_FALSE(alarm->IsEnabled());
  alarm->PlayOnce = false;
  // Without items the alarm still goes on, but it has nothing to play.
  alarm->AlarmItems.clear();
  shoot();
  EXPECT_TRUE(alarm->IsEnabled());
  EXPECT_FALSE(source->IsPlaying());
  alarm->SetEnabled(false);
  EXPECT_FALSE(alarm->IsEnabled());
}

TEST(OpenableDoor, TurnsBackHalfWay) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Door", "turn": [0, 350, 0], "components": [ { "type": "OpenableDoor", "Door": ".", "OpenAngle": 90, "CloseTime": 2 } ] } ] })");
  auto* door = Scenes::FindFirst<OpenableDoor>();
  // Measured from the closed position and wrapped: half open, the door stands at 35, and 35 - 350
  // = -315 becomes 45.
  auto angle = [&] { return Repeat(door->Self()->LocalAngles().y - 350, 360); };
  Frame::Run();
  door->Open();
  RunFor(0.5f);
  EXPECT_NEAR(angle(), 45, 0.1f);
  // Closing takes 2 s for the full 90 degrees, which is 45 a second. Half a second from 45 thus
  // leads to 22.5: the door turns back from where it is and keeps its speed.
  door->Close();
  RunFor(0.5f);
  EXPECT_NEAR(angle(), 22.5f, 0.1f);
  // In a development build the key opens the door again. With NDEBUG it does nothing, the door
  // goes on closing, and the block below has to open it.
  Input::PressKey("D", true);
  RunFor(2);
#ifdef NDEBUG
  // A closed door may stand a hair below 0, which would wrap to almost 360. Adding 1 before
  // wrapping and expecting 1 avoids that.
  EXPECT_NEAR(Repeat(angle() + 1, 360), 1, 0.1f) << "the key is for developers";
  door->Open();
  RunFor(2);
#endif
  EXPECT_NEAR(angle(), 90, 0.1f);
  door->UseOpenCurve = true;
  // The curve ends at 0.5, so an open door stands at half of its 90 degrees. It follows at once,
  // without being opened again.
  door->OpenCurve = {{0, 0}, {1, 0.5f}};
  Frame::Run();
  EXPECT_NEAR(angle(), 45, 0.1f);
}

TEST(Doors, SlowDownNearTheEnd) {
  Scenes::Open(R"({ "objects": [
    { "name": "Gate", "components": [ { "type": "GarageDoor", "Open": [0, 3, 0], "Closed": [0, 0, 0], "MoveSpeed": 5 } ] },
    { "name": "Flap", "components": [ { "type": "SimpleDoor", "OpenedRotation": [0, 100, 0], "TransitionSpeed": 5 } ] } ] })");
  Object *gate = Scenes::FindObject("/Gate"), *flap = Scenes::FindObject("/Flap");
  // The gate first has to settle in its open place, 3 m up, as its way down is measured from
  // there.
  Frame::Run(2);
  EXPECT_EQ(gate->Position().y, 3);
  // State 1 is closed for the gate, while the flap is opened at the same time.
  gate->Get<GarageDoor>()->SetState(1);
  flap->Get<SimpleDoor>()->Open();
  RunFor(0.2f);
  float moved = 3 - gate->Position().y, turned = flap->Angles().y;
  EXPECT_GT(moved, 1.5f);
  EXPECT_GT(turned, 50);
  RunFor(0.2f);
  // At a steady speed the second 0.2 s would cover as much as the first. Here it may cover at most
  // 0.6 of that: after 1.9 m, no more than 1.14 m.
  EXPECT_LT(3 - gate->Position().y - moved, moved * 0.6f);
  EXPECT_LT(flap->Angles().y - turned, turned * 0.6f);
  RunFor(3);
  EXPECT_NEAR(gate->Position().y, 0, 1e-3f);
  EXPECT_NEAR(flap->Angles().y, 100, 0.1f);
}

// --- values and scene tools ---
class Animated : public testing::Test {
 protected:
  // With a step of 0.1 s, a straight curve and a multiplier of 10, the value grows by 1 a frame.
  // The listeners write into one string, which therefore shows the order of events as well as
  // their values.
  void SetUp() override {
    Clock::SetStep(0.1);
    Scenes::Open(
        R"({ "objects": [ { "name": "Lamp", "components": [ { "type": "FloatAnimator", "Multiplier": 10 } ] } ] })");
    Lamp = Scenes::FindFirst<FloatAnimator>();
    Lamp->Curve = engine::Curve::Linear();
    Lamp->StartEvent.Add(Lamp, [this](float value) { Told += format("start {:.0f} ", value); });
    Lamp->TickEvent.Add(Lamp, [this](float value) { Told += format("{:.0f} ", value); });
    Lamp->EndEvent.Add(Lamp, [this](float value) { Told += format("end {:.0f} ", value); });
    Frame::Run();
  }
  FloatAnimator* Lamp = nullptr;
  std::string Told;
};

TEST_F(Animated, RunsAlongItsCurve) {
  Lamp->Play();
  // Play tells the start and takes the first step at once, without waiting for a frame.
  EXPECT_EQ(Told, "start 0 1 ");
  Frame::Run(9);
  EXPECT_EQ(Told, "start 0 1 2 3 4 5 6 7 8 9 10 ");
  // The end is told one frame after the tick that reached 10, and the frames after it tell
  // nothing.
  Frame::Run(5);
  EXPECT_EQ(Told, "start 0 1 2 3 4 5 6 7 8 9 10 end 10 ");
  Told.clear();
  Lamp->Play();
  // A lamp that has played before tells its end first whenever it is played, whether that run was
  // over, as for the first call, or cut short, as for this one.
  Lamp->Play();
  EXPECT_EQ(Told, "end 10 start 0 1 end 10 start 0 1 ");
  Lamp->SetEnabled(false);
  Told.clear();
  Frame::Run(3);
  EXPECT_EQ(Told, "");
}

// Once a lamp was made to go on for ever by binding its end to its beginning, and the game ended instead.
TEST_F(Animated, MayBeginAnewAtItsEnd) {
  Lamp->AnimTime = 0.2f;
  // The bound Play runs before the listener from SetUp, so "start 0 5" comes ahead of the "end 10"
  // of the run before. Played from within its own end, the lamp does not tell that end again,
  // which would never stop. A run of 0.2 s takes two steps, hence 5 and 10.
  Lamp->EndEvent.Bind(Lamp, "Play");
  Lamp->Play();
  Frame::Run(5);
  EXPECT_EQ(Told, "start 0 5 10 start 0 5 end 10 10 start 0 5 end 10 10 ");
}

TEST(MeshAlphaFader, FadesItsOwnRendererOnly) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Glass", "components": [ { "type": "LineRenderer", "Materials": ["materials/raider/dead"] },
    { "type": "MeshAlphaFader", "GetRenderer": ".", "PropertyName": "_BaseColor", "TransitionTime": 0.5, "IsEnabled": true } ] } ] })");
  auto* fader = Scenes::FindFirst<MeshAlphaFader>();
  Color teal = Assets::Load<Material>("materials/raider/dead")->GetColor("_BaseColor");
  // The fader writes to the renderer's own property block. What is shown is read from there and
  // not from the material.
  auto shown = [&] { return fader->GetRenderer->Block(0).GetColor("_BaseColor"); };
  EXPECT_EQ(shown(), teal);
  Frame::Run();
  fader->Disable();
  RunFor(0.26f);
  // After 0.26 s of 0.5 s the alpha is about 0.48.
  EXPECT_NEAR(shown().a, 0.5f, 0.05f);
  RunFor(0.26f);
  EXPECT_EQ(shown(), Color::Clear);
  // The material is shared by whatever else uses it, so its colour must not have changed.
  EXPECT_EQ(Assets::Load<Material>("materials/raider/dead")->GetColor("_BaseColor"), teal);
}

// The line's points are world positions and ignore the pose of the thing. The box of the
// calculator also takes in the thing's own place, which is why it reaches to x = 10. The inactive
// line must not count, or it would reach to 60.
TEST(Bounds, HoldWhatIsShown) {
  Scenes::Open(R"({ "objects": [ { "name": "Thing", "at": [10, 0, 0], "turn": [0, 90, 0], "scale": 2, "objects": [
    { "name": "A", "components": [ { "type": "LineRenderer", "Points": [[0, 0, 0], [1, 1, 1]], "StartWidth": 0, "EndWidth": 0 } ] },
    { "name": "Off", "active": false, "components": [ { "type": "LineRenderer", "Points": [[50, 0, 0], [60, 0, 0]] } ] } ],
    "components": [ { "type": "ManualBounds" } ] } ] })");
  Object* thing = Scenes::FindObject("/Thing");
  engine::Bounds box = GOBoundsCalculator::Calculate(thing);
  EXPECT_LT(Distance(box.Min(), {0, 0, 0}), 1e-4f);
  EXPECT_LT(Distance(box.Max(), {10, 1, 1}), 1e-4f);
  auto* own = thing->Get<ManualBounds>();
  own->Calculate();
  // These sizes are in the thing's own space: half of 1 m, divided by the scale of 2, is 0.25.
  // Unlike the box above, they leave out the thing's own place.
  EXPECT_LT(Distance(own->Sizes.Extents, {0.25f, 0.25f, 0.25f}), 1e-4f);
  EXPECT_LT(Distance(thing->ToWorld(own->Sizes.Center), {0.5f, 0.5f, 0.5f}), 1e-4f);
  // With its one visible line hidden, nothing is left to measure, and the bounds are empty.
  thing->Child(0)->SetActive(false);
  own->Calculate();
  EXPECT_EQ(own->Sizes, engine::Bounds());
}

TEST(SceneTools, DoWhatTheyAreSetTo) {
  Scenes::Open(R"({ "objects": [
    { "name": "Lamp", "active": false },
    { "name": "Tools", "components": [ { "type": "Blinker", "Delay": 0.3, "Target": "/Lamp" }, { "type": "DestroyAfterTime", "Time": 1 },
      { "type": "PrefabSpawner" }, { "type": "EventByKey", "KeyEvents": [ { "Key": "K", "OnKeyDown": [ { "target": ".", "call": "Spawn", "value": "/Lamp" } ] } ] } ] } ] })");
  Object* lamp = Scenes::FindObject("/Lamp");
  // Held as a reference, since the object destroys itself during the test and must then read as
  // null.
  Ref<Object> tools = Scenes::FindObject("/Tools");
  EXPECT_TRUE(lamp->ActiveSelf());
  RunFor(0.32f);
  EXPECT_FALSE(lamp->ActiveSelf());
  // Switching the blinker off and on begins a new round, with the lamp lit.
  tools->Get<Blinker>()->SetEnabled(false);
  tools->Get<Blinker>()->SetEnabled(true);
  EXPECT_TRUE(lamp->ActiveSelf());
  Input::PressKey("K", true);
  // The key stays down for three frames but spawns once: two roots become three.
  Frame::Run(3);
  EXPECT_EQ(Scenes::Active()->Roots().size(), 3u);
  // About 0.82 s and three frames have passed, short of the 1 s set for DestroyAfterTime. Another
  // 0.2 s goes beyond it.
  RunFor(0.5f);
  EXPECT_TRUE(tools);
  RunFor(0.2f);
  EXPECT_FALSE(tools);
}

// --- sounds and lights ---
TEST(BodyHitSound, FitsThePart) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Body", "components": [ { "type": "AudioSource" }, { "type": "BodyHitSound", "Source": ".", "Collections": [
    { "Part": "Body|Hand", "Sounds": ["impact/body-1"] }, { "Part": "Head|Body", "Sounds": ["impact/metal-1"] }, { "Part": "Leg" } ] } ] } ] })");
  auto* sound = Scenes::FindFirst<BodyHitSound>();
  auto* source = Scenes::FindFirst<AudioSource>();
  using enum HumanoidBodyPart::PartTypes;
  // A collection fits if it has all the parts that were hit. Head and Hand together are in neither
  // of the first two, which each have one of them, and the one for Leg has no sounds.
  for (auto [part, heard] : {std::pair{Head, true},
                             {Leg, false},
                             {HumanoidBodyPart::PartTypes(int(Head) | int(Hand)), false},
                             {Hand, true}}) {
    source->Stop();
    // Two hits need some time between them, or the second is silent, as the check after the loop
    // shows.
    RunFor(0.12f);
    sound->Hit(part);
    EXPECT_EQ(source->IsPlaying(), heard) << int(part);
  }
  source->Stop();
  sound->Hit(Head);
  EXPECT_FALSE(source->IsPlaying());  // too soon
}

TEST(FootstepEmitter, StepsWhenAFootComesDown) {
  // The top of the ground is at y = 0. A foot counts as down at 0.1 and as raised at 1.
  Scenes::Open(R"({ "objects": [
    { "name": "Ground", "at": [0, -0.5, 0], "components": [ { "type": "BoxCollider", "Size": [9, 1, 9] } ] },
    { "name": "Left", "at": [0, 1, 0] }, { "name": "Right", "at": [0.3, 1, 0] },
    { "name": "Body", "components": [ { "type": "AudioSource" }, { "type": "FootstepEmitter", "Source": ".", "Foots": [ { "CastPoint": "/Left" }, { "CastPoint": "/Right" } ] } ] } ] })");
  auto* emitter = Scenes::FindFirst<FootstepEmitter>();
  Object *left = Scenes::FindObject("/Left"), *right = Scenes::FindObject("/Right");
  int steps = 0;
  emitter->StepEvent.Add(emitter, [&] { ++steps; });
  auto put = [&](Object* foot, bool down, float seconds) {
    foot->SetPosition({foot->Position().x, down ? 0.1f : 1, 0});
    RunFor(seconds);
  };
  put(left, true, 0.5f);
  EXPECT_EQ(steps, 1);
  put(right, true, 0.1f);
  EXPECT_EQ(steps, 2);
  // The left foot comes down again 0.16 s after the step of the right one, which is too soon. It
  // then stays down for half a second without a late step, because a step is told only at the
  // moment of touching down.
  put(left, false, 0.06f);
  put(left, true, 0.5f);  // too soon after the other foot, and then it is down already
  EXPECT_EQ(steps, 2);
}

TEST(FootstepEmitter, SoundsOfWhatIsUnderfoot) {
  // Only metal has footsteps here, so the sand stays silent although the foot comes down on it in
  // the same way.
  Scenes::Open(R"({ "objects": [
    { "name": "Steel", "at": [0, -0.5, 0], "components": [ { "type": "BoxCollider", "Material": "surfaces/metal" } ] },
    { "name": "Sand", "at": [5, -0.5, 0], "components": [ { "type": "BoxCollider", "Material": "surfaces/dirt" } ] },
    { "name": "Foot", "at": [0, 1, 0], "components": [ { "type": "AudioSource" }, { "type": "FootstepEmitter", "Source": ".", "Foots": [ { "CastPoint": "." } ],
        "Surfaces": [ { "Surface": "surfaces/metal", "Footsteps": ["step/metal-1"] } ] } ] } ] })");
  auto* source = Scenes::FindFirst<AudioSource>();
  for (float x : {0, 5}) {
    source->Self()->SetPosition({x, 1, 0});
    // The foot is held up for a second so that its next touch counts as a new step. After the
    // touch the wait is short, to catch the sound while it plays.
    RunFor(1);
    source->Self()->SetPosition({x, 0.1f, 0});
    RunFor(0.04f);
    EXPECT_EQ(source->IsPlaying(), x == 0);
  }
}

TEST(LightFader, GoesOutAndComesBack) {
  Scenes::Open(
      R"({ "objects": [ { "name": "Lamp", "components": [ { "type": "Light", "Intensity": 0.5 }, { "type": "LightFader", "GetLight": ".", "ShowTime": 0 } ] } ] })");
  auto* fader = Scenes::FindFirst<LightFader>();
  auto* light = Scenes::FindFirst<Light>();
  Frame::Run();
  fader->Disable();
  RunFor(0.5f);
  // The fade begins at the light's own 0.5 and takes a second, so half of that is left after 0.5
  // s.
  EXPECT_NEAR(light->Intensity, 0.25f, 0.02f);
  RunFor(0.52f);
  // Once dark, the fader switches off its whole object, and Enable has to bring that back first.
  EXPECT_FALSE(fader->Self()->ActiveSelf());
  fader->Enable();
  EXPECT_TRUE(fader->Self()->ActiveSelf());
  Frame::Run();
  // With a ShowTime of 0 the light is back after one frame, at full 1 and not at the 0.5 it had in
  // the scene.
  EXPECT_EQ(light->Intensity, 1);
  fader->Disable();
  // This cuts the fade that was just begun and makes the light dark at once, with no frame in
  // between.
  fader->ForceDisable();
  EXPECT_EQ(light->Intensity, 0);
}

TEST(LaserFlare, GrowsWithDistanceAndFacing) {
  Scenes::Open(R"({ "objects": [ { "name": "Camera", "components": [ { "type": "Camera" } ] },
    { "name": "Laser", "components": [ { "type": "LaserFlare", "ScreenSizeMax": 3, "DistanceFade": 10, "FlareView": "Flare" } ], "objects": [ { "name": "Flare" } ] } ] })");
  auto* flare = Scenes::FindFirst<LaserFlare>();
  flare->BrightnessCurve = {{0, 0.1f}, {1, 1}};
  struct Case {
    float Distance, Turn, Size;
  };
  // The camera looks along z, so a turn of 180 faces it. At 5 m, half of DistanceFade, the size is
  // 2, and far off it stops at the maximum of 3. Seen from behind or from the side, the curve's
  // 0.1 leaves 2 * 0.1 = 0.2.
  for (Case each : {Case{5, 180, 2}, {50, 180, 3}, {5, 0, 0.2f}, {5, 90, 0.2f}}) {
    flare->Self()->SetPose({0, 0, each.Distance}, Quat::Euler(0, each.Turn, 0));
    Frame::Run(2);
    EXPECT_NEAR(flare->FlareView->LocalScale().x, each.Size, 1e-3f) << each.Distance << " " << each.Turn;
  }
}

TEST(WorldspaceParticleFixer, FollowsItsAnchorToTheEnd) {
  Scenes::Open(R"({ "objects": [ { "name": "Truck", "objects": [ { "name": "Pipe", "at": [1, 0, 0], "objects": [
    { "name": "Smoke", "components": [ { "type": "WorldspaceParticleFixer", "Anchor": ".." } ] } ] } ] } ] })");
  Ref<Object> smoke = Scenes::FindObject("/Truck/Pipe/Smoke");
  Object* pipe = Scenes::FindObject("/Truck/Pipe");
  Frame::Run();
  // The smoke has moved from its anchor up to the anchor's parent, so it is no longer destroyed as
  // a child of the pipe. It has to follow the pipe by itself and to end once that is gone.
  EXPECT_EQ(smoke->Path(), "/Truck/Smoke");
  pipe->SetPosition({5, 5, 5});
  Frame::Run();
  EXPECT_EQ(smoke->Position(), pipe->Position());
  Object::DestroyNow(pipe);
  Frame::Run();
  EXPECT_FALSE(smoke);
}

}  // namespace
