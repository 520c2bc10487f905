/*
 * Shows a mark while any of a badge's notification nodes is active, and puts those nodes out when
 * the player has seen them. The badge subscribes to its nodes in SetPath, and each change of
 * theirs leads to OnStateUpdate, which works out the mark afresh. The cleaner decides when to
 * hide: on enabling, on disabling, or once it is in sight, through its badge if it has one and by
 * path otherwise.
 */
#include "core/attention/AppNotificationBadgeView.h"

#include "engine/device/Screen.h"
#include "engine/ui/RectTransform.h"

// --- the badge -------------------------------------------------------------------------------------------------------
void AppNotificationBadgeView::Describe(Type<AppNotificationBadgeView>& type) {
  type.Field("Paths", &AppNotificationBadgeView::Paths);
  type.Field("InitOnStart", &AppNotificationBadgeView::InitOnStart);
  type.Field("Mark", &AppNotificationBadgeView::Mark);
  type.Field("HoldMarkUntilDisable", &AppNotificationBadgeView::HoldMarkUntilDisable);
  type.Operation("Hide", &AppNotificationBadgeView::Hide);
}

void AppNotificationBadgeView::OnStart() {
  if (InitOnStart) SetPath(Paths);
}

void AppNotificationBadgeView::SetPath(const std::vector<std::string>& paths) {
  // Old nodes are let go before the check, so an empty list leaves the badge bound to nothing,
  // with its mark as it stood.
  Unbind();
  if (paths.empty())
    return Log::Warning(format("[AppNotificationBadgeView] Empty paths assigned on {}", Self()->Name), this);
  for (const std::string& path : paths) {
    AppNotificationsNode* node = AppNotifications::Instance->GetOrCreateNode(path);
    node->StateChangedEvent.Add(this, &AppNotificationBadgeView::OnStateUpdate);
    _nodes.push_back(node);
  }
  HoldMarkReset();
  // Must be set before the update, which does nothing until then.
  _inited = true;
  OnStateUpdate();
}

void AppNotificationBadgeView::Unbind() {
  for (const Ref<AppNotificationsNode>& node : _nodes)
    if (node) node->StateChangedEvent.Remove(this, &AppNotificationBadgeView::OnStateUpdate);
  _nodes.clear();
}

// One active node is enough. Nodes that have ended count as inactive, and so does an empty list.
bool AppNotificationBadgeView::IsActive() const {
  return std::any_of(_nodes.begin(), _nodes.end(), [](const auto& node) { return node && node->IsActive(); });
}

void AppNotificationBadgeView::OnStateUpdate() {
  if (!_inited) return;
  // Holds the state of the nodes alone: a mark that is merely held is visible while this is false.
  _isShowed = IsActive();
  if (_isShowed) HoldMarkReset();
  ShowMark(_isShowed || _holdMark);
}

void AppNotificationBadgeView::ShowMark(bool shown) {
  if (Mark) Mark->SetActive(shown);  // it may go before its view
}

void AppNotificationBadgeView::Hide() {
  if (HoldMarkUntilDisable) {
    // With holding on, the first call on an active object keeps the mark lit and the second puts
    // it out. The flags are set before the nodes are hidden, because a node's change comes back to
    // OnStateUpdate, which reads `_holdMark`: a single node going out then gives false || true,
    // and the mark stays.
    if (_holdMarkTrigger || !Self()->Active()) {
      _holdMark = false;
      ShowMark(false);
    } else {
      _holdMark = _holdMarkTrigger = true;
    }
  }
  // Works on a copy, since hiding a node can set off listeners, and one that calls SetPath would
  // change `_nodes` during the loop.
  std::vector<Ref<AppNotificationsNode>> nodes = _nodes;
  for (const Ref<AppNotificationsNode>& node : nodes)
    if (node) AppNotifications::Instance->Hide(node->GetFullPath());
}

// The nodes stay bound, so a badge that is switched off still follows them. The hold is reset
// first because the update reads it.
void AppNotificationBadgeView::OnDisable() {
  HoldMarkReset();
  OnStateUpdate();
}

// --- the cleaner -----------------------------------------------------------------------------------------------------
void AppNotificationsCleaner::Describe(Type<AppNotificationsCleaner>& type) {
  type.Field("Path", &AppNotificationsCleaner::Path);
  type.Field("Bage", &AppNotificationsCleaner::Bage);
  type.Field("AutoHide", &AppNotificationsCleaner::AutoHide);
  type.Field("DetectScreenContain", &AppNotificationsCleaner::DetectScreenContain);
  type.Field("ScreenContainArea", &AppNotificationsCleaner::ScreenContainArea);
  type.Field("RemoveOnDisable", &AppNotificationsCleaner::RemoveOnDisable);
  type.Operation("Hide", &AppNotificationsCleaner::Hide);
}

void AppNotificationsCleaner::Hide() {
  // A hide that is called from outside counts as seen too, which OnDisable then goes by.
  _viewDetected = true;
  if (Bage) Bage->Hide();
  else AppNotifications::Instance->Hide(Path);
}

void AppNotificationsCleaner::OnEnable() {
  if (AutoHide && !RemoveOnDisable && !DetectScreenContain) Hide();
}

void AppNotificationsCleaner::OnDisable() {
  // When sight is required, nothing is put out here unless it was seen; with RemoveOnDisable
  // alone, leaving is enough. The flag is cleared after this, as Hide itself sets it.
  if (AutoHide && (RemoveOnDisable || DetectScreenContain) && (!DetectScreenContain || _viewDetected)) Hide();
  _viewDetected = false;
}

void AppNotificationsCleaner::OnFrame() {
  if (!Bage || !Bage->Inited() || !AutoHide || !DetectScreenContain) return;
  if (!_viewDetected) {
    if (!InSight()) return;
    // Needed even though Hide sets it too: with RemoveOnDisable no hide follows here, and
    // OnDisable has to know that the thing was seen.
    _viewDetected = true;
    if (!RemoveOnDisable) Hide();
  }
  if (_viewDetected && !RemoveOnDisable && Bage->IsShowed())
    _viewDetected = false;  // lit up again: it will be put out again
}

// A single point stands for the whole object. Without an area only the height counts, edges
// excluded: on a screen 1080 high, 1 and 1079 are in sight, 0 and 1080 are not, and a point off to
// the side still is.
bool AppNotificationsCleaner::InSight() const {
  Vec2 pixel = engine::RectTransform::Of(Self())->ToScreen({0, 0});
  return ScreenContainArea ? ScreenContainArea->ContainsScreenPoint(pixel)
                           : pixel.y > 0 && pixel.y < float(engine::Screen::Height());
}
