/*
 * Fills a container with copies of a shop tile that only display an item, and empties it again.
 */
#include "menus/map/ItemShowcase.h"

#include "core/attention/AppNotificationBadgeView.h"
#include "engine/ui/widgets/Button.h"
#include "shop/pages/ShopItemView.h"

void ItemShowcase::Clear(Object& root) {
  for (Object* child : root.Children()) Object::Destroy(child);
}

void ItemShowcase::Add(Object& root, const ShopItemView& original, ItemDataSO* item) {
  ShopItemView* tile = Object::Instantiate(&original, &root);
  tile->Self()->Name = item->Key;
  tile->SetData(item);
  // Switched on explicitly, so the original may be a template that is kept switched off.
  tile->Self()->SetActive(true);
  if (auto* badge = tile->Self()->GetInChildren<AppNotificationBadgeView>(true)) badge->Self()->SetActive(false);
  if (auto* button = tile->Get<engine::Button>()) button->SetEnabled(false);
}
