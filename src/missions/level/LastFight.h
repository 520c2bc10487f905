#pragma once

#include "Common.h"

namespace Brakkel::LevelGenerator {
class Module;
}

// Beside a level's ModulesController: says when no stop with enemies is left.
class LastFight : public Component {
 public:
  SceneEvent<> WonEvent;

  static void Describe(Type<LastFight>& type);

 protected:
  void OnCreate() override;

 private:
  void OnStopCompleted(Brakkel::LevelGenerator::Module* stop);

  bool _isWon = false;
};
