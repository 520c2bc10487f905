#pragma once

#include "core/attention/IAttentionRequest.h"
#include "core/screens/UIScreenController.h"

namespace Vask::UISystem {

// A dialog: a controller with a single view, and an answer. Buttons on the view call Reply with a number that means
// something to whoever opened it. DialogPopupBuilder makes dialogs from templates; one may also stand in the scene.
// While it is there, popups that would come by themselves wait.
class DialogPopup : public UIScreenController, public IAttentionRequest {
 public:
  Ref<UIScreenView> PopupView;
  bool SetAsLastSibling = true;  // Show brings it above the other dialogs
  bool DestroyAfterClose = false;
  bool HideAfterReply = false;
  SceneEvent<int> ResultEvent;  // the reply
  SceneEvent<> HideEvent;       // it is gone from the screen

  void Initialize() override;
  void Show();
  void Hide();
  void Reply(int result);
  void Destroy();

  // It has the screen already.
  int Priority() const override { return AttentionPriorities::Override; }
  bool CanRequestAttention() const override { return true; }
  void RequestFocus(std::function<void()>) override {}

  static void Describe(Type<DialogPopup>& type);

 private:
  void OnShowing();
  void OnHided();
};

}  // namespace Vask::UISystem
