/*
 * Instantiates the template under an inactive staging object, writes the navigation result into
 * the copy, then hands it to its real parent and switches it on there.
 */
#include "teammatch/fighter/PVPRuntimeWaypoint.h"

#include "teammatch/fighter/PVPPlayerController.h"

WayPoint* PVPRuntimeWaypoint::Create(const WayPoint* prefab, const PVPNavigationResult& result, Object* parent) {
  Object* staging = Object::Create("PVP Waypoint Staging");
  staging->SetActive(false);
  const engine::Pose pose = result.GetPlacementPose();
  Object* copy = Object::Instantiate(prefab->Self(), pose.Position, pose.Rotation, staging);
  // Switched off in its own right too, or leaving the staging object for an active parent would
  // wake it early.
  copy->SetActive(false);
  copy->Add<PVPRuntimeWaypoint>();
  copy->SetLocalScale(result.PointScale);
  WayPoint* point = copy->Get<WayPoint>();
  point->Type = result.PointType;
  if (Shelter* shelter = copy->GetInChildren<Shelter>(true)) {
    point->ChildShelter = shelter;
    // A result without a shelter turns the template's into an Empty one.
    shelter->Type = result.HasShelter ? result.ShelterType : Shelter::ShelterType::Empty;
    shelter->Direction = result.ShelterDirection;
    shelter->AttachActorTransform = result.AttachActorTransform;
    shelter->BlockDamage = result.BlockDamage;
  }
  copy->SetParent(parent);
  copy->SetActive(true);
  Object::Destroy(staging);
  return point;
}
