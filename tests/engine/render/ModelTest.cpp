/*
 * Guards the way from model files to skinned and combined meshes. The first tests read the file's
 * nodes, triangles, bones and clips and work out places by themselves, so that a wrong import
 * shows without any drawing. The later ones go through templates and meshes made in code, and
 * check that copies keep to their own bones, that equal materials are shared and that mirrored
 * parts are still seen from outside.
 */
#include "engine/data/ModelFile.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "tests/World.h"

#include <gtest/gtest.h>

namespace {

// Multiplies the local poses from the root down to the node. A parent below zero marks a root and
// ends the recursion.
Pose WorldOf(const ModelFile& model, int node) {
  const ModelFile::Node& own = model.Nodes[size_t(node)];
  return own.Parent < 0 ? own.Local : WorldOf(model, own.Parent) * own.Local;
}

// x is to the right and z ahead, so a model mirrored on import would have its left hand at a
// positive x.
TEST(Model, SoldierLooksForwardWithHisLeftHandOnTheLeft) {
  auto model = ModelFile::Load("soldier");
  ASSERT_TRUE(model);
  auto at = [&](const char* name) { return WorldOf(*model, model->FindNode(name)).Position; };
  EXPECT_GT(at("toeL").z, at("footL").z);
  EXPECT_LT(at("handL").x, 0);
  EXPECT_GT(at("handR").x, 0);
  EXPECT_GT(at("head").y, at("hips").y);
}

// A mirrored import that forgets the triangles, the bones or the keys shows here.
TEST(Model, TrianglesFaceOutwardsAndBonesRestInPlace) {
  auto model = ModelFile::Load("soldier");
  ASSERT_TRUE(model);
  int outwards = 0, triangles = 0;
  for (const ModelFile::Mesh& mesh : model->Meshes) {
    for (size_t i = 0; i < mesh.Indices.size(); i += 3, ++triangles) {
      const auto &a = mesh.Vertices[mesh.Indices[i]], &b = mesh.Vertices[mesh.Indices[i + 1]],
                 &c = mesh.Vertices[mesh.Indices[i + 2]];
      // The cross product of two edges has to point to the same side as the corner's normal.
      // Triangles without any area give 0 and count as right.
      outwards += Dot(Cross(b.Position - a.Position, c.Position - a.Position), a.Normal) >= 0;
    }
    for (const ModelFile::Bone& bone : mesh.Bones) {
      // At rest a bone's world pose undoes its Inverse, so any point stays where it is. This one
      // lies off all three axes, and so a flip of any axis would move it.
      Vec3 point{0.3f, 1.1f, -0.2f};
      EXPECT_LT(Distance((WorldOf(*model, bone.Node) * bone.Inverse).Point(point), point), 1e-3f) << mesh.Name;
    }
  }
  // Leaves room for a few odd triangles, one in a hundred. A model without triangles fails too, as
  // 0 isn't more than 0.
  EXPECT_GT(outwards, triangles * 99 / 100);
}

TEST(Model, ClipsBendTheRightWay) {
  auto model = ModelFile::Load("soldier");
  ASSERT_TRUE(model);
  auto clip =
      std::find_if(model->Clips.begin(), model->Clips.end(), [](const auto& each) { return each.Name == "AimStand"; });
  ASSERT_NE(clip, model->Clips.end());
  // A copy, since the first keys are written over the resting poses. Nodes without keys keep their
  // rest.
  ModelFile posed = *model;
  for (const ModelFile::Track& track : clip->Tracks) {
    Pose& local = posed.Nodes[size_t(track.Node)].Local;
    if (!track.Positions.empty()) local.Position = track.Positions[0];
    if (!track.Rotations.empty()) local.Rotation = track.Rotations[0];
  }
  Vec3 hand = WorldOf(posed, posed.FindNode("handL")).Position, head = WorldOf(posed, posed.FindNode("head")).Position;
  EXPECT_GT(hand.z, head.z + 0.2f);  // holds the rifle in front of him
  EXPECT_GT(hand.y, 1);
}

TEST(Model, UnknownOneSaysWhatToDo) {
  LogCatcher log;
  EXPECT_FALSE(ModelFile::Load("no-such-thing"));
  // Leads to a model that does exist, but by a path out of the folder, and is refused like an
  // unknown name.
  EXPECT_FALSE(ModelFile::Load("../models/soldier"));
  EXPECT_EQ(log.Count("Export it as"), 2);
}

// Copies of a template have bones of their own; an outfit made for one soldier fits another by the bones' names.
TEST(Model, TemplateBringsItsSkeleton) {
  Scenes::Open("{}");
  Object* soldier = Object::Instantiate(Assets::Load<Object>("models/soldier"));
  auto* body = soldier->FindDeep("Body")->Get<SkinnedMeshRenderer>();
  ASSERT_TRUE(body);
  ASSERT_EQ(body->Bones.size(), body->Mesh->Bones().size());
  for (const Ref<Object>& bone : body->Bones) EXPECT_TRUE(bone && bone->IsBelow(soldier));

  Object* other = Object::Instantiate(Assets::Load<Object>("models/soldier"));
  // Bind returns how many bones it found by name, and here that must be all of them.
  EXPECT_EQ(body->Bind(other), int(body->Bones.size()));
  EXPECT_TRUE(body->Bones[0]->IsBelow(other));
  // The references become empty with their objects, and the bounds must still have a size without
  // any bones to follow.
  Object::DestroyNow(other);
  EXPECT_FALSE(body->Bones[0]);
  EXPECT_GT(body->WorldBounds().Extents.y, 0.5f);
}

TEST(Model, SkinIsSeenWhereItsBonesAre) {
  Object* soldier = Object::Instantiate(Assets::Load<Object>("models/soldier"));
  soldier->FindDeep("hips")->SetPosition({20, 0, 0});  // thrown far from his object
  const Vec3 head = soldier->FindDeep("head")->Position();
  // Nearest gives back a point unchanged when it is inside, so this says that the bounds hold the
  // head where it is now.
  EXPECT_EQ(soldier->FindDeep("Body")->Get<SkinnedMeshRenderer>()->WorldBounds().Nearest(head), head);
}

TEST(Model, EqualMaterialsOfDifferentModelsAreOne) {
  auto materialOf = [](const char* model, std::string_view name) -> Material* {
    for (const Ref<Material>& material : Assets::Load<Object>(model)->GetInChildren<MeshRenderer>(true)->Materials)
      if (material->Name().ends_with(name)) return material.Get();
    return nullptr;
  };
  // Without this the next line would also pass if neither material were found, both being null.
  EXPECT_TRUE(materialOf("models/crate", "wood"));
  EXPECT_EQ(materialOf("models/crate", "wood"), materialOf("models/crate-small", "wood"));
}

TEST(Mesh, ShapesAreBlendedByWeight) {
  std::vector<ModelFile::Mesh> parts(1);
  parts[0].Vertices = {{.Position = {1, 0, 0}, .Normal = Vec3::Up, .Uv = {}, .Shade = {}}};
  parts[0].Shapes = {{"Hanging", {{0, -2, 0}}, {{}}}, {"Spread", {{4, 0, 0}}, {{}}}};
  float weights[] = {50, 100};
  // Weights are percent: half of -2 down and the whole of 4 to the right, added to x = 1.
  EXPECT_EQ(Mesh::Create(parts)->Blended(weights)->Parts()[0]->Vertices[0].Position, (Vec3{5, -1, 0}));
}

TEST(Mesh, CombinedMirroredPartsStayRightSideOut) {
  auto triangle = Mesh::Create({{0, 0, 0}, {0, 1, 0}, {-1, 0, 0}}, {0, 1, 2});
  ASSERT_EQ(triangle->Parts()[0]->Vertices[0].Normal, Vec3::Forward);
  // The first part is doubled and spans x from 3 to 5. The second is mirrored and spans -5 to -4;
  // mirroring reverses the order of its corners, so Combine has to turn each triangle round again.
  Mesh::Placed placed[] = {{triangle.get(), Mat4::Of({{5, 0, 0}, {}, {2, 2, 2}})},
                           {triangle.get(), Mat4::Of({{-5, 0, 0}, {}, {-1, 1, 1}})}};
  auto whole = Mesh::Combine(placed);
  const ModelFile::Mesh& part = *whole->Parts()[0];
  ASSERT_EQ(part.Indices.size(), 6u);
  for (size_t i = 0; i < 6; i += 3) {
    Vec3 a = part.Vertices[part.Indices[i]].Position, b = part.Vertices[part.Indices[i + 1]].Position,
         c = part.Vertices[part.Indices[i + 2]].Position;
    EXPECT_GT(Dot(Cross(b - a, c - a), part.Vertices[part.Indices[i]].Normal), 0);
    EXPECT_GT(part.Vertices[part.Indices[i]].Normal.z, 0);
  }
  EXPECT_FLOAT_EQ(whole->Bounds().Max().x, 5);
  EXPECT_FLOAT_EQ(whole->Bounds().Min().x, -5);
}

}  // namespace
