#pragma once

#include "menus/selection/ScrollSelector.h"

class CanvasGroupFader;
namespace engine {
class RawImage;
}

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

// A look at a location that isn't open: its map, its name, and what opens it.
class LockedLocationView : public Component {
 public:
  Ref<CanvasGroupFader> Fader;
  Ref<engine::RawImage> MapView;
  Ref<engine::Text> NameView, HintView;

  void Show(int locationIndex);
  void Hide();

  static void Describe(Type<LockedLocationView>& type);
};
