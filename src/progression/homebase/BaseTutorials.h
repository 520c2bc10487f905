#pragma once

#include "Common.h"

class CanvasGroupFader;
class IsoCameraMover;
class MetaBaseModule;
class ResearchRoom;
namespace Vask::UISystem {
class UIScreenView;
}

// What explains the base. None of these remembers that it has run: the scene decides which are there.

// Panels that the player pages through, from the first one on.
class SlidesTutorial : public Component {
 public:
  std::vector<Ref<Vask::UISystem::UIScreenView>> Slides;  // of one controller
  int SlideIndex = 0;
  SceneEvent<> EndEvent;  // each time he goes past the last one, which stays

  void SelectSlide(int index);
  void NextSlide();
  void PrevSlide() { SelectSlide(std::max(0, SlideIndex - 1)); }

  static void Describe(Type<SlidesTutorial>& type);

 protected:
  void OnStart() override { SelectSlide(0); }
};

// Takes the camera to something new, closes in on it and draws back.
class UnlockObjectTutorial : public Component {
 public:
  Ref<IsoCameraMover> CameraMover;
  Ref<Object> ViewPoint;
  bool AutostartOnEnable = true;
  float AfterStartDelay = 0;  // seconds
  float ZoomValue = 30;
  float ZoomTime = 1, ZoomedStayTime = 2;
  SceneEvent<> StartEvent, StopEvent;

  void Activate() { StartRoutine(PlayIE()); }

  static void Describe(Type<UnlockObjectTutorial>& type);

 protected:
  void OnEnable() override;

 private:
  Routine PlayIE();
};

// Opens the research room with its first blueprints, and waits until the player has taken them. Its four slides: while
// the camera flies, what to take, what that did, and the last word.
class UnlockResearchTutorial : public Component {
 public:
  Ref<CanvasGroupFader> AreaLocker;  // stands over the locked room
  Ref<IsoCameraMover> CameraMover;
  Ref<Object> ViewPoint;
  Ref<MetaBaseModule> Module;
  Ref<::ResearchRoom> ResearchRoom;
  Ref<SlidesTutorial> Slides;

  void Activate() { StartRoutine(PlayIE()); }
  void OnGetBlueprints() { _taken = true; }

  static void Describe(Type<UnlockResearchTutorial>& type);

 protected:
  void OnStart() override { Activate(); }

 private:
  Routine PlayIE();

  bool _taken = false;
};
