/*
 * Picks a skin, the override before the saved one, and puts its material on a list of renderers.
 * UniformCloth adds its renderer to the loader above it when created, and Add passes on the
 * present material, so cloth may arrive before Load or after it.
 */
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
  _skin = skin;
  for (Ref<engine::Renderer> renderer : _renderers)
    if (renderer) renderer->SetSharedMaterial(skin);
}

void PlayerSkinLoader::Add(engine::Renderer* renderer) {
  // Renderers that were destroyed with their outfits would otherwise pile up here with each change
  // of clothes.
  std::erase_if(_renderers, [](Ref<engine::Renderer> worn) { return !worn; });
  _renderers.push_back(renderer);
  if (_skin) SetSkin(_skin.Get());
}

void UniformCloth::OnCreate() {
  if (auto* loader = Self()->GetInParents<PlayerSkinLoader>()) loader->Add(Get<engine::Renderer>());
}

void PlayerSkinLoader::Describe(Type<PlayerSkinLoader>& type) {
  type.Field("OverrideSkin", &PlayerSkinLoader::OverrideSkin);
  type.Field("_renderers", &PlayerSkinLoader::_renderers);
  type.Operation("Load", &PlayerSkinLoader::Load);
  type.Operation("SetSkin", &PlayerSkinLoader::SetSkin);
}
