#include "menus/map/LocationToggle.h"

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "missions/campaign/LocationsService.h"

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
  LockedView->SetActive(_isLocked);
  SelectedView->SetActive(!_isLocked && IsSelected);
  DeselectedView->SetActive(!_isLocked && !IsSelected);
  InfoView->Color = !_isLocked && IsSelected ? InfoSelectedColor : InfoDeselectedColor;
}

}  // namespace LevelsMenu

void LockedLocationView::Describe(Type<LockedLocationView>& type) {
  type.Field("Fader", &LockedLocationView::Fader);
  type.Field("MapView", &LockedLocationView::MapView);
  type.Field("NameView", &LockedLocationView::NameView);
  type.Field("HintView", &LockedLocationView::HintView);
}

void LockedLocationView::Show(int locationIndex) {
  const std::vector<LocationsDataSO::LocationEntry>& entries = LocationsService::GetLocationsData()->Items;
  const LocationSO& location = *entries.at(size_t(locationIndex)).Location;
  MapView->Texture = location.MapTexture;
  NameView->SetText(location.Name);
  std::string before = locationIndex > 0 ? entries[size_t(locationIndex - 1)].Location->Name : "";
  HintView->SetText(location.AlwaysLocked ? format("Comes after <b>{}</b>\nin a future update", before)
                                          : format("Win every mission of\n<b>{}</b> to open it", before));
  Fader->SetShowed(true);
}

void LockedLocationView::Hide() { Fader->SetShowed(false); }
