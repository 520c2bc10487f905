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
    Aim->Init(Player.Get(), Eye.Get(), Area.Get());
  }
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
  void DragTo(Vec3 point) {
    Area->Self()->SetPosition({PixelOf(point).x, PixelOf(point).y, 0});
    Aim->SelectTargetAtCrosshair();
  }

  Ref<PlayerTargetSelector> Aim;
  Ref<RectTransform> Area;
};

TEST_F(HisAim, TakesTheNearestEnemyThatIsOnTheScreen) {
  Raider("Friend", {0, 1, 3})->Tag = 0;
  Raider("Barrel", {0, 1, 4})->AutoAiming = false;
  Raider("Dead", {0, 1, 5})->Active = false;
  Raider("Aside", {6, 1, 3});
  Raider("Behind", {0, 2.5f, -8});  // its mirror image lies in the middle of the screen
  Raider("Far", {0, 1, 16});
  Aim->AutoAimingUpdate();
  Aim->AutoAimingUpdate();
  Raider("Near", {1, 1, 10});
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Heard, (Lines{"+Far", "-Far", "+Near"}));
  Vec3 point;
  EXPECT_TRUE(Aim->TryGetAutoAimPosition(point));
  EXPECT_EQ(point, (Vec3{1, 1, 10}));
}

TEST_F(HisAim, WhileHeHidesOnlyAMatchKeepsItOnWhomItShowsWhenAnotherIsALittleNearer) {
  auto* shown = Raider("Shown", {0, 1, 14});
  Aim->AutoAimingUpdate();
  auto* nearer = Raider("Nearer", {1, 1, 12});
  Aim->KeepsShown = true;
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, shown);
  Aim->KeepsShown = false;
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, nearer);
}

