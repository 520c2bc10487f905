#pragma once

#include <string>

// The game's own commands for the console; `help user` lists some of them. Those that can't do their work throw the
// reason and change nothing.
//
// user.getdata and user.setdata carry a whole save from one device to another as one enciphered line.
class ConsoleCommands {
 public:
  // For those exports: the same in the build that writes and in the one that reads. SAVE_PASSWORD of CMakeLists.txt
  // sets it; without one both commands refuse.
  static std::string ExportPassword;

  static void Register();

  // For the player of the current level; nothing outside levels.
  static void SetSuperWeapon();  // his main weapon kills with a shot, never runs dry, and glows red
  static void SetOverHeal();     // 10000 health

 private:
  static void RegApplication();
  static void RegTutorials();
  static void RegUserData();
  static void RegPurchases();
  static void RegLocations();
  static void RegGame();
  static void RegBattlePass();
};

class EnergySystem_ConsoleCommands {
 public:
  static void Register();
};
