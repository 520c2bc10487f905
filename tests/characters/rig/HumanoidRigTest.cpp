// A soldier's body: where muzzle, hands, fingers and feet are, where he is hit, and how he falls.
#include "characters/animation/PlayablesTag.h"
#include "characters/rig/AimPoseOffsetUtility.h"
#include "characters/rig/FingerPoser.h"
#include "characters/rig/HumanoidBodyPart.h"
#include "characters/rig/RagdollController.h"
#include "engine/physics/Physics.h"
#include "tests/characters/Soldiers.h"

namespace {

using Rigged = Drill;

TEST_F(Rigged, InEveryPoseTheMuzzlePointsAtTheTargetAndHisHandIsOnTheGrip) {
  using enum Shelter::ShelterType;
  using enum Shelter::DirectionType;
  WayPoint* places[] = {PointAt({}),
                        CoverAt({}, Stay, Left),
                        CoverAt({}, Stay, Right),
                        CoverAt({}, Sit, Left),
                        CoverAt({}, Sit, Right),
                        CoverAt({}, Empty, Left),
                        CoverAt({}, Idle, Left)};
  He->Input->SetLookOut(true);
  // Two weapons at seven places with three targets make 42 combinations. The place is printed as
  // its index in the array, so a failing one can be looked up there.
  for (Ref<Weapon_Rifle> weapon : {Rifle, Pistol})
    for (WayPoint*& place : places) {
      Equip->ForceSelectWeapon(weapon.Get());
      He->GoTeleport(place);
      RunFor(1);
      for (Vec3 target : {Vec3{0, 1.3f, 20}, {6, 0.2f, 6}, {-6, 4, 6}}) {
        SCOPED_TRACE(format("{} at place {}, target at x = {}", weapon->Self()->Name, &place - places, target.x));
        IK->LookAtPoint->SetPosition(target);
        // The body has had a second to settle before the point moves, so muzzle and left hand have
        // to follow the new target within this one frame.
        Frame::Run();
        // An assertion that ends the test, since the angles and distances below mean nothing while
        // the aim is not fully on.
        ASSERT_TRUE(IK->IsAimed());
        const Object* muzzle = weapon->ShootPoint();
        EXPECT_LT(Angle(muzzle->Forward(), target - muzzle->Position()), 1);
        EXPECT_LT(Distance(IK->LeftItemSocket->Position(), weapon->LeftHandPoint()->Position()), 0.01f);
        EXPECT_LT(Angle(IK->LeftItemSocket->Rotation(), weapon->LeftHandPoint()->Rotation()), 3);
        EXPECT_LT(Angle(He->Body->Head->Forward(), muzzle->Forward()), 25);
      }
    }
}

TEST_F(Rigged, NoWeaponGoesThroughTheWallThatHeHidesBehind) {
  using enum Shelter::ShelterType;
  using enum Shelter::DirectionType;
  // It begins half a metre before him and ends a quarter of a metre to the side at which he looks out.
  auto* wall = Object::Create("Wall")->Add<BoxCollider>();
  wall->Self()->Layer = Layers::Find("Water");  // for the rays to find it alone
  for (auto [type, side] : {std::pair{Sit, Left}, {Sit, Right}, {Stay, Left}, {Stay, Right}}) {
    wall->Size = {2, type == Sit ? 1 : 2.4f, 0.3f};
    // For the left side, a width of 2 around 0.75 spans x from -0.25 to 1.75, which leaves the
    // left open. Half the height as centre puts the wall's foot at 0, and a depth of 0.3 around
    // 0.65 begins at 0.5.
    wall->Center = {side == Left ? 0.75f : -0.75f, wall->Size.y / 2, 0.65f};
    He->GoTeleport(CoverAt({}, type, side));
    RunFor(0.5f);
    // Runs frames for the given time, at 50 to the second, and keeps the greatest length of barrel
    // found beyond the wall's face. It only observes, so the action to be watched has to be
    // started just before the call.
    auto watch = [&](std::string_view what, float seconds) {
      float deepest = 0;
      for (int frame = 0; frame < seconds * 50; ++frame) {
        Frame::Run();
        const IWeaponSockets* held = Weapons->Context.Sokets.Get();
        // There are frames with no weapon in hand, such as in the middle of a change, and these
        // have nothing to measure.
        if (!held) continue;
        Vec3 grip = held->RightHandPoint()->Position(), barrel = held->ShootPoint()->Position() - grip;
        // The ray goes from the grip to the muzzle and no further. With a barrel vector of 0.6 m
        // and a hit at 0.5 m, 0.1 m is in or behind the wall; no hit leaves the result as it was.
        if (RayHit hit; Physics::Raycast(grip, barrel, hit, barrel.Length(), Layers::Mask({"Water"})))
          deepest = std::max(deepest, barrel.Length() - hit.Distance);
      }
      EXPECT_LT(deepest, 0.02f) << what << " in " << Playing(0) << " with slot " << Equip->SelectedSlot();
    };
    // The change comes last in the pass, so the second pass repeats the shooting and reloading
    // after slot 0 was asked for, and then asks for slot 1.
    for (int next : {0, 1}) {
      Fire(true);
      watch("leaning out", 1);
      Fire(false);
      watch("leaning back", 0.6f);
      He->Reload();
      watch("reloading", 3);
      Equip->SelectWeapon(next);
      watch("changing weapons", 1.5f);
    }
  }
}

TEST_F(Rigged, AFootOnTheGroundStaysWhereItIs) {
  using enum HumanoidMotion::MoveModes;
  const Object* toes[] = {Root->FindDeep("toeL"), Root->FindDeep("toeR")};
  for (auto mode : {Run, Walk, Crouch}) {
    He->GoTeleport(PointAt({0, 0, -9}));
    RunFor(0.5f);
    He->GoToWithMode(PointAt({0, 0, 9}), mode, false);
    // He gets a second to reach his pace; the start position is read after it, so that the way
    // covered and the sliding are measured over the same frames.
    RunFor(1);
    float slid = 0, start = Root->Position().z;
    int contacts = 0;
    for (int frame = 0; frame < 100; ++frame) {
      Vec3 before[] = {toes[0]->Position(), toes[1]->Position()};
      Frame::Run();
      // The higher of the two heights decides, so a toe counts as standing only if it was below
      // 3.5 cm both before and after the frame. A toe that is just landing or lifting may move
      // freely.
      for (int i : {0, 1})
        if (std::max(before[i].y, toes[i]->Position().y) < 0.035f)
          slid += Distance(before[i], toes[i]->Position()), ++contacts;
    }
    // Without enough contacts the next check would prove nothing: a toe that is never low enough
    // adds no sliding at all.
    EXPECT_GT(contacts, 25) << int(mode);
    // The limit grows with the way covered: over 4 m the two feet together may slide 12 cm.
    EXPECT_LT(slid, 0.03f * (Root->Position().z - start)) << int(mode);
  }
}

TEST_F(Rigged, WeightsFollowTheirSwitchesAtTheirSpeeds) {
  Combat->SetEnabled(false);
  // With true the weight drops to 0 at once, before any frame has run. With false, further down,
  // it takes about 0.2 s to fade out.
  IK->DisableLeftHand(true);
  EXPECT_EQ(IK->LeftHandWeight(), 0);
  Frame::Run();
  IK->EnableLeftHand();
  // The two waits follow on from each other: the fingers begin after about 0.26 s and the hand is
  // fully on about 0.24 s later, half a second after it was enabled. The tolerance is one frame of
  // 0.02 s and a little for rounding.
  EXPECT_NEAR(Wait([&] { return IK->FingerPoserLeft->Weight > 0.01f; }), 0.26f, 0.021f);
  EXPECT_NEAR(Wait([&] { return IK->LeftHandWeight() == 1; }), 0.24f, 0.021f);
  IK->DisableLeftHand(false);
  EXPECT_NEAR(Wait([&] { return IK->LeftHandWeight() == 0; }), 0.2f, 0.021f);

  IK->EnableLookAt();
  // Just short of full weight. Even after a second to settle there, he must not count as aimed.
  IK->TargetAimValue = 0.99f;
  RunFor(1);
  EXPECT_FALSE(IK->IsAimed());
}

TEST_F(Rigged, AFootFindsTheGroundWithinItsLimits) {
  IK->LeftFootUpOffset = 0.03f;
  IK->FootCastPoint->SetLocalPosition({0, 1, 0});
  IK->FootCastLenght = 3;
  // With the animator stopped the animated foot keeps its height, so whatever differs from it
  // later is the work of the foot IK.
  Body->Speed = 0;
  He->GoTeleport(CoverAt({0, 5, 0}, ShelterType::Idle));  // with a knee bent far enough to reach down
  Frame::Run();
  // Has to be read before the foot IK is enabled, as it is the height that the lifts are measured
  // from.
  float animated = He->Body->FootLeft->Position().y;
  Object* ground = Object::Create("Step");
  ground->Add<BoxCollider>()->Center = {0, -0.5f, 0};
  IK->EnableFootIK();
  // The foot goes to the ground plus its offset of 0.03: a step of 0.2 lifts it by 0.23, and a dip
  // of -0.1 lowers it by 0.07. A step of 0.7 is cut off at 0.5, which gives 0.53, and ground 0.3
  // below is out of reach, so the foot stays as animated.
  for (auto [height, lift] : {std::pair{0.2f, 0.23f}, {0.7f, 0.53f}, {-0.1f, -0.07f}, {-0.3f, 0}}) {
    ground->SetPosition({0, 5 + height, 0});
    Frame::Run(2);
    EXPECT_NEAR(He->Body->FootLeft->Position().y - animated, lift, 0.02f) << height;
  }
}

TEST_F(Rigged, AnItemIsHeldByItsConnector) {
  Object* item = Object::Create("Item");
  // The scale, together with a handle that is both moved and turned, makes sure that the item is
  // placed by its connector: its own origin ends up away from the socket.
  item->SetLocalScale(Vec3::One * 2);
  Object* handle = Object::Create("Handle", item);
  handle->SetLocal({{0.1f, 0.2f, 0.3f}, Quat::Euler(10, 80, 30)});
  handle->Add<ItemConnectPoint>();
  IK->PlaceInToLeftHand(item, nullptr);
  EXPECT_LT(Distance(handle->Position(), IK->LeftItemSocket->Position()), 0.001f);
  EXPECT_LT(Angle(handle->Rotation(), IK->LeftItemSocket->Rotation()), 0.1f);
  // A missing item is reported in the log, and the call returns normally.
  IK->PlaceInToRightHand(nullptr, nullptr);
  EXPECT_TRUE(Logged.Has("Item is null"));
}

TEST_F(Rigged, FingersTakeThePoseOfTheGrip) {
  Object* knuckle = Object::Create("Knuckle");
  knuckle->SetLocalAngles({70, 0, 0});
  auto* pose = Rifle->LeftHandPoint()->Add<FingerPose>();
  pose->Index = {nullptr, knuckle, knuckle};  // one too few, one too many
  const Object* tip = Root->FindDeep("index2L");
  // Gives the fingers 0.6 s to blend before comparing. It is asked in three states: with the pose
  // inactive, with it active, and after another selection. The fingers may follow in the second
  // alone.
  auto follows = [&] {
    RunFor(0.6f);
    return Angle(tip->LocalRotation(), knuckle->LocalRotation()) < 0.1f;
  };
  Equip->RestoreWeapon();
  EXPECT_FALSE(follows());
  pose->Active = true;
  EXPECT_TRUE(follows());
  Equip->ForceSelectWeapon(0);
  EXPECT_FALSE(follows());
}

TEST_F(Rigged, AimPosesAddUpAndAnAuthorCanWorkOneOut) {
  // The profile is made through the type registry and owned here; the combat settings are handed
  // just the pointer.
  std::unique_ptr<AimPoseProfileSO> profile(static_cast<AimPoseProfileSO*>(Types::Of<AimPoseProfileSO>().Make()));
  Combat->AimPoses.CoverEmpty = profile.get();
  // The profile's offset and the weapon's own are added axis by axis: 270 + 10 is 280 degrees,
  // which is expected as -80, and the positions 0.1 in y and 0.2 in x both remain.
  profile->SetOffset(Weapon::EquipTypes::Primary, {{0, 0.1f, 0}, {0, 270, 0}});
  Rifle->AimOffset = {{0.2f, 0, 0}, {0, 10, 0}};
  Frame::Run();
  EXPECT_EQ(IK->CurrentAimPose.RotationOffset, (Vec3{0, -80, 0}));
  EXPECT_EQ(IK->AimReference->LocalPosition(), (Vec3{0.2f, 0.1f, 0}));

  Rifle->AimOffset = {};
  Body->Speed = 0;
  // Works out the offset that brings the aim reference onto the right hand's socket. The weapon's
  // offset is cleared first and the animator stopped, so neither shifts the two apart before they
  // are compared.
  AimPoseOffsetUtility::SetSweetAimPoseOffset(He->Body.Get());
  Frame::Run();
  EXPECT_LT(Distance(IK->AimReference->Position(), IK->RightItemSocket->Position()), 0.001f);
  EXPECT_LT(Angle(IK->AimReference->Rotation(), IK->RightItemSocket->Rotation()), 0.1f);
  // Vectors with named axes become lists of three, and an axis that is left out, here x and z of
  // the rotation, becomes 0.
  EXPECT_EQ(AimPoseOffsetConverter::Convert(
                R"({ "PositionOffset": { "x": 0.5, "y": 0, "z": -1 }, "RotationOffset": { "y": 90 } })"),
            R"("Primary": { "PositionOffset": [0.5, 0, -1], "RotationOffset": [0, 90, 0] })");
}

TEST_F(Rigged, HitsInAnyPartReachHisHealthAndShakeHim) {
  using enum HumanoidBodyPart::PartTypes;
  for (auto [bone, type] : {std::pair{"head", Head}, {"hips", HumanoidBodyPart::PartTypes::Body}, {"shinL", Leg}}) {
    RayHit hit;
    // The ray starts 3 m behind the middle of the bone's collider and is 5 m long, so it passes
    // through the middle. Whatever it meets first has to be the part of the expected type.
    Vec3 middle = Root->FindDeep(bone)->Get<Collider>()->Bounds().Center;
    ASSERT_TRUE(Physics::Raycast(middle - Vec3::Forward * 3, Vec3::Forward, hit, 5, Weapon::DefaultShotMask())) << bone;
    auto* part = hit.Self()->Get<HumanoidBodyPart>();
    EXPECT_EQ(part->PartType, type);
    EXPECT_EQ(part->AttackTarget, He->SelfAttackTarget);
    EXPECT_EQ(part->OnDamage({}), DamageResult::Applied);
  }
  EXPECT_EQ(Root->Get<Life>()->Hits.size(), 3u);

  He->Animation->OnHit(4);
  RunFor(0.12f);
  EXPECT_EQ(Playing(4), "Hit");
  // Inside this test a bare Body is the enumerator that "using enum" brought in, so the animator
  // has to be named through the fixture.
  EXPECT_NEAR(Drill::Body->GetFloat("HitType"), 4, 0.05f);
  EXPECT_EQ(Drill::Body->LayerWeight(4), 0.825f);
}

TEST_F(Rigged, ABoneNamedTwiceIsReportedAndTheRestStillFound) {
  HumanoidBones& bones = *He->Body->BonesList;
  // The false hips go in behind the first bone and ahead of the head. The lookup is built anew by
  // Init, keeps the earlier of the two, and goes on to the bones after the duplicate.
  bones.Bones.insert(bones.Bones.begin() + 1, Object::Create("hips"));
  bones.Init();
  EXPECT_TRUE(Logged.Has("Two bones are called \"hips\""));
  EXPECT_EQ(bones.GetBoneByName("hips"), He->Body->Hips.Get());
  EXPECT_EQ(bones.GetBoneByName("head"), He->Body->Head.Get());
  EXPECT_EQ(bones.GetBoneByName("tail"), nullptr);
}

TEST_F(Rigged, HeFallsAwayFromTheLastShotInOnePieceAndGetsUp) {
  RagdollController& ragdoll = *He->Body->RagdollController;
  for (Object* struck : {He->Body->Head.Get(), static_cast<Object*>(nullptr)}) {
    DamageData damage;
    damage.Direction = Vec3::Right;
    damage.Impulse = 60;
    damage.HitObject = struck;
    damage.Point = He->Body->Head->Position();
    ragdoll.Kill(damage);
    // Read before any frame runs, so the speed comes from Kill alone. The struck part takes the
    // impulse, and if nothing was struck the main part takes it instead.
    EXPECT_EQ(He->Body->Head->Get<Rigidbody>()->Velocity().x > 1, struck != nullptr);
    EXPECT_EQ(ragdoll.MainPart->Velocity().x > 1, struck == nullptr);
    RunFor(4);
    EXPECT_GT(He->Body->Head->Position().x, 0.5f);
    EXPECT_NEAR(He->Body->Head->Position().y, 0.2f, 0.2f);
    // Head and hips must still be 0.5 to 0.66 m apart after four seconds, so the joints have
    // neither stretched nor let the body fold up.
    EXPECT_NEAR(Distance(He->Body->Head->Position(), He->Body->Hips->Position()), 0.58f, 0.08f);
    for (const auto& part : ragdoll.RagdollParts) EXPECT_LT(part->Velocity().Length(), 0.2f) << part->Self()->Name;

    ragdoll.Restore();
    RunFor(0.2f);
    EXPECT_GT(He->Body->Head->Position().y, 1.4f);
  }
}

TEST_F(Rigged, ABlastThrowsHimHeadOverHeels) {
  RagdollController& ragdoll = *He->Body->RagdollController;
  DamageData damage;
  damage.Type = DamageTypes::Explosion;
  damage.Direction = Vec3::Right;
  damage.Impulse = 130;
  ragdoll.Kill(damage);
  // The height of the main part's up vector: 1 is upright, 0 is lying and -1 is upside down. Below
  // -0.3 it has tipped by more than 107 degrees, within 40 frames.
  float lowest = 1;
  for (int frame = 0; frame < 40; ++frame) {
    Frame::Run();
    lowest = std::min(lowest, (ragdoll.MainPart->Self()->Rotation() * Vec3::Up).y);
  }
  EXPECT_LT(lowest, -0.3f) << "never upside down";
}

TEST_F(Rigged, TwoSecondsAfterHisFallNoLimbMoves) {
  RagdollController& ragdoll = *He->Body->RagdollController;
  DamageData damage;
  damage.Type = DamageTypes::Explosion;
  damage.Impulse = 110;
  for (int yaw = 0; yaw < 360; yaw += 45) {
    damage.Direction = Quat::Euler(-10, float(yaw), 0).Forward();
    ragdoll.Kill(damage);
    RunFor(0.5f);
    // The two seconds count from the moment the main part is below half a metre, not from the
    // blast, since flights in different directions need not last equally long.
    Wait([&] { return ragdoll.MainPart->Self()->Position().y < 0.5f; });
    RunFor(2);
    // Turning counts a quarter as much as moving: 0.4 radians per second alone gives 0.1, half of
    // what is allowed.
    for (const auto& part : ragdoll.RagdollParts)
      EXPECT_LT(part->Velocity().Length() + part->AngularVelocity().Length() / 4, 0.2f) << part->Self()->Name << yaw;
    ragdoll.Restore();
    Root->SetPosition({});
    RunFor(0.2f);
  }
}

// Hips that stand on a chest, each a box: by themselves they would stay there for ever.
TEST_F(Rigged, NobodyStaysOnHisHead) {
  Scenes::Open(R"({ "objects": [
    { "name": "Ground", "components": [ { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [9, 1, 9] } ] },
    { "name": "Body", "components": [ { "type": "Animator", "Controller": "animators/case" },
        { "type": "RagdollController", "MainPart": "Chest", "_ignoreSelfCollisions": false, "RagdollParts": ["Hips", "Chest"] } ], "objects": [
      { "name": "Hips", "at": [0, 0.6, 0], "components": [ { "type": "Rigidbody" }, { "type": "BoxCollider", "Size": [0.3, 0.4, 0.3] } ] },
      { "name": "Chest", "at": [0, 0.2, 0], "components": [ { "type": "Rigidbody" }, { "type": "BoxCollider", "Size": [0.3, 0.4, 0.3] } ] } ] } ] })");
  auto& ragdoll = *Scenes::FindFirst<RagdollController>();
  ragdoll.Kill({});
  RunFor(4);
  // The hips are listed first, so they are the front part. On the chest, which fills the heights
  // from 0 to 0.4, their centre is at 0.6; on the ground it is at 0.2 when upright or 0.15 on a
  // side.
  EXPECT_LT(ragdoll.RagdollParts.front()->CenterOfMass().y, 0.4f);
}

