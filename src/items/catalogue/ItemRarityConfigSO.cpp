/*
 * Turns a rarity into the colour listed at its place, reading the colour from HTML notation.
 */
#include "items/catalogue/ItemRarityConfigSO.h"

Color ItemRarityConfigSO::GetColor(ItemRarityTypes rarity) const {
  size_t index = size_t(rarity);  // NONE becomes a very large one
  return index < Items.size() ? GetColorFromHTML(Items[index].HEXColor) : Color::White;
}

Color ItemRarityConfigSO::GetColorFromHTML(std::string_view text) {
  std::string whole(text);
  // Doubles each digit, from the back so that the places still to come don't shift: "#4AF" becomes
  // "#4AFF", "#4AAFF" and then "#44AAFF".
  if (text.size() == 4 || text.size() == 5)  // #RGB and #RGBA
    for (size_t i = text.size() - 1; i > 0; --i) whole.insert(i, 1, text[i]);
  // White is what remains when the text can't be read as a colour.
  Color color = Color::White;
  engine::ReadValue(*engine::KindOf<Color>(), &color, engine::Value(whole), {.Content = true});
  return color;
}

void ItemRarityConfigSO::RarityData::Describe(::Type<RarityData>& type) {
  type.Field("Type", &RarityData::Type);
  type.Field("HEXColor", &RarityData::HEXColor);
}

void ItemRarityConfigSO::Describe(Type<ItemRarityConfigSO>& type) { type.Field("Items", &ItemRarityConfigSO::Items); }
