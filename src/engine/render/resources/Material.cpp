/*
 * Answers what a surface looks like from its own values first and from its shader's defaults after
 * that. The getters for numbers go through Find and use the caller's fallback only when neither
 * has the property. OnLoaded checks the names in a loaded material against its shader.
 */
#include "engine/render/resources/Material.h"

#include <algorithm>

#include "engine/data/Problems.h"

namespace engine {

std::unique_ptr<Material> Material::Create(engine::Shader* shader) {
  auto material = std::make_unique<Material>();
  TypeInfo::SetType(*material, Types::Of<Material>());
  material->Shader = shader;
  return material;
}

// Members are copied one by one, so a new field has to be added here as well as in Describe. The
// copy keeps the Key of its source, and shares the shader.
std::unique_ptr<Material> Material::Clone() const {
  std::unique_ptr<Material> copy = Create(Shader.Get());
  copy->Key = Key;
  copy->DoubleSided = DoubleSided;
  copy->Instancing = Instancing;
  copy->DrawnFirst = DrawnFirst;
  copy->Values = Values;
  copy->_keywords = _keywords;
  return copy;
}

// The result points into Values or into the shader, so it is to be read at once and not kept.
const PropertyBlock::Entry* Material::Find(PropertyId id) const {
  if (const PropertyBlock::Entry* own = Values.Find(id)) return own;
  const engine::Shader* shader = Shader.Get();
  const Shader::Property* property = shader ? shader->FindProperty(id) : nullptr;
  return property ? &property->Value : nullptr;
}

float Material::GetFloat(PropertyId id, float fallback) const {
  const PropertyBlock::Entry* entry = Find(id);
  return entry ? entry->Value.m[0] : fallback;
}

Vec4 Material::GetVector(PropertyId id, Vec4 fallback) const {
  const PropertyBlock::Entry* entry = Find(id);
  return entry ? Vec4{entry->Value.m[0], entry->Value.m[1], entry->Value.m[2], entry->Value.m[3]} : fallback;
}

Color Material::GetColor(PropertyId id, Color fallback) const {
  Vec4 value = GetVector(id, {fallback.r, fallback.g, fallback.b, fallback.a});
  return {value.x, value.y, value.z, value.w};
}

void Material::EnableKeyword(std::string_view keyword) {
  // Keeps a keyword from being listed twice.
  if (!IsKeywordEnabled(keyword)) _keywords.emplace_back(keyword);
}

// Takes out every equal entry, so a keyword that the data lists twice is gone as well.
void Material::DisableKeyword(std::string_view keyword) { std::erase(_keywords, keyword); }

bool Material::IsKeywordEnabled(std::string_view keyword) const {
  return std::find(_keywords.begin(), _keywords.end(), keyword) != _keywords.end();
}

// Only reports unknown names: values and keywords stay as they were loaded. Without a shader there
// is nothing to compare with.
void Material::OnLoaded() {
  const engine::Shader* shader = Shader.Get();
  if (!shader) return;
  Problems problems(format("content/data/{}.json", Key));
  std::vector<std::string_view> known;
  for (const engine::Shader::Property& property : shader->Properties()) known.push_back(property.Value.Id.Name());
  for (const PropertyBlock::Entry& entry : Values.Entries())
    if (!shader->FindProperty(entry.Id))
      problems.AddUnknown(0, format("the shader \"{}\" has no property {}", shader->Key, entry.Id.Name()),
                          entry.Id.Name(), known);
  // From here on the list holds keywords in place of property names.
  known.assign(shader->Keywords().begin(), shader->Keywords().end());
  for (const std::string& keyword : _keywords)
    if (std::find(known.begin(), known.end(), keyword) == known.end())
      problems.AddUnknown(0, format("the shader \"{}\" has no keyword {}", shader->Key, keyword), keyword, known);
}

void Material::Describe(Type<Material>& type) {
  type.Base<DataAsset>();
  type.Field("Shader", &Material::Shader);
  type.Field("Keywords", &Material::_keywords);
  type.Field("DoubleSided", &Material::DoubleSided);
  type.Field("Instancing", &Material::Instancing);
  type.Field("DrawnFirst", &Material::DrawnFirst);
  type.Field("Values", &Material::Values);
}

}  // namespace engine
