#pragma once

#include "core/control/RoutineSlot.h"

class BotBase;
namespace engine {
class ParticleEffect;
}

// Gives away who is about to fire: a glint at his gun, in time for the player to hide or to shoot first.
class ShotWarning : public Component {
 public:
  Ref<BotBase> Bot;  // none: the one above it
  Ref<engine::ParticleEffect> Glint;
  float Lead = 0.65f;      // seconds before his first shot; as long as the glint lasts
  bool IsGrave = false;    // who looks elsewhere through a scope is told, too
  SceneEvent<> WarnEvent;  // with the glint

  static const std::vector<const ShotWarning*>& GraveOnes() { return _grave; }  // that are given now, the oldest first

  static void Describe(Type<ShotWarning>& type);

 protected:
  void OnStart() override;

 private:
  void OnTakeAim(float seconds) { _warning.Start(this, WarnIE(seconds)); }
  Routine WarnIE(float seconds);

  static inline std::vector<const ShotWarning*> _grave;
  RoutineSlot _warning;
};
