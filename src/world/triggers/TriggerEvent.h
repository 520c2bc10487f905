#pragma once

#include "Common.h"

// Tells when a body enters the trigger volume on its object, and when the one that it tracks leaves again. One that is
// switched off or destroyed inside is forgotten without a notice.
class TriggerEvent : public Component {
 public:
  std::string TargetTag;    // of the body or of something above it; empty: every body enters, and none leaves
  bool TargetTrack = true;  // while one is inside, no other counts; off: none leaves
  bool Once = false;
  SceneEvent<> EnterEvent, ExitEvent;

  void ResetTrigger() { _triggered = false; }  // it may be entered once more

  static void Describe(Type<TriggerEvent>& type);

 protected:
  void OnTriggerEnter(engine::Collider* other) override;
  void OnTriggerExit(engine::Collider* other) override;
  void OnFixedStep() override;

 private:
  Ref<engine::Collider> _entered;
  bool _triggered = false;
};

// As TriggerEvent, but it says who came and went, and tracks bodies without a tag too.
class TriggerCollider : public Component {
 public:
  std::string TargetTag;       // empty: every body counts
  bool CompareRootTag = true;  // the tag may stand above the body; off: only on its own object
  bool TargetTrack = true;     // while one is inside, no other counts; off: none leaves
  bool Once = false;
  SceneEvent<engine::Collider*> EnterEvent, ExitEvent;

  void ResetTrigger() { _triggered = false; }  // it may be entered once more

  static void Describe(Type<TriggerCollider>& type);

 protected:
  void OnTriggerEnter(engine::Collider* other) override;
  void OnTriggerExit(engine::Collider* other) override;
  void OnFixedStep() override;

 private:
  Ref<engine::Collider> _tracked;
  bool _triggered = false;
};
