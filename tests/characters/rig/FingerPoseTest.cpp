/*
 * Checks that a finger pose fills its bone slots from object names, and that a data asset can
 * store those bones' local poses and write them back.
 */
#include "characters/rig/FingerPose.h"

#include <gtest/gtest.h>

#include "tests/World.h"

TEST(FingerPose, FindsItsBonesByNameAndIsKeptInAnAsset) {
  Scenes::Open(R"({ "objects": [ { "name": "palm.01.R", "components": [ { "type": "FingerPose" } ], "objects": [
    { "name": "f_ring.02.L" }, { "name": "f_ring.02.R", "active": false, "at": [0, 1, 0], "turn": [40, 0, 0] } ] } ] })");
  auto* pose = Scenes::FindFirst<FingerPose>();
  Object* bone = pose->Self()->Child(1);
  pose->FillBlenderBonesR();
  EXPECT_EQ(pose->PalmBones, (std::vector<Ref<Object>>{pose->Self(), nullptr, nullptr, nullptr}));
  // "02" lands in the middle slot; the left bone is passed over, the inactive right one is found.
  EXPECT_EQ(pose->Ring, (std::vector<Ref<Object>>{nullptr, bone, nullptr}));

  Pose bent = bone->Local();
  FingerPoseDataSO kept;
  kept.SetFromPose(pose);
  bone->SetLocal({});
  kept.SetToPose(pose);
  EXPECT_EQ(bone->Local(), bent);
}
