/*
 * An object's ID, active flag, pose and the texts of its listed components become one JSON record
 * here, and such a record is applied to it again. Creation enters the entity in EntitySerializer's
 * list and destruction takes it out. The serializer calls GetData when it collects a level and
 * SetData when it restores one.
 */
#include "missions/scenesave/Entity.h"

#include <random>

#include "engine/data/Records.h"
#include "missions/scenesave/EntitySerializer.h"
#include "missions/scenesave/ISerializeSave.h"

// Null when the component doesn't implement the interface, so callers must check.
static ISerializeSave* SaverOf(Ref<Component> component) { return dynamic_cast<ISerializeSave*>(component.Get()); }

void Entity::OnCreate() { EntitySerializer::AddEntity(this); }
void Entity::OnDestroy() { EntitySerializer::RemoveEntity(this); }
Entity* Entity::GetEntityByID(std::string_view id) { return EntitySerializer::GetEntityByID(id); }

std::string Entity::GetData() const {
  const Vec3 at = Self()->Position();
  const Quat turn = Self()->Rotation();
  // Filled by position, so this must follow the order of the fields in BasicData.
  BasicData data{"", ID, Self()->ActiveSelf(), {at.x, at.y, at.z}, {turn.x, turn.y, turn.z, turn.w}, {}};
  for (Ref<Component> component : SerializableComponents) {
    const ISerializeSave* saver = SaverOf(component);
    // The empty text holds the place of a component that can't save, so that those after it keep
    // their index.
    data.CmpsData.push_back(saver ? saver->GetSaveData() : "");
  }
  return engine::ToJson(data, {.PointZero = true});
}

void Entity::SetData(const BasicData& data) {
  // Set before the components get their texts, so that their SetSaveData can already rely on it
  // and on the ID.
  IsLoaded = true;
  ID = data.ID;
  if (SaveTransform)
    Self()->SetPose({data.Pos.x, data.Pos.y, data.Pos.z}, Quat{data.Rot.x, data.Rot.y, data.Rot.z, data.Rot.w});
  // Switching it on wakes its components, which must have their state by then.
  for (size_t i = 0; i < std::min(data.CmpsData.size(), SerializableComponents.size()); ++i) {
    // Texts and components pair up by index as far as both lists reach: of three texts for two
    // components, the third is dropped. Reordering the list would hand old texts to the wrong
    // components.
    ISerializeSave* saver = SaverOf(SerializableComponents[i]);
    if (!saver) {
      Log::Info(format("Load error: Interface ISaveSerialized not exist: Entity Name = {} ID = {} Component Index = {}",
                       Self()->Name, ID, i));
      continue;
    }
    try {
      saver->SetSaveData(data.CmpsData[i]);
    } catch (const std::exception& error) {
      Log::Error(format("SET SAVE DATA ERROR {}", error.what()), this);
    }
  }
  if (SaveActive) Self()->SetActive(data.Active);
}

void Entity::SetNewGUID() {
  std::random_device chance;
  // A new ID cuts the object off from records saved under the old one, since Load matches by ID.
  // Only the x places are drawn; the fixed 4 and a give the form of a random, version 4 GUID.
  ID = "xxxxxxxx-xxxx-4xxx-axxx-xxxxxxxxxxxx";
  for (char& digit : ID)
    if (digit == 'x') digit = "0123456789abcdef"[chance() % 16];
  Log::Info(ID, this);
}

void Entity::BasicData::Position::Describe(Type<Position>& type) {
  using Me = Position;
  type.Field("x", &Me::x);
  type.Field("y", &Me::y);
  type.Field("z", &Me::z);
}

void Entity::BasicData::Rotation::Describe(Type<Rotation>& type) {
  using Me = Rotation;
  type.Field("x", &Me::x);
  type.Field("y", &Me::y);
  type.Field("z", &Me::z);
  type.Field("w", &Me::w);
}

void Entity::BasicData::Describe(Type<BasicData>& type) {
  using Me = BasicData;
  // Stored records use these names, so renaming one loses what was saved under it.
  type.Field("PrefabGUID", &Me::PrefabGUID);
  type.Field("ID", &Me::ID);
  type.Field("Active", &Me::Active);
  type.Field("Pos", &Me::Pos);
  type.Field("Rot", &Me::Rot);
  type.Field("CmpsData", &Me::CmpsData);
}

void Entity::Describe(Type<Entity>& type) {
  using Me = Entity;
  type.Field("ID", &Me::ID);
  type.Field("SaveTransform", &Me::SaveTransform);
  type.Field("SaveActive", &Me::SaveActive);
  type.Field("SerializableComponents", &Me::SerializableComponents);
  type.Operation("SetNewGUID", &Me::SetNewGUID);
}
