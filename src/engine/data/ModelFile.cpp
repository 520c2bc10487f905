/*
 * Turns a model file into a ModelFile with Assimp and keeps the result by key for later callers.
 * Load finds or makes the entry and lets Read run once for it. Read copies the nodes first, then
 * materials, meshes and clips, because bones and tracks look up their nodes by name in the
 * finished list. Positions, normals and rotations pass through Mirrored on the way. An exception
 * thrown while reading ends in Load as a logged message and a null model.
 */
#include "engine/data/ModelFile.h"

#include <assimp/GltfMaterial.h>
#include <assimp/material.h>
#include <assimp/postprocess.h>
#include <assimp/scene.h>

#include <algorithm>
#include <assimp/Importer.hpp>
#include <filesystem>
#include <map>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/data/Assets.h"

namespace engine {

namespace {

// The file's world is right-handed, the engine's left-handed: x changes sign, once, here.
Vec3 Mirrored(const aiVector3D& v) { return {-v.x, v.y, v.z}; }
// Mirroring x keeps the sense of a turn about x and reverses turns about y and z, so only those
// two parts change sign.
Quat Mirrored(const aiQuaternion& q) { return {q.x, -q.y, -q.z, q.w}; }
// Scales are factors along the axes and have no side, so the mirror leaves them alone.
Vec3 AsItIs(const aiVector3D& v) { return {v.x, v.y, v.z}; }
std::string_view NameOf(const aiString& text) { return {text.data, text.length}; }

Pose PoseOf(const aiMatrix4x4& matrix) {
  aiVector3D scale, position;
  aiQuaternion rotation;
  matrix.Decompose(scale, rotation, position);
  return {Mirrored(position), Mirrored(rotation).Normalized(), AsItIs(scale)};
}

// Depth first: a node is appended before its children, so a parent's number is lower than theirs.
// The number is passed on instead of a reference, since the recursion's appends may move the
// vector's elements.
void ReadNodes(const aiNode* node, int parent, ModelFile& model, std::vector<const aiNode*>& sources) {
  int number = int(model.Nodes.size());
  model.Nodes.push_back({std::string(NameOf(node->mName)), parent, PoseOf(node->mTransformation), {}});
  sources.push_back(node);
  // Runs before the recursion, while back() is still this node. The numbers fit because Read
  // copies the meshes in the scene's order.
  for (unsigned i = 0; i < node->mNumMeshes; ++i) model.Nodes.back().Meshes.push_back(int(node->mMeshes[i]));
  for (unsigned i = 0; i < node->mNumChildren; ++i) ReadNodes(node->mChildren[i], number, model, sources);
}

ModelFile::Material ReadMaterial(const aiMaterial& from) {
  ModelFile::Material material;
  auto color = [&](const char* key, unsigned type, unsigned index, Color& to) {
    aiColor4D value;
    if (from.Get(key, type, index, value) == aiReturn_SUCCESS) to = {value.r, value.g, value.b, value.a};
  };
  color(AI_MATKEY_COLOR_DIFFUSE, material.Base);
  // Comes after the diffuse colour, so that a base colour wins when both are there.
  color(AI_MATKEY_BASE_COLOR, material.Base);
  color(AI_MATKEY_COLOR_EMISSIVE, material.Emission);
  float strength = 1;
  // The strength goes into the colour itself: 0.5 with a strength of 4 becomes 2.
  if (from.Get(AI_MATKEY_EMISSIVE_INTENSITY, strength) == aiReturn_SUCCESS)
    material.Emission = {material.Emission.r * strength, material.Emission.g * strength, material.Emission.b * strength,
                         1};
  from.Get(AI_MATKEY_ROUGHNESS_FACTOR, material.Roughness);
  from.Get(AI_MATKEY_METALLIC_FACTOR, material.Metallic);
  int doubleSided = 0;
  from.Get(AI_MATKEY_TWOSIDED, doubleSided);
  material.DoubleSided = doubleSided != 0;
  aiString mode, texture;
  // The file's alpha mode decides when it is given, so a MASK material isn't transparent even with
  // an alpha below 1.
  if (from.Get(AI_MATKEY_GLTF_ALPHAMODE, mode) == aiReturn_SUCCESS) material.Transparent = NameOf(mode) == "BLEND";
  else material.Transparent = material.Base.a < 1;
  // A name that starts with '*' means a texture embedded in the file; Texture then stays empty.
  if (from.GetTexture(aiTextureType_DIFFUSE, 0, &texture) == aiReturn_SUCCESS && texture.length &&
      texture.data[0] != '*') {
    // "../textures/props/sign.png" is the texture props/sign
    std::string path = std::filesystem::path(NameOf(texture)).replace_extension().generic_string();
    // The 9 is the length of "textures/". Without that folder only the file's name counts:
    // "art/sign.png" gives "sign".
    size_t below = path.find("textures/");
    material.Texture =
        below == std::string::npos ? std::filesystem::path(path).filename().string() : path.substr(below + 9);
  }
  material.Name = NameOf(from.GetName());
  return material;
}

ModelFile::Mesh ReadMesh(const aiMesh& from, const ModelFile& model) {
  ModelFile::Mesh mesh;
  mesh.Material = int(from.mMaterialIndex);
  mesh.Vertices.resize(from.mNumVertices);
  // The box starts inside out, so that the first vertex sets both corners.
  Vec3 low{1e30f, 1e30f, 1e30f}, high = -low;
  for (unsigned i = 0; i < from.mNumVertices; ++i) {
    ModelFile::Vertex& vertex = mesh.Vertices[i];
    vertex.Position = Mirrored(from.mVertices[i]);
    if (from.HasNormals()) vertex.Normal = Mirrored(from.mNormals[i]);
    if (from.HasTextureCoords(0)) vertex.Uv = {from.mTextureCoords[0][i].x, from.mTextureCoords[0][i].y};
    if (from.HasVertexColors(0)) {
      const aiColor4D& shade = from.mColors[0][i];
      vertex.Shade = {shade.r, shade.g, shade.b, shade.a};
    }
    const Vec3& at = vertex.Position;
    low = {std::min(low.x, at.x), std::min(low.y, at.y), std::min(low.z, at.z)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y), std::max(high.z, at.z)};
  }
  if (from.mNumVertices) mesh.Box = Bounds::Of(low, high);

