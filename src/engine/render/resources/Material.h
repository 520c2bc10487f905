#pragma once

#include "engine/render/resources/Shader.h"

namespace engine {

// How a surface looks: a shader and the values of its properties. One material is shared by all that show it; a
// renderer can have its own copy (Renderer::OwnMaterial) or override single values without one (Renderer::SetBlock).
//
// content/data/materials/glass.json:
//   { "type": "Material", "Shader": "lit-transparent", "Values": { "_BaseColor": "#20304080", "_Roughness": 0.1 } }
// A model's own materials are made from its file; one that is called like a file in content/data/materials is replaced
// by it.
class Material : public DataAsset {
 public:
  Ref<engine::Shader> Shader;
  bool DoubleSided = false;
  bool Instancing = true;  // whether many equal things may be drawn at once
  // Of what one sees through. For what lies on solid things, like a bullet's hole, or is too small for its order to
  // show: many of them need no more than one draw.
  bool DrawnFirst = false;

  static std::unique_ptr<Material> Create(engine::Shader* shader);
  std::unique_ptr<Material> Clone() const;

  // Its own value, or the shader's default, or the fallback.
  bool HasProperty(PropertyId id) const { return Find(id) != nullptr; }
  float GetFloat(PropertyId id, float fallback = 0) const;
  Vec4 GetVector(PropertyId id, Vec4 fallback = {}) const;
  Color GetColor(PropertyId id, Color fallback = Color::White) const;
  Texture* GetTexture(PropertyId id) const { return Values.GetTexture(id); }
  template <class T>
  void Set(PropertyId id, const T& value) {
    Values.Set(id, value);
  }
  PropertyBlock Values;  // what differs from the shader's defaults

  void EnableKeyword(std::string_view keyword);
  void DisableKeyword(std::string_view keyword);
  bool IsKeywordEnabled(std::string_view keyword) const;

  void OnLoaded() override;
  static void Describe(Type<Material>& type);

 private:
  friend class Gpu;
  const PropertyBlock::Entry* Find(PropertyId id) const;
  std::vector<std::string> _keywords;
};

}  // namespace engine
