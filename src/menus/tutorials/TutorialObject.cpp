/*
 * Activate looks in the preferences whether the lesson was done and, if not, registers it for
 * attention. When its turn comes, RequestFocus keeps the callback and shows the content. Complete
 * stores the result, tells the listeners, and calls that callback to hand the turn on.
 */
#include "menus/tutorials/TutorialObject.h"

#include "core/attention/AttentionController.h"
#include "engine/data/Preferences.h"

using engine::Preferences;

void TutorialObject::OnEnable() {
  if (ActiveOnEnable) Activate();
}

// The controller must not keep a pointer to an object that is gone.
void TutorialObject::OnDestroy() { AttentionController::Unregister(this); }

void TutorialObject::Activate() {
  // A stored 0 counts as not done; SetAsComplete writes 1.
  if (!UseKey || Preferences::GetInt(GetTutorialKey()) == 0) ForceActivate();
  else if (Content) Content->SetActive(false);
}

void TutorialObject::ForceActivate() {
  Log::Info("Tutorial Active: " + Self()->Name);
  AttentionController::Register(this);
}

void TutorialObject::RequestFocus(std::function<void()> onComplete) {
  _onComplete = std::move(onComplete);
  // Set before the event, since a listener may call Complete at once, which clears it again. The
  // test below relies on that: without it, content that Complete has just hidden would be switched
  // on again.
  _isShowed = true;
  ActivateEvent.Raise();
  bool over = !_isShowed && HideContentAfterComplete;  // a listener has completed it
  if (Content && !over) Content->SetActive(true);
}

void TutorialObject::Complete() {
  // Comes first, so that listeners of CompleteEvent already find the lesson stored as done if it
  // uses a key.
  SetAsComplete();
  CompleteEvent.Raise();
  if (HideContentAfterComplete && Content) Content->SetActive(false);
  _isShowed = false;
  // Calls a copy, because the callback may lead to a new RequestFocus that replaces _onComplete
  // while it runs. It is empty if the lesson never had a turn.
  if (std::function<void()> handOn = _onComplete) handOn();
}

void TutorialObject::SetAsComplete() {
  if (!UseKey) return;
  Preferences::SetInt(GetTutorialKey(), 1);
  Preferences::Flush();
}

void TutorialObject::DeleteKey() { Preferences::Delete(GetTutorialKey()); }

void TutorialObject::Describe(Type<TutorialObject>& type) {
  type.Implements<IAttentionRequest>();
  type.Field("ID", &TutorialObject::ID);
  type.Field("UseKey", &TutorialObject::UseKey);
  type.Field("ActiveOnEnable", &TutorialObject::ActiveOnEnable);
  type.Field("Content", &TutorialObject::Content);
  type.Field("HideContentAfterComplete", &TutorialObject::HideContentAfterComplete);
  type.Field("TutorialPriority", &TutorialObject::TutorialPriority);
  type.Field("ActivateEvent", &TutorialObject::ActivateEvent);
  type.Field("CompleteEvent", &TutorialObject::CompleteEvent);
  type.Operation("Activate", &TutorialObject::Activate);
  type.Operation("ForceActivate", &TutorialObject::ForceActivate);
  type.Operation("Complete", &TutorialObject::Complete);
  type.Operation("SetAsComplete", &TutorialObject::SetAsComplete);
  type.Operation("DeleteKey", &TutorialObject::DeleteKey);
}