  for (unsigned i = 0; i < from.mNumAnimMeshes; ++i) {
    const aiAnimMesh& shape = *from.mAnimMeshes[i];
    if (!shape.HasPositions() || shape.mNumVertices != from.mNumVertices) continue;
    ModelFile::Shape& to = mesh.Shapes.emplace_back();
    to.Name = NameOf(shape.mName);
    for (unsigned k = 0; k < from.mNumVertices; ++k) {
      // Both sides are mirrored already: x going from 1 to 3 in the file is -3 - -1 = -2 here.
      to.Moves.push_back(Mirrored(shape.mVertices[k]) - mesh.Vertices[k].Position);
      to.Turns.push_back(shape.HasNormals() ? Mirrored(shape.mNormals[k]) - mesh.Vertices[k].Normal : Vec3());
    }
  }

  // The mirror turned the triangles round; this turns them back, so that a cross product still gives the outward
  // normal.
  mesh.Indices.reserve(from.mNumFaces * 3);
  for (unsigned i = 0; i < from.mNumFaces; ++i) {
    const aiFace& face = from.mFaces[i];
    // Points and lines are dropped. A triangle 0, 1, 2 becomes 0, 2, 1.
    if (face.mNumIndices == 3)
      mesh.Indices.insert(mesh.Indices.end(), {face.mIndices[0], face.mIndices[2], face.mIndices[1]});
  }

