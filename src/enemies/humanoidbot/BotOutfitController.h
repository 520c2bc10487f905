#pragma once

#include "player/loadout/PlayerOutfitController.h"

class Humanoid;

// Dresses a bot in items of the catalogue as the player is dressed, with one slot for each type of outfit. Of rigid
// items only headgear has a place on him.
class BotOutfitController : public PlayerOutfitController {
 public:
  void Init(Humanoid* humanoid);
  void ApplyOutfit(OutfitTypes slot, OutfitDataSO* outfitData);  // null takes off what he wears there
  void LoadFromItemData(OutfitDataSO* outfitData);
  void Remove(OutfitTypes outfitType) { ApplyOutfit(outfitType, nullptr); }

  static void Describe(Type<BotOutfitController>&) {}
};
