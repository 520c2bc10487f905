#include "core/time/GameTime.h"
#include "enemies/simplebot/SimpleBot.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "player/cameras/GuardedCamera.h"
#include "player/cameras/PlayerCameraController.h"
#include "player/character/PlayerTargetSelector.h"
#include "player/hud/DefaultCrosshairView.h"
#include "player/loadout/PlayerEquipmentLoader.h"
#include "tests/Allocations.h"
#include "tests/player/Hud.h"
#include "weapons/base/WeaponDataSO.h"
#include "weapons/launchers/Weapon_RPG.h"
#include "world/explosives/ExplodingObject.h"

struct Controlling : Hud {
  // One who stands there, as if he couldn't be killed.
  static std::string Raider(std::string_view name, float right, float ahead) {
    return format(R"(, {{ "name": "{}", "template": "raider", "at": [{}, 0, {}], "turn": [0, 180, 0],
                          "set": {{ ":SimpleBot": {{ "Health": 100000 }} }} }})",
                  name, right, ahead);
  }
  Humanoid* StartWithOneBehindAWall(float height = 1.3f) {
    Start(Raider("He", 1.5f, 14) +
          R"(, { "name": "Post", "template": "match/crouch-left", "at": [1.5, 0, 10], "turn": [0, 180, 0] },
             { "name": "Wall", "components": [ { "type": "BoxCollider" } ] })");
    At("/Wall")->SetPosition({0, height / 2, 9.1f});
    At("/Wall")->Get<BoxCollider>()->Size = {6, height, 0.7f};
    auto* he = At("/He")->Get<Humanoid>();
    he->GoTo(At("/Post")->Get<WayPoint>());
    Wait([&] { return he->CombatController->Cover->InCover(); });
    return he;
  }
  static constexpr Vec3 Barrel{1.8f, 0.45f, 14};
  Object& StartWithOneWhoIsNoTargetYetAtABarrel() {
    Screen::SetSize(540, 960);
    Start(Raider("He", 0, 14) + R"(, { "name": "Barrel", "template": "props/barrel-explosive", "at": [1.8, 0, 14] })");
    Object& target = *TargetOf("/He")->Self();
    target.SetActive(false);
    return target;
  }
  // So many metres from the camera, where that pixel shows it.
  static Vec3 PlaceAt(Vec2 pixel, float away) {
    const engine::ViewRay ray = Camera::Main()->ScreenToRay(pixel);
    return ray.Origin + ray.Direction * away;
  }
  // The finger follows what moves meanwhile.
  template <typename Where>
  static void SlideTo(Vec2& finger, int frames, Where where) {
    for (int left = frames; left > 0; --left) Move(finger += (where() - finger) / float(left));
  }
  // Another stands far behind him, and that many pixels to the left of his head.
  static void DragUpToHeadOfNear(float beside) {
    RunFor(1);
    const Vec2 heart = HeartOf("/Near"), head = heart + Vec2{0, 50};
    Enemy(PlaceAt(head - Vec2{beside, 0}, 25));
    Press(heart);
    RunFor(0.4f);
    for (float way = 0.2f; way < 1.05f; way += 0.2f) Move(engine::Lerp(heart, head, way));
  }

  // At "Runner", who is on his way to "Right" then, and that far.
  Humanoid* PressAsOneRuns(float x) {
    auto* runner = At("/Runner")->Get<Humanoid>();
    Press(Thumb);
    RunFor(1);
    runner->GoTo(At("/Right")->Get<WayPoint>());
    Wait([&] { return runner->Self()->Position().x > x; });
    return runner;
  }
  // A finger is dragged to the glass's left edge, and he is turned to "He". Gives where it is then.
  Vec2 TurnToHimFromTheEdge() {
    Vec2 finger{300, 1000};
    Press(finger);
    while (finger.x > 60) Move(finger -= Vec2{30, 0});
    Controls->Mean(TargetOf("/He"));
    return finger;
  }
  // Until he comes to "Next". Gives where the finger is by then.
  Vec2 SlideOnTheWay() {
    He->GoTo(At("/Next")->Get<WayPoint>());
    Wait([&] { return He->Motion->IsMoving(); });
    Vec2 finger = Thumb;
    Press(finger);
    while (!He->CombatController->IsCombatReady()) Move(finger += {3, -3});
    return finger;
  }
  int CarryLauncher() {
    const int slot = Player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Special);
    Player->EquipmentLoader->LoadFromItemData(slot, Assets::Load<WeaponDataSO>("items/weapons/mule"), false);
    return slot;
  }
  static AttackTarget* TargetOf(std::string_view name) { return At(name)->Get<Humanoid>()->SelfAttackTarget.Get(); }
  static Vec2 HeadOf(std::string_view name) {
    return PixelOf(At(name)->Get<Humanoid>()->Body->Head->ToWorld({0, 0.1f, 0}));
  }
  static Vec2 HeartOf(std::string_view name) { return PixelOf(TargetOf(name)->AimTransform()->Position()); }
  const AttackTarget* Chosen() const { return Player->TargetSelector()->SelectedTarget.Get(); }
};

TEST_F(Controlling, HoldingLeansOutAndFiresAtTheEnemyAndLettingGoHides) {
  Start();
  Dummy* enemy = Enemy();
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
  Enemy({1.5f, 1.5f, -12});  // out of sight
  Press(Thumb);
  RunFor(0.5f);
  EXPECT_TRUE(He->Input->LookOut() && In("*Crosshair/NoShot")->Active());
  EXPECT_FALSE(He->Input->Shooting);

  Ref<Dummy> enemy = Enemy();
  Wait([&] { return Controls->TargetSelector()->IsDamagableAtCrosshair(Controls->CrosshairPixel()); });
  Frame::Run();
  EXPECT_TRUE(He->Input->Shooting);
  EXPECT_FALSE(In("*Crosshair/NoShot")->Active());
  Object::Destroy(enemy->Self());
  RunFor(0.9f);
  EXPECT_TRUE(He->Input->Shooting);
  RunFor(0.2f);
  EXPECT_FALSE(He->Input->Shooting);
  Held().Weapon->ShootOnlyAtDamageable = false;
  Frame::Run();
  EXPECT_TRUE(He->Input->Shooting);

  Release();
  Equip->ForceHideWeapon(false);
  Press(Thumb);
  EXPECT_FALSE(He->Input->LookOut() || He->Input->Shooting);
}

TEST_F(Controlling, WhileTheAimTrailsARunnerHeFiresAllTheSameButNotWithAGunWhoseShotsCount) {
  Start();
  Controls->lateShootingTime = 0;
  Object& enemy = *Enemy({-5, 1.5f, 14})->Self();
  Press(Thumb);
  auto trails = [&] {
    enemy.SetPosition(enemy.Position() + Vec3::Right * (4 * Clock::GameStep()));
    return enemy.Position().x > 0 && !Controls->TargetSelector()->IsDamagableAtCrosshair(Controls->CrosshairPixel());
  };
  Wait(trails);
  Frame::Run();
  EXPECT_TRUE(He->Input->Shooting);
  He->WeaponController->Context.FireMode = nullptr;
  trails();
  Frame::Run();
  EXPECT_FALSE(He->Input->Shooting);
}

TEST_F(Controlling, HeFiresAtNobodyWhomHeHasTurnedHisBackOn) {
  Start();
  Controls->lateShootingTime = 0;
  Object& enemy = *Enemy()->Self();
  Press(Thumb);
  Wait([&] { return He->Input->Shooting; });
  const engine::ViewRay sight = Camera::Main()->ScreenToRay(Crosshair());
  enemy.SetPosition(sight.Origin - sight.Direction * 5);
  Wait([&] { return In("*Crosshair/NoShot")->Active(); });
  EXPECT_FALSE(He->Input->Shooting);
}

TEST_F(Controlling, OfWhomOnlyTheShouldersShowHeHitsThose) {
  Start(R"(, { "name": "He", "template": "raider", "at": [1, 0, 14], "turn": [0, 180, 0] },
             { "name": "Crate", "at": [1, 0.7, 8], "components": [ { "type": "BoxCollider", "Size": [4, 1.4, 0.4] } ] })");
  Press(Thumb);
  Wait([&] { return In("*Crosshair/Hit/Mark")->Active(); });
  Release();
}

TEST_F(Controlling, OfTwoInTheOpenHeFiresAtWhoStands) {
  Start(R"(, { "name": "Runner", "template": "raider", "at": [-4, 0, 12], "turn": [0, 180, 0] },
             { "name": "Right", "template": "cover-point", "at": [4, 0, 12] })");
  Dummy* first = Enemy({0, 1.5f, 10});
  auto* runner = At("/Runner")->Get<Humanoid>();
  Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
  Press(Thumb);
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > -0.5f; });
  Dummy* standing = Enemy({2, 1.5f, 16});
  first->Self()->SetActive(false);
  Wait([&] { return Chosen() && Chosen() != first->Get<AttackTarget>(); });
  EXPECT_TRUE(runner->Motion->IsMoving());
  EXPECT_EQ(Chosen(), standing->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, WhoRunsCloseByIsNotLeftForAMomentForOneFarOff) {
  Start(R"(, { "name": "Runner", "template": "raider", "at": [-1.5, 0, 6], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Left", "template": "cover-point", "at": [-1.5, 0, 6] },
             { "name": "Right", "template": "cover-point", "at": [1.5, 0, 6] })");
  const auto* standing = Enemy({1, 1.5f, 16})->Get<AttackTarget>();
  auto* runner = At("/Runner")->Get<Humanoid>();
  Press(Thumb);
  bool toRight = false;
  for (int i = 0; i < 200; ++i) {
    if (!runner->Motion->IsMoving()) runner->GoTo(At((toRight = !toRight) ? "/Right" : "/Left")->Get<WayPoint>());
    Frame::Run();
    ASSERT_NE(Controls->TargetSelector()->SelectedTarget, standing) << i;
  }
  Release();
}

TEST_F(Controlling, InAMissionWhoWalksUpFiringIsFiredAtBeforeOneFarOffAndWhoRunsByIsNot) {
  for (const bool walks : {true, false}) {
    Start(R"(, { "name": "He", "template": "raider", "at": [-2.5, 0, 5], "turn": [0, 90, 0],
                   "set": { ":SimpleBot": { "Health": 100000 } } },
               { "name": "Right", "template": "cover-point", "at": [2.5, 0, 5] })");
    auto* he = At("/He")->Get<Humanoid>();
    Player->TargetSelector()->SuggestTarget(Enemy({1, 1.5f, 16})->Get<AttackTarget>());
    he->GoToWithMode(At("/Right")->Get<WayPoint>(),
                     walks ? HumanoidMotion::MoveModes::Walk : HumanoidMotion::MoveModes::Run, walks);
    Press(Thumb);
    bool isAimedAt = false;
    Wait([&] { return he->Motion->IsMoving(); });
    for (; he->Motion->IsMoving(); Frame::Run())
      isAimedAt |= Player->TargetSelector()->SelectedTarget == he->SelfAttackTarget;
    EXPECT_EQ(isAimedAt, walks);
    Release();
  }
}

TEST_F(Controlling, AFingerThatComesToRestOnAnEnemyMeansHimAlsoWhereTheCrosshairIsElsewhere) {
  for (const char* first : {"/Left", "/Right"}) {
    Start(Raider("Left", -3, 14) + Raider("Right", 3, 14));
    const Vec2 above = HeartOf("/Right") + Vec2{0, 0.2f * float(Screen::Height())};
    Player->TargetSelector()->SuggestTarget(TargetOf(first));
    Press(above);
    RunFor(0.5f);
    ASSERT_EQ(Chosen(), TargetOf(first));
    for (float way = 0.1f; way < 1.05f; way += 0.1f) Move(engine::Lerp(above, HeartOf("/Right"), way));
    RunFor(0.6f);
    EXPECT_EQ(Chosen(), TargetOf("/Right"));
    EXPECT_LT(Distance(Crosshair(), HeartOf("/Right")), 20) << first;
    Release();
  }
}

TEST_F(Controlling, AFingerThatSlidesAsHeComesLeadsNowhere) {
  Start(Raider("Left", -2, 14) + Raider("Right", 2, 14) +
        R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 4] })");
  Vec2 finger = SlideOnTheWay();
  for (int i = 0; i < 10; ++i) Move(finger += {3, -3});
  RunFor(0.5f);
  EXPECT_TRUE(Chosen() && He->Input->Shooting) << "he fires at nobody";
  Release();
}

TEST_F(Controlling, AFingerThatSlidesOnOnceHeHasSeenTheCrosshairLeadsIt) {
  Start(Raider("Left", -2, 14) + Raider("Right", 2, 14) +
        R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 4] })");
  Vec2 finger = SlideOnTheWay();
  for (const double seen = Clock::Game() + 0.6; Clock::Game() < seen;)
    Move(finger += {Clock::Frame() % 2 ? 3.f : -3.f, 0});
  const char* other = Chosen() == TargetOf("/Left") ? "/Right" : "/Left";
  for (int left = 20; left > 0; --left) Move(finger += (HeartOf(other) - Crosshair()) / float(left));
  EXPECT_EQ(Chosen(), TargetOf(other));
  Release();
}

TEST_F(Controlling, ADragToABarrelMeansItThoughTheFingerItselfLiesOnAMan) {
  Screen::SetSize(540, 1200);
  Start(Raider("He", 2.6f, 11.6f) + Raider("Other", -2.6f, 14) +
        R"(, { "name": "Barrel", "template": "props/barrel-explosive", "at": [0.6, 0, 11] })");
  Player->TargetSelector()->TrySelectTarget(TargetOf("/He"));
  const Vec2 besideIt = PixelOf({0.6f, 0.45f, 11}) + Vec2{68, 0};
  Vec2 thumb = HeartOf("/Other") + HeartOf("/He") - besideIt;
  Press(thumb);
  RunFor(0.6f);
  ASSERT_EQ(Chosen(), TargetOf("/He"));
  for (int left = 12; left > 0; --left) Move(thumb += (besideIt - Crosshair()) / float(left));
  ASSERT_LT(Distance(thumb, HeartOf("/Other")), 40);
  RunFor(1);
  EXPECT_FALSE(At("/Barrel/Whole")->Active());
  Release();
}

TEST_F(Controlling, AFingerThatOnlyStaysDoesNotMeanWhoHasComeBelowIt) {
  Start(Raider("He", 3, 14) + Raider("Other", -9, 14));
  Player->TargetSelector()->SuggestTarget(TargetOf("/He"));
  Press(PixelOf({-2.5f, 1.2f, 14}));
  RunFor(0.5f);
  At("/Other")->SetPosition({-2.5f, 0, 14});
  Vec2 second{600, 700};
  Press(second, 1);
  RunFor(0.3f);
  for (int i = 0; i < 10; ++i) Move(second += Vec2{-22, 15}, 1);
  Release(1);
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), TargetOf("/He"));
  Release();
}

TEST_F(Controlling, AFingerThatSlidesOntoAnEnemyAsHeComesMeansHimUntilItIsLifted) {
  for (std::string_view enemy : {"/Left", "/Right"}) {
    SCOPED_TRACE(enemy);
    Start(Raider("Left", -2, 14) + Raider("Right", 2, 14) +
          R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 4] })");
    Vec2 finger = SlideOnTheWay();
    SlideTo(finger, 10, [&] { return HeartOf(enemy); });
    RunFor(0.5f);
    EXPECT_EQ(Chosen(), TargetOf(enemy));
    EXPECT_TRUE(Controls->Means(0));
    Press({500, 300}, 1);
    Release();
    EXPECT_FALSE(Controls->TargetSelector()->IsMeant());
    Release(1);
  }
}

TEST_F(Controlling, AFingerThatOnlyTremblesWhileHeRunsMeansNobodyThere) {
  for (const bool trembles : {false, true}) {
    Start(Raider("Near", 1.5f, 12) + Raider("Far", -3, 20) +
          R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 4] })");
    He->GoTeleport(At("/Next")->Get<WayPoint>());
    RunFor(1.5f);
    const Vec2 place = HeartOf("/Far");
    He->GoTeleport(At("/Cover")->Get<WayPoint>());
    RunFor(1.5f);
    At("/Far")->SetPosition({0, 0, -20});
    RunFor(0.6f);  // nobody remembers him there
    Vec2 finger = Thumb;
    Press(finger);
    SlideTo(finger, 10, [&] { return place; });
    RunFor(0.5f);
    He->GoTo(At("/Next")->Get<WayPoint>());
    Wait([&] { return !He->CombatController->IsCombatReady(); });
    At("/Far")->SetPosition({-3, 0, 20});
    while (!He->CombatController->IsCombatReady()) Move(place + Vec2{trembles && Clock::Frame() % 2 ? 1.f : 0.f, 0});
    RunFor(1);
    EXPECT_EQ(Chosen(), TargetOf("/Near")) << trembles;
    Release();
  }
}

TEST_F(Controlling, AFingerThatLeadsAheadOfARunnerDoesSoAlsoFarAside) {
  Screen::SetSize(540, 1200);
  Start(Raider("Runner", 0, 6) + R"(, { "name": "Right", "template": "cover-point", "at": [12, 0, 6] })");
  Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  Press(HeartOf("/Runner"));
  RunFor(0.5f);
  for (float ahead = 10; ahead < 60; ahead += 10) Move(HeartOf("/Runner") + Vec2{ahead, 0});
  At("/Runner")->Get<Humanoid>()->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return At("/Runner")->Position().x > 8; });  // 53 degrees
  EXPECT_GT(Crosshair().x, HeartOf("/Runner").x);
  Release();
}

TEST_F(Controlling, WhoRunsPastCloseByStaysInThePictureAlsoWhileHeHides) {
  Screen::SetSize(540, 1200);
  Start(Raider("Runner", 0, 6) + R"(, { "name": "Right", "template": "cover-point", "at": [9, 0, 6] })");
  Player->TargetSelector()->KeepsShown = true;
  Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  RunFor(1);
  At("/Runner")->Get<Humanoid>()->GoTo(At("/Right")->Get<WayPoint>());
  float furthest = 0;
  Wait([&] {
    furthest = std::max(furthest, HeartOf("/Runner").x);
    return At("/Runner")->Position().x > 5;
  });
  EXPECT_LT(furthest, 580) << "pixels; the picture ends at 540";
}

TEST_F(Controlling, WhileHeHidesTheViewTurnsToTheNextOneSlowlyEnoughForTheEye) {
  Screen::SetSize(540, 960);
  Start();
  Player->TargetSelector()->KeepsShown = true;
  Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  Dummy* first = Enemy({0, 1.5f, 12});
  RunFor(1);
  first->Self()->SetActive(false);
  Player->TargetSelector()->SuggestTarget(Enemy({9, 1.5f, 12})->Get<AttackTarget>());
  auto yaw = [] { return Camera::Main()->Self()->Angles().y; };
  const float from = yaw();
  float fastest = 0;
  for (int i = 0; i < 150; ++i) {
    const float before = yaw();
    Frame::Run();
    fastest = std::max(fastest, std::abs(engine::DeltaAngle(before, yaw())) / Clock::GameStep());
  }
  EXPECT_GT(std::abs(engine::DeltaAngle(from, yaw())), 12);
  EXPECT_LT(fastest, 20) << "degrees a second";
}

TEST_F(Controlling, AFingerThatGoesFromOneFarOffToWhoRunsUpToHimHitsThatOne) {
  Screen::SetSize(540, 960);
  Start(Raider("Runner", -1.1f, 12) + R"(, { "name": "Here", "template": "cover-point", "at": [-1.1, 0, -3] })");
  Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  auto* runner = At("/Runner")->Get<Humanoid>();
  Vec2 finger = PixelOf(Enemy({1, 1.5f, 28})->Self()->Position());
  Press(finger);
  RunFor(0.5f);
  runner->GoTo(At("/Here")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().z < 3.2f; });
  SlideTo(finger, 5, [&] { return HeadOf("/Runner"); });
  const int bullets = Held().Reloadable->Bullets();
  const float health = runner->Health()->Health();
  RunFor(0.5f);
  const int fired = bullets - Held().Reloadable->Bullets();
  EXPECT_GT(health - runner->Health()->Health(), fired * 15) << fired;
  Release();
}

TEST_F(Controlling, WhoRunsPastCloseByStaysInThePictureUnlessHeRunsBehindSomething) {
  Screen::SetSize(540, 1200);
  for (const bool isHidden : {false, true}) {
    Start(Raider("Runner", 0, 6) +
          R"(, { "name": "Right", "template": "cover-point", "at": [9, 0, 6] },
             { "name": "Wall", "components": [ { "type": "BoxCollider", "Size": [8, 4, 0.4] } ] })");
    At("/Wall")->SetPosition(isHidden ? Vec3{6.5f, 2, 4.5f} : Vec3{0, 0, -30});
    Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
    Press(HeartOf("/Runner"));
    RunFor(0.5f);
    At("/Runner")->Get<Humanoid>()->GoTo(At("/Right")->Get<WayPoint>());
    Wait([&] { return At("/Runner")->Position().x > 5; });
    EXPECT_EQ(HeartOf("/Runner").x < 540, !isHidden) << HeartOf("/Runner").x;
    EXPECT_TRUE(Crosshair().x > 0 && Crosshair().x < 540) << Crosshair().x;
    Release();
  }
}

