#pragma once

#include "world/modules/Module.h"

namespace Brakkel::LevelGenerator {

// A level's route: the modules that are its direct children, in their order. It tells each what its neighbours do, and
// says when the last playable one is complete.
class ModulesController : public Component {
 public:
  int LastPlayableModuleIndex = -1;  // those behind it are scenery; outside the chain: the last one
  SceneEvent<> ReadyEvent;           // at its start
  SceneEvent<Module*> ModuleCompleted;
  SceneEvent<Module*> ModuleBecameObsolete;  // two behind the one that was entered
  SceneEvent<> AllModulesCompletedEvent;     // once

  bool IsPlaying() const { return _isPlaying; }  // it has been created; until then the chain may be edited
  bool IsReady() const { return _isReady; }
  bool IsAllCompleted() const { return _isAllCompleted; }

  // The registered modules.
  const std::vector<Ref<Module>>& Modules() const { return _modules; }
  const std::vector<Ref<Module>>& GetExistsModules() const { return _modules; }
  Module* FirstModule() const { return At(0); }  // null of an empty chain, as the next two
  Module* GetFirst() const { return FirstModule(); }
  Module* LastModule() const { return At(int(_modules.size()) - 1); }
  int IndexOf(const Module* module) const;                            // -1 when it isn't registered
  int TurnAccumulator() const { return _turnAccumulator; }            // right turns minus left ones
  bool TryGetNextModule(const Module* current, Module*& next) const;  // never one behind the last playable

  void SetLastPlayableModuleIndex(int index) { LastPlayableModuleIndex = index; }
  bool IsLastPlayableModule(const Module* module) const { return module && module == GetLastPlayableModule(); }
  Module* GetLastPlayableModule() const { return At(LastPlayableIndex()); }

  void Register(Module* module);                 // at the end of the chain; nothing when it is in it
  void Unregister(Module* module);               // its neighbours are joined
  void RemoveFirst() { Remove(FirstModule()); }  // unregisters it and destroys its object
  void RemoveLast() { Remove(LastModule()); }

  // The modules on its children, registered or not.
  std::vector<Module*> InitialModules() const;
  int CalculateTurnAccumulator() const;

  static void Describe(Type<ModulesController>& type);

 protected:
  void OnCreate() override;
  void OnStart() override;

 private:
  Module* At(int index) const;
  int LastPlayableIndex() const;
  void Remove(Module* module);
  void OnModuleEntered(Module* module);
  void OnModuleCompleted(Module* module);

  std::vector<Ref<Module>> _modules;
  int _turnAccumulator = 0;
  bool _isPlaying = false, _isReady = false, _isAllCompleted = false;
};

}  // namespace Brakkel::LevelGenerator
