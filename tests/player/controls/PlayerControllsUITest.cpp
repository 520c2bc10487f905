/*
 * Plays the touch controls from the finger to the shot. Start brings up the level with its hud,
 * touches are sent as pixels or handed straight to the controls, and the tests then look at the
 * look-out and shooting flags, the crosshair's place, the chosen target and the weapon in hand. A
 * touch becomes a hold, a choice of target or a drag, depending on where it lands and how far it
 * moves. The fixture's player, his equipment and the saved items are shared by all steps of a
 * test, so the steps build on each other.
 */
#include "enemies/simplebot/SimpleBot.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/hud/DefaultCrosshairView.h"
#include "tests/player/Hud.h"
#include "weapons/base/WeaponDataSO.h"

struct Controlling : Hud {
  // One who stands there, as if he couldn't be killed.
  static std::string Raider(std::string_view name, float right, float ahead) {
    // Begins with a comma, so that several can be joined with + and handed to Start as one text.
    // The doubled braces come out single.
    return format(R"(, {{ "name": "{}", "template": "raider", "at": [{}, 0, {}], "turn": [0, 180, 0],
                          "set": {{ ":SimpleBot": {{ "Health": 100000 }} }} }})",
                  name, right, ahead);
  }
  static AttackTarget* TargetOf(std::string_view name) { return At(name)->Get<Humanoid>()->SelfAttackTarget.Get(); }
  static Vec2 HeartOf(std::string_view name) { return PixelOf(TargetOf(name)->AimTransform()->Position()); }
  // A little above the head's pivot, in the head's own space, so it follows when the head turns.
  static Vec2 HeadOf(std::string_view name) {
    return PixelOf(At(name)->Get<Humanoid>()->Body->Head->ToWorld({0, 0.1f, 0}));
  }
  const AttackTarget* Chosen() const { return Player->TargetSelector()->SelectedTarget.Get(); }
};

TEST_F(Controlling, HoldingLeansOutAndFiresAtTheEnemyAndLettingGoHides) {
  Start();
  Dummy* enemy = Enemy();
  // Time for the automatic aim to find the enemy and bring the crosshair to him.
  RunFor(1.5f);
  EXPECT_LT(Distance(Crosshair(), PixelOf(enemy->Self()->Position())), 5);

  Press(Thumb);
  EXPECT_TRUE(He->Input->LookOut() && He->Input->Shooting && In("*Finger")->Active());
  Wait([&] { return !enemy->Hits.empty(); });
  EXPECT_TRUE(In("*Crosshair/Hit/Mark")->Active());  // in the frame of the hit
  Release();
  EXPECT_FALSE(He->Input->LookOut() || He->Input->Shooting || In("*Finger")->Active());
}

TEST_F(Controlling, HeFiresOnlyAtWhatTakesDamageAndALittleLonger) {
  Start();
  Controls->lateShootingTime = 1;
  Press(Thumb);
  RunFor(0.5f);
  // A press alone brings him out of cover. With nothing to hit under the crosshair he holds his
  // fire.
  EXPECT_TRUE(He->Input->LookOut());
  EXPECT_FALSE(He->Input->Shooting);

  Ref<Dummy> enemy = Enemy();
  Wait([&] { return He->Input->Shooting; });
  Object::Destroy(enemy->Self());
  // The enemy is gone, and lateShootingTime is 1: after 0.9 seconds he still fires, after 1.1 he
  // has stopped.
  RunFor(0.9f);
  EXPECT_TRUE(He->Input->Shooting);
  RunFor(0.2f);
  EXPECT_FALSE(He->Input->Shooting);
  // Nobody stands there now either. Without this restriction one frame is enough for him to fire
  // at nothing.
  Held().Weapon->ShootOnlyAtDamageable = false;
  Frame::Run();
  EXPECT_TRUE(He->Input->Shooting);

  Release();
  // With the weapon hidden, a press brings him neither out nor to shoot.
  Equip->ForceHideWeapon(false);
  Press(Thumb);
  EXPECT_FALSE(He->Input->LookOut() || He->Input->Shooting);
}

