#pragma once

#include "core/screens/UIScreenView.h"
#include "engine/base/Ticket.h"

namespace Vask::UISystem {

// Shows one of the views below it at a time, or none, and remembers the way back. Transitions run on real time. A
// switch that comes in the middle of another ends that one at once; listeners of the views' stages may switch too.
class UIScreenController : public Component {
 public:
  enum class DisableTypes {
    SetActive = 0,      // the object of a hidden view is off
    DisableCanvas = 1,  // only its canvas is: it goes on working
  };

  std::vector<Ref<UIScreenView>> TransitionsStory;  // oldest first
  bool TransitionsStoryEnable = true;
  DisableTypes DisableType = DisableTypes::SetActive;
  Ref<UIScreenView> ActiveView;
  bool FindActiveViewOnStart = false;          // the first one that is switched on, when ActiveView is none
  Ref<engine::RectTransform> Overlay;          // stays above all views
  Ref<engine::CanvasGroup> InteractionLocker;  // takes no touches during transitions
  bool ExternalInitializeActive = true;        // a view that is asked to act may wake the controller

  virtual void Initialize();  // once
  void ExternalInitialize();

  void ShowView(UIScreenView* view, bool likeBack = false);
  void ShowViewImmediate(UIScreenView* view, bool likeBack = false);
  void HideView(UIScreenView* view, bool likeBack);
  void HideActiveView(bool likeBack) { HideInternal(likeBack); }
  void HideInternal(bool likeBack) { ShowInternal(nullptr, false, likeBack); }
  void Back() { BackInternal(false); }
  void BackImmediate() { BackInternal(true); }

  bool InTransition() const { return _activeTransition && !_activeTransition->IsImmediate; }
  void AddTransitionToStory(UIScreenView* view);
  bool TryGetLastTransition(UIScreenView*& view) const;
  void SetActiveView(UIScreenView* view, bool value, bool setLastSibling);

  static void Describe(Type<UIScreenController>& type);

 protected:
  void OnCreate() override { Initialize(); }
  void OnDisable() override { EndTransition(false); }
  bool Initialized() const { return _initialized; }

 private:
  struct TransitionData {
    RoutineHandle Action;
    bool IsImmediate = false;
    Ref<UIScreenView> ActiveView, NextView;  // the one that goes and the one that comes; each may be none
    bool IsBack = false;
  };

  void ShowInternal(UIScreenView* nextView, bool forceImmediate, bool likeBack);
  void BackInternal(bool forceImmediate);
  void BeginTransition(UIScreenView* activeView, UIScreenView* nextView, bool isBack, bool immediate);
  bool SwapViews();  // false when a listener has switched on to another view
  Routine UpdateTransitionIE();
  void EndAllTransitions();
  void EndTransition(bool updateOverlayOrder);
  void UpdateOverlayOrder();

  std::optional<TransitionData> _activeTransition;
  engine::TicketRoll _transitions;
  bool _initialized = false;
};
constexpr auto EnumNames(UIScreenController::DisableTypes) {
  return std::to_array<EnumName>({{"SetActive", 0}, {"DisableCanvas", 1}});
}

}  // namespace Vask::UISystem
