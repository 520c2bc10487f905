#pragma once

// The game's own commands for the console; `help user` lists some of them.
//
// user.getdata and user.setdata carry a whole save from one device to another as one enciphered line. Their password is
// the environment's GAME_SAVE_PASSWORD, the same on both sides; without one they refuse.
class ConsoleCommands {
 public:
  static void Register();

 private:
  static void RegUserData();
  static void RegPurchases();
};

class EnergySystem_ConsoleCommands {
 public:
  static void Register();
};
