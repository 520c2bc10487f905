/*
 * Shows, answers and hides a dialog through its one view. Initialize hides the view and listens to
 * it; from then on the view's events drive the rest: showing may register an attention request,
 * and being hidden takes it back, raises HideEvent and, if so set, destroys the dialog.
 */
#include "core/screens/DialogPopup.h"

#include "core/attention/AttentionController.h"

namespace Vask::UISystem {

void DialogPopup::Describe(Type<DialogPopup>& type) {
  type.Base<UIScreenController>();
  type.Implements<IAttentionRequest>();
  type.Field("PopupView", &DialogPopup::PopupView);
  type.Field("SetAsLastSibling", &DialogPopup::SetAsLastSibling);
  type.Field("DestroyAfterClose", &DialogPopup::DestroyAfterClose);
  type.Field("HideAfterReply", &DialogPopup::HideAfterReply);
  type.Field("ResultEvent", &DialogPopup::ResultEvent);
  type.Field("HideEvent", &DialogPopup::HideEvent);
  type.Operation("Show", &DialogPopup::Show);
  type.Operation("Hide", &DialogPopup::Hide);
  type.Operation("Reply", &DialogPopup::Reply);
  type.Operation("Destroy", &DialogPopup::Destroy);
}

void DialogPopup::Initialize() {
  // A second pass would add the listeners twice.
  if (Initialized()) return;
  ActiveView = nullptr;
  FindActiveViewOnStart = false;
  UIScreenController::Initialize();
  if (DestroyAfterClose) PopupView->HidedEvent.Add(this, &DialogPopup::Destroy);
  PopupView->Self()->SetActive(false);
  PopupView->ShowingEvent.Add(this, &DialogPopup::OnShowing);
  PopupView->HidedEvent.Add(this, &DialogPopup::OnHided);  // takes effect later: who hears it still sees the dialog
  PopupView->BlockRaycastOnShowing = true;
}

void DialogPopup::Show() {
  PopupView->Show();
  if (SetAsLastSibling) Self()->MoveToEnd();
}

void DialogPopup::Hide() { PopupView->Hide(true); }

void DialogPopup::Reply(int result) {
  // The reply goes out before the hiding starts, so its listeners still find the dialog.
  ResultEvent.Raise(result);
  if (HideAfterReply) Hide();
}

void DialogPopup::OnShowing() {
  if (AttentionController::IsProcessing) AttentionController::Register(this);
}

void DialogPopup::OnHided() {
  // Done even if OnShowing registered nothing.
  AttentionController::Unregister(this);
  HideEvent.Raise();
}

void DialogPopup::Destroy() {
  // Destroy may be called by hand and again by HidedEvent; the second call does nothing.
  if (!Self()->Doomed()) Object::Destroy(Self());
}

}  // namespace Vask::UISystem
