/*
 * Keeps the state of each place and finds a place for a unit that looks for one. Enabled points
 * stand in one static list, sorted by Order, from which GetPoint draws. A unit then calls Take,
 * Use, EndUsing and finally Free; being free and being used are separate flags, so a point that is
 * no longer used stays taken until Free.
 */
#include "progression/population/PopulationPoint.h"

#include <algorithm>

namespace BasePopulation {

void PopulationPoint::OnEnable() { PopulationManager::AddPoint(this); }
void PopulationPoint::OnDisable() { PopulationManager::RemovePoint(this); }

void PopulationPoint::Take() {
  // The flag changes before the event here and in the methods below, so listeners see the new
  // state.
  _isFree = false;
  TakeEvent.Raise();
}

void PopulationPoint::Use(PopulationUnit*) {
  _isUsing = true;
  StartUsingEvent.Raise();
}

void PopulationPoint::EndUsing() {
  _isUsing = false;
  EndUsingEvent.Raise();
}

void PopulationPoint::Free() {
  _isFree = true;
  FreeEvent.Raise();
}

void PopulationPoint::Describe(Type<PopulationPoint>& type) {
  using Me = PopulationPoint;
  type.Field("Order", &Me::Order);
  type.Field("UserType", &Me::UserType);
  type.Field("UnitState", &Me::UnitState);
  type.Field("StayTime", &Me::StayTime);
  type.Field("ControllFromPoint", &Me::ControllFromPoint);
  type.Field("TakeEvent", &Me::TakeEvent);
  type.Field("FreeEvent", &Me::FreeEvent);
  type.Field("StartUsingEvent", &Me::StartUsingEvent);
  type.Field("EndUsingEvent", &Me::EndUsingEvent);
}

PopulationManager* PopulationManager::Instance() {
  static Ref<PopulationManager> found;
  if (!found) found = Scenes::FindFirst<PopulationManager>();
  return found.Get();
}

void PopulationManager::AddPoint(PopulationPoint* point) {
  // Inserts before the first lower Order, so equals keep their order of arrival: a 3 added to 5,
  // 3, 1 goes before the 1.
  auto lower = std::ranges::find_if(PopulationPoints, [&](auto other) { return other->Order < point->Order; });
  PopulationPoints.emplace(lower, point);
}

void PopulationManager::RemovePoint(PopulationPoint* point) {
  std::erase(PopulationPoints, Ref<PopulationPoint>(point));
}

bool PopulationManager::GetPoint(PopulationType type, Ref<PopulationPoint>& point, const PopulationPoint* exPoint) {
  static std::vector<PopulationPoint*> best;  // keeps its room
  best.clear();
  for (Ref<PopulationPoint> candidate : PopulationPoints) {
    // The point must accept every bit of type: a Solder (2) fits a UserType of 6, but a unit of
    // type 6 doesn't fit a UserType of 2. None (0) fits everywhere.
    if (!candidate->IsFree() || (int(candidate->UserType) & int(type)) != int(type)) continue;
    if (!best.empty() && candidate->Order > best[0]->Order) best.clear();
    if (best.empty() || candidate->Order == best[0]->Order) best.push_back(candidate.Get());
  }
  // A null exPoint removes nothing, and at least one candidate is left.
  if (best.size() > 1) std::erase(best, exPoint);
  point = best.empty() ? nullptr : best[size_t(Random::Range(0, int(best.size())))];
  return !best.empty();
}

}  // namespace BasePopulation