TEST_F(Controlling, ADragAimsOnceItIsFarEnoughFromThePressAndStaysInTheZone) {
  Start();
  Screen::SetDpi(160);
  Controls->CrosshairDragThreshold = 0.25f;  // 40 pixels
  Vec2 before = Crosshair();
  Controls->InputAimDown({.Position = Thumb, .Move = {}, .Start = Thumb, .Point = {}});
  // Takes the whole way from the press and the last step apart, since the threshold is measured on
  // the first and the crosshair moves by the second. It gives back how far the crosshair is from
  // where it began.
  auto dragTo = [&](float right, float step) {
    Controls->InputAimDrag({.Position = Thumb + Vec2{right, 0}, .Move = {step, 0}, .Start = Thumb, .Point = {}});
    Frame::Run();
    return Crosshair().x - before.x;
  };
  EXPECT_NEAR(dragTo(20, 20), 0, 1);
  EXPECT_NEAR(dragTo(40, 20), 0, 1);
  EXPECT_NEAR(dragTo(60, 20), 0, 1);  // this one only begins it
  // 20 and 40 don't exceed the 40 pixels. 60 does, but its step is used up in starting the drag.
  // From there on the steps count, so 100 more pixels move the crosshair by 100.
  EXPECT_NEAR(dragTo(160, 100), 100, 1);
  // The enormous step is cut off at the zone's right edge. Adding before.x turns the difference
  // back into a place on the screen.
  EXPECT_NEAR(dragTo(5000, 5000) + before.x, Controls->CrosshairZone->ScreenRect().Right(), 1);
}

TEST_F(Controlling, TheFingerOverrulesTheAutomaticAimUntilItIsLifted) {
  Start();
  Dummy *near = Enemy({1.5f, 1.5f, 10}), *far = Enemy({-1.5f, 2, 15});
  RunFor(1.5f);
  Press(Thumb);
  RunFor(1);
  // This step only starts the drag. The next one carries the way from the crosshair to Far, added
  // to where the thumb now is.
  Move(Thumb + Vec2{0, 30});
  Move(Thumb + Vec2{0, 30} + PixelOf(far->Self()->Position()) - Crosshair());
  near->Hits.clear();
  RunFor(0.6f);
  EXPECT_FALSE(far->Hits.empty());
  Release();
  // Long enough for the automatic aim to go back to Near, who is closer, if the choice weren't
  // kept.
  RunFor(1.5f);
  EXPECT_LT(Distance(Crosshair(), PixelOf(far->Self()->Position())), 5);  // his choice is kept
}

TEST_F(Controlling, APressChoosesTheEnemyBelowTheFingerAndNobodyElse) {
  Start(Raider("Near", 1, 9) + Raider("Far", -2, 14));
  RunFor(1);
  ASSERT_EQ(Chosen(), TargetOf("/Near"));
  // His heart, his head and 25 pixels beside the heart all count as touching him.
  for (const Vec2 touched : {HeartOf("/Far"), HeadOf("/Far"), HeartOf("/Far") + Vec2{-25, 0}}) {
    Press(touched);
    EXPECT_EQ(Chosen(), TargetOf("/Far"));
    RunFor(0.8f);
    EXPECT_LT(Distance(Crosshair(), HeartOf("/Far")), 20);
    Release();
    RunFor(0.5f);
    EXPECT_EQ(Chosen(), TargetOf("/Far")) << "whom he has chosen, he keeps";
    // Goes back to Near, so that the next touch has a change to make and can't pass on the choice
    // before it.
    Press(HeartOf("/Near")), Release();
  }
  // 150 pixels beside him is too far to mean Far, and the choice stays as it was.
  Press(HeartOf("/Far") + Vec2{-150, 0});
  EXPECT_EQ(Chosen(), TargetOf("/Near"));
  Release();

  auto* lock = Enemy({-1, 1.5f, 8})->Get<SelectableAttackTarget>();
  // While a level holds him on a locked target, a press on somebody else must not take it away.
  lock->AimLock = true;
  Player->SelectTarget(lock);
  Press(HeartOf("/Far"));
  EXPECT_EQ(Chosen(), lock);
  Release();
}

TEST_F(Controlling, APressOnABarrelShootsIt) {
  Start(Raider("He", -2, 14) + R"(, { "name": "Barrel", "template": "props/barrel-explosive", "at": [1.8, 0, 12] })");
  RunFor(1);
  Press(PixelOf({1.8f, 0.45f, 12}));
  // The whole barrel is switched off once it is broken, which shows that the shots went there and
  // not at the man. The finger stays down all the while, also when the aim moves on to him.
  Wait([] { return !At("/Barrel/Whole")->Active(); });
  RunFor(2);
  EXPECT_LT(Distance(Crosshair(), HeartOf("/He")), 20) << "and then the next man";
  Release();
}

