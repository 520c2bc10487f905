#pragma once

#include "Common.h"

// Stands in the first scene: waits until the publisher's SDK has started and then opens the scene that starts the game.
class Boot : public Component {
 public:
  std::string AppStartScene = "AppLoad";

  static void Describe(Type<Boot>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnDisable() override { Unsubscribe(); }

 private:
  void Unsubscribe();
  void OnTessaroInitialized();
  void OnInitializationProgress(float) {}  // the first scene's own view shows it
};
