#pragma once

#include "Common.h"

class PlayerHumanoid;

// Lets a scene respond to the noise that wakes bots, while it is switched on.
class BotEventDetector : public Component {
 public:
  SceneEvent<> PlayerShootEvent;  // a throw is no shot
  SceneEvent<> ExplosionEvent;

  static bool IsHeard(const PlayerHumanoid* shooter);  // false while he holds something to throw

  static void Describe(Type<BotEventDetector>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnExplosion(Vec3) { ExplosionEvent.Raise(); }
  void OnPlayerShoot(PlayerHumanoid* player);
};