TEST_F(Controlling, AFingerThatHasSlippedBesideAManAndLiesStillIsHelpedBackToHim) {
  Start(Raider("He", 1, 12));
  RunFor(1);
  Press(Thumb);
  RunFor(0.5f);
  Vec2 thumb = Thumb;
  // 250 pixels in all, far past the threshold, so the drag is on and the crosshair well off the
  // man.
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{-25, 0});
  EXPECT_TRUE(Controls->IsDragging());
  EXPECT_GT(Distance(Crosshair(), HeartOf("/He")), 100);
  // A rest of 0.3 seconds is still part of the drag. Only a longer one, 1.3 in all, gives the
  // crosshair back to the automatic aim.
  RunFor(0.3f);
  EXPECT_TRUE(Controls->IsDragging());
  RunFor(1);
  EXPECT_FALSE(Controls->IsDragging());
  EXPECT_LT(Distance(Crosshair(), HeartOf("/He")), 20);
  // Measured from the first press this would be 255 pixels and start a drag at once. From where
  // the finger came to rest it is 5.
  Move(thumb += Vec2{-5, 0});
  EXPECT_FALSE(Controls->IsDragging()) << "it counts anew from where the finger lies";
  Release();

  // The same rest with slot 2 in hand must leave the aim where the finger put it.
  Take(2);
  Press(Thumb);
  RunFor(0.5f);
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{-10, 0});
  RunFor(1);
  EXPECT_TRUE(Controls->IsDragging()) << "a grenade may go anywhere";
  Release();
}

TEST_F(Controlling, APressOnOneWhoseChoiceEndsAtOnceIsSafe) {
  Start(Raider("Left", -2, 14) + Raider("Right", 2, 14));
  Press(HeartOf("/Left"));
  RunFor(0.3f);
  Release();
  RunFor(0.3f);
  auto* right = TargetOf("/Right");
  // Raised in the midst of the press, so the choice is already taken back while the press is still
  // being handled. Left was chosen before, so that Right is a real change. There is nothing to
  // compare at the end: the test is passed by getting through.
  right->Get<SelectableAttackTarget>()->SelectedEvent.Add(right, [right, this] { Player->ClearTarget(right); });
  Press(HeartOf("/Right"));
  Release();
}

TEST_F(Controlling, HeFiresUntilTheLastFingerIsLifted) {
  Start();
  Press(Thumb, 0);
  Press({200, 900}, 1);
  // One finger is still down, so he stays out until that one goes too.
  Release(0);
  EXPECT_TRUE(He->Input->LookOut());
  Release(1);
  EXPECT_FALSE(He->Input->LookOut());

  Press(Thumb, 0);  // one that was lifted while the controls were away doesn't count on
  Controls->Deactivate();
  EXPECT_FALSE(He->Input->LookOut());
  RunFor(0.5f);
  // Lifted while the controls are off. If it were still counted, letting go of finger 1 at the end
  // wouldn't bring him back into cover.
  Release(0);
  Controls->Activate();
  Press(Thumb, 1);
  EXPECT_TRUE(He->Input->LookOut());
  Release(1);
  EXPECT_FALSE(He->Input->LookOut());
}

