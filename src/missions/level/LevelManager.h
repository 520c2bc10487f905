#pragma once

#include <stdexcept>

#include "Common.h"

// Runs the level of its scene. There is one in every level scene, and none elsewhere.
class LevelManager : public Component {
 public:
  static Ref<LevelManager> Current;

  virtual Component* PlayerActor() const = 0;  // the player's character

  // That component of the player's character. Throws when there is none.
  template <class T>
  T* GetPlayer() const {
    Component* actor = PlayerActor();
    if (!actor) throw std::logic_error("Level manager player is not assigned.");
    T* part = actor->Get<T>();
    if (!part)
      throw std::logic_error(
          format("Player component {} is not assigned.", engine::TypeNameIn(engine::detail::Spelling<T>())));
    return part;
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;
};
