/*
 * Checks whom the target selector picks, and when it changes its mind. The fixture binds it to the
 * player, the camera and a square area on the screen, and each target logs "+name" when selected
 * and "-name" when dropped, so Heard shows the changes in their order and betrays a needless one.
 * A choice can come from the automatic update, from a drag of the area or from a level through the
 * player. The update is called by hand, so new circumstances show only after the next call.
 */
#include "engine/ui/RectTransform.h"
#include "player/character/PlayerTargetSelector.h"
#include "tests/characters/Targets.h"
#include "tests/player/Hero.h"

namespace {

struct HisAim : Hero {
  HisAim() {
    Enter("", R"({ "name": "Hud", "components": [ { "type": "Canvas" } ], "objects": [
      { "name": "Area", "components": [ { "type": "RectTransform", "Width": 300, "Height": 300 } ] } ] })");
    Aim = Player->TargetSelector();
    Area = At<RectTransform>("/Hud/Area");
    // Comes after Enter, which creates the player, the eye and the area that are handed over here.
    Aim->Init(Player.Get(), Eye.Get(), Area.Get());
  }
  // Tag 1 is an enemy's to him; a test that wants a friend changes it before the first update. The
  // object belongs to the scene, so the pointer is only for use within the test.
  SelectableAttackTarget* Raider(std::string name, Vec3 at) {
    Object* object = Object::Create(name);
    object->SetPosition(at);
    auto* target = object->Add<SelectableAttackTarget>();
    target->Tag = 1;
    Hear(target->SelectedEvent, "+" + name);
    Hear(target->DeselectedEvent, "-" + name);
    return target;
  }
  Vec2 PixelOf(Vec3 point) const {
    Vec3 pixel = Eye->WorldToScreen(point);
    return {pixel.x, pixel.y};
  }
  // Puts the area over the place where the point appears on the screen, then has the selector
  // choose as at the end of such a movement.
  void DragTo(Vec3 point) {
    Area->Self()->SetPosition({PixelOf(point).x, PixelOf(point).y, 0});
    Aim->SelectTargetAtCrosshair();
  }

  Ref<PlayerTargetSelector> Aim;
  Ref<RectTransform> Area;
};

TEST_F(HisAim, TakesTheNearestEnemyThatIsOnTheScreen) {
  // Five who stand nearer than Far, each ruled out by one thing: his own side, no automatic
  // aiming, inactive, beside the picture, behind the camera. If one of these checks fell away, its
  // name would turn up in Heard.
  Raider("Friend", {0, 1, 3})->Tag = 0;
  Raider("Barrel", {0, 1, 4})->AutoAiming = false;
  Raider("Dead", {0, 1, 5})->Active = false;
  Raider("Aside", {6, 1, 3});
  Raider("Behind", {0, 2.5f, -8});  // its mirror image lies in the middle of the screen
  Raider("Far", {0, 1, 16});
  Aim->AutoAimingUpdate();
  // With nothing changed, a second update must not raise "+Far" again.
  Aim->AutoAimingUpdate();
  Raider("Near", {1, 1, 10});
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Heard, (Lines{"+Far", "-Far", "+Near"}));
  Vec3 point;
  EXPECT_TRUE(Aim->TryGetAutoAimPosition(point));
  EXPECT_EQ(point, (Vec3{1, 1, 10}));
}

TEST_F(HisAim, StaysOnWhomHeFiredAtUntilThatOneFalls) {
  auto* far = Raider("Far", {0, 1, 16});
  Aim->AutoAimingUpdate();
  // Without this hold the next update would go over to Near, who stands closer.
  Aim->UserLockTarget();
  auto* near = Raider("Near", {1, 1, 10});
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, far);
  far->DisableTarget();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Heard, (Lines{"+Far", "-Far", "+Near"}));

  near->DisableTarget();
  Aim->AutoAimingUpdate();
  Vec3 point;
  EXPECT_FALSE(Aim->TryGetAutoAimPosition(point));
}

TEST_F(HisAim, LettingGoEndsAHoldByFireButNotAChoice) {
  auto* far = Raider("Far", {0, 1, 16});
  Aim->AutoAimingUpdate();
  Aim->UserLockTarget();
  auto* near = Raider("Near", {1, 1, 10});
  Aim->UserUnlockTarget();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, near);
  Aim->TrySelectTarget(far);
  // Firing and letting go ends only the hold that the firing made. Far was chosen by name before
  // it, so he stays although Near is closer.
  Aim->UserLockTarget(), Aim->UserUnlockTarget();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, far);
}

