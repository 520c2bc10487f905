#pragma once

#include "Common.h"

class ItemDataSO;
namespace engine {
class Text;
}

// Says what the selected gun does, and by how much that differs from the one that the player has in the same slot. Of
// anything else it shows the description.
class WeaponComparison : public Component {
 public:
  Ref<Object> Figures;  // holds the next four, which are rich: the difference stands behind the value
  Ref<engine::Text> FirepowerView, DamageView, RateView, AmmoView;
  Ref<engine::Text> FirepowerNameView;
  Ref<engine::Text> DescriptionView;

  void Show(const ItemDataSO* item);  // for null its object goes off

  static void Describe(Type<WeaponComparison>& type);
};
