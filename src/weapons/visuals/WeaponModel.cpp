/*
 * Refits a weapon's parts to another model, matching them by name among the direct children of To.
 * A name that the weapon or From lacks is skipped.
 */
#include "weapons/visuals/WeaponModel.h"

#include "engine/render/renderers/MeshRenderer.h"

using engine::MeshRenderer;

void WeaponModel::OnValidate() {
  Ref<Object> model = std::exchange(To, nullptr);  // copies come with it done
  if (!model) return;
  for (const Object* wanted : model->Children()) {
    Object *part = Self()->Find(wanted->Name), *before = From->Find(wanted->Name);
    if (!part || !before) continue;
    // Keeps the weapon's own offset: a part at 5, with 3 in From and 4 in To, goes to 6.
    part->SetLocalPosition(part->LocalPosition() - before->LocalPosition() + wanted->LocalPosition());
    auto* shown = part->Get<MeshRenderer>();
    const auto* look = wanted->Get<MeshRenderer>();
    if (!shown || !look) continue;
    shown->Mesh = look->Mesh;
    shown->Materials = look->Materials;
  }
}

void WeaponModel::Describe(Type<WeaponModel>& type) {
  type.Field("From", &WeaponModel::From);
  type.Field("To", &WeaponModel::To);
}