TEST_F(Controlling, ARunnerWhomAFingerHoldsIsNotLeftForOneWhoStands) {
  Start(R"(, { "name": "Runner", "template": "raider", "at": [-3.5, 0, 18], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Right", "template": "cover-point", "at": [3.5, 0, 18] })");
  auto* runner = At("/Runner")->Get<Humanoid>();
  Press(Thumb);
  RunFor(0.3f);
  Enemy({0, 1.5f, 14});
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Motion->IsMoving(); });
  for (float ahead = 0; ahead < 100; ahead += 20) Move(Thumb + Vec2{ahead, 0});
  while (runner->Motion->IsMoving()) Frame::Run();
  EXPECT_TRUE(Controls->HoldsAimOn(runner->SelfAttackTarget.Get()));
  Release();
}

TEST_F(Controlling, ARunnerWhomAFingerHoldsFromBehindIsFiredAtAllTheSame) {
  Screen::SetSize(432, 960);
  Start(R"(, { "name": "Runner", "template": "raider", "at": [-3.5, 0, 18], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Right", "template": "cover-point", "at": [3.5, 0, 18] })");
  auto* runner = At("/Runner")->Get<Humanoid>();
  Player->TargetSelector()->TrySelectTarget(runner->SelfAttackTarget.Get());
  Vec2 thumb{260, 330};
  Press(thumb);
  RunFor(1);
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > -2; });
  for (int i = 0; i < 4; ++i) Move(thumb += Vec2{-5, 0});
  RunFor(0.4f);
  int frames = 0;
  for (; runner->Motion->IsMoving(); Frame::Run(), ++frames)
    ASSERT_TRUE(Player->TargetSelector()->IsNearTarget(Controls->CrosshairPixel())) << frames;
  EXPECT_GT(frames, 20);
  EXPECT_TRUE(Controls->HoldsAimOn(runner->SelfAttackTarget.Get()));
  Release();
}

TEST_F(Controlling, AThumbThatSlipsALittleStaysOnARunner) {
  Screen::SetDpi(400);
  for (const Vec2 slip : {Vec2{-15, 0}, Vec2{0, -15}}) {
    Start(Raider("Runner", -3.5f, 14) + R"(, { "name": "Right", "template": "cover-point", "at": [5.5, 0, 14] })");
    const Humanoid* runner = PressAsOneRuns(-2);
    for (int i = 1; i <= 5; ++i) Move(Thumb + slip * float(i));
    RunFor(0.5f);
    EXPECT_TRUE(runner->Motion->IsMoving() && He->Input->Shooting);
    EXPECT_LT(Distance(Crosshair(), HeartOf("/Runner")), 40);
    Release();
  }
}

TEST_F(Controlling, ADragUpToARunnersHeadStaysOnItAsHeRuns) {
  Start(Raider("Runner", -3.5f, 14) + R"(, { "name": "Right", "template": "cover-point", "at": [3.5, 0, 14] })");
  const Humanoid* runner = PressAsOneRuns(-2.5f);
  for (int i = 1; i <= 5; ++i) Move(Thumb + Vec2{0, 8.f * float(i)});
  RunFor(0.4f);
  float furthest = 0;
  int frames = 0;
  for (; runner->Self()->Position().x < 2; Frame::Run(), ++frames)
    furthest = std::max(furthest, Distance(Crosshair(), HeadOf("/Runner")));
  const float metre = Distance(PixelOf(runner->Self()->Position()), PixelOf(runner->Self()->Position() + Vec3::Up));
  EXPECT_GT(frames, 10);
  EXPECT_LT(furthest, 0.2f * metre);
  Release();
}

TEST_F(Controlling, AFingerOnAHeadHitsItAndKeepsToItAlsoOnceHeRuns) {
  Start(Raider("Runner", -2, 8) + R"(, { "name": "Right", "template": "cover-point", "at": [2.5, 0, 8] })");
  auto* runner = At("/Runner")->Get<Humanoid>();
  Press(HeadOf("/Runner"));
  RunFor(1);
  EXPECT_LT(Distance(Crosshair(), HeadOf("/Runner")), 15);
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Motion->IsMoving(); });
  RunFor(0.3f);
  float furthest = 0;
  for (; runner->Self()->Position().x < 0.8f; Frame::Run())
    furthest = std::max(furthest, std::abs(Crosshair().y - HeadOf("/Runner").y));
  EXPECT_LT(furthest, 0.3f * Distance(HeadOf("/Runner"), HeartOf("/Runner")));
  Release();
}

TEST_F(Controlling, AFingerWhereARunnersHeadWasAMomentAgoHitsIt) {
  Start(Raider("Runner", -2.5f, 12) + R"(, { "name": "Right", "template": "cover-point", "at": [3.5, 0, 12] })");
  auto* runner = At("/Runner")->Get<Humanoid>();
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > -1; });
  const Vec2 seen = HeadOf("/Runner");
  RunFor(0.25f);
  ASSERT_GT(HeadOf("/Runner").x, seen.x + 40);
  Press(seen);
  Wait([&] { return He->CombatController->IsCombatReady(); });
  RunFor(0.4f);
  EXPECT_EQ(Chosen(), TargetOf("/Runner"));
  EXPECT_LT(std::abs(Crosshair().y - HeadOf("/Runner").y), 0.4f * Distance(HeadOf("/Runner"), HeartOf("/Runner")));
  Release();
}

TEST_F(Controlling, AHeadThatAFingerMeantOnHisWayIsHitAsHeArrives) {
  Start(Raider("He", -2, 14) + R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 3] })");
  He->GoTo(At("/Next")->Get<WayPoint>());
  Wait([&] { return He->Motion->IsMoving(); });
  Press(HeadOf("/He"));
  Wait([&] { return He->CombatController->IsCombatReady(); });
  RunFor(1);
  EXPECT_LT(Distance(Crosshair(), HeadOf("/He")), 0.3f * Distance(HeartOf("/He"), HeadOf("/He")));
  Release();
}

TEST_F(Controlling, AFingerMeansTheHeadOrTheBodyThatItWentToThoughHeStandsHigherOrLowerByNow) {
  for (const bool isHead : {true, false}) {
    SCOPED_TRACE(isHead);
    Start(Raider("He", 1, 10));
    RunFor(1);
    const Vec2 finger = isHead ? HeadOf("/He") : HeartOf("/He");
    At("/He")->SetPosition(At("/He")->Position() + Vec3::Up * (isHead ? 0.35f : -0.35f));
    RunFor(0.1f);
    ASSERT_LT(Distance(isHead ? HeartOf("/He") : HeadOf("/He"), finger), Distance(HeartOf("/He"), HeadOf("/He")) / 2);
    Press(finger);
    RunFor(0.7f);
    EXPECT_EQ(Distance(Crosshair(), HeadOf("/He")) < Distance(Crosshair(), HeartOf("/He")), isHead);
    Release();
  }
}

TEST_F(Controlling, AFingerThatGoesOnToAnothersHeadHitsThat) {
  Start(Raider("Left", -2, 12) + Raider("Right", 2, 12));
  Vec2 finger = HeartOf("/Left");
  Press(finger);
  RunFor(0.5f);
  SlideTo(finger, 12, [&] { return HeadOf("/Right"); });
  RunFor(0.7f);
  EXPECT_LT(Distance(Crosshair(), HeadOf("/Right")), 0.3f * Distance(HeartOf("/Right"), HeadOf("/Right")));
  Release();
}

TEST_F(Controlling, AFingerThatComesAfterARunnerKeepsHimThoughItStopsOnOneBehindHim) {
  Screen::SetSize(540, 960);
  Start(Raider("Runner", -2, 12) + R"(, { "name": "Right", "template": "cover-point", "at": [5, 0, 12] })");
  Vec2 finger = HeartOf("/Runner");
  Press(finger);
  RunFor(0.5f);
  auto* runner = At("/Runner")->Get<Humanoid>();
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > 0.5f; });
  const Vec2 seen = HeartOf("/Runner");
  Enemy(PlaceAt(seen, 22));
  SlideTo(finger, 8, [&] { return seen; });
  RunFor(0.3f);
  EXPECT_TRUE(runner->Motion->IsMoving());
  EXPECT_EQ(Chosen(), TargetOf("/Runner"));
  Release();
}

TEST_F(Controlling, AFingerThatGoesOnToOneBesideAWallIsNotKeptByARunnerBehindIt) {
  Screen::SetSize(540, 960);
  Start(Raider("Runner", -2, 12) + Raider("Other", 0.8f, 13) +
        R"(, { "name": "Right", "template": "cover-point", "at": [5, 0, 12] },
           { "name": "Wall", "at": [4.5, 2, 10], "components": [ { "type": "BoxCollider", "Size": [6, 4, 0.4] } ] })");
  Vec2 finger = HeartOf("/Runner");
  Press(finger);
  RunFor(0.5f);
  auto* runner = At("/Runner")->Get<Humanoid>();
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > 0.8f; });
  SlideTo(finger, 6, [&] { return HeartOf("/Other"); });
  RunFor(0.2f);
  EXPECT_EQ(Chosen(), TargetOf("/Other"));
  Release();
}

TEST_F(Controlling, AFingerThatOnlyTremblesDoesNotLoseWhomItWasPutOnToOneBesideIt) {
  Screen::SetSize(540, 1200);
  for (const float runs : {45.f, 80.f, 110.f, 140.f}) {
    SCOPED_TRACE(runs);
    Start();
    Dummy* first = Enemy({0, 1.5f, 12});
    RunFor(0.5f);
    const Vec2 finger = PixelOf(first->Self()->Position());
    Press(finger);
    RunFor(0.5f);
    first->Self()->SetPosition(PlaceAt(finger - Vec2{runs, 0}, 16));
    Enemy(PlaceAt(finger + Vec2{30, 0}, 16));
    RunFor(1);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    for (int i = 0; i < 6; ++i) Move(finger + Vec2{0, i % 2 ? 0.f : 14.f});
    RunFor(0.6f);
    EXPECT_EQ(Chosen(), first->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, OnWhomHeAimsSinceAnotherFellADragDownToTheHeadHitsThat) {
  Screen::SetSize(540, 960);
  Start(Raider("Next", 0, 14));
  Vec2 finger = HeadOf("/Next") + Vec2{0, 70};
  const Dummy* other = Enemy(PlaceAt(finger, 20));
  Press(finger);
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), other->Get<AttackTarget>());
  other->Self()->SetActive(false);
  Wait([&] { return Chosen() == TargetOf("/Next"); });
  RunFor(0.5f);
  SlideTo(finger, 6, [&] { return HeadOf("/Next"); });
  RunFor(0.7f);
  EXPECT_LT(Distance(Crosshair(), HeadOf("/Next")), 0.3f * Distance(HeartOf("/Next"), HeadOf("/Next")));
  Release();
}

TEST_F(Controlling, WhileAFingerGoesQuicklyToWhomItHasSeenTheViewLeavesHimThere) {
  Screen::SetSize(540, 1200);
  Start(Raider("Left", -3, 14) + Raider("Right", 2.3f, 14));
  Player->PlayerCamera->CameraTarget->Get<GuardedCamera>()->Sight = He->Body->IKController->LookAtPoint;
  const Vec2 from = HeartOf("/Left");
  Press(from);
  RunFor(1.5f);
  const Vec2 seen = HeartOf("/Right");
  ASSERT_LT(seen.x, 540);
  for (float way = 0.08f; way < 1.05f; way += 0.08f) Move(engine::Lerp(from, seen, way));
  EXPECT_LT(Distance(HeartOf("/Right"), seen), 20);
  RunFor(0.1f);
  EXPECT_EQ(Chosen(), TargetOf("/Right"));
  RunFor(1);
  EXPECT_GT(Distance(HeartOf("/Right"), seen), 20) << "then it turns to him";
  Release();
}

TEST_F(Controlling, AFingerThatStillLiesOnItsManHasNotLeftHimForOneBesideHim) {
  Start(Raider("Near", 0, 10));
  const Vec2 heart = HeartOf("/Near");
  const float half = Distance(HeadOf("/Near"), heart) * 0.45f;
  Enemy(PlaceAt(heart + Vec2{2.2f * half, 0}, 20));
  Press(heart - Vec2{half, 0});
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), TargetOf("/Near"));
  for (float way = -0.8f; way < 0.9f; way += 0.2f) Move(HeartOf("/Near") + Vec2{way * half, 0});
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), TargetOf("/Near"));
  Release();
}

TEST_F(Controlling, WhileHisManHidesElsewhereHeTakesWhoStandsBelowTheFinger) {
  Start(R"(, { "name": "Wall", "at": [30, 1, 9], "components": [ { "type": "BoxCollider", "Size": [3, 4, 0.4] } ] })");
  const Vec3 place{-2, 1.5f, 14};
  Dummy *first = Enemy(place), *other = Enemy({2, 1.5f, 14});
  Press(PixelOf(place));
  RunFor(0.5f);
  first->Get<AttackTarget>()->DisableTarget();
  Wait([&] { return Chosen() == other->Get<AttackTarget>(); });
  RunFor(0.5f);
  At("/Wall")->SetPosition({2, 1, 12});
  const Dummy* next = Enemy(place);
  RunFor(0.3f);
  EXPECT_EQ(Chosen(), other->Get<AttackTarget>()) << "he may look out again";
  RunFor(0.3f);
  EXPECT_EQ(Chosen(), next->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, OneWhomALevelHasNamedIsKeptThoughTheFingerLiesOnAnother) {
  Start(Raider("Left", -2, 14) + Raider("Right", 2, 14));
  Press(HeartOf("/Left"));
  RunFor(0.5f);
  ASSERT_TRUE(Player->TrySelectTarget(TargetOf("/Right")));
  RunFor(1);
  EXPECT_EQ(Chosen(), TargetOf("/Right"));
  Release();
}

TEST_F(Controlling, WhomAFingerHasMeantIsKeptAsHeComesToAnotherCoverWhoeverIsBelowItThere) {
  Start(Raider("Left", -2, 14) + R"(, { "name": "Next", "template": "cover-point", "at": [1, 0, 4] })");
  Dummy* other = Enemy({0, 1.5f, -12});
  const Vec2 finger = HeartOf("/Left");
  Press(finger);
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), TargetOf("/Left"));
  He->GoTo(At("/Next")->Get<WayPoint>());
  Wait([&] { return !He->CombatController->IsCombatReady(); });
  Wait([&] { return He->CombatController->IsCombatReady(); });
  ASSERT_TRUE(Player->TargetSelector()->IsInReach(TargetOf("/Left")));
  for (int i = 0; i < 25; ++i) {
    other->Self()->SetPosition(PlaceAt(finger, 18));
    Frame::Run();
    ASSERT_EQ(Chosen(), TargetOf("/Left")) << i << " apart " << Distance(finger, HeartOf("/Left"));
  }
  Release();
}

// The same slow drag, at rates at which fingers are reported less often than frames run.
TEST_F(Controlling, TheViewFollowsASlowDragAtAnyRate) {
  for (const int frames : {1, 2, 4}) {
    Screen::SetSize(540, 1200);
    Start();
    auto* guard = Player->PlayerCamera->CameraTarget->Get<GuardedCamera>();
    guard->Sight = He->Body->IKController->LookAtPoint;
    guard->KeepSightWithin = 0.5f;
    Clock::SetStep(1.0 / (60 * frames));
    Vec2 finger{100, 300};
    Press(finger);
    RunFor(1);
    const Vec3 forward = Camera::Main()->Self()->Forward();
    for (int event = 0; event < 90; ++event) {  // 0.3 widths a second
      Input::MoveTo(0, finger += Vec2{0.3f * 540 / 60, 0});
      for (int i = 0; i < frames; ++i) Frame::Run();
    }
    EXPECT_GT(engine::Angle(forward, Camera::Main()->Self()->Forward()), 2)
        << frames << ", crosshair " << Crosshair().x;
    Release();
    Clock::SetStep(0.02);
  }
}

TEST_F(Controlling, AGrenadeFliesToWhereTheFingerHasSlidWhileHeDrewIt) {
  enum Begins { There, NearBy, OnAHeart, OnAHead };
  for (const Begins begins : {There, NearBy, OnAHeart, OnAHead}) {
    Start(Raider("He", -1, 9));
    SavedEquipment()->SetItemCount(Frag, 3, true);
    RunFor(0.5f);
    Equip->SelectWeapon(2);
    Frame::Run();
    const Vec2 place = PixelOf({2, 0, 12});
    Vec2 finger = begins == OnAHead    ? HeadOf("/He")
                  : begins == OnAHeart ? HeartOf("/He")
                                       : place - Vec2{begins == NearBy ? 20.f : 0, 0};
    Press(finger);
    SlideTo(finger, 8, [&] { return place; });
    ASSERT_FALSE(Held().IsThrowType() && !Equip->SwapAction()) << "he has drawn it already";
    Wait([&] { return Held().IsThrowType() && !Equip->SwapAction(); });
    RunFor(0.5f);
    EXPECT_LT(Distance(Crosshair(), place), 40) << int(begins);
    Release();
    RunFor(2);
  }
}

TEST_F(Controlling, AFingerAtTheEdgeForWhomHeWasTurnedRoundStillLeadsTheCrosshair) {
  for (const bool turned : {false, true}) {
    Start(Raider("He", 0, 14));
    Vec2 finger{40, 1000};
    Press(finger);
    RunFor(0.5f);
    if (turned) Controls->Mean(TargetOf("/He"));
    RunFor(0.5f);
    const Vec2 before = Crosshair();
    for (int i = 0; i < 15; ++i) Move(finger += Vec2{20, 0});
    EXPECT_GT(Crosshair().x, before.x + 200) << turned << " from " << before.x;
    Release();
  }
}

TEST_F(Controlling, AFingerAtTheEdgeThatHasTurnedHimMaySlipOnThere) {
  Start(Raider("He", 0, 14));
  Vec2 finger = TurnToHimFromTheEdge();
  while (finger.x > 20) Move(finger -= Vec2{10, 0});
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), TargetOf("/He"));
  EXPECT_LT(Distance(Crosshair(), HeartOf("/He")), 20);
  Release();
}

// It has come to rest on the first as he came to his cover. Nobody has turned him.
TEST_F(Controlling, AFingerGoesOnFromOneAtTheGlasssEdgeToAnotherAboveHim) {
  for (const float side : {0.3f, 0.06f}) {
    Start(R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 4] })");
    Vec2 finger = SlideOnTheWay();
    const Vec2 lower{side * float(Screen::Width()), 1000};
    SlideTo(finger, 8, [&] { return lower; });
    Dummy *one = Enemy(PlaceAt(lower, 14)), *other = Enemy(PlaceAt(lower + Vec2{0, 300}, 14));
    RunFor(0.7f);
    ASSERT_EQ(Chosen(), one->Get<AttackTarget>()) << side;
    SlideTo(finger, 15, [&] { return PixelOf(other->Self()->Position()); });
    RunFor(0.6f);
    EXPECT_EQ(Chosen(), other->Get<AttackTarget>()) << side;
    Release();
  }
}

TEST_F(Controlling, AFingerAtTheEdgeThatHasTurnedHimLeadsUpToHisHead) {
  Start(Raider("He", 0, 8));
  Vec2 finger = TurnToHimFromTheEdge();
  RunFor(0.5f);
  const Vec2 way = HeadOf("/He") - HeartOf("/He");
  for (int i = 0; i < 10; ++i) Move(finger += Vec2{0, way.y / 10 + 2});
  RunFor(0.5f);
  EXPECT_LT(Distance(Crosshair(), HeadOf("/He")), 15);
  Release();
}

TEST_F(Controlling, AFingerAtTheEdgeThatHasTurnedHimStillLeadsAGrenade) {
  Start(Raider("He", 0, 14));
  SavedEquipment()->SetItemCount(Frag, 3, true);
  RunFor(0.5f);
  Vec2 finger = TurnToHimFromTheEdge();
  Equip->SelectWeapon(2);
  Wait([&] { return Held().IsThrowType() && !Equip->SwapAction(); });
  RunFor(0.5f);
  const Vec2 before = Crosshair();
  for (int i = 0; i < 15; ++i) Move(finger += Vec2{0, -10});
  RunFor(0.3f);
  EXPECT_LT(Crosshair().y, before.y - 70);
  Release();
}

