#pragma once

#include "characters/animation/AnimatorEventsListener.h"

// Gives each text of a listener an event of its own.
class AnimatorEventsReader : public Component {
 public:
  struct Item {
    std::string Key;  // compared exactly
    SceneEvent<std::string> Event;

    static void Describe(Type<Item>& type);
  };
  Ref<AnimatorEventsListener> Listener;
  std::vector<Item> Items;  // all that have the key, in their order

  static void Describe(Type<AnimatorEventsReader>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Read(std::string key);
};
