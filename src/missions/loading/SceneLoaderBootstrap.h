#pragma once

#include "Common.h"

// Stands in the loader scene: runs its jobs one after the other, then loads SceneLoaderContext::NextSceneName.
class SceneLoaderBootstrap : public Component {
 public:
  std::vector<Ref<Component>> Jobs;  // "Advert:ItsClass"; what is no ISceneLoaderJob is skipped

  static void Describe(Type<SceneLoaderBootstrap>& type);

 protected:
  void OnStart() override;

 private:
  Routine LoadIE();
};