TEST_F(Controlling, AFingerThatRestsThroughAScriptedMomentFiresOn) {
  Start();
  // Without a pause, with a short one and with a long one: the finger must be taken up again after
  // each.
  for (float away : {0.0f, 0.1f, 1.0f}) {
    Press(Thumb);
    Controls->Deactivate();
    RunFor(away);
    EXPECT_FALSE(He->Input->LookOut());
    Controls->Activate();
    // Activating doesn't bring him out at once; the resting finger is picked up within the next
    // 0.06 seconds.
    EXPECT_FALSE(He->Input->LookOut());
    RunFor(0.06f);
    EXPECT_TRUE(He->Input->LookOut() && In("*Finger")->Active()) << away;
    Vec2 before = Crosshair();
    // The first move starts the drag and is used up by it, the second goes from 60 to 160, hence
    // the 100 below.
    Move(Thumb + Vec2{0, 60}), Move(Thumb + Vec2{0, 160});
    EXPECT_NEAR(Crosshair().y - before.y, 100, 5) << away;  // it aims, too
    Release();
    EXPECT_FALSE(He->Input->LookOut());
  }
  // It went down on a slot and only then slid into the open. Activating must not take it for a
  // finger that fires.
  Press(Ui::CenterOf(In("*Slots/Main")).Pixel);  // this one belongs to the slot
  Move(Thumb);
  Controls->Activate();
  RunFor(0.1f);
  EXPECT_FALSE(He->Input->LookOut());
  Release();

  Take(2);
  Press(Thumb);
  RunFor(0.5f);
  EXPECT_TRUE(Held().IsThrowingAction());
  // Here the controls are activated while the grenade is being held, with no Deactivate before.
  // That must end the throw and not let the resting finger begin another.
  Controls->Activate();
  RunFor(0.5f);
  EXPECT_FALSE(Held().IsThrowingAction()) << "what was called off is thrown after all";
  Release();
}

TEST_F(Controlling, AFingerThatIsDownBeforeTheLevelBeginsFiresFromItsFirstMoment) {
  for (int frame : {1, 15}) {  // in the dark, and while the curtain fades
    Scenes::Load("2 Fuel Dump");
    Frame::Run(frame);
    Press(Thumb);
    // There may be no level manager yet while the scene loads, so that is asked first.
    Wait([] { return LevelManager::Current && LevelManager::Current->State() == LevelManager::States::Run; });
    RunFor(0.1f);
    // The player is looked up in the loaded scene, because Start wasn't called here and the
    // fixture's own isn't the one that plays.
    EXPECT_TRUE(Scenes::FindFirst<PlayerHumanoid>()->Controlled->Input->LookOut()) << frame;
    Release();
  }
}

TEST_F(Controlling, GoingToTheBackgroundLiftsAlsoAFingerThatHasJustComeDown) {
  Start();
  Press(Thumb, 0);
  Input::Press(1, {200, 900});  // no frame has seen it yet
  // Neither finger is released by the test, so he can only be in cover afterwards if the pause has
  // lifted both, the unseen one included.
  Frame::PauseApp(true), Frame::PauseApp(false);
  RunFor(0.1f);
  EXPECT_FALSE(He->Input->LookOut());
}

TEST_F(Controlling, AFingerThatDragsOnAsTheControlsFadeDoesNotKeepTheAutomaticAimOff) {
  Start();
  Press(Thumb);
  Controls->Deactivate();
  // This drag reaches the controls after they were switched off. If it were noted as one in
  // progress, the automatic aim would wait for its end and pass over the enemy who appears later.
  Move(Thumb + Vec2{0, 100});
  RunFor(0.5f);
  Release();
  Enemy({-1.5f, 1.5f, 12});
  RunFor(0.2f);
  EXPECT_TRUE(Controls->TargetSelector()->SelectedTarget);
}

TEST_F(Controlling, HeAimsAtWhatIsUnderTheCrosshairButNeverAtHisOwnNose) {
  Start();
  Vec3 eye = Camera::Main()->Self()->Position(), chest = He->Body->SpineMid->Position();
  // Nothing is hit in this direction, so the aim is a point 100 away from the eye.
  EXPECT_NEAR(Distance(Controls->CalculateAimWorldTarget({540, 1900}, 2), eye), 100, 0.5f);
  Vec3 far{0, 0, 9}, near{0.6f, 0, 0.6f};
  EXPECT_LT(Distance(Controls->CalculateAimWorldTarget(PixelOf(far), 2), far), 0.05f);
  // What lies under this pixel is nearer than his own chest. The aim is then pushed out along the
  // line to the chest's distance plus the 2 that was handed in. The far point above is beyond that
  // and is taken as it is.
  EXPECT_NEAR(Distance(Controls->CalculateAimWorldTarget(PixelOf(near), 2), eye), Distance(eye, chest) + 2, 0.15f);
}