TEST_F(Controlling, ANewFingerTakesWhoIsBelowItAsSoonWhoeverAnEarlierOneHasLedTo) {
  for (const bool hasLed : {false, true}) {
    Start(
        Raider("One", -2, 14) + Raider("He", 1, 14) +
        R"(, { "name": "Wall", "at": [30, 1, 9], "components": [ { "type": "BoxCollider", "Size": [3, 4, 0.4] } ] })");
    Player->TargetSelector()->SuggestTarget(TargetOf(hasLed ? "/One" : "/He"));
    Vec2 finger = Thumb;
    Press(finger);
    RunFor(0.5f);
    const Vec2 way = HeartOf("/He") - Crosshair();
    if (hasLed) SlideTo(finger, 15, [&] { return Thumb + way; });
    RunFor(0.2f);
    Release();
    At("/One")->SetPosition({0, 0, -20});
    RunFor(0.6f);
    const Vec2 beside = HeartOf("/He") - Vec2{0.1f * float(Screen::Height()), 0};
    Press(beside);
    RunFor(0.7f);
    ASSERT_EQ(Chosen(), TargetOf("/He")) << hasLed;
    At("/Wall")->SetPosition({1.5f, 1, 12});
    const Dummy* next = Enemy(PlaceAt(beside, 14));
    RunFor(0.5f);
    EXPECT_EQ(Chosen(), next->Get<AttackTarget>()) << hasLed;
    Release();
  }
}

TEST_F(Controlling, APressOnOneWhoseChoiceEndsAtOnceIsSafe) {
  Start(Raider("Left", -2, 14) + Raider("Right", 2, 14));
  Press(HeartOf("/Left"));
  RunFor(0.3f);
  Release();
  RunFor(0.3f);
  auto* right = TargetOf("/Right");
  right->Get<SelectableAttackTarget>()->SelectedEvent.Add(right, [right, this] { Player->ClearTarget(right); });
  Press(HeartOf("/Right"));
  Release();
}

TEST_F(Controlling, AFlickThatIsBrokenOffLeavesNoViewThatWaits) {
  Screen::SetSize(540, 1200);
  Start(Raider("Left", -3, 14) + Raider("Right", 2.3f, 14));
  auto* guard = Player->PlayerCamera->CameraTarget->Get<GuardedCamera>();
  guard->Sight = He->Body->IKController->LookAtPoint;
  Press({100, 300});
  RunFor(0.5f);
  for (float x = 100; x < 400; x += 40) Move({x, 300});
  ASSERT_EQ(guard->SightFollowing, GuardedCamera::Following::Waits);
  At("/Hud")->SetActive(false);
  RunFor(1);
  EXPECT_NE(guard->SightFollowing, GuardedCamera::Following::Waits);
}

TEST_F(Controlling, WhoHidesIsAwaitedThoughAnotherIsWhereAFingerHasMeantNobody) {
  Start(R"(, { "name": "Wall", "at": [30, 1, 9], "components": [ { "type": "BoxCollider", "Size": [3, 4, 0.4] } ] })");
  Dummy* he = Enemy({0, 1.5f, 14});
  const Vec2 edge{40, 1000};
  Press(edge);
  RunFor(0.5f);
  Controls->Mean(he->Get<AttackTarget>());  // as when he has been turned to a shooter
  RunFor(0.5f);
  Enemy(PlaceAt(edge + Vec2{30, 0}, 14));
  At("/Wall")->SetPosition({0, 1, 12});
  RunFor(0.7f);
  EXPECT_EQ(Chosen(), he->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, WhileHisManHidesElsewhereHeTakesWhoStandsBelowAFingerThatWasPutOnAHeadToo) {
  for (const float up : {0.f, 1.f}) {
    Start(
        Raider("He", -1, 8) +
        R"(, { "name": "Wall", "at": [30, 1, 9], "components": [ { "type": "BoxCollider", "Size": [3, 4, 0.4] } ] })");
    const Vec2 finger = engine::Lerp(HeartOf("/He"), HeadOf("/He"), up);
    Press(finger);
    RunFor(0.5f);
    ASSERT_EQ(Chosen(), TargetOf("/He"));
    At("/He")->SetPosition({1.5f, 0, 8});
    RunFor(0.1f);
    At("/Wall")->SetPosition({1.5f, 1, 6});
    const Dummy* next = Enemy(PlaceAt(finger, 14));
    RunFor(0.6f);
    EXPECT_EQ(Chosen(), next->Get<AttackTarget>()) << up;
    Release();
  }
}

TEST_F(Controlling, WhileHisManHidesElsewhereForLongHeTakesWhoStandsBesideTheFinger) {
  Start(R"(, { "name": "Wall", "at": [30, 1, 9], "components": [ { "type": "BoxCollider", "Size": [3, 4, 0.4] } ] })");
  Dummy* he = Enemy({-1, 1.5f, 14});
  const Vec2 finger = PixelOf(he->Self()->Position());
  Press(finger);
  RunFor(0.5f);
  he->Self()->SetPosition({2, 1.5f, 14});
  RunFor(0.1f);
  At("/Wall")->SetPosition({2, 1, 12});
  const Dummy* next = Enemy(PlaceAt(finger - Vec2{0.05f * float(Screen::Height()), 0}, 14));
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), he->Get<AttackTarget>());
  RunFor(0.3f);
  EXPECT_EQ(Chosen(), next->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, WhoDucksCloseByBelowTheFingerIsNotLeftAtOnceForOneFarBehindHim) {
  Start(Raider("He", 0.5f, 5) +
        R"(, { "name": "Post", "template": "match/crouch-left", "at": [0.5, 0, 5], "turn": [0, 180, 0] },
           { "name": "Wall", "components": [ { "type": "BoxCollider" } ] })");
  auto* he = At("/He")->Get<Humanoid>();
  At("/Wall")->SetPosition({0.5f, 0.55f, 4.1f});
  At("/Wall")->Get<BoxCollider>()->Size = {4, 1.1f, 0.5f};
  RunFor(0.5f);
  const Vec2 finger = PixelOf(he->Body->Head->ToWorld({0, 0, 0}));
  Press(engine::Lerp(HeartOf("/He"), finger, 0.5f));
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), TargetOf("/He"));
  he->GoTo(At("/Post")->Get<WayPoint>());
  Wait([&] { return he->CombatController->Cover->InCover(); });
  Enemy(PlaceAt(finger, 25));
  double hidden = Clock::Game();
  for (; Clock::Game() < hidden + 3 && Chosen() == TargetOf("/He");) {
    if (Player->TargetSelector()->IsInReach(TargetOf("/He"))) hidden = Clock::Game();
    Frame::Run();
  }
  EXPECT_GT(Clock::Game() - hidden, 0.85) << Distance(finger, HeartOf("/He"));
  Release();
}

TEST_F(Controlling, ADragThatStopsJustBehindARunnerIsOnHimThoughHeWouldSoonBeGone) {
  Screen::SetSize(540, 1200);
  Start(Raider("Runner", 2, 14) + Raider("First", -1.5f, 14) +
        R"(, { "name": "Left", "template": "cover-point", "at": [-9, 0, 14] })");
  Player->TargetSelector()->SuggestTarget(TargetOf("/First"));
  Vec2 thumb{300, 300};
  Press(thumb);
  RunFor(0.8f);
  At("/Runner")->Get<Humanoid>()->GoTo(At("/Left")->Get<WayPoint>());
  Wait([&] { return At("/Runner")->Position().x < 1.2f; });
  const Vec2 way = HeartOf("/Runner") + Vec2{8, 0} - Crosshair();  // he runs on meanwhile
  for (int i = 0; i < 6; ++i) Move(thumb += way / 6);
  RunFor(0.6f);
  EXPECT_EQ(Chosen(), TargetOf("/Runner"));
  EXPECT_LT(Distance(Crosshair(), HeartOf("/Runner")), 40);
  Release();
}

TEST_F(Controlling, ASlowDragIsNotCarriedOffByARunnerWhomItPasses) {
  Screen::SetSize(540, 1200);
  Start(Raider("Runner", 3.2f, 14) + Raider("First", -1.5f, 14) + Raider("Last", 1.5f, 14) +
        R"(, { "name": "Left", "template": "cover-point", "at": [-9, 0, 14] })");
  Player->TargetSelector()->SuggestTarget(TargetOf("/First"));
  Vec2 thumb{100, 300};
  Press(thumb);
  RunFor(0.8f);
  const Vec2 way = HeartOf("/Last") - Crosshair();
  const int frames = int(way.Length() / (0.4f * Screen::Dpi()) * 60);  // 0.4 inches a second
  for (int i = 0; i < frames; ++i) {
    if (i == frames / 2 - 50) At("/Runner")->Get<Humanoid>()->GoTo(At("/Left")->Get<WayPoint>());  // they meet halfway
    Move(thumb += way / float(frames));
  }
  RunFor(0.6f);
  EXPECT_EQ(Chosen(), TargetOf("/Last"));
  EXPECT_LT(Distance(Crosshair(), HeartOf("/Last")), 40);
  Release();
}

TEST_F(Controlling, WhomOnlyTheCameraSeesOverACrateIsNoTargetUntilADragLeadsToHisHead) {
  Start(R"(, { "name": "He", "template": "raider", "at": [1, 0, 14], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Crate", "at": [1, 0.74, 8], "components": [ { "type": "BoxCollider", "Size": [4, 1.48, 0.4] } ] })");
  auto isMarked = [] { return In("*Crosshair/Views/Default/OnTarget")->Get<Image>()->Color.a > 0; };
  RunFor(1.5f);
  EXPECT_TRUE(isMarked()) << "until he leans out, nobody knows";
  Press(Thumb);
  Wait([&] { return In("*Crosshair/NoShot")->Active(); });
  EXPECT_FALSE(isMarked() || He->Input->Shooting);
  EXPECT_EQ(In("*Crosshair/NoShot")->GetInChildren<engine::Text>()->Value, "DRAG TO AIM");
  Move(Thumb + Vec2{0, 20});
  Wait([&] { return In("*Crosshair/Hit/Mark")->Active(); });
  EXPECT_TRUE(isMarked());
  Release();
}

TEST_F(Controlling, WhomHisGunCannotReachHeLeavesForWhomItCan) {
  Start(
      R"(, { "name": "Crate", "at": [1, 0.7, 8], "components": [ { "type": "BoxCollider", "Size": [4, 1.4, 0.4] } ] })");
  Enemy({1, 1.2f, 14});
  Dummy* open = Enemy({-1.5f, 1.5f, 16});
  Press(Thumb);
  Wait([&] { return !open->Hits.empty(); });
}

TEST_F(Controlling, HeLeavesADistantTargetForWhoComesCloseAndNotForOneAsFar) {
  Start();
  Dummy* distant = Enemy({1.5f, 1.5f, 14});
  Press(Thumb);
  Wait([&] { return !distant->Hits.empty(); });
  Dummy* other = Enemy({-1.5f, 1.5f, 12});
  RunFor(1);
  EXPECT_TRUE(other->Hits.empty());
  Dummy* close = Enemy({0, 1.5f, 6});
  Wait([&] { return !close->Hits.empty(); });
}

TEST_F(Controlling, AThumbThatHasSlippedOnTheGlassDoesNotKeepHimOnWhomHeHasNotChosen) {
  enum class Drags { Slips, GoesOver, ComesBack };
  for (const Drags drag : {Drags::Slips, Drags::GoesOver, Drags::ComesBack}) {
    SCOPED_TRACE(int(drag));
    Start(Raider("Found", -1.4f, 14) + Raider("Other", 1.4f, 14));
    Player->TargetSelector()->SuggestTarget(TargetOf("/Found"));
    Vec2 thumb = Thumb;
    Press(thumb);
    RunFor(1);
    const Vec2 slip{0.15f * Screen::Dpi(), 0}, over = HeartOf("/Other") - Crosshair();
    auto lead = [&](Vec2 way) {
      for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
      RunFor(0.5f);
    };
    lead(drag == Drags::Slips ? slip : over);
    if (drag == Drags::ComesBack) lead(HeartOf("/Found") - Crosshair());
    const bool goesOver = drag == Drags::GoesOver;
    ASSERT_TRUE(Controls->HoldsAimOn(TargetOf(goesOver ? "/Other" : "/Found")));
    const Dummy* close = Enemy({goesOver ? -0.5f : 0.5f, 1.5f, 6});  // beside the way to whom he aims at
    RunFor(2);
    EXPECT_EQ(close->Hits.empty(), drag != Drags::Slips);
    Release();
  }
}

TEST_F(Controlling, ADragAimsOnceItIsFarEnoughFromThePressAndStaysInTheZone) {
  Start();
  Screen::SetDpi(160);
  Controls->CrosshairDragThreshold = 0.25f;  // 40 pixels
  Vec2 before = Crosshair();
  Controls->InputAimDown({.Position = Thumb, .Move = {}, .Start = Thumb, .Point = {}});
  auto dragTo = [&](float right, float step) {
    Controls->InputAimDrag({.Position = Thumb + Vec2{right, 0}, .Move = {step, 0}, .Start = Thumb, .Point = {}});
    Frame::Run();
    return Crosshair().x - before.x;
  };
  EXPECT_NEAR(dragTo(20, 20), 0, 1);
  EXPECT_NEAR(dragTo(40, 20), 0, 1);
  EXPECT_NEAR(dragTo(60, 20), 20, 1);
  EXPECT_NEAR(dragTo(160, 100), 120, 1);
  EXPECT_NEAR(dragTo(5000, 5000) + before.x, Controls->CrosshairZone->ScreenRect().Right(), 1);
}

TEST_F(Controlling, TheFingerOverrulesTheAutomaticAimUntilItIsLifted) {
  Start();
  Dummy *near = Enemy({1.5f, 1.5f, 10}), *far = Enemy({-1.5f, 2, 15});
  RunFor(1.5f);
  Press(Thumb);
  RunFor(1);
  Move(Thumb + Vec2{0, 30});
  Move(Thumb + Vec2{0, 30} + PixelOf(far->Self()->Position()) - Crosshair());
  near->Hits.clear();
  RunFor(0.6f);
  EXPECT_FALSE(far->Hits.empty());
  Release();
  RunFor(1.5f);
  EXPECT_LT(Distance(Crosshair(), PixelOf(far->Self()->Position())), 5);  // his choice is kept
}

TEST_F(Controlling, AQuickDragAtTheTouchIsNotLostAndTheCrosshairStaysWhereItLed) {
  for (int rate : {15, 30, 60}) {
    Clock::SetStep(1.0 / rate);
    Start();
    Dummy* enemy = Enemy();
    RunFor(1.5f);
    Press(Thumb);
    Move(Thumb + Vec2{-200, 0});
    RunFor(0.6f);
    const Object& aim = *He->Body->IKController->LookAtPoint;
    const Vec3 chosen = aim.Position();
    EXPECT_GT(Distance(Crosshair(), PixelOf(enemy->Self()->Position())), 120) << rate;
    RunFor(0.4f);
    EXPECT_LT(Distance(aim.Position(), chosen), 0.05f) << rate;
    RunFor(1.5f);
    EXPECT_LT(Distance(Crosshair(), PixelOf(enemy->Self()->Position())), 5) << "a finger that rests takes help";
    Move(Thumb + Vec2{-400, 0});
    EXPECT_GT(Distance(Crosshair(), PixelOf(enemy->Self()->Position())), 120) << "until it drags on";
    Release();
  }
}

TEST_F(Controlling, PutIntoACoverThatLooksAnotherWayHeHasHisCrosshairInTheMiddle) {
  Start(R"(, { "name": "Aside", "template": "cover-point", "at": [6, 0, 6], "turn": [0, 60, 0] })");
  He->GoTeleport(At("/Aside")->Get<WayPoint>());
  RunFor(2);
  EXPECT_NEAR(Crosshair().x / float(Screen::Width()), 0.5f, 0.02f);
}

TEST_F(Controlling, WhoHasFiredOnHisWayKeepsHisAimAsHeComesToAStand) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 3] })");
  const Dummy* enemy = Enemy({-3, 1.5f, 14});
  Player->WalkToWithCombat(At("/Far")->Get<WayPoint>());
  Press(Thumb);
  Wait([&] { return He->Motion->IsMoving(); });
  Wait([&] { return !He->Motion->IsMoving(); });
  EXPECT_LT(Distance(Crosshair(), PixelOf(enemy->Self()->Position())), 50);
  Release();
}

TEST_F(Controlling, ADragUpHoldsHisHeadAndOneAsideTheNextManAlsoWhileHeRuns) {
  struct Case {
    int Rate;
    float Away, Up;  // metres, pixels
  };
  for (auto [rate, away, up] : {Case{60, 8, 20}, Case{30, 15, 40}, Case{60, 19, 80}}) {
    Screen::SetSize(432, 960);
    Clock::SetStep(1.0 / rate);
    Start(Raider("First", 0, away) + Raider("Next", away * 0.09f, away) +
          format(R"(, {{ "name": "Lane", "template": "cover-point", "at": [{}, 0, {}] }})", away * -0.1f, away));
    auto *first = At("/First")->Get<Humanoid>(), *next = At("/Next")->Get<Humanoid>();
    auto heart = [](const Humanoid* man) { return PixelOf(man->SelfAttackTarget->AimTransform()->Position()); };
    auto offHead = [this](const Humanoid* man) {
      return Distance(Crosshair(), PixelOf(man->Body->Head->ToWorld({0, 0.1f, 0})));
    };
    Player->TargetSelector()->TrySelectTarget(first->SelfAttackTarget.Get());
    Vec2 thumb{160, 330};
    Press(thumb);
    RunFor(1);
    auto drag = [&](Vec2 way) {
      for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
      RunFor(0.3f);
    };
    drag({0, up});
    EXPECT_LT(offHead(first), 9) << away;
    RunFor(1.5f);
    EXPECT_LT(offHead(first), 9) << away << " m: it has slipped off";

    for (int i = 0; i < 10; ++i) Move(thumb += Vec2{0, -6});
    EXPECT_LT(Crosshair().y, heart(first).y - 10) << away << " m: his legs can't be reached";
    RunFor(0.3f);
    drag(heart(next) + Vec2{0, 5} - Crosshair());
    EXPECT_LT(offHead(next), 9) << away;
    next->GoTo(At("/Lane")->Get<WayPoint>());
    Wait([&] { return next->Motion->IsMoving(); });
    RunFor(0.1f);
    Move(thumb += Vec2{-480 / away, 0});
    RunFor(0.2f);
    EXPECT_LT(Crosshair().x, heart(next).x + 6) << away << " m: it trails behind him";
    EXPECT_GT(Crosshair().x, heart(next).x - 50) << away;
    Release();
  }
}

TEST_F(Controlling, AFingerThatHardlyMovesLeavesTheCrosshairOnWhomItWasGoingToAndADragLeadsAwayFromHim) {
  Screen::SetSize(540, 960);
  Start(R"(, { "name": "He", "template": "raider", "at": [1, 1.5, 14], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } })");
  const AttackTarget* he = At("/He")->Get<Humanoid>()->SelfAttackTarget.Get();
  auto off = [&] { return Crosshair() - PixelOf(he->AimTransform()->Position()); };
  for (const Vec2 way : {Vec2{0, 20}, {20, 0}, {0, -20}, {-20, 0}}) {
    Controls->ResetCrosshairToCenter();
    Frame::Run();
    Wait([&] { return off().Length() < 50; });
    Vec2 thumb = Thumb / 2;
    Press(thumb);
    for (int i = 0; i < 4; ++i) Move(thumb += way / 4);
    RunFor(0.6f);
    EXPECT_TRUE(off().Length() < 35 && off().y > 0) << way.x << " " << way.y << ": it stops below " << off().y;
    Move(thumb + Vec2{-150, 0});
    RunFor(0.2f);
    EXPECT_LT(off().x, -100) << way.x << " " << way.y;
    Release();
  }
}

TEST_F(Controlling, AFingerMeansWhomTheCrosshairHasShownUntilAMomentAgo) {
  Screen::SetSize(540, 960);
  enum Between { AMoment, Longer, APause, ATapOnTheOther };
  for (const Between between : {AMoment, Longer, APause, ATapOnTheOther}) {
    SCOPED_TRACE(int(between));
    Start();
    Player->TargetSelector()->KeepsShown = true;
    Dummy *shown = Enemy({2, 1.5f, 12}), *other = Enemy({-2, 1.5f, 14});
    Wait([&] { return Chosen() == shown->Get<AttackTarget>(); });
    RunFor(1);
    auto* wall = Object::Create("Wall")->Add<BoxCollider>();
    wall->Size = {1, 3, 0.2f};
    wall->Self()->SetPosition({1.9f, 1.5f, 11});
    Wait([&] { return Chosen() == other->Get<AttackTarget>(); });
    RunFor(between == Longer ? 0.8f : 0.2f);
    if (between == APause) {
      GameTimePauseRequest pause;
      GameTime::AddPauseRequest(&pause);
      for (int i = 0; i < 60; ++i) Frame::Run();
      GameTime::RemovePauseRequest(&pause);
    } else if (between == ATapOnTheOther) {
      Press(PixelOf(other->Self()->Position()));
      Frame::Run();
      Release();
    }
    Press(Thumb / 2);
    Frame::Run();
    EXPECT_EQ(Chosen() == shown->Get<AttackTarget>(), between == AMoment);
    Release();
  }
}

