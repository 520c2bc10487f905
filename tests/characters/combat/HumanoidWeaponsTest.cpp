// What a soldier does with his weapons: triggers, reloads, throws, changes.
#include "characters/feedback/HumanoidOverheadViews.h"
#include "engine/ui/Canvas.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "tests/characters/Soldiers.h"
#include "weapons/visuals/WeaponMagazine.h"

namespace {

// Tells what is done to it.
struct Telltale : Weapon, IWeaponSockets, IWeaponActionsLocker {
  // Points to the list of the test. Make sets it, and it must be set before the first action,
  // since the hooks write through it unasked.
  std::vector<std::string>* Heard = nullptr;
  // Answers for both locks at once: while it is set, the weapon counts as busy and may not be
  // changed.
  bool Locked = false;

  bool SwapLock() const override { return Locked; }
  bool IsActionRunning() const override { return Locked; }
  void OnActionStart() override { Heard->push_back("start"); }
  void OnActionPress() override { Heard->push_back("press"); }
  void OnActionEnd(bool canceled) override { Heard->push_back(canceled ? "cancel" : "end"); }
  void OnGrip() override {}
  void OnUnGrip() override {}
  static void Describe(Type<Telltale>& type) { type.Base<Weapon>(); }
};

// Leaves the hand after the trigger is let go.
struct Stone : Telltale, IWeaponThrow, IWeaponConsumable {
  // True from the moment the trigger is let go until ReleaseThrow or CancelThrow.
  bool Flying = false;
  Vec3 Origin;

