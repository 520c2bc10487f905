/*
 * Bakes a heap of two rendered sources, A and B, into one mesh and checks what is then shown, hit
 * and logged. OpenGroup writes a fresh scene as JSON and hands back the group in it; the tests set
 * that group's options before calling Bake, since the call acts on them at once. Results are read
 * from renderers, a ray cast, weak references and the log.
 */
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "world/baking/RuntimeBakedGroup.h"
// Last, for the short names that it brings.
#include "tests/World.h"

namespace {

// The extra text is spliced in right after the Heap object, so it must start with a comma or be
// empty.
RuntimeBakedGroup& OpenGroup(std::string_view more = "") {
  Scenes::Open(R"({ "objects": [ { "name": "Heap", "at": [10, 0, 0], "turn": [0, 90, 0],
    "components": [ { "type": "RuntimeBakedGroup", "AddCollider": true, "BakeList": ["A", "B"] } ], "objects": [
      { "name": "A", "components": [ { "type": "MeshRenderer", "Mesh": "breakables/timber:Post", "Materials": ["materials/plain"] } ] },
      { "name": "B", "at": [0, 0, 3], "components": [ { "type": "MeshRenderer", "Mesh": "breakables/timber:Can", "Materials": ["materials/plain"] } ] } ] })" +
               std::string(more) + "] }");
  return *Scenes::FindFirst<RuntimeBakedGroup>();
}

TEST(Baking, MergesOnceWhereTheSourcesStood) {
  RuntimeBakedGroup& group =
      OpenGroup(R"(, { "components": [ { "type": "RuntimeMeshBaker", "AutoBakeOnAwake": true } ] })");
  ASSERT_TRUE(group.IsBaked());
  // The scene's own baker has already merged on awake. Baking again must not add a second mesh,
  // hence the single renderer below.
  group.Bake();
  const auto shown = Scenes::FindAll<MeshRenderer>();
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(shown[0]->Self()->Path(), "/Heap/baked_Heap");
  EXPECT_EQ(shown[0]->SharedMaterial(), group.BakeList[0]->SharedMaterial());
  RayHit hit;
  ASSERT_TRUE(Physics::Raycast({20, 0, 0.01f}, {-1, 0, 0}, hit));
  // Heap's quarter turn carries B's local z of 3 onto world x, so B stands at 10 + 3 = 13, and the
  // ray coming from x = 20 meets its side 0.09 before that. Were the turn lost, B would be off the
  // ray.
  EXPECT_NEAR(hit.Point.x, 13.09f, 0.02f);
}

TEST(Baking, SourcesAreHiddenOrDestroyedWholeOrInPart) {
  for (bool destroy : {false, true})
    for (bool whole : {false, true}) {
      RuntimeBakedGroup& group = OpenGroup();
      group.DeleteSources = destroy;
      if (!whole) group.SourcesAs = RuntimeBakedGroup::ActionWithTypes::Renderer;
      // Held as a reference from before the bake, so that it reads as null once the object is
      // destroyed.
      const Ref<Object> source = group.BakeList[0]->Self();
      group.Bake();
      Frame::Run();
      // With whole objects the source is either inactive or gone; with renderers alone its object
      // stays active in both cases.
      EXPECT_EQ(source && source->Active(), !whole);
      EXPECT_EQ(!source, destroy && whole);
      EXPECT_FALSE(group.BakeList[0] && group.BakeList[0]->EnabledAndActive());
      LogCatcher log;
      group.RemoveMissings();
      EXPECT_EQ(group.BakeList.empty(), destroy);
      EXPECT_EQ(log.Has("Missing in BakeList Heap - index = 1"), destroy);
    }
}

TEST(Baking, WhatCannotBeMergedStaysInSight) {
  RuntimeBakedGroup& group = OpenGroup();
  MeshRenderer &a = *group.BakeList[0], &b = *group.BakeList[1];
  LogCatcher log;
  group.DisableBake = true;
  group.Bake();
  group.DisableBake = false;
  // B loses its mesh, and that one unreadable source holds up the whole bake: A stays visible too.
  const Ref<Mesh> mesh = std::exchange(b.Mesh, nullptr);
  group.Bake();
  EXPECT_TRUE(log.Has("Cannot Read: B") && !group.IsBaked() && a.EnabledAndActive());
  b.Mesh = mesh;
  // A second material leaves B out of the merge, but this time A is baked and hidden without it.
  b.Materials.push_back(b.Materials[0]);
  group.Bake();
  EXPECT_TRUE(log.Has("multi-material") && group.IsBaked() && !a.EnabledAndActive() && b.EnabledAndActive());
}

}  // namespace
