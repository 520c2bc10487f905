/*
 * Enters job delivery and the platform's update into the frame's input step, both at -150.
 */
#include "engine/Engine.h"
#include "engine/device/Platform.h"
#include "engine/device/Worker.h"
#include "engine/scene/Frame.h"

namespace engine {

void RegisterDevice() {
  Frame::At(Step::Input, &Worker::Deliver, -150);
  Frame::At(
      Step::Input, [] { Platform::Current().Update(); }, -150);
}

}  // namespace engine
