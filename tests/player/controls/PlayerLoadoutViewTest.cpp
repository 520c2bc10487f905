/*
 * Plays the weapon slot bar as a player would and checks what its slots show, what a tap on them
 * does, and whether a held grenade is thrown or kept. The fixture finds parts of the bar by object
 * path; the tests tap or press on the screen, let the game run until a state is reached and then
 * compare the active markers and the count labels with the hero's real state. Start has to come
 * before any of that. The last test uses Build instead, because it spoils the bar's settings and
 * runs Init itself.
 */
#include "player/controls/PlayerLoadoutView.h"

#include "core/time/GameTime.h"
#include "engine/ui/Text.h"
#include "player/controls/PlayerWeaponSlotView.h"
#include "tests/player/Hud.h"

namespace {

struct SlotBar : Hud {
  static Object* Slot(const std::string& path) { return In("*Slots/*" + path); }
  static bool Shows(const std::string& path) { return Slot(path)->Active(); }
  // Returns the raw label with its rich text tags, so expected strings have to spell out the size
  // tag around the reserve as well.
  static std::string Count(const std::string& slot) { return Slot(slot + "/*Count")->Get<Text>()->Value; }
};

}  // namespace

// The bullets are padded to as many digits as the magazine size has, and the padding is dimmed: 5
// of 30 becomes a dim 0 and a bright 5, 7 of 100 gets two dim zeros. An empty magazine of 30 dims
// both zeros, and so is a reserve of 0. A reserve of -1 leaves out the slash and the number, and
// -3 bullets are shown as 0.
TEST(AmmoCounter, DimsTheZerosThatCountForNothing) {
  struct Case {
    int Bullets, Magazine, Reserve;
    const char* Shown;
  };
  const PlayerWeaponSlotView* view = Object::Create("Slot")->Add<PlayerWeaponSlotView>();
  // The same string goes through all the cases, so FormatAmmoCounter has to replace its old
  // content, not append to it.
  std::string text;
  for (Case c : {Case{5, 30, 60, "<alpha=#3C>0<alpha=#FF>5<size=36>/60</size>"},
                 {0, 30, 0, "<alpha=#3C>00<alpha=#FF><size=36>/<alpha=#3C>0<alpha=#FF></size>"},
                 {0, 8, -1, "0<size=36></size>"},
                 {12, 30, -1, "12<size=36></size>"},
                 {7, 100, 1, "<alpha=#3C>00<alpha=#FF>7<size=36>/1</size>"},
                 {-3, 0, -1, "0<size=36></size>"}}) {
    view->FormatAmmoCounter(c.Bullets, c.Magazine, c.Reserve, text);
    EXPECT_EQ(text, c.Shown);
  }
}

TEST_F(SlotBar, ATapChangesWeaponsAndOneOnTheHeldWeaponReloadsIt) {
  Start();
  EXPECT_TRUE(Shows("Main/Visual/Selected"));
  EXPECT_FALSE(Shows("Special/Visual"));
  // Five bullets are few enough for the slot to show its reload hint, which the end of this test
  // relies on.
  Held().Reloadable->SetBullets(5);

  TapOn(Slot("Sidearm"));
  EXPECT_TRUE(Shows("Sidearm/Visual/Next"));
  // The tap must not reach the controls beneath the bar: it neither reloads nor makes him look out
  // of cover.
  EXPECT_FALSE(He->WeaponController->IsReloading() || He->Input->LookOut());
  Wait([&] { return !Equip->SwapAction(); });
  EXPECT_TRUE(Shows("Sidearm/Visual/Selected"));
  EXPECT_FALSE(Shows("Sidearm/Visual/Next") || Shows("Main/Visual/Selected") || Shows("Main/Visual/Reload"));

  TapOn(Slot("Main"));
  Take(0);  // a scene cuts the change short
  EXPECT_FALSE(Shows("Main/Visual/Next"));
  He->WeaponController->CancelReload();  // of what he has taken with so little in it
  Wait([&] { return !He->CombatController->IsReloadAction(); });
  // With the reload cancelled the magazine still holds five, so the hint has to be back once the
  // action is over.
  EXPECT_TRUE(Shows("Main/Visual/Reload"));
  TapOn(Slot("Main"));
  EXPECT_TRUE(He->WeaponController->IsReloading());
  Wait([&] { return !He->WeaponController->IsReloading(); });
  EXPECT_FALSE(Shows("Main/Visual/Reload"));
}

