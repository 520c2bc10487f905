/*
 * Checks when the gameplay canvas may be seen: after the level manager is ready and the level has
 * started, not while the player is dead, and not again once the level has ended. The tests drive
 * the level and the player's health directly and give the fades time before they look.
 */
#include "tests/player/Hud.h"

using LevelCanvas = Hud;

TEST_F(LevelCanvas, WaitsForTheLevelManagerAndThenForTheStart) {
  Build();
  // Both calls come too early, before the level manager is ready, and must neither show nor bind
  // anything.
  Screens->ShowGameplayUI();
  GameEvents::RaiseStartLevel();
  RunFor(0.5f);
  EXPECT_FALSE(Screens->IsInitialized() || In("*Gameplay")->Active());
  Level->CompleteInitialization();
  LevelManager::InitializedEvent.Raise(Level.Get());
  EXPECT_TRUE(Screens->IsInitialized());
  EXPECT_FALSE(In("*Gameplay")->Active() || In("Pause")->Active());
  Level->StartLevel();
  RunFor(0.5f);
  for (const char* control : {"*Aim", "*Slots/Main", "*Aid", "Pause/*Button"})
    EXPECT_TRUE(Ui::CenterOf(In(control)).Tappable) << control;

  Screens->HideGameplayUI();
  RunFor(0.5f);
  EXPECT_FALSE(In("*Aim")->Active() || In("*Stats")->Active());
}

TEST_F(LevelCanvas, OneThatComesLateIsBoundAtOnce) {
  Start();
  // Made after the start, so it can't wait for an event that has already been raised.
  Object* late = Object::Instantiate(Assets::Load<Object>("hud/game-canvas"));
  EXPECT_TRUE(late->Get<GameCanvas>()->IsInitialized());
}

TEST_F(LevelCanvas, IsAwayWhileHeLiesDeadAndForGoodAfterTheEnd) {
  Start();
  Press(Thumb);
  Health->Kill();
  RunFor(0.8f);
  EXPECT_FALSE(In("*Gameplay")->Active() || In("Pause")->Active() || He->Input->LookOut());
  Release();
  Player->GoToWork();
  RunFor(0.8f);
  Press(Thumb);
  EXPECT_TRUE(In("*Finger")->Active() && In("Pause")->Active());

  // The same death and return as above, but now the end of the level outweighs them.
  Level->EndLevel({});
  Health->Kill();
  Player->GoToWork();
  RunFor(0.8f);
  EXPECT_FALSE(In("*Gameplay")->Active() || In("Pause")->Active());
}

TEST_F(LevelCanvas, TheHitThatWinsTheLevelIsStillMarked) {
  Start();
  DamageData damage;
  damage.SourceTag = "Player";
  GameEvents::RaiseWeaponHitWithDamage(nullptr, "Player", damage);
  // The level ends in the same frame as the hit, before the mark has been drawn.
  Level->EndLevel({});
  Frame::Run();
  EXPECT_TRUE(In("*Crosshair/Hit/Mark")->Active());
}