TEST_F(Controlling, AFingerThatHasLedAwayFromAManAndRestsIsNotLedBackToHim) {
  enum AimsAtHim { ByItself, ByPress, ByDrag };
  for (const AimsAtHim how : {ByItself, ByPress, ByDrag}) {
    SCOPED_TRACE(int(how));
    Screen::SetSize(540, 960);
    Start();
    Dummy *left = Enemy({-2.2f, 1.5f, 12}), *right = Enemy({2.4f, 1.5f, 12});
    Player->TargetSelector()->SuggestTarget((how == ByDrag ? right : left)->Get<AttackTarget>());
    Vec2 thumb = how == ByPress ? PixelOf(left->Self()->Position()) : Thumb / 2;
    Press(thumb);
    RunFor(1);
    if (how == ByDrag) {
      const Vec2 over = PixelOf(left->Self()->Position()) - Crosshair();
      for (int i = 0; i < 10; ++i) Move(thumb += over / 10);
      RunFor(1);
    }
    ASSERT_EQ(Chosen(), left->Get<AttackTarget>());
    const float way = PixelOf(right->Self()->Position()).x - Crosshair().x;
    for (int i = 0; i < 10; ++i) Move(thumb += Vec2{way * 0.07f, 0});  // short of the other
    for (float i = 0; i < 3; i += 0.1f) {
      RunFor(0.1f);
      ASSERT_GT(Crosshair().x, PixelOf(left->Self()->Position()).x + way / 3) << i;
    }
    EXPECT_EQ(Chosen(), right->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, AfterAKillHeGoesOnToTheNextAsSoonWhetherAFingerMeantThatOneOrNot) {
  for (const bool isMeant : {false, true}) {
    SCOPED_TRACE(isMeant);
    Screen::SetSize(540, 960);
    Start();
    Player->TargetSelector()->KeepsShown = true;
    Dummy *first = Enemy({1.5f, 1.5f, 12}), *next = Enemy({-1.5f, 1.5f, 14});
    Press(isMeant ? PixelOf(first->Self()->Position()) : Thumb / 2);
    RunFor(1);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    first->Self()->SetActive(false);
    RunFor(0.4f);
    EXPECT_FALSE(Chosen()) << "he may drag from there";
    RunFor(0.3f);
    EXPECT_EQ(Chosen(), next->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, AFingerThatWasPutOnAManAndGoesOnToAnotherMeansThatOneThoughTheCrosshairComesToAThird) {
  for (const bool points : {true, false}) {
    SCOPED_TRACE(points);
    Screen::SetSize(540, 960);
    Start();
    Dummy *first = Enemy({0.6f, 1.5f, 12}), *third = Enemy({-0.8f, 1.5f, 12}), *other = Enemy({-2, 1.5f, 12});
    Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
    const Vec2 from = PixelOf(first->Self()->Position()), to = PixelOf(other->Self()->Position());
    Vec2 finger = points ? from : from + Vec2{0, 0.15f * float(Screen::Height())};
    Press(finger);
    RunFor(0.3f);
    first->Self()->SetPosition({1.8f, 1.5f, 12});  // the crosshair follows him
    RunFor(1);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    for (int i = 0; i < 10; ++i) Move(finger += (to - from) / 10);
    RunFor(1);
    EXPECT_EQ(Chosen(), (points ? other : third)->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, AFingerThatCameDownBesideAManAndGoesToHimMeansHimAndNotWhomItLeadsTheCrosshairTo) {
  Screen::SetSize(540, 960);
  Start();
  Dummy *he = Enemy({0.6f, 1.5f, 12}), *other = Enemy({-0.8f, 1.5f, 12});
  Player->TargetSelector()->SuggestTarget(he->Get<AttackTarget>());
  Vec2 finger = 2 * PixelOf(he->Self()->Position()) - PixelOf(other->Self()->Position());
  Press(finger);
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), he->Get<AttackTarget>());
  for (int left = 10; left > 0; --left) Move(finger += (PixelOf(he->Self()->Position()) - finger) / float(left));
  RunFor(1);
  EXPECT_EQ(Chosen(), he->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, AThumbThatRestsLowLeadsTheCrosshairAlsoFromBesideOneWhoIsAsLow) {
  for (const int slot : {0, 2}) {
    SCOPED_TRACE(slot);
    Screen::SetSize(540, 1200);
    Start();
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Dummy *he = Enemy({0.3f, 0.5f, 7}), *other = Enemy({-1.2f, 0.5f, 7});
    Take(slot);
    Player->TargetSelector()->SuggestTarget(he->Get<AttackTarget>());
    RunFor(1);
    Vec2 thumb{PixelOf(he->Self()->Position()).x + 150, 0.39f * float(Screen::Height())};
    Press(thumb);
    RunFor(0.6f);
    for (int left = 12; left > 0; --left)
      Move(thumb += (PixelOf(other->Self()->Position()) - Crosshair()) / float(left));
    EXPECT_LT(Distance(Crosshair(), PixelOf(other->Self()->Position())), 30);
    EXPECT_GT(thumb.x, PixelOf(he->Self()->Position()).x - 80) << "it had to go there itself";
    Controls->Deactivate(), Controls->Activate();  // he keeps his grenade
    Release();
  }
}

TEST_F(Controlling, ADragOntoAManFromAsHighMeansHimThoughTheCrosshairIsOnOneFarAside) {
  Screen::SetSize(540, 960);
  for (const Vec2 off : {Vec2{25, -15}, Vec2{130, 10}}) {  // the longer one leads the crosshair to a third
    SCOPED_TRACE(off.x);
    Start();
    Dummy *far = Enemy({-1.2f, 1.5f, 12}), *he = Enemy({9, 1.5f, 12});
    Enemy(PlaceAt(PixelOf(far->Self()->Position()) - Vec2{130, 0}, 14));
    Player->TargetSelector()->SuggestTarget(far->Get<AttackTarget>());
    const Vec2 onHim = PixelOf({1.6f, 1.5f, 12});
    Vec2 finger = onHim + off;
    Press(finger);
    RunFor(0.5f);
    he->Self()->SetPosition(PlaceAt(onHim, 14));
    RunFor(0.3f);
    ASSERT_EQ(Chosen(), far->Get<AttackTarget>());
    for (int left = 10; left > 0; --left) Move(finger += (onHim - finger) / float(left));
    RunFor(0.5f);
    EXPECT_EQ(Chosen(), he->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, WhomAFingerWasPutOnRunsAwayFromBelowItAndItGoesAfterHimOrOntoAnother) {
  for (const char* wanted : {"/Runner", "/Other"}) {
    Start(Raider("Runner", 0, 14) + Raider("Other", -2, 14) +
          R"(, { "name": "Right", "template": "cover-point", "at": [4, 0, 14] })");
    Vec2 finger = HeartOf("/Runner");
    Press(finger);
    RunFor(0.5f);
    auto* runner = At("/Runner")->Get<Humanoid>();
    runner->GoTo(At("/Right")->Get<WayPoint>());
    Wait([&] { return runner->Self()->Position().x > 3.8f && !runner->Motion->IsMoving(); });
    RunFor(0.5f);
    ASSERT_EQ(Chosen(), TargetOf("/Runner"));
    float farthest = 0;
    for (int left = 15; left > 0; --left) {
      Move(finger += (HeartOf(wanted) - finger) / float(left));
      farthest = std::max(farthest, std::abs(Crosshair().x - HeartOf("/Other").x));
    }
    EXPECT_EQ(Chosen(), TargetOf(wanted));
    RunFor(0.1f);
    EXPECT_LT(Distance(Crosshair(), HeartOf(wanted)), 45) << wanted;
    EXPECT_LT(farthest, HeartOf("/Runner").x - HeartOf("/Other").x + 20) << "past him";
    Release();
  }
}

TEST_F(Controlling, OnWhomAFingerWasPutAShortDragStaysThoughItEndsOnAnotherUnlessHeIsGoneOrItIsLonger) {
  Screen::SetSize(540, 1200);
  struct Case {
    Vec2 Drag;
    float Runs;  // pixels to the left, and the crosshair with him
    bool Stays;
  };
  for (const auto& [drag, runs, stays] : {Case{{0, 40}, 45, true}, {{0, 40}, 110, false}, {{60, 0}, 60, false}}) {
    SCOPED_TRACE(runs);
    Start();
    Dummy* first = Enemy({0, 1.5f, 12});
    RunFor(0.5f);
    Vec2 finger = PixelOf(first->Self()->Position());
    Press(finger);
    RunFor(0.5f);
    first->Self()->SetPosition(PlaceAt(finger - Vec2{runs, 0}, 16));
    Dummy* other = Enemy(PlaceAt(finger + drag, 16));
    if (drag.x > 0) Enemy(PlaceAt(finger + drag - Vec2{runs, 0}, 16));  // there the crosshair would come to
    RunFor(1);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    for (int i = 0; i < 6; ++i) Move(finger += drag / 6);
    RunFor(0.6f);
    EXPECT_EQ(Chosen(), (stays ? first : other)->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, ADragThatBeginsJustAfterHeHasTurnedLeadsFromWhereHeLooksNow) {
  Screen::SetSize(540, 960);
  Start(R"(, { "name": "Aside", "template": "cover-point", "turn": [0, 90, 0] })");
  Dummy* first = Enemy({1, 1.5f, 12});
  Enemy({-1, 1.5f, 14});
  Enemy({12, 1.5f, 0});
  Wait([&] { return Chosen() == first->Get<AttackTarget>(); });
  RunFor(1);
  first->Self()->SetActive(false);
  Frame::Run();
  Frame::Run();
  He->GoTeleport(At("/Aside")->Get<WayPoint>());
  Wait([&] { return He->CombatController->IsCombatReady(); });
  RunFor(0.2f);
  const Vec2 before = Crosshair();
  Vec2 thumb = Thumb / 2;
  Press(thumb);
  for (int i = 0; i < 3; ++i) Move(thumb += Vec2{10, 0});
  EXPECT_LT(Distance(Crosshair(), before), 60);
  Release();
}

TEST_F(Controlling, ADragBeginsWhereTheCrosshairIsAlsoOnItsWayToARunner) {
  Screen::SetSize(540, 960);
  for (const double framesASecond : {60, 30}) {
    Start(R"(, { "name": "He", "template": "raider", "at": [-3, 0, 12], "turn": [0, 180, 0] },
               { "name": "Lane", "template": "cover-point", "at": [3, 0, 13] })");
    auto* he = At("/He")->Get<Humanoid>();
    Dummy* first = Enemy({2, 1.5f, 12});
    Player->TargetSelector()->TrySelectTarget(first->Self()->Get<AttackTarget>());
    Vec2 thumb = Thumb / 2;
    Press(thumb);
    RunFor(1);
    Clock::SetStep(1 / framesASecond);
    he->GoTo(At("/Lane")->Get<WayPoint>());
    Wait([&] { return he->Motion->IsMoving(); });
    first->Self()->SetActive(false);
    Wait([&] { return Player->TargetSelector()->SelectedTarget == he->SelfAttackTarget; });
    const Vec2 before = Crosshair();
    for (int i = 0; i < 3; ++i) Move(thumb += Vec2{10, 0});
    EXPECT_LT(Distance(Crosshair(), before), 60) << framesASecond;
    Clock::SetStep(1.0 / 60);
    Release();
  }
}

TEST_F(Controlling, AFingerOnABarrelOrADragThatEndsBesideItMeansItIfThatHurtsSomebodyAndNoManIsNearer) {
  struct Case {
    std::string_view Name;
    // Shows: the crosshair is on it, and the finger comes down elsewhere. Adds: it is the second; the first leads away.
    enum { Touches, Drags, Shows, Adds } How;
    float HeIsAt;  // metres ahead
    Vec2 Off;      // pixels, from the barrel's middle
    bool Explodes;
    bool IsBehindGlass = false;
  };
  constexpr float Beside = 11.6f, Behind = 16, Far = 19;
  for (const Case& each : {Case{"a drag that ends short of it", Case::Drags, Beside, {68, 0}, true},
                           {"nearer to the man", Case::Drags, Beside, {130, 60}, false},
                           {"short of one that hurts nobody", Case::Drags, Behind, {68, 0}, false},
                           {"a press on it", Case::Touches, Beside, {20, -30}, true},
                           {"through a pane", Case::Touches, Beside, {20, -30}, true, true},
                           {"on the man", Case::Touches, Beside, {180, 80}, false},
                           {"on one near which somebody may soon come", Case::Touches, Behind, {}, true},
                           {"on one that hurts nobody", Case::Touches, Far, {}, false},
                           {"a press while the crosshair is on it", Case::Shows, Beside, {}, true},
                           {"a second finger's press", Case::Adds, Beside, {}, true}}) {
    SCOPED_TRACE(each.Name);
    Screen::SetSize(540, 1200);
    Start(format(R"(, {{ "name": "He", "template": "raider", "at": [2.6, 0, {}], "turn": [0, 180, 0],
                         "set": {{ ":SimpleBot": {{ "Health": 100000 }} }} }},
                     {{ "name": "Barrel", "template": "props/barrel-explosive", "at": [0.6, 0, 11] }},
                     {{ "name": "Window", "template": "props/window", "at": [0.6, 0, 10], "active": {} }})",
                 each.HeIsAt, each.IsBehindGlass));
    RunFor(1);
    auto meant = [&] { return PixelOf({0.6f, 0.45f, 11}) + each.Off; };
    Vec2 thumb = each.How == Case::Touches ? meant() : Vec2{300, 400};
    if (each.How == Case::Shows) In("*Crosshair")->SetPosition({meant().x, meant().y, 0});
    Press(thumb);
    RunFor(0.6f);
    const Vec2 way = each.How == Case::Drags  ? meant() - Crosshair()
                     : each.How == Case::Adds ? Vec2{150, 900} - Crosshair()
                                              : Vec2{};
    for (int i = 0; i < 12; ++i) Move(thumb += way / 12);
    if (each.How == Case::Adds) Press(meant(), 1);
    RunFor(1);
    if (each.How == Case::Adds) Release(1);
    EXPECT_EQ(!At("/Barrel/Whole")->Active(), each.Explodes);
    Release();
  }
}

TEST_F(Controlling, AFingerThatComesDownOnABarrelWhileHeStillRunsMeansItOnceHeIsThereIfItIsStillWorthIt) {
  struct Case {
    std::string_view Meanwhile;
    float To;  // metres ahead
    bool Explodes;
  };
  for (const Case& each : {Case{"nothing", 3, true},
                           {"his thumb slides", 3, true},
                           {"he has come so near that its blast would kill him", 11.3f, false},
                           {"a scripted moment", 3, false},
                           {"it has burst", 3, true}}) {
    SCOPED_TRACE(each.Meanwhile);
    Screen::SetSize(540, 1200);
    Start(Raider("He", 0, 14) +
          format(R"(, {{ "name": "Barrel", "template": "props/barrel-explosive", "at": [1.8, 0, 14] }},
                      {{ "name": "On", "template": "cover-point", "at": [0, 0, {}] }})",
                 each.To));
    RunFor(0.5f);
    He->GoTo(At("/On")->Get<WayPoint>());
    Wait([&] { return He->Self()->Position().z > 2; });
    ASSERT_FALSE(He->CombatController->IsCombatReady());
    const Vec2 thumb = PixelOf({1.8f, 0.45f, 14});
    Press(thumb);
    if (each.Meanwhile == "a scripted moment") Controls->Deactivate(), Controls->Activate();
    if (each.Meanwhile == "it has burst") At("/Barrel")->Get<ExplodingObject>()->Explode();
    Wait([&] {
      if (each.Meanwhile == "his thumb slides")
        engine::Input::MoveTo(0, thumb + Vec2{0, Clock::Frame() % 2 ? 40.f : -40.f});
      return He->CombatController->IsCombatReady();
    });
    RunFor(0.5f);
    EXPECT_TRUE(each.Meanwhile != "it has burst" || Distance(Crosshair(), HeartOf("/He")) < 40);
    RunFor(1);
    EXPECT_EQ(!At("/Barrel/Whole")->Active(), each.Explodes);
    EXPECT_TRUE(Health->IsAlive());
    Release();
  }
}

TEST_F(Controlling, AFingerOnABarrelWaitsForWhoComesBesideItUnlessHeFightsAnother) {
  for (const bool isThereAnother : {false, true}) {
    SCOPED_TRACE(isThereAnother);
    Object& target = StartWithOneWhoIsNoTargetYetAtABarrel();
    if (isThereAnother) Enemy({-4, 1.5f, 22});
    RunFor(0.5f);
    Press(PixelOf(Barrel));
    RunFor(0.5f);
    EXPECT_TRUE(At("/Barrel/Whole")->Active());
    target.SetActive(true);
    RunFor(1);
    EXPECT_EQ(At("/Barrel/Whole")->Active(), isThereAnother);
    Release();
  }
}

TEST_F(Controlling, ABarrelThatNoFingerLiesOnAnyMoreIsNotWaitedFor) {
  for (const bool isLifted : {true, false}) {
    SCOPED_TRACE(isLifted);
    Object& target = StartWithOneWhoIsNoTargetYetAtABarrel();
    RunFor(0.5f);
    engine::Input::Press(1, {150, 600});
    RunFor(0.2f);
    for (int i = 1; i <= 10; ++i) engine::Input::MoveTo(1, {150 - 5.f * float(i), 600}), Frame::Run();
    const Vec2 barrel = PixelOf(Barrel);
    Press(barrel);
    RunFor(0.1f);
    if (isLifted) Release();  // the other one stays
    else
      for (int i = 1; i <= 20; ++i) Move(barrel + Vec2{-10, 5} * float(i));
    RunFor(0.2f);
    target.SetActive(true);
    RunFor(1);
    EXPECT_TRUE(At("/Barrel/Whole")->Active());
    engine::Input::ReleaseAll();
    Frame::Run();
  }
}

TEST_F(Controlling, OfABarrelBehindALowWallHeHitsWhatShows) {
  for (const bool runs : {false, true}) {
    SCOPED_TRACE(runs);
    Start(Raider("He", -1, 14) + R"(, { "name": "Barrel", "template": "props/barrel-explosive", "at": [1, 0, 14] },
          { "name": "Wall", "at": [1, 0.35, 13.3], "components": [ { "type": "BoxCollider", "Size": [1.6, 0.7, 0.3] } ] },
          { "name": "On", "template": "cover-point", "at": [0, 0, 3] })");
    if (runs) He->GoTo(At("/On")->Get<WayPoint>());
    Wait([&] { return He->Self()->Position().z > 2 || !runs; });
    Press(PixelOf({1, 0.85f, 14}));
    Wait([&] { return !At("/Barrel/Whole")->Active(); });
    Release();
  }
}

TEST_F(Controlling, AThumbThatSlidesJustAfterItHasComeDownOnAManStaysOnHim) {
  for (const int after : {0, 3, 6, 9}) {  // frames: his crosshair is still on its way
    SCOPED_TRACE(after);
    Start(Raider("First", -2, 14) + Raider("Other", 2, 14));
    Player->TargetSelector()->SuggestTarget(TargetOf("/First"));
    RunFor(1);
    const Vec2 thumb = HeartOf("/Other");
    Press(thumb);
    for (int i = 0; i < after; ++i) Frame::Run();
    Move(thumb + Vec2{0.15f * Screen::Dpi(), 0});
    RunFor(0.5f);
    EXPECT_TRUE(Controls->HoldsAimOn(TargetOf("/Other")) && He->Input->Shooting);
    EXPECT_LT(std::abs(Crosshair().x - HeartOf("/Other").x), 10);
    Release();
  }
}

TEST_F(Controlling, ADragOntoADroneBeforeAManChoosesTheDrone) {
  Start(Raider("Man", 1.2f, 14));
  Dummy *drone = Enemy({1.2f, 1.5f, 12}), *first = Enemy({-1.5f, 1.5f, 12});
  Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
  Vec2 thumb{200, 300};
  Press(thumb);
  RunFor(0.5f);
  Move(thumb += Vec2{60, 0});
  const Vec2 way = PixelOf(drone->Self()->Position()) - Crosshair();
  for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
  RunFor(0.2f);
  EXPECT_EQ(Chosen(), drone->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, ADragEndsOnHimWhoseBodyIsNearestThoughAnothersHeartIsNearerOrHeHasDucked) {
  Screen::SetSize(540, 1200);
  for (const bool ducks : {false, true}) {
    SCOPED_TRACE(ducks);
    Start(
        Raider("Near", 0.4f, 6) + Raider("Far", ducks ? 2 : 1.1f, 20) +
        R"(, { "name": "Wall", "at": [0, -5, 5.2], "components": [ { "type": "BoxCollider", "Size": [2, 1.2, 0.3] } ] })");
    RunFor(0.5f);
    auto* near = At("/Near")->Get<Humanoid>();
    if (ducks) {
      At("/Wall")->SetPosition({0, 0.6f, 5.2f});
      near->SelfAttackTarget->AimTransform()->SetPosition({0.4f, 0.5f, 6});
    }
    Vec2 thumb{300, 300};
    Press(thumb);
    RunFor(0.5f);
    const Vec2 way = PixelOf({0.45f, ducks ? 1.3f : 1.6f, 6}) - Crosshair();
    for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
    RunFor(0.2f);
    EXPECT_EQ(Chosen(), TargetOf("/Near"));
    Release();
  }
}

TEST_F(Controlling, WhoRunsOutOfThePictureIsNotAimedAtAnew) {
  Screen::SetSize(540, 1200);
  Start(Raider("Runner", -1, 16) + R"(, { "name": "Left", "template": "cover-point", "at": [-9, 0, 16] })");
  Dummy* first = Enemy({1, 1.5f, 14});
  Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
  Press({300, 400});
  RunFor(1);
  At("/Runner")->Get<Humanoid>()->GoTo(At("/Left")->Get<WayPoint>());
  Wait([&] { return At("/Runner")->Position().x < -1.6f; });
  ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
  first->Get<AttackTarget>()->DisableTarget();
  first->Self()->SetPosition({0, -20, 0});
  for (float i = 0; i < 1; i += 0.1f) {
    RunFor(0.1f);
    ASSERT_NE(Chosen(), TargetOf("/Runner"));
  }
  Release();
}

TEST_F(Controlling, PutElsewhereHeAimsStraightAheadWhereverAFingerHasLedBefore) {
  Screen::SetSize(540, 1200);
  Start(R"(, { "name": "Other", "template": "cover-point", "at": [8, 0, 3], "turn": [0, 90, 0] })");
  Vec2 thumb{300, 400};
  Press(thumb);
  for (int i = 0; i < 12; ++i) Move(thumb += Vec2{0, 35});
  Release();
  He->GoTeleport(At("/Other")->Get<WayPoint>());
  RunFor(1);
  EXPECT_LT(Distance(Crosshair(), {270, 600}), 10);
}

TEST_F(Controlling, WhoTurnsRoundInHisCoverAimsStraightAheadAsHighAsBefore) {
  Screen::SetSize(540, 1200);
  Start(R"(, { "name": "Turned", "template": "cover-point", "at": [0.5, 0, 0], "turn": [0, 30, 0] })");
  Vec2 thumb{300, 400};
  Press(thumb);
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{-8, 15});
  RunFor(0.2f);
  Release();
  RunFor(0.5f);
  const float height = Crosshair().y;
  ASSERT_GT(height, 660);
  He->GoTo(At("/Turned")->Get<WayPoint>());
  RunFor(1.5f);
  EXPECT_NEAR(Crosshair().x, 270, 10);
  EXPECT_NEAR(Crosshair().y, height, 30);
}

TEST_F(Controlling, WithAWallAtHisBackHisCrosshairStaysInTheMiddleWhileNobodyIsThere) {
  Start(
      R"(, { "name": "Wall", "at": [0, 2, -1.5], "components": [ { "type": "BoxCollider", "Size": [12, 4, 0.3] } ] })");
  RunFor(3);  // the camera can't get to its place
  EXPECT_LT(Distance(Crosshair(), Vec2{float(Screen::Width()), float(Screen::Height())} / 2), 10);
}

TEST_F(Controlling, AFingerOnAnEnemyMeansHimThoughOthersAreNearerOrSeenBetter) {
  Screen::SetSize(540, 1200);
  Start(Raider("Near", -0.5f, 6) + Raider("Far", 2, 16));
  RunFor(1);
  ASSERT_LT(Distance(Crosshair(), HeartOf("/Near")), 30);
  Vec2 thumb = HeartOf("/Far") + Vec2{30, -40};
  Press(thumb);
  RunFor(2.5f);
  EXPECT_LT(Distance(Crosshair(), HeartOf("/Far")), 30);
  for (int i = 0; i < 4; ++i) Move(thumb += Vec2{0, 3});
  RunFor(0.5f);
  EXPECT_LT(std::abs(Crosshair().x - HeartOf("/Far").x), 30) << "a finger that trembles doesn't lead off him";
  Press({100, 300}, 1), Move({120, 300}, 1), Release(1);
  EXPECT_TRUE(Player->TargetSelector()->IsMeant()) << "another that slips doesn't mean anybody else";
  Release();
  Press(HeartOf("/Near"));
  RunFor(0.6f);
  EXPECT_LT(Distance(Crosshair(), HeartOf("/Near")), 30);
  Release();
}

TEST_F(Controlling, AFingerOnAHeadMeansThatManAndNobodyBehindOrBesideHim) {
  Screen::SetSize(540, 1200);
  struct Case {
    bool ShowsOnlyThat;
    Vec2 Beside;
  };
  for (const auto& [showsOnlyThat, beside] : {Case{false, {}}, {true, {}}, {true, {8, 10}}}) {
    SCOPED_TRACE(format("{} {}", showsOnlyThat, beside.x));
    Start(showsOnlyThat ? Raider("Meant", 1.6f, 14) + Raider("Other", 1, 14) +
                              R"(, { "name": "Wall", "at": [1.8, 0.78, 13], "components": [
                                     { "type": "BoxCollider", "Size": [1.2, 1.56, 0.3] } ] })"
                        : Raider("Meant", -0.4f, 6) + Raider("Other", -0.65f, 12));
    Player->TargetSelector()->SuggestTarget(TargetOf("/Other"));
    RunFor(1);
    const Vec3 top = At("/Meant")->Get<Humanoid>()->Body->Head->ToWorld({0, 0.15f, 0});
    const Vec2 head = PixelOf(top);
    if (!showsOnlyThat) {  // it wears a helmet
      Object* helmet = PlaceDummy("Helmet", top, At("/Meant")->Get<Humanoid>()->Body->Head.Get())->Self();
      helmet->Get<BoxCollider>()->Size = {0.35f, 0.35f, 0.35f};
    }
    ASSERT_LT(Distance(head + beside, HeartOf("/Other")), 70);
    Press(head + beside);
    RunFor(2.5f);
    EXPECT_EQ(Chosen(), TargetOf("/Meant"));
    EXPECT_TRUE(Controls->TargetSelector()->IsDamagableAtCrosshair(Crosshair()));
    Release();
  }
}

TEST_F(Controlling, ADragUpFromOneCloseByStaysOnHimThoughItEndsBesideOneBehindHim) {
  Screen::SetSize(540, 1200);
  Start(Raider("Near", -0.4f, 6) + Raider("Far", -1.9f, 20));
  Player->TargetSelector()->SuggestTarget(TargetOf("/Near"));
  RunFor(1);
  const Vec2 heart = HeartOf("/Near"), beside = engine::Lerp(heart, HeartOf("/Far"), 0.8f);
  Press(heart);
  RunFor(0.7f);
  ASSERT_EQ(Chosen(), TargetOf("/Near"));
  for (float way = 0.2f; way < 1.05f; way += 0.2f) Move(engine::Lerp(heart, beside, way));
  RunFor(0.6f);
  EXPECT_EQ(Chosen(), TargetOf("/Near"));
  Release();
}

TEST_F(Controlling, ADragUpToAHeadIsNotLostToOneFarBehindWhenItsOwnerDucksJustThen) {
  Screen::SetSize(540, 1200);
  Start(Raider("Near", -0.4f, 8));
  DragUpToHeadOfNear(45);
  At("/Near")->Get<Humanoid>()->Motion->Disable();
  At("/Near")->SetPosition(At("/Near")->Position() - Vec3::Up * 0.8f);
  GameTime::Instance()->BaseScale = 0.1f;  // where he was seen to stand is forgotten by the time that the finger rests
  RunFor(2);
  EXPECT_EQ(Chosen(), TargetOf("/Near"));
  Release();
}

TEST_F(Controlling, ADragUpToAHeadIsNotLostToOneBesideItWhenItsOwnerDucksBehindHisWallJustThen) {
  for (const bool ducks : {false, true}) {
    SCOPED_TRACE(ducks);
    Screen::SetSize(540, 1200);
    Start(Raider("Near", -0.4f, 8) + R"(, { "name": "Wall", "at": [-0.4, 0.5, 7.4], "components": [
                                              { "type": "BoxCollider", "Size": [1.6, 1, 0.3] } ] })");
    DragUpToHeadOfNear(28);
    if (ducks) {
      At("/Near")->Get<Humanoid>()->Motion->Disable();
      At("/Near")->SetPosition(At("/Near")->Position() - Vec3::Up);
    }
    RunFor(0.5f);
    EXPECT_EQ(Player->TargetSelector()->CanBeHit(TargetOf("/Near")), !ducks);
    EXPECT_EQ(Chosen(), TargetOf("/Near"));
    Release();
  }
}

