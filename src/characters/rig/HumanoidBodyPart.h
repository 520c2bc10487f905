#pragma once

#include "characters/damage/Hitbox.h"

class HumanoidBody;

// A part of a soldier's body that can be hit.
class HumanoidBodyPart : public Hitbox {
 public:
  enum class PartTypes { None = 0, Head = 1, Body = 2, Hand = 4, Leg = 8 };  // sets of them, too

  PartTypes PartType = PartTypes::Body;

  void Init(HumanoidBody* config);  // its hits go to that body's owner
  HumanoidBody* Config() const { return _config.Get(); }

  static void Describe(Type<HumanoidBodyPart>& type);

 private:
  Ref<HumanoidBody> _config;
};
constexpr auto EnumNames(HumanoidBodyPart::PartTypes) {
  return std::to_array<EnumName>({{"None", 0}, {"Head", 1}, {"Body", 2}, {"Hand", 4}, {"Leg", 8}});
}
