/*
 * Checks how carried things are hung on a soldier: items in inventory slots, the pointer of an
 * outfit, and charms on a weapon's point. Each test builds its scene from JSON, calls the
 * component, and compares poses in the world or the events told. The Carrying fixture writes
 * attachments, removals and updates into one string, so that their order counts as well.
 */
#include "items/carried/Inventory.h"

#include <gtest/gtest.h>

#include "engine/physics/Rigidbody.h"
#include "items/carried/Charm.h"
#include "items/carried/OutfitItem.h"
#include "tests/World.h"
#include "weapons/base/Weapon.h"

namespace {

using InventorySystem::Item;

// Compares world poses, with room for rounding: a ten-thousandth of a unit and a tenth of a
// degree.
bool Together(const Object* a, const Object* b) {
  return Distance(a->Position(), b->Position()) < 1e-4f && Angle(a->Rotation(), b->Rotation()) < 0.1f;
}
Object* At(std::string_view path) { return Scenes::FindObject(path); }

class Carrying : public testing::Test {
 protected:
  void SetUp() override {
    // The gun is scaled by 2 and its sling is shifted and turned, so its pose has to be worked out
    // from the sling: the offset of 0.1 and 0.3 becomes 0.2 and 0.6. The second slot has neither
    // an item nor a point.
    Scenes::Open(R"({ "objects": [
      { "name": "Soldier", "at": [3, 0, 1], "turn": [0, 40, 0],
        "components": [ { "type": "Inventory", "Slots": [ { "Item": "/Gun", "AttachPoint": "Back" }, {} ] } ],
        "objects": [ { "name": "Back", "at": [0, 1.3, -0.2], "turn": [70, 0, 20] } ] },
      { "name": "Gun", "scale": 2, "components": [ { "type": "Weapon_Rifle" }, { "type": "Rigidbody" } ],
        "objects": [ { "name": "Sling", "at": [0, 0.1, 0.3], "turn": [0, 90, 10], "components": [ { "type": "ItemConnectPoint" } ] } ] },
      { "name": "Flask", "components": [ { "type": "Item" } ] },
      { "name": "Pack", "at": [0, 1, -0.5], "turn": [0, 0, 90] } ] })");
    Bag = Scenes::FindFirst<Inventory>();
    Gun = Scenes::FindFirst<Weapon>();
    Flask = At("Flask")->Get<Item>();
    // The cast gives both pointers one type, which the list in braces needs.
    for (Item* item : {static_cast<Item*>(Gun), Flask}) {
      item->AttachedEvent.Add(item, [=, this] { Told += "+" + item->Self()->Name; });
      item->DeattachedEvent.Add(item, [=, this] { Told += "-" + item->Self()->Name; });
    }
    Bag->UpdateEvent.Add(Bag, [this] { Told += "! "; });
    // Comes after the listeners, because it hangs up the gun from slot 0 and so tells the first
    // "+Gun! ".
    Bag->Init();
  }
  Inventory* Bag = nullptr;
  Weapon* Gun = nullptr;
  Item* Flask = nullptr;
  std::string Told;
};

TEST_F(Carrying, HangsThingsUpByTheirPoints) {
  EXPECT_TRUE(Together(At("Sling"), At("Back")));
  EXPECT_TRUE(Gun->Get<Rigidbody>()->Kinematic);
  Bag->SetToSlot(1, Flask, true);
  // A slot without a point hangs its item on the inventory's own object.
  EXPECT_TRUE(Together(Flask->Self(), Bag->Self()));

  Gun->Self()->SetParent(At("Pack"), false);
  Bag->RecalculateItemPositions();  // not what is in a hand
  EXPECT_EQ(Gun->Self()->Parent(), At("Pack"));
  // Only the swap brings the gun back from the hand to its point.
  Bag->OnWeaponSwaped(Gun, nullptr);
  EXPECT_TRUE(Together(At("Sling"), At("Back")));
}

TEST_F(Carrying, TellsWhatComesAndGoes) {
  Bag->ReplaceInSlot(0, Flask, false);
  EXPECT_EQ(Bag->ContainsInInventory(Gun), -1);
  // The gun has lost its slot and isn't given another, though slot 1 is empty.
  EXPECT_FALSE(Bag->TryAttachToInventory(Gun));
  // Unlike ReplaceInSlot, this doesn't tell that the flask goes: the text below has no "-Flask".
  Bag->SetToSlot(0, Gun, false);
  EXPECT_EQ(Bag->ClearSlot(0), Gun);
  EXPECT_FALSE(Bag->IsSlotContainsItem(0));

  LogCatcher log;
  // Slots 0 and 1 are the only ones, so each of these three calls logs once and tells no event.
  Bag->SetToSlot(2, Gun, true);
  Bag->ReplaceInSlot(2, Gun, true);
  EXPECT_EQ(Bag->ClearSlot(2), nullptr);
  EXPECT_EQ(log.Count("Slot 2 not exist"), 3);
  EXPECT_EQ(Told, "+Gun! -Gun! +Flask! +Gun! -Gun! ");
}

