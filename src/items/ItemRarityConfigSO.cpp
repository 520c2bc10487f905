/*
 * Finds a rarity's colour by using the enum value as an index into Items, and reads it from text.
 */
#include "items/ItemRarityConfigSO.h"

Color ItemRarityConfigSO::GetColor(ItemRarityTypes rarity) const {
  size_t index = size_t(rarity);  // NONE becomes a very large one
  // Items must stand in the enum's order, as their Type isn't compared.
  return index < Items.size() ? GetColorFromHTML(Items[index].HEXColor) : Color::White;
}

Color ItemRarityConfigSO::GetColorFromHTML(std::string_view text) {
  // What ReadValue doesn't write stays white.
  Color color = Color::White;
  engine::ReadValue(*engine::KindOf<Color>(), &color, engine::Value(text), {.Content = true});
  return color;
}

void ItemRarityConfigSO::RarityData::Describe(::Type<RarityData>& type) {
  type.Field("Type", &RarityData::Type);
  type.Field("HEXColor", &RarityData::HEXColor);
}

void ItemRarityConfigSO::Describe(Type<ItemRarityConfigSO>& type) { type.Field("Items", &ItemRarityConfigSO::Items); }
