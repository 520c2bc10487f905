#pragma once

#include "menus/selection/ScrollSelector.h"

namespace LevelsMenu {

// One location in the row above the map.
class LocationToggle : public ScrollSelectorItem {
 public:
  Ref<engine::Text> InfoView;
  Color InfoSelectedColor = Color::White, InfoDeselectedColor{0.5f, 0.5f, 0.5f, 1};
  Ref<Object> SelectedView, DeselectedView, LockedView;  // one of them is on

  bool IsLocked() const { return _isLocked; }
  void SetIsLocked(bool locked);  // a locked one can't be selected
  void SetInfo(std::string_view info);

  static void Describe(Type<LocationToggle>& type);

 protected:
  void OnEnable() override { Draw(); }
  void OnSelected() override { Draw(); }
  void OnDeselected() override { Draw(); }

 private:
  void Draw();

  bool _isLocked = false;
};

}  // namespace LevelsMenu
