/*
 * Makes meshes out of parts, either from a model file or from geometry built in code. Each way
 * ends in SetParts, which holds on to the parts' owner, joins their boxes and merges their bones
 * into one list. Of keeps what it makes from files, while Create, Combine and Blended give the
 * caller a mesh of its own. Those three pass through Complete, which works out the boxes and any
 * missing normals.
 */
#include "engine/render/resources/Mesh.h"

#include <algorithm>
#include <map>

#include "engine/render/pipeline/Gpu.h"
#include "engine/render/resources/Loaders.h"

namespace engine {

namespace {

// Normals are made only if no vertex has one; a single given normal leaves all as they are. Each
// triangle adds its cross product, whose length is twice its area, so large triangles count for
// more. A vertex without a usable sum points up.
void Complete(ModelFile::Mesh& part) {
  Vec3 low{1e30f, 1e30f, 1e30f}, high = -low;
  bool flat = true;
  for (const ModelFile::Vertex& vertex : part.Vertices) {
    const Vec3& at = vertex.Position;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
    flat = flat && vertex.Normal == Vec3();
  }
  part.Box = part.Vertices.empty() ? Bounds() : Bounds::Of(low, high);
  if (!flat) return;
  for (size_t i = 0; i + 2 < part.Indices.size(); i += 3) {
    ModelFile::Vertex* corners[3];
    for (size_t k = 0; k < 3; ++k) corners[k] = &part.Vertices.at(part.Indices[i + k]);
    Vec3 normal = Cross(corners[1]->Position - corners[0]->Position, corners[2]->Position - corners[0]->Position);
    for (ModelFile::Vertex* corner : corners) corner->Normal += normal;
  }
  for (ModelFile::Vertex& vertex : part.Vertices) {
    float length = vertex.Normal.Length();
    vertex.Normal = length > 0 ? vertex.Normal / length : Vec3::Up;
  }
}

}  // namespace

Mesh::~Mesh() { Gpu::Forget(*this); }

// The parts are bare pointers into what owner holds, so _owner has to live as long as they do.
// Bones and their numbers are appended, so this is called once for each mesh. Only parts without
// bones may come with a null skeleton.
void Mesh::SetParts(std::vector<const ModelFile::Mesh*> parts, std::shared_ptr<const void> owner,
                    const ModelFile* skeleton) {
  _owner = std::move(owner);
  _parts = std::move(parts);
  for (const ModelFile::Mesh* part : _parts) {
    _bounds = part == _parts[0] ? part->Box : _bounds.Around(part->Box);
    std::vector<uint8_t>& numbers = _boneNumbers.emplace_back();
    for (const ModelFile::Bone& bone : part->Bones) {
      const std::string& name = skeleton->Nodes[size_t(bone.Node)].Name;
      auto known = std::find_if(_bones.begin(), _bones.end(), [&](const Bone& other) { return other.Name == name; });
      // Maps a part's own bone numbers to the mesh's list. Parts with Hips, Spine and with Spine,
      // Head give Hips, Spine, Head and the numbers 0, 1 and 1, 2. An unknown bone gets the list's
      // size, which is its place once it is added below. Numbers are bytes, so a mesh can tell 256
      // bones apart.
      numbers.push_back(uint8_t(known - _bones.begin()));
      if (known == _bones.end()) _bones.push_back({name, bone.Inverse});
    }
  }
}

Mesh* Mesh::Of(std::string_view key, std::string_view node) {
  static std::map<std::string, std::unique_ptr<Mesh>, std::less<>> made;
  std::string name = format("{}:{}", key, node);
  auto found = made.find(name);
  if (found != made.end()) return found->second.get();
  std::shared_ptr<const ModelFile> model = ModelFile::Load(key);
  int number = model ? model->FindNode(node) : -1;
  // A failure is not remembered, so the next call looks again.
  if (number < 0 || model->Nodes[size_t(number)].Meshes.empty()) return nullptr;
  auto mesh = std::make_unique<Mesh>();
  TypeInfo::SetType(*mesh, Types::Of<Mesh>());
  mesh->Key = name;
  std::vector<const ModelFile::Mesh*> parts;
  for (int part : model->Nodes[size_t(number)].Meshes) parts.push_back(&model->Meshes[size_t(part)]);
  mesh->SetParts(std::move(parts), model, model.get());
  // The map owns the mesh until the program ends, which is why a bare pointer can be given out.
  return (made[name] = std::move(mesh)).get();
}

std::unique_ptr<Mesh> Mesh::Create(std::vector<ModelFile::Mesh> parts) {
  auto mesh = std::make_unique<Mesh>();
  TypeInfo::SetType(*mesh, Types::Of<Mesh>());
  // The vector has its final size before pointers into it are taken; growing it later would leave
  // them dangling.
  auto own = std::make_shared<std::vector<ModelFile::Mesh>>(std::move(parts));
  std::vector<const ModelFile::Mesh*> pointers;
  for (ModelFile::Mesh& part : *own) {
    Complete(part);
    // There is no skeleton here to look up names in; Blended puts its bone tables back afterwards.
    part.Bones.clear();
    pointers.push_back(&part);
  }
  mesh->SetParts(std::move(pointers), own, nullptr);
  return mesh;
}

std::unique_ptr<Mesh> Mesh::Create(std::vector<Vec3> points, std::vector<uint32_t> indices) {
  std::vector<ModelFile::Mesh> parts(1);
  parts[0].Indices = std::move(indices);
  // Normals are left at zero so that Complete makes them.
  for (Vec3 point : points) parts[0].Vertices.push_back({.Position = point, .Normal = {}, .Uv = {}, .Shade = {}});
  return Create(std::move(parts));
}

std::unique_ptr<Mesh> Mesh::Combine(std::span<const Placed> meshes) {
  std::vector<ModelFile::Mesh> whole(1);
  for (const Placed& placed : meshes) {
    const Mat4& place = placed.Place;
    Vec3 x = place.Direction(Vec3::Right), y = place.Direction(Vec3::Up), z = place.Direction(Vec3::Forward);
    // Scaling x by 2 gives factors of 1, 2 and 2, so the normal (1, 1, 0) becomes (1, 2, 0) before
    // it is normalized and still stands upright on the stretched surface.
    Vec3 acrossX = Cross(y, z), acrossY = Cross(z, x), acrossZ = Cross(x, y);  // what turns normals, scales included
    // A negative result means the placement mirrors. The normals are then turned round, and two
    // corners of each triangle are swapped below to keep its front outside.
    float side = Dot(x, acrossX) < 0 ? -1.f : 1.f;
    for (const ModelFile::Mesh* part : placed.Shape->Parts()) {
      // All parts end up in one, so their indices move up by the vertices already there.
      uint32_t first = uint32_t(whole[0].Vertices.size());
      for (ModelFile::Vertex vertex : part->Vertices) {
        vertex.Position = place.Point(vertex.Position);
        vertex.Normal =
            ((acrossX * vertex.Normal.x + acrossY * vertex.Normal.y + acrossZ * vertex.Normal.z) * side).Normalized();
        whole[0].Vertices.push_back(vertex);
      }
      for (size_t i = 0; i + 2 < part->Indices.size(); i += 3)
        for (size_t k : {size_t(0), side < 0 ? size_t(2) : size_t(1), side < 0 ? size_t(1) : size_t(2)})
          whole[0].Indices.push_back(first + part->Indices[i + k]);
    }
  }
  return Create(std::move(whole));
}

std::unique_ptr<Mesh> Mesh::Blended(std::span<const float> weights) const {
  std::vector<ModelFile::Mesh> parts;
  for (const ModelFile::Mesh* from : _parts) {
    ModelFile::Mesh& part = parts.emplace_back(*from);
    // Weights are percentages: 50 adds half of each move and turn. Surplus weights or shapes are
    // ignored.
    for (size_t i = 0; i < std::min(weights.size(), from->Shapes.size()); ++i)
      for (size_t k = 0; k < part.Vertices.size() && weights[i] != 0; ++k) {
        part.Vertices[k].Position += from->Shapes[i].Moves[k] * (weights[i] / 100);
        part.Vertices[k].Normal += from->Shapes[i].Turns[k] * (weights[i] / 100);
      }
    for (ModelFile::Vertex& vertex : part.Vertices) vertex.Normal = vertex.Normal.Normalized();
    // The shapes are already worked in, so the result offers none to blend again.
    part.Shapes.clear();
  }
  std::unique_ptr<Mesh> mesh = Create(std::move(parts));
  // Create left the bone lists empty. The parts are the same and in the same order, so the tables
  // of this mesh still fit.
  mesh->_bones = _bones;
  mesh->_boneNumbers = _boneNumbers;
  return mesh;
}

// A key with a colon names one node; without it the first node that has meshes is taken. A model
// that does not load gives null, while a model with nothing fitting to show throws.
Referable* Loaders::MakeMesh(const std::string& key, const std::filesystem::path&) {
  size_t colon = key.find(':');
  std::shared_ptr<const ModelFile> model = ModelFile::Load(key.substr(0, colon));
  if (!model) return nullptr;  // it has said why
  if (colon != std::string::npos) {
    Mesh* mesh = Mesh::Of(key.substr(0, colon), key.substr(colon + 1));
    if (!mesh) throw std::runtime_error(format("it shows nothing called \"{}\"", key.substr(colon + 1)));
    return mesh;
  }
  for (const ModelFile::Node& node : model->Nodes)
    if (!node.Meshes.empty()) return Mesh::Of(key, node.Name);
  throw std::runtime_error("it shows nothing");
}

}  // namespace engine
