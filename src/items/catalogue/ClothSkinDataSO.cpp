/*
 * Describes a body skin as an ordinary item plus one material.
 */
#include "items/catalogue/ClothSkinDataSO.h"

void ClothSkinDataSO::Describe(Type<ClothSkinDataSO>& type) {
  type.Base<ItemDataSO>();
  type.Field("Skin", &ClothSkinDataSO::Skin);
}
