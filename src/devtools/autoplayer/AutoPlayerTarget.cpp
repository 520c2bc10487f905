/*
 * Lets the test player touch marked objects by sending pointer events straight to them. A target
 * files itself when it is switched on: in a list if it has AutoTap, otherwise in a map under its
 * ID. AutoPlayerInput asks these static registries for a target and sends it a click, a press or a
 * release. The registries also drop targets that are gone or switched off whenever they come
 * across them in a lookup.
 */
#include "devtools/autoplayer/AutoPlayerTarget.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "menus/tutorials/TutorialBasedPointer.h"

using engine::PointerKind;
using engine::Ui;

namespace {
// All events sent here carry this one number, so a press and the release after it belong to the
// same pointer.
constexpr int Finger = -100;
}

// --- a target --------------------------------------------------------------------------------------------------------
Object* AutoPlayerTarget::PointerTarget() const { return _control ? _control->Self() : Self(); }

void AutoPlayerTarget::PointerClick() {
  Ref<AutoPlayerTarget> alive = this;  // the click may end it
  Ui::Send(PointerTarget(), PointerKind::Click, Finger);
  // This only takes the target out of its registry; the component itself stays switched on. It
  // does no harm if the click has already done so.
  if (alive && DisableAfterTap) OnDisable();
}

void AutoPlayerTarget::PointerPress() { Ui::Send(PointerTarget(), PointerKind::Down, Finger); }
void AutoPlayerTarget::PointerUp() { Ui::Send(PointerTarget(), PointerKind::Up, Finger); }

void AutoPlayerTarget::OnEnable() {
  // AutoTap and ID choose the place here and again in OnDisable, so they must not change while the
  // target is registered, or its entry is left behind.
  AutoTap ? AutoPlayerAutoTapRegistry::Register(this) : AutoPlayerTargetRegistry::Register(this);
}

void AutoPlayerTarget::OnDisable() {
  AutoTap ? AutoPlayerAutoTapRegistry::Unregister(this) : AutoPlayerTargetRegistry::Unregister(this);
}

void AutoPlayerTarget::Restore() {
  // Taking it out first moves a target with AutoTap to the end of the list, where it wins among
  // equal priorities.
  OnDisable();
  OnEnable();
}

bool AutoPlayerTarget::IsAlive() const {
  return EnabledAndActive() && (!_tutorialPointer || _tutorialPointer->State == TutorialPointer::States::Ready);
}

bool AutoPlayerTarget::CanInteract() const {
  if (!PointerTarget()->Active()) return false;
  // Without a button it is enough that the object is active.
  if (!_control) return true;
  if (!_control->EnabledAndActive() || !_control->Interactable) return false;
  // Walks from the button up through its parents, as one blocking group is enough to make it deaf
  // to touches. A group that ignores its parents is still tested itself but ends the walk: a
  // button in such a group can be tapped even if a panel further out is not interactable.
  for (const Object* at = _control->Self(); at; at = at->Parent()) {
    const auto* group = at->Get<engine::CanvasGroup>();
    if (!group || !group->Enabled()) continue;
    if (!group->BlocksTouches || !group->Interactable) return false;
    if (group->IgnoreParents) break;
  }
  return true;
}

void AutoPlayerTarget::Describe(Type<AutoPlayerTarget>& type) {
  type.Field("ID", &AutoPlayerTarget::ID);
  type.Field("Priority", &AutoPlayerTarget::Priority);
  type.Field("AutoTap", &AutoPlayerTarget::AutoTap);
  type.Field("DisableAfterTap", &AutoPlayerTarget::DisableAfterTap);
  type.Field("_control", &AutoPlayerTarget::_control);
  type.Field("_tutorialPointer", &AutoPlayerTarget::_tutorialPointer);
  type.Field("AutoTapDisabled", &AutoPlayerTarget::AutoTapDisabled);
  type.Operation("Restore", &AutoPlayerTarget::Restore);
}

