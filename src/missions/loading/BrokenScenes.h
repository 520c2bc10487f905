#pragma once

#include <string>

// Leads a player back to the menu when the scene that he goes to is missing or damaged, or lacks what nobody can play
// without, and tells him there. From a broken menu nothing leads on.
class BrokenScenes {
 public:
  // For the program, once. From a scene that the command line asked for there is no way back either.
  static void Watch(std::string_view askedFor);
  static bool NothingLeadsOn() { return _stuck; }

 private:
  static void LeadBack();

  static inline std::string _askedFor;
  static inline bool _stuck = false, _toTell = false;
};
