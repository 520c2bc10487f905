/*
 * Builds a template from a model: a tree of objects, with a renderer and its materials on those
 * whose nodes show a shape. MakeModel takes two passes over the nodes, first making the objects
 * under their parents, then adding the renderers, so that the whole tree stands before a skinned
 * one is bound to its root. Materials come from MaterialOf, which shares equal ones between models
 * for as long as the program runs.
 */
#include <cmath>
#include <map>

#include "engine/data/ModelFile.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/render/resources/Loaders.h"
#include "engine/scene/Lifecycle.h"

namespace engine {

namespace {

// From linear light to the sRGB curve, since a PropertyBlock holds colours as sRGB. A component of
// 0.5 becomes about 0.735; below 0.0031308 the curve is a straight line. Alpha is no colour and
// passes unchanged.
Color ToSrgb(Color c) {
  auto part = [](float value) {
    return value <= 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
  };
  return {part(c.r), part(c.g), part(c.b), c.a};
}

// One material for all models that have one of this name with these values. content/data/materials can replace it by
// name.
Material* MaterialOf(const std::string& model, const ModelFile::Material& from) {
  // Owns the materials and never drops one, so the pointers that are given out stay valid. One
  // name can stand here several times, with different values.
  static std::multimap<std::string, std::unique_ptr<Material>> made;
  std::string key = format("materials/{}", from.Name);
  if (Assets::Exists(IdOf<Material>(), key)) return Assets::Load<Material>(key);
  std::unique_ptr<Material> material = Material::Create(Shader::Find(from.Transparent ? "lit-transparent" : "lit"));
  material->Key = format("{}:{}", model, from.Name);
  material->DoubleSided = from.DoubleSided;
  material->Set("_BaseColor", ToSrgb(from.Base));
  material->Set("_Roughness", from.Roughness);
  if (from.Metallic != 0) material->Set("_Metallic", from.Metallic);
  if (from.Emission.r + from.Emission.g + from.Emission.b > 0) {
    material->Set("_EmissionColor", ToSrgb(from.Emission));
    material->EnableKeyword("_EMISSION");
  }
  if (!from.Texture.empty()) material->Set("_BaseMap", Assets::Load<Texture>(from.Texture));
  // The new material serves as the pattern for the search and is dropped when an equal one is
  // known; that one keeps the Key of the model that came first. Keywords need no comparing, as
  // _EMISSION is on exactly when the values hold _EmissionColor.
  auto [first, last] = made.equal_range(from.Name);
  for (; first != last; ++first) {
    const Material& known = *first->second;
    if (known.Shader == material->Shader && known.DoubleSided == material->DoubleSided &&
        known.Values == material->Values)
      return first->second.get();
  }
  return made.emplace(from.Name, std::move(material))->second.get();
}

}  // namespace

// The nodes as objects. Where the file has one topmost node, that is the template's root.
Referable* Loaders::MakeModel(const std::string& key, const std::filesystem::path&) {
  // "models/props/crate" gives "props/crate"; a key without a slash stays whole, because npos + 1
  // is 0.
  std::string name = key.substr(key.find('/') + 1);
  std::shared_ptr<const ModelFile> model = ModelFile::Load(name);
  if (!model) return nullptr;  // it has said why
  std::vector<Object*> objects;
  for (const ModelFile::Node& node : model->Nodes) {
    // A parent has to come before its children in Nodes, as it is looked up among the objects made
    // so far. A topmost node is named after the model, "crate" for "props/crate", and not after
    // itself.
    Object* object = node.Parent < 0 ? Lifecycle::Make(name.substr(name.rfind('/') + 1), nullptr, nullptr)
                                     : Object::Create(node.Name, objects[size_t(node.Parent)]);
    object->SetLocal(node.Local);
    objects.push_back(object);
  }
  for (size_t i = 0; i < objects.size(); ++i) {
    const ModelFile::Node& node = model->Nodes[i];
    if (node.Meshes.empty()) continue;
    Mesh* mesh = Mesh::Of(name, node.Name);
    Renderer* renderer;
    // Bones, or Shapes in the first part, call for the skinned renderer; all else gets the plain
    // one.
    if (mesh->Bones().empty() && mesh->Parts()[0]->Shapes.empty()) {
      auto* plain = objects[i]->Add<MeshRenderer>();
      plain->Mesh = mesh;
      renderer = plain;
    } else {
      auto* skinned = objects[i]->Add<SkinnedMeshRenderer>();
      skinned->Mesh = mesh;
      skinned->Bind(objects[0]);
      renderer = skinned;
    }
    // One material for each part in the order of the parts, so that equal positions belong
    // together.
    for (const ModelFile::Mesh* part : mesh->Parts())
      renderer->Materials.push_back(MaterialOf(name, model->Materials[size_t(part->Material)]));
  }
  return objects[0];
}

// Cuts the key just as MakeModel does, so that both ask for the same file; the result isn't kept
// here.
void Loaders::PrepareModel(const std::string& key) { ModelFile::Load(key.substr(key.find('/') + 1)); }

}  // namespace engine