  for (unsigned i = 0; i < from.mNumBones; ++i) {
    const aiBone& bone = *from.mBones[i];
    // The number is used up only when the bone is pushed below, so a bone without a node or a
    // weight leaves no gap and the next one gets the same number.
    int node = model.FindNode(NameOf(bone.mName)), number = int(mesh.Bones.size());
    bool used = false;
    for (unsigned k = 0; k < bone.mNumWeights && node >= 0; ++k) {
      const aiVertexWeight& weight = bone.mWeights[k];
      // A weight of 0 marks a free slot in the vertex, so only positive weights may be stored.
      if (weight.mWeight <= 0) continue;
      ModelFile::Vertex& vertex = mesh.Vertices[weight.mVertexId];
      for (int slot = 0; slot < 4; ++slot)
        if (vertex.Weights[slot] == 0) {
          vertex.Bones[slot] = uint8_t(number);
          vertex.Weights[slot] = weight.mWeight;
          used = true;
          break;
        }
    }
    if (!used) continue;
    // Vertices keep the number in a uint8_t, so 255 is the last that fits. The throw gives up the
    // whole model.
    if (number > 255) throw std::runtime_error("a mesh has more than 256 bones");
    mesh.Bones.push_back({node, PoseOf(bone.mOffsetMatrix)});
  }
  if (!mesh.Bones.empty())
    for (ModelFile::Vertex& vertex : mesh.Vertices) {
      float sum = vertex.Weights[0] + vertex.Weights[1] + vertex.Weights[2] + vertex.Weights[3];
      // A vertex that no bone moves follows the mesh's bone 0 entirely, which also avoids a
      // division by zero. Other weights are scaled to a sum of 1: 0.6 and 0.2 become 0.75 and
      // 0.25.
      if (sum <= 0) vertex.Weights[0] = sum = 1;
      for (float& weight : vertex.Weights) weight /= sum;
    }
  return mesh;
}

bool Same(Vec3 a, Vec3 b) { return (a - b).SqrLength() < 1e-10f; }
// q and -q are the same rotation, so the sign of the dot product is ignored. Both must have unit
// length.
bool Same(Quat a, Quat b) { return std::abs(Dot(a, b)) > 1 - 1e-7f; }

// Exporters write a key for every frame. Keys that only repeat the node's own value are left out, and a value that
// never changes is one key: what isn't there needn't be blended in every frame of every soldier.
template <class T>
void Thin(std::vector<float>& times, std::vector<T>& values, T own) {
  for (const T& value : values)
    if (!Same(value, values[0])) return;
  // Sixty keys equal to the node's own value leave none; sixty equal to some other value leave the
  // first. An empty list is caught before values[0] is read.
  size_t left = values.empty() || Same(values[0], own) ? 0 : 1;
  times.resize(left);
  values.resize(left);
}

ModelFile::Clip ReadClip(const aiAnimation& from, const ModelFile& model) {
  ModelFile::Clip clip;
  clip.Name = NameOf(from.mName);
  // A file that gives no rate counts as 1000 ticks a second, so 2500 ticks are 2.5 seconds.
  float second = 1 / float(from.mTicksPerSecond > 0 ? from.mTicksPerSecond : 1000);
  clip.Duration = float(from.mDuration) * second;
  for (unsigned i = 0; i < from.mNumChannels; ++i) {
    const aiNodeAnim& channel = *from.mChannels[i];
    ModelFile::Track track;
    track.Node = model.FindNode(NameOf(channel.mNodeName));
    if (track.Node < 0) continue;
    for (unsigned k = 0; k < channel.mNumPositionKeys; ++k) {
      track.PositionTimes.push_back(float(channel.mPositionKeys[k].mTime) * second);
      track.Positions.push_back(Mirrored(channel.mPositionKeys[k].mValue));
    }
    for (unsigned k = 0; k < channel.mNumRotationKeys; ++k) {
      track.RotationTimes.push_back(float(channel.mRotationKeys[k].mTime) * second);
      track.Rotations.push_back(Mirrored(channel.mRotationKeys[k].mValue).Normalized());
    }
    for (unsigned k = 0; k < channel.mNumScalingKeys; ++k) {
      track.ScaleTimes.push_back(float(channel.mScalingKeys[k].mTime) * second);
      track.Scales.push_back(AsItIs(channel.mScalingKeys[k].mValue));
    }
    const Pose& own = model.Nodes[size_t(track.Node)].Local;
    Thin(track.PositionTimes, track.Positions, own.Position);
    Thin(track.RotationTimes, track.Rotations, own.Rotation);
    Thin(track.ScaleTimes, track.Scales, own.Scale);
    if (!track.PositionTimes.empty() || !track.RotationTimes.empty() || !track.ScaleTimes.empty())
      clip.Tracks.push_back(std::move(track));
  }
  // Node order also puts a parent's track before those of its children.
  std::sort(clip.Tracks.begin(), clip.Tracks.end(), [](const auto& a, const auto& b) { return a.Node < b.Node; });
  return clip;
}

std::shared_ptr<const ModelFile> Read(const std::filesystem::path& file) {
  // Owns the scene and frees it on return, so everything is copied out. The flags below ask for
  // triangles, normals where they are absent and at most four weights a vertex, which is what
  // ReadMesh has slots for.
  Assimp::Importer importer;
  // Equal vertices are not joined: the importer takes two for equal whose colours differ.
  const aiScene* scene = importer.ReadFile(
      file.string(), aiProcess_Triangulate | aiProcess_SortByPType | aiProcess_GenNormals | aiProcess_LimitBoneWeights);
  if (!scene || !scene->mRootNode) throw std::runtime_error(importer.GetErrorString());

  auto model = std::make_shared<ModelFile>();
  std::vector<const aiNode*> sources;
  ReadNodes(scene->mRootNode, -1, *model, sources);
  for (unsigned i = 0; i < scene->mNumMaterials; ++i) model->Materials.push_back(ReadMaterial(*scene->mMaterials[i]));
  // ReadMesh leaves Name empty; of several nodes that show one mesh, the first gives it its name.
  for (unsigned i = 0; i < scene->mNumMeshes; ++i) model->Meshes.push_back(ReadMesh(*scene->mMeshes[i], *model));
  // A mesh is called like the node that shows it: that is the name that an artist sees and gives.
  for (const ModelFile::Node& node : model->Nodes)
    for (int mesh : node.Meshes)
      if (model->Meshes[size_t(mesh)].Name.empty()) model->Meshes[size_t(mesh)].Name = node.Name;
  for (unsigned i = 0; i < scene->mNumAnimations; ++i) model->Clips.push_back(ReadClip(*scene->mAnimations[i], *model));
  return model;
}

}  // namespace

