/*
 * Keeps a list of the requests that want a view hidden, and hides or shows the view through an
 * IVisibilityTarget, for instance one that passes the calls on to a fader. Push adds a request and
 * hides; Release removes it and shows the view once the list is empty. Without a target neither
 * does anything.
 */
#include "menus/widgets/VisibilityController.h"

#include <algorithm>

#include "menus/widgets/CanvasGroupFader.h"

void VisibilityTargetCanvasFader::Describe(Type<VisibilityTargetCanvasFader>& type) {
  type.Implements<IVisibilityTarget>();
  type.Field("Fader", &VisibilityTargetCanvasFader::Fader);
}

void VisibilityTargetCanvasFader::Show() { Fader->Show(); }
void VisibilityTargetCanvasFader::Hide() { Fader->Hide(); }

void VisibilityController::Describe(Type<VisibilityController>& type) {
  type.Field("_targetView", &VisibilityController::_targetView);
}

void VisibilityController::OnCreate() {
  if (!_targetView) Log::Error("Visibility target is not assigned.", this);
}

bool VisibilityController::HasRequest(VisibilityRequest* request) const {
  return request && std::ranges::count(_requests, Ref(request));
}

void VisibilityController::Push(VisibilityRequest* request) {
  if (!_targetView) return;
  if (!request) return Log::Error("Visibility request is null.", this);
  // A request counts once, since a single Release takes it out again.
  if (HasRequest(request)) return Log::Error("Visibility request is already pushed.", this);
  _requests.push_back(request);
  _targetView->Hide();
}

void VisibilityController::Release(VisibilityRequest* request) {
  if (!request || !_targetView) return;
  if (!HasRequest(request)) return Log::Error("Visibility request does not exist.", this);
  std::erase(_requests, Ref(request));
  // After pushes of A and B, releasing A leaves B in the list and the view hidden; releasing B
  // shows it.
  if (_requests.empty()) _targetView->Show();
}
