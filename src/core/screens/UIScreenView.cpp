/*
 * Passes a view's requests to its controller and carries out the stages the controller sends back.
 * Requests go through TryExternalInit; the answer comes as Hiding or Showing, then updates of the
 * animation, then Hided or Showed. The beginning stages work out where a slide starts, the updates
 * blend between there and the resting place, and the last stages restore position and opacity.
 * Init notes that resting place, so it must run before the first stage, while the view stands at
 * rest.
 */
#include "core/screens/UIScreenView.h"

#include "core/screens/UIScreenController.h"
#include "engine/ui/Canvas.h"

namespace Vask::UISystem {

void TransitionSettings::Describe(Type<TransitionSettings>& type) {
  type.Field("Animation", &TransitionSettings::Animation);
  type.Field("Side", &TransitionSettings::Side);
  type.Field("Duration", &TransitionSettings::Duration);
  type.Field("Curve", &TransitionSettings::Curve);
  type.Field("CrossFade", &TransitionSettings::CrossFade);
}

void TransitionSettingsSO::Describe(Type<TransitionSettingsSO>& type) {
  type.Base<DataAsset>();
  type.Field("Settings", &TransitionSettingsSO::Settings);
}

void UIScreenView::Describe(Type<UIScreenView>& type) {
  type.Implements<IViewEvents>();
  type.Field("BlockRaycastOnShowing", &UIScreenView::BlockRaycastOnShowing);
  type.Field("ShowingEvent", &UIScreenView::ShowingEvent);
  type.Field("ShowedEvent", &UIScreenView::ShowedEvent);
  type.Field("HidingEvent", &UIScreenView::HidingEvent);
  type.Field("HidedEvent", &UIScreenView::HidedEvent);
  type.Field("_transitionSettings", &UIScreenView::_transitionSettings);
  type.Field("_transitionSettingsSO", &UIScreenView::_transitionSettingsSO);
  // The cast picks the overload without a parameter.
  type.Operation("Show", static_cast<void (UIScreenView::*)()>(&UIScreenView::Show));
  type.Operation("ShowImmediate", &UIScreenView::ShowImmediate);
  type.Operation("Hide", &UIScreenView::Hide);
  type.Operation("Back", &UIScreenView::Back);
  type.Operation("ShowToggle", &UIScreenView::ShowToggle);
}

void UIScreenAdvancedView::Describe(Type<UIScreenAdvancedView>& type) {
  type.Base<UIScreenView>();
  type.Field("RotateX", &UIScreenAdvancedView::RotateX);
  type.Field("RotateY", &UIScreenAdvancedView::RotateY);
  type.Field("RotateZ", &UIScreenAdvancedView::RotateZ);
  type.Field("Angles", &UIScreenAdvancedView::Angles);
}

// --- asking the controller -------------------------------------------------------------------------------------------
void UIScreenView::Show(bool likeBack) {
  if (TryExternalInit()) Root()->ShowView(this, likeBack);
}

void UIScreenView::ShowImmediate(bool likeBack) {
  if (TryExternalInit()) Root()->ShowViewImmediate(this, likeBack);
}

void UIScreenView::Hide(bool likeBack) {
  if (TryExternalInit()) Root()->HideView(this, likeBack);
}

void UIScreenView::Back() {
  if (TryExternalInit()) Root()->Back();
}

bool UIScreenView::TryExternalInit() {
  if (_inited) return true;
  UIScreenController* root = Root();
  if (!root || !root->ExternalInitializeActive) {
    Log::Error("Not initialized", this);
    return false;
  }
  // This may already Init the view as one of the controller's children; the call below then
  // returns at once.
  root->Initialize();
  Init(root);  // the controller didn't know a view that came later
  return true;
}

void UIScreenView::Init(UIScreenController* rootView) {
  // A second call must not take a position in the middle of a slide for the resting place.
  if (std::exchange(_inited, true)) return;
  _root = rootView;
  _anchoredPositionOriginal = Rect()->AnchoredPosition();
}

UIScreenController* UIScreenView::Root() {
  // Looked up once and then kept, so a view moved below another controller needs SetRoot.
  if (!_root) _root = Self()->GetInParents<UIScreenController>(true);
  return _root.Get();
}

void UIScreenView::SetRoot(UIScreenController* root) { _root = root; }

// --- its look --------------------------------------------------------------------------------------------------------
Ref<engine::CanvasGroup> UIScreenView::CanvGroup() const { return Get<engine::CanvasGroup>(); }
engine::RectTransform* UIScreenView::Rect() const { return engine::RectTransform::Of(Self()); }
void UIScreenView::SetOpacityValue(float value) { CanvGroup()->Alpha = value; }

const TransitionSettings& UIScreenView::GetTransitionSettings() const {
  return _transitionSettingsSO ? _transitionSettingsSO->Settings : _transitionSettings;
}

void UIScreenView::Showing() {
  VisibleState = VisibleStateType::Showing;
  CanvGroup()->BlocksTouches = BlockRaycastOnShowing;
  ShowingEvent.Raise();
  OnShowing();
  // Comes after the event and the hook, so changes they make to size or settings count for the
  // slide.
  VisibleBeginAnimation();
}

void UIScreenView::Showed() {
  VisibleState = VisibleStateType::Showed;
  CanvGroup()->BlocksTouches = true;
  ShowedEvent.Raise();
  OnShowed();
  VisibleEndAnimation();
}

void UIScreenView::Hiding() {
  VisibleState = VisibleStateType::Hidind;
  CanvGroup()->BlocksTouches = false;
  HidingEvent.Raise();
  OnHiding();
  // Worked out anew for the way out, as the size may have changed since the view came in.
  VisibleBeginAnimation();
}

void UIScreenView::Hided() {
  VisibleState = VisibleStateType::Hided;
  HidedEvent.Raise();
  OnHided();
  VisibleEndAnimation();
}

void UIScreenView::VisibleBeginAnimation() {
  using Side = TransitionSettings::SideType;
  // The offset is one full width or height. For a view 800 wide at x = 0, Left gives a start at
  // -800 and Right one at 800.
  Vec2 size = Rect()->Rect().Size(), from;
  switch (GetTransitionSettings().Side) {
    case Side::Left: from.x = -size.x; break;
    case Side::Right: from.x = size.x; break;
    case Side::Top: from.y = size.y; break;
    case Side::Down: from.y = -size.y; break;
  }
  _startAnimationPosition = Rect()->AnchoredPosition() + from;
}

void UIScreenView::VisibleUpdateAnimation(float value, int direction) {
  const TransitionSettings& settings = GetTransitionSettings();
  // On the way back the curve is mirrored, so it too runs from its beginning: value 0.75 becomes 1
  // - Curve(0.25). Direction 0 or fewer than two keys leave the value as it is.
  if (settings.Curve.Keys.size() > 1 && direction)
    value = direction > 0 ? settings.Curve.Evaluate(value) : 1 - settings.Curve.Evaluate(1 - value);
  // Motion and Fade are separate bits, so one animation can do both; Immediate has neither and
  // changes nothing here.
  if (settings.Has(TransitionSettings::AnimType::Motion))
    Rect()->SetAnchoredPosition(engine::Lerp(_startAnimationPosition, _anchoredPositionOriginal, value));
  if (settings.Has(TransitionSettings::AnimType::Fade)) SetOpacityValue(value);
}

void UIScreenView::VisibleEndAnimation() {
  // Also clears up after a transition that was cut short, whatever the animation had changed.
  Rect()->SetAnchoredPosition(_anchoredPositionOriginal);
  SetOpacityValue(1);
}

void UIScreenAdvancedView::VisibleUpdateAnimation(float value, int direction) {
  // Direction 0 means no turn, which is how the controller's last update sets the view straight.
  // Otherwise the turn shrinks as the value grows: with RotateY alone, 270 degrees and value 0.25,
  // it stands at 202.5 degrees.
  float away = direction ? 1 - engine::Clamp01(value) : 0;
  Self()->SetLocalAngles(Vec3{float(RotateX), float(RotateY), float(RotateZ)} * Angles * away);
}

}  // namespace Vask::UISystem