TEST_F(HisAim, LeavesWhoHidesForWhomHeCanHitUnlessALevelNamedHim) {
  auto *near = Raider("Near", {0, 1, 10}), *far = Raider("Far", {2, 1, 16});
  auto* wall = Object::Create("Wall")->Add<BoxCollider>();
  auto hide = [&](const AttackTarget* behind) {
    // There is one wall, put just in front of whoever is to hide, so hiding one man uncovers the
    // other.
    wall->Self()->SetPosition(behind->Self()->Position() - Vec3{0, 0, 0.6f});
  };
  auto aimsFor = [&](float seconds) {
    for (float i = 0; i < seconds; i += 0.1f) RunFor(0.1f), Aim->AutoAimingUpdate();
    return Aim->SelectedTarget.Get();
  };
  Player->Controlled->Input->SetLookOut(true);
  hide(near);
  EXPECT_EQ(aimsFor(0.1f), far);
  Aim->UserLockTarget();  // he fires at him
  hide(far);
  EXPECT_EQ(aimsFor(0.8f), far) << "he may look out again";
  // Now Far has been hidden for 1.3 seconds. He was still kept at 0.8, so the patience runs out
  // somewhere between.
  EXPECT_EQ(aimsFor(0.5f), near);

  Player->SelectTarget(far);
  // Well past the time after which a mere hold was given up above.
  EXPECT_EQ(aimsFor(2.5f), far) << "a level named him";
  near->DisableTarget();
  Player->ClearTarget(far);
  EXPECT_EQ(aimsFor(0.1f), far) << "there is nobody else";
}

TEST_F(HisAim, ADragTakesTheOneNearestToTheCrosshairAndKeepsHim) {
  // This is the drag point mirrored through the eye, so it falls on the very same pixel. Without a
  // look at the depth he would be the best match of all.
  Raider("Behind", Eye->Self()->Position() * 2 - Vec3{0.6f, 1, 16});
  auto *first = Raider("First", {0, 1, 12}), *second = Raider("Second", {0.7f, 1, 16});
  DragTo({0.6f, 1, 16});
  Aim->AutoAimingUpdate();
  DragTo({0, 6, 16});  // nobody there
  // Second is 0.1 beside the point and First 0.6. Neither the update nor the drag into empty space
  // may take the choice from Second.
  EXPECT_EQ(Aim->SelectedTarget, second);
  Aim->AutoSelectUseNearFilter = false;
  DragTo({0.6f, 1, 16});
  // The same drag with the filter off goes to First, who is nearer to the camera at 12 against 16.
  EXPECT_EQ(Aim->SelectedTarget, first);
}

TEST_F(HisAim, ALevelMayNameAnyActiveTargetAndTakeItBack) {
  auto *valve = Raider("Valve", {0, 1, 20}), *near = Raider("Near", {0, 1, 8});
  valve->AutoAiming = false;
  valve->AimLock = true;
  EXPECT_FALSE(Player->TrySelectTarget(nullptr));
  EXPECT_TRUE(Player->TrySelectTarget(valve));
  // Near isn't the selected one, so taking him back must leave Valve alone.
  Player->ClearTarget(near);
  Aim->AutoAimingUpdate();
  Vec3 point;
  EXPECT_TRUE(Aim->IsLocked());
  // Valve is selected and locked, yet offers no position to the automatic aim.
  EXPECT_FALSE(Aim->TryGetAutoAimPosition(point));
  Player->ClearTarget(valve);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Heard, (Lines{"+Valve", "-Valve", "+Near"}));
}

TEST_F(HisAim, WhatAListenerChoosesInTheMiddleOfAChangeStands) {
  auto *a = Raider("A", {0, 1, 8}), *b = Raider("B", {0, 1, 9}), *c = Raider("C", {0, 1, 10});
  // Selecting B first drops A, and in that moment this listener names C. The outer selection must
  // then give up: B is never announced, and "-A" stands before "+C" because the log was bound to A
  // first.
  a->DeselectedEvent.Add(nullptr, [&] { Player->SelectTarget(c); });
  Player->SelectTarget(a);
  Player->SelectTarget(b);
  EXPECT_EQ(Heard, (Lines{"+A", "-A", "+C"}));
  EXPECT_EQ(Aim->SelectedTarget, c);
}

TEST_F(HisAim, SeesWhatTakesDamageThroughHimselfButNotThroughAWall) {
  Vec3 head = He->Body->Head->Position() + Vec3::Up * 0.1f;
  EXPECT_FALSE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
  // As far behind his head as the eye is before it, on the same line, so it shares the pixel.
  Vec3 beyond = head * 2 - Eye->Self()->Position();
  // The collider is on a child and the dummy that takes the damage is its parent, 20 to the side.
  // The hit has to be followed up to it.
  Object* door = Object::Create("Door", PlaceDummy("Truck", {20, 0, 0})->Self());
  door->SetPosition(beyond);
  door->Add<BoxCollider>();
  EXPECT_TRUE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
  Object* wall = Object::Create("Wall");
  // Halfway between his head and the door, so the line meets the wall first.
  wall->SetPosition((head + beyond) / 2);
  wall->Add<BoxCollider>();
  EXPECT_FALSE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
}

}  // namespace
