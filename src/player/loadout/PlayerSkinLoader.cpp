#include "player/loadout/PlayerSkinLoader.h"

#include "engine/render/renderers/Renderer.h"
#include "items/catalogue/ClothSkinDataSO.h"
#include "items/catalogue/ItemsRepository.h"
#include "player/loadout/SavedEquipment.h"

void PlayerSkinLoader::Load() {
  Ref<ClothSkinDataSO> skin = OverrideSkin;
  if (const PlayerEquipment* saved = SavedEquipment(); saved && !skin)
    ItemsRepository::GetFromKey(saved->GetSkin(), skin);
  if (skin) SetSkin(skin->Skin.Get());
}

void PlayerSkinLoader::SetSkin(Material* skin) {
  for (Ref<engine::Renderer> renderer : _renderers)
    if (renderer) renderer->SetSharedMaterial(skin);
}

void PlayerSkinLoader::Describe(Type<PlayerSkinLoader>& type) {
  type.Field("OverrideSkin", &PlayerSkinLoader::OverrideSkin);
  type.Field("_renderers", &PlayerSkinLoader::_renderers);
  type.Operation("Load", &PlayerSkinLoader::Load);
  type.Operation("SetSkin", &PlayerSkinLoader::SetSkin);
}
