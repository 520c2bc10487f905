/*
 * Plays the lessons that teach a player inside a level: shooting, throwing a grenade, using a kit,
 * taking a weapon from its slot and firing a launcher. Teach() starts a scene with the lesson's
 * template, Begin() switches the lesson on where it doesn't start by itself, and Hints() tells
 * which hints are left on the screen. A lesson may take away the finger, the weapon swap or the
 * controls for a while. The tests therefore also break it off, by death, by switching it off or by
 * a player who acts too early, and check that he gets everything back.
 */
#include "items/carried/Inventory.h"
#include "items/catalogue/ItemDataSO.h"
#include "menus/tutorials/ThrowGrenadeTutorial.h"
#include "menus/tutorials/TutorialLevel.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "tests/player/Hud.h"
#include "weapons/launchers/Weapon_RPG.h"

namespace {

struct Teaching : Hud {
  // The settings are put between braces as they are, so they must be JSON pairs without braces of
  // their own. The comma in front joins the lesson to the objects that Start() brings.
  void Teach(const std::string& lesson, const std::string& settings = "") {
    Start(R"(, { "name": "Lesson", "template": "tutorial/)" + lesson + R"(", "set": {)" + settings + "} }");
  }
  void TeachGrenade() {
    Teach("grenade", R"(":ThrowGrenadeTutorial": { "Player": "/Player", "RightSlotsRoot": "/Hud/*Slots/Right" })");
    Enemy();
    In("*Slots/Right")->SetActive(false);
    Begin();
  }
  void TeachAid() {
    Teach("aid", R"(":AIDUsageTutorial": { "PlayerControlls": "/Hud/*Controls" })");
    Begin();
  }
  static void Begin() {
    At("/Lesson")->SetActive(true);
    RunFor(0.5f);
  }
  // The names of the hints that are on the screen once their fades are over.
  static std::string Hints() {
    // Each call moves the game on by 0.4 seconds, so asking for the hints also gives the lesson
    // time to go further.
    RunFor(0.4f);
    std::string names;
    for (const CanvasGroupFader* hint : At("/Lesson")->GetAllInChildren<CanvasGroupFader>())
      names += hint->Self()->Name;
    return names;
  }
  // Where neither the crosshair nor whom he aims at can be.
  static bool IsBelowTheSight(std::string_view words) {
    auto onScreen = [](const Object* thing) { return thing->Get<RectTransform>()->ScreenRect(); };
    // Heights count upward: the upper edge of the words may at most touch the lower edge of the
    // zone.
    return onScreen(At(words)).Top() <= onScreen(In("*Zone")).y;
  }
};

}  // namespace

TEST_F(Teaching, TheHintThatIsDueMakesWayForTheFinger) {
  Teach("basics");
  Enemy();
  using States = TutorialLevel::States;
  struct Step {
    States State;
    const char *Before, *After;
  };
  // Before is the hint when the state is set, After the one when the finger is up again. Only the
  // grenade's hint stays away after the first touch.
  for (Step step : {Step{States::HoldToShoot, "Hold", "Hold"},
                    {States::None, "", ""},
                    {States::Infinity, "Drag", "Drag"},
                    {States::Grenade, "Drag", ""}}) {
    Part<TutorialLevel>("/Lesson").SetTutorialState(step.State);
    EXPECT_EQ(Hints(), step.Before);
    Press(Thumb);
    EXPECT_EQ(Hints(), "");
    // The touch that hides the hint must also reach the player.
    EXPECT_TRUE(He->Input->LookOut());
    Release();
    EXPECT_EQ(Hints(), step.After);
  }
}

TEST_F(Teaching, TheGrenadeIsTappedHeldAndThrownAndThenHeHasHisGunBack) {
  TeachGrenade();
  Press(Thumb);
  // Until the grenade is in his hand the lesson keeps the finger from him, but the pause button
  // must stay within reach.
  EXPECT_FALSE(He->Input->LookOut());
  Release();
  EXPECT_TRUE(Ui::CenterOf(In("Pause/*Button")).Tappable);

  Equip->SelectWeapon(3);  // a tap while he is busy must not lock him in with a pistol
  TapOn(In("*Slots/*Grenade"));
  EXPECT_EQ(Hints(), "Tap");
  // The swap has to be over before the next tap can count.
  Wait([&] { return !Equip->SwapAction(); });
  TapOn(In("*Slots/*Grenade"));
  Wait([&] { return !Equip->SwapAction(); });
  EXPECT_EQ(Hints(), "Hold");
  // With the grenade in hand he can't change to another weapon until it is thrown.
  EXPECT_FALSE(Equip->CanSwapWeapon);

  Press(Thumb);
  EXPECT_EQ(Hints(), "Release");
  EXPECT_TRUE(IsBelowTheSight("/Lesson/Release/Words"));
  Release();
  // The gun from before the lesson comes back by itself after the throw.
  Wait([&] { return Equip->SelectedSlot() == 3; });
  EXPECT_EQ(Hints(), "");
  EXPECT_EQ(SavedEquipment()->GetItemCount(Frag), 2);
}

TEST_F(Teaching, WhoHasNoGrenadeIsLeftAlone) {
  // The grenades must be gone before the lesson starts, which then shows nothing and leaves him
  // the finger.
  SavedEquipment()->SetItemCount(Frag, 0, true);
  TeachGrenade();
  EXPECT_EQ(Hints(), "");
  Press(Thumb);
  EXPECT_TRUE(He->Input->LookOut());
}

TEST_F(Teaching, TheGrenadesLessonCanEndAtAnyStep) {
  TeachGrenade();
  TapOn(In("*Slots/*Grenade"));
  // Switched off between two steps, the lesson must give back the weapon swap, and it begins again
  // with the first hint.
  At("/Lesson")->SetActive(false);
  EXPECT_TRUE(Equip->CanSwapWeapon);
  Begin();
  EXPECT_EQ(Hints(), "Tap");
  Health->Kill();
  EXPECT_EQ(Hints(), "");
  // After his death nothing of the lesson may cover the screen and catch touches.
  EXPECT_FALSE(At("/Lesson/Locker")->Active());
}

TEST_F(Teaching, TheSlotPointerLiesOverItsSlotAndTakesThatWeapon) {
  Teach("slot", R"(":ShotgunLevelTutorial": { "GameCanvas": "/Hud", "Player": "/Player", "SlotIndex": 3 })");
  Begin();
  Rect slot = In("*Sidearm")->Get<RectTransform>()->ScreenRect();
  // The pointer reaches 15 beyond the slot on both sides, 17.5 below it and 60 - 17.5 = 42.5 above
  // it.
  ExpectNear(Pixels("select_shotgun"), {slot.x - 15, slot.y - 17.5f, slot.width + 30, slot.height + 60});
  // Putting the weapon away keeps him busy, so the first tap can't take the other one and the hint
  // has to stay.
  ASSERT_TRUE(Equip->HideWeapon());
  TapOn(In("*Sidearm"));
  EXPECT_EQ(Hints(), "Tap") << "he is busy";
  Wait([&] { return !Equip->SwapAction(); });
  TapOn(In("*Sidearm"));
  EXPECT_EQ(Hints(), "");
  Wait([&] { return Equip->SelectedSlot() == 3; });
}

TEST_F(Teaching, TheLaunchersHintsFollowWhatHeDoesWithIt) {
  Teach("launcher");
  Object* tube = Object::Create("Launcher");
  auto* launcher = tube->Add<Weapon_RPG>();
  // Nobody stands before him here, so the launcher must fire without a target.
  launcher->ShootOnlyAtDamageable = false;
  launcher->SetBulletMax(2), launcher->SetBullets(2);
  He->Inventory->SetToSlot(5, launcher, true);
  // The launcher is only in its slot; the hints wait until he holds it.
  EXPECT_EQ(Hints(), "");
  Take(5);
  EXPECT_EQ(Hints(), "Hold");
  Press(Thumb);
  RunFor(1);
  EXPECT_EQ(Hints(), "Release");
  EXPECT_TRUE(IsBelowTheSight("/Lesson/Release/Words"));
  Release();
  RunFor(0.5f);
  EXPECT_EQ(launcher->Bullets(), 1);
  EXPECT_EQ(Hints(), "Hold");
  launcher->SetBullets(0);
  RunFor(0.5f);
  EXPECT_EQ(Hints(), "") << "his rocket is on its way";
  // Loaded again, so that the missing hint can only come from the change of weapon.
  launcher->SetBullets(1);
  Take(0);
  EXPECT_EQ(Hints(), "");
}

TEST_F(Teaching, TheWoundedPlayerIsGivenAKitAndGetsHisControlsBackByUsingIt) {
  SavedEquipment()->SetItemCount(Kit, 0, true);
  TeachAid();
  RunFor(10);
  EXPECT_LT(Health->Health(), Health->MaxHealth() - 30);
  // He had no kit, so the lesson gave him the one that he is asked to use.
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
  EXPECT_TRUE(At("/Lesson/Safe/Pointer")->Active() && !Controls->ControlsEnabled());
  TapOn(In("*Aid"));
  RunFor(0.1f);
  EXPECT_TRUE(!At("/Lesson/Safe/Pointer")->Active() && Controls->ControlsEnabled());
}

TEST_F(Teaching, TheTrapOfTheBarracksWoundsHimOnceAndCostsHimNoKit) {
  SavedEquipment()->SetItemCount(Kit, 2, true);
  for (bool isFirst : {true, false}) {
    // The level loads over several frames, and its player is a new one, so Health has to be
    // fetched again in each round.
    const auto load = Scenes::Load("3 Barracks");
    Wait([&] { return load->Done(); });
    Health = LevelManager::Current->GetPlayer<PlayerHumanoid>()->HealthController;
    const Object *raiders = At("/Level/Stops/Court/Wave2"), *pointer = At("/Lesson/Aid/Safe/Pointer");
    bool isWarned = false;
    // The second wave marks the end of the trap. The limit of 1000 frames keeps a lesson that
    // hangs from blocking the test.
    for (int i = 0; i < 1000 && !raiders->Active(); ++i) {
      // The warning counts only while he is unhurt, so it must come before the wound.
      isWarned |= At("/Lesson/Warning/Safe")->Active() && Health->Health() == Health->MaxHealth();
      EXPECT_TRUE(isFirst || Health->Health() == Health->MaxHealth());
      if (pointer->Active()) TapOn(At("/Level/Hud/*Aid"));
      else Frame::Run();
    }
    EXPECT_TRUE(raiders->Active());
    EXPECT_EQ(isWarned, isFirst);
    // On the first visit he uses a kit under the pointer, and still has two afterwards.
    EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 2);
  }
}

TEST_F(Teaching, WhoHealsBeforeHeIsToldDoesNotWaitForEver) {
  TeachAid();
  Wait([&] { return Health->Health() < Health->MaxHealth(); });
  // He uses the kit as soon as he is hurt, before the pointer asks for it. The lesson must notice
  // that and not keep his controls.
  TapOn(In("*Aid"));
  RunFor(2.5f);
  EXPECT_TRUE(Controls->ControlsEnabled());
  EXPECT_EQ(SavedEquipment()->GetItemCount(Kit), 1);
}

TEST_F(Teaching, WhoCarriesAnotherKindOfKitAndHasNoneOfItDoesNotWaitForEver) {
  // The slot now holds a kind of kit that the lesson can't count on, and it must end all the same.
  SavedEquipment()->SetItemToSlot(Assets::Load<ItemDataSO>("items/supplies/field-kit")->Key,
                                  EquipmentSlotTypes::Utility1);
  TeachAid();
  RunFor(5);
  EXPECT_TRUE(Controls->ControlsEnabled());
}

TEST_F(Teaching, NoLessonStaysOverHisDeathOrKeepsHisControls) {
  TeachAid();
  RunFor(5);
  Health->Kill();
  RunFor(3);
  EXPECT_FALSE(At("/Lesson/Safe/Pointer")->Active());
  // He must have his controls when he goes on after his death.
  Player->GoToWork();
  EXPECT_TRUE(Controls->ControlsEnabled());

  TeachAid();  // whose own wound kills him
  // The lesson's wound takes more than 30, so with 10 left he doesn't survive it.
  Health->SetHealth(10);
  RunFor(5);
  EXPECT_FALSE(At("/Lesson/Safe/Pointer")->Active());

  Teach("slot", R"(":ShotgunLevelTutorial": { "GameCanvas": "/Hud", "Player": "/Player", "SlotIndex": 3 })");
  Begin();
  Health->Kill();
  EXPECT_EQ(Hints(), "");

  Teach("notice");
  Part<CanvasGroupFader>("/Lesson/Safe").Show();
  EXPECT_EQ(Hints(), "Safe");
  Health->Kill();
  EXPECT_EQ(Hints(), "");
}