TEST_F(Controlling, ATargetOffTheScreenDrawsTheCrosshairToItsEdgeAndOneBehindTheCameraNotAtAll) {
  Start();
  Vec2 before = Crosshair();
  // He stands behind the camera, where a projected point would be mirrored. The crosshair must
  // stay where it was.
  Player->SelectTarget(Enemy({3, 1.5f, -15})->Get<SelectableAttackTarget>());
  RunFor(1);
  EXPECT_LT(Distance(Crosshair(), before), 5);

  auto* aside = Enemy({15, 1.5f, 10})->Get<SelectableAttackTarget>();
  aside->AimLock = true;  // to which it jumps
  Player->SelectTarget(aside);
  RunFor(0.04f);
  // His place lies beyond the right side, so the crosshair stops at the last column of a screen
  // 1080 wide.
  EXPECT_NEAR(Crosshair().x, 1080, 1);
}

TEST_F(Controlling, AnEmptyMagazineIsReloadedUnlessThatIsSwitchedOff) {
  Start();
  // The magazine stays empty through two stretches that must not start a reload: first with the
  // automatic one switched off, then with it on but the controls away. Only with both in place
  // does it begin.
  Held().Reloadable->SetBullets(0);
  Controls->SetAutoReloadEnabled(false);
  RunFor(0.2f);
  Controls->SetAutoReloadEnabled(true);
  Controls->Deactivate();
  RunFor(0.4f);
  EXPECT_FALSE(He->WeaponController->IsReloading());
  Controls->Activate();
  RunFor(0.2f);
  EXPECT_TRUE(He->WeaponController->IsReloading());
  Wait([&] { return !He->WeaponController->IsReloading(); });
  EXPECT_EQ(Held().Reloadable->Bullets(), Held().Reloadable->BulletMax());
}

TEST_F(Controlling, ADryMainOrSpecialWeaponIsChangedForTheOtherAndASidearmIsNot) {
  // Saved before Start, so that slot 1 is filled when he is equipped.
  SavedEquipment()->SetItemToSlot("Weapon_Heron", EquipmentSlotTypes::Special);
  Start();
  // Main goes over to special and back, while the sidearm in slot 3 stays in hand, dry as it is.
  for (auto [dry, taken] : {std::pair{0, 1}, {1, 0}, {3, 3}}) {
    Take(dry);
    // Kept here because after the change Held() speaks of the other weapon.
    Ref<IWeaponReloadable> magazine = Held().Reloadable;
    // An infinite reserve would refill the magazine, so it is switched off before both are
    // emptied.
    Held().AmmoEntry->SetInfinity(false);
    Held().AmmoEntry->Set(0);
    magazine->SetBullets(0);
    RunFor(3);
    EXPECT_EQ(Equip->SelectedSlot(), taken);
    // Gives the dry weapon a round again. Without it slot 0 would still be empty when slot 1 runs
    // dry, and there would be nothing to change to.
    magazine->SetBullets(1);
  }
}

TEST_F(Controlling, AKitIsOnlySpentWhenItHelps) {
  Start();
  float healed = 0;
  GameEvents::HealthItemUsed.Add(nullptr, [&](float amount) { healed += amount; });
  SavedEquipment()->SetItemCount(Kit, 1, true);
  TapOn(In("*Aid"));  // at full health
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
  // The half second also keeps the next tap from being taken for the second half of a double one.
  Health->SetHealth(10), RunFor(0.5f);
  TapOn(In("*Aid")), RunFor(0.5f);
  TapOn(In("*Aid"));  // none is left
  // 10 + 50 from the one kit. The last tap had none to spend, so the sum of the events is 50 as
  // well.
  EXPECT_EQ(Health->Health(), 60);
  EXPECT_EQ(healed, 50);
  Health->SetHealth(10);

  SavedEquipment()->SetItemCount(Kit, 3, true);
  RunFor(0.5f);
  TapOn(In("*Aid")), TapOn(In("*Aid"));
  EXPECT_EQ(Health->Health(), 60) << "the second half of a double tap";
  RunFor(0.5f);
  TapOn(In("*Aid"));
  // The count goes from 3 to 2 with the double tap and to 1 with the next. At 99.7 he isn't quite
  // full, but the kit would gain him nothing that he can see, and the last one is kept.
  Health->SetHealth(Health->MaxHealth() - 0.3f), RunFor(0.5f);
  TapOn(In("*Aid"));
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1) << "he reads that he has all";

  SavedEquipment()->SetItemCount(Kit, 1, true);
  Health->Kill();
  // A click sent straight to the button and then the handler called directly: a dead man spends no
  // kit by either way.
  Ui::Send(In("*Aid/Visual"), PointerKind::Click);
  Controls->OnItemUse(Assets::Load<ItemDataSO>("items/supplies/aid-kit"));
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
}

