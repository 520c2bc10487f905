#pragma once

#include "core/screens/TabMenu.h"

// A shop that is a screen of its own, with tabs. A UIScreenView stands on the same object.
class ShopSectionScreen : public Component {
 public:
  Ref<Vask::TabMenu::TabMenu> TabMenu;
  SceneEvent<> TryCloseEvent;

  void Show(int tabIndex);
  void Close();
  void TryClose() { TryCloseEvent.Raise(); }  // whoever listens decides

  static void Describe(Type<ShopSectionScreen>& type);

 protected:
  virtual void OnShow() = 0;
  virtual void OnShowTab(int index) = 0;
  virtual void OnClose() = 0;

 private:
  Ref<Vask::UISystem::UIScreenView> View() const { return Get<Vask::UISystem::UIScreenView>(); }

  bool _inited = false;
};
