/*
 * Keeps each target's place in the shared list, its threats, and the selection and mark that show
 * on the screen. Enabling a target lists it and then calls its hook, where a selectable one
 * subscribes to its own threat event. From there a change of threats sets or hides the mark, and
 * the scene events carry that on to the highlight, which switches its objects. Flags are written
 * before events are raised, so a listener that reads them finds the new state.
 */
#include "characters/targets/AttackTarget.h"

#include <algorithm>

#include "characters/targets/AttackTargets.h"

// --- AttackTarget ---
void AttackTarget::OnEnable() {
  AttackTargets::Add(this);
  OnRegistered();
}

// By the time the hook runs the target is out of the list, so nothing that OnRemoved triggers can
// find it there.
void AttackTarget::OnDisable() {
  AttackTargets::Remove(this);
  OnRemoved();
}

// Changes the flag alone: the target keeps its place in the list, and searches pass over it by
// IsActive.
void AttackTarget::ActiveTarget() {
  Active = true;
  OnActiveTarget();
}

void AttackTarget::DisableTarget() {
  Active = false;
  OnDisableTarget();
}

// Refs whose source has ended stay in the list until the next add, so they are skipped here and
// the list's size is not used.
int AttackTarget::PotentialDamageSourcesCount() const {
  return int(std::count_if(_potentialDamageSources.begin(), _potentialDamageSources.end(),
                           [](auto& each) { return bool(each); }));
}

void AttackTarget::AddPotentialDamageSource(engine::Referable* source) {
  std::erase(_potentialDamageSources, nullptr);  // those that ended without a word
  // A source counts once however often it is added, so a single removal is enough to end its
  // threat.
  if (!source || std::find(_potentialDamageSources.begin(), _potentialDamageSources.end(), source) !=
                     _potentialDamageSources.end())
    return;
  _potentialDamageSources.push_back(source);
  // Tells of the first threat only: adding A and then B raises true once, at size 1. If A has
  // ended by then, it was erased above, B makes the size 1 again, and true is raised a second
  // time.
  if (_potentialDamageSources.size() == 1) PotentialDamageStateChanged.Raise(true);
}

void AttackTarget::RemovePotentialDamageSource(engine::Referable* source) {
  // Raises only if this call took something out and no living source is left, so removing a
  // stranger is silent. Null is turned away first, as it would match the refs that have ended.
  if (source && std::erase(_potentialDamageSources, source) && !PotentialDamageExists())
    PotentialDamageStateChanged.Raise(false);
}

void AttackTarget::ClearPotentialDamageSources() {
  if (_potentialDamageSources.empty()) return;
  // Emptied before the event, so that a listener that asks PotentialDamageExists gets no.
  _potentialDamageSources.clear();
  PotentialDamageStateChanged.Raise(false);
}

void AttackTarget::Describe(Type<AttackTarget>& type) {
  type.Field("Tag", &AttackTarget::Tag);
  type.Field("Priority", &AttackTarget::Priority);
  type.Field("Active", &AttackTarget::Active);
  type.Field("_aimTransform", &AttackTarget::_aimTransform);
  type.Operation("ActiveTarget", &AttackTarget::ActiveTarget);
  type.Operation("DisableTarget", &AttackTarget::DisableTarget);
  type.Operation("SetAimTransform", &AttackTarget::SetAimTransform);
}

// --- SelectableAttackTarget ---
void SelectableAttackTarget::SelectTarget() {
  IsSelected = true;
  SelectedEvent.Raise();
  ChangeSelectionEvent.Raise(true);
}

void SelectableAttackTarget::DeselectTarget() {
  IsSelected = false;
  DeselectedEvent.Raise();
  ChangeSelectionEvent.Raise(false);
}

void SelectableAttackTarget::SetMark() {
  IsMarked = true;
  ChangeMarkedEvent.Raise(true);
  MarkEnableEvent.Raise();
}

void SelectableAttackTarget::HideMark() {
  IsMarked = false;
  ChangeMarkedEvent.Raise(false);
  MarkDisableEvent.Raise();
}

// Starts from a known state: not selected, and marked or not as the threats stand. The last call
// is needed because the event reports changes only, and threats may have come or gone while the
// target was off and not subscribed.
void SelectableAttackTarget::OnRegistered() {
  DeselectTarget();
  PotentialDamageStateChanged.Add(this, &SelectableAttackTarget::OnPotentialDamageStateChanged);
  OnPotentialDamageStateChanged(PotentialDamageExists());
}

// The mark is left as it was; OnRegistered brings it up to date when the target is switched on
// again.
void SelectableAttackTarget::OnRemoved() {
  DeselectTarget();
  PotentialDamageStateChanged.Remove(this, &SelectableAttackTarget::OnPotentialDamageStateChanged);
}

void SelectableAttackTarget::OnPotentialDamageStateChanged(bool isMarked) { isMarked ? SetMark() : HideMark(); }

void SelectableAttackTarget::Describe(Type<SelectableAttackTarget>& type) {
  type.Base<AttackTarget>();
  type.Field("AutoAiming", &SelectableAttackTarget::AutoAiming);
  type.Field("AimLock", &SelectableAttackTarget::AimLock);
  type.Field("SelectedEvent", &SelectableAttackTarget::SelectedEvent);
  type.Field("DeselectedEvent", &SelectableAttackTarget::DeselectedEvent);
  type.Field("ChangeSelectionEvent", &SelectableAttackTarget::ChangeSelectionEvent);
  type.Field("ChangeMarkedEvent", &SelectableAttackTarget::ChangeMarkedEvent);
  type.Field("MarkEnableEvent", &SelectableAttackTarget::MarkEnableEvent);
  type.Field("MarkDisableEvent", &SelectableAttackTarget::MarkDisableEvent);
  type.Operation("SelectTarget", &SelectableAttackTarget::SelectTarget);
  type.Operation("DeselectTarget", &SelectableAttackTarget::DeselectTarget);
  type.Operation("SetMark", &SelectableAttackTarget::SetMark);
  type.Operation("HideMark", &SelectableAttackTarget::HideMark);
}

// --- AttackTargetHighlight ---
void AttackTargetHighlight::OnStart() {
  Target->ChangeSelectionEvent.Add(this, &AttackTargetHighlight::OnChangeSelection);
  Target->ChangeMarkedEvent.Add(this, &AttackTargetHighlight::OnChangeMarked);
  OnChangeSelection(Target->IsSelected);
  OnChangeMarked(Target->IsMarked);
}

void AttackTargetHighlight::OnChangeSelection(bool isSelected) {
  if (Selection) Selection->SetActive(isSelected);
}

void AttackTargetHighlight::OnChangeMarked(bool isMarked) {
  if (Mark) Mark->SetActive(isMarked);
}

void AttackTargetHighlight::Describe(Type<AttackTargetHighlight>& type) {
  type.Field("Target", &AttackTargetHighlight::Target);
  type.Field("Selection", &AttackTargetHighlight::Selection);
  type.Field("Mark", &AttackTargetHighlight::Mark);
}