TEST_F(SlotBar, FollowsMagazineAndReserveAndGreysADryWeapon) {
  Start();
  Held().AmmoEntry->Set(60);
  EXPECT_EQ(Count("Main"), "30<size=36>/60</size>");
  // A second entry registered for the same weapon takes the place of the first. The label must
  // follow the new one, and turns from 60 to 7.
  auto lent = std::make_shared<AmmoEntry>();
  He->WeaponController->RegisterAmmoEntry(Held().Weapon.Get(), lent);
  lent->Set(7);
  EXPECT_EQ(Count("Main"), "30<size=36>/7</size>");
  lent->Set(0);

  // The reserve is already 0, so these two bullets are his last. Spent may appear only when both
  // are fired, which the final check on the magazine confirms.
  Held().Reloadable->SetBullets(2);
  Enemy();
  Press(Thumb);
  Wait([&] { return Shows("Main/Visual/Spent"); });
  EXPECT_EQ(Held().Reloadable->Bullets(), 0);
}

TEST_F(SlotBar, IsDimAndDeafWhileHeMayNotChangeWeapons) {
  Start();
  const CanvasGroup& bar = *In("*Slots")->Get<CanvasGroup>();
  Held().Reloadable->SetBullets(5);
  Equip->CanSwapWeapon = false;
  RunFor(0.1f);
  // The bar fades by about 2 a second: from 1 it is at 0.8 after a tenth of a second, and it stops
  // at 0.4.
  EXPECT_NEAR(bar.Alpha, 0.8f, 0.01f);
  RunFor(1);
  EXPECT_EQ(bar.Alpha, 0.4f);
  // With five bullets left this tap would start a reload if the bar were listening, so no reload
  // proves that it is deaf.
  TapOn(Slot("Main"));
  EXPECT_FALSE(He->WeaponController->IsReloading());
  Equip->CanSwapWeapon = true;
  RunFor(1);
  EXPECT_TRUE(bar.Alpha == 1 && bar.Interactable);
}

TEST_F(SlotBar, ATapWhileHeCannotChangeWeaponsIsRefused) {
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 12] })");
  Player->RunTo(At("/Far")->Get<WayPoint>());
  RunFor(0.5f);
  TapOn(Slot("Sidearm"));
  EXPECT_FALSE(Shows("Sidearm/Visual/Next"));
  Wait([&] { return !He->Motion->IsMoving(); });
  // The extra second after he arrives shows that the refused tap isn't kept and carried out later.
  RunFor(1);
  EXPECT_EQ(Equip->SelectedSlot(), 0);
}

TEST_F(SlotBar, OnHisWayHeLoadsAndDoesNotStopForIt) {
  // Half is a point on the way whose EnterEvent sends him on to Far, so his run has two legs and
  // the second begins without a stop.
  Start(R"(, { "name": "Far", "template": "cover-point", "at": [0, 0, 16] },
           { "name": "Half", "at": [0, 0, 5], "components": [ { "type": "WayPoint", "Type": "Transitional",
             "EnterEvent": [ { "target": "/Player", "call": "RunTo", "value": "/Far" } ] } ] })");
  He->Motion->MoveEvent.Add(nullptr, [&] { He->Reload(); });  // as in a level
  Held().Reloadable->SetBullets(5);
  Player->RunTo(At("/Half")->Get<WayPoint>());
  float stood = 0;
  Wait([&] { return He->Motion->IsMoving(); });
  // Ends at 14, short of Far at 16, so that slowing down at the goal doesn't count as standing.
  // The limit of 5 seconds ends the loop if he gets stuck.
  while (He->Self()->Position().z < 14 && stood < 5) {
    const float before = He->Self()->Position().z;
    Frame::Run();
    // A frame that takes him less than a centimetre forward counts as standing.
    if (He->Self()->Position().z < before + 0.01f) stood += Clock::GameStep();
  }
  EXPECT_LT(stood, 0.3f);
  EXPECT_EQ(Held().Reloadable->Bullets(), Held().Reloadable->BulletMax());
}

