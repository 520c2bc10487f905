#pragma once

#include "Common.h"

class WayPoint;
namespace engine {
class NavLink;
}

namespace Brakkel::LevelGenerator {

class ModuleVariationSO;

enum class ModuleTurns { Straight = 0, Left = 1, Right = 2 };  // where a module's exit leads, seen from its entry
constexpr auto EnumNames(ModuleTurns) { return std::to_array<EnumName>({{"Straight", 0}, {"Left", 1}, {"Right", 2}}); }

// One segment of a level, a direct child of a ModulesController. Its events tell it what happens along the chain; what
// it does then, and when it is complete, is bound in its data.
class Module : public Component {
 public:
  Ref<WayPoint> EnterPoint;  // where soldiers enter it

  // These five matter only where a ModulesGenerator puts the chain together.
  ModuleTurns Turn = ModuleTurns::Straight;
  Ref<Object> EnterConnector, ExitConnector;  // where it joins its neighbours; both look along the way
  bool AdaptiveExitLink = true;               // ExitLink may slide sideways to meet the next EnterPoint
  Ref<engine::NavLink> ExitLink;              // carries soldiers into the next module

  SceneEvent<Module*> EnterEvent;     // any soldier has reached its EnterPoint,
  SceneEvent<Module*> LeftEvent;      // or that of the next one,
  SceneEvent<Module*> ObsoleteEvent;  // or that of the one after the next
  SceneEvent<> InitedEvent, RegisteredEvent, UnRegistredEvent;
  SceneEvent<Module*> PrevCompleted, NextCompleted;  // with that neighbour; the first module gets none, at the start
  SceneEvent<Module*> CompletedEvent;

  void CallComplete();  // its task is done; once

  bool IsCompleted() const { return _isCompleted; }
  bool IsInited() const { return _isInited; }
  Module* PrevModule() const { return _prevModule.Get(); }
  Module* NextModule() const { return _nextModule.Get(); }
  ModuleVariationSO* SourceVariation() const { return _sourceVariation.Get(); }  // null when it was placed by hand

  // For the controller and the generator.
  void Init();  // once
  void SetSourceVariation(ModuleVariationSO* variation);
  void LinkPrevModule(Module* prev) { _prevModule = Other(prev); }  // null clears; itself throws
  void LinkNextModule(Module* next) { _nextModule = Other(next); }
  void OnRegistered() { RegisteredEvent.Raise(); }
  void OnUnRegistered() { UnRegistredEvent.Raise(); }
  void OnPrevComplete(Module* prevModule) { PrevCompleted.Raise(prevModule); }
  void OnNextComplete(Module* nextModule) { NextCompleted.Raise(nextModule); }
  void OnModuleLeft() { LeftEvent.Raise(this); }
  void OnObsolete() { ObsoleteEvent.Raise(this); }

  static void Describe(Type<Module>& type);

 private:
  Module* Other(Module* neighbour) const;
  void OnEnter(Object* actor);

  bool _isCompleted = false, _isInited = false;
  Ref<Module> _prevModule, _nextModule;
  Ref<ModuleVariationSO> _sourceVariation;
};

}  // namespace Brakkel::LevelGenerator