TEST_F(Carrying, LetsOutfitsMoveItsPoints) {
  Pose usual = At("Back")->Local();
  Bag->SetAttachPointLocal(0, At("Pack"));
  Bag->SetAttachPointLocal(1, At("Pack"));  // has no point
  EXPECT_EQ(At("Back")->Local(), At("Pack")->Local());
  // Null gives the point its original pose back.
  Bag->SetAttachPointLocal(0, nullptr);
  EXPECT_EQ(At("Back")->Local(), usual);
}

TEST(OutfitItem, MovesItsPointerToTheSoldiersBone) {
  Scenes::Open(R"({ "objects": [ { "name": "Head", "at": [5, 2, 0], "turn": [0, 90, 0] },
    { "name": "Helmet", "components": [ { "type": "OutfitItem", "RigRoot": "Rig", "PointerBone": "Rig", "Pointer": "Pointer" } ],
      "objects": [ { "name": "Rig", "at": [0, 1, 0] }, { "name": "Pointer", "at": [0, 1, 1] } ] } ] })");
  auto* outfit = Scenes::FindFirst<OutfitItem>();
  outfit->SetPointerParent(At("Head"));
  outfit->RemoveOriginRig();
  Frame::Run();
  // The pointer keeps its offset from the bone, (0, 1, 1) - (0, 1, 0) = (0, 0, 1). The head's turn
  // of 90 degrees makes that (1, 0, 0), and 5 + 1 = 6.
  EXPECT_LT(Distance(At("/Head/Pointer")->Position(), {6, 2, 0}), 1e-5f);
  EXPECT_TRUE(outfit->Self()->Children().empty());
}

TEST(CharmPoint, HangsACharmByItsRingAndLetsItDangle) {
  Scenes::Open(R"({ "objects": [
    { "name": "Point", "active": false, "turn": [0, 0, 50], "components": [ { "type": "CharmPoint", "Place": "Place", "GetJoint": "Place" } ],
      "objects": [ { "name": "Place", "components": [ { "type": "CharmJoint" } ] } ] },
    { "name": "Duck", "at": [4, 4, 4], "components": [ { "type": "CharmObject", "ConnectPoint": "Ring" } ],
      "objects": [ { "name": "Ring", "at": [0, 0.05, 0], "components": [ { "type": "ItemConnectPoint" } ] } ] } ] })");
  auto* point = Scenes::FindFirst<CharmPoint>(true);
  // A Ref turns empty when its object is destroyed, which is how the removal is checked below; a
  // plain pointer would dangle.
  Ref<Object> duck = At("Duck");
  point->AttachCharm(duck.Get());
  EXPECT_TRUE(duck->Active());
  EXPECT_TRUE(Together(At("Ring"), At("Place")));
  RunFor(3);
  // The point is tilted by 50 degrees, but the charm comes to rest straight below it, 0.05 under
  // its ring.
  EXPECT_LT(Distance(duck->Position(), {0, -0.05f, 0}), 0.002f);
  point->RemoveCharm();
  Frame::Run();
  EXPECT_FALSE(duck || point->Self()->Active());

  LogCatcher log;
  point->AttachCharm(Object::Create("Stone"));
  EXPECT_TRUE(log.Has("CharmObject component not exist"));
}

TEST(CharmPhysics, SwingsByTheSpeedUpToALimit) {
  struct Case {
    Vec3 Speed, Angles;
  };
  // Moving at -2 along x swings the link by 10 degrees, while -100 is held at 50. Moving at +2
  // doesn't swing it at all.
  for (const Case& each :
       {Case{{2, 0, 0}, {}}, {{-2, 0, 0}, {0, 0, 10}}, {{-100, 0, 0}, {0, 0, 50}}, {{0, 3, 4}, {20, 5, 0}}}) {
    Scenes::Open(
        R"({ "objects": [ { "name": "Charm", "at": [9, 9, 9], "components": [ { "type": "CharmPhysics", "Link": "Link" } ],
      "objects": [ { "name": "Link" } ] } ] })");
    // This is the way covered in one frame of 0.02 s, so the charm sees exactly the wanted speed.
    At("Charm")->SetPosition(At("Charm")->Position() + each.Speed * 0.02f);
    Frame::Run();
    EXPECT_LT(Angle(At("Link")->Rotation(), Quat::Euler(each.Angles)), 0.1f) << each.Speed.x;
    // Standing still for three seconds must bring the link back to rest.
    RunFor(3);
    EXPECT_LT(Angle(At("Link")->Rotation(), Quat::Identity), 0.1f);
  }
}

}  // namespace
