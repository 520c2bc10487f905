#pragma once

#include <map>

#include "Common.h"

class TutorialPointer;
namespace engine {
class Button;
}

// Marks what the automatic test player may touch. It finds a target by its ID; those with AutoTap it taps by itself
// whenever it clears the way to the next mission.
class AutoPlayerTarget : public Component {
 public:
  std::string ID = "target";
  int Priority = 0;              // the highest of those with AutoTap comes first
  bool AutoTap = false;          // then the ID is unused
  bool DisableAfterTap = false;  // it isn't found again until it is switched on anew, or restored
  bool AutoTapDisabled = false;

  // Both do to the button, or to its own object when it has none, what a finger would, wherever that is covered.
  void PointerClick();
  void PointerPress();
  void PointerUp();

  void Restore();
  bool IsAlive() const;      // switched on, and its tutorial's pointer waits for a tap
  bool CanInteract() const;  // a finger would have an effect

  static void Describe(Type<AutoPlayerTarget>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  Object* PointerTarget() const;

  Ref<engine::Button> _control;           // may be none
  Ref<TutorialPointer> _tutorialPointer;  // may be none
};

// The targets that are switched on, by their IDs.
class AutoPlayerTargetRegistry {
 public:
  static void Register(AutoPlayerTarget* target);
  static void Unregister(AutoPlayerTarget* target);
  static AutoPlayerTarget* TryGet(std::string_view id);  // null when it isn't there or would ignore a finger

 private:
  static std::map<std::string, Ref<AutoPlayerTarget>, std::less<>> _targets;
};

// Those with AutoTap.
class AutoPlayerAutoTapRegistry {
 public:
  static void Register(AutoPlayerTarget* target);
  static void Unregister(AutoPlayerTarget* target);
  // The one with the highest priority, and of equal ones the last that came; null when there is none.
  static AutoPlayerTarget* TryGetNextTarget();

 private:
  static std::vector<Ref<AutoPlayerTarget>> _targets;
};

// The test player's finger. Each is false when there is no such target.
class AutoPlayerInput {
 public:
  bool Exists(std::string_view id) const { return AutoPlayerTargetRegistry::TryGet(id); }
  bool Tap(std::string_view id) const;
  bool Press(std::string_view id) const;
  bool Release(std::string_view id) const;
  bool TryAutoTapNext() const;
};