TEST_F(Controlling, AFingerWhereNobodyShowsMeansWhoHasDuckedThereButNotWhoStandsBehindAWall) {
  Screen::SetSize(540, 1200);
  for (const float height : {1.2f, 4.f}) {
    Start(Raider("Open", -1, 12) + format(R"(, {{ "name": "Wall", "at": [1.6, {}, 12.8], "components": [
                          {{ "type": "BoxCollider", "Size": [2, {}, 0.4] }} ] }})",
                                          height / 2, height));
    const AttackTarget* hidden = Enemy({1.6f, 0.4f, 14})->Get<AttackTarget>();
    RunFor(1);
    ASSERT_FALSE(Controls->TargetSelector()->CanBeHit(hidden));
    Press(PixelOf(hidden->Self()->Position()));
    EXPECT_EQ(Chosen(), height < 2 ? hidden : TargetOf("/Open")) << height;
    Release();

    Vec2 thumb{300, 300};  // nor does one that leads the aim there
    Press(thumb);
    RunFor(2);
    const Vec2 way = PixelOf(hidden->Self()->Position()) - Crosshair();
    for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
    RunFor(0.8f);
    EXPECT_EQ(Controls->TargetSelector()->IsMeant() && Chosen() == hidden, height < 2) << height;
    Release();
  }
}

TEST_F(Controlling, AFingerOnOneWhoHasDuckedMeansHimThoughAnotherShowsFartherAside) {
  Screen::SetSize(540, 1200);
  Start(
      R"(, { "name": "Wall", "at": [1.6, 0.6, 12.8], "components": [ { "type": "BoxCollider", "Size": [2, 1.2, 0.4] } ] })");
  const AttackTarget* ducked = Enemy({1.6f, 0.4f, 14})->Get<AttackTarget>();
  RunFor(0.5f);
  const Vec2 finger = PixelOf(ducked->Self()->Position());
  Enemy(PlaceAt(finger + Vec2{0, 65}, 26));
  RunFor(0.5f);
  Press(finger);
  EXPECT_EQ(Chosen(), ducked);
  Release();
}

TEST_F(Controlling, AFingerOnOneWhoShowsOnlyHisHelmetMeansHimThoughAnotherStandsCloseBehind) {
  Screen::SetSize(540, 1200);
  for (const double frame : {1 / 60., 0.1}) {
    SCOPED_TRACE(frame);
    Start(Raider("Near", 1.6f, 10) + R"(, { "name": "Wall", "at": [1.6, 0.8, 9], "components": [
                                            { "type": "BoxCollider", "Size": [1.4, 1.6, 0.3] } ] })");
    RunFor(0.5f);
    const Vec2 heart = HeartOf("/Near");
    Enemy(PlaceAt(heart + Vec2{0, 70}, 26));
    Clock::SetStep(frame);
    RunFor(1);
    Press(heart + Vec2{0, 40});
    EXPECT_EQ(Chosen(), TargetOf("/Near"));
    Release();
  }
}

TEST_F(Controlling, AFingerAmongMenMeansWhoShowsNextToItNotWhoIsAtTheCrosshair) {
  Screen::SetSize(540, 1200);
  Start();
  RunFor(0.5f);
  const Vec2 middle = PixelOf(Enemy({0.5f, 1.2f, 12})->Self()->Position());
  const AttackTarget* farther = Enemy(PlaceAt(middle + Vec2{200, 0}, 30))->Get<AttackTarget>();
  RunFor(0.5f);
  ASSERT_NE(Chosen(), farther);
  Press(middle + Vec2{120, 15});
  EXPECT_EQ(Chosen(), farther);
  Release();
}

TEST_F(Controlling, AFingerMeansWhomHeHasSeenThereThoughAWallHidesHimByNow) {
  Screen::SetSize(540, 1200);
  Start();
  const Vec2 heart = PixelOf(Enemy({1.6f, 1.2f, 14})->Self()->Position());
  const AttackTarget* runner = Enemy(PlaceAt(heart - Vec2{140, 0}, 20))->Get<AttackTarget>();
  RunFor(0.5f);
  const Vec2 finger = PixelOf(runner->Self()->Position());
  const Vec3 hidden = PlaceAt(finger - Vec2{60, 0}, 20);
  Object* wall = Object::Create("Wall");
  wall->SetPosition(Lerp(Camera::Main()->Self()->Position(), hidden, 0.9f));
  wall->Add<engine::BoxCollider>()->Size = {1.5f, 6, 0.3f};
  runner->Self()->SetPosition(hidden);
  RunFor(0.2f);
  Press(finger);
  EXPECT_EQ(Chosen(), runner);
  Release();
}

TEST_F(Controlling, JustAfterAThrowAFingerMeansWhoShowsBesideItAndNobodyBehindAWall) {
  Screen::SetSize(540, 1200);
  Start(
      R"(, { "name": "Wall", "at": [1.6, 2, 12.8], "components": [ { "type": "BoxCollider", "Size": [1.2, 4, 0.4] } ] })");
  SavedEquipment()->SetItemCount(Frag, 3, true);
  const Vec2 finger = PixelOf(Enemy({1.6f, 1.2f, 14})->Self()->Position());
  const AttackTarget* shown = Enemy(PlaceAt(finger - Vec2{60, 0}, 26))->Get<AttackTarget>();
  RunFor(1);
  Take(2);
  Press({400, 450});
  RunFor(1);
  Release();
  RunFor(0.4f);
  ASSERT_TRUE(Held().IsThrowType());
  Press(finger);
  EXPECT_EQ(Chosen(), shown);
  Release();
}

TEST_F(Controlling, FromWhereAFingerHasLedTheAimThatDoesNotCrossTheScreenAtOnce) {
  Screen::SetSize(540, 1200);
  enum class Ways { Touches, Drags, Rests, LosesSight };
  for (const Ways way : {Ways::Touches, Ways::Drags, Ways::Rests, Ways::LosesSight}) {
    SCOPED_TRACE(int(way));
    Start();
    Dummy *first = Enemy({2, 1.5f, 14}), *other = Enemy({-1.8f, 1.5f, way == Ways::Drags ? 12.f : 14.f});
    if (way != Ways::Drags) Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
    RunFor(0.5f);
    Vec2 thumb = way == Ways::Touches || way == Ways::LosesSight ? PixelOf(first->Self()->Position()) : Vec2{300, 300};
    Press(thumb);
    RunFor(0.5f);
    const Vec2 lead = PixelOf(first->Self()->Position()) - Crosshair();
    for (int i = 0; way == Ways::Drags && i < 10; ++i) Move(thumb += lead / 10);
    RunFor(0.5f);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    if (way != Ways::LosesSight) first->Get<AttackTarget>()->DisableTarget();
    first->Self()->SetPosition({0, -20, 0});
    RunFor(0.8f);
    EXPECT_EQ(Chosen() == other->Get<AttackTarget>(), way == Ways::Rests);
    RunFor(way == Ways::Drags ? 2.4f : 1.2f);  // and does, when it isn't lifted
    EXPECT_EQ(Chosen(), other->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, OnlyWhereAFingerHasLedTheAimWhileHeStoodItStaysForAMoment) {
  Screen::SetSize(540, 1200);
  enum class Drags { Slips, Leads, SlidesOnHisWay, LeadsBeforeIt };
  for (const Drags drag : {Drags::Slips, Drags::Leads, Drags::SlidesOnHisWay, Drags::LeadsBeforeIt}) {
    SCOPED_TRACE(int(drag));
    Start(R"(, { "name": "On", "template": "cover-point", "at": [0, 0, 3] })");
    Vec2 thumb{300, 300};
    Press(thumb);
    RunFor(0.5f);
    auto slide = [&](float inches) {
      for (int i = 0; i < 5; ++i) Move(thumb += Vec2{0, inches * Screen::Dpi() / 5});
    };
    if (drag != Drags::SlidesOnHisWay) slide(drag == Drags::Slips ? 0.15f : 0.4f);
    if (drag >= Drags::SlidesOnHisWay) {
      He->GoTo(At("/On")->Get<WayPoint>());
      RunFor(0.7f);
      if (drag == Drags::SlidesOnHisWay) slide(0.4f);
      Wait([&] { return He->CombatController->IsCombatReady(); });
    }
    EXPECT_EQ(Player->TargetSelector()->HoldsPlace(), drag == Drags::Leads);
    Release();
  }
}

TEST_F(Controlling, WhomALevelNamesIsTakenAlsoFromAFingerThatHasLedToAnother) {
  Screen::SetSize(540, 1200);
  Start(Raider("Held", 1.8f, 14) + Raider("Named", -1.8f, 12));
  RunFor(1);
  Vec2 thumb{300, 300};
  Press(thumb);
  const Vec2 way = HeartOf("/Held") - Crosshair();
  for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
  RunFor(0.8f);
  ASSERT_TRUE(Controls->HoldsAimOn(TargetOf("/Held")));
  Player->SelectTarget(TargetOf("/Named"));
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), TargetOf("/Named"));
  Release();
}

TEST_F(Controlling, WhomAFingerMeansIsLeftForWhoComesCloseOnceItIsLifted) {
  Screen::SetSize(540, 1200);
  Start(Raider("Far", 2, 16) + R"(, { "name": "Aside", "template": "cover-point", "at": [-1, 0, 0] })");
  Press(HeartOf("/Far"));
  RunFor(0.5f);
  Release();
  He->GoTo(At("/Aside")->Get<WayPoint>());
  RunFor(0.1f);
  ASSERT_FALSE(He->CombatController->IsCombatReady());
  Press({200, 300});  // on nobody
  Wait([&] { return He->CombatController->IsCombatReady(); });
  Ref<Dummy> close = Enemy({-0.5f, 1.5f, 5});
  Wait([&] { return !close->Hits.empty(); });
  Object::Destroy(close->Self());

  Press(HeartOf("/Far"), 1);  // while the first one stays
  RunFor(0.5f);
  Release(1);
  close = Enemy({-0.5f, 1.5f, 5});
  Wait([&] { return !close->Hits.empty(); });
  Release();
}

