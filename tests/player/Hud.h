/*
 * Sets up a playable scene with the game's own screens and offers helpers to tap, wait and place
 * enemies. SetUp waits for the start to finish, Build opens the scene and fills the references,
 * and Start also runs the level and puts him behind the cover. Tests that need just the objects
 * can stop at Build. TearDown leaves the scene and then searches the log, so an exception fails a
 * test even if its own checks passed.
 */
#pragma once

#include "characters/humanoid/HumanoidParts.h"
#include "core/events/GameEvents.h"
#include "engine/render/cameras/Camera.h"
#include "menus/gameplay/GameCanvas.h"
#include "missions/level/LevelManager.h"
#include "player/character/PlayerHealth.h"
#include "player/character/PlayerHumanoid.h"
#include "player/controls/PlayerControllsUI.h"
#include "player/loadout/SavedEquipment.h"
// Last, for the short names that they bring.
#include "tests/characters/Targets.h"
#include "tests/engine/ui/UiTest.h"

// A level that only says what a test makes it say.
class BareLevel : public LevelManager {
 public:
  Humanoid* PlayerActor() const override { return Scenes::FindObject("/Player")->Get<Humanoid>(); }
  // The state changes before the event, so whoever hears of the start already finds the level
  // running.
  void StartLevel() override {
    _state = States::Run;
    GameEvents::RaiseStartLevel();
  }
  // Here the event goes first, and its listeners still find the level in Run.
  void EndLevel(LevelEndContext) override {
    GameEvents::RaiseWinLevel();
    _state = States::End;
  }
  void RestartLevel() override {}
  void ApplyLevelCompletion() override {}
  void ExitCompletedLevel() override {}
  void LeaveLevel() override {}
  static void Describe(Type<BareLevel>& type) { type.Base<LevelManager>(); }
};

// A new player behind a cover at the origin, looking along z over empty ground, with the game's own HUD.
struct Hud : UiTest {
  // The pixel at which drags begin.
  static constexpr Vec2 Thumb{800, 700};
  static constexpr std::string_view Kit = "UsageItem_AIDKit", Frag = "Weapon_Grenade_FR1";

  void SetUp() override {
    UiTest::SetUp();
    // Has to precede Build, whose scene names this type.
    Types::Add<BareLevel>();
    Scenes::Load(0);
    auto starting = [] {
      return !Scenes::Active() || Scenes::Active()->Name == "Boot" || Scenes::Active()->Name == "AppLoad";
    };
    // The limit of 500 frames keeps a start that hangs from blocking the whole run.
    for (int i = 0; i < 500 && starting(); ++i) Frame::Run();
    RunFor(1.5f);  // the loading screen fades
  }
  void TearDown() override {
    // The scene is left before the log is read, so that errors while leaving count too.
    Scenes::Open(R"({ "objects": [] })");  // leaving at any moment is no error either
    for (const LogMessage& message : Logged.Messages) EXPECT_NE(message.Level, LogLevel::Exception) << message.Text;
  }

  // more: further objects of the scene, each with a comma before it.
  void Build(const std::string& more = "") {
    Scenes::Open(R"({ "objects": [
      { "name": "Level", "components": [ { "type": "BareLevel" } ] },
      { "name": "Services", "template": "fx/level-services" },
      { "name": "Ground", "components": [ { "type": "NavSurface" }, { "type": "BoxCollider", "Center": [0, -0.5, 0], "Size": [40, 1, 40] } ] },
      { "name": "Cover", "template": "cover-point" },
      { "name": "Cameras", "template": "player/cameras" },
      { "name": "Player", "template": "player/soldier" },
      { "name": "Hud", "template": "hud/game-canvas" })" +
                 more + "] }");
    // Valid for this scene alone; a second Build replaces them.
    Level = At("/Level")->Get<BareLevel>();
    Player = At("/Player")->Get<PlayerHumanoid>();
    He = Player->Controlled;
    Health = Player->HealthController;
    Equip = He->EquipController;
    Screens = At("/Hud")->Get<GameCanvas>();
    Controls = Screens->Controls();
  }
  void Start(const std::string& more = "") {
    Build(more);
    // Initialization is completed before the level starts, and he takes cover in a level that
    // already runs.
    Level->CompleteInitialization();
    Level->StartLevel();
    He->GoTeleport(At("/Cover")->Get<WayPoint>());
    RunFor(1.5f);
  }

  // A raider's stand-in, which the automatic aim takes.
  static Dummy* Enemy(Vec3 at = {1.5f, 1.5f, 12}) {
    Dummy* dummy = PlaceDummy("Enemy", at);
    dummy->Self()->Add<SelectableAttackTarget>()->Tag = 1;
    return dummy;
  }
  static Object* In(std::string_view path) {
    Object* object = At("/Hud")->Find(path);
    // Names the missing path instead of handing out a null that would fail somewhere else.
    if (!object) throw std::runtime_error("no " + std::string(path));
    return object;
  }
  static void TapOn(const Object* element) { Tap(Ui::CenterOf(element).Pixel); }
  static Vec2 PixelOf(Vec3 point) {
    Vec3 seen = Camera::Main()->WorldToScreen(point);
    return {seen.x, seen.y};
  }
  Vec2 Crosshair() const { return {Controls->CrosshairRoot->Position().x, Controls->CrosshairRoot->Position().y}; }
  // A reference to the live context: it shows another weapon after a change, so copy it to keep
  // the old one.
  WeaponContext& Held() const { return He->WeaponController->Context; }
  // Tests the condition before each frame and gives up after 500. A failure is recorded but does
  // not stop the test, so the lines after it still run.
  template <class Condition>
  static void Wait(Condition holds) {
    for (int i = 0; i < 500 && !holds(); ++i) Frame::Run();
    EXPECT_TRUE(holds()) << "it never came";
  }
  void Take(int slot) {
    Equip->ForceSelectWeapon(slot);
    // Gives the change of weapons time to finish.
    RunFor(0.5f);
  }

  // Exists before SetUp runs, so messages from the start are searched as well.
  LogCatcher Logged;
  // Empty until Build; a test that opens a scene of its own must look its objects up itself.
  Ref<BareLevel> Level;
  Ref<PlayerHumanoid> Player;
  Ref<Humanoid> He;
  Ref<PlayerHealth> Health;
  Ref<HumanoidEquipController> Equip;
  Ref<GameCanvas> Screens;
  Ref<PlayerControllsUI> Controls;
};
