#pragma once

#include "Common.h"

class CanvasGroupFader;
class PlayerHumanoid;

// Tells a player who holds a launcher what to do next: hold to aim, then let go to fire. While its tube is empty
// there is nothing to say.
class RpgLevelTutorial : public Component {
 public:
  enum class States { Normal = 0, HoldToAim = 1, ReleaseToShoot = 2 };

  Ref<CanvasGroupFader> HoldToAim, ReleaseToShoot;

  static void Describe(Type<RpgLevelTutorial>& type);

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  States FindState() const;
  void Apply(States state);

  Ref<PlayerHumanoid> _player;
};
