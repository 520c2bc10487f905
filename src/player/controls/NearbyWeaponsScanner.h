#pragma once

#include <array>

#include "Common.h"

class PlayerControllsUI;
class Weapon;
namespace engine {
class Button;
class Image;
}  // namespace engine

// Offers the player the loose weapons around him, a button for each: a tap puts that one straight into his hands. His
// own and hand grenades are never offered. content/templates/hud/nearby-weapons.json is a whole one.
class NearbyWeaponsScanner : public Component {
 public:
  static constexpr size_t MostHits = 4;  // colliders that it looks at

  Ref<PlayerControllsUI> PlayerControlls;
  LayerMask Layers;
  float Radius = 2;                          // metres around his feet, and as far up
  std::vector<Ref<engine::Button>> Buttons;  // each with a text below it, for the weapon's name
  Ref<engine::Button> GrenadeButton;         // is kept hidden; may be none
  Ref<engine::Image> GrenadeButtonProgress;  // unused
  bool ScanAllWeapons = false;               // off: the buttons stay as they are

  static void Describe(Type<NearbyWeaponsScanner>& type);

 protected:
  void OnCreate() override;
  void OnFrame() override;

 private:
  bool CanTake(const Weapon* weapon) const;
  void PickUp(size_t index);

  std::array<Ref<Weapon>, MostHits> _nearbyWeapons;
};
