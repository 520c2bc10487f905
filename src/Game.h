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
void RegisterShop();
void RegisterTeamMatch();
void RegisterSdk();
void RegisterAnalytics();
void RegisterStandins();
void RegisterDevtools();

// All of them, once the engine has started. A base class comes before those that derive from it.
inline void RegisterGame() {
  RegisterCore();
  RegisterWorld();
  RegisterItems();
  RegisterCharacters();
  RegisterWeapons();
  RegisterPlayer();
  RegisterEnemies();
  RegisterMissions();
  RegisterProgression();
  RegisterMenus();
  RegisterShop();
  RegisterTeamMatch();
  RegisterSdk();
  RegisterAnalytics();
  RegisterStandins();
  RegisterDevtools();
}
