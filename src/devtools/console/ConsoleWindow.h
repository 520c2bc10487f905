#pragma once

#include "Common.h"

// The console on the screen, while its object is active: a badge that counts warnings and errors, and the window that a
// tap on it opens, with the log above a line for commands. In debug builds the key F1 opens the window in every scene.
class ConsoleWindow : public Component {
 public:
  bool BadgeShown = true;

  static bool IsOpen();
  static void Open();
  static void Close();

  static void AddPanels();  // once, at start
  static void TakeKey();    // F1; for the frame loop
  static void Describe(Type<ConsoleWindow>& type);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OpenWindow() { Open(); }
  void CloseWindow() { Close(); }
};
