/*
 * Registers the cover's settings and events under their names; OwnerPoint is left out, since the
 * WayPoint that adopts the cover sets it through Init when it is created.
 */
#include "characters/covers/Shelter.h"

void Shelter::Describe(engine::Type<Shelter>& type) {
  type.Field("Type", &Shelter::Type);
  type.Field("Direction", &Shelter::Direction);
  type.Field("AttachActorTransform", &Shelter::AttachActorTransform);
  type.Field("DisableMotion", &Shelter::DisableMotion);
  type.Field("Stand", &Shelter::Stand);
  type.Field("BlockDamage", &Shelter::BlockDamage);
  type.Field("CameraConfig", &Shelter::CameraConfig);
  type.Field("EnterEvent", &Shelter::EnterEvent);
  type.Field("ExitEvent", &Shelter::ExitEvent);
  type.Field("ConsumeShootAction", &Shelter::ConsumeShootAction);
  type.Field("ShootActionEvent", &Shelter::ShootActionEvent);
}
