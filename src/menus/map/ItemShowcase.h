#pragma once

#include "Common.h"

class ItemDataSO;
class ShopItemView;

// The shops' tiles outside the shops: they wear no badge and take no taps.
namespace ItemShowcase {

void Clear(Object& root);
void Add(Object& root, const ShopItemView& original, ItemDataSO* item);

}  // namespace ItemShowcase
