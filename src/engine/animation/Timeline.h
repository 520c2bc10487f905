#pragma once

#include <memory>
#include <vector>

#include "engine/data/Assets.h"
#include "engine/scene/Component.h"

namespace engine {

// One line of a timeline: things that happen, at their times, to the object that a director binds it to.
class TimelineTrack : public Referable {
 public:
  std::string Name;

  // Playing starts at that second: what would be under way by then begins in its middle.
  virtual void Join(Object& /*bound*/, float /*time*/) const {}
  virtual void Pass(Object& bound, float from, float to) const = 0;  // what is due from `from` on, and before `to`
  virtual float LastTime() const = 0;

  static void Describe(Type<TimelineTrack>& type) { type.Field("Name", &TimelineTrack::Name); }
};

// Fades the Animator of its object from state to state.
class AnimationTrack : public TimelineTrack {
 public:
  struct Clip {
    float Time = 0, Fade = 0;  // seconds
    std::string State;

    static void Describe(Type<Clip>& type);
  };
  std::vector<Clip> Clips;  // in order of time

  void Join(Object& bound, float time) const override;
  void Pass(Object& bound, float from, float to) const override;
  float LastTime() const override { return Clips.empty() ? 0 : Clips.back().Time; }

  static void Describe(Type<AnimationTrack>& type);
};

// What several things do together, as data: content/data/timelines/KEY.json.
//
//   { "type": "TimelineAsset", "Tracks": [
//       { "type": "AnimationTrack", "Name": "Actor", "Clips": [ { "Time": 0, "State": "Takedown", "Fade": 0.2 } ] } ] }
class TimelineAsset : public DataAsset {
 public:
  struct TrackList : std::vector<std::shared_ptr<TimelineTrack>> {};
  TrackList Tracks;

  static void Describe(Type<TimelineAsset>& type);
};
template <>
struct SpecialKind<TimelineAsset::TrackList> {
  static const Kind* Get();
};

// Plays a timeline on game time, until nothing more is due. A track that is bound to nothing is left out.
class TimelineDirector : public Component {
 public:
  struct Binding {
    std::string Track;  // its name
    Ref<Object> Target;

    static void Describe(Type<Binding>& type);
  };
  Ref<TimelineAsset> Timeline;
  std::vector<Binding> Bindings;
  float InitialTime = 0;  // seconds; markers before it are never sent

  void Bind(const TimelineTrack* track, Object* target);  // nothing without a track
  void Play();                                            // from InitialTime
  void Stop();                                            // what it has set going goes on
  bool IsPlaying() const { return _isPlaying; }

  static void Describe(Type<TimelineDirector>& type);

 protected:
  void OnFrame() override;
  void OnDisable() override { Stop(); }

 private:
  Object* BoundTo(const TimelineTrack& track) const;

  float _time = 0;
  bool _isPlaying = false, _joined = false;
};

struct TimelineAssetExtensions {
  // The first track that is a T and has exactly this name; null when there is none.
  template <class T>
  static T* FindTrack(const TimelineAsset& timeline, std::string_view trackName) {
    for (const auto& track : timeline.Tracks)
      if (T* found = dynamic_cast<T*>(track.get()); found && found->Name == trackName) return found;
    return nullptr;
  }
  template <class T>
  static T* FindTrack(const TimelineDirector& director, std::string_view trackName) {
    return director.Timeline ? FindTrack<T>(*director.Timeline, trackName) : nullptr;
  }
};

}  // namespace engine
