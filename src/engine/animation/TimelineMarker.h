#pragma once

#include "engine/scene/Component.h"

namespace engine {

// A moment on a timeline. Whoever plays the timeline sends it when its time is passed.
class TimelineMarker {
 public:
  virtual ~TimelineMarker() = default;

  float Time = 0;  // seconds

  void SendTo(Object* bound) const;  // to every TimelineReceiver on the object that its track is bound to
};

// Hears of markers of every kind, and picks out those that it knows.
class TimelineReceiver {
 public:
  virtual void OnNotify(const TimelineMarker* marker) = 0;

 protected:
  ~TimelineReceiver() = default;
};

inline void TimelineMarker::SendTo(Object* bound) const {
  for (TimelineReceiver* receiver : bound->GetAll<TimelineReceiver>()) receiver->OnNotify(this);
}

}  // namespace engine
