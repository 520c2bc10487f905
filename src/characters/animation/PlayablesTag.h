#pragma once

#include "Common.h"
#include "engine/animation/Timeline.h"
#include "engine/animation/TimelineMarker.h"

// A text at a moment of a timeline.
class PlayablesTagMarker : public engine::TimelineMarker {
 public:
  const std::string& Tag() const { return _tag; }
  uint32_t id() const { return engine::HashOf(_tag); }

  static void Describe(Type<PlayablesTagMarker>& type) {
    type.Field("Time", &PlayablesTagMarker::Time);
    type.Field("tag", &PlayablesTagMarker::_tag);
  }

 private:
  std::string _tag;
};

// The tags of one timeline.
class PlayablesTagTrack : public engine::TimelineTrack {
 public:
  std::vector<PlayablesTagMarker> Markers;  // in order of time

  void Pass(Object& bound, float from, float to) const override {
    for (const PlayablesTagMarker& marker : Markers)
      if (marker.Time >= from && marker.Time < to) marker.SendTo(&bound);
  }
  float LastTime() const override { return Markers.empty() ? 0 : Markers.back().Time; }

  static void Describe(Type<PlayablesTagTrack>& type) {
    type.Base<engine::TimelineTrack>();
    type.Field("Markers", &PlayablesTagTrack::Markers);
  }
};

// Stands on the object that a track of tags is bound to, and passes their texts on.
class PlayablesTagReceiver : public Component, public engine::TimelineReceiver {
 public:
  SceneEvent<std::string> Event;

  void OnNotify(const engine::TimelineMarker* marker) override {
    if (auto* tag = dynamic_cast<const PlayablesTagMarker*>(marker)) Event.Raise(tag->Tag());
  }

  static void Describe(Type<PlayablesTagReceiver>& type) {
    type.Implements<engine::TimelineReceiver>();
    type.Field("Event", &PlayablesTagReceiver::Event);
  }
};
