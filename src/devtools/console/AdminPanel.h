#pragma once

#include "Common.h"

class AutoPlayerController;
class ConsoleWindow;

// The hidden way to the developers' console: stands beside a button that nobody sees. Pressed often enough, that
// unlocks the console until the program ends. Builds for players leave it out; HIDDEN_CONSOLE of CMakeLists.txt says
// which.
class ConsoleActivator : public Component {
 public:
  static constexpr int ActivationPresses = 7;

  static const bool IsInThisBuild;
  static inline bool IsActivated = false;
  static inline Event<> ActivateEvent;

  void TryActivateConsole() { --_consoleActivatorCounter; }

  static void Describe(Type<ConsoleActivator>& type);

 protected:
  void OnFrame() override;

 private:
  int _consoleActivatorCounter = ActivationPresses;  // presses that are still needed
};

// Shows the console once it is unlocked, and gives it the game's commands. Debug builds and scripts have those at once.
class AdminPanel : public Component {
 public:
  Ref<ConsoleWindow> Console;            // its object is switched on and off
  Ref<AutoPlayerController> AutoPlayer;  // for whoever looks for it

  void Init();                  // once in a run
  void OnClickConsoleButton();  // shows or hides the console's badge

  static void Describe(Type<AdminPanel>& type);

 protected:
  void OnDestroy() override;

 private:
  void OnConsoleActaivateChanged();
  void RegisterConsoleCommands();

  static bool _initialized;
  bool _consoleCommandsRegistered = false;
};
