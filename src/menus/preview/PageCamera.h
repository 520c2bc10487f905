#pragma once

#include "core/screens/UIScreenView.h"
#include "engine/render/cameras/Camera.h"

// Lets the camera on its object rest while the page is away through which alone one sees what it draws. Its first
// pictures are drawn all the same: what they load needn't hold up that page later.
class PageCamera : public Component {
 public:
  Ref<Vask::UISystem::UIScreenView> Page;  // none: it never rests

  static void Describe(Type<PageCamera>& type) { type.Field("Page", &PageCamera::Page); }

 protected:
  void OnLateFrame() override {
    constexpr int First = 5;
    if (!Page || _drawn++ < First) return;
    using States = Vask::UISystem::UIScreenView::VisibleStateType;
    const States state = Page->VisibleState;
    Ref(Get<engine::Camera>())->SetEnabled(state != States::None && state != States::Hided);
  }

 private:
  int _drawn = 0;
};