// The dormitory's planks lie on the ground, and would hold it between the two.
TEST_F(Rigged, NoShotDrivesHisHeadThroughTheFloor) {
  Object::Instantiate(Assets::Load<Object>("props/barracks/hall"), {1.1f, 0, 15.5f}, {});
  const auto& head = *He->Body->Head->Get<Rigidbody>();
  DamageData damage;
  damage.Impulse = 140;
  damage.HitObject = head.Self();
  for (int yaw = 0; yaw < 360; yaw += 10) {
    damage.Direction = Quat::Euler(0, float(yaw), 0).Forward();
    // The point of impact lies 14 cm from the head's centre on the side the shot comes from, so
    // the push goes straight through the centre.
    damage.Point = head.CenterOfMass() - damage.Direction * 0.14f;
    He->Body->RagdollController->Kill(damage);
    RunFor(2);
    EXPECT_GT(head.CenterOfMass().y, 0.05f) << yaw;
    He->Body->RagdollController->Restore();
    // Back to the origin, so that he falls among the same planks for the next direction.
    Root->SetPosition({});
    RunFor(0.2f);
  }
}

TEST_F(Rigged, NoArmHangsThroughTheFootbridgeOnWhichHeFalls) {
  constexpr float Top = 3, Reach = 0.6f, Wide = 1.6f;
  Object::Instantiate(Assets::Load<Object>("props/canyon/bridge"), {}, {});
  RagdollController& ragdoll = *He->Body->RagdollController;
  DamageData damage;
  // 124 falls. The yaw also picks the struck part and the impulse: 17 % 8 is 1, which gives 20,
  // and the range runs from 0 to 140. Past a full turn the directions differ too, as 374 is the
  // same as 14 degrees.
  for (int yaw = 0; yaw < 2100; yaw += 17) {
    Root->SetPosition({0, Top, 0});
    RunFor(0.2f);
    const Rigidbody& struck = *ragdoll.RagdollParts[yaw % ragdoll.RagdollParts.size()];
    damage.Direction = Quat::Euler(0, float(yaw), 0).Forward();
    damage.Impulse = 20 * float(yaw % 8);
    damage.HitObject = struck.Self();
    damage.Point = struck.CenterOfMass();
    ragdoll.Kill(damage);
    RunFor(2);
    for (const auto& part : ragdoll.RagdollParts) {
      const Vec3 at = part->CenterOfMass();
      // A part hangs if its centre is more than 3 cm under the top, yet within 0.6 m of it and
      // inside the bridge's width. Deeper parts have fallen off with him, and those beyond the
      // edge are beside the bridge, not in it.
      const bool hangs = at.y < Top - 0.03f && at.y > Top - Reach && std::abs(at.z) < Wide / 2;
      EXPECT_FALSE(hangs) << part->Self()->Name << " at " << at.y << ", struck at " << yaw;
    }
    ragdoll.Restore();
  }
}

TEST_F(Rigged, WhatHeLooksAtGoesWithHim) {
  Ref<Object> point = IK->LookAtPoint;
  // The point has no parent, so destroying the soldier does not take it along by itself; it has to
  // be destroyed on his account. The Ref turns false once that has happened.
  EXPECT_EQ(point->Parent(), nullptr);
  Object::Destroy(Root.Get());
  Frame::Run(2);
  EXPECT_FALSE(point);
}

TEST_F(Rigged, OfATimelinesMarkersOnlyTagsArePassedOn) {
  PlayablesTagTrack track;
  ReadValue(*KindOf<decltype(track.Markers)>(), &track.Markers, ReadJson(R"([ { "Time": 2, "tag": "door" } ])"),
            {.Content = true});
  auto* receiver = Root->Add<PlayablesTagReceiver>();
  receiver->Event.Add(nullptr, [&](std::string tag) { Heard.push_back(tag); });
  // Three things are sent: a plain marker, a null notification and the tag. The first two must
  // pass without a word, so one line is heard.
  TimelineMarker().SendTo(Root.Get());
  receiver->OnNotify(nullptr);
  track.Markers.at(0).SendTo(Root.Get());
  EXPECT_EQ(Heard, Lines{"door"});
}

}  // namespace
