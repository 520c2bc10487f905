#pragma once

#include "Common.h"

// How a fighter is shown to the player.
struct PvpPlayerProfile {
  std::string Nickname;
  Ref<Texture> Avatar;  // may be none; not stored

  static void Describe(Type<PvpPlayerProfile>& type);
};

// What the match menus hand to the match: the player's settings, and whom a search found.
struct PVPConfig {
  static constexpr int LargestTeam = 100;
  static constexpr int FullTeam = 10;  // that every arena can hold

  bool ThrowGrenades = false;                        // the computer's fighters may throw some
  int TeamSize = 1;                                  // fighters a team, when there is no roster
  std::vector<PvpPlayerProfile> Teammates, Enemies;  // the player left out

  bool HasMatchmakingRoster() const { return !Teammates.empty() || !Enemies.empty(); }

  static void Describe(Type<PVPConfig>& type);
};

// Holds the settings while the program runs: they outlive their menu's scene. The roster is never stored.
class PVPConfigStorage {
 public:
  static constexpr const char* Key = "PVPConfig";  // of the preferences

  static PVPConfig* Config();  // null until a menu has loaded it
  static void Load();          // afresh, without a roster. A damaged text counts as none, and is logged
  static void Save();
  static void Forget();  // as if no menu had been open
};
