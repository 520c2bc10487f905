#pragma once

#include "Common.h"
#include "engine/render/cameras/VirtualCamera.h"

// Decides which virtual camera is shown; nobody else sets priorities. Each of four groups holds one camera or none, and
// the highest that holds one is shown: a shot in Cinematic covers the follow camera in Base until it is cleared. A
// scene has one, beside its real camera; a second one destroys its own object.
class MainCameraSM : public Component {
 public:
  enum class CameraGroups { None = -1, Default = 0, Base = 1, Override = 2, Cinematic = 3 };

  static Ref<MainCameraSM> Instance;

  Ref<engine::CameraBrain> Brain;  // is moved on from here, after everything that moves cameras

  // Blends are seconds; the last one named also serves changes that come about otherwise.
  void SetCamera(engine::VirtualCameraBase* camera, CameraGroups group, float blendTime);  // switches its object on
  void SetCamera(Object* object, CameraGroups group, float blendTime);  // the one on it; nothing when it has none
  void ClearLayer(CameraGroups group, float blend);
  bool TryClearLayer(const engine::VirtualCameraBase* camera, CameraGroups group, float blend);  // if it holds that one

  engine::Camera* RenderCamera() const { return Brain->Output(); }
  engine::VirtualCameraBase* GetOutputVirtualCamera() const { return Brain->Live(); }
  CameraGroups GetActiveGroup() const;                  // the highest that holds a VirtualCamera, and not another kind
  engine::VirtualCamera* GetActiveLayerCamera() const;  // that group's; null when there is none

  void SetPositionOfRenderCamera(Object* target) const;  // puts the target where the picture is taken from
  void CloneParamsOfRenderCamera(engine::VirtualCamera* virtualCamera) const;  // and gives it the field of view

  // A null target ends the looking; a damping below 0 leaves the camera's own.
  void SetLookAt(Object* target, float damping) const;  // of GetActiveLayerCamera, if there is one
  static void SetLookAtToCamera(engine::VirtualCamera* camera, Object* target, float damping);

  static void Describe(Type<MainCameraSM>& type);

 protected:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  static constexpr int _layerSize = 100;  // of priority, from one group to the next

  Ref<engine::VirtualCameraBase>& Slot(CameraGroups group) { return _groups.at(size_t(group)); }

  std::array<Ref<engine::VirtualCameraBase>, 4> _groups;
};
constexpr auto EnumNames(MainCameraSM::CameraGroups) {
  return std::to_array<EnumName>({{"None", -1}, {"Default", 0}, {"Base", 1}, {"Override", 2}, {"Cinematic", 3}});
}

// Says from how far the camera on its object no longer draws a layer.
class CameraLayersConfig : public Component {
 public:
  struct LayerData {
    std::string LayerName;   // one that doesn't exist is left out, with a warning
    float DrawDistance = 0;  // metres

    static void Describe(Type<LayerData>& type);
  };
  std::vector<LayerData> Layers;  // of two for one layer the later counts

  static void Describe(Type<CameraLayersConfig>& type);

 protected:
  void OnCreate() override;
};
