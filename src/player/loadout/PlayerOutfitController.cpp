/*
 * Turns a slot's source into a worn model. Load gives the slot its override item or looks up the
 * saved key, and both ways end in LoadFromItemData, which takes off the old model, has PutOn make
 * the new one and raises OutfitChanged. Skinned models are bound to the body's bones, rigid ones
 * hang on the slot's Connector. Init has to run before an outfit is put on, since it supplies the
 * body, the inventory and the bones.
 */
#include "player/loadout/PlayerOutfitController.h"

#include "characters/rig/HumanoidBody.h"
#include "characters/rig/SkinnedMeshSwapper.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "items/carried/Inventory.h"
#include "items/carried/OutfitItem.h"
#include "items/catalogue/ItemsRepository.h"
#include "items/catalogue/OutfitDataSO.h"
#include "player/loadout/SavedEquipment.h"

using engine::SkinnedMeshRenderer;

namespace {

void TakeOff(Object& model) {
  // Fit may have moved the pointer to a bone of the body, where destroying the model alone would
  // leave it behind.
  if (auto* item = model.Get<OutfitItem>(); item && item->Pointer) Object::Destroy(item->Pointer.Get());  // on his bone
  Object::Destroy(&model);
}

}  // namespace

void PlayerOutfitController::Init(SkinnedMeshRenderer* bodyRenderer, Inventory* inventory, HumanoidBones* bonesList) {
  BodyRenderer = bodyRenderer;
  _inventory = inventory;
  _bonesList = bonesList;
}

Object* PlayerOutfitController::GetOutfitByType(OutfitTypes type) const {
  auto found = std::ranges::find(Slots, type, &SlotData::OutfitType);
  return found == Slots.end() ? nullptr : found->InstancedObject.Get();
}

void PlayerOutfitController::Load() {
  for (int index = 0; index < std::ssize(Slots); ++index) {
    const SlotData& slot = Slots[size_t(index)];
    // Source None leaves the slot as it is, while ItemData without an OverrideItem passes null and
    // so empties it.
    if (slot.Source == LoadSources::ItemData) LoadFromItemData(index, slot.OverrideItem.Get());
    else if (slot.Source == LoadSources::UserData) LoadFromUserData(index, slot.OutfitType);
  }
}

void PlayerOutfitController::LoadFromUserData(int slotIndex, OutfitTypes outfitType) {
  const PlayerEquipment* saved = SavedEquipment();
  std::string key = saved ? saved->GetOutfit(outfitType) : "";
  Ref<OutfitDataSO> outfit;
  // The key is empty when no profile is open or nothing is saved for this type: the lookup is
  // skipped and the null outfit empties the slot.
  if (key.empty() || ItemsRepository::GetFromKey(key, outfit)) LoadFromItemData(slotIndex, outfit.Get());
}

void PlayerOutfitController::LoadFromItemData(int slotIndex, OutfitDataSO* outfitData) {
  // at() throws for an index outside Slots, and for -1 too, which the cast makes huge; PutOn
  // indexes unchecked and relies on this.
  SlotData& slot = Slots.at(size_t(slotIndex));
  if (!slot.Enabled) return;
  if (slot.InstancedObject) TakeOff(*slot.InstancedObject);
  if (slot.DefaultRenderer) slot.DefaultRenderer->SetActive(!outfitData);
  if (!outfitData) ReleaseCarryPoints(slotIndex);
  slot.InstancedObject = outfitData ? PutOn(slotIndex, *outfitData) : nullptr;
  slot.ItemData = outfitData;
  // Raised last, so that a listener finds the new model and item in the slot.
  OutfitChanged.Raise(slot, outfitData);
}

Object* PlayerOutfitController::PutOn(int slotIndex, const OutfitDataSO& outfit) {
  if (!outfit.Prefab) {
    Log::Info("Prefab is null", this);
    return nullptr;
  }
  bool skinned = outfit.ModelType == OutfitDataSO::ConnectTypes::Skinned;
  Object* parent = skinned ? BodyRenderer->Self()->Parent() : Slots[size_t(slotIndex)].Connector.Get();
  Object* model = Object::Instantiate(outfit.Prefab.Get(), parent);
  // Only the prefab's scale survives: one saved at 0.9 and off centre lands on its parent's
  // origin, unturned, still at 0.9.
  model->SetLocal({Vec3::Zero, Quat::Identity, model->LocalScale()});
  if (skinned)
    for (auto* skin : model->GetAllInChildren<SkinnedMeshRenderer>()) BindToBody(*skin);
  if (auto* item = model->Get<OutfitItem>()) Fit(slotIndex, *item);
  return model;
}

void PlayerOutfitController::BindToBody(SkinnedMeshRenderer& skin) const {
  Object& root = *BodyRenderer->RootBone;
  if (_bonesList) SkinnedMeshSwapper::Place(skin, root, _bonesList->Bones);
  else SkinnedMeshSwapper::Place(skin, root, false);
}

void PlayerOutfitController::Fit(int slotIndex, OutfitItem& item) {
  if (item.IsSlotOverriden()) {
    _inventory->SetAttachPointLocal(0, item.SlotPoint0.Get());
    _inventory->SetAttachPointLocal(1, item.SlotPoint1.Get());
    // The last outfit to move the points owns them: if slot 2 moves them and then slot 4, emptying
    // slot 2 leaves them alone and emptying slot 4 resets them.
    _inventoryAttachOverrideOwnerSlot = slotIndex;
  }
  if (item.IsPointerOnBone() && _bonesList) item.SetPointerParent(_bonesList->GetBoneByName(item.PointerBone->Name));
  item.RemoveOriginRig();
}

void PlayerOutfitController::ReleaseCarryPoints(int slotIndex) {
  if (_inventoryAttachOverrideOwnerSlot != slotIndex) return;
  _inventory->ResetAttachPoint(0);
  _inventory->ResetAttachPoint(1);
  _inventoryAttachOverrideOwnerSlot = -1;
}

void PlayerOutfitController::SlotData::Describe(Type<SlotData>& type) {
  type.Field("Enabled", &SlotData::Enabled);
  type.Field("OutfitType", &SlotData::OutfitType);
  type.Field("Connector", &SlotData::Connector);
  type.Field("DefaultRenderer", &SlotData::DefaultRenderer);
  type.Field("Source", &SlotData::Source);
  type.Field("OverrideItem", &SlotData::OverrideItem);
}

void PlayerOutfitController::Describe(Type<PlayerOutfitController>& type) {
  type.Field("Slots", &PlayerOutfitController::Slots);
  type.Operation("Load", &PlayerOutfitController::Load);
  type.Operation("LoadFromItemData", &PlayerOutfitController::LoadFromItemData);
}