TEST_F(SlotBar, AThrowIsCalledOffByLettingGoOverItsSlot) {
  Start();
  Enemy();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  Take(2);
  EXPECT_EQ(Count("Grenade"), "3");
  Press(Thumb);
  RunFor(0.5f);
  SavedEquipment()->AddItemCount(Kit, 1, true);  // which draws the bar anew
  EXPECT_TRUE(Shows("Grenade/Cancel"));
  EXPECT_FALSE(Shows("Grenade/Visual"));
  // Lets go over the slot, where Cancel is showing: the grenade stays in his hand and the count
  // stays at 3.
  Move(Ui::CenterOf(Slot("Grenade")).Pixel);
  Release();
  RunFor(2);
  EXPECT_FALSE(Shows("Grenade/Cancel") || Held().IsThrowingAction());
  EXPECT_EQ(Count("Grenade"), "3");

  // The same press without the move to the slot does throw: one grenade is gone and he goes back
  // to slot 0 by himself.
  Press(Thumb);
  RunFor(1);
  Release();
  Wait([&] { return Equip->SelectedSlot() == 0; });
  EXPECT_EQ(Count("Grenade"), "2");
  He->WeaponController->GetAmmoEntry(dynamic_cast<Weapon*>(Controls->LoadoutView->GetItemInSlot(2)))->SetInfinity(true);
  EXPECT_EQ(Count("Grenade"), "∞");
}

TEST_F(SlotBar, OnlyTheFingerThatLetsGoDecidesWhetherTheGrenadeFlies) {
  Start();
  Enemy();
  const Vec2 cancel = Ui::CenterOf(Slot("Grenade")).Pixel, elsewhere = Ui::CenterOf(In("*Aid")).Pixel;
  GameTimePauseRequest pause;
  // Holds the throw with finger 0, lets something happen, lifts both fingers and returns how many
  // of the three grenades are left: 3 if it was kept, 2 if it flew. The pause request is taken
  // back before the wait, since the throw couldn't play out in stopped game time.
  auto leftAfter = [&](auto meanwhile) {
    SavedEquipment()->SetItemCount(Frag, 3, true);
    Take(2);
    Press(Thumb, 0);
    RunFor(1);
    meanwhile();
    Release(0), Release(1);
    GameTime::RemovePauseRequest(&pause);
    RunFor(3);
    EXPECT_FALSE(He->Input->LookOut() || Shows("Grenade/Cancel"));
    return SavedEquipment()->GetItemCount(Frag);
  };
  EXPECT_EQ(leftAfter([&] { Move(cancel, 0), Press(elsewhere, 1); }), 3);
  EXPECT_EQ(leftAfter([&] { Frame::PauseApp(true), Frame::PauseApp(false); }), 3);
  EXPECT_EQ(leftAfter([&] { GameTime::AddPauseRequest(&pause); }), 3);  // a second finger has just opened the menu
  EXPECT_EQ(leftAfter([&] { Controls->Deactivate(), RunFor(1), Controls->Activate(); }), 3);
  // The reverse of the first case: the second finger is over the slot, but the one that holds the
  // throw is let go elsewhere, so it flies.
  EXPECT_EQ(leftAfter([&] { Press(elsewhere, 1), Move(cancel, 1); }), 2);
  // Has to stay last, as nothing here brings the level back once it has ended.
  EXPECT_EQ(leftAfter([&] { Level->EndLevel({}), RunFor(0.2f); }), 3);  // the last enemy has burnt
}

TEST_F(SlotBar, AGrenadeThatWouldHitHimTooStaysInHisHand) {
  Start();
  SavedEquipment()->SetItemCount(Frag, 3, true);
  // Three units ahead is too near. Unlike after a real throw, he is still on slot 2 at the end.
  Enemy({0, 0, 3});
  Take(2);
  Press(Thumb);
  RunFor(1);
  Release();
  RunFor(2);
  EXPECT_EQ(Equip->SelectedSlot(), 2);
  EXPECT_EQ(Count("Grenade"), "3");
}

TEST_F(SlotBar, HidesSlotsThatHeLacksAndNamesOneWithoutAButton) {
  Build();
  PlayerLoadoutView& bar = *Controls->LoadoutView;
  // No weapon can be in slot 17, so the first view has to hide. Slot 3 is the Sidearm, whose
  // missing button makes Init throw.
  bar.ViewDefinitions[0].SlotIndex = 17;
  bar.FindView(3)->SelectButton = nullptr;
  try {
    bar.Init(Player.Get());
    ADD_FAILURE();
  } catch (const std::logic_error& error) {
    EXPECT_STREQ(error.what(), "Select button is not assigned for Sidearm.");
  }
  // ActiveSelf asks for the slot's own switch, so a hidden parent can't make this pass.
  EXPECT_FALSE(Slot("Main")->ActiveSelf());
}
