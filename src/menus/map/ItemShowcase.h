#pragma once

#include "Common.h"

class ItemDataSO;
class ShopItemView;

// The shops' tiles where they are only looked at: they take no tap and wear no badge.
namespace ItemShowcase {

void Clear(Object& root);
void Add(Object& root, const ShopItemView& original, ItemDataSO* item);

}  // namespace ItemShowcase
