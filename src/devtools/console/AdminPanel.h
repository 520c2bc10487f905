#pragma once

#include "Common.h"

// The hidden way to the developer's console: once it is found, the console stays unlocked until the program ends.
class ConsoleActivator {
 public:
  static inline bool IsActivated = false;
  static inline Event<> ActivateEvent;
};

// Shows the console once it is unlocked, and gives it the game's commands. Debug builds and scripts have those at once.
class AdminPanel : public Component {
 public:
  Ref<Object> Console;

  void Init();  // once in a run

  static void Describe(Type<AdminPanel>& type) { type.Field("Console", &AdminPanel::Console); }

 protected:
  void OnDestroy() override;

 private:
  void OnConsoleActaivateChanged();
  void RegisterConsoleCommands();

  static bool _initialized;
  bool _consoleCommandsRegistered = false;
};
