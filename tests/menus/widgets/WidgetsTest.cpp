/*
 * Checks click sounds, the single popup container and the pulse effect. Each test builds its scene
 * from JSON and acts as a player or caller would, by tapping, pressing, switching objects on or
 * playing the effect. Sounds are told apart by how long the one audio source plays, and the pulse
 * by its scale after a given number of frames.
 */
#include "core/audio/GlobalAudio.h"
#include "core/screens/PopupContainer.h"
#include "engine/data/Assets.h"
#include "engine/ui/widgets/Button.h"
#include "menus/widgets/PulseScaleEffect.h"
#include "tests/engine/ui/UiTest.h"

namespace {

using WidgetsTest = UiTest;

TEST_F(WidgetsTest, ButtonsClick) {
  // Top, Left and Bottom keep the buttons apart, so that each tap reaches the one it is meant for.
  Open(
      R"({"name": "Sounds", "components": [
            {"type": "GlobalAudio", "UI": ".", "DefaultClickSound": "ui/click"}, {"type": "AudioSource"}]},
          {"name": "Usual", "components": [{"type": "Image"}, {"type": "Button"}, {"type": "ButtonClickSound"}]},
          {"name": "Own", "components": [{"type": "RectTransform", "Top": 0}, {"type": "Image"}, {"type": "Button"},
            {"type": "ButtonClickSound", "CustomClick": "ui/reward"}]},
          {"name": "Switch", "components": [{"type": "RectTransform", "Left": 0}, {"type": "Image"}, {"type": "Toggle"},
            {"type": "ButtonClickSound"}]},
          {"name": "Silent", "components": [{"type": "RectTransform", "Bottom": 0}, {"type": "Image"}, {"type": "Button"},
            {"type": "ButtonClickSound", "Disabled": true}]})");
  // Runs frames until the source falls silent. If the tap started nothing the loop is skipped and
  // the result is exactly 0, as Silent expects.
  auto heard = [](std::string_view button) {  // for how long
    Tap(button);
    double start = Clock::Real();
    while (Part<AudioSource>("Sounds").IsPlaying()) Frame::Run();
    return Clock::Real() - start;
  };
  EXPECT_NEAR(heard("Usual"), Assets::Load<AudioClip>("ui/click")->Seconds(), 0.05);
  EXPECT_NEAR(heard("Own"), Assets::Load<AudioClip>("ui/reward")->Seconds(), 0.05);
  EXPECT_GT(heard("Switch"), 0);
  EXPECT_EQ(heard("Silent"), 0);
}

TEST_F(WidgetsTest, AllButtonsCanClickAsTheyAreTouched) {
  Open(R"({"name": "Sounds", "components": [{"type": "GlobalAudio", "UI": "."}, {"type": "AudioSource"},
            {"type": "GlobalClickUISound", "ClickClip": "ui/click"}]},
          {"name": "Button", "components": [{"type": "RectTransform"}, {"type": "Image"}, {"type": "Button"}]})");
  // No button lies here, so nothing may sound.
  Tap({10, 10});
  EXPECT_FALSE(Part<AudioSource>("Sounds").IsPlaying());
  // The finger is not lifted, so the sound has to come from the touch and not from the finished
  // click.
  Press({540, 960});
  EXPECT_TRUE(Part<AudioSource>("Sounds").IsPlaying());
  RunFor(1);  // holding it adds nothing
  EXPECT_FALSE(Part<AudioSource>("Sounds").IsPlaying());
}

TEST_F(WidgetsTest, ASceneHasOnePopupContainer) {
  PopupContainer* found = nullptr;
  // The second round shows that a new scene's container takes over from the one before.
  for (const char* name : {"First", "Next"}) {
    Open(format(R"({{"name": "{}", "components": [{{"type": "PopupContainer"}}]}},
                   {{"name": "Second", "active": false, "components": [{{"type": "PopupContainer"}}]}})",
                name));
    LogCatcher log;
    At("Second")->SetActive(true);
    EXPECT_TRUE(log.Has("PopupContainer duplicate"));
    // The duplicate is gone only after a frame, while the first container stays registered.
    Frame::Run();
    EXPECT_FALSE(Scenes::FindObject("Second"));
    EXPECT_TRUE(PopupContainer::TryGet(found));
    EXPECT_EQ(found, &Part<PopupContainer>(name));
  }
  Object::DestroyNow(found->Self());
  // After a failed call the pointer must be null as well, so it is read after TryGet has run.
  EXPECT_FALSE(PopupContainer::TryGet(found) || found);
}

TEST_F(WidgetsTest, APulseEndsWhereItBegan) {
  Open(R"({"name": "Card", "scale": 2, "components": [{"type": "PulseScaleEffect", "Target": ".", "Duration": 0.2}]})");
  auto& pulse = Part<PulseScaleEffect>("Card");
  pulse.Play();
  Frame::Run(5);
  // Halfway through 0.2 s the pulse is at its peak, 1.2 times the scene's scale of 2.
  EXPECT_NEAR(At("Card")->LocalScale().x, 2.4f, 0.01f);
  // Played at the peak, it must still work from 2; taking 2.4 as its base would lead to 2.88.
  pulse.Play();  // from the beginning
  Frame::Run(5);
  EXPECT_NEAR(At("Card")->LocalScale().x, 2.4f, 0.01f);
  RunFor(0.2f);
  EXPECT_EQ(At("Card")->LocalScale(), Vec3(2, 2, 2));
}

}  // namespace
