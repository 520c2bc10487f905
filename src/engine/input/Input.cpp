/*
 * Gathers input in a queue and applies it once a frame, so that what the getters return changes at
 * a known time. Press, MoveTo, PressKey and the like only write to the queue. BeginFrame clears
 * the last frame's marks and passes each event to Take; what can't be taken yet goes to Later,
 * which becomes the next queue. A finger is in Fingers or, after Claim, in Claimed, and its later
 * events reach it in both. Nothing here locks, so all calls must come from one thread at a time.
 */
#include "engine/input/Input.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Pictures.h"
#include "engine/input/Gestures.h"

namespace engine {

namespace {

struct Happening {
  // The order counts: OfFinger takes everything up to Release as a finger's event.
  enum { Press, Move, Release, KeyDown, KeyUp, Wheel, Typed } What;
  int Finger = 0;
  Vec2 Position;  // the wheel's notches in x
  std::string Text;
};

struct State {
  std::vector<Happening> Queue, Later;
  std::vector<Finger> Fingers, Claimed;
  // Held lasts until the key goes up, Down only for one frame. A key that goes down and up between
  // two frames is in Down alone.
  std::vector<std::string> Held, Down;  // keys
  std::string Text;
  Vec2 Pointer;
  float Wheel = 0;
  bool KeysClaimed = false;
} state;

// The pointer is good only until the list grows or shrinks.
Finger* FindIn(std::vector<Finger>& fingers, int id) {
  for (Finger& finger : fingers)
    if (finger.Id == id) return &finger;
  return nullptr;
}

Finger* FindAny(int id) {
  Finger* finger = FindIn(state.Fingers, id);
  return finger ? finger : FindIn(state.Claimed, id);
}

bool Has(const std::vector<std::string>& keys, std::string_view key) {
  return std::find(keys.begin(), keys.end(), key) != keys.end();
}

// False when it must wait for the next frame: a finger's life is never shorter than one, and what it has moved since
// the last picture is spread over the frames that are played for the next. It is lifted in the last of these: a quick
// tap that a slow device tells of at once would be too short for a throw.
bool Take(const Happening& event) {
  switch (event.What) {
    case Happening::Press: {
      Finger* finger = FindAny(event.Finger);
      // The lifted finger with this number is listed until the next BeginFrame. Taking the press
      // now would merge two touches into one.
      if (finger && finger->WentUp) return false;
      state.Pointer = event.Position;
      // A second press of a finger that is still down only moves it; Start and StartTime stay, and
      // Move doesn't count the jump.
      if (finger) {
        finger->Position = event.Position;
      } else {
        Finger made;
        made.Id = event.Finger;
        made.Position = made.Start = event.Position;
        made.StartTime = Clock::Real();
        made.WentDown = true;
        state.Fingers.push_back(made);
      }
      break;
    }
    case Happening::Move: {
      Finger* finger = FindAny(event.Finger);
      const int more = finger ? Pictures::FramesToCome() : 0;
      // On the way from 0 to 90 with 2 frames to come it goes a third, to 30; then half of the
      // rest, to 60; then to 90. The event stays queued until that last step. A pointer without a
      // finger jumps at once.
      state.Pointer = more ? Lerp(finger->Position, event.Position, 1 / float(more + 1)) : event.Position;
      if (finger) {
        finger->Move += state.Pointer - finger->Position;
        finger->Position = state.Pointer;
      }
      return more == 0;
    }
    case Happening::Release:
      if (Pictures::FramesToCome()) return false;
      if (Finger* finger = FindAny(event.Finger)) finger->WentUp = true;
      break;
    case Happening::KeyDown:
      // A repeated press of a held key isn't a new one, so KeyDown is true in one frame only.
      if (!Has(state.Held, event.Text)) {
        state.Held.push_back(event.Text);
        state.Down.push_back(event.Text);
      }
      break;
    case Happening::KeyUp: std::erase(state.Held, event.Text); break;
    case Happening::Wheel: state.Wheel += event.Position.x; break;
    case Happening::Typed: state.Text += event.Text; break;
  }
  return true;
}

bool OfFinger(const Happening& event) { return event.What <= Happening::Release; }

}  // namespace

std::span<const Finger> Input::Fingers() { return state.Fingers; }
const Finger* Input::Find(int id) { return FindIn(state.Fingers, id); }
std::span<const Finger> Input::Claimed() { return state.Claimed; }
Vec2 Input::Pointer() { return state.Pointer; }
float Input::Pinch() { return Gestures::Pinch(state.Fingers); }
float Input::Wheel() { return state.KeysClaimed ? 0 : state.Wheel; }
bool Input::KeyDown(std::string_view key) { return !state.KeysClaimed && Has(state.Down, key); }
// A claim only hides the keys: Held goes on being kept, so a key still down shows again in the
// next frame.
bool Input::KeyHeld(std::string_view key) { return !state.KeysClaimed && Has(state.Held, key); }

const std::string& Input::Text() {
  static const std::string none;
  return state.KeysClaimed ? none : state.Text;
}

void Input::Press(int finger, Vec2 position) { state.Queue.push_back({Happening::Press, finger, position, {}}); }
void Input::MoveTo(int finger, Vec2 position) {
  // Only the newest place matters, so a move overwrites this finger's last event if that is a move
  // too, even one left waiting from an earlier frame. After a press or release a new event is
  // needed to keep the order. Events of other fingers in between don't matter.
  const auto last = std::find_if(state.Queue.rbegin(), state.Queue.rend(), [finger](const Happening& earlier) {
    return OfFinger(earlier) && earlier.Finger == finger;
  });
  if (last != state.Queue.rend() && last->What == Happening::Move) last->Position = position;
  else state.Queue.push_back({Happening::Move, finger, position, {}});
}
void Input::Release(int finger) { state.Queue.push_back({Happening::Release, finger, {}, {}}); }
void Input::PressKey(std::string_view key, bool down) {
  state.Queue.push_back({down ? Happening::KeyDown : Happening::KeyUp, 0, {}, std::string(key)});
}
void Input::TurnWheel(float notches) { state.Queue.push_back({Happening::Wheel, 0, {notches, 0}, {}}); }
void Input::Type(std::string_view text) { state.Queue.push_back({Happening::Typed, 0, {}, std::string(text)}); }

void Input::ReleaseAll() {
  // Release adds to this same queue. Counting down by index from the old size visits no added
  // event and survives a reallocation.
  for (size_t i = state.Queue.size(); i-- > 0;)  // those that no frame has seen yet
    if (state.Queue[i].What == Happening::Press) Release(state.Queue[i].Finger);
  for (const Finger& finger : state.Fingers) Release(finger.Id);
  for (const Finger& finger : state.Claimed) Release(finger.Id);
  for (const std::string& key : state.Held) PressKey(key, false);
}

void Input::BeginFrame() {
  for (std::vector<Finger>* fingers : {&state.Fingers, &state.Claimed}) {
    // Fingers lifted in the last frame go only now, so each was listed with WentUp for a whole
    // frame.
    std::erase_if(*fingers, [](const Finger& finger) { return finger.WentUp; });
    for (Finger& finger : *fingers) {
      finger.WentDown = false;
      finger.Move = {};
    }
  }
  state.Down.clear();
  state.Text.clear();
  state.Wheel = 0;
  state.KeysClaimed = false;

  // What one finger does stays in its order: behind an event that waits, its later ones wait too.
  for (Happening& event : state.Queue) {
    // Take turns away only finger events, so Later holds no others and comparing numbers is
    // enough. If a tap is followed by a second one with the same number, the second press waits,
    // and its release waits behind it.
    bool waits = OfFinger(event) && std::any_of(state.Later.begin(), state.Later.end(), [&](const Happening& earlier) {
                   return earlier.Finger == event.Finger;
                 });
    if (waits || !Take(event)) state.Later.push_back(std::move(event));
  }
  state.Queue.clear();
  // Waiting events come to stand before those of the next frame, and Later is left empty.
  std::swap(state.Queue, state.Later);
}

void Input::MarkOverUi(int id, Object* element) {
  if (Finger* finger = FindIn(state.Fingers, id)) {
    finger->OverUi = true;
    finger->Element = element;
  }
}

void Input::Claim(int id) {
  if (Finger* finger = FindIn(state.Fingers, id)) {
    // Copied before the erase, which would leave the pointer on another finger or past the end. An
    // unknown or already claimed number does nothing.
    state.Claimed.push_back(*finger);
    state.Fingers.erase(state.Fingers.begin() + (finger - state.Fingers.data()));
  }
}

void Input::ClaimKeys() { state.KeysClaimed = true; }

}  // namespace engine
