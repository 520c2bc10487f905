/*
 * Switches between the views below it and tells them their stages. A request first finishes the
 * running transition, then sets ActiveView, notes the way back and begins a new transition, at
 * once or as a routine over several frames. SwapViews sends Hiding and Showing, EndTransition
 * sends Hided and Showed. Listeners may ask for another switch at each stage, so every step holds
 * a ticket of _transitions and stops once that has lapsed, while _activeTransition keeps what is
 * still to be finished.
 */
#include "core/screens/UIScreenController.h"

#include "engine/ui/Canvas.h"

namespace Vask::UISystem {

void UIScreenController::Describe(Type<UIScreenController>& type) {
  type.Field("TransitionsStoryEnable", &UIScreenController::TransitionsStoryEnable);
  type.Field("DisableType", &UIScreenController::DisableType);
  type.Field("ActiveView", &UIScreenController::ActiveView);
  type.Field("FindActiveViewOnStart", &UIScreenController::FindActiveViewOnStart);
  type.Field("Overlay", &UIScreenController::Overlay);
  type.Field("InteractionLocker", &UIScreenController::InteractionLocker);
  type.Field("ExternalInitializeActive", &UIScreenController::ExternalInitializeActive);
  type.Operation("ShowView", &UIScreenController::ShowView);
  type.Operation("ShowViewImmediate", &UIScreenController::ShowViewImmediate);
  type.Operation("HideView", &UIScreenController::HideView);
  type.Operation("HideActiveView", &UIScreenController::HideActiveView);
  type.Operation("Back", &UIScreenController::Back);
  type.Operation("BackImmediate", &UIScreenController::BackImmediate);
}

void UIScreenController::Initialize() {
  if (std::exchange(_initialized, true)) return;
  std::vector<Ref<UIScreenView>> views;
  for (Object* child : Self()->Children())
    if (auto* view = child->Get<UIScreenView>()) {
      // A preset ActiveView is kept; otherwise the first child that is on wins, and the others are
      // hidden below.
      if (FindActiveViewOnStart && !ActiveView && child->ActiveSelf()) ActiveView = view;
      views.push_back(view);
    }
  for (const Ref<UIScreenView>& view : views)
    if (view != ActiveView) {
      view->Init(this);
      SetActiveView(view.Get(), false, true);
    }
  if (!ActiveView) return;
  Ref<UIScreenView> first = ActiveView;
  // The first view gets its stages without a transition, so nothing slides or fades at the start.
  SetActiveView(first.Get(), true, true);
  first->Init(this);
  first->Showing();
  first->Showed();
}

void UIScreenController::ExternalInitialize() {
  if (ExternalInitializeActive) Initialize();
}

void UIScreenController::SetActiveView(UIScreenView* view, bool value, bool setLastSibling) {
  bool canvasOnly = DisableType == DisableTypes::DisableCanvas;
  // Just one of the two switches does the hiding. With DisableCanvas a hidden view keeps its
  // object on and loses its canvas; with SetActive the object goes off and the canvas stays
  // enabled.
  view->Self()->SetActive(value || canvasOnly);
  Ref<engine::Canvas>(view->Get<engine::Canvas>())->SetEnabled(value || !canvasOnly);
  if (!value) return;
  if (setLastSibling && Self()->Active()) view->Self()->MoveToEnd();
  UpdateOverlayOrder();
}

void UIScreenController::UpdateOverlayOrder() {
  if (Overlay) Overlay->Self()->MoveToEnd();
}

// --- the way back ----------------------------------------------------------------------------------------------------
void UIScreenController::AddTransitionToStory(UIScreenView* view) {
  // Only a repeat in direct succession is dropped: A, B, A stays three entries.
  if (TransitionsStory.empty() || TransitionsStory.back() != view) TransitionsStory.push_back(view);
}

bool UIScreenController::TryGetLastTransition(UIScreenView*& view) const {
  // A view that is gone leaves an entry with null, so the result can be true with a null view;
  // callers check both.
  view = TransitionsStory.empty() ? nullptr : TransitionsStory.back().Get();
  return !TransitionsStory.empty();
}

// --- switching -------------------------------------------------------------------------------------------------------
void UIScreenController::ShowView(UIScreenView* view, bool likeBack) {
  if (view) ShowInternal(view, false, likeBack);
}

void UIScreenController::ShowViewImmediate(UIScreenView* view, bool likeBack) {
  if (view) ShowInternal(view, true, likeBack);
}

void UIScreenController::HideView(UIScreenView* view, bool likeBack) {
  if (view && ActiveView == view) HideInternal(likeBack);
}

void UIScreenController::ShowInternal(UIScreenView* nextView, bool forceImmediate, bool likeBack) {
  // Comes before the comparison, because listeners of the ending transition may change ActiveView.
  EndAllTransitions();
  if (nextView && ActiveView == nextView) return;
  UIScreenView* previous = ActiveView.Get();
  ActiveView = nextView;
  if (TransitionsStoryEnable && previous) AddTransitionToStory(previous);
  BeginTransition(previous, nextView, likeBack, forceImmediate || !Self()->Active());
}

void UIScreenController::BackInternal(bool forceImmediate) {
  EndAllTransitions();
  UIScreenView* entry = nullptr;
  if (!TryGetLastTransition(entry) || !entry || ActiveView == entry) return;
  UIScreenView* previous = ActiveView.Get();
  ActiveView = entry;
  // With A, B in the story and C shown, this brings B and leaves A. C isn't noted, so there is no
  // way forward again.
  TransitionsStory.pop_back();
  BeginTransition(previous, entry, true, forceImmediate || !Self()->Active());
}

void UIScreenController::BeginTransition(UIScreenView* activeView, UIScreenView* nextView, bool isBack,
                                         bool immediate) {
  if (InteractionLocker) InteractionLocker->BlocksTouches = false;
  // Makes the tickets of earlier transitions lapse before the new data takes their place.
  engine::Ticket ticket = _transitions.Next();
  _activeTransition = TransitionData{{}, immediate, activeView, nextView, isBack};
  if (immediate) {
    // False means that a listener has begun another transition, which must not be ended here.
    if (SwapViews()) EndTransition(true);
    return;
  }
  RoutineHandle action = StartRoutine(UpdateTransitionIE());
  // The routine may have run its first part already and been replaced there; its handle must not
  // land in the data of the newer transition.
  if (ticket) _activeTransition->Action = action;
}

bool UIScreenController::SwapViews() {
  const engine::Ticket ticket(_transitions);
  // A copy, since a listener may reset or replace _activeTransition while the stages are told.
  const TransitionData data = *_activeTransition;
  if (data.ActiveView) data.ActiveView->Hiding();
  if (!ticket) return false;
  if (data.NextView) {
    // Going forward it comes on top; going back it is put beneath the outgoing view further down.
    SetActiveView(data.NextView.Get(), true, !data.IsBack);
    if (ticket) data.NextView->Showing();
    if (!ticket) return false;
    if (data.IsBack) {
      Object* next = data.NextView->Self();
      if (data.ActiveView) {  // right beneath the one that goes
        int place = data.ActiveView->Self()->SiblingIndex();
        // Taking the view out of its place shifts those after it. From 1 with the outgoing one at
        // 4, that one falls to 3, so 3 is right beneath it; from 5 with the outgoing one at 2,
        // place 2 pushes that one up to 3.
        next->SetSiblingIndex(next->SiblingIndex() < place ? place - 1 : place);
      } else {
        next->MoveToEnd();
      }
    }
  }
  UpdateOverlayOrder();
  return true;
}

Routine UIScreenController::UpdateTransitionIE() {
  const TransitionData data = *_activeTransition;
  TransitionSettings settings;
  // The view that moves decides: the outgoing one on the way back, else the incoming one. If there
  // is none, the defaults apply, which are Immediate.
  if (const Ref<UIScreenView>& moved = data.IsBack ? data.ActiveView : data.NextView)
    settings = moved->GetTransitionSettings();
  if (settings.Duration < 0) Log::Error("Transition Time can't be negative", this);
  // Progress per second: a Duration of 0.25 gives 4, so a step of 0.05 s adds 0.2. Zero or less
  // gets 100, done after 0.01 s.
  const float speed = settings.Duration > 0 ? 1 / settings.Duration : 100;

  if (!SwapViews()) co_return;
  if (settings.Animation == TransitionSettings::AnimType::Immediate) {
    co_await EndOfFrame();
    EndTransition(true);
    co_return;
  }
  for (float progress = 0; progress < 1;) {
    progress = std::min(1.f, progress + Clock::RealStep() * speed);
    if (data.IsBack) {
      // The view beneath stands still while this one goes from 1 to 0.
      if (data.ActiveView) data.ActiveView->VisibleUpdateAnimation(1 - progress, -1);
    } else {
      if (data.NextView) data.NextView->VisibleUpdateAnimation(progress, 1);
      // Either view can ask for the cross fade. Direction 0 leaves the curve out: at progress 0.25
      // the outgoing view gets 0.75.
      if (data.ActiveView && (settings.CrossFade || data.ActiveView->GetTransitionSettings().CrossFade))
        data.ActiveView->VisibleUpdateAnimation(1 - progress, 0);
    }
    co_await NextFrame();
  }
  EndTransition(true);
}

// Also those that its listeners begin meanwhile; views that show each other in turn must not hold the frame up.
void UIScreenController::EndAllTransitions() {
  int tries = 16;
  do EndTransition(true);
  while (_activeTransition && --tries);
}

// A listener of a stage may switch on, which comes back here for what is left to do.
void UIScreenController::EndTransition(bool updateOverlayOrder) {
  // Stands before the early return, so touches come back even when there is nothing to end.
  if (InteractionLocker) InteractionLocker->BlocksTouches = true;
  if (!_activeTransition) return;
  const engine::Ticket ticket(_transitions);
  StopRoutine(_activeTransition->Action);
  // Taken out before it is told, so a listener that comes back here finds only the rest, and no
  // view gets its last stage twice.
  if (UIScreenView* outgoing = std::exchange(_activeTransition->ActiveView, nullptr).Get()) {
    outgoing->VisibleUpdateAnimation(0, 0);
    SetActiveView(outgoing, false, true);
    outgoing->Hided();
  }
  // Lapsed: the nested call has dealt with the incoming view already.
  if (!ticket) return;
  if (Ref<UIScreenView> incoming = std::exchange(_activeTransition->NextView, nullptr)) {
    incoming->VisibleUpdateAnimation(1, 0);
    SetActiveView(incoming.Get(), true, true);
    incoming->Showed();
    if (!ticket) return;
    incoming->CanvGroup()->BlocksTouches = true;
  }
  _activeTransition.reset();
  // Lapses the tickets still held further up the stack, such as the one in SwapViews, now that
  // this transition is over.
  _transitions.Next();
  if (updateOverlayOrder) UpdateOverlayOrder();
}

}  // namespace Vask::UISystem