// --- by ID -----------------------------------------------------------------------------------------------------------
std::map<std::string, Ref<AutoPlayerTarget>, std::less<>> AutoPlayerTargetRegistry::_targets;

void AutoPlayerTargetRegistry::Register(AutoPlayerTarget* target) {
  if (!target || target->ID.empty()) return;
  // A new ID gets an empty reference here. For a known one the latest target takes the place,
  // after the error is logged.
  Ref<AutoPlayerTarget>& known = _targets[target->ID];
  if (known && known != target) Log::Error("[AutoPlayer] Duplicate target ID: " + target->ID, target);
  known = target;
}

void AutoPlayerTargetRegistry::Unregister(AutoPlayerTarget* target) {
  auto found = _targets.find(target->ID);
  // The entry may belong to another target by now: if B took over the ID from A, switching A off
  // must leave B in place.
  if (found != _targets.end() && found->second == target) _targets.erase(found);
}

AutoPlayerTarget* AutoPlayerTargetRegistry::TryGet(std::string_view id) {
  auto found = _targets.find(id);
  if (found == _targets.end()) return nullptr;
  Ref<AutoPlayerTarget> target = found->second;
  // A dead target loses its entry, but one that merely can't be touched now keeps it and may be
  // found later.
  if (!target || !target->EnabledAndActive()) {
    _targets.erase(found);
    return nullptr;
  }
  return target->CanInteract() ? target.Get() : nullptr;
}

// --- by itself -------------------------------------------------------------------------------------------------------
std::vector<Ref<AutoPlayerTarget>> AutoPlayerAutoTapRegistry::_targets;

void AutoPlayerAutoTapRegistry::Register(AutoPlayerTarget* target) {
  if (target && std::find(_targets.begin(), _targets.end(), target) == _targets.end()) _targets.push_back(target);
}

void AutoPlayerAutoTapRegistry::Unregister(AutoPlayerTarget* target) { std::erase(_targets, target); }

AutoPlayerTarget* AutoPlayerAutoTapRegistry::TryGetNextTarget() {
  // This clears out dead references before the loop below uses them. Targets that are only
  // disabled for tapping or blocked stay in the list and are passed over.
  std::erase_if(_targets, [](const Ref<AutoPlayerTarget>& target) { return !target || !target->IsAlive(); });
  AutoPlayerTarget* next = nullptr;
  // Goes from the last to the first and replaces only for a strictly higher priority: with 5, 7, 7
  // the third is taken and the second can't displace it. An empty list gives null.
  for (size_t i = _targets.size(); i-- > 0;) {
    AutoPlayerTarget* target = _targets[i].Get();
    if (!target->AutoTapDisabled && target->CanInteract() && (!next || target->Priority > next->Priority))
      next = target;
  }
  return next;
}

// --- the finger ------------------------------------------------------------------------------------------------------
bool AutoPlayerInput::Tap(std::string_view id) const {
  AutoPlayerTarget* target = AutoPlayerTargetRegistry::TryGet(id);
  if (target) target->PointerClick();
  // The click may have destroyed the target, so the pointer is only compared with null. True means
  // that a target was found and clicked.
  return target;
}

// Nothing remembers the press: the caller has to follow it with Release for the same ID, which
// sends nothing while the target can't be touched.
bool AutoPlayerInput::Press(std::string_view id) const {
  AutoPlayerTarget* target = AutoPlayerTargetRegistry::TryGet(id);
  if (target) target->PointerPress();
  return target;
}

bool AutoPlayerInput::Release(std::string_view id) const {
  AutoPlayerTarget* target = AutoPlayerTargetRegistry::TryGet(id);
  if (target) target->PointerUp();
  return target;
}

bool AutoPlayerInput::TryAutoTapNext() const {
  AutoPlayerTarget* target = AutoPlayerAutoTapRegistry::TryGetNextTarget();
  if (target) target->PointerClick();
  return target;
}