TEST_F(HisAim, StaysOnWhomHeFiredAtUntilThatOneFalls) {
  auto* far = Raider("Far", {0, 1, 16});
  Aim->AutoAimingUpdate();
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

TEST_F(HisAim, LeavesWhoHidesForWhomHeCanHit) {
  auto *near = Raider("Near", {0, 1, 10}), *far = Raider("Far", {2, 1, 16});
  auto* wall = Object::Create("Wall")->Add<BoxCollider>();
  auto hide = [&](const AttackTarget* behind) {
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
  EXPECT_EQ(aimsFor(1), far) << "he may look out again";
  EXPECT_EQ(aimsFor(0.5f), near);
  hide(near);
  EXPECT_EQ(aimsFor(1.5f), far);
  EXPECT_EQ(aimsFor(0.5f), far) << "though the hidden one is nearer";
  Player->Controlled->Input->SetLookOut(false);
  hide(far);
  EXPECT_EQ(aimsFor(0.6f), near) << "the next burst is for whom it can hit";

  Player->SelectTarget(far);
  EXPECT_EQ(aimsFor(2.5f), far) << "a level named him";
  near->DisableTarget();
  Player->ClearTarget(far);
  EXPECT_EQ(aimsFor(0.1f), far) << "there is nobody else";
}

TEST_F(HisAim, WhileHeLeansOutTheCrosshairGoesFarOnlyForWantOfSomebodyNearIt) {
  Aim->Patience = 0.3f;
  auto *first = Raider("First", {0, 1, 12}), *aside = Raider("Aside", {2, 1, 11});
  Player->Controlled->Input->SetLookOut(true);
  DragTo({0, 1, 12});
  Object::Create("Wall", first->Self())->Add<BoxCollider>()->Self()->SetPosition({0, 1, 11.4f});
  auto aimsFor = [&](float seconds) {
    for (float i = 0; i < seconds; i += 0.1f) RunFor(0.1f), Aim->AutoAimingUpdate();
    return Aim->SelectedTarget.Get();
  };
  EXPECT_EQ(aimsFor(0.6f), first) << "he will soon look out again";
  auto* beside = Raider("Beside", {0.8f, 1, 16});
  EXPECT_EQ(aimsFor(0.1f), beside);
  beside->DisableTarget();
  first->DisableTarget();
  auto* next = Raider("Next", {0.8f, 1, 15});
  EXPECT_EQ(aimsFor(0.1f), next) << "though one who is nearer stands aside";
  Aim->UserLockTarget();  // he fires at him
  next->Self()->SetPosition({0.8f, -9, 15});
  EXPECT_EQ(aimsFor(0.6f), next);
  EXPECT_EQ(aimsFor(0.4f), aside);
}

TEST_F(HisAim, WhileHeLeansOutItIsNotOnOneFarOffForLongWhileSomebodyMuchNearerCanBeHit) {
  auto *first = Raider("First", {0, 1, 20}), *far = Raider("Far", {0.8f, 1, 20}), *near = Raider("Near", {2, 1, 11});
  Player->Controlled->Input->SetLookOut(true);
  DragTo({0, 1, 20});
  first->DisableTarget();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, near) << "though the other one is nearer to the crosshair";

  near->Self()->SetPosition({2, -9, 11});  // he has ducked
  auto aimsFor = [&](float seconds) {
    for (float i = 0; i < seconds; i += 0.1f) {
      RunFor(0.1f);
      if (!Aim->SelectCloseTarget()) Aim->AutoAimingUpdate();
    }
    return Aim->SelectedTarget.Get();
  };
  EXPECT_EQ(aimsFor(1.5f), far);
  near->Self()->SetPosition({2, 1, 11});
  EXPECT_EQ(aimsFor(2), far) << "in a level he keeps whom he fires at";
  Aim->KeepsFar = 4;
  EXPECT_EQ(aimsFor(0.3f), far);
  EXPECT_EQ(aimsFor(2), near);
}

TEST_F(HisAim, WhereEnemiesRunAboutItWaitsLongerForOneCloseByThanForOneFarOff) {
  Aim->KeepsShown = true;
  Player->Controlled->Input->SetLookOut(true);
  auto* wall = Object::Create("Wall")->Add<engine::BoxCollider>();
  for (const bool isClose : {true, false}) {
    auto* ducks = Raider("Ducks", isClose ? Vec3{-1, 1, 5} : Vec3{-3, 1, 13});
    auto* far = Raider("Far", {3, 1, 15});
    Aim->SuggestTarget(ducks);
    Aim->AutoAimingUpdate();
    wall->Size = {1, 4, 0.2f};
    wall->Self()->SetPosition(ducks->Self()->Position() - Vec3::Forward * 0.6f);
    auto aimsAfter = [&](float seconds) {
      for (; seconds > 0; seconds -= 0.1f) RunFor(0.1f), Aim->AutoAimingUpdate();
      return Aim->SelectedTarget.Get();
    };
    EXPECT_EQ(aimsAfter(1.5f), isClose ? ducks : far);
    EXPECT_EQ(aimsAfter(1), far);
    for (AttackTarget* gone : {ducks, far}) gone->DisableTarget();
    wall->Self()->SetPosition({0, -20, 0});
    RunFor(2);
  }
}

TEST_F(HisAim, WhereEnemiesRunAboutItRestsForAMomentAfterAKill) {
  Aim->KeepsShown = true;
  Player->Controlled->Input->SetLookOut(true);
  for (const bool byFinger : {false, true}) {
    SCOPED_TRACE(byFinger);
    auto* hit = Raider("Hit", {1.5f, 1, 14});
    Aim->SuggestTarget(hit);
    if (byFinger) Aim->Mean(hit);
    Aim->AutoAimingUpdate();
    auto* next = Raider("Next", {-0.8f, 1, 6});  // much nearer
    hit->DisableTarget();
    auto aimsAfter = [&](float seconds) {
      RunFor(seconds);
      if (!Aim->SelectCloseTarget()) Aim->AutoAimingUpdate();
      return Aim->SelectedTarget.Get();
    };
    EXPECT_FALSE(aimsAfter(0));
    EXPECT_FALSE(aimsAfter(0.3f));
    EXPECT_EQ(aimsAfter(byFinger ? 1.f : 0.3f), next);
    next->DisableTarget();
    Aim->LetGo();
    RunFor(2);
  }
}

TEST_F(HisAim, WhileHeLeansOutNobodyHiddenLeadsHisAimAway) {
  auto *hit = Raider("Hit", {0, 1, 10}), *aside = Raider("Aside", {2, 1, 14});
  auto hide = [](const AttackTarget* behind) {
    auto* wall = Object::Create("Wall")->Add<BoxCollider>();
    wall->Self()->SetPosition(behind->Self()->Position() - Vec3{0, 0, 0.6f});
    return wall->Self();
  };
  Object* wall = hide(aside);
  Player->Controlled->Input->SetLookOut(true);
  DragTo({0, 1, 10});
  hit->DisableTarget();
  Aim->AutoAimingUpdate();
  EXPECT_FALSE(Aim->SelectedTarget);

  auto* close = Raider("Close", {0.2f, 1, 12});
  hide(close);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, close) << "he may look out again";
  close->Self()->SetPosition({-2, 1, 14});
  hide(close);
  RunFor(1.3f);
  Aim->AutoAimingUpdate();
  EXPECT_FALSE(Aim->SelectedTarget) << "he has gone on";
  wall->SetActive(false);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, aside);
}