TEST_F(Controlling, AFingerMeansWhoWasThereAMomentAgoThoughSomebodyElseIsNearerByNow) {
  Screen::SetSize(540, 1200);
  struct Case {
    float Seconds, Speed;
    bool IsMeant;
  };
  for (const Case& each : {Case{0.3f, 1, true}, {1, 1, false}, {0.25f, 0.25f, false}}) {
    SCOPED_TRACE(format("{} {}", each.Seconds, each.Speed));
    Start();
    Dummy *runs = Enemy({2, 1.5f, 14}), *stands = Enemy({1.3f, 1.5f, 14});
    RunFor(0.5f);
    const Vec2 seen = PixelOf(runs->Self()->Position());
    runs->Self()->SetPosition({3.2f, 1.5f, 14});
    GameTime::Instance()->BaseScale = each.Speed;
    RunFor(each.Seconds);
    Press(seen);
    EXPECT_EQ(Chosen(), (each.IsMeant ? runs : stands)->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, AFingerMeansWhomHeHasSeenThereWhileTheViewSwings) {
  Screen::SetSize(540, 1200);
  Start();
  Dummy *meant = Enemy({3.5f, 1.5f, 14}), *comes = Enemy({8, 1.5f, 14});
  RunFor(0.5f);
  Player->PlayerCamera->SetLookAt(comes->Self(), 0.5f);
  RunFor(0.2f);
  const Vec2 seen = PixelOf(meant->Self()->Position());
  RunFor(0.25f);
  const engine::ViewRay ray = engine::Camera::Main()->ScreenToRay(seen);
  comes->Self()->SetPosition(ray.Origin + ray.Direction * 17);
  Press(seen);
  EXPECT_EQ(Chosen(), meant->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, AFingerDoesNotMeanWhomTheViewHasJustSwungPast) {
  Screen::SetSize(540, 1200);
  for (const float beside : {-65, -55, -45, 45, 55, 65}) {  // pixels
    SCOPED_TRACE(beside);
    Start();
    const Dummy *passes = Enemy({2, 1.5f, 14}), *stands = Enemy({7, 1.5f, 14});
    RunFor(0.5f);
    Player->PlayerCamera->SetLookAt(stands->Self(), 0.4f);
    RunFor(0.65f);
    ASSERT_LT(PixelOf(passes->Self()->Position()).x, 0);
    Press(PixelOf(stands->Self()->Position()) + Vec2{beside, 0});
    EXPECT_EQ(Chosen(), stands->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, AFingerAtTheEdgeMeansWhoShowsOnlyAnArmThere) {
  Screen::SetSize(540, 1200);
  Start();
  const Dummy* aside = Enemy({-2, 1.5f, 6});
  Enemy({1, 1.5f, 14});
  RunFor(0.5f);
  const Vec2 heart = PixelOf(aside->Self()->Position());
  ASSERT_TRUE(heart.x < -5 && heart.x > -50) << heart.x;
  Press({3, heart.y});
  EXPECT_EQ(Chosen(), aside->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, WhomAFingerMeansWhileHeStillWalksIsFiredAtOnceHeStandsIfHeIsStillThere) {
  Screen::SetSize(540, 1200);
  for (const bool isThere : {true, false}) {
    Start(Raider("Near", -0.5f, 8) + Raider("Far", 2, 16) +
          R"(, { "name": "On", "template": "cover-point", "at": [0, 0, 3] })");
    He->GoTo(At("/On")->Get<WayPoint>());
    RunFor(0.1f);
    ASSERT_FALSE(He->CombatController->IsCombatReady());
    Vec2 thumb = HeartOf("/Far");
    Press(thumb);
    if (isThere) {
      for (int i = 0; i < 8; ++i) Move(thumb += Vec2{5, 0});  // it slides
      Press({60, 450}, 1), Release(1);                        // on nobody
    } else {
      At("/Far")->SetPosition({3, 0, -10});
    }
    Wait([&] { return He->CombatController->IsCombatReady(); });
    RunFor(0.5f);
    EXPECT_EQ(Chosen(), TargetOf(isThere ? "/Far" : "/Near"));
    Release();
  }
}

TEST_F(Controlling, AfterWhomAFingerMeantComesWhoStandsWhereItLiesButAGrenadeKeepsToItsPlace) {
  Screen::SetSize(540, 1200);
  for (const bool throws : {false, true}) {
    SCOPED_TRACE(throws);
    Start();
    Dummy *first = Enemy({2, 1.5f, 14}), *next = Enemy({2.5f, 1.5f, 14.5f});
    Enemy({-0.5f, 1.5f, 6});
    if (throws) {
      SavedEquipment()->SetItemCount(Frag, 3, true);
      Take(2);
    }
    RunFor(0.5f);
    Press(PixelOf(first->Self()->Position()));
    RunFor(0.5f);
    ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
    EXPECT_LT(Distance(Crosshair(), PixelOf(first->Self()->Position())), 10);
    first->Get<AttackTarget>()->DisableTarget();
    RunFor(0.5f);
    if (throws) EXPECT_LT(Distance(Crosshair(), PixelOf(first->Self()->Position())), 10);
    else EXPECT_EQ(Chosen(), next->Get<AttackTarget>());
    Release();
  }
}

TEST_F(Controlling, ADragJustAfterWhomAFingerMeantHasFallenLeadsOnFromTheCrosshair) {
  Screen::SetSize(540, 1200);
  Start();
  Dummy *first = Enemy({2, 1.5f, 14}), *next = Enemy({2.9f, 1.5f, 14});
  Vec2 thumb = PixelOf(first->Self()->Position());
  Press(thumb);
  RunFor(1);
  first->Get<AttackTarget>()->DisableTarget();
  Wait([&] { return Chosen() == next->Get<AttackTarget>(); });
  RunFor(0.2f);
  const float before = Crosshair().x;
  for (int i = 0; i < 5; ++i) Move(thumb += Vec2{-20, 0});
  EXPECT_LT(Crosshair().x, before - 68) << "it goes on to the next";
  EXPECT_GT(Crosshair().x, thumb.x - 20) << "it leaps back past the finger";
  Release();
}

TEST_F(Controlling, WhoIsNearToWhereADragHasLedIsAimedAtNextAlsoAfterHidingAndNotWhomItHasLeft) {
  Screen::SetSize(540, 1200);
  Start();
  Dummy *left = Enemy({-1.5f, 1.5f, 10}), *near = Enemy({2.5f, 1.5f, 16});
  Player->TargetSelector()->TrySelectTarget(left->Get<AttackTarget>());
  Vec2 thumb{150, 350};
  Press(thumb);
  RunFor(1);
  const float way = PixelOf(near->Self()->Position()).x - Crosshair().x - 100;
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{way / 10, 0});
  Release();
  RunFor(0.5f);
  Press(Thumb / 2);
  RunFor(0.3f);
  EXPECT_EQ(Chosen(), near->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, HoweverADragEndsWhomItHasComeToIsAimedAtNext) {
  struct Case {
    std::string_view Ends;
    int Frames;     // that it takes
    float Farther;  // pixels past that one
  };
  for (const Case& each : {Case{"lifted", 12, 30},
                           {"lifted", 5, 30},
                           {"lifted", 1, 30},
                           {"another finger taps", 10, -150},
                           {"a telephone call", 10, -150}}) {
    Start();
    Dummy *left = Enemy({-1.5f, 1.5f, 10}), *last = Enemy({2.6f, 1.5f, 16});
    if (each.Farther > 0) Enemy({1.3f, 1.5f, 16});  // on the way
    Player->TargetSelector()->TrySelectTarget(left->Get<AttackTarget>());
    Vec2 thumb{150, 350};
    Press(thumb);
    RunFor(1);
    const float way = PixelOf(last->Self()->Position()).x - Crosshair().x + each.Farther;
    for (int i = 0; i < each.Frames; ++i) {
      if (i > 0) Frame::Run();
      engine::Input::MoveTo(0, thumb += Vec2{way / float(each.Frames), 0});
    }
    if (each.Ends != "lifted") Frame::Run();
    if (each.Ends == "another finger taps") Press({700, 300}, 1), Release(1);
    if (each.Ends == "a telephone call") Frame::PauseApp(true), Frame::PauseApp(false);
    Release();
    RunFor(0.5f);
    Press(Thumb / 2);
    RunFor(0.3f);
    EXPECT_EQ(Chosen(), last->Get<AttackTarget>()) << each.Ends << " after " << each.Frames;
    Release();
  }
}

#ifdef COUNTS_ALLOCATIONS
TEST_F(Controlling, AFingerThatRestsWhereThereIsNobodyTakesNoMemory) {
  Start(Raider("Far", -6, 30));
  Vec2 thumb{270, 400};
  Press(thumb);
  RunFor(0.6f);
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{40, 10});
  RunFor(0.5f);
  const long before = allocations;
  RunFor(0.5f);
  EXPECT_EQ(allocations, before);
  Release();
}
#endif

TEST_F(Controlling, WhoHasDuckedIsAwaitedWhereHeLooksOutAgain) {
  Humanoid* he = StartWithOneBehindAWall();
  Press(Thumb);
  RunFor(1.5f);
  ASSERT_EQ(Chosen(), he->SelfAttackTarget);
  Wait([&] { return !Player->TargetSelector()->CanBeHit(he->SelfAttackTarget.Get()); });
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), he->SelfAttackTarget);
  EXPECT_GT(Crosshair().y, PixelOf({1.5f, 1.1f, 10}).y);
  Release();
}

TEST_F(Controlling, WhomAFingerMeansIsTakenAgainWhenHeLooksOutAgainAndKeptWhenItSlips) {
  Screen::SetSize(540, 1200);
  Start();
  Dummy *meant = Enemy({2, 1.5f, 14}), *other = Enemy({-1, 1.5f, 10});
  RunFor(0.5f);
  Vec2 thumb = PixelOf(meant->Self()->Position());
  Press(thumb);
  RunFor(0.5f);
  auto* wall = Object::Create("Wall")->Add<BoxCollider>();
  wall->Size = {1.5f, 6, 0.2f};
  wall->Self()->SetPosition({1.9f, 1, 13});
  Wait([&] { return Chosen() == other->Get<AttackTarget>(); });
  RunFor(0.7f);
  Object::Destroy(wall->Self());
  RunFor(0.2f);
  EXPECT_EQ(Chosen(), meant->Get<AttackTarget>());
  RunFor(0.1f);
  for (int i = 0; i < 5; ++i) Move(thumb += Vec2{0.03f * Screen::Dpi(), 0});
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), meant->Get<AttackTarget>());
  EXPECT_LT(Distance(Crosshair(), PixelOf(meant->Self()->Position())), 60);
  Release();
}

TEST_F(Controlling, WhomAFingerMeantOnHisWayIsKeptWhenItSlipsJustAfterHeHasArrived) {
  Screen::SetSize(540, 1200);
  Start(Raider("Near", -0.5f, 8) + Raider("Far", 2, 16) +
        R"(, { "name": "On", "template": "cover-point", "at": [0, 0, 3] })");
  He->GoTo(At("/On")->Get<WayPoint>());
  RunFor(0.1f);
  ASSERT_FALSE(He->CombatController->IsCombatReady());
  Vec2 thumb = HeartOf("/Far");
  Press(thumb);
  Wait([&] { return He->CombatController->IsCombatReady(); });
  RunFor(0.1f);
  for (int i = 0; i < 5; ++i) Move(thumb += Vec2{0.03f * Screen::Dpi(), 0});
  RunFor(0.5f);
  EXPECT_EQ(Chosen(), TargetOf("/Far"));
  EXPECT_LT(Distance(Crosshair(), HeartOf("/Far")), 60);
  Release();
}

TEST_F(Controlling, WhomAFingerHasLedToAndMeantIsKeptByAQuickSecondPress) {
  Screen::SetSize(540, 1200);
  Start(Raider("Open", -1, 12) + R"(, { "name": "Wall", "at": [1.6, 0.6, 12.8], "components": [
                          { "type": "BoxCollider", "Size": [2, 1.2, 0.4] } ] })");
  Player->TargetSelector()->KeepsShown = true;
  const AttackTarget* ducked = Enemy({1.6f, 0.4f, 14})->Get<AttackTarget>();
  RunFor(1);
  Vec2 thumb{300, 300};
  Press(thumb);
  RunFor(2);
  ASSERT_EQ(Chosen(), TargetOf("/Open"));
  const Vec2 way = PixelOf(ducked->Self()->Position()) - Crosshair();
  for (int i = 0; i < 10; ++i) Move(thumb += way / 10);
  Wait([&] { return Chosen() == ducked; });
  RunFor(0.1f);
  Release();
  RunFor(0.1f);
  ASSERT_EQ(Chosen(), ducked);
  Press({300, 300});
  EXPECT_EQ(Chosen(), ducked);
  Release();
}

TEST_F(Controlling, ASecondFingerThatMeantNobodyDoesNotSayWhoComesNext) {
  Screen::SetSize(540, 1200);
  Start();
  Dummy *first = Enemy({2, 1.5f, 14}), *next = Enemy({2.5f, 1.5f, 14.5f});
  RunFor(0.5f);
  const Vec3 aside{-1.8f, 1.5f, 14};
  Press(PixelOf(first->Self()->Position()));
  RunFor(0.5f);
  Press(PixelOf(aside), 1), Release(1);  // nobody is there
  RunFor(0.6f);
  Enemy(aside);
  RunFor(0.3f);
  ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
  first->Get<AttackTarget>()->DisableTarget();
  RunFor(0.3f);
  EXPECT_EQ(Chosen(), next->Get<AttackTarget>());
  Release();
}

TEST_F(Controlling, AFingerOnAnEnemyDoesNotTakeHisAimOffWhatLocksIt) {
  Screen::SetSize(540, 1200);
  Start(Raider("He", 1.2f, 12));
  auto* lock = Enemy({-1, 1.5f, 8})->Get<SelectableAttackTarget>();
  lock->AimLock = true;
  Player->SelectTarget(lock);
  Press(HeartOf("/He"));
  EXPECT_EQ(Chosen(), lock);
  Release();
}

TEST_F(Controlling, AHeldManIsLetGoBehindTheCameraAndNoOldLeadTrailsBehindHimWhenHeRunsBack) {
  Screen::SetSize(432, 960);
  Start(R"(, { "name": "He", "template": "raider", "at": [1, 0, 12], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Left", "template": "cover-point", "at": [-3, 0, 12] },
             { "name": "Right", "template": "cover-point", "at": [3, 0, 12] })");
  auto* he = At("/He")->Get<Humanoid>();
  Player->TargetSelector()->TrySelectTarget(he->SelfAttackTarget.Get());
  Vec2 thumb{160, 330};
  Press(thumb);
  RunFor(1);
  he->GoTo(At("/Left")->Get<WayPoint>());
  Wait([&] { return he->Motion->IsMoving(); });
  for (int i = 0; i < 5; ++i) Move(thumb += Vec2{-8, 0});
  Wait([&] { return !he->Motion->IsMoving(); });
  RunFor(1);
  he->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return he->Motion->IsMoving(); });
  float behind = 0;
  Wait([&] {
    behind = std::max(behind, PixelOf(he->SelfAttackTarget->AimTransform()->Position()).x - Crosshair().x);
    return !he->Motion->IsMoving();
  });
  EXPECT_LT(behind, 35);

  RunFor(2);
  ASSERT_TRUE(Controls->HoldsAimOn(he->SelfAttackTarget.Get()));
  const Vec2 before = Crosshair();
  he->Motion->Disable();
  he->Self()->SetPosition({0, 0, -15});
  RunFor(0.5f);
  EXPECT_LT(Distance(Crosshair(), before), 5) << "it goes to his mirror image";
  Release();
}

TEST_F(Controlling, HisAimStaysAboveWhatAManHasDuckedBehindAlsoWhileHeChangesWeapons) {
  Humanoid* he = StartWithOneBehindAWall();
  Press(Thumb);
  RunFor(1);
  Wait([&] { return !Player->TargetSelector()->CanBeHit(he->SelfAttackTarget.Get()); });
  he->CombatController->DisableControll();  // he stays down
  RunFor(0.5f);
  const float height = Crosshair().y;
  ASSERT_TRUE(Equip->SelectWeapon(Player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Sidearm)));
  for (int i = 0; i < 75; ++i) {
    Frame::Run();
    ASSERT_NEAR(Crosshair().y, height, 15);
  }
  Release();
}

TEST_F(Controlling, ARocketStrikesWhatAManHasDuckedBehindAndSoReachesHim) {
  Humanoid* he = StartWithOneBehindAWall(1);  // sandbags
  auto* bot = he->Get<SimpleBot>();
  Take(CarryLauncher());
  Press(Thumb);
  RunFor(1);
  Wait([&] { return !Player->TargetSelector()->CanBeHit(he->SelfAttackTarget.Get()); });
  bot->SetEnabled(false);  // he stays down
  he->Input->SetLookOut(false);
  RunFor(0.7f);
  const float before = bot->Health();
  Release();
  RunFor(2);
  EXPECT_LT(bot->Health(), before);
}

TEST_F(Controlling, ARocketStrikesWhomTheFingerHasComeToAsItIsLifted) {
  for (const auto& [aside, strikes] : {std::pair{0.f, true}, {70.f, true}, {200.f, false}}) {
    SCOPED_TRACE(aside);
    Start();
    const Dummy* he = Enemy();
    Take(CarryLauncher());
    Press(Thumb);
    RunFor(1);
    Move(Thumb + Vec2{-250, 0});
    RunFor(0.2f);
    Move(Thumb + Vec2{PixelOf(he->Self()->Position()).x - aside - Crosshair().x - 250, 0});
    Release();
    RunFor(2);
    EXPECT_NE(he->Hits.empty(), strikes);
  }
}

TEST_F(Controlling, ARocketStrikesWhomTheAimIsLockedOnWhereverTheFingerLeads) {
  Start();
  const Dummy* he = Enemy();
  he->Get<SelectableAttackTarget>()->AimLock = true;
  Player->TargetSelector()->TrySelectTarget(he->Get<AttackTarget>());
  Take(CarryLauncher());
  Press(Thumb);
  RunFor(1);
  for (float led = 100; led < 450; led += 100) Move(Thumb - Vec2{led, 0});
  RunFor(0.5f);
  Release();
  RunFor(2);
  EXPECT_FALSE(he->Hits.empty());
}

TEST_F(Controlling, ARocketGoesWhereAFlickHasLedThoughTheFingerIsLiftedInTheSameFrame) {
  Start();
  const Dummy *first = Enemy(), *other = Enemy({-3.5f, 1.5f, 12});
  Player->TargetSelector()->SuggestTarget(first->Get<AttackTarget>());
  Take(CarryLauncher());
  Press(Thumb);
  RunFor(1);
  ASSERT_EQ(Chosen(), first->Get<AttackTarget>());
  const float threshold = Controls->CrosshairDragThreshold * Screen::Dpi();
  Input::MoveTo(0, Thumb + Vec2{PixelOf(other->Self()->Position()).x - Crosshair().x - threshold, 0});
  Release();
  RunFor(2);
  EXPECT_FALSE(other->Hits.empty());
}

TEST_F(Controlling, ARocketGoesToWhomTheCrosshairIsOnNotToWhomAnEarlierDragHasHeld) {
  Start(Raider("First", 2.3f, 12) + Raider("Other", -2.4f, 12));
  Player->TargetSelector()->SuggestTarget(TargetOf("/First"));
  Press(Thumb);
  RunFor(1);
  for (int i = 1; i <= 6; ++i) Move(Thumb + Vec2{0, 0.03f * Screen::Dpi() * float(i)});
  ASSERT_TRUE(Controls->HoldsAimOn(TargetOf("/First")));
  At("/First")->Get<SimpleBot>()->ForceKill();
  Release();
  Take(CarryLauncher());
  Press(Thumb);
  RunFor(2);
  ASSERT_LT(Distance(Crosshair(), HeartOf("/Other")), 20);
  const float before = At("/Other")->Get<SimpleBot>()->Health();
  Release();
  RunFor(2);
  EXPECT_LT(At("/Other")->Get<SimpleBot>()->Health(), before);
}

TEST_F(Controlling, AGrenadesArcReachesWhoDucksKeepsToItsPlaceAndMovesAsLittleAsTheFinger) {
  Start(
      R"(, { "name": "Wall", "at": [1.5, 0.5, 9], "components": [ { "type": "BoxCollider", "Size": [4, 1, 0.4] } ] })");
  SavedEquipment()->SetItemCount(Frag, 3, true);
  Dummy* ducked = Enemy({1.5f, 0.5f, 10});
  Take(2);
  Press(Thumb);
  RunFor(1.5f);
  const LineRenderer& line = *Held().Weapon->Self()->GetInChildren<LineRenderer>(true);
  const Vec3 end = line.Points.back();
  EXPECT_LT(Distance(end, {1.5f, 0.5f, 10}), 1.2f);
  Enemy({-2, 1.5f, 13});
  ducked->Self()->Get<AttackTarget>()->DisableTarget();
  RunFor(1);
  EXPECT_LT(Distance(line.Points.back(), end), 0.6f) << "it has leapt to the next man";

  const Vec3 before = line.Points.back();
  Move(Thumb + Vec2{0, 30}), Move(Thumb + Vec2{20, 50});
  RunFor(0.5f);
  const float way = Distance(line.Points.back(), before);
  EXPECT_TRUE(way > 0.05f && way < 1) << way;
  Release();
}

TEST_F(Controlling, AFingerThatComesDownWhileAGrenadeStillLeavesHisHandDoesNotPullTheGunsAimDownToIt) {
  Screen::SetSize(540, 1200);
  for (const float after : {0.3f, 0.9f}) {
    SCOPED_TRACE(after);
    Start();
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Take(2);
    Press({300, 700});
    RunFor(1);
    Release();
    RunFor(after);
    ASSERT_FALSE(Held().FireMode);
    Press({150, 500});
    Wait([&] { return Held().FireMode; });
    RunFor(1);
    EXPECT_GT(Crosshair().y, 560);
    Release();
  }
}

TEST_F(Controlling, AGrenadeFliesOverWhatAManHasDuckedBehindAndBesideHimToo) {
  Humanoid* he = StartWithOneBehindAWall();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  he->Input->SetLookOut(true);
  Take(2);
  Press(Thumb);
  RunFor(2);
  auto end = [&] { return Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back(); };
  he->Input->SetLookOut(false);
  RunFor(2);
  const Vec3 behindIt = end();
  EXPECT_GT(behindIt.z, 9.5f);
  for (float left = 10; left < 100; left += 10) Move(Thumb - Vec2{left, 0});
  RunFor(1);
  EXPECT_GT(end().z, 9.5f);
  EXPECT_LT(end().x, behindIt.x - 0.4f);
  Release();
}