TEST_F(Controlling, AWeaponsOwnCrosshairComesAndGoesWithIt) {
  Start();
  Take(3);
  Ref<WeaponDataSO> pistol = Held().Weapon->WeaponData;
  pistol->Crosshair = Assets::Load<Object>("hud/crosshair")->GetInChildren<DefaultCrosshairView>(true);
  // He has the pistol already, but it was taken before its data named a crosshair. Taking it again
  // makes the controls read the data anew.
  Take(3);
  Ref<CrosshairView> own = Controls->CurrentCrosshair;
  EXPECT_TRUE(own != Controls->DefaultCrosshair && own->Self()->Active());
  EXPECT_FALSE(Controls->DefaultCrosshair->Self()->Active());
  Take(0);
  // The reference turns empty when its object is destroyed, so this says that the weapon's
  // crosshair is gone and not merely hidden.
  EXPECT_FALSE(own);
  EXPECT_TRUE(Controls->CurrentCrosshair == Controls->DefaultCrosshair && Controls->DefaultCrosshair->Self()->Active());
}

TEST_F(Controlling, TheyAreBoundOnceAndDoNothingBefore) {
  // Build leaves the controls unbound, unlike Start, so each call up to Initialize meets them
  // without a player.
  Build();
  Controls->Activate();
  Controls->DownShootButton();
  Controls->DownReload();
  Controls->ResetCrosshairToCenter();
  EXPECT_FALSE(He->Input->LookOut());
  // A refused call must leave them unbound, or the proper one that follows would throw as well.
  EXPECT_THROW(Controls->Initialize(nullptr), std::invalid_argument);
  Controls->Initialize(Player.Get());
  EXPECT_THROW(Controls->Initialize(Player.Get()), std::logic_error);
}

TEST_F(Controlling, NoMixOfTouchesPausesAndScenesLeavesHimStuck) {
  Start();
  Enemy();
  SavedEquipment()->SetItemCount(Frag, 50, true);
  const Vec2 places[] = {Thumb,
                         {300, 1200},
                         Ui::CenterOf(In("*Slots/Main")).Pixel,
                         Ui::CenterOf(In("*Sidearm")).Pixel,
                         Ui::CenterOf(In("*Slots/*Grenade")).Pixel,
                         Ui::CenterOf(In("*Aid")).Pixel};
  bool down[2] = {};
  // Each step picks one finger and one of twenty numbers, and a step may be followed by no frame
  // at all, so several changes can fall into the same one.
  for (int step = 0; step < 500; ++step) {
    int finger = Random::Range(0, 2), what = Random::Range(0, 20);
    Vec2 place = places[Random::Range(0, int(std::size(places)))];
    // 0 takes the controls away, 1 stops the clock, and 2 to 5 bring both back. With the rest a
    // lifted finger is pressed. One that is down moves on 6 to 9 and is lifted on 10 to 19. The
    // exchange marks it as down in the same breath as it asks.
    if (what == 0) Controls->Deactivate();
    else if (what == 1) Clock::SetScale(0);
    else if (what < 6) Controls->Activate(), Clock::SetScale(1);
    else if (!std::exchange(down[finger], true)) Press(place, finger);
    else if (what < 10) Move(place, finger);
    else Release(finger), down[finger] = false;
    // Keeps him alive, so that what is tested is the controls and not his death.
    Health->AddHealth(100);
    for (int frames = Random::Range(0, 15); frames > 0; --frames) Frame::Run();
  }
  // The last steps may have left fingers down, the clock stopped or the controls away. Only the
  // first two are put right here, and then he has five seconds to come to rest.
  Release(0), Release(1);
  Clock::SetScale(1);
  RunFor(5);
  EXPECT_FALSE(He->Input->LookOut() || He->Input->Shooting || Held().IsThrowingAction() || Equip->SwapAction());
  // ActiveSelf asks for the object's own flag, so a mark that was left on is found even when a
  // parent is switched off.
  EXPECT_FALSE(In("*Grenade/Cancel")->ActiveSelf() || In("*Finger")->ActiveSelf());
  EXPECT_TRUE(Held().Exists());
}