int ModelFile::FindNode(std::string_view name) const {
  for (size_t i = 0; i < Nodes.size(); ++i)
    if (Nodes[i].Name == name) return int(i);
  return -1;
}

// The mutex guards only the map, so a slow read of one model doesn't hold up callers who want
// another; callers for the same key wait in call_once. The entry's address stays good after
// unlocking because a std::map doesn't move its elements.
std::shared_ptr<const ModelFile> ModelFile::Load(std::string_view key) {
  struct Entry {
    std::once_flag Once;
    std::shared_ptr<const ModelFile> Model;
  };
  static std::mutex mutex;
  static auto& read = *new std::map<std::string, Entry, std::less<>>;  // a worker may still read when the program ends
  Entry* entry;
  {
    std::lock_guard lock(mutex);
    auto found = read.find(key);
    entry = &(found == read.end() ? read.try_emplace(std::string(key)).first : found)->second;
  }
  std::call_once(entry->Once, [&] {
    std::filesystem::path file = Assets::FileOf(IdOf<Object>(), format("models/{}", key));
    // Nothing thrown by Read may leave the lambda, or call_once would run it again for the next
    // caller. Caught here, a failure is remembered as null and logged once.
    try {
      if (file.empty()) throw std::runtime_error("there is no such file");
      entry->Model = Read(file);
    } catch (const std::exception& error) {
      Log::Error(
          format("The model '{}' can't be read: {}. Export it as content/models/{}.glb.", key, error.what(), key));
    }
  });
  return entry->Model;
}

}  // namespace engine
