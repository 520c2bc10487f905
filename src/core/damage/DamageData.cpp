/*
 * Turns a hit into text for logs and lists its fields by name for the engine's data.
 */
#include "core/damage/DamageData.h"

std::string DamageData::ToString() const {
  auto number = [](float value) { return engine::Shortest(value); };
  auto vector = [&](Vec3 v) { return format("({}, {}, {})", number(v.x), number(v.y), number(v.z)); };
  // The text leaves out DamagedObject, Phase, DestructionTier, IsHeadshot, ByGrenade and
  // SourceTag. HitObject may be null and then shows as "null"; the label hittedObject stands for
  // that field.
  return format("type:{}\nvalue:{}\ndirection:{}\npoint:{}\nnormal:{}\nimpulse:{}\ndistance:{}\nhittedObject:{}",
                Type.Key, number(Value), vector(Direction), vector(Point), vector(Normal), number(Impulse),
                number(Distance), HitObject ? HitObject->Path() : "null");
}

// engine:: is needed here, as the member Type hides the template of that name inside this struct.
void DamageData::Describe(engine::Type<DamageData>& type) {
  type.Field("Type", &DamageData::Type);
  type.Field("Value", &DamageData::Value);
  type.Field("Direction", &DamageData::Direction);
  type.Field("Point", &DamageData::Point);
  type.Field("Normal", &DamageData::Normal);
  type.Field("Impulse", &DamageData::Impulse);
  type.Field("Distance", &DamageData::Distance);
  type.Field("DamagedObject", &DamageData::DamagedObject);
  type.Field("HitObject", &DamageData::HitObject);
  type.Field("Phase", &DamageData::Phase);
  type.Field("DestructionTier", &DamageData::DestructionTier);
  type.Field("IsHeadshot", &DamageData::IsHeadshot);
  type.Field("ByGrenade", &DamageData::ByGrenade);
  type.Field("SourceTag", &DamageData::SourceTag);
}
