#pragma once

#include "Common.h"

// Lets things of one object run every frame, and again when animation and hands are done with it.
class AfterIKCaller : public Component {
 public:
  SceneEvent<> UpdateEvent, LateUpdateEvent;

  static void Describe(Type<AfterIKCaller>& type);

 protected:
  void OnFrame() override { UpdateEvent.Raise(); }
  void OnLateFrame() override { LateUpdateEvent.Raise(); }
};

// The same for everyone who listens, over all scenes. Shots are fired in LateUpdateEvent: by then colliders stand where
// the bodies are drawn. A scene with soldiers has exactly one; a second one would call everybody twice.
class AfterIKCallerGlobal : public Component {
 public:
  static inline Event<> UpdateEvent, LateUpdateEvent;

  static void Describe(Type<AfterIKCallerGlobal>& type);

 protected:
  void OnFrame() override { UpdateEvent.Raise(); }
  void OnLateFrame() override;
};
