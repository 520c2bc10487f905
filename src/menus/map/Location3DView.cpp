/*
 * Puts the selected location's map texture on a model's material, and does so again whenever the
 * controller reports another selection.
 */
#include "menus/map/Location3DView.h"
#include "engine/render/resources/Material.h"

#include "engine/render/renderers/MeshRenderer.h"
#include "menus/map/LocationsController.h"
#include "missions/campaign/LocationsService.h"

void Location3DView::Describe(Type<Location3DView>& type) {
  type.Field("GetController", &Location3DView::GetController);
  type.Field("MapRenderer", &Location3DView::MapRenderer);
  type.Field("MapShaderProperty", &Location3DView::MapShaderProperty);
  type.Field("EnvironmentRoot", &Location3DView::EnvironmentRoot);
  type.Field("DefaultSkybox", &Location3DView::DefaultSkybox);
}

void Location3DView::Init() {
  GetController->SelectEvent.Add(this, &Location3DView::ShowLocation);
  // The event tells only of later selections, so the current one is drawn by hand.
  ShowLocation(LocationsController::SelectedLocationIndex());
}

void Location3DView::ShowLocation(int index) {
  const LocationsDataSO* campaign = LocationsService::GetLocationsData();
  // An index outside the campaign keeps the former map.
  if (!campaign || index < 0 || index >= int(campaign->Items.size())) return;
  SelectedLocation = campaign->Items[size_t(index)].Location;
  // An entry without a location clears SelectedLocation, but the texture stays.
  if (SelectedLocation) MapRenderer->OwnMaterial()->Set(MapShaderProperty, SelectedLocation->MapTexture.Get());
}
