/*
 * Works out anew each frame, from the weapon in the player's hands, which of two hints is due, and
 * shows that one or neither. Nothing is remembered between frames, so a change of weapon or a shot
 * corrects the hints by itself.
 */
#include "menus/tutorials/RpgLevelTutorial.h"

#include "characters/combat/HumanoidWeaponsController.h"
#include "characters/humanoid/Humanoid.h"
#include "menus/tutorials/Hints.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHumanoid.h"
#include "weapons/launchers/Weapon_RPG.h"

void RpgLevelTutorial::OnStart() {
  _player = LevelManager::Current->GetPlayer<PlayerHumanoid>();
  // Puts both hints away at once; without a player OnFrame does nothing, and they stay so.
  Apply(States::Normal);
}

void RpgLevelTutorial::OnFrame() {
  if (_player) Apply(FindState());
}

RpgLevelTutorial::States RpgLevelTutorial::FindState() const {
  // Null for another kind of weapon as well as for none.
  auto* launcher = dynamic_cast<const Weapon_RPG*>(_player->Controlled->WeaponController->Context.Weapon.Get());
  if (!launcher) return States::Normal;
  // Asked before the state and the bullets, so that a prepared shot gets its release hint whatever
  // those say.
  if (launcher->IsActionPrepared()) return States::ReleaseToShoot;
  return launcher->GetState() == Weapon_RPG::States::Idle && launcher->Bullets() > 0 ? States::HoldToAim
                                                                                     : States::Normal;
}

void RpgLevelTutorial::Apply(States state) {
  ShowHint(HoldToAim, state == States::HoldToAim);
  ShowHint(ReleaseToShoot, state == States::ReleaseToShoot);
}

void RpgLevelTutorial::Describe(Type<RpgLevelTutorial>& type) {
  type.Field("HoldToAim", &RpgLevelTutorial::HoldToAim);
  type.Field("ReleaseToShoot", &RpgLevelTutorial::ReleaseToShoot);
}
