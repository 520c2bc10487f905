#pragma once

#include "Common.h"
#include "items/catalogue/OutfitTypes.h"

namespace engine {
class SkinnedMeshRenderer;
}
class HumanoidBones;
class Inventory;
class OutfitDataSO;
class OutfitItem;

// Dresses a soldier, slot by slot, in what the player has chosen or in what a level says.
class PlayerOutfitController : public Component {
 public:
  enum class LoadSources { None = 0, UserData = 1, ItemData = 2 };

  struct SlotData {
    bool Enabled = true;
    OutfitTypes OutfitType = OutfitTypes::None;
    Ref<Object> Connector;        // where a rigid model hangs
    Ref<Object> DefaultRenderer;  // shown while nothing is worn here; may be none
    LoadSources Source = LoadSources::None;
    Ref<OutfitDataSO> OverrideItem;  // for ItemData
    Ref<OutfitDataSO> ItemData;      // worn now,
    Ref<Object> InstancedObject;     // and its model

    static void Describe(Type<SlotData>& type);
  };
  std::vector<SlotData> Slots;
  Event<const SlotData&, OutfitDataSO*> OutfitChanged;  // null when the slot was emptied
  Ref<engine::SkinnedMeshRenderer> BodyRenderer;        // set by Init

  void Init(engine::SkinnedMeshRenderer* bodyRenderer, Inventory* inventory, HumanoidBones* bonesList);
  void Load();
  void LoadFromUserData(int slotIndex, OutfitTypes outfitType);    // a key that the catalogue lacks changes nothing
  void LoadFromItemData(int slotIndex, OutfitDataSO* outfitData);  // null takes off what is there

  Object* GetOutfitByType(OutfitTypes type) const;  // the model in the first slot of that type, or null

  static void Describe(Type<PlayerOutfitController>& type);

 private:
  Object* PutOn(int slotIndex, const OutfitDataSO& outfit);
  void BindToBody(engine::SkinnedMeshRenderer& skin) const;
  void Fit(int slotIndex, OutfitItem& item);
  void ReleaseCarryPoints(int slotIndex);

  Ref<Inventory> _inventory;
  int _inventoryAttachOverrideOwnerSlot = -1;  // whose outfit moved the places where his weapons hang
  Ref<HumanoidBones> _bonesList;
};
constexpr auto EnumNames(PlayerOutfitController::LoadSources) {
  return std::to_array<EnumName>({{"None", 0}, {"UserData", 1}, {"ItemData", 2}});
}
