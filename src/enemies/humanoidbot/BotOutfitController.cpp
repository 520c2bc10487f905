/*
 * Sets up one outfit slot for each kind up to Gloves and dresses a bot through
 * PlayerOutfitController.
 */
#include "enemies/humanoidbot/BotOutfitController.h"

#include "characters/humanoid/Humanoid.h"
#include "characters/rig/HumanoidBody.h"
#include "items/carried/Inventory.h"
#include "items/catalogue/OutfitDataSO.h"

void BotOutfitController::Init(Humanoid* humanoid) {
  const HumanoidBody& body = *humanoid->Body;
  PlayerOutfitController::Init(body.BaseRenderer.Get(), humanoid->Inventory.Get(), body.BonesList.Get());
  // Index and OutfitType must agree, since slots are addressed by the number of their kind. A kind
  // numbered above Gloves would get no slot.
  Slots.resize(size_t(OutfitTypes::Gloves) + 1);
  for (size_t i = 0; i < Slots.size(); ++i) Slots[i].OutfitType = OutfitTypes(i);
  Slots[size_t(OutfitTypes::Headgear)].Connector = body.Head;
}

void BotOutfitController::LoadFromItemData(OutfitDataSO* outfitData) {
  // Here outfitData must not be null; ApplyOutfit accepts null and then only clears the slot.
  ApplyOutfit(outfitData->OutfitType, outfitData);
}

void BotOutfitController::ApplyOutfit(OutfitTypes slot, OutfitDataSO* outfitData) {
  PlayerOutfitController::LoadFromItemData(int(slot), nullptr);  // which puts his weapons back in their places
  if (outfitData) PlayerOutfitController::LoadFromItemData(int(slot), outfitData);
}