TEST_F(HisAim, WhileHeLeansOutItLeavesWhoFallsBeforeHeFires) {
  auto *near = Raider("Near", {0, 1, 10}), *far = Raider("Far", {1, 1, 16});
  Player->Controlled->Input->SetLookOut(true);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, near);
  near->DisableTarget();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, far);
}

TEST_F(HisAim, WhereAFingerHasLedItHeAwaitsNobodyForLongOnceTheOneThereHasFallen) {
  auto *there = Raider("There", {0, 1, 14}), *aside = Raider("Aside", {3, 1, 14});
  Player->Controlled->Input->SetLookOut(true);
  Aim->HoldPlace();
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, there);
  there->DisableTarget();  // before he fires at him
  RunFor(1.5f);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Aim->SelectedTarget, aside);
}

TEST_F(HisAim, ADragTakesTheOneNearestToTheCrosshairAndKeepsHim) {
  Raider("Behind", Eye->Self()->Position() * 2 - Vec3{0.6f, 1, 16});
  auto *first = Raider("First", {0, 1, 12}), *second = Raider("Second", {0.7f, 1, 16});
  DragTo({0.6f, 1, 16});
  Aim->AutoAimingUpdate();
  DragTo({0, 6, 16});  // nobody there
  EXPECT_EQ(Aim->SelectedTarget, second);
  Aim->AutoSelectUseNearFilter = false;
  DragTo({0.6f, 1, 16});
  EXPECT_EQ(Aim->SelectedTarget, first);
}

TEST_F(HisAim, ALevelMayNameAnyActiveTargetAndTakeItBack) {
  auto *valve = Raider("Valve", {0, 1, 20}), *near = Raider("Near", {0, 1, 8});
  valve->AutoAiming = false;
  valve->AimLock = true;
  EXPECT_FALSE(Player->TrySelectTarget(nullptr));
  EXPECT_TRUE(Player->TrySelectTarget(valve));
  Player->ClearTarget(near);
  Aim->AutoAimingUpdate();
  Vec3 point;
  EXPECT_TRUE(Aim->IsLocked());
  EXPECT_FALSE(Aim->TryGetAutoAimPosition(point));
  Player->ClearTarget(valve);
  Aim->AutoAimingUpdate();
  EXPECT_EQ(Heard, (Lines{"+Valve", "-Valve", "+Near"}));
}

TEST_F(HisAim, WhatAListenerChoosesInTheMiddleOfAChangeStands) {
  auto *a = Raider("A", {0, 1, 8}), *b = Raider("B", {0, 1, 9}), *c = Raider("C", {0, 1, 10});
  a->DeselectedEvent.Add(nullptr, [&] { Player->SelectTarget(c); });
  Player->SelectTarget(a);
  Player->SelectTarget(b);
  EXPECT_EQ(Heard, (Lines{"+A", "-A", "+C"}));
  EXPECT_EQ(Aim->SelectedTarget, c);
}

TEST_F(HisAim, SeesWhatTakesDamageThroughHimselfButNotThroughAWall) {
  Vec3 head = He->Body->Head->Position() + Vec3::Up * 0.1f;
  EXPECT_FALSE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
  Vec3 beyond = head * 2 - Eye->Self()->Position();
  Object* door = Object::Create("Door", PlaceDummy("Truck", {20, 0, 0})->Self());
  door->SetPosition(beyond);
  door->Add<BoxCollider>();
  EXPECT_TRUE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
  Object* wall = Object::Create("Wall");
  wall->SetPosition((head + beyond) / 2);
  wall->Add<BoxCollider>();
  EXPECT_FALSE(Aim->IsDamagableAtCrosshair(PixelOf(head)));
}

}  // namespace
