/*
 * Names the kinds of outfit, with None for one that hasn't been given a kind.
 */
#pragma once

#include "Common.h"

enum class OutfitTypes { None = 0, Headgear = 1, BodyArmor = 2, Top = 3, Pants = 4, Boots = 5, Gloves = 6 };
/* A kind added above needs its entry here too, or NameOf gives only its number. */
constexpr auto EnumNames(OutfitTypes) {
  return std::to_array<EnumName>(
      {{"None", 0}, {"Headgear", 1}, {"BodyArmor", 2}, {"Top", 3}, {"Pants", 4}, {"Boots", 5}, {"Gloves", 6}});
}
