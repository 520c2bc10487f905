#pragma once

#include "items/catalogue/ItemDataSO.h"

// A body skin.
class ClothSkinDataSO : public ItemDataSO {
 public:
  Ref<Material> Skin;  // of the character's body

  static void Describe(Type<ClothSkinDataSO>& type);
};
