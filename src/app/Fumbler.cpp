/*
 * Throws random touches, back keys and app pauses at the game for a given time, while a Hand may
 * play the level beside them. Fumble runs once a frame and lets Move advance each finger, which
 * alternates between a touch and a pause, both ending at Until. All times are real time, so a
 * paused game does not hold it up. At the end the hand is stopped and all input released.
 */
#include "app/Fumbler.h"

#include "engine/base/Pictures.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "missions/level/LevelManager.h"

using engine::Input;
using engine::Pictures;
using engine::Screen;
using engine::Selectable;
using engine::Ui;

namespace {

// The hand has finger 10 and the fumbling ones 11 to 13; sharing an id would make one lift the
// other's touch.
constexpr int HandsFinger = 10, FirstFinger = 11;            // a script counts its own from 1
constexpr float TapTime = 0.1f, LongestTouch = 2;            // seconds
constexpr std::array<float, 3> LongestPause = {0.6f, 4, 8};  // of each finger

bool IsInLevel() {
  const LevelManager* level = LevelManager::Current.Get();
  // A level that runs with its clock stopped counts as outside, since a pause menu wants tapping
  // like any other.
  return level && level->State() == LevelManager::States::Run && Clock::Scale() > 0;
}

}  // namespace

Routine Fumbler::Fumble(float seconds) {
  engine::RoutineHandle hand;
  for (const double end = Clock::Real() + seconds; Clock::Real() < end; co_await EndOfFrame()) {
    // Move acts when Until has come, so this makes all fingers press or lift in the same frame.
    if (OneIn(4))  // all at once
      for (Finger& finger : _fingers) finger.Until = Clock::Real();
    for (size_t finger = 0; finger < _fingers.size(); ++finger) Move(finger);
    // Called each frame with true or false, so the key is let go again in the next frame in which
    // the chance fails.
    Input::PressKey("Escape", OneIn(IsInLevel() ? 60 : 15));
    if (OneIn(60)) engine::Frame::PauseApp(true), engine::Frame::PauseApp(false);
    if (!hand && IsInLevel() && OneIn(5)) hand = engine::Routines::Start(nullptr, PlayAlong());
    // A stopped routine no longer lifts its finger, so that is done for it.
    if (OneIn(60)) engine::Routines::Stop(hand), Input::Release(HandsFinger);
  }
  engine::Routines::Stop(hand);
  _fingers = {};
  Input::ReleaseAll();
}

// The chance per frame is the frame's length over the seconds: at 60 frames a second OneIn(4)
// comes true about once in 240 frames.
bool Fumbler::OneIn(float seconds) { return _chance.Value() * seconds < Pictures::RealStep(); }

void Fumbler::Move(size_t index) {
  Finger& finger = _fingers[index];
  const int id = FirstFinger + int(index);
  const double now = Clock::Real();
  if (finger.Down)
    Input::MoveTo(id, Lerp(finger.From, finger.To, float((now - finger.Since) / (finger.Until - finger.Since))));
  if (now < finger.Until) return;
  finger.Since = now;
  // The exchange flips the state and returns the former one: a finger that was down is lifted and
  // pauses, one that was up comes down.
  if (std::exchange(finger.Down, !finger.Down)) {
    Input::Release(id);
    // In a level pauses are five times as long, up to 40 s for the third finger, which leaves the
    // hand room to play.
    finger.Until = now + _chance.Value() * LongestPause[index] * (IsInLevel() ? 5 : 1);
  } else {
    const bool aims = _chance.Value() < (IsInLevel() ? 0.1f : 0.7f);  // there, most buttons lead out of it
    finger.From = finger.To = aims ? SomethingTappable() : Anywhere();
    // About three touches in ten become drags to a random point; the others stay where they came
    // down.
    if (_chance.Value() < 0.3f) finger.To = Anywhere();
    finger.Until = now + (aims ? TapTime : _chance.Range(TapTime, LongestTouch));
    Input::Press(id, finger.From);
  }
}

Vec2 Fumbler::Anywhere() {
  return {_chance.Value() * float(Screen::Width()), _chance.Value() * float(Screen::Height())};
}

Vec2 Fumbler::SomethingTappable() {
  const std::vector<Selectable*> controls = Scenes::FindAll<Selectable>();
  // A control picked at random may be covered or off the screen, so up to ten are tried.
  for (int tries = 0; tries < 10 && !controls.empty(); ++tries) {
    const Ui::Reach reach = Ui::CenterOf(controls[size_t(_chance.Range(0, int(controls.size())))]->Self());
    if (reach.Tappable) return reach.Pixel;
  }
  return Anywhere();
}

// The other fingers pause, leave and misdirect it: that it gives up then is no fault.
Routine Fumbler::PlayAlong() {
  Hand hand(Hand::Styles::Fair, HandsFinger);
  try {
    co_await hand.Fight();
  } catch (const std::exception&) {
  }
}
