#pragma once

#include "Common.h"

class ItemDataSO;
class ShopItemView;

// The shops' tiles outside the shops: they wear no badge, and take a tap only where it leads somewhere.
namespace ItemShowcase {

void Clear(Object& root);
void Add(Object& root, const ShopItemView& original, ItemDataSO* item, std::function<void()> onTap = nullptr);

}  // namespace ItemShowcase
