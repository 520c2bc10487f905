/*
 * Lets a unit's animation drive the handling of an object. Use starts ResearchIE, which listens to
 * the animator's events and plays UnitState. The events move ResearchObject between hand and
 * stand, and "End" lets the routine finish through End. EndUsing then releases the unit, which
 * waits for it in NavMeshUnit::LiveIE.
 */
#include "progression/population/ResearchPoint.h"

#include "characters/animation/AnimatorEventsListener.h"
#include "items/carried/Item.h"

namespace BasePopulation {

void ResearchPoint::Use(PopulationUnit* unit) {
  PopulationPoint::Use(unit);
  _user = unit;
  // The animator's object has to carry this listener, as ResearchIE subscribes to it at once.
  _events = unit->GetAnimator->Get<AnimatorEventsListener>();
  _researchEnd = false;
  StartRoutine(ResearchIE());
}

Routine ResearchPoint::ResearchIE() {
  _events->Event.Add(this, &ResearchPoint::OnAnimationEvent);
  _user->SetAnimState(UnitState);
  co_await Until([this] { return _researchEnd || !_user; });
  End();
}

void ResearchPoint::OnAnimationEvent(const std::string& key) {
  if (key == "Take") {
    ResearchObject->SetParent(
        (UsageHand == HandType::Right ? _user->RightHandConnector : _user->LeftHandConnector)->Self(), false);
    // "End" only sets a flag, so the routine unsubscribes later and not while the event is being
    // raised.
    ItemConnectPoint::Align(ResearchObject.Get(), ItemConnectPoint::Of(ResearchObject.Get()));
  } else if (key == "Down") PutDown();
  else if (key == "End") _researchEnd = true;
}

void ResearchPoint::PutDown() {
  ResearchObject->SetParent(ResearchObjectPoint.Get(), false);
  ResearchObject->SetLocal({{}, Quat::Identity, ResearchObject->LocalScale()});
}

void ResearchPoint::End() {
  if (Ref<PopulationUnit> user = std::exchange(_user, {})) user->SetAnimState(UnitStates::Idle);
  if (_events) _events->Event.Remove(this, &ResearchPoint::OnAnimationEvent);
  _researchEnd = false;
  // Comes last: the unit may leave as soon as IsUsing is false.
  EndUsing();
}

void ResearchPoint::OnDisable() {
  PopulationPoint::OnDisable();
  StopAllRoutines();
  if (!_isUsing) return;
  // "Down" can no longer arrive, so the object goes back here.
  if (ResearchObject && ResearchObjectPoint) PutDown();
  End();
}

void ResearchPoint::Describe(Type<ResearchPoint>& type) {
  using Me = ResearchPoint;
  type.Base<PopulationPoint>();
  type.Field("ResearchObject", &Me::ResearchObject);
  type.Field("ResearchObjectPoint", &Me::ResearchObjectPoint);
  type.Field("UsageHand", &Me::UsageHand);
}

}  // namespace BasePopulation
