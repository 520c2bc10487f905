#include <ctime>

#include "bench/Bench.h"
#include "engine/render/Graphics.h"
#include "engine/render/Window.h"
#include "engine/render/lighting/Environment.h"
#include "engine/render/pipeline/Gpu.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

// The yard from a cover, against the sun, so that every effect has its work; without the soldiers and the HUD, which
// would flatter their share.
class Yard {
 public:
  Yard() {
    if (!Window::Open({.Size = {540, 1200}, .Offscreen = true})) throw std::runtime_error("nothing can be drawn here");
    Scenes::Open(R"({ "objects": [
      { "name": "Evening", "template": "yard/evening", "set": { "Sun": { "turn": [12, -170, 0] } } },
      { "name": "Yard", "template": "yard/surroundings" },
      { "name": "Eye", "at": [0, 2.3, 6], "turn": [6, 0, 0], "components": [ { "type": "Camera", "Fov": 45, "Far": 700 } ] } ] })");
    Frame::Run();
    _air = Scenes::FindObject("/Evening/Air")->Get<Environment>();
    _effects = _air->Features;
  }
  ~Yard() {
    Graphics::SetLevel(_level);
    Window::Close();
  }

  // Seconds of all the program's threads: where there is no graphics card, they do its work.
  double TimeOfAPicture(int quality, bool effects) {
    Graphics::SetLevel(quality);
    _air->Features = effects ? _effects : decltype(_effects){};
    Draw();  // makes the targets of this size
    const std::clock_t start = std::clock();
    Draw();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
  }

  const int Highest = int(Graphics::Settings().Levels.size()) - 1;

 private:
  static void Draw() {
    uint8_t pixel[4];
    Frame::Run();
    Gpu::ReadPixels({1, 1}, pixel);  // waits for the picture
  }

  const int _level = Graphics::Level();
  Ref<Environment> _air;
  std::vector<Ref<RendererFeature>> _effects;
};

}  // namespace

double ShareOfPostEffects() {
  Yard yard;
  return 1 - Ratio([&] { return yard.TimeOfAPicture(yard.Highest, false); },
                   [&] { return yard.TimeOfAPicture(yard.Highest, true); }, 8);
}

double LowestQuality() {
  Yard yard;
  return Ratio([&] { return yard.TimeOfAPicture(0, true); }, [&] { return yard.TimeOfAPicture(yard.Highest, true); },
               8);
}
