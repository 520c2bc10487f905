/*
 * Runs the guided moments of the base: slides that step forward and back, and two timed routines
 * that fly the camera to a point, zoom in and draw back. The camera calls are not awaited, so each
 * routine waits out the matching time itself before its next step. The research routine also turns
 * the slides, unlocks a module, and halts until OnGetBlueprints sets the flag that it polls.
 */
#include "progression/homebase/BaseTutorials.h"

#include "core/screens/UIScreenView.h"
#include "menus/widgets/CanvasGroupFader.h"
#include "player/cameras/IsoCameraMover.h"
#include "progression/homebase/MetaBaseModule.h"
#include "progression/homebase/ResearchRoom.h"
#include "progression/homebase/TimeItem.h"

constexpr int FirstBlueprints = 10;
constexpr float ResearchZoom = 30;

// --- SlidesTutorial ---
void SlidesTutorial::SelectSlide(int index) {
  // The index is stored even if there is no such slide. As size_t a negative index becomes huge,
  // so the one check below covers both ends, and an empty list shows nothing.
  SlideIndex = index;
  if (size_t(index) < Slides.size()) Slides[size_t(index)]->Show();
}

void SlidesTutorial::NextSlide() {
  // With 4 slides, going on from index 3 gives 4, which is put back to 3; EndEvent is raised and
  // slide 3 is shown again. With no slides the index ends at -1, which SelectSlide lets pass.
  if (++SlideIndex >= int(Slides.size())) {
    SlideIndex = int(Slides.size()) - 1;
    EndEvent.Raise();
  }
  SelectSlide(SlideIndex);
}

void SlidesTutorial::Describe(Type<SlidesTutorial>& type) {
  using Me = SlidesTutorial;
  type.Field("Slides", &Me::Slides);
  type.Field("SlideIndex", &Me::SlideIndex);
  type.Field("EndEvent", &Me::EndEvent);
  type.Operation("SelectSlide", &Me::SelectSlide);
  type.Operation("NextSlide", &Me::NextSlide);
  type.Operation("PrevSlide", &Me::PrevSlide);
}

// --- UnlockObjectTutorial ---
void UnlockObjectTutorial::OnEnable() {
  if (AutostartOnEnable) Activate();
}

// With the default fields StopEvent comes about 5 seconds after StartEvent: 0 of delay, 1 for the
// flight, 1 to zoom in, 2 to stay and 1 to zoom out.
Routine UnlockObjectTutorial::PlayIE() {
  StartEvent.Raise();
  co_await Seconds(AfterStartDelay);
  CameraMover->MoveToPointSmooth(ViewPoint->Position());
  co_await Seconds(1);
  CameraMover->SetZoomSmooth(ZoomValue, ZoomTime);
  co_await Seconds(ZoomTime);
  co_await Seconds(ZoomedStayTime);
  CameraMover->SetZoomSmooth(CameraMover->ZoomMax, ZoomTime);
  co_await Seconds(ZoomTime);
  StopEvent.Raise();
}

void UnlockObjectTutorial::Describe(Type<UnlockObjectTutorial>& type) {
  using Me = UnlockObjectTutorial;
  type.Field("CameraMover", &Me::CameraMover);
  type.Field("ViewPoint", &Me::ViewPoint);
  type.Field("AutostartOnEnable", &Me::AutostartOnEnable);
  type.Field("AfterStartDelay", &Me::AfterStartDelay);
  type.Field("ZoomValue", &Me::ZoomValue);
  type.Field("ZoomTime", &Me::ZoomTime);
  type.Field("ZoomedStayTime", &Me::ZoomedStayTime);
  type.Field("StartEvent", &Me::StartEvent);
  type.Field("StopEvent", &Me::StopEvent);
  type.Operation("Activate", &Me::Activate);
}

// --- UnlockResearchTutorial ---
Routine UnlockResearchTutorial::PlayIE() {
  // Cleared first, so that another run waits for a new collection and doesn't pass on the old
  // flag.
  _taken = false;
  Slides->SelectSlide(0);
  co_await Seconds(0.5f);
  CameraMover->MoveToPointSmooth(ViewPoint->Position());
  co_await Seconds(1);
  AreaLocker->Hide();
  co_await Seconds(AreaLocker->FadeTime);
  // Sets the stock to 10 whatever it held, and does so before Unlock, so that listeners to the
  // unlocking find it filled.
  ResearchRoom->Blueprints->SetCount(FirstBlueprints);
  Module->Unlock();
  CameraMover->SetZoomSmooth(ResearchZoom, 1);
  co_await Seconds(1);
  Slides->NextSlide();
  // There is no time limit. The flag isn't cleared here, so a collection made earlier in this run
  // counts too.
  co_await Until([this] { return _taken; });
  Slides->NextSlide();
  co_await Seconds(2);
  CameraMover->SetZoomSmooth(CameraMover->ZoomMax, 1);
  co_await Seconds(1);
  // The third step from slide 0, so it shows slide 3. With four slides that raises no EndEvent,
  // unless the player has paged on by himself.
  Slides->NextSlide();
}

void UnlockResearchTutorial::Describe(Type<UnlockResearchTutorial>& type) {
  using Me = UnlockResearchTutorial;
  type.Field("AreaLocker", &Me::AreaLocker);
  type.Field("CameraMover", &Me::CameraMover);
  type.Field("ViewPoint", &Me::ViewPoint);
  type.Field("Module", &Me::Module);
  type.Field("ResearchRoom", &Me::ResearchRoom);
  type.Field("Slides", &Me::Slides);
  type.Operation("Activate", &Me::Activate);
  type.Operation("OnGetBlueprints", &Me::OnGetBlueprints);
}
