#pragma once

#include "Common.h"
#include "engine/render/resources/Texture.h"

class SpritesListSO : public DataAsset {
 public:
  std::vector<Ref<Texture>> Sprites;

  Texture* GetSafe(int index) const {  // the nearest there is; null for an empty list
    return Sprites.empty() ? nullptr : Sprites[size_t(engine::Clamp(index, 0, int(Sprites.size()) - 1))].Get();
  }

  static void Describe(Type<SpritesListSO>& type) {
    type.Base<DataAsset>();
    type.Field("Sprites", &SpritesListSO::Sprites);
  }
};