  Stone() { EquipType = EquipTypes::Throwing; }
  // Writes neither "end" nor "cancel", so a whole throw reads "start", "press", "released" in
  // Heard.
  void OnActionEnd(bool canceled) override {
    if (!canceled) Flying = true, ShootEvent.Raise();
  }
  void ReleaseThrow() override {
    Heard->push_back("released");
    // Cleared before the event is raised, so that whoever hears it finds the throw finished.
    Flying = false;
    ThrowCompleted.Raise();
  }
  ThrowTypes ThrowType() const override { return ThrowTypes::PalmLaunch; }
  bool ThrowingAction() const override { return Flying; }
  void SetThrowOrigin(Vec3 position, Vec3) override { Origin = position; }
  void CancelThrow() override { Flying = false; }
  // With an ammo entry its reserve is the count, so an empty entry means nothing left to throw;
  // without one there is a single stone.
  int Count() const override { return ConsumableEntry() ? ConsumableEntry()->Reserve() : 1; }
  void SetCount(int) override {}
  static void Describe(Type<Stone>& type) { type.Base<Weapon>(); }
};

// Does nothing with its scope. Being an IWeaponScope is enough for WhatMayBeSelected.
struct Scoped : Telltale, IWeaponScope {
  bool IsScoped() const override { return false; }
  Object* GetScopePoint() const override { return nullptr; }
  void EnterScopeView() override {}
  void ExitScopeView() override {}
  void EnterScopeMode() override {}
  void ExitScopeMode() override {}
  void ShowScopeMask() override {}
  void HideScopeMask() override {}
  static void Describe(Type<Scoped>& type) { type.Base<Weapon>(); }
};

struct Armed : Drill {
  template <class Kind>
  Kind* Make() {
    // The type is registered before a component of it is made. The weapon stands in the scene by
    // itself, in no slot and no hand, until a test gives it to him.
    Types::Add<Kind>();
    Kind* weapon = Object::Create("Weapon")->Add<Kind>();
    weapon->Heard = &Heard;
    return weapon;
  }
  static std::shared_ptr<AmmoEntry> Reserve(int count) {
    auto entry = std::make_shared<AmmoEntry>();
    entry->Set(count);
    return entry;
  }
  bool Hangs(Ref<Weapon> weapon, int slot) const {
    // Says whether the weapon is stowed at the place of that slot, not merely listed in it.
    return weapon->Self()->Parent() == He->Inventory->Slots[size_t(slot)].AttachPoint.Get();
  }
  // Call it after the setup, so that the first taking up of the rifle isn't heard. The slot is
  // part of the text: "show 0" is the pistol's, and -1 stands for a weapon without a slot.
  void HearSwaps() {
    Hear(Equip->StartSwapEvent, "swap");
    Hear(Equip->HideEvent, "empty");
    Equip->ShowEvent.Add(nullptr, [this](int slot) { Heard.push_back(format("show {}", slot)); });
    Hear(Equip->EndSwapEvent, "swapped");
    Equip->ChangedEvent.Add(nullptr, [this](int slot) { Heard.push_back(format("changed {}", slot)); });
  }
};

TEST_F(Armed, TheTriggerHasEdgesAndACancelWaitsForOne) {
  auto* mounted = Make<Telltale>();
  mounted->WeaponOnStand = true;  // fires unaimed, and stays where it is
  Equip->ForceSelectWeapon(mounted);
  Hear(Weapons->ActionCanceledEvent, "called off");
  auto hold = [&](bool held, int frames) {
    He->Input->SetShooting(held);
    Frame::Run(frames);
  };
  hold(true, 3);
  hold(false, 2);
  hold(true, 1);
  // The trigger is still held here, so nothing is called off yet: the next frame presses on, and
  // letting go brings "cancel" where "end" would have been.
  Weapons->CancelMainAction();
  hold(true, 1);
  hold(false, 1);
  hold(true, 1);
  // Putting the weapon away with the trigger held cancels the action at once, without an
  // ActionCanceledEvent.
  Equip->ForceHideWeapon(false);
  EXPECT_EQ(Heard,
            (Lines{"start", "press", "press", "end", "start", "press", "cancel", "called off", "start", "cancel"}));
  EXPECT_EQ(mounted->Self()->Position(), Vec3::Zero);
  // Once put away, the weapon no longer carries his ID.
  EXPECT_EQ(mounted->OwnerID, "");
}

TEST_F(Armed, WhoIsSentOnOrHeldBackWhileHeAimsDoesNotLetFly) {
  auto* mounted = Make<Telltale>();
  mounted->WeaponOnStand = true;
  Equip->ForceSelectWeapon(mounted);
  const std::function<void()> commands[] = {[&] {
                                              He->GoTo(PointAt({0, 0, 6}));
                                            },
                                            [&] { Combat->DisableControll(); },
                                            [&] {
                                              // The trigger is let go and the scene begins before
                                              // the same frame. The release must not pass for the
                                              // end of an action, which would fire.
                                              He->Input->SetShooting(false);
                                              He->PrepareToCutscene();
                                            }};
  for (const auto& command : commands) {
    He->Input->SetShooting(true);
    Frame::Run(3);
    // Forgets the start and the presses, so that exactly what the command causes is left.
    Heard.clear();
    command();
    RunFor(0.2f);
    EXPECT_EQ(Heard, Lines{"cancel"}) << &command - commands;
    He->Input->SetShooting(false);
    // Gives him back what a command took, so that the next round starts with a soldier who obeys.
    Combat->EnableControll();
    WaitForArrival();
  }
}

TEST_F(Armed, WhoReachesForAnotherWeaponWhileHeAimsDoesNotLetFly) {
  He->Inventory->ReplaceInSlot(0, Make<Telltale>(), true);
  Equip->ForceSelectWeapon(0);
  He->Input->SetShooting(true);
  He->Input->SetLookOut(true);
  // Without this wait he might not be ready to fire, and the test would pass for the wrong reason.
  Wait([&] { return Combat->CanShoot(); });
  Heard.clear();
  Equip->SelectWeapon(1);
  Wait([&] { return !Equip->SwapAction(); });
  // On a weapon that fires when the trigger is let go, an "end" would be a shot.
  EXPECT_EQ(std::ranges::count(Heard, "end"), 0);
}

TEST_F(Armed, TheFreeHandGoesToItsGrip) {
  struct Case {
    bool LeftHanded, Stand, Heavy, Dual, Left, Right;
  };
  // The last two columns are the hands that are led to a grip. An ordinary weapon lies in the
  // right hand and leads the left one; a left-handed one turns this round. A stand or a heavy
  // weapon needs both, and a pair leaves both free.
  const Case cases[] = {
      {0, 0, 0, 0, 1, 0}, {0, 1, 0, 0, 1, 1}, {0, 0, 1, 0, 1, 1}, {0, 0, 0, 1, 0, 0}, {1, 0, 0, 0, 0, 1}};
  for (const Case& each : cases) {
    auto* weapon = Make<Telltale>();
    weapon->SetLeftHandPoint(Object::Create("Left", weapon->Self()));
    weapon->SetRightHandPoint(Object::Create("Right", weapon->Self()));
    weapon->LeftHanded = each.LeftHanded;
    weapon->WeaponOnStand = each.Stand;
    weapon->SetIsHeavy(each.Heavy);
    weapon->SetIsDual(each.Dual);
    Equip->ForceSelectWeapon(weapon);
    Frame::Run();
    EXPECT_EQ(std::pair(IK->IsLeftHandEnabled, IK->IsRightHandEnabled), std::pair(each.Left, each.Right))
        << &each - cases;
    // A weapon on a stand stays out of his hands, so it gets no parent.
    EXPECT_EQ(weapon->Self()->Parent(), each.Stand        ? nullptr
                                        : each.LeftHanded ? IK->LeftItemSocket.Get()
                                                          : IK->RightItemSocket.Get());
  }
}

TEST_F(Armed, BothHandsHoldAHeavyWeaponAndAMountedOne) {
  auto off = [&](const Object* socket, const Object* grip) { return Distance(socket->Position(), grip->Position()); };
  Fire(true);
  RunFor(1);
  // The weapon is marked as heavy while it is put away, so that he takes it up as a heavy one.
  Equip->ForceHideWeapon(false);
  Rifle->SetIsHeavy(true);
  Equip->ForceSelectWeapon(1);
  for (Vec3 target : {Vec3{0, 1.4f, 12}, Vec3{5, 4, 9}}) {
    IK->LookAtPoint->SetPosition(target);
    RunFor(1);
    // Seen from the rifle itself, not from his eyes, as the two differ at short range. The second
    // target is high and to the side, where both hands have to follow the turn.
    EXPECT_LT(Angle(Rifle->Self()->Forward(), target - Rifle->Self()->Position()), 2);
    EXPECT_LT(off(IK->LeftItemSocket.Get(), Rifle->LeftHandPoint()), 0.03f);
  }

  Equip->ForceHideWeapon(false);
  // Taken from its slot before it is set up, so that he has no claim to it as one of his own two
  // weapons.
  He->Inventory->ClearSlot(1);
  Rifle->SetIsHeavy(false);
  Rifle->WeaponOnStand = true;
  Rifle->Self()->SetParent(nullptr);
  // At the height of his chest and within reach of both arms, as a mounted gun would stand.
  Rifle->Self()->SetPose({0.05f, 1.15f, 0.2f}, Quat::Identity);
  Equip->ForceSelectWeapon(Rifle.Get());
  RunFor(1.5f);
  EXPECT_LT(off(IK->RightItemSocket.Get(), Rifle->RightHandPoint()), 0.03f);
  EXPECT_LT(off(IK->LeftItemSocket.Get(), Rifle->LeftHandPoint()), 0.03f);
}

TEST_F(Armed, APistolThatIsTappedAgainAtOnceStillShootsStraight) {
  Equip->ForceSelectWeapon(0);
  // So fast that nearly any frame with a raised pistol fires, which catches him before he has
  // finished aiming.
  Pistol->FireRate = 3000;
  float worst = 0;
  // Measured when a shot goes off; how the pistol points between shots doesn't matter.
  Pistol->ShootEvent.Add(nullptr, [&] {
    worst = std::max(worst, Angle(Pistol->Self()->Forward(), IK->LookAtPoint->Position() - Pistol->Self()->Position()));
  });
  // Without recoil, what is left of the angle comes from the aiming alone.
  Pistol->RecoilPower = 0;
  for (int pause = 1; pause < 16; ++pause) {
    Fire(true);
    // Refilled before each frame, or an empty magazine would end the shots early.
    for (int frame = 0; frame < 40; ++frame) Pistol->SetBullets(12), Frame::Run();
    // The pause belongs to the round before, so the number is one less; the first round reads 0.
    // The exchange clears the worst angle for the next round.
    EXPECT_LT(std::exchange(worst, 0), 6) << "after a pause of " << pause - 1;
    Fire(false);
    Frame::Run(pause);
  }
}

TEST_F(Armed, AReloadTakesWhatTheReserveHas) {
  struct Case {
    int Reserve, Loaded, Left;
  };
  // The rifle holds 30. With 5 loaded it takes 25, so 100 leave 75. A reserve of 10 goes in whole
  // and makes 15, and with 0 the reload doesn't begin.
  for (Case each : {Case{10, 15, 0}, Case{100, 30, 75}, Case{0, 5, 0}}) {
    auto reserve = Reserve(each.Reserve);
    Weapons->RegisterAmmoEntry(Rifle.Get(), reserve);
    Equip->RestoreWeapon();
    Rifle->SetBullets(5);
    He->Reload();
    EXPECT_EQ(Weapons->IsReloading(), each.Reserve > 0);
    Wait([&] { return !Combat->IsActionPlaying(); });
    EXPECT_EQ(Rifle->Bullets(), each.Loaded);
    EXPECT_EQ(reserve->Reserve(), each.Left);
  }
}

TEST_F(Armed, AReloadCutShortPutsTheMagazineBackAndLoadsNothing) {
  Object* magazine = Rifle->Get<WeaponMagazine>()->Magazine.Get();
  // Remembered before the first reload, while the magazine still sits in the rifle.
  const Pose seat = magazine->Local();
  const std::function<void()> interruptions[] = {[&] { Weapons->CancelReload(); }, [&] { Combat->DisableControll(); },
                                                 [&] { Equip->DisableWeaponLayer(); }, [&] { Equip->SelectWeapon(0); }};
  for (const auto& interrupt : interruptions) {
    // Undoes what the round before has left, such as the control that was taken from him.
    Combat->EnableControll();
    Equip->RestoreWeapon();
    Rifle->SetBullets(5);
    He->Reload();
    RunFor(1);
    // After one second the magazine is in his left hand; an interruption before that would have
    // nothing to put back.
    EXPECT_EQ(magazine->Parent(), IK->LeftItemSocket.Get());
    interrupt();
    RunFor(3);
    EXPECT_EQ(magazine->Parent(), Rifle->Self());
    EXPECT_EQ(magazine->Local(), seat);
    EXPECT_EQ(Rifle->Bullets(), 5);
    // Left on, this flag would carry over into the next reload.
    EXPECT_FALSE(Body->GetBool("ExitReloadLock"));
  }
  // One message for each of the four ways, so none of them cancels twice.
  EXPECT_EQ(Logged.Count("CancelReload"), 4);
}

TEST_F(Armed, TheSignOverHisHeadShowsAsLongAsHeReloads) {
  Object* canvas = Object::Create("Sign", Root.Get());
  canvas->SetActive(false);
  Object* sign = Object::Create("Picture", canvas);
  auto* view = sign->Add<CanvasGroupFader>();
  view->Target = sign->Add<CanvasGroup>();
  view->InitShowedState = false;
  auto* indicator = canvas->Add<HumanoidReloadIndicator>();
  ReadRecord(*indicator->Info(), indicator, ReadJson(R"({ "_humanoid": "..", "View": "Picture" })"),
             {.Content = true, .Base = canvas});
  // Switched on last, when the view and the indicator have their fields, so that neither starts
  // without them.
  canvas->SetActive(true);

  // The clip lasts 2.2 s, so 0.5 + 2 s sees it through. The other two must take the sign away at
  // once, without a frame in between. Death comes last, because nobody revives him.
  const std::function<void()> ends[] = {[&] { RunFor(2); }, [&] { Weapons->CancelReload(); },
                                        [&] { Root->Get<Life>()->End(); }};
  for (const auto& end : ends) {
    Wait([&] { return !Combat->IsActionPlaying(); });
    Rifle->SetBullets(5);
    He->Reload();
    RunFor(0.5f);
    EXPECT_TRUE(view->IsShowed);
    end();
    EXPECT_FALSE(view->IsShowed);
  }
}

TEST_F(Armed, AThrowStartsAtHisSideOfTheCoverAndHeTakesHisGunAgain) {
  Combat->SwapAfterThrow = true;
  Stone* stone = Make<Stone>();
  He->Inventory->ReplaceInSlot(0, stone, true);
  He->GoTeleport(CoverAt({}, ShelterType::Sit, DirectionType::Right));
  Equip->SelectWeapon(0);
  Wait([&] { return !Equip->SwapAction(); });
  He->Input->SetShooting(true);  // needs no aim
  Frame::Run(2);
  // The cover is a low one and he leans out to the right, so the throw starts from SitR and not
  // from where he stands.
  EXPECT_EQ(stone->Origin, IK->ThrowPoints->SitR->Position());
  He->Input->SetShooting(false);
  Frame::Run(2);
  EXPECT_EQ(Playing(1), "Throwing.PalmLaunch");
  // The order comes in the middle of the throw. He lets the stone go first and has the rifle
  // selected by the time he moves; "released" in Heard shows that the throw wasn't dropped.
  He->GoTo(PointAt({5, 0, 0}));
  Wait([&] { return Motion->InProcess(); });
  EXPECT_EQ(Heard, (Lines{"start", "press", "released"}));
  EXPECT_EQ(Equip->SelectedWeapon(), Rifle.Get());
}

TEST_F(Armed, ASceneBreaksOffHisThrow) {
  He->Inventory->ReplaceInSlot(0, Make<Stone>(), true);
  Equip->SelectWeapon(0);
  Wait([&] { return !Equip->SwapAction(); });
  Fire(true);
  Frame::Run(2);
  Fire(false);
  Frame::Run();
  EXPECT_TRUE(Weapons->Context.IsThrowingAction());
  He->PrepareToCutscene();
  // Asked without a frame in between: the scene may begin at once, and a throw that was still
  // running would disturb it.
  EXPECT_FALSE(Weapons->Context.IsThrowingAction());
}

TEST_F(Armed, WhoIsSentOnWithAGrenadeInHandTakesHisGunBeforeHeGoes) {
  Combat->SwapAfterThrow = true;
  He->Inventory->ReplaceInSlot(0, Make<Stone>(), true);
  // At 0.1 s he is still changing weapons, at 3 s the stone is in his hand. The target is at z =
  // 5.9 and then at z = 3, so that he really has to walk the second time.
  for (float drawnFor : {0.1f, 3.f}) {
    Equip->SelectWeapon(0);
    RunFor(drawnFor);
    He->GoToWithMode(PointAt({0, 0, 6 - drawnFor}), HumanoidMotion::MoveModes::Walk, true);
    Wait([&] { return Motion->IsMoving(); });
    EXPECT_EQ(Equip->SelectedWeapon(), Rifle.Get());
    WaitForArrival();
  }
}

TEST_F(Armed, AChangeOfWeaponsKeepsItsTimes) {
  // Every row gets the same times, whatever weapon it is for. They show up below: 0.2 s until the
  // rifle leaves his hand, 0.5 + 0.3 = 0.8 s until the pistol is in it, and 0.4 s until the change
  // is over.
  for (auto& row : He->Body->AnimatorLayersConfig->WeaponLayers) row = {"", row.EquipType, 0.3f, 0.4f, 0.2f, 0.5f};
  HearSwaps();
  EXPECT_FALSE(Equip->SelectWeapon(1));  // he holds it
  EXPECT_TRUE(Equip->SelectWeapon(0));
  EXPECT_FALSE(Equip->HideWeapon());  // one at a time
  EXPECT_EQ(Playing(1), "holster_back");
  EXPECT_NEAR(Wait([&] { return !Equip->SelectedWeapon(); }), 0.2f, 0.03f);
  EXPECT_TRUE(Hangs(Rifle, 1));
  EXPECT_NEAR(Wait([&] { return Equip->SelectedWeapon(); }), 0.8f, 0.05f);
  // The free hand waits for the end of the change; led to the grip earlier, it would pull at a
  // weapon that is still moving.
  EXPECT_FALSE(IK->IsLeftHandEnabled);
  EXPECT_NEAR(Wait([&] { return !Equip->SwapAction(); }), 0.4f, 0.03f);
  EXPECT_EQ(Heard, (Lines{"swap", "empty", "show 0", "swapped", "changed 0"}));
  Fire(true);
  // Waits for a shot and for the hand on the grip, so that the change back begins while he is
  // firing.
  Wait([&] { return Pistol->Bullets() < Pistol->BulletMax() && IK->LeftHandWeight() == 1; });
  EXPECT_TRUE(Equip->SelectLastWeapon());
}

TEST_F(Armed, AChangeCutShortEndsWithWhatHeHoldsOrReachesFor) {
  // After 0.1 s the rifle hasn't left his hand, so he keeps it; after 0.45 s it has, and he ends
  // with the pistol.
  for (auto [after, expected] : {std::pair{0.1f, Rifle}, {0.45f, Pistol}}) {
    Equip->SelectWeapon(0);
    RunFor(after);
    Equip->InterruptWeaponState();
    EXPECT_FALSE(Equip->SwapAction());
    RunFor(2);
    EXPECT_EQ(Equip->SelectedWeapon(), expected.Get());
    EXPECT_EQ(IK->LeftHandWeight(), 1);
  }
}

TEST_F(Armed, AWeaponWithoutASlotIsTakenUpAndLetFall) {
  Ref<Weapon> found = Object::Instantiate(Assets::Load<Object>("weapons/rifle"))->Get<Weapon>();
  HearSwaps();
  Equip->SelectWeapon(found.Get());
  Wait([&] { return !Equip->SwapAction(); });
  // The same events in the same order as for his own weapons, with -1 for the slot.
  EXPECT_EQ(Heard, (Lines{"swap", "empty", "show -1", "swapped", "changed -1"}));
  EXPECT_EQ(found->Self()->Parent(), IK->RightItemSocket.Get());
  EXPECT_TRUE(Equip->SelectLastWeapon());
  EXPECT_EQ(Playing(1), "holster_outside");
  RunFor(3);
  // With no slot to go back to, it is let go into the scene.
  EXPECT_EQ(found->Self()->Parent(), nullptr);
  EXPECT_NEAR(found->Self()->Position().y, 0.05f, 0.1f);  // on the ground, not through it
}

TEST_F(Armed, WhatMayBeSelected) {
  for (int slot : {-1, 2}) EXPECT_FALSE(Equip->SelectWeapon(slot));

  Pistol->SetBullets(0);
  // Without an ammo entry nobody keeps count of his reserve, so an empty pistol may be taken. With
  // an entry of 0 it is refused, as it could not be loaded.
  EXPECT_TRUE(Equip->CanSelectWeapon(Pistol.Get()));
  Weapons->RegisterAmmoEntry(Pistol.Get(), Reserve(0));
  EXPECT_FALSE(Equip->SelectWeapon(0));
  // Removed again, for the last line needs a pistol that he may take.
  Weapons->RemoveAmmoEntry(Pistol.Get());

  Stone* stone = Make<Stone>();
  Weapons->RegisterAmmoEntry(stone, Reserve(0));
  EXPECT_FALSE(Equip->CanSelectWeapon(stone));

  Scoped* scoped = Make<Scoped>();
  Hear(Equip->WeaponSelectionChanged, "scopes");
  EXPECT_FALSE(Equip->CanSelectWeapon(scoped));
  Equip->SetScopeWeaponAllowed(true);
  // Allowing it twice raises the event once: it tells of a change, not of a call.
  Equip->SetScopeWeaponAllowed(true);
  EXPECT_TRUE(Equip->CanSelectWeapon(scoped));
  EXPECT_EQ(Heard, Lines{"scopes"});

  He->GoTo(PointAt({0, 0, 8}));
  EXPECT_FALSE(Equip->SelectWeapon(0));
  // Force passes over what refuses SelectWeapon, here his being on the way.
  Equip->ForceSelectWeapon(scoped);
  WaitForArrival();
  scoped->Locked = true;
  EXPECT_FALSE(Equip->SelectWeapon(0));
  scoped->Locked = false;
  EXPECT_TRUE(Equip->SelectWeapon(0));
}

TEST_F(Armed, DroppedWeaponsFlyAndLand) {
  // The rifle comes out of his hands and the pistol from his hip; each must leave him in its own
  // direction, along z and along x.
  Equip->DropFromSlot(1, {0, 1, 3}, {0, 5, 0});
  Equip->DropFromSlot(0, {3, 1, 0}, {});
  RunFor(3);
  EXPECT_GT(Rifle->Self()->Position().z, 1);
  EXPECT_GT(Pistol->Self()->Position().x, 1);
  for (Ref<Weapon> weapon : {Rifle, Pistol}) EXPECT_NEAR(weapon->Self()->Position().y, 0.05f, 0.1f);
  EXPECT_EQ(Equip->SelectedSlot(), -1);
  EXPECT_EQ(Equip->FindSlotWithWeapon(), 1);  // goes on naming what fell from his hands
}

}  // namespace
