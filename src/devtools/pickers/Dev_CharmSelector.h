#pragma once

#include "Common.h"

class PlayerHumanoid;
namespace engine {
class Dropdown;
}

// Hangs any charm of the catalogue on the weapon in the player's hands, and saves it.
class Dev_CharmSelector : public Component {
 public:
  Ref<engine::Dropdown> DropDown;

  static void Describe(Type<Dev_CharmSelector>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  void OnSelect(int index);

  Ref<PlayerHumanoid> _player;
};
