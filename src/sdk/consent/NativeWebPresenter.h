#pragma once

#include "Common.h"
#include "engine/device/Device.h"
#include "sdk/consent/IWebPresenter.h"

// Shows pages in the system's browser, as long as no module has a better way.
class NativeWebPresenter : public Component, public IWebPresenter {
 public:
  void Show(const std::string& url) override { engine::Device::OpenUrl(url); }

  static void Describe(Type<NativeWebPresenter>& type) { type.Implements<IWebPresenter>(); }
};
