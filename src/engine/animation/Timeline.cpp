/*
 * Plays timelines: on each frame of game time the director hands its tracks the stretch that has
 * just passed, and an animation track fades the bound object's Animator to the states due in it.
 * The first frame after Play also lets tracks join what began earlier. Tracks keep no progress of
 * their own; it lies in the director.
 */
#include "engine/animation/Timeline.h"

#include "engine/animation/Animator.h"
#include "engine/data/Problems.h"

namespace engine {

// --- AnimationTrack ---
static void Show(Object& bound, const AnimationTrack::Clip& clip, float time) {
  // The last value is how far the clip has already run: joining at second 5 what began at 3.5
  // gives 1.5. From Pass it is 0.
  Ref(bound.Get<Animator>())->CrossFade(clip.State, clip.Fade, -1, time - clip.Time);
}

void AnimationTrack::Join(Object& bound, float time) const {
  // Relies on the order of the clips. One that begins exactly at `time` is left to Pass, which
  // follows in the same frame and would otherwise show it a second time.
  const auto next = std::ranges::lower_bound(Clips, time, {}, &Clip::Time);
  if (next != Clips.begin()) Show(bound, *std::prev(next), time);
}

// Animators move on later in the same frame, from where the timeline stood at its start.
void AnimationTrack::Pass(Object& bound, float from, float to) const {
  for (const Clip& clip : Clips)
    if (clip.Time >= from && clip.Time < to) Show(bound, clip, clip.Time);
}

void AnimationTrack::Clip::Describe(Type<Clip>& type) {
  type.Field("Time", &Clip::Time);
  type.Field("State", &Clip::State);
  type.Field("Fade", &Clip::Fade);
}

void AnimationTrack::Describe(Type<AnimationTrack>& type) {
  type.Base<TimelineTrack>();
  type.Field("Clips", &AnimationTrack::Clips);
}

// --- TimelineAsset ---
static void ReadTracks(void* to, const Value& from, const Reading& reading) {
  auto& tracks = *static_cast<TimelineAsset::TrackList*>(to);
  tracks.clear();
  for (Value fields : from.Items()) {
    const std::string name = fields["type"].Text();
    const TypeInfo* type = Types::Find(std::string_view(name));
    // The cast below is only valid for kinds derived from TimelineTrack. Another entry is reported
    // and left out, and the rest are still read.
    if (!type || !type->Create || !type->Is(IdOf<TimelineTrack>())) {
      if (reading.Found) reading.Found->Add(fields.Line, format("there is no kind of track \"{}\"", name));
      continue;
    }
    fields.Remove("type");
    tracks.emplace_back(static_cast<TimelineTrack*>(type->Make()));
    ReadRecord(*type, type->As(tracks.back().get(), type->Id), fields, reading);
  }
}

const Kind* SpecialKind<TimelineAsset::TrackList>::Get() {
  static const Kind kind = [] {
    Kind made = detail::BasicKind<TimelineAsset::TrackList>(Shape::Special, "a list of tracks");
    made.Read = &ReadTracks;
    made.Write = [](const void*) { return Value(); };  // timelines are never saved
    return made;
  }();
  return &kind;
}

void TimelineAsset::Describe(Type<TimelineAsset>& type) { type.Field("Tracks", &TimelineAsset::Tracks); }

// --- TimelineDirector ---
void TimelineDirector::Bind(const TimelineTrack* track, Object* target) {
  // Bindings go by name, so a new one replaces the old, and tracks of the same name share one
  // object.
  if (!track) return;
  std::erase_if(Bindings, [track](const Binding& binding) { return binding.Track == track->Name; });
  Bindings.push_back({track->Name, target});
}

Object* TimelineDirector::BoundTo(const TimelineTrack& track) const {
  const auto found = std::ranges::find(Bindings, track.Name, &Binding::Track);
  return found == Bindings.end() ? nullptr : found->Target.Get();
}

void TimelineDirector::Play() {
  _time = InitialTime;
  _isPlaying = bool(Timeline);
  _joined = false;
}

void TimelineDirector::Stop() { _isPlaying = false; }

void TimelineDirector::OnFrame() {
  // While game time stands still, the first frame isn't used up, and joining waits.
  if (!_isPlaying || Clock::GameStep() <= 0) return;
  // The time moves on before any track runs, so that a listener which calls Play keeps the start
  // time it sets.
  const float from = std::exchange(_time, _time + Clock::GameStep());
  const bool joins = !std::exchange(_joined, true);
  float last = 0;
  for (const auto& track : Timeline->Tracks) {
    // Unbound tracks count too: they keep the timeline playing up to their last time.
    last = std::max(last, track->LastTime());
    Object* bound = BoundTo(*track);
    if (bound && joins) track->Join(*bound, from);
    if (bound) track->Pass(*bound, from, _time);
    // Going on would mix the old `from` with a new time, and the line after the loop could undo a
    // stop.
    if (!_isPlaying || !_joined) return;  // a listener has stopped it, or started it again
  }
  // Pass leaves out the end of its stretch. If a frame ends exactly at 2, a last clip at 2 is
  // still due and needs one more frame.
  _isPlaying = _time <= last;
}

void TimelineDirector::Binding::Describe(Type<Binding>& type) {
  type.Field("Track", &Binding::Track);
  type.Field("Target", &Binding::Target);
}

void TimelineDirector::Describe(Type<TimelineDirector>& type) {
  type.Field("Timeline", &TimelineDirector::Timeline);
  type.Field("Bindings", &TimelineDirector::Bindings);
  type.Field("InitialTime", &TimelineDirector::InitialTime);
  type.Operation("Play", &TimelineDirector::Play);
  type.Operation("Stop", &TimelineDirector::Stop);
}

}  // namespace engine
