#pragma once

// Each folder of the game names its classes in a function of this form, in its Register.cpp.
void RegisterCore();
void RegisterItems();
void RegisterCharacters();
void RegisterWeapons();
void RegisterPlayer();
void RegisterEnemies();
void RegisterMissions();
void RegisterWorld();
void RegisterProgression();
void RegisterMenus();
void RegisterSdk();
void RegisterAnalytics();
void RegisterStandins();
void RegisterDevtools();

// All of them, once the engine has started.
inline void RegisterGame() {
  RegisterCore();
  RegisterItems();
  RegisterCharacters();
  RegisterWeapons();
  RegisterPlayer();
  RegisterEnemies();
  RegisterMissions();
  RegisterWorld();
  RegisterProgression();
  RegisterMenus();
  RegisterSdk();
  RegisterAnalytics();
  RegisterStandins();
  RegisterDevtools();
}
