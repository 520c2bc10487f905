#pragma once

#include "Common.h"
#include "engine/device/Screen.h"
#include "engine/render/cameras/VirtualCamera.h"

// Widens the virtual camera on its object on a screen that is narrower than 9 : 16, so that it shows as much from side
// to side as it was authored to.
class KeepCameraWidth : public Component {
 protected:
  void OnCreate() override {
    _camera = Get<engine::VirtualCamera>();
    _halfHeight = std::tan(_camera->Fov / 2 / engine::RadToDeg);
    engine::Screen::Changed.Add(this, &KeepCameraWidth::Fit);
    Fit();
  }

 private:
  void Fit() {
    const float narrower = 9.f / 16 * float(engine::Screen::Height()) / float(engine::Screen::Width());
    _camera->Fov = 2 * std::atan(_halfHeight * std::max(narrower, 1.f)) * engine::RadToDeg;
  }

  Ref<engine::VirtualCamera> _camera;
  float _halfHeight = 0;  // of the authored picture, a metre away
};
