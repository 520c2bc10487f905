#pragma once

#include "Common.h"

// Gives the level's player health when an event of the level says so, unless he is dead.
class PlayerHealer : public Component {
 public:
  enum class ValueTypes { Normalized = 0, Absolute = 1 };  // shares of his full health, or points

  ValueTypes ValueType = ValueTypes::Normalized;
  float Value = 1;
  float ValueThreshold = 0;

  void Set();
  void Add();
  void SetWithThreshold();  // only when he has less than the threshold
  void AddWithThreshold();  // and never beyond it

  static void Describe(Type<PlayerHealer>& type);

 private:
  float Points(float value) const;
};
constexpr auto EnumNames(PlayerHealer::ValueTypes) {
  return std::to_array<EnumName>({{"Normalized", 0}, {"Absolute", 1}});
}
