#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterInput() {
  Frame::At(Step::Input, &Input::BeginFrame, -100);
  Frame::AppPaused.Add(nullptr, [](bool paused) {
    if (paused) Input::ReleaseAll();  // the system keeps to itself what happens in the background
  });
}

}  // namespace engine
