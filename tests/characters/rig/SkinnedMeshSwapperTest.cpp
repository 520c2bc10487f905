/*
 * Checks that a skinned mesh is bound to another skeleton by the names of its bones, while the
 * slots keep the skin's order and those without a match become null. The same skin is bound first
 * as a copy, then in place to the whole skeleton, and last in place to a given list of bones.
 */
#include <gtest/gtest.h>

#include "characters/rig/SkinnedMeshSwapper.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "tests/World.h"

TEST(SkinnedMeshSwapper, MatchesBonesByExactNameInTheSkinsOwnOrder) {
  Scenes::Open(R"({ "objects": [
    { "name": "Vest", "components": [ { "type": "SkinnedMeshRenderer", "Bones": ["arm", "Leg", "tail", "hips"] } ],
      "objects": [ { "name": "arm" }, { "name": "Leg" }, { "name": "tail" }, { "name": "hips" } ] },
    { "name": "hips", "at": [1, 2, 3], "objects": [ { "name": "arm" }, { "name": "leg", "objects": [ { "name": "arm" } ] },
                                                    { "name": "tail", "active": false } ] } ] })");
  auto& skin = *Scenes::FindFirst<SkinnedMeshRenderer>();
  Object& hips = *Scenes::FindObject("/hips");
  auto paths = [](const SkinnedMeshRenderer& bound) {
    std::string all;
    for (Ref<Object> bone : bound.Bones) all += (bone ? bone->Path() : "-") + " ";
    return all;
  };

  SkinnedMeshRenderer& copy = *SkinnedMeshSwapper::PlaceInstantiante(*hips.Find("arm"), skin, hips, true);
  EXPECT_EQ(copy.Self()->Position(), hips.Position());
  EXPECT_EQ(copy.Bones[2], hips.Find("tail"));
  Object::DestroyNow(copy.Self());

  SkinnedMeshSwapper::Place(skin, hips, false);
  // "Leg" does not match "leg", and the inactive tail is left out because of the false. Of two
  // arms the deeper one is taken.
  EXPECT_EQ(paths(skin), "/hips/leg/arm - - /hips ");
  EXPECT_EQ(skin.RootBone, &hips);

  std::vector<Ref<Object>> listed{hips.Find("arm")};
  SkinnedMeshSwapper::Place(skin, hips, listed);
  EXPECT_EQ(paths(skin), "/hips/arm - - - ");
  // The hips are not in the list, so there is no root bone either.
  EXPECT_FALSE(skin.RootBone);
}
