/*
 * Keeps one toggle's views and text colour in step with its lock and selection: a change of either
 * ends in Draw, which sets them all anew from both.
 */
#include "menus/map/LocationToggle.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace LevelsMenu {

void LocationToggle::Describe(Type<LocationToggle>& type) {
  type.Base<ScrollSelectorItem>();
  type.Field("InfoView", &LocationToggle::InfoView);
  type.Field("InfoSelectedColor", &LocationToggle::InfoSelectedColor);
  type.Field("InfoDeselectedColor", &LocationToggle::InfoDeselectedColor);
  type.Field("SelectedView", &LocationToggle::SelectedView);
  type.Field("DeselectedView", &LocationToggle::DeselectedView);
  type.Field("LockedView", &LocationToggle::LockedView);
}

void LocationToggle::SetIsLocked(bool locked) {
  _isLocked = locked;
  Active = !locked;
  Draw();
}

void LocationToggle::SetInfo(std::string_view info) { InfoView->SetText(info); }

void LocationToggle::Draw() {
  // The lock outweighs the selection: a toggle that is both shows only LockedView, and its text
  // takes the deselected colour.
  LockedView->SetActive(_isLocked);
  SelectedView->SetActive(!_isLocked && IsSelected);
  DeselectedView->SetActive(!_isLocked && !IsSelected);
  InfoView->Color = !_isLocked && IsSelected ? InfoSelectedColor : InfoDeselectedColor;
}

}  // namespace LevelsMenu
