#pragma once

#include "missions/campaign/LocationsDataSO.h"

class LocationsController;
namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine

// Shows the selected location's map on a model in the menu's world.
class Location3DView : public Component {
 public:
  Ref<LocationsController> GetController;
  Ref<engine::MeshRenderer> MapRenderer;
  std::string MapShaderProperty = "_BaseMap";
  Ref<Object> EnvironmentRoot;  // what stands around the model, and its sky; neither changes with the location
  Ref<engine::Material> DefaultSkybox;
  Ref<LocationSO> SelectedLocation;  // for reading only

  void Init();  // by its controller; follows that from then on

  static void Describe(Type<Location3DView>& type);

 private:
  void ShowLocation(int index);
};
