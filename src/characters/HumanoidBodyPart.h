#pragma once

#include "characters/Hitbox.h"

// A part of a soldier's body that can be hit.
class HumanoidBodyPart : public Hitbox {
 public:
  enum class PartTypes { None = 0, Head = 1, Body = 2, Hand = 4, Leg = 8 };  // sets of them, too

  PartTypes PartType = PartTypes::Body;

  static void Describe(Type<HumanoidBodyPart>& type);
};
constexpr auto EnumNames(HumanoidBodyPart::PartTypes) {
  return std::to_array<EnumName>({{"None", 0}, {"Head", 1}, {"Body", 2}, {"Hand", 4}, {"Leg", 8}});
}
