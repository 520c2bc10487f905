/*
 * Turns the four groups into priorities for the brain, which picks the live camera from them.
 * SetCamera empties a group's slot and fills it anew, ClearLayer takes the camera's priority away,
 * and the next highest group then shows. The brain moves only in OnLateFrame, so several changes
 * within a frame count together. The config at the end sets draw distances on a real camera when
 * it is created.
 */
#include "player/cameras/MainCameraSM.h"

#include "engine/physics/Layers.h"

using engine::VirtualCamera;
using engine::VirtualCameraBase;

Ref<MainCameraSM> MainCameraSM::Instance;

void MainCameraSM::OnCreate() {
  if (Instance && Instance != this) return Object::Destroy(Self());
  Instance = this;
  Brain->Manual = true;
}

void MainCameraSM::OnLateFrame() { Brain->Update(); }

// --- the groups ------------------------------------------------------------------------------------------------------

void MainCameraSM::SetCamera(VirtualCameraBase* camera, CameraGroups group, float blendTime) {
  if (!camera) return;
  // Must come before the priority is set: if the group already holds this same camera, clearing it
  // later would leave it at -1.
  ClearLayer(group, blendTime);
  // Default gets 100, Base 200, Override 300 and Cinematic 400.
  camera->Priority = _layerSize * (int(group) + 1);
  Slot(group) = camera;
  camera->Self()->SetActive(true);
}

void MainCameraSM::SetCamera(Object* object, CameraGroups group, float blendTime) {
  if (object) SetCamera(object->Get<VirtualCameraBase>(), group, blendTime);
}

void MainCameraSM::ClearLayer(CameraGroups group, float blend) {
  // Set even when the group is empty, so the next change of camera blends in this time.
  Brain->DefaultBlend = blend;
  if (Ref<VirtualCameraBase> old = std::exchange(Slot(group), nullptr)) old->Priority = -1;
}

bool MainCameraSM::TryClearLayer(const VirtualCameraBase* camera, CameraGroups group, float blend) {
  // Lets an owner withdraw its shot without ending one that has since replaced it. A null camera
  // matches an empty group and returns true.
  if (Slot(group).Get() != camera) return false;
  ClearLayer(group, blend);
  return true;
}

MainCameraSM::CameraGroups MainCameraSM::GetActiveGroup() const {
  // An empty slot and one with another kind of camera both fail the cast; when all four do, the
  // count ends at -1, which is None.
  int group = int(_groups.size()) - 1;
  while (group >= 0 && !dynamic_cast<VirtualCamera*>(_groups[size_t(group)].Get())) --group;
  return CameraGroups(group);
}

VirtualCamera* MainCameraSM::GetActiveLayerCamera() const {
  CameraGroups group = GetActiveGroup();
  // The static cast holds because GetActiveGroup has just tested this slot's type.
  return group == CameraGroups::None ? nullptr : static_cast<VirtualCamera*>(_groups[size_t(group)].Get());
}

// --- for the owners of shots -----------------------------------------------------------------------------------------

void MainCameraSM::SetPositionOfRenderCamera(Object* target) const {
  const Object& camera = *RenderCamera()->Self();
  if (target) target->SetPose(camera.Position(), camera.Rotation());
}

void MainCameraSM::CloneParamsOfRenderCamera(VirtualCamera* virtualCamera) const {
  if (!virtualCamera) return;
  SetPositionOfRenderCamera(virtualCamera->Self());
  virtualCamera->Fov = RenderCamera()->Fov;
}

void MainCameraSM::SetLookAt(Object* target, float damping) const {
  SetLookAtToCamera(GetActiveLayerCamera(), target, damping);
}

void MainCameraSM::SetLookAtToCamera(VirtualCamera* camera, Object* target, float damping) {
  if (!camera) return;
  // 0 is a damping of its own, so only a negative one means unchanged.
  if (damping >= 0) camera->HorizontalDamping = camera->VerticalDamping = damping;
  camera->LookAt = target;
}

void MainCameraSM::Describe(Type<MainCameraSM>& type) {
  using Me = MainCameraSM;
  // LookAtCamera comes one later, to turn its signs by the pose that the brain has just set.
  type.LateOrder(engine::Order::CameraSwitcher);
  type.Field("Brain", &Me::Brain);
  type.Operation("SetCamera", static_cast<void (Me::*)(Object*, CameraGroups, float)>(&Me::SetCamera));
  type.Operation("ClearLayer", &Me::ClearLayer);
  type.Operation("SetPositionOfRenderCamera", &Me::SetPositionOfRenderCamera);
  type.Operation("CloneParamsOfRenderCamera", &Me::CloneParamsOfRenderCamera);
  type.Operation("SetLookAt", &Me::SetLookAt);
}

// --- distances -------------------------------------------------------------------------------------------------------

void CameraLayersConfig::OnCreate() {
  Ref<engine::Camera> camera = Get<engine::Camera>();
  for (const LayerData& entry : Layers) {
    int layer = engine::Layers::Find(entry.LayerName);
    // Tested before the cast, which would make a huge index of -1.
    if (layer < 0) Log::Warning(format("There is no layer \"{}\"", entry.LayerName), this);
    else camera->LayerFar[size_t(layer)] = entry.DrawDistance;
  }
}

void CameraLayersConfig::LayerData::Describe(Type<LayerData>& type) {
  type.Field("LayerName", &LayerData::LayerName);
  type.Field("DrawDistance", &LayerData::DrawDistance);
}

void CameraLayersConfig::Describe(Type<CameraLayersConfig>& type) { type.Field("Layers", &CameraLayersConfig::Layers); }
