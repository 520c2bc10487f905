/*
 * Runs conversations between pairs of units and decides which point may hold the next one.
 * ScheduleIE draws a point from _bag, listens to its DialogEndEvent and sets it Active, which lets
 * units take it. The second arrival starts TalkIE; End then closes the point and raises the event,
 * and OnDialogEnd clears _active so that ScheduleIE can go on.
 */
#include "progression/population/DialogPoint.h"

#include "engine/animation/Animator.h"

namespace BasePopulation {

constexpr float TurnToSpeak = 5;  // seconds

void DialogPoint::OnEnable() {
  PopulationPoint::OnEnable();
  DialogsController::AddPoint(this);
}

void DialogPoint::OnDisable() {
  PopulationPoint::OnDisable();
  DialogsController::RemovePoint(this);
  StopAllRoutines();
  if (Active) End();  // or no other would ever be opened
}

// The first taker is only counted, so the point stays free for a second one. The second call finds
// the count at 1 and closes it through the base.
void DialogPoint::Take() {
  if (_takeCount++ == 1) PopulationPoint::Take();
}

void DialogPoint::Use(PopulationUnit* unit) {
  if (++_userCount == 1) Unit1 = unit;
  if (_userCount != 2) return;
  Unit2 = unit;
  // Set only now: a first arrival waits in NavMeshUnit::LiveIE until IsUsing turns true.
  _isUsing = true;
  StartRoutine(TalkIE());
}

Routine DialogPoint::TalkIE() {
  // With TalkRepeat 2 that is 2 rounds of 2 turns of 5 seconds, so 20 seconds. A missing speaker's
  // turn takes no time.
  for (int round = 0; round < TalkRepeat; ++round) {
    co_await SpeakIE(Unit1);
    co_await SpeakIE(Unit2);
  }
  co_await Seconds(0.1f);
  End();
}

Routine DialogPoint::SpeakIE(Ref<PopulationUnit> speaker) {
  if (!speaker) co_return;
  speaker->GetAnimator->SetFloat("TalkIndex", float(Random::Range(0, TalkAnimCount)));
  speaker->SetAnimState(UnitStates::Talk);
  co_await Seconds(TurnToSpeak);
  if (speaker) speaker->SetAnimState(UnitStates::Idle);
}

void DialogPoint::End() {
  // Goes first, so that IsFree stays false although Free sets _isFree again below.
  Active = false;
  EndUsing();
  _userCount = _takeCount = 0;
  PopulationPoint::Free();
  DialogEndEvent.Raise();
  Unit1 = Unit2 = nullptr;
}

void DialogPoint::Describe(Type<DialogPoint>& type) {
  using Me = DialogPoint;
  type.Base<PopulationPoint>();
  type.Field("Active", &Me::Active);
  type.Field("TalkRepeat", &Me::TalkRepeat);
  type.Field("TalkAnimCount", &Me::TalkAnimCount);
  type.Field("StayPoint1", &Me::StayPoint1);
  type.Field("StayPoint2", &Me::StayPoint2);
  type.Field("DialogEndEvent", &Me::DialogEndEvent);
}

}  // namespace BasePopulation

DialogsController* DialogsController::Instance() {
  if (!_instance) _instance = Scenes::FindFirst<DialogsController>();
  return _instance.Get();
}

void DialogsController::AddPoint(DialogPoint* point) {
  point->Active = false;
  AllDialogsPoints.emplace_back(point);
  if (DialogsController* controller = Instance()) controller->_bag.emplace_back(point);
  else Log::Error("A dialog point needs a DialogsController in its scene", point);
}

void DialogsController::RemovePoint(DialogPoint* point) {
  std::erase(AllDialogsPoints, Ref<DialogPoint>(point));
  // Uses _instance as it is, so that a removal never searches the scene.
  if (_instance) std::erase(_instance->_bag, Ref<DialogPoint>(point));
}

Routine DialogsController::ScheduleIE() {
  for (;;) {
    co_await Until([this] { return !_active; });
    co_await Seconds(float(TimeToNextDialog));
    // A new round begins with all enabled points, so the last one of the old round may come first
    // in it.
    if (_bag.empty()) _bag = AllDialogsPoints;
    if (_bag.empty()) continue;
    const auto drawn = _bag.begin() + Random::Range(0, int(_bag.size()));
    _active = *drawn;
    _bag.erase(drawn);
    _active->DialogEndEvent.Add(this, &DialogsController::OnDialogEnd);
    _active->Active = true;
  }
}

void DialogsController::OnDialogEnd() {
  // Unsubscribes as well, or a point drawn again would call this twice.
  std::exchange(_active, {})->DialogEndEvent.Remove(this, &DialogsController::OnDialogEnd);
}

void DialogsController::Describe(Type<DialogsController>& type) {
  type.Field("TimeToNextDialog", &DialogsController::TimeToNextDialog);
}