TEST_F(Controlling, AGrenadeHitsWhoHasDuckedInTheOpenAlsoUpstairs) {
  for (const float up : {0.f, 3.f}) {
    SCOPED_TRACE(up);
    Start(format(
        R"(, {{ "name": "Floor", "at": [1.5, {0}, 10], "components": [ {{ "type": "BoxCollider", "Size": [5, 1, 3] }} ] }},
           {{ "name": "He", "template": "raider", "at": [1.5, {1}, 10], "turn": [0, 180, 0],
               "set": {{ ":SimpleBot": {{ "Health": 100000 }} }} }},
           {{ "name": "Post", "template": "match/crouch-left", "at": [1.5, {1}, 10], "turn": [0, 180, 0] }})",
        up - 0.5f, up));
    SavedEquipment()->SetItemCount(Frag, 3, true);
    auto* he = At("/He")->Get<Humanoid>();
    he->GoTeleport(At("/Post")->Get<WayPoint>());
    auto duckFor = [&](float seconds) {
      for (float i = 0; i < seconds; i += 1 / 60.f) he->Input->SetLookOut(false), Frame::Run();
    };
    duckFor(1);
    Equip->ForceSelectWeapon(2);
    duckFor(0.5f);
    Press(Thumb);
    duckFor(2);
    const Vec3 end = Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back();
    EXPECT_LT(Distance(end, TargetOf("/He")->AimTransform()->Position()), 1);
    EXPECT_TRUE(Controls->TargetSelector()->IsDamagableAtCrosshair(Crosshair()));
    Release();
  }
}

TEST_F(Controlling, AGrenadeFliesToWhereAFingerComesDownUnlessThatRestsLow) {
  Screen::SetSize(540, 1200);
  Start();
  SavedEquipment()->SetItemCount(Frag, 9, true);
  const Vec3 man{1.5f, 0.5f, 8}, aside{-2, 0, 11};
  Enemy(man);
  for (const bool isHeld : {true, false}) {
    for (const bool isLow : {true, false}) {
      SCOPED_TRACE(format("held: {}, low: {}", isHeld, isLow));
      Take(0);
      RunFor(1);
      Equip->SelectWeapon(2);
      if (isHeld) Wait([&] { return Held().IsThrowType(); });
      Press(isLow ? Vec2{400, 450} : PixelOf(aside));
      RunFor(1.5f);
      const Vec3 end = Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back();
      EXPECT_LT(Distance(end, isLow ? man : aside), 1.5f) << end.x << ' ' << end.z;
      Controls->Deactivate(), Controls->Activate();  // he keeps it
      Release();
    }
  }
}

TEST_F(Controlling, AGrenadeFliesNeitherToWhereAnEarlierFingerWasNorToHisOwnCover) {
  Screen::SetSize(540, 1200);
  Start(R"(, { "name": "Crate", "at": [0, 0.7, 2.5],
                 "components": [ { "type": "BoxCollider", "Size": [0.6, 1.4, 0.2] } ] })");
  SavedEquipment()->SetItemCount(Frag, 9, true);
  const Vec3 man{1.5f, 0.5f, 8};
  Enemy(man);
  const Vec2 low{400, 450}, aside = PixelOf({-2, 0, 11}), cover = PixelOf({0, 1.2f, 2.5f});
  enum Fingers { TapsForGun, RestsForGun, TapsTooShortly, IsCalledOff, IsOnCover };
  for (const Fingers finger : {TapsForGun, RestsForGun, TapsTooShortly, IsCalledOff, IsOnCover}) {
    SCOPED_TRACE(int(finger));
    Take(0);
    if (finger == IsCalledOff) {
      Equip->SelectWeapon(2);
      Press(aside), Release();  // before he has drawn it
      Wait([&] { return Held().IsThrowingAction(); });
      Frame::PauseApp(true), Frame::PauseApp(false);  // he keeps it
    }
    if (finger == TapsForGun || finger == RestsForGun) Press(aside);
    RunFor(0.2f);
    if (finger == TapsForGun) Release();
    Take(2);
    if (finger == TapsTooShortly) Input::Press(0, aside), Input::Release(0);
    RunFor(1);
    if (finger != RestsForGun) Press(finger == IsOnCover ? cover : low);
    RunFor(1.5f);
    ASSERT_TRUE(Held().IsThrowingAction());
    const Vec3 end = Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back();
    EXPECT_LT(Distance(end, man), 1.5f) << end.x << ' ' << end.z;
    Controls->Deactivate(), Controls->Activate();  // he keeps it
    Release();
  }
}

TEST_F(Controlling, AGrenadeOnAManKeepsToItsPlaceWhenHeRunsOn) {
  Screen::SetSize(540, 1200);
  Start();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  const Vec3 place{1.5f, 0.5f, 10};
  Dummy* man = Enemy(place);
  Take(2);
  Press(PixelOf(place));
  RunFor(1);
  man->Self()->SetPosition({-2, 0.5f, 10});
  RunFor(1);
  EXPECT_LT(Distance(Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back(), place), 2);
  Release();
}

TEST_F(Controlling, AGrenadeIsThrownAlsoWhenAFrameHangsAsHeDrawsItAndTheFingerIsLiftedThen) {
  for (const int after : {0, 1, 2, 3, 4, 5}) {  // frames from when it comes into his hand
    SCOPED_TRACE(after);
    Start();
    Enemy();
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Equip->SelectWeaponSoon(2);
    Press(Thumb);
    Wait([&] { return Held().IsThrowType(); });
    for (int i = 0; i < after; ++i) Frame::Run();
    Clock::SetStep(0.1);
    Frame::Run();
    Clock::SetStep(1 / 60.);
    Release();
    RunFor(3);
    EXPECT_EQ(SavedEquipment()->GetItemCount(Frag), 2);
  }
}

TEST_F(Controlling, AGrenadeThatAFingerHasPlacedFollowsItToWhereItGoes) {
  Start();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  Take(2);
  const Vec2 from = PixelOf({-2, 0, 12}), to = PixelOf({2, 0, 12});
  Press(from);
  RunFor(0.5f);
  Dummy* aside = Enemy({-4, 1.5f, 12});
  Player->TargetSelector()->SuggestTarget(aside->Get<AttackTarget>());
  for (float way = 0.1f; way < 1.05f; way += 0.1f) Move(engine::Lerp(from, to, way));
  EXPECT_LT(Distance(Crosshair(), to), 30);
  Release();
}

TEST_F(Controlling, AGrenadeFliesAsFarAsWhomTheFingerLeadsItTo) {
  Start();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  Enemy({1.5f, 0.5f, 8});
  const Vec3 upstairs{-1.5f, 4, 14};
  Enemy(upstairs)->Self()->Layer = Layers::Find("Actors");
  Take(2);
  Press(Thumb);
  RunFor(1);
  Move(Thumb + Vec2{0, 30});
  Move(Thumb + Vec2{0, 30} + PixelOf(upstairs) - Crosshair());
  RunFor(1.5f);
  EXPECT_LT(Distance(Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back(), upstairs), 0.9f);
  Release();
}

TEST_F(Controlling, AGrenadeThatIsLedStraightUpLandsStraightBelowTheCrosshair) {
  Start();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  Enemy({-1.3f, 0.5f, 8})->Self()->Layer = Layers::Find("Actors");
  Take(2);
  Press(Thumb);
  RunFor(1.5f);
  const float from = Crosshair().x;
  for (float up = 30; up < 200; up += 30) {
    Move(Thumb + Vec2{0, up});
    RunFor(0.5f);
    EXPECT_NEAR(Crosshair().x, from, 1) << up;
    const Vec3 end = Held().Weapon->Self()->GetInChildren<LineRenderer>(true)->Points.back();
    EXPECT_NEAR(PixelOf(end).x, from, 5) << up;
  }
  Release();
}

TEST_F(Controlling, WhoAimsAGrenadeAtAManOutOfReachIsTold) {
  Start();
  for (float ahead : {10.f, 30.f}) {
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Dummy* he = Enemy({1.5f, 0.5f, ahead});
    Take(2);
    Press(Thumb);
    RunFor(1.5f);
    const bool reaches = ahead < 20;
    EXPECT_EQ(Controls->TargetSelector()->IsDamagableAtCrosshair(Crosshair()), reaches);
    EXPECT_EQ(In("*OutOfReach")->Active(), !reaches);
    Dummy* other = Enemy({1, 0.5f, 19});  // whom it hits all the same
    RunFor(0.1f);
    EXPECT_FALSE(In("*OutOfReach")->Active());
    Object::Destroy(other->Self());
    Controls->Deactivate(), Controls->Activate();
    Release();
    Object::Destroy(he->Self());
    RunFor(1);
  }
  At("/Ground")->Get<BoxCollider>()->SetEnabled(false);  // as if he aimed it into the sea
  Take(2);
  Press(Thumb);
  RunFor(1.5f);
  EXPECT_TRUE(In("*OutOfReach")->Active());
  Release();
  RunFor(0.5f);
  EXPECT_TRUE(In("*OutOfReach")->Active()) << "a quick throw leaves no time to read it";
  RunFor(1.5f);
  EXPECT_FALSE(In("*OutOfReach")->Active());
}

TEST_F(Controlling, AGrenadeThatDoesNotFlyIsNotToldToFallShort) {
  for (const bool putsAway : {true, false}) {
    SCOPED_TRACE(putsAway);
    Start();
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Enemy({1.5f, 0.5f, putsAway ? 30.f : 10.f});
    Take(2);
    Press(Thumb);
    if (putsAway) {
      RunFor(1);
      Press(Ui::CenterOf(In("*Slots/Main")).Pixel, 1), Release(1);
    }
    Release();  // else too short a touch for a throw
    RunFor(0.6f);
    EXPECT_FALSE(In("*OutOfReach")->Active());
    EXPECT_EQ(SavedEquipment()->GetItemCount(Frag), 3);
  }
}

TEST_F(Controlling, HeReloadsALowGunThatHeWasStillDrawingAndOnHisWayAlsoWhatHeCarries) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 14] })");
  auto* pistol = dynamic_cast<IWeaponReloadable*>(He->Inventory->Slots[3].Item.Get());
  for (std::string_view then :
       {"he taps what he puts away", "a scene begins", "half of it is left", "he taps it once more", "nothing"}) {
    Take(0);
    const int bullets = then == "half of it is left" ? 6 : 3;
    pistol->SetBullets(bullets);
    TapOn(In("*Slots/Sidearm"));
    if (then == "he taps what he puts away") {
      TapOn(In("*Slots/Main"));
    } else if (then != "nothing") {
      Wait([&] { return Equip->SelectedSlot() == 3; });
      TapOn(In("*Slots/Sidearm"));
    }
    EXPECT_TRUE(Equip->SwapAction()) << then;
    if (then == "a scene begins") Controls->Deactivate();
    RunFor(3);
    const bool fills = then == "he taps it once more" || then == "nothing";
    EXPECT_EQ(pistol->Bullets(), fills ? pistol->BulletMax() : bullets) << then;
    Controls->Activate();
  }

  auto* carried = dynamic_cast<IWeaponReloadable*>(He->Inventory->Slots[0].Item.Get());
  for (IWeaponReloadable* gun : {carried, pistol}) gun->SetBullets(1);
  He->GoTo(At("/Far")->Get<WayPoint>());
  RunFor(0.5f);
  EXPECT_TRUE(He->WeaponController->IsReloading());
  Wait([&] { return He->CombatController->IsCombatReady(); });
  EXPECT_FALSE(He->WeaponController->IsReloading());
  for (const IWeaponReloadable* gun : {carried, pistol}) EXPECT_EQ(gun->Bullets(), gun->BulletMax());
  RunFor(0.3f);
  EXPECT_FALSE(He->CombatController->IsReloadAction());
}

TEST_F(Controlling, HeLoadsALowGunThatHeAskedForWhileAFingerWasDownAndIsGoneByThen) {
  Start(R"(, { "name": "Near", "template": "cover-point", "at": [0, 0, 4] })");
  auto* rifle = dynamic_cast<IWeaponReloadable*>(He->Inventory->Slots[0].Item.Get());
  auto* pistol = dynamic_cast<IWeaponReloadable*>(He->Inventory->Slots[3].Item.Get());
  Take(2);
  rifle->SetBullets(3);
  Press(Thumb);
  RunFor(0.6f);  // he aims a grenade, and thinks better of it
  const Vec2 slot = Ui::CenterOf(In("*Slots/Main")).Pixel;
  Press(slot, 1);
  Release(1);
  RunFor(0.1f);
  Release();
  RunFor(4);
  EXPECT_EQ(rifle->Bullets(), rifle->BulletMax());

  pistol->SetBullets(3);
  He->GoTo(At("/Near")->Get<WayPoint>());
  Wait([&] { return He->Motion->IsMoving(); });
  TapOn(In("*Slots/Sidearm"));
  Tap(Thumb);  // he can't fire yet
  RunFor(5);
  EXPECT_EQ(pistol->Bullets(), pistol->BulletMax());
}

TEST_F(Controlling, ALauncherWithoutASpareRocketStaysEmptyOnHisWay) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 14] })");
  auto* launcher = dynamic_cast<Weapon_RPG*>(He->Inventory->Slots[size_t(CarryLauncher())].Item.Get());
  const std::shared_ptr<AmmoEntry> spare = He->WeaponController->GetAmmoEntry(launcher);
  for (const int rockets : {1, 0}) {
    spare->Set(rockets);
    launcher->SetBullets(0);
    He->GoTo(At(rockets ? "/Far" : "/Cover")->Get<WayPoint>());
    RunFor(0.5f);
    Wait([&] { return He->CombatController->IsCombatReady(); });
    EXPECT_EQ(launcher->Bullets(), rockets);
    EXPECT_EQ(spare->Reserve(), 0);
  }
}

TEST_F(Controlling, WhoOnlyTurnsRoundInHisCoverLoadsNothingByThat) {
  Start(R"(, { "name": "Turned", "template": "cover-point", "turn": [0, 40, 0] })");
  He->GoToWaitReload = false;  // as in a match
  RunFor(2);
  Held().Reloadable->SetBullets(1);
  He->Reload();
  RunFor(0.3f);
  He->GoTo(At("/Turned")->Get<WayPoint>());
  RunFor(0.3f);
  EXPECT_TRUE(He->WeaponController->IsReloading());
  EXPECT_EQ(Held().Reloadable->Bullets(), 1);
}

TEST_F(Controlling, WhoFightsAsHeWalksHasNoHandFreeToLoadOnHisLastSteps) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 8] })");
  He->GoToWithMode(At("/Far")->Get<WayPoint>(), HumanoidMotion::MoveModes::Walk, true);
  Wait([&] { return He->Self()->Position().z > 5; });
  Held().Reloadable->SetBullets(15);
  Wait([&] { return He->Self()->Position().z > 7.5f; });
  EXPECT_EQ(Held().Reloadable->Bullets(), 15);
}

TEST_F(Controlling, WhoIsSentOnAsHeRunsCanFireAsHeArrivesAlsoAGunThatLaySomewhere) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 14] },
             { "name": "Beside", "template": "cover-point", "at": [1.5, 0, 14] })");
  auto* found = Object::Instantiate(Held().Weapon->Self(), {}, Quat())->Get<Weapon>();
  Equip->ForceSelectWeapon(found);
  ASSERT_EQ(Equip->SelectedSlot(), -1);
  He->GoTo(At("/Far")->Get<WayPoint>());
  Wait([&] { return He->Self()->Position().z > 11; });
  Held().Reloadable->SetBullets(0);
  He->GoTo(At("/Beside")->Get<WayPoint>());
  Wait([&] { return Distance(He->Self()->Position(), {1.5f, 0, 14}) < 0.1f; });
  EXPECT_EQ(Held().Reloadable->Bullets(), Held().Reloadable->BulletMax());
}

TEST_F(Controlling, HeFiresUntilTheLastFingerIsLifted) {
  Start();
  Press(Thumb, 0);
  Press({200, 900}, 1);
  Release(0);
  EXPECT_TRUE(He->Input->LookOut());
  Release(1);
  EXPECT_FALSE(He->Input->LookOut());

  Press(Thumb, 0);  // one that was lifted while the controls were away doesn't count on
  Controls->Deactivate();
  EXPECT_FALSE(He->Input->LookOut());
  RunFor(0.5f);
  Release(0);
  Controls->Activate();
  Press(Thumb, 1);
  EXPECT_TRUE(He->Input->LookOut());
  Release(1);
  EXPECT_FALSE(He->Input->LookOut());
}

TEST_F(Controlling, ATapOfASecondFingerDoesNotThrowTheFirstOnesAimAcrossTheScreen) {
  Start();
  Enemy();
  RunFor(1.5f);
  Press(Thumb, 0);
  Press({200, 900}, 1), Release(1);
  EXPECT_LT(Distance(In("*Finger")->Position(), {Thumb.x, Thumb.y, 0}), 1) << "the ring is under the one that aims";
  const Vec2 before = Crosshair();
  Move(Thumb + Vec2{0, 40}, 0);
  EXPECT_LT(Distance(Crosshair(), before), 40);
  Release(0);
}

TEST_F(Controlling, AFingerThatAimsAgainAfterATapOfAnotherOrAScriptedMomentDoesNotMeanWhomItHasComeToLieOn) {
  Screen::SetSize(540, 1200);
  Start(Raider("Below", -1.2f, 12) + Raider("Held", 0.3f, 12));
  Player->TargetSelector()->SuggestTarget(TargetOf("/Held"));
  RunFor(1);
  Vec2 thumb = HeartOf("/Below") + Vec2{0, -130};
  Press(thumb, 0);
  for (int i = 0; i < 10; ++i) Move(thumb += Vec2{0, 8}, 0);
  ASSERT_TRUE(Controls->HoldsAimOn(TargetOf("/Held")));
  Press({60, 450}, 1), Release(1);
  EXPECT_EQ(Chosen(), TargetOf("/Held"));
  Controls->Deactivate(), Controls->Activate();
  RunFor(0.1f);
  EXPECT_TRUE(He->Input->LookOut());
  EXPECT_EQ(Chosen(), TargetOf("/Held"));
  Release(0);
}

TEST_F(Controlling, AFingerThatRestsThroughAScriptedMomentFiresOn) {
  Start();
  for (float away : {0.0f, 0.1f, 1.0f}) {
    Press(Thumb);
    Controls->Deactivate();
    RunFor(away);
    EXPECT_FALSE(He->Input->LookOut());
    Controls->Activate();
    EXPECT_FALSE(He->Input->LookOut());
    RunFor(0.06f);
    EXPECT_TRUE(He->Input->LookOut() && In("*Finger")->Active()) << away;
    Vec2 before = Crosshair();
    Move(Thumb + Vec2{0, 60}), Move(Thumb + Vec2{0, 160});
    EXPECT_NEAR(Crosshair().y - before.y, 144, 5) << away;  // it aims, too
    Release();
    EXPECT_FALSE(He->Input->LookOut());
  }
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
    Wait([] { return LevelManager::Current && LevelManager::Current->State() == LevelManager::States::Run; });
    RunFor(0.1f);
    EXPECT_TRUE(Scenes::FindFirst<PlayerHumanoid>()->Controlled->Input->LookOut()) << frame;
    Release();
  }
}

TEST_F(Controlling, GoingToTheBackgroundLiftsAlsoAFingerThatHasJustComeDown) {
  Start();
  Press(Thumb, 0);
  Input::Press(1, {200, 900});  // no frame has seen it yet
  Frame::PauseApp(true), Frame::PauseApp(false);
  RunFor(0.1f);
  EXPECT_FALSE(He->Input->LookOut());
}

TEST_F(Controlling, AFingerThatDragsOnAsTheControlsFadeDoesNotKeepTheAutomaticAimOff) {
  Start();
  Press(Thumb);
  Controls->Deactivate();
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
  EXPECT_NEAR(Distance(Controls->CalculateAimWorldTarget({540, 1900}, 2), eye), 100, 0.5f);
  Vec3 far{0, 0, 9}, near{0.6f, 0, 0.6f};
  EXPECT_LT(Distance(Controls->CalculateAimWorldTarget(PixelOf(far), 2), far), 0.05f);
  EXPECT_NEAR(Distance(Controls->CalculateAimWorldTarget(PixelOf(near), 2), eye), Distance(eye, chest) + 2, 0.15f);
}

TEST_F(Controlling, ATargetOffTheScreenDrawsTheCrosshairToItsEdgeAndOneBehindTheCameraNotAtAll) {
  Start();
  Vec2 before = Crosshair();
  Player->SelectTarget(Enemy({3, 1.5f, -15})->Get<SelectableAttackTarget>());
  RunFor(1);
  EXPECT_LT(Distance(Crosshair(), before), 5);

  auto* aside = Enemy({15, 1.5f, 10})->Get<SelectableAttackTarget>();
  aside->AimLock = true;  // to which it jumps
  Player->SelectTarget(aside);
  RunFor(0.04f);
  EXPECT_NEAR(Crosshair().x, 1080, 1);
}

