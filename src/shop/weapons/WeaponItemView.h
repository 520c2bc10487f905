#pragma once

#include "shop/pages/ItemCardView.h"

class WeaponDataSO;

// The card of a weapon, with its firepower. See templates/shop/weapon-card.
class WeaponItemView : public ItemCardView {
 public:
  Ref<engine::Text> FirepowerView;
  Ref<engine::Image> ShortIconView;  // in place of IconView for what is no long gun

  WeaponDataSO* WeaponData() const;  // null before it has one

  static std::string BadgeOf(const WeaponDataSO& weapon);  // the path that is lit while it is new

  static void Describe(Type<WeaponItemView>& type);

 protected:
  bool Accepts(const ItemDataSO* item) const override;
  std::string BadgePath() const override { return BadgeOf(*WeaponData()); }
  void DrawFigures() override;
};