TEST_F(Controlling, AnEmptyMagazineIsReloadedUnlessThatIsSwitchedOff) {
  Start();
  Held().Reloadable->SetBullets(0);
  Controls->SetAutoReloadEnabled(false);
  RunFor(0.2f);
  Controls->SetAutoReloadEnabled(true);
  Controls->Deactivate();
  RunFor(0.4f);
  EXPECT_FALSE(He->WeaponController->IsReloading());
  Controls->Activate();
  RunFor(0.2f);
  EXPECT_TRUE(In("*Crosshair/Reloading")->Active());
  const Vec3 chest = Camera::Main()->WorldToScreen(He->SelfAttackTarget->AimTransform()->Position()),
             sign = In("*Crosshair/Reloading")->Position();
  EXPECT_LT(std::hypot(sign.x - chest.x, sign.y - chest.y), 110) << "at the crosshair it would be his enemy's";
  Wait([&] { return !In("*Crosshair/Reloading")->Active(); });
  EXPECT_EQ(Held().Reloadable->Bullets(), Held().Reloadable->BulletMax());
}

TEST_F(Controlling, WhoTakesAnotherGunWhileHeReloadsNoLongerReadsThatHeDoes) {
  Start();
  Held().Reloadable->SetBullets(1);
  Controls->DownReload();
  RunFor(0.5f);
  ASSERT_TRUE(In("*Crosshair/Reloading")->Active());
  Equip->SelectWeapon(Player->EquipmentLoader->GetSlotIndex(EquipmentSlotTypes::Sidearm));
  for (int i = 0; i < 100; ++i) {
    Frame::Run();
    ASSERT_FALSE(In("*Crosshair/Reloading")->Active()) << i;
  }
}

TEST_F(Controlling, WhoAimsAtNobodyIsToldToDragOnHisOwnBackAndNoLongerOnceHeDoes) {
  Start();
  Enemy({1.5f, 1.5f, -12});  // out of sight
  Press(Thumb);
  Wait([&] { return In("*Crosshair/NoShot")->Active(); });
  const Vec3 chest = Camera::Main()->WorldToScreen(He->SelfAttackTarget->AimTransform()->Position()),
             sign = In("*Crosshair/NoShot")->Position();
  EXPECT_LT(std::hypot(sign.x - chest.x, sign.y - chest.y), 60);
  EXPECT_EQ(In("*Crosshair/NoShot")->GetInChildren<engine::Text>()->Value, "DRAG TO AIM");
  Move(Thumb + Vec2{0, 60});
  Frame::Run();
  EXPECT_FALSE(In("*Crosshair/NoShot")->Active());
  RunFor(0.9f);
  EXPECT_TRUE(In("*Crosshair/NoShot")->Active()) << "his finger rests there";
}

TEST_F(Controlling, WhoStaysOnAManThatHidesIsToldSo) {
  Start(R"(, { "name": "He", "template": "raider", "at": [1, 0, 12], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Wall", "active": false, "at": [1, 1, 11], "components": [ { "type": "BoxCollider", "Size": [6, 6, 0.4] } ] })");
  Press(Thumb);
  RunFor(0.5f);
  Move(Thumb + Vec2{0, 20});
  RunFor(0.5f);
  ASSERT_TRUE(Controls->HoldsAimOn(At("/He")->Get<Humanoid>()->SelfAttackTarget.Get()));
  EXPECT_FALSE(In("*Crosshair/NoShot")->Active());
  At("/Wall")->SetActive(true);
  RunFor(1);
  EXPECT_TRUE(Controls->IsDragging() && In("*Crosshair/NoShot")->Active());
  EXPECT_EQ(In("*Crosshair/NoShot")->GetInChildren<engine::Text>()->Value, "NO CLEAR SHOT") << "dragging wouldn't help";
  Release();
}

TEST_F(Controlling, WhileHisAimIsOnItsWayToWhomHeCanHitNothingSaysThatHeCant) {
  Start();
  Controls->lateShootingTime = 0;
  He->WeaponController->Context.FireMode = nullptr;  // with a shotgun he waits longer
  Object& enemy = *Enemy({-3, 1.5f, 12})->Self();
  Press(Thumb);
  Wait([&] { return He->Input->Shooting; });
  RunFor(1);
  enemy.SetPosition({3.5f, 1.5f, 12});
  Frame::Run();
  EXPECT_FALSE(He->Input->Shooting);
  int frames = 0;
  for (; !He->Input->Shooting && frames < 200; ++frames) {
    Frame::Run();
    EXPECT_FALSE(In("*Crosshair/NoShot")->Active()) << frames;
  }
  EXPECT_LT(frames, 200);
}

TEST_F(Controlling, WhoseShotgunWaitsInVainForTheAimToCatchUpWithARunnerIsToldToDrag) {
  Start(R"(, { "name": "Runner", "template": "raider", "at": [-3.5, 0, 18], "turn": [0, 180, 0],
                 "set": { ":SimpleBot": { "Health": 100000 } } },
             { "name": "Right", "template": "cover-point", "at": [3.5, 0, 18] })");
  Controls->lateShootingTime = 0;
  He->WeaponController->Context.FireMode = nullptr;
  auto* runner = At("/Runner")->Get<Humanoid>();
  Press(Thumb);
  RunFor(1);
  EXPECT_FALSE(In("*Crosshair/NoShot")->Active());
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return In("*Crosshair/NoShot")->Active(); });
  EXPECT_TRUE(runner->Motion->IsMoving() && Player->TargetSelector()->IsInReach(runner->SelfAttackTarget.Get()));
  EXPECT_EQ(In("*Crosshair/NoShot")->GetInChildren<engine::Text>()->Value, "DRAG TO AIM");
  Release();
}

TEST_F(Controlling, WhoHoldsOnWhileHeReloadsIsToldToLetGo) {
  Start();
  Dummy* enemy = Enemy();
  Press(Thumb);
  Wait([&] { return In("*Crosshair/LetGo")->Active(); });
  EXPECT_TRUE(He->WeaponController->IsReloading());
  enemy->Self()->SetActive(false);
  RunFor(0.1f);
  EXPECT_FALSE(In("*Crosshair/LetGo")->Active()) << "there is nobody left to hide from";
  enemy->Self()->SetActive(true);
  RunFor(0.1f);
  EXPECT_TRUE(In("*Crosshair/LetGo")->Active());
  Release();
  EXPECT_FALSE(In("*Crosshair/LetGo")->Active());
  RunFor(0.5f);
  EXPECT_TRUE(He->WeaponController->IsReloading() && He->CombatController->LookOut->LookOutValue() < 0.1f);
  Wait([&] { return !He->WeaponController->IsReloading(); });
  EXPECT_EQ(Held().Reloadable->Bullets(), Held().Reloadable->BulletMax());
  Press(Thumb);
  Wait([&] { return In("*Crosshair/LetGo")->Active(); });
  Wait([&] { return !He->WeaponController->IsReloading(); });
  EXPECT_FALSE(In("*Crosshair/LetGo")->Active()) << "his magazine is full";
}

TEST_F(Controlling, APressOnHisWayBreaksOffNoReload) {
  Start(
      R"(, { "name": "Near", "template": "cover-point", "at": [0, 0, 3] })");  // he doesn't load all on so short a way
  const int most = Held().Reloadable->BulletMax();
  Held().Reloadable->SetBullets(most / 2);
  He->GoTo(At("/Near")->Get<WayPoint>());
  Wait([&] { return He->Motion->IsMoving(); });
  He->Reload();
  RunFor(0.2f);
  Press(Thumb);
  Wait([&] { return !He->Motion->IsMoving() && !He->CombatController->IsReloadAction(); });
  EXPECT_EQ(Held().Reloadable->Bullets(), most);
  Release();
}

TEST_F(Controlling, WhoPressesDuringAReloadFiresAtOnceUnlessItIsSoonDone) {
  Start();
  Enemy();
  const int most = Held().Reloadable->BulletMax(), few = most / 4;
  Held().Reloadable->SetBullets(few);
  He->Reload();
  RunFor(0.6f);
  Press(Thumb);
  RunFor(0.1f);
  Release();  // a tap, as on a sign
  RunFor(0.3f);
  ASSERT_TRUE(He->WeaponController->IsReloading());
  Press(Thumb);
  RunFor(0.8f);
  EXPECT_LT(Held().Reloadable->Bullets(), few);
  Release();
  RunFor(0.5f);

  He->Reload();
  Wait([&] { return He->WeaponController->ReloadProgress() > 0.8f; });
  Press(Thumb);
  double loads = 0;
  for (; He->CombatController->IsReloadAction(); Frame::Run()) {
    ASSERT_LT(He->CombatController->LookOut->LookOutValue(), 0.1f);
    if (He->WeaponController->IsReloading()) loads = Clock::Game();
  }
  EXPECT_EQ(Held().Reloadable->Bullets(), most);
  EXPECT_LT(Clock::Game(), loads + 0.1);  // he doesn't wait for the end of the gesture
  RunFor(0.5f);
  EXPECT_LT(Held().Reloadable->Bullets(), most);
  Release();
}

TEST_F(Controlling, ADryMainOrSpecialWeaponIsChangedForTheOtherThenForTheSidearmWhichIsKept) {
  SavedEquipment()->SetItemToSlot("Weapon_Heron", EquipmentSlotTypes::Special);
  Start();
  for (auto [dry, taken, refills] : {std::tuple{1, 0, true}, {0, 1, false}, {1, 3, false}, {3, 3, false}}) {
    Take(dry);
    Ref<IWeaponReloadable> magazine = Held().Reloadable;
    Held().AmmoEntry->SetInfinity(false);
    Held().AmmoEntry->Set(0);
    magazine->SetBullets(0);
    RunFor(3);
    EXPECT_EQ(Equip->SelectedSlot(), taken);
    EXPECT_EQ(In("*Crosshair/Empty")->Active(), dry == taken);
    if (refills) magazine->SetBullets(1);
  }
}

TEST_F(Controlling, AKitIsOnlySpentWhenItHelps) {
  Start();
  float healed = 0;
  GameEvents::HealthItemUsed.Add(nullptr, [&](float amount) { healed += amount; });
  SavedEquipment()->SetItemCount(Kit, 1, true);
  TapOn(In("*Aid"));  // at full health
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
  Health->SetHealth(10), RunFor(0.5f);
  EXPECT_TRUE(In("*Aid/*Needed")->Active());
  TapOn(In("*Aid")), RunFor(0.5f);
  TapOn(In("*Aid"));  // none is left
  EXPECT_EQ(Health->Health(), 60);
  EXPECT_EQ(healed, 50);
  EXPECT_TRUE(In("*Aid/Visual/Spent")->Active());
  Health->SetHealth(10);
  EXPECT_FALSE(In("*Aid/*Needed")->Active());

  SavedEquipment()->SetItemCount(Kit, 3, true);
  RunFor(0.5f);
  TapOn(In("*Aid")), TapOn(In("*Aid"));
  EXPECT_EQ(Health->Health(), 60) << "the second half of a double tap";
  RunFor(0.5f);
  TapOn(In("*Aid"));
  Health->SetHealth(Health->MaxHealth() - 0.3f), RunFor(0.5f);
  TapOn(In("*Aid"));
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1) << "he reads that he has all";

  SavedEquipment()->SetItemCount(Kit, 1, true);
  Health->Kill();
  Ui::Send(In("*Aid/Visual"), PointerKind::Click);
  Controls->OnItemUse(Assets::Load<ItemDataSO>("items/supplies/aid-kit"));
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
}

TEST_F(Controlling, AfterTheLastKitOfItsSlotHeUsesTheOthersThatHeHas) {
  Start();
  constexpr std::string_view better = "UsageItem_FieldKit";
  const auto tapWhenHurt = [&] {
    Health->SetHealth(10), RunFor(0.5f);
    TapOn(In("*Aid"));
  };
  SavedEquipment()->SetItemToSlot(better, EquipmentSlotTypes::Utility1);
  SavedEquipment()->SetItemCount(better, 1, true);
  SavedEquipment()->SetItemCount(Kit, 1, true);
  tapWhenHurt();
  EXPECT_EQ(SavedEquipment()->GetItemCount(better), 0);
  EXPECT_FALSE(In("*Aid/Visual/Spent")->Active());
  tapWhenHurt();
  EXPECT_EQ(Health->Health(), 60);
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 0);
  EXPECT_TRUE(In("*Aid/Visual/Spent")->Active());
  SavedEquipment()->SetItemCount(better, 1, true);
  tapWhenHurt();
  EXPECT_GT(Health->Health(), 60) << "his own choice is kept";
}

TEST_F(Controlling, AWeaponsOwnCrosshairComesAndGoesWithIt) {
  Start();
  Take(3);
  Ref<WeaponDataSO> pistol = Held().Weapon->WeaponData;
  pistol->Crosshair = Assets::Load<Object>("hud/crosshair")->GetInChildren<DefaultCrosshairView>(true);
  Take(3);
  Ref<CrosshairView> own = Controls->CurrentCrosshair;
  EXPECT_TRUE(own != Controls->DefaultCrosshair && own->Self()->Active());
  EXPECT_FALSE(Controls->DefaultCrosshair->Self()->Active());
  Take(0);
  EXPECT_FALSE(own);
  EXPECT_TRUE(Controls->CurrentCrosshair == Controls->DefaultCrosshair && Controls->DefaultCrosshair->Self()->Active());
}

TEST_F(Controlling, TheyAreBoundOnceAndDoNothingBefore) {
  Build();
  Controls->Activate();
  Controls->DownShootButton();
  Controls->DownReload();
  Controls->ResetCrosshairToCenter();
  EXPECT_FALSE(He->Input->LookOut());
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
  for (int step = 0; step < 500; ++step) {
    int finger = Random::Range(0, 2), what = Random::Range(0, 20);
    Vec2 place = places[Random::Range(0, int(std::size(places)))];
    if (what == 0) Controls->Deactivate();
    else if (what == 1) Clock::SetScale(0);
    else if (what < 6) Controls->Activate(), Clock::SetScale(1);
    else if (!std::exchange(down[finger], true)) Press(place, finger);
    else if (what < 10) Move(place, finger);
    else Release(finger), down[finger] = false;
    Health->AddHealth(100);
    for (int frames = Random::Range(0, 15); frames > 0; --frames) Frame::Run();
  }
  Release(0), Release(1);
  Clock::SetScale(1);
  RunFor(5);
  EXPECT_FALSE(He->Input->LookOut() || He->Input->Shooting || Held().IsThrowingAction() || Equip->SwapAction());
  EXPECT_FALSE(In("*Grenade/Cancel")->ActiveSelf() || In("*Finger")->ActiveSelf());
  EXPECT_TRUE(Held().Exists());
}

TEST_F(Controlling, AThumbThatRestsLowerThanMenStandMeansNobodyBesideIt) {
  Screen::SetSize(540, 1200);
  Start();
  RunFor(0.5f);
  const AttackTarget* near = Enemy({0.3f, 1.2f, 11})->Get<AttackTarget>();
  const Vec2 thumb{430, 535};
  Enemy(PlaceAt(thumb + Vec2{0, 90}, 22));
  RunFor(0.5f);
  ASSERT_EQ(Chosen(), near);
  Press(thumb);
  EXPECT_EQ(Chosen(), near);
  Release();
}

TEST_F(Controlling, InAMissionWhoLeavesThePictureIsSoonLeftForWhoStandsBelowTheFinger) {
  Screen::SetSize(540, 1200);
  Start();
  RunFor(0.5f);
  Dummy* first = Enemy({0.5f, 1.2f, 12});
  const Vec2 finger = PixelOf(first->Self()->Position());
  Press(finger);
  RunFor(0.5f);
  const AttackTarget* other = Enemy(PlaceAt(finger, 16))->Get<AttackTarget>();
  first->Self()->SetPosition({-30, 1.2f, 2});
  RunFor(0.6f);
  EXPECT_EQ(Chosen(), other);
  Release();
}

TEST_F(Controlling, AFingerOnWhatShowsOfOneMeansHimNotWhoHasDuckedBesideIt) {
  Start();
  RunFor(1);
  const Vec2 finger{700, 1100};
  auto hide = [](Vec3 place, float share, Vec3 size) {
    Object* wall = Object::Create("Wall");
    wall->SetPosition(Lerp(Camera::Main()->Self()->Position(), place, share));
    wall->Add<engine::BoxCollider>()->Size = size;
  };
  const Vec3 place = PlaceAt(finger, 10) + Vec3{0.42f, 0, 0};
  const AttackTarget* touched = Enemy(place)->Get<AttackTarget>();
  hide(place + Vec3{0.1f, 0, 0}, 0.85f, {0.3f, 9, 0.1f});  // his middle
  const Vec3 far = PlaceAt(finger - Vec2{35, 0}, 20);
  const AttackTarget* ducked = Enemy(far)->Get<AttackTarget>();
  hide(far, 0.96f, {1.4f, 1.4f, 0.1f});
  RunFor(0.7f);
  const PlayerTargetSelector& selector = *Player->TargetSelector();
  ASSERT_FALSE(selector.CanBeHit(touched) || selector.CanBeHit(ducked));
  Press(finger);
  EXPECT_EQ(Chosen(), touched);
  Release();
}

TEST_F(Controlling, AReloadThatIsTappedJustAfterAPressGoesOn) {
  Start();
  Held().Reloadable->SetBullets(Held().Reloadable->BulletMax() / 2);
  Press(Thumb);
  RunFor(0.05f);
  Press(Ui::CenterOf(In("*Slots/Main")).Pixel, 1), Release(1);
  ASSERT_TRUE(He->CombatController->IsReloadAction());
  RunFor(0.3f);
  EXPECT_TRUE(He->CombatController->IsReloadAction());
  Release();
}

TEST_F(Controlling, AFingerAboveAHeadMeansItAsOneOnItDoesWhateverAnotherFingerHasDone) {
  for (const float above : {0.f, 85.f}) {
    SCOPED_TRACE(above);
    Start(Raider("Other", -2.5f, 12) + Raider("He", 2, 12));
    Press(HeartOf("/Other"));
    RunFor(0.6f);
    Press(HeadOf("/He") + Vec2{0, above}, 1);
    Release();
    EXPECT_TRUE(Controls->Means(1));
    Press({500, 300}, 2);
    Release(1);
    EXPECT_FALSE(Controls->TargetSelector()->IsMeant()) << "nobody points at him";
    Release(2);
  }
}

TEST_F(Controlling, AFingerAboveWhereARunnersHeadWasAMomentAgoHitsItToo) {
  Start(Raider("Runner", -2.5f, 12) + R"(, { "name": "Right", "template": "cover-point", "at": [3.5, 0, 12] })");
  auto* runner = At("/Runner")->Get<Humanoid>();
  runner->GoTo(At("/Right")->Get<WayPoint>());
  Wait([&] { return runner->Self()->Position().x > -1; });
  const Vec2 seen = HeadOf("/Runner");
  RunFor(0.25f);
  Press(seen + Vec2{0, 90});
  RunFor(0.4f);
  EXPECT_EQ(Chosen(), TargetOf("/Runner"));
  EXPECT_LT(std::abs(Crosshair().y - HeadOf("/Runner").y), 0.4f * Distance(HeadOf("/Runner"), HeartOf("/Runner")));
  Release();
}

TEST_F(Controlling, TheHeadThatAFingerMeantOnHisWayIsHitThoughAnotherFingerIsLifted) {
  for (const float above : {0.f, 85.f}) {
    SCOPED_TRACE(above);
    Start(Raider("Other", -2.5f, 14) + Raider("He", 2, 14) +
          R"(, { "name": "Next", "template": "cover-point", "at": [0, 0, 3] })");
    He->GoTo(At("/Next")->Get<WayPoint>());
    Wait([&] { return He->Motion->IsMoving(); });
    Press(HeartOf("/Other"));
    Press(HeadOf("/He") + Vec2{0, above}, 1);
    Release();
    Wait([&] { return He->CombatController->IsCombatReady(); });
    RunFor(1);
    EXPECT_EQ(Chosen(), TargetOf("/He"));
    EXPECT_LT(Distance(Crosshair(), HeadOf("/He")), Distance(Crosshair(), HeartOf("/He")));
    Release(1);
  }
}

TEST_F(Controlling, AFingerOnTheHeartOfOneWhoHasJustComeOutMeansNoHeadThatNobodySaw) {
  Start(Raider("He", 1, 10) +
        R"(, { "name": "Wall", "at": [1, 0, 8.5], "components": [ { "type": "BoxCollider", "Size": [3, 6, 0.2] } ] })");
  Object& he = *At("/He");
  he.SetPosition(he.Position() - Vec3::Up * 0.4f);
  RunFor(1);
  At("/Wall")->SetActive(false);
  he.SetPosition(he.Position() + Vec3::Up * 0.4f);
  RunFor(0.2f);
  Press(HeartOf("/He"));
  RunFor(0.7f);
  EXPECT_LT(Distance(Crosshair(), HeartOf("/He")), Distance(Crosshair(), HeadOf("/He")));
  Release();
}
